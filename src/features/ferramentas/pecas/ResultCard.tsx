import { Pressable, StyleSheet, Text, View } from 'react-native';
import { compartilharTexto } from '@/platform/documentos';
import { fontSize, fontWeight, palette, radius, spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { type Resultado, textoDoResultado } from '../resultado';
import { useAcento } from './acento';
import { Veredito } from './Veredito';

export function ResultCard({ barra, ...resultado }: Resultado) {
  const { titulo, status, statusTexto, secundarios = [], nota } = resultado;
  return (
    <View role="region" aria-label={titulo} style={estilos.cartao}>
      <Text style={estilos.titulo}>{titulo.toUpperCase()}</Text>
      <Valor {...resultado} />
      {status && <Veredito status={status} texto={statusTexto} />}
      {barra && <Barra {...barra} />}
      {secundarios.length > 0 && (
        <View style={estilos.itens}>
          {secundarios.map(({ label, valor }) => (
            <View key={label} style={estilos.item}>
              <Text style={estilos.itemRotulo}>{label}</Text>
              <Text style={estilos.itemValor}>{valor}</Text>
            </View>
          ))}
        </View>
      )}
      {nota ? <Text style={estilos.nota}>{nota}</Text> : null}
      <Pressable
        role="button"
        aria-label={`Enviar o resultado de ${titulo}`}
        onPress={() => compartilharTexto(textoDoResultado(resultado)).catch(() => undefined)}
        style={({ pressed }) => [estilos.enviar, pressed && { opacity: 0.7 }]}
      >
        <Ico name="share-variant-outline" size={18} color={palette.brandLight} />
        <Text style={estilos.enviarTexto}>Enviar resultado</Text>
      </Pressable>
    </View>
  );
}

function Valor({ valor, unidade }: Pick<Resultado, 'valor' | 'unidade'>) {
  const { cor } = useAcento();
  return (
    <View style={estilos.linha}>
      <Text style={[estilos.valor, { color: cor }, valor.length > 9 && { fontSize: 26 }]}>{valor}</Text>
      {unidade ? <Text style={estilos.unidade}>{unidade}</Text> : null}
    </View>
  );
}

function Barra({ atual, maximo, label }: NonNullable<Resultado['barra']>) {
  const { fundo } = useAcento();
  const parte = Math.min((atual / Math.max(maximo, 1)) * 100, 100);
  return (
    <View style={estilos.barra}>
      <View style={[estilos.cheio, { width: `${parte}%`, backgroundColor: fundo }]} />
      <Text style={estilos.barraTexto}>{label ?? `${parte.toFixed(0)}%`}</Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { backgroundColor: palette.neutral900, borderRadius: radius.xl, padding: spacing.xl, gap: spacing.md },
  titulo: { color: palette.neutral300, fontSize: fontSize.sm, fontWeight: fontWeight.semibold, letterSpacing: 0.8 },
  linha: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.sm },
  valor: { fontSize: 40, fontWeight: fontWeight.black },
  unidade: { color: palette.brandLight, fontSize: fontSize.xl, fontWeight: fontWeight.semibold },
  barra: {
    height: 26,
    borderRadius: radius.full,
    overflow: 'hidden',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,.07)',
  },
  cheio: { position: 'absolute', left: 0, top: 0, bottom: 0, borderRadius: radius.full },
  barraTexto: {
    color: palette.white,
    fontSize: fontSize.sm,
    fontWeight: fontWeight.bold,
    paddingHorizontal: spacing.md,
  },
  itens: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  item: {
    minWidth: 100,
    flexBasis: '45%',
    flexGrow: 1,
    gap: 2,
    padding: 10,
    borderRadius: radius.md,
    backgroundColor: 'rgba(255,255,255,.06)',
  },
  itemRotulo: { color: palette.neutral300, fontSize: fontSize.xs, fontWeight: fontWeight.semibold },
  itemValor: { color: palette.neutral200, fontSize: fontSize.base, fontWeight: fontWeight.bold },
  nota: { color: palette.neutral400, fontSize: fontSize.xs, lineHeight: 16, fontStyle: 'italic' },
  enviar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    borderRadius: radius.full,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,.18)',
  },
  enviarTexto: { color: palette.brandLight, fontSize: fontSize.md, fontWeight: fontWeight.bold },
});
