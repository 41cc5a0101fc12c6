import { memo, useDeferredValue, useMemo, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { aspectoDoTipo, textoDoPreco } from '@/features/catalogo/aspecto';
import { Miniatura } from '@/features/catalogo/Miniatura';
import type { TipoDeItem } from '@/features/catalogo/regras';
import { useAutor } from '@/features/catalogo/useAutor';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { EmptyState } from '@/ui/tela/EmptyState';
import { LISTA_LONGA } from '@/ui/tela/Pagina';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { contem } from '@/ui/textos/semAcento';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { useEditor } from '../estado/contexto';
import { FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { type Listado, listarCatalogo } from './catalogo';
import { itemDoCatalogo } from './item';

/** The whole catalogue of one kind: a tap adds an item, a long press begins to choose several. */
export function FolhaDoCatalogo({ tipo, cor, aoFechar }: { tipo: TipoDeItem; cor: string; aoFechar: () => void }) {
  const { adicionarItens } = useEditor();
  const { podeVerValores } = useAutor();
  const { cheio } = useTom(cor);
  const { dados, estado } = useCarga((bd) => listarCatalogo(bd, tipo));
  const [filtro, setFiltro] = useState('');
  const [escolhidos, setEscolhidos] = useState<Listado[]>([]);
  const produto = tipo === 'produto';
  const { rotulo, icone } = aspectoDoTipo(tipo);
  // The next key does not wait until the list has followed the last one.
  const procurado = useDeferredValue(filtro.trim());
  const lista = useMemo(() => dados?.filter(({ descricao }) => contem(descricao, procurado)) ?? [], [dados, procurado]);
  const escolhido = ({ id }: Listado) => escolhidos.some((um) => um.id === id);
  const toggleCatSelecionado = (item: Listado) =>
    setEscolhidos(escolhido(item) ? escolhidos.filter(({ id }) => id !== item.id) : [...escolhidos, item]);
  const adicionar = (itens: Listado[]) => {
    adicionarItens(itens.map((item) => itemDoCatalogo(tipo, item)));
    aoFechar();
  };
  const tocar = useEstavel((item: Listado) => (escolhidos.length > 0 ? toggleCatSelecionado(item) : adicionar([item])));
  const segurar = useEstavel(toggleCatSelecionado);
  const contagem = lista.length > 0 ? plural(lista.length, 'item') : 'Nenhum item encontrado';
  return (
    <FolhaDoEditor
      tipo="lista"
      titulo={produto ? 'Catálogo de produtos' : 'Catálogo de serviços'}
      subtitulo={escolhidos.length > 0 ? undefined : 'Segure 1,5s em um item para selecionar vários de uma vez'}
      aoFechar={aoFechar}
      botoes={[
        escolhidos.length > 0 && {
          title: `+ Adicionar ${plural(escolhidos.length, 'item', 'itens')}`,
          style: { flexGrow: 1, backgroundColor: cheio },
          onPress: () => adicionar(escolhidos),
        },
      ]}
    >
      <Coluna gap="xs">
        <EntradaDeBusca
          placeholder={produto ? 'Filtrar produtos...' : 'Filtrar serviços...'}
          value={filtro}
          onChangeText={setFiltro}
        />
        <Texto tipo="legenda">{estado === 'carregando' ? 'Carregando catálogo...' : contagem}</Texto>
      </Coluna>
      <FlatList
        {...LISTA_LONGA}
        data={lista}
        keyboardShouldPersistTaps="handled"
        ItemSeparatorComponent={Divisa}
        style={{ flex: 1 }}
        ListEmptyComponent={
          estado === 'carregando' ? null : procurado ? (
            <EmptyState iconName={icone} title={`Nenhum resultado para "${filtro}"`} />
          ) : (
            <EmptyState
              iconName={icone}
              title={`Nenhum ${rotulo.toLowerCase()} no catálogo.`}
              description="Adicione pelo painel web."
            />
          )
        }
        renderItem={({ item }) => (
          <ItemDoCatalogo
            item={item}
            tipo={tipo}
            cor={cor}
            comPreco={podeVerValores}
            escolhido={escolhido(item)}
            aoTocar={tocar}
            aoSegurar={segurar}
          />
        )}
      />
    </FolhaDoEditor>
  );
}

type PropsDoItem = {
  item: Listado;
  tipo: TipoDeItem;
  cor: string;
  comPreco: boolean;
  escolhido: boolean;
  aoTocar: (item: Listado) => void;
  aoSegurar: (item: Listado) => void;
};

const ItemDoCatalogo = memo(({ item, tipo, cor, comPreco, escolhido, aoTocar, aoSegurar }: PropsDoItem) => (
  <Toque
    aria-selected={escolhido}
    delayLongPress={1500}
    onLongPress={() => aoSegurar(item)}
    onPress={() => aoTocar(item)}
    style={estilos.linha}
  >
    <Ico name={escolhido ? 'check-circle' : 'circle-outline'} size={22} color={escolhido ? cor : 'apagado'} />
    <Miniatura item={item} lado={48} />
    <Coluna flex gap={2}>
      <Linha quebra gap={6}>
        <Badge size="sm" tom={cor} label={aspectoDoTipo(tipo).rotulo} />
        <Texto peso="bold">{juntar([textoDoPreco(item.preco, comPreco), item.unidade], ' / ')}</Texto>
      </Linha>
      <Texto linhas={2}>{item.descricao}</Texto>
    </Coluna>
    <Ico name={escolhido ? 'check' : 'chevron-right'} size={20} color="apagado" />
  </Toque>
));

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingVertical: spacing.sm },
});
