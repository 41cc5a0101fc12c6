import { LinearGradient } from 'expo-linear-gradient';
import { StatusBar } from 'expo-status-bar';
import { type ReactNode, type Ref, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Formulario, useRolagem } from '@/ui/campos/Formulario';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Marca } from '@/ui/widgets/Marca';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

/** The screens before the sign-in are dark, whatever the theme. */
export const noite = {
  texto: palette.white,
  segundo: 'rgba(255,255,255,.66)',
  realce: '#4fd8e2',
  erro: '#ff8f8f',
  bom: '#5ee08c',
  vidro: 'rgba(255,255,255,.05)',
  borda: 'rgba(255,255,255,.10)',
};

type Props = { chamada: string; children: ReactNode; rolagem?: Ref<ScrollView | null> };

export function Moldura({ chamada, children, rolagem }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <LinearGradient colors={['#0d2a33', '#0a1220', '#070b14']} locations={[0, 0.32, 1]} style={estilos.tela}>
      <StatusBar style="light" />
      <Formulario
        ref={rolagem}
        contentContainerStyle={[estilos.coluna, { paddingTop: top + spacing.xl, paddingBottom: bottom + spacing.lg }]}
      >
        <View style={estilos.cabecalho}>
          <Marca size={46} />
          <View style={{ flex: 1 }}>
            <Texto tamanho="2xl" peso="extrabold" cor="branco">
              {APP_CONFIG.name}
            </Texto>
            <Texto tipo="legenda" cor={noite.segundo} exata>
              {chamada}
            </Texto>
          </View>
        </View>
        {children}
      </Formulario>
    </LinearGradient>
  );
}

export const Cartao = ({ children }: { children: ReactNode }) => <View style={estilos.cartao}>{children}</View>;

type DeTexto = { texto: string };

export const Titulo = ({ texto }: DeTexto) => (
  <Texto tamanho="3xl" peso="bold" cor="branco" role="heading">
    {texto}
  </Texto>
);

export const Paragrafo = ({ texto, centrado = false }: DeTexto & { centrado?: boolean }) => (
  <Texto cor={noite.segundo} exata centro={centrado}>
    {texto}
  </Texto>
);

/** What is wrong with the whole form, and showing it: it stands at the form's top. */
export function useQueixa() {
  const [erro, setErro] = useState('');
  const { rolagem, irAoTopo } = useRolagem();
  const recusar = (motivo: string) => {
    setErro(motivo);
    irAoTopo();
  };
  return { erro, setErro, recusar, rolagem, irAoTopo };
}

export const Alerta = ({ texto }: DeTexto) => (
  <View role="alert" aria-live="polite" style={estilos.alerta}>
    <Ico name="alert-circle-outline" size={18} color={noite.erro} />
    <Texto cor="#ffc9c9" exata flex>
      {texto}
    </Texto>
  </View>
);

/** Heads a step that went well. */
export const IconeRedondo = ({ name }: { name: NomeIcone }) => (
  <View style={estilos.redondo}>
    <Ico name={name} size={34} color={noite.bom} />
  </View>
);

/** The line at the foot of a signed-out screen. */
export const Rodape = ({ texto = '' }: Partial<DeTexto>) => (
  <Texto
    tipo="legenda"
    cor={noite.segundo}
    exata
    centro
    style={estilos.rodape}
  >{`${APP_CONFIG.name} ${new Date().getFullYear()}${texto}`}</Texto>
);

type PropsAtalho = {
  titulo: ReactNode;
  onPress: () => void;
  rotulo?: string;
  lado?: 'center' | 'flex-start' | 'flex-end';
};

export const Atalho = ({ titulo, onPress, rotulo, lado = 'center' }: PropsAtalho) => (
  <Toque role="link" rotulo={rotulo} onPress={onPress} style={[estilos.atalho, { alignSelf: lado }]}>
    <Texto peso="semibold" cor={noite.realce} exata centro>
      {titulo}
    </Texto>
  </Toque>
);

export const Separador = ({ texto }: DeTexto) => (
  <View style={estilos.separador}>
    <View style={estilos.traco} />
    <Texto tipo="legenda" cor={noite.segundo} exata>
      {texto}
    </Texto>
    <View style={estilos.traco} />
  </View>
);

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  coluna: { flexGrow: 1, width: '100%', maxWidth: 460, alignSelf: 'center', paddingHorizontal: spacing.lg },
  cabecalho: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: spacing.xl },
  cartao: {
    backgroundColor: noite.vidro,
    borderColor: noite.borda,
    borderWidth: 1,
    borderRadius: radius.xxl,
    padding: spacing.lg,
    gap: spacing.md,
  },
  alerta: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: radius.md,
    borderWidth: 1,
    borderColor: 'rgba(239,68,68,.45)',
    backgroundColor: 'rgba(239,68,68,.14)',
  },
  redondo: {
    width: 72,
    height: 72,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(34,197,94,.16)',
  },
  rodape: { marginTop: spacing.lg },
  atalho: { minHeight: 44, justifyContent: 'center' },
  separador: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  traco: { flex: 1, height: 1, backgroundColor: noite.borda },
});
