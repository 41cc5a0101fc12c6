import { memo, type ReactNode, useState } from 'react';
import { PixelRatio, StyleSheet, View, type ViewStyle } from 'react-native';
import Sortable from 'react-native-sortables';
import { DecimalInput } from '@/ui/campos/DecimalInput';
import { comLargura } from '@/ui/campos/LadoALado';
import { MoneyInput } from '@/ui/campos/MoneyInput';
import { useContorno } from '@/ui/tema/cores';
import { fontSize, radius, spacing, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';
import { useEditor, useEstado } from '../estado/contexto';
import { itemTotal } from '../totais';
import { type Item, passoDaQuantidade, secaoDe } from './item';

export type AcoesDaLinha = Record<'onEdit' | 'onUnitPress' | 'onPacotePress', (item: Item) => void>;

/** Around a field that has no frame of its own: the frame tells where one types. */
function Moldura({ style, children }: { style?: ViewStyle; children: ReactNode }) {
  const tema = useTheme();
  const contorno = useContorno();
  const [focada, setFocada] = useState(false);
  return (
    <View
      onFocus={() => setFocada(true)}
      onBlur={() => setFocada(false)}
      style={[
        estilos.caixa,
        { borderColor: focada ? tema.borderFocus : contorno, backgroundColor: tema.bgInput },
        style,
      ]}
    >
      {children}
    </View>
  );
}

function Controles({ item, acoes }: { item: Item; acoes: AcoesDaLinha }) {
  const { mudarItem } = useEditor();
  const onQtyChange = (quantidade: string) => mudarItem(item._key, { quantidade });
  const onPriceChange = (preco_unit: string) => mudarItem(item._key, { preco_unit });
  const passo = (sinal: 1 | -1) => ({
    cor: 'marca',
    tamanho: 18,
    style: estilos.botao,
    onPress: () => onQtyChange(passoDaQuantidade(item.quantidade, sinal)),
  });
  return (
    <Linha quebra gap={6}>
      <Moldura>
        <BotaoDeIcone icone="minus" rotulo="Diminuir a quantidade" {...passo(-1)} />
        <DecimalInput
          aria-label={`Quantidade de ${item.descricao}`}
          value={item.quantidade}
          onChangeValue={onQtyChange}
          style={[estilos.campo, estilos.quantidade, { width: 40 * PixelRatio.getFontScale() }]}
        />
        <BotaoDeIcone icone="plus" rotulo="Aumentar a quantidade" {...passo(1)} />
      </Moldura>
      <Toque rotulo={`Unidade: ${item.unidade}`} onPress={() => acoes.onUnitPress(item)} style={estilos.unidade}>
        <Texto cor="secundario">{item.unidade}</Texto>
        <Ico name="chevron-down" color="secundario" />
      </Toque>
      <Linha gap={2} style={comLargura(128)}>
        <Moldura style={estilos.dinheiro}>
          <Texto tipo="legenda">R$</Texto>
          <MoneyInput
            aria-label={`Preço de ${item.descricao}`}
            placeholder="0,00"
            selectTextOnFocus
            value={item.preco_unit}
            onChangeValue={onPriceChange}
            style={[estilos.campo, estilos.valor]}
          />
        </Moldura>
        <BotaoDeIcone
          icone="pencil-outline"
          rotulo="Editar item"
          tamanho={18}
          style={estilos.botao}
          onPress={() => acoes.onEdit(item)}
        />
      </Linha>
    </Linha>
  );
}

/** One line of the quote. It is drawn again only when that line changes. */
export const ItemRow = memo(function ItemRow({ chave, acoes }: { chave: string; acoes: AcoesDaLinha }) {
  const { removerItem } = useEditor();
  const item = useEstado(({ porChave }) => porChave.get(chave));
  /** None with fewer than two versions. */
  const pacoteLabel = useEstado(({ versoes }) =>
    versoes.length < 2 ? null : (versoes.find(({ id }) => id === item?.pacote_id)?.nome ?? 'Comum a todas'),
  );
  const fundo = { backgroundColor: useTheme().bgCard, borderColor: useContorno() };
  if (!item) return null;
  return (
    <View style={[estilos.cartao, fundo, { borderLeftColor: CORES[secaoDe(item)] }]}>
      <Linha gap={2}>
        <Sortable.Handle>
          <View style={estilos.alca}>
            <Ico name="drag-vertical" size={22} color="apagado" />
          </View>
        </Sortable.Handle>
        <Toque onPress={() => acoes.onEdit(item)} style={[estilos.titulo, letrasGrandes() && { flexWrap: 'wrap' }]}>
          <Texto peso="semibold" linhas={1} style={comLargura(120)}>
            {item.descricao || 'Sem descrição'}
          </Texto>
          <Texto cor="marca" peso="bold" style={estilos.total}>
            {fmt.brl(itemTotal(item))}
          </Texto>
        </Toque>
        <BotaoDeIcone
          icone="close"
          rotulo="Remover item"
          tamanho={18}
          style={estilos.botao}
          onPress={() => removerItem(chave)}
        />
      </Linha>
      {item.detalhes || item.opcional || pacoteLabel !== null ? (
        <Linha gap={6} style={estilos.detalhes}>
          {item.opcional ? <Badge size="sm" tom="aviso" icone="tag-outline" label="sugestão" /> : null}
          <Texto tipo="legenda" linhas={1} flex>
            {item.detalhes}
          </Texto>
          {pacoteLabel !== null && (
            <Toque onPress={() => acoes.onPacotePress(item)} style={{ maxWidth: '60%' }}>
              <Badge size="sm" tom={item.pacote_id ? 'marca' : 'neutro'} icone="layers-outline" label={pacoteLabel} />
            </Toque>
          )}
        </Linha>
      ) : null}
      <Controles item={item} acoes={acoes} />
    </View>
  );
});

const ALTURA = 36;

const estilos = StyleSheet.create({
  cartao: {
    paddingLeft: spacing.sm,
    paddingRight: 2,
    paddingBottom: spacing.sm,
    borderWidth: 1,
    borderLeftWidth: 3,
    borderRadius: radius.sm,
  },
  alca: { width: 28, height: 40, marginLeft: -6, alignItems: 'center', justifyContent: 'center' },
  titulo: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 40 },
  total: { flexShrink: 0, marginLeft: 'auto', fontVariant: ['tabular-nums'] },
  detalhes: { paddingRight: 6, paddingBottom: spacing.sm },
  botao: { width: 30, height: ALTURA },
  caixa: { flexDirection: 'row', alignItems: 'center', borderWidth: 1, borderRadius: radius.sm },
  campo: {
    outlineStyle: 'solid',
    outlineWidth: 0,
    minHeight: ALTURA,
    padding: 0,
    fontSize: fontSize.base,
    fontVariant: ['tabular-nums'],
  },
  quantidade: { textAlign: 'center' },
  unidade: { flexDirection: 'row', alignItems: 'center', minWidth: 44, minHeight: ALTURA },
  dinheiro: { flex: 1, gap: 2, paddingHorizontal: 6 },
  valor: { flex: 1, minWidth: 0, textAlign: 'right' },
});
