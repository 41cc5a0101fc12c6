import type { ReactNode, Ref } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from './Arranjo';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';
import { Toque } from './Toque';

type Props = {
  ref?: Ref<View>;
  titulo?: string;
  icone?: NomeIcone;
  /** Of the title and its icon. */
  cor?: Cor;
  /** At the title's right: a count, a `Link`. */
  direita?: ReactNode;
  /** A strip along the left edge. */
  faixa?: Cor;
  /** Without padding and gaps: for rows that reach its edges. */
  rente?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  /** What a screen reader says of a card that can be tapped, in place of the texts inside. */
  rotulo?: string;
  /** What it says after `rotulo`. */
  accessibilityValue?: { text: string };
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A part of a page or of a form; a record in a list. */
export function Cartao({ titulo, icone, cor = 'acento', direita, faixa, rente, style, children, ...toque }: Props) {
  const tema = useTheme();
  const corDaFaixa = useTom(faixa).cor;
  const moldura = [
    estilos.cartao,
    { backgroundColor: tema.bgCard, borderColor: tema.border },
    rente ? estilos.rente : estilos.folgado,
    style,
  ];
  const conteudo = (
    <>
      {faixa ? (
        // Cut by the card's corners: a thick left border would bend around them.
        <View style={estilos.recorte}>
          <View style={[estilos.faixa, { backgroundColor: corDaFaixa }]} />
        </View>
      ) : null}
      {titulo ? (
        <Linha quebra style={rente && estilos.topoRente}>
          {icone && <Ico name={icone} size={18} color={cor} />}
          <Texto role="heading" tipo="rotulo" tamanho="sm" cor={cor} style={estilos.titulo}>
            {titulo}
          </Texto>
          {direita}
        </Linha>
      ) : null}
      {children}
    </>
  );
  return toque.onPress ? (
    <Toque {...toque} style={moldura}>
      {conteudo}
    </Toque>
  ) : (
    <View ref={toque.ref} style={moldura}>
      {conteudo}
    </View>
  );
}

/** A pale box with a strip, within a card or beside one: a remark, a subtotal. */
export function Nota({ faixa, style, children }: Pick<Props, 'faixa' | 'style' | 'children'>) {
  const { cor, fundo } = useTom(faixa);
  return (
    <View style={[estilos.nota, { backgroundColor: fundo }, style]}>
      <View style={[estilos.faixaDaNota, { backgroundColor: cor }]} />
      {children}
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { borderWidth: StyleSheet.hairlineWidth, borderRadius: radius.lg, ...shadow.sm },
  folgado: { gap: spacing.md, padding: spacing.lg },
  rente: { overflow: 'hidden' },
  titulo: { flexGrow: 1, flexShrink: 1, flexBasis: '45%' },
  topoRente: { padding: spacing.lg, paddingBottom: spacing.sm },
  recorte: { ...StyleSheet.absoluteFill, borderRadius: radius.lg, overflow: 'hidden', pointerEvents: 'none' },
  nota: { padding: spacing.md, paddingLeft: spacing.lg, borderRadius: radius.sm, overflow: 'hidden' },
  faixaDaNota: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 3 },
  faixa: { width: 4, height: '100%' },
});
