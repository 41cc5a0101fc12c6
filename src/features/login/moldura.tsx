import { LinearGradient } from 'expo-linear-gradient';
import { StatusBar } from 'expo-status-bar';
import { type ReactNode, type Ref, useState } from 'react';
import { Pressable, type ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Formulario, useRolagem } from '@/ui/campos/Formulario';
import { fontSize, fontWeight, palette, radius, spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Marca } from '@/ui/widgets/Marca';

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
            <Text style={estilos.nome}>{APP_CONFIG.name}</Text>
            <Text style={estilos.chamada}>{chamada}</Text>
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
  <Text role="heading" style={estilos.titulo}>
    {texto}
  </Text>
);

export const Texto = ({ texto, centrado = false }: DeTexto & { centrado?: boolean }) => (
  <Text style={[estilos.texto, centrado && { textAlign: 'center' }]}>{texto}</Text>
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
    <Text style={estilos.textoDoAlerta}>{texto}</Text>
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
  <Text style={estilos.rodape}>{`${APP_CONFIG.name} ${new Date().getFullYear()}${texto}`}</Text>
);

type PropsAtalho = {
  titulo: ReactNode;
  onPress: () => void;
  rotulo?: string;
  lado?: 'center' | 'flex-start' | 'flex-end';
};

export const Atalho = ({ titulo, onPress, rotulo, lado = 'center' }: PropsAtalho) => (
  <Pressable
    role="link"
    aria-label={rotulo}
    onPress={onPress}
    style={({ pressed }) => [estilos.atalho, { alignSelf: lado, opacity: pressed ? 0.6 : 1 }]}
  >
    <Text style={estilos.textoDoAtalho}>{titulo}</Text>
  </Pressable>
);

export const Separador = ({ texto }: DeTexto) => (
  <View style={estilos.separador}>
    <View style={estilos.traco} />
    <Text style={estilos.chamada}>{texto}</Text>
    <View style={estilos.traco} />
  </View>
);

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  coluna: { flexGrow: 1, width: '100%', maxWidth: 460, alignSelf: 'center', paddingHorizontal: spacing.lg },
  cabecalho: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: spacing.xl },
  nome: { color: noite.texto, fontSize: fontSize['2xl'], fontWeight: fontWeight.extrabold },
  chamada: { color: noite.segundo, fontSize: fontSize.sm },
  cartao: {
    backgroundColor: noite.vidro,
    borderColor: noite.borda,
    borderWidth: 1,
    borderRadius: radius.xxl,
    padding: spacing.lg,
    gap: spacing.md,
  },
  titulo: { color: noite.texto, fontSize: fontSize['3xl'], fontWeight: fontWeight.bold },
  texto: { color: noite.segundo, fontSize: fontSize.base, lineHeight: 20 },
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
  textoDoAlerta: { flex: 1, color: '#ffc9c9', fontSize: fontSize.base, lineHeight: 19 },
  redondo: {
    width: 72,
    height: 72,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(34,197,94,.16)',
  },
  rodape: { color: noite.segundo, fontSize: fontSize.sm, textAlign: 'center', marginTop: spacing.lg },
  atalho: { minHeight: 44, justifyContent: 'center' },
  textoDoAtalho: { color: noite.realce, fontSize: fontSize.base, fontWeight: fontWeight.semibold, textAlign: 'center' },
  separador: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  traco: { flex: 1, height: 1, backgroundColor: noite.borda },
});
