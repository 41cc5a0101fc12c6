import { DarkTheme, DefaultTheme, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDb } from '@/core/db/conexao';
import { limparSobras } from '@/core/db/sobras';
import { useAppStore } from '@/core/session/estado';
import { definirVoltaPadrao } from '@/platform/historico';
import { resgatarFotos } from '@/ui/imagens/resgate';
import { Loading } from '@/ui/tela/Loading';
import { useCor } from '@/ui/tema/cores';
import { spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { carregarSora } from '@/ui/tema/useSoraFont';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { CoachMarkOverlay } from '@/ui/tours/CoachMarkOverlay';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { bootstrap, falhaDoInicio, type Inicio } from './bootstrap';
import { ComDecisoes } from './ComDecisoes';
import { DrawerNavigator } from './DrawerNavigator';
import { guardarNavegacao } from './navegacaoSalva';
import { OPCOES_DA_PILHA, PilhaDeTelas, telasDe } from './navegadores';
import { FolhaDoSino } from './notificacoes/FolhaDoSino';
import { type Navegador, useToques } from './notificacoes/useToques';

const { Navigator, Screen } = createNativeStackNavigator();

const AuthStack = () => <PilhaDeTelas navegador="AuthStack" inicio="Login" />;

const TELAS_INTEIRAS = telasDe('RootStack').map((tela) => <Screen key={tela.name} {...tela} />);

async function arrumar() {
  if (!useAppStore.getState().user) return;
  await resgatarFotos().catch(() => undefined); // the next choice of a picture tries again
  await limparSobras(await getDb()).catch(() => undefined); // the next start tries again
}

function useInicio(): Inicio {
  const [inicio, setInicio] = useState<Inicio>({ fase: 'iniciando' });
  useEffect(() => {
    void carregarSora();
    // In one go: what the database tells while it opens would make a transition draw the screens twice.
    bootstrap(setInicio).then(arrumar, (erro) => setInicio(falhaDoInicio(erro)));
  }, []);
  return inicio;
}

/** The navigators draw their own backgrounds between two screens: they take the app's colours. */
function useTemaDaNavegacao() {
  const tema = useTheme();
  const base = useEscuro() ? DarkTheme : DefaultTheme;
  return useMemo(
    () => ({
      ...base,
      colors: {
        ...base.colors,
        background: tema.bg,
        card: tema.bgCard,
        text: tema.text,
        border: tema.border,
        primary: tema.brand,
      },
    }),
    [base, tema],
  );
}

/** Start-up, and then every screen: the sign-in while nobody is signed in, the drawer for everybody else. */
export function RootNavigator({ navegador }: { navegador: Navegador }) {
  const inicio = useInicio();
  const isAuthenticated = useAppStore((estado) => estado.isAuthenticated);
  const abrirNovidadePendente = useToques(navegador, inicio.fase === 'pronto');
  const tema = useTemaDaNavegacao();
  useEffect(() => {
    definirVoltaPadrao(() => {
      const pode = navegador.isReady() && navegador.canGoBack();
      if (pode) navegador.goBack();
      return pode;
    });
  }, [navegador]);

  if (inicio.fase === 'iniciando') return <Loading fullscreen label="Iniciando…" />;
  if (inicio.fase === 'falhou') return <ErroAoInicializar erro={inicio.erroInicial} />;
  return (
    <>
      <NavigationContainer
        ref={navegador}
        theme={tema}
        initialState={inicio.estadoInicial}
        documentTitle={{ formatter: () => APP_CONFIG.name }}
        onReady={abrirNovidadePendente}
        onStateChange={(estado) => {
          void guardarNavegacao(estado);
          abrirNovidadePendente();
        }}
      >
        <ComDecisoes navegador={navegador}>
          <Navigator screenOptions={OPCOES_DA_PILHA}>
            {isAuthenticated ? (
              <>
                <Screen name="Main" component={DrawerNavigator} />
                {TELAS_INTEIRAS}
              </>
            ) : (
              <Screen name="Auth" component={AuthStack} />
            )}
          </Navigator>
        </ComDecisoes>
        {isAuthenticated && <FolhaDoSino />}
        <CoachMarkOverlay />
      </NavigationContainer>
      {inicio.esperando && <AindaIniciando />}
    </>
  );
}

/** Over the screens, which go on taking taps and texts. */
function AindaIniciando() {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[estilos.aviso, { top: top + spacing.sm }]} role="status">
      <Cartao style={estilos.recado}>
        <ActivityIndicator color={useCor('marca')} />
        <Texto>Iniciando…</Texto>
      </Cartao>
    </View>
  );
}

function ErroAoInicializar({ erro }: { erro: string }) {
  return (
    <View style={estilos.tela} role="alert" aria-live="polite">
      <Text style={estilos.titulo}>Erro ao inicializar</Text>
      <Text style={estilos.mensagem}>{erro}</Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  aviso: { position: 'absolute', alignSelf: 'center', pointerEvents: 'none' },
  recado: { flexDirection: 'row', alignItems: 'center', paddingVertical: spacing.sm },
  tela: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24, backgroundColor: '#1e1e1e' },
  titulo: { color: '#ff5555', fontSize: 20, fontWeight: '700', textAlign: 'center' },
  mensagem: { color: '#ffaa00', fontSize: 14, textAlign: 'center' },
});
