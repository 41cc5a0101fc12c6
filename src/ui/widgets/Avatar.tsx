import { StyleSheet, Text, View } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { fontWeight, palette } from '@/ui/tema/tema';
import { comeco, soLetras } from '@/ui/textos/nomes';
import { Ico, type NomeIcone } from './Ico';
import { ImagemAutenticada } from './ImagemAutenticada';

/** The first letters of the first and of the last name; of a single name, its first two. */
export function initials(name: string): string {
  const nomes = soLetras(name).split(' ');
  const [primeiro = '', ultimo] = [nomes[0], nomes.length > 1 ? nomes.at(-1) : undefined];
  return (ultimo === undefined ? comeco(primeiro, 2) : comeco(primeiro) + comeco(ultimo)).toUpperCase();
}

type Props = {
  name?: string;
  /** A full address, as `resolveMediaUrl` gives it. */
  uri?: string | null;
  /** In place of the name's initials. */
  letras?: string;
  icone?: NomeIcone;
  size?: number;
  /** A solid ground with white letters. */
  bg?: string;
  /** A pale ground with letters of this colour; an icon has one unless `bg` is given. */
  tom?: Cor;
  /** With rounded corners: for things rather than people. */
  quadrado?: boolean;
};

/** The sign before a name: a picture, initials or an icon. */
export function Avatar({ name = '', uri, letras = initials(name), icone, size = 40, bg, tom, quadrado }: Props) {
  const cores = useTom(bg ?? tom);
  const forma = { width: size, height: size, borderRadius: size * (quadrado ? 0.28 : 0.5) };
  if (uri) return <ImagemAutenticada source={{ uri }} contentFit="cover" accessibilityLabel={name} style={forma} />;
  const palido = !bg && (tom ?? icone);
  const color = palido ? cores.texto : palette.white;
  return (
    <View aria-hidden style={[estilos.sinal, forma, { backgroundColor: palido ? cores.fundo : cores.cheio }]}>
      {icone ? (
        <Ico name={icone} size={Math.round(size * 0.54)} color={color} />
      ) : (
        <Text allowFontScaling={false} style={{ color, fontSize: size * 0.36, fontWeight: fontWeight.bold }}>
          {letras}
        </Text>
      )}
    </View>
  );
}

const estilos = StyleSheet.create({ sinal: { alignItems: 'center', justifyContent: 'center' } });
