import { LinearGradient } from 'expo-linear-gradient';
import { createContext, type ReactNode, type Ref, useContext } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type Cor, useCor, useTom } from '@/ui/tema/cores';
import { palette, shadow, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque, type ToqueProps } from '@/ui/widgets/Toque';
import { BarraDeStatus } from './BarraDeStatus';

/** The card's colour; the brand's gradient; none; or, with white on it, a dark colour or a gradient of two. */
export type FundoDaBarra = 'cartao' | 'marca' | 'transparente' | (string & {}) | readonly [string, string];

const Colorida = createContext(false);

/** The colour of what stands on the bar. */
export const useCorDaBarra = (normal: Cor = 'texto') => useCor(useContext(Colorida) ? 'branco' : normal);

type Props = {
  title: string;
  /** Beneath the title, as wide as the bar. */
  subtitle?: string;
  /** Before the title, in the screen's accent, which then also underlines the bar. */
  icone?: NomeIcone;
  antesDoTitulo?: ReactNode;
  fundo?: FundoDaBarra;
  onMenuPress?: () => void;
  onBackPress?: () => void;
  /** What a screen reader calls the arrow or the menu. */
  rotuloDoBotao?: string;
  /** Usually some `BotaoDaBarra`. */
  rightAction?: ReactNode;
  /** The guided tours point at it. */
  menuRef?: Ref<View>;
  /** Within the bar, beneath the title. */
  children?: ReactNode;
};

function degradeDe(fundo: FundoDaBarra) {
  if (fundo === 'cartao' || fundo === 'transparente') return null;
  if (fundo === 'marca') return [palette.brand, palette.brandDark] as const;
  return typeof fundo === 'string' ? ([fundo, fundo] as const) : fundo;
}

/** The top bar. Screens get it through `Tela`. */
export function AppBar({ title, subtitle, icone, fundo = 'cartao', rightAction, children, ...botao }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  const acento = useTom();
  const { top } = useSafeAreaInsets();
  const degrade = degradeDe(fundo);
  const sair = botao.onBackPress ?? botao.onMenuPress;
  // A title that does not fit takes a second line; a short one that has no place to break, or no room below, shrinks.
  const encolhe = title.length <= 24 && (Boolean(children) || !title.includes(' '));
  return (
    <Colorida value={degrade !== null}>
      <View
        style={[
          estilos.barra,
          { paddingTop: top + 8 },
          fundo === 'cartao' && [estilos.cartao, { backgroundColor: tema.bgCard, borderBottomColor: tema.border }],
          fundo === 'cartao' && icone && { borderBottomWidth: 3, borderBottomColor: acento.cor },
        ]}
      >
        {degrade && (
          <LinearGradient colors={degrade} end={{ x: 1, y: 1 }} start={{ x: 0, y: 0 }} style={estilos.fundo} />
        )}
        <BarraDeStatus style={escuro || degrade ? 'light' : 'dark'} />
        <Linha style={{ minHeight: ALVO }}>
          {sair && (
            <BotaoDaBarra
              ref={botao.menuRef}
              icone={botao.onBackPress ? 'arrow-left' : 'menu'}
              rotulo={botao.rotuloDoBotao ?? (botao.onBackPress ? 'Voltar' : 'Menu')}
              onPress={() => sair()}
              style={estilos.naBorda}
            />
          )}
          {icone && <Ico name={icone} size={22} color={degrade ? 'branco' : 'acento'} />}
          {botao.antesDoTitulo}
          <Texto
            role={title ? 'heading' : undefined}
            linhas={encolhe ? 1 : 2}
            adjustsFontSizeToFit={encolhe}
            style={subtitle ? estilos.sobreSubtitulo : undefined}
            tamanho="lg"
            peso="bold"
            cor={degrade ? 'branco' : 'texto'}
            flex
          >
            {title}
          </Texto>
          {rightAction ? <View style={estilos.acoes}>{rightAction}</View> : null}
        </Linha>
        {subtitle ? (
          <View style={[estilos.subtitulo, sair && estilos.recuado]}>
            <Texto tipo="legenda" linhas={2} cor={degrade ? 'branco' : 'secundario'}>
              {subtitle}
            </Texto>
          </View>
        ) : null}
        {children ? <View style={estilos.extra}>{children}</View> : null}
      </View>
    </Colorida>
  );
}

/** Badges at the bar's end: unlike its buttons, they bring no margin of their own. */
export const SelosDaBarra = ({ children }: { children: ReactNode }) => <View style={estilos.selos}>{children}</View>;

type PropsDoBotao = Omit<ToqueProps, 'children'> & {
  /** Without an icon, `rotulo` is written out: "Salvar". */
  icone?: NomeIcone;
  rotulo: string;
  cor?: Cor;
  loading?: boolean;
};

/** An icon or a word of the bar that does something. */
export function BotaoDaBarra({ icone, cor, loading, disabled, style, ...toque }: PropsDoBotao) {
  const color = useCorDaBarra(cor ?? (icone ? 'texto' : 'acento'));
  return (
    <Toque {...toque} disabled={disabled || loading} style={[estilos.botao, style]}>
      {loading ? (
        <ActivityIndicator color={color} />
      ) : icone ? (
        <Ico name={icone} size={24} color={color} />
      ) : (
        <Texto cor={color} exata peso="bold">
          {toque.rotulo}
        </Texto>
      )}
    </Toque>
  );
}

const estilos = StyleSheet.create({
  barra: { paddingHorizontal: spacing.lg, paddingBottom: spacing.sm, zIndex: 1 },
  cartao: { borderBottomWidth: StyleSheet.hairlineWidth, ...shadow.sm },
  fundo: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  botao: { minWidth: ALVO, height: ALVO, paddingHorizontal: 10, alignItems: 'center', justifyContent: 'center' },
  naBorda: { marginLeft: -10 },
  acoes: { flexDirection: 'row', alignItems: 'center', marginRight: -10 },
  selos: { alignItems: 'flex-end', gap: 2, marginRight: 10 },
  sobreSubtitulo: { marginVertical: 10 }, // a second line keeps clear of it
  subtitulo: { marginTop: -10, pointerEvents: 'none' },
  recuado: { marginLeft: 34 + spacing.sm },
  extra: { gap: spacing.sm, paddingTop: spacing.sm, paddingBottom: spacing.xs },
});
