import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import type { Garantia } from '../garantias';
import { diaCurto } from '../regras';
import { ehServico, SeloDaGarantia, usePrazo } from './estado';

function contarItens(itens: Garantia['itens']): string {
  const servicos = itens.filter(ehServico).length;
  const materiais = itens.length - servicos;
  return juntar([servicos > 0 && `${servicos} serv.`, materiais > 0 && `${materiais} mat.`]) || 'Sem itens';
}

export function CartaoDaGarantia({ garantia, onPress }: { garantia: Garantia; onPress: () => void }) {
  const tema = useTheme();
  const { dias, vencida, cor, corTexto } = usePrazo(garantia.data_fim);
  const nome = garantia.cliente_nome?.trim();
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [
        estilos.cartao,
        shadow.sm,
        { backgroundColor: tema.bgCard, borderColor: tema.border, borderLeftColor: cor },
        pressed && { opacity: 0.7 },
      ]}
    >
      <View aria-hidden style={[estilos.circulo, { backgroundColor: `${cor}22` }]}>
        <Text allowFontScaling={false} style={[estilos.inicial, { color: corTexto }]}>
          {nome?.charAt(0).toUpperCase() || '?'}
        </Text>
      </View>
      <View style={estilos.textos}>
        <Text numberOfLines={1} style={[estilos.nome, { color: tema.text }]}>
          {nome || '—'}
        </Text>
        <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{contarItens(garantia.itens)}</Text>
      </View>
      <View style={estilos.direita}>
        <SeloDaGarantia garantia={garantia} />
        {garantia.data_fim ? (
          <Text style={[estilos.detalhe, { color: tema.textSecond }]}>
            <Text style={{ color: corTexto, fontWeight: fontWeight.bold }}>{vencida ? '⚠' : `${dias}d`}</Text>
            {`  ${diaCurto(garantia.data_fim)}`}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  cartao: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.md,
    rowGap: spacing.xs,
    minHeight: 68,
    padding: spacing.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderLeftWidth: 4,
    borderRadius: radius.md,
  },
  circulo: { width: 42, height: 42, borderRadius: 21, alignItems: 'center', justifyContent: 'center' },
  inicial: { fontSize: fontSize.lg, fontWeight: fontWeight.extrabold },
  // With a large system font, what stands on the right moves below the texts.
  textos: { flexGrow: 1, flexShrink: 1, flexBasis: '35%', gap: 2 },
  direita: { marginLeft: 'auto', alignItems: 'flex-end', gap: spacing.xs },
  nome: { fontSize: fontSize.md, fontWeight: fontWeight.bold },
  detalhe: { fontSize: fontSize.sm, lineHeight: 17 },
});
