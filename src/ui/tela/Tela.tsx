import { DrawerActions } from '@react-navigation/native';
import type { ReactNode, Ref } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BottomTabBar, TAB_HEIGHT } from '@/ui/navegacao/BottomTabBar';
import type { Aba } from '@/ui/navegacao/goTab';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Acento, type Cor } from '@/ui/tema/cores';
import { spacing, useTheme } from '@/ui/tema/tema';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { AppBar, type FundoDaBarra } from './AppBar';
import { useTecladoAberto } from './useRodapeSeguro';

type Props = {
  /** Without one there is no bar, and the screen draws its own top. */
  titulo?: string;
  subtitulo?: string;
  icone?: NomeIcone;
  /** In the icon's place: a picture, a link. */
  antesDoTitulo?: ReactNode;
  barra?: FundoDaBarra;
  /** The arrow: goes back, or does what is given. */
  voltar?: boolean | (() => void);
  /** In the arrow's place, the button that opens the drawer. */
  menu?: boolean;
  /** What a screen reader calls that button, if not "Voltar" or "Menu". */
  rotuloDoBotao?: string;
  /** At the bar's right end: `BotaoDaBarra`, `BellButton`, `SelosDaBarra`. */
  acoes?: ReactNode;
  /** Within the bar, beneath the title. */
  naBarra?: ReactNode;
  /** The feature's colour, which card titles, chips, tabs and links take. */
  acento?: Cor;
  /** Drawn behind everything, such as `Aurora`. */
  fundo?: ReactNode;
  /** Shows the tab bar, with this tab marked. */
  aba?: Aba;
  /** Stays in sight at the foot, above the keyboard. */
  rodape?: ReactNode;
  /** Over the content's lower right corner: a `Fab`. */
  flutuante?: ReactNode;
  /** What the guided tours point at: the bar's menu button, the tab bar's "+" and its menu. */
  alvos?: { menu?: Ref<View>; criar?: Ref<View>; abaMenu?: Ref<View> };
  children?: ReactNode;
};

/** A screen's frame. Its content, usually a `Pagina` or a list, ends above tab bar, footer, keyboard and gesture area. */
export function Tela({ titulo, voltar, menu, acento = 'marca', aba, rodape, flutuante, alvos, ...props }: Props) {
  const tema = useTheme();
  const navegacao = useNavegacao();
  const { bottom } = useSafeAreaInsets();
  const folga = useTecladoAberto() ? 0 : bottom + (aba ? TAB_HEIGHT : 0);
  return (
    <Acento value={acento}>
      <View style={[estilos.cheia, { backgroundColor: tema.bg }]}>
        {props.fundo}
        <KeyboardAvoidingView behavior="padding" style={estilos.cheia}>
          {titulo !== undefined && (
            <AppBar
              title={titulo}
              subtitle={props.subtitulo}
              icone={props.icone}
              antesDoTitulo={props.antesDoTitulo}
              fundo={props.barra}
              onBackPress={voltar === true ? navegacao.goBack : voltar || undefined}
              onMenuPress={menu ? () => navegacao.dispatch(DrawerActions.openDrawer()) : undefined}
              rotuloDoBotao={props.rotuloDoBotao}
              menuRef={alvos?.menu}
              rightAction={props.acoes}
            >
              {props.naBarra}
            </AppBar>
          )}
          <View style={estilos.cheia}>
            {props.children}
            {flutuante ? <View style={estilos.flutuante}>{flutuante}</View> : null}
          </View>
          {rodape ? <Rodape>{rodape}</Rodape> : null}
          <View style={{ height: folga, backgroundColor: rodape ? tema.bgCard : undefined }} />
        </KeyboardAvoidingView>
        {aba && <BottomTabBar activeTab={aba} fabRef={alvos?.criar} menuRef={alvos?.abaMenu} />}
      </View>
    </Acento>
  );
}

/** The strip of buttons at a screen's foot. A part that holds its own state draws it itself, after its `Pagina`. */
export function Rodape({ children }: { children: ReactNode }) {
  const tema = useTheme();
  return <View style={[estilos.rodape, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>{children}</View>;
}

const estilos = StyleSheet.create({
  cheia: { flex: 1 },
  rodape: {
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  flutuante: {
    position: 'absolute',
    right: spacing.lg,
    bottom: spacing.lg,
    alignItems: 'flex-end',
    gap: spacing.md,
    pointerEvents: 'box-none',
  },
});
