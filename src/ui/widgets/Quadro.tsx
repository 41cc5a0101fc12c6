import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from './Arranjo';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';
import { Toque } from './Toque';

type Props = {
  valor: string | number;
  rotulo: string;
  /** A third line. */
  nota?: string;
  icone?: NomeIcone;
  cor?: Cor;
  /** For a tile that filters a list. */
  escolhido?: boolean;
  onPress?: () => void;
  /** How many stand in one line of `Quadros`. */
  porLinha?: 1 | 2 | 3 | 4;
  style?: StyleProp<ViewStyle>;
};

/** A figure and what it counts. */
export function Quadro({ valor, rotulo, nota, icone, cor = 'texto', escolhido, onPress, porLinha = 2, style }: Props) {
  const tema = useTheme();
  const tom = useTom(cor);
  const moldura: StyleProp<ViewStyle> = [
    estilos.quadro,
    { flexBasis: `${100 / porLinha - 4}%`, backgroundColor: tema.bgCard, borderColor: tema.border },
    // Room for a word of ten letters on a narrow phone.
    porLinha >= 3 && { paddingHorizontal: spacing.sm },
    escolhido && { backgroundColor: tom.fundo, borderColor: tom.texto },
    style,
  ];
  const letras = String(valor).length * porLinha;
  const conteudo = (
    <>
      <Linha gap="xs">
        <Texto tipo="numero" tamanho={letras > (icone ? 20 : 22) ? 'md' : letras > 14 ? 'xl' : '3xl'} cor={cor} flex>
          {valor}
        </Texto>
        {icone && letras <= 24 && <Ico name={icone} size={20} color={tom.texto} />}
      </Linha>
      <Texto tipo="legenda" peso="semibold">
        {rotulo}
      </Texto>
      {nota ? <Texto tipo="legenda">{nota}</Texto> : null}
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
export const Quadros = ({ children }: { children: ReactNode }) => <View style={estilos.quadros}>{children}</View>;

const estilos = StyleSheet.create({
  quadros: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  quadro: { flexGrow: 1, gap: 2, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
});
