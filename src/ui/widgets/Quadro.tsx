import { Children, createContext, isValidElement, type ReactNode, useContext } from 'react';
import { PixelRatio, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha, letrasGrandes } from './Arranjo';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';
import { Toque } from './Toque';

type Props = {
  valor: string | number;
  rotulo: string;
  /** A third line. */
  nota?: string;
  corDaNota?: Cor;
  icone?: NomeIcone;
  cor?: Cor;
  /** For a tile that filters a list. */
  escolhido?: boolean;
  onPress?: () => void;
  /** How many stand in one line of `Quadros`. */
  porLinha?: 1 | 2 | 3 | 4;
  style?: StyleProp<ViewStyle>;
};

const PALAVRA_INTEIRA = { linhas: 1, adjustsFontSizeToFit: true };

const letrasDe = ({ valor = '', porLinha = 2 }: Partial<Props>) => String(valor).length * porLinha;

/** The room that the longest figure among the neighbours takes: all of them are written in its size. */
const MaisLongo = createContext(0);

/** A figure and what it counts. */
export function Quadro({
  valor,
  rotulo,
  nota,
  corDaNota,
  icone,
  cor = 'texto',
  escolhido,
  onPress,
  porLinha = 2,
  style,
}: Props) {
  const tema = useTheme();
  const tom = useTom(cor);
  const naLinha = Math.max(letrasDe({ valor, porLinha }), useContext(MaisLongo)) * PixelRatio.getFontScale();
  // With large letters, an amount needs the whole line.
  const sozinho = letrasGrandes() && naLinha > 30;
  const letras = sozinho ? naLinha / porLinha : naLinha;
  const moldura: StyleProp<ViewStyle> = [
    estilos.quadro,
    { flexBasis: `${100 / (sozinho ? 1 : porLinha) - 4}%`, backgroundColor: tema.bgCard, borderColor: tema.border },
    // Room for a word of ten letters on a narrow phone.
    porLinha >= 3 && { paddingHorizontal: spacing.sm },
    escolhido && { backgroundColor: tom.fundo, borderColor: tom.texto },
    style,
  ];
  const conteudo = (
    <>
      <Linha gap="xs">
        <Texto tipo="numero" tamanho={letras > (icone ? 20 : 22) ? 'md' : letras > 14 ? 'xl' : '3xl'} cor={cor} flex>
          {valor}
        </Texto>
        {icone && letras <= 24 && <Ico name={icone} size={20} color={tom.texto} />}
      </Linha>
      <Texto tipo="legenda" peso="semibold" {...(porLinha >= 3 && !rotulo.includes(' ') && PALAVRA_INTEIRA)}>
        {rotulo}
      </Texto>
      {nota ? (
        <Texto tipo="legenda" cor={corDaNota}>
          {nota}
        </Texto>
      ) : null}
    </>
  );
  return onPress ? (
    <Toque rotulo={`${rotulo}: ${valor}`} aria-pressed={escolhido} onPress={onPress} style={moldura}>
      {conteudo}
    </Toque>
  ) : (
    <View style={moldura}>{conteudo}</View>
  );
}

/** Tiles in lines of equal height. */
export function Quadros({ children }: { children: ReactNode }) {
  const letras = Children.toArray(children).map((filho) => (isValidElement<Props>(filho) ? letrasDe(filho.props) : 0));
  return (
    <MaisLongo value={Math.max(0, ...letras)}>
      <View style={estilos.quadros}>{children}</View>
    </MaisLongo>
  );
}

const estilos = StyleSheet.create({
  quadros: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  quadro: { flexGrow: 1, gap: 2, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
});
