import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';
import { fontWeight, palette, useTheme } from '@/ui/tema/tema';

/** The first letters of the first and of the last name; of a single name, its first two. */
export function initials(name: string): string {
  const nomes = name.trim().split(' ');
  const [primeiro = '', ultimo] = [nomes[0], nomes.length > 1 ? nomes.at(-1) : undefined];
  return (ultimo === undefined ? primeiro.slice(0, 2) : primeiro.slice(0, 1) + ultimo.slice(0, 1)).toUpperCase();
}

type Props = {
  name: string;
  /** A full address, as `resolveMediaUrl` gives it. */
  uri?: string | null;
  size?: number;
  bg?: string;
};

export function Avatar({ name, uri, size = 40, bg }: Props) {
  const { brand } = useTheme();
  const circulo = { width: size, height: size, borderRadius: size / 2 };
  if (uri) return <Image source={{ uri }} contentFit="cover" accessibilityLabel={name} style={circulo} />;
  return (
    <View style={[estilos.circulo, circulo, { backgroundColor: bg ?? brand }]}>
      <Text allowFontScaling={false} style={[estilos.texto, { fontSize: size * 0.36 }]}>
        {initials(name)}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  circulo: { alignItems: 'center', justifyContent: 'center' },
  texto: { color: palette.white, fontWeight: fontWeight.bold },
});
