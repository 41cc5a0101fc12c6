import { type DrawerContentComponentProps, useDrawerStatus } from '@react-navigation/drawer';
import { CommonActions } from '@react-navigation/native';
import { memo, startTransition, useDeferredValue, useEffect, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
import { useAfiliadoAccess } from '@/features/afiliado/useAfiliadoAccess';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { useBrovelaBook } from '@/ui/navegacao/useBrovelaBook';
import { useEstavel } from '@/ui/tela/useEstavel';
import { fontSize, fontWeight, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { Ico } from '@/ui/widgets/Ico';
import { Marca } from '@/ui/widgets/Marca';
import { AtualizacaoNoMenu } from './AtualizacaoNoMenu';
import { ContaNoMenu } from './ContaNoMenu';
import { LinhaDoMenu } from './LinhaDoMenu';
import { contaVisivel, type Entrada, type Situacao, secoesVisiveis } from './menu';
import { escolherTema } from './tema';

function useSituacao(): Situacao {
  const { temAcesso, podePlataforma, isAdmin } = useModuloAccess();
  const { liberado } = useBrovelaBook();
  const { isAfiliado } = useAfiliadoAccess();
  const { sozinho, tecnicoLocal, executor, podeAlterar } = useModoOperacao();
  return {
    temAcesso,
    podePlataforma,
    isAdmin,
    isAfiliado,
    redeLiberada: liberado,
    sozinho,
    tecnico: Boolean(executor?.tecnico_id) || tecnicoLocal !== null,
    podeAlterarOperacao: podeAlterar,
  };
}

/** The page that the app starts with comes first; the menu is there before anybody can have pulled it out. */
const ESPERA_DO_MENU_MS = 1500;

/** The main menu. */
export function DrawerContent({ state, navigation }: DrawerContentComponentProps) {
  const fechado = useDrawerStatus() === 'closed';
  const [desenhado, setDesenhado] = useState(false);
  if (!fechado && !desenhado) setDesenhado(true);
  useEffect(() => {
    const espera = setTimeout(() => startTransition(() => setDesenhado(true)), ESPERA_DO_MENU_MS);
    return () => clearTimeout(espera);
  }, []);
  // The page that a tap opens goes before the mark of its entry.
  const rotaAtual = useDeferredValue(state.routes[state.index]?.name);
  // In a browser, the Tab key would otherwise lead into the closed menu and push the page aside.
  const fora = { 'aria-hidden': fechado, inert: fechado };
  return (
    <View {...fora} style={estilos.menu}>
      <Menu navigation={navigation} rotaAtual={rotaAtual} desenhado={desenhado} />
    </View>
  );
}

type PropsMenu = Pick<DrawerContentComponentProps, 'navigation'> & {
  rotaAtual: string | undefined;
  desenhado: boolean;
};

/** Drawn again only when the page behind it is another one, not at every step inside that page. */
const Menu = memo(function Menu({ navigation, rotaAtual, desenhado }: PropsMenu) {
  const tema = useTheme();
  const { top } = useSafeAreaInsets();
  const empresa = useAppStore(({ user }) => user?.empresa_nome);
  const situacao = useSituacao();
  const abrir = useEstavel(({ rota, tela }: Pick<Entrada, 'rota' | 'tela'>) => {
    // The network's feed stays beneath its conversations.
    const params = tela && { screen: tela, pop: true, ...(rota === 'Feed' && { initial: false }) };
    navigation.dispatch(CommonActions.navigate(rota, params));
    navigation.closeDrawer();
  });
  if (!desenhado) return null;
  return (
    <View style={[estilos.menu, { paddingTop: top + spacing.md, backgroundColor: tema.bgCard }]}>
      <View style={estilos.cabecalho}>
        <Marca size={40} />
        <View style={estilos.nomes}>
          <Text numberOfLines={1} style={[estilos.nome, { color: tema.text }]}>
            {APP_CONFIG.name}
          </Text>
          <Text numberOfLines={1} style={[estilos.lema, { color: tema.textSecond }]}>
            {APP_CONFIG.tagline}
          </Text>
        </View>
      </View>
      {empresa ? (
        <View style={[estilos.empresa, { backgroundColor: tema.bgMuted }]}>
          <Ico name="domain" size={16} color={tema.textSecond} />
          <Text numberOfLines={1} style={[estilos.nomeDaEmpresa, { color: tema.text }]}>
            {empresa}
          </Text>
        </View>
      ) : null}

      <Pressable
        role="button"
        aria-label="Buscar em todos os modulos"
        onPress={() => abrir({ rota: 'Busca' })}
        style={[estilos.busca, { borderColor: tema.border }]}
      >
        <Ico name="magnify" size={18} color={tema.textSecond} />
        <Text style={{ color: tema.textSecond, fontSize: fontSize.base }}>Buscar em tudo</Text>
      </Pressable>
      <View style={estilos.corpo}>
        <ScrollView contentContainerStyle={estilos.lista}>
          {secoesVisiveis(situacao).map(({ titulo, cor, entradas }) => (
            <View key={titulo}>
              <Text role="heading" style={[estilos.secao, { color: cor ?? tema.textSecond }]}>
                {titulo}
              </Text>
              {entradas.map((entrada) => (
                <LinhaDaEntrada
                  key={entrada.rotulo}
                  entrada={entrada}
                  ativa={entrada.rota === rotaAtual && !entrada.atalho}
                  aoAbrir={abrir}
                />
              ))}
            </View>
          ))}
          <AtualizacaoNoMenu />
        </ScrollView>
        <BotaoDeTema />
      </View>
      <ContaNoMenu entradas={contaVisivel(situacao)} rotaAtual={rotaAtual} aoAbrir={abrir} />
    </View>
  );
});

type PropsDaEntrada = { entrada: Entrada; ativa: boolean; aoAbrir: (entrada: Entrada) => void };

/** Another page changes two of some thirty. */
const LinhaDaEntrada = memo(({ entrada, ativa, aoAbrir }: PropsDaEntrada) => (
  <LinhaDoMenu {...entrada} ativa={ativa} onPress={() => aoAbrir(entrada)} />
));

/** Says what a tap brings, judged by what is on the screen: the choice may be the phone's. */
function BotaoDeTema() {
  const tema = useTheme();
  const escuro = useEscuro();
  return (
    <Pressable
      role="button"
      onPress={() => escolherTema(escuro ? 'light' : 'dark')}
      style={[estilos.tema, { borderTopColor: tema.border }]}
    >
      <View style={estilos.iconeDoTema}>
        <Ico name={escuro ? 'white-balance-sunny' : 'moon-waning-crescent'} size={18} color={tema.textSecond} />
      </View>
      <Text style={{ color: tema.text, fontSize: fontSize.base }}>{escuro ? 'Tema claro' : 'Tema escuro'}</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  menu: { flex: 1 },
  cabecalho: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingHorizontal: spacing.lg },
  nomes: { flex: 1 },
  nome: { fontSize: fontSize.xl, fontWeight: fontWeight.extrabold },
  lema: { fontSize: fontSize.xs },
  empresa: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    marginTop: spacing.md,
    marginHorizontal: spacing.lg,
    paddingHorizontal: spacing.md,
    paddingVertical: 10,
    borderRadius: radius.md,
  },
  nomeDaEmpresa: { flex: 1, fontSize: fontSize.base, fontWeight: fontWeight.semibold },
  busca: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 44,
    marginTop: spacing.sm,
    marginHorizontal: spacing.lg,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  corpo: { flex: 1, marginTop: spacing.sm },
  lista: { paddingHorizontal: spacing.sm, paddingBottom: spacing.lg },
  secao: {
    fontSize: fontSize.xs,
    fontWeight: fontWeight.bold,
    letterSpacing: 1,
    marginTop: spacing.md,
    marginBottom: spacing.xs,
    marginHorizontal: spacing.sm,
  },
  tema: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 48,
    paddingHorizontal: spacing.lg,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  iconeDoTema: { width: 30, alignItems: 'center' }, // as wide as the pictures of the entries above
});
