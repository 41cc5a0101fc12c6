import { Children, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { useAcento } from './acento';

type Props = { titulo?: string; acao?: ReactNode; children: ReactNode };

/** A card of a calculator; hairlines separate what it holds. */
export function Cartao({ titulo, acao, children }: Props) {
  const tema = useTheme();
  const { texto } = useAcento();
  return (
    <View style={[estilos.cartao, shadow.sm, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      {titulo ? (
        <View style={estilos.topo}>
          <Text role="heading" style={[estilos.titulo, { color: texto }]}>
            {titulo}
          </Text>
          {acao}
        </View>
      ) : null}
      {Children.map(Children.toArray(children), (filho, i) => (
        <Grupo>
          {i > 0 && <View style={[estilos.divisa, { backgroundColor: tema.border }]} />}
          {filho}
        </Grupo>
      ))}
    </View>
  );
}

/** Controls without hairlines between them. */
export const Grupo = ({ children }: { children: ReactNode }) => <View style={estilos.grupo}>{children}</View>;

/** The small capital label above a control. */
export function Rotulo({ texto }: { texto: string }) {
  return <Text style={[estilos.rotulo, { color: useTheme().textSecond }]}>{texto.toUpperCase()}</Text>;
}

/** What takes the result's place while data are missing. */
export function Aviso({ texto }: { texto: string }) {
  const tema = useTheme();
  return (
    <Cartao>
      <Text style={[estilos.aviso, { color: tema.textSecond }]}>{texto}</Text>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  cartao: { borderRadius: radius.xl, borderWidth: StyleSheet.hairlineWidth, padding: spacing.lg, gap: spacing.md },
  topo: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  titulo: { fontSize: fontSize.sm, fontWeight: fontWeight.extrabold, letterSpacing: 1 },
  grupo: { gap: spacing.md },
  divisa: { height: StyleSheet.hairlineWidth },
  rotulo: { fontSize: 11, fontWeight: fontWeight.black, letterSpacing: 1.2 },
  aviso: { fontSize: fontSize.base, lineHeight: 20, textAlign: 'center', paddingVertical: spacing.md },
});
