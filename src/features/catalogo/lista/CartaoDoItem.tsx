import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { comoQuantidade } from '@/core/numeros';
import { comLargura } from '@/ui/campos/LadoALado';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { aspectoDoTipo, CORES, ENTRE, textoDoPreco } from '../aspecto';
import { stockStatus } from '../estoque/estoque';
import { Miniatura } from '../Miniatura';
import { margem } from '../regras';
import type { ItemDaLista } from './consulta';

type Props = {
  item: ItemDaLista;
  podeVerValores: boolean;
  aoAbrir: (item: ItemDaLista) => void;
  aoPedirAcoes: (item: ItemDaLista) => void;
};

const COR_DO_ESTOQUE = { empty: 'perigo', low: CORES.alerta, ok: 'secundario' } as const;

function textoDoEstoque(item: ItemDaLista) {
  const situacao = stockStatus(item);
  if (!situacao) return item.unidade ? `/${item.unidade}` : '';
  return situacao === 'empty' ? 'sem estoque' : `${comoQuantidade(item.estoque_atual)} ${item.unidade ?? ''}`;
}

const falado = (item: ItemDaLista, podeVerValores: boolean) =>
  juntar(
    [item.descricao, textoDoPreco(item.preco, podeVerValores), textoDoEstoque(item), !item.ativo && 'inativo'],
    ', ',
  );

/** Prices and stock stand at the right edge, so that the eye runs down the list. */
export const CartaoDaLista = memo(({ item, podeVerValores, aoAbrir, aoPedirAcoes }: Props) => {
  const situacao = stockStatus(item) ?? 'ok';
  const lucro = podeVerValores ? margem(item) : null;
  return (
    <Cartao
      faixa={aspectoDoTipo(item.tipo).cor}
      onPress={() => aoAbrir(item)}
      onLongPress={() => aoPedirAcoes(item)}
      rotulo={falado(item, podeVerValores)}
      style={[estilos.linha, !item.ativo && estilos.inativo]}
    >
      <Miniatura item={item} lado={48} />
      <Coluna flex gap={2}>
        <Linha topo quebra style={{ rowGap: 0 }}>
          <Texto peso="semibold" linhas={2} style={comLargura(80)}>
            {item.descricao}
          </Texto>
          <Texto
            peso={podeVerValores ? 'bold' : 'regular'}
            cor={podeVerValores ? 'texto' : 'secundario'}
            style={[estilos.numero, { marginLeft: 'auto' }]}
          >
            {textoDoPreco(item.preco, podeVerValores)}
          </Texto>
        </Linha>
        <Linha gap={6}>
          {lucro !== null && <Badge size="sm" tom={lucro < 0 ? 'perigo' : 'sucesso'} label={`${lucro}%`} />}
          <Texto tipo="legenda" linhas={1} flex>
            {item.ativo ? null : (
              <Trecho cor="perigo" peso="bold">
                {'inativo  '}
              </Trecho>
            )}
            {juntar([item.marca, item.fornecedor, item.categoria], ENTRE)}
          </Texto>
          <Texto
            tipo="legenda"
            cor={COR_DO_ESTOQUE[situacao]}
            peso={situacao === 'ok' ? 'regular' : 'bold'}
            style={estilos.numero}
          >
            {textoDoEstoque(item)}
          </Texto>
        </Linha>
      </Coluna>
    </Cartao>
  );
});

export const CartaoDaGrade = memo(({ item, podeVerValores, aoAbrir, aoPedirAcoes }: Props) => {
  const situacao = stockStatus(item);
  return (
    <View style={estilos.casa}>
      <Cartao
        onPress={() => aoAbrir(item)}
        onLongPress={() => aoPedirAcoes(item)}
        rotulo={falado(item, podeVerValores)}
        style={[estilos.quadro, !item.ativo && estilos.inativo]}
      >
        <Miniatura item={item} />
        <Texto tamanho="sm" peso="semibold" linhas={2} style={{ flexGrow: 1 }}>
          {item.descricao}
        </Texto>
        <Texto tamanho="sm" peso="bold" cor="marca" linhas={1}>
          {textoDoPreco(item.preco, podeVerValores)}
        </Texto>
        {(situacao === 'ok' || situacao === 'low') && (
          <View style={estilos.estoque}>
            <Badge
              size="sm"
              bg={situacao === 'low' ? CORES.alerta : undefined}
              color={situacao === 'low' ? 'white' : undefined}
              label={comoQuantidade(item.estoque_atual)}
            />
          </View>
        )}
      </Cartao>
    </View>
  );
});

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 10, paddingLeft: spacing.md },
  numero: { fontVariant: ['tabular-nums'] },
  inativo: { opacity: 0.6 },
  casa: { width: '33.33%', paddingHorizontal: spacing.xs },
  quadro: { flexGrow: 1, gap: spacing.xs, padding: 6 },
  estoque: { position: 'absolute', top: 10, right: 10 },
});
