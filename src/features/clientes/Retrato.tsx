import { StyleSheet, Text, View } from 'react-native';
import { fontWeight, useMarca } from '@/ui/tema/tema';

/** The round sign beside a client's name. */
export function Retrato({ texto, tamanho = 44 }: { texto: string; tamanho?: number }) {
  const marca = useMarca();
  return (
    <View
      aria-hidden
      style={[
        estilos.circulo,
        { width: tamanho, height: tamanho, borderRadius: tamanho / 2, backgroundColor: `${marca}22` },
      ]}
    >
      <Text allowFontScaling={false} style={[estilos.texto, { fontSize: tamanho * 0.36, color: marca }]}>
        {texto}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  circulo: { alignItems: 'center', justifyContent: 'center' },
  texto: { fontWeight: fontWeight.bold },
});
