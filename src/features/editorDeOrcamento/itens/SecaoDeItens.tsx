import { useCallback, useMemo, useState } from 'react';
import type Animated from 'react-native-reanimated';
import type { AnimatedRef } from 'react-native-reanimated';
import Sortable from 'react-native-sortables';
import { getDb } from '@/core/db/conexao';
import { CatalogoPicker } from '@/features/catalogo/picker/CatalogoPicker';
import type { TipoDeItem } from '@/features/catalogo/regras';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import { palette, spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Nota } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';
import { contarFalha, seEditavel, useEditor, useEstado, useGravacao } from '../estado/contexto';
import { Secao } from '../pecas/Secao';
import { abrirFicha, type Ficha } from './catalogo';
import { FolhaDeUnidade } from './FolhaDeUnidade';
import { FolhaDoCatalogo } from './FolhaDoCatalogo';
import { FolhaDoItem } from './FolhaDoItem';
import { FolhaDeKits, FolhaDeNovoKit } from './FolhasDeKits';
import { type AcoesDaLinha, ItemRow } from './ItemRow';
import { type Item, itemDoCatalogo, novoItem, secaoDe } from './item';

const SECOES = {
  servico: { titulo: 'Serviços', icone: 'wrench-outline', cor: palette.brand, subtotal: 'Subtotal serviços' },
  produto: {
    titulo: 'Materiais / Produtos',
    icone: 'package-variant',
    cor: CORES.produto,
    subtotal: 'Subtotal materiais',
  },
} as const;

type Aberta =
  | { folha: 'catalogo' | 'kits' | 'novoKit' }
  | { folha: 'unidade' | 'versao'; item: Item }
  | { folha: 'item'; item: Item; inicial: Ficha };

function Subtotal({ tipo }: { tipo: TipoDeItem }) {
  const totais = useEstado((estado) => estado.totais);
  const { subtotal, cor } = SECOES[tipo];
  const qual = tipo === 'servico' ? 'subServ' : 'subProd';
  return (
    <Nota faixa={cor}>
      {totais.versoes.length === 0 ? (
        <Dado rotulo={subtotal} valor={fmt.brl(totais[qual])} />
      ) : (
        <Texto tipo="rotulo">{subtotal}</Texto>
      )}
      {totais.versoes.map((versao) => (
        <Dado key={versao.id} rotulo={versao.nome} valor={fmt.brl(versao[qual])} />
      ))}
    </Nota>
  );
}

function FolhaDeVersao({
  item,
  aoEscolher,
  aoFechar,
}: {
  item: Item;
  aoEscolher(versao: number): void;
  aoFechar(): void;
}) {
  const versoes = useEstado((estado) => estado.versoes);
  return (
    <EscolhaSheet
      visible
      titulo="Em qual versão este item entra?"
      subtitulo={item.descricao || 'Item'}
      opcoes={[
        { key: 0, label: 'Comum a todas', descricao: 'Aparece em todas as versões' },
        ...versoes.map(({ id, nome }) => ({ key: id, label: nome ?? '', descricao: 'Só nesta versão' })),
      ]}
      selecionada={item.pacote_id ?? 0}
      onClose={aoFechar}
      onSelect={(versao) => {
        aoFechar();
        aoEscolher(versao);
      }}
    />
  );
}

export function SecaoDeItens({ tipo, pagina }: { tipo: TipoDeItem; pagina: AnimatedRef<Animated.ScrollView> }) {
  const editor = useEditor();
  const { titulo, icone, cor } = SECOES[tipo];
  // Only the keys: what is typed into a line draws that line alone.
  const juntas = useEstado(({ form }) =>
    form.items.flatMap((item) => (secaoDe(item) === tipo ? item._key : [])).join(),
  );
  const chaves = useMemo(() => (juntas ? juntas.split(',') : []), [juntas]);
  const [aberta, setAberta] = useState<Aberta | null>(null);
  const aoFechar = () => setAberta(null);

  const { executar: openItemModal } = useGravacao(async (item: Item) =>
    setAberta({ folha: 'item', item, inicial: await abrirFicha(await getDb(), item) }),
  );
  const reatribuirPacote = useCallback((item: Item) => setAberta({ folha: 'versao', item }), []);
  const acoes = useMemo<AcoesDaLinha>(
    () => ({
      onEdit: (item) => seEditavel(editor, () => openItemModal(item)),
      onUnitPress: (item) => setAberta({ folha: 'unidade', item }),
      onPacotePress: (item) => seEditavel(editor, () => reatribuirPacote(item)),
    }),
    [editor, openItemModal, reatribuirPacote],
  );
  const openNewItemModal = (descricao = '') => acoes.onEdit(novoItem(tipo, { descricao }));
  const abrirCatalogo = () => setAberta({ folha: 'catalogo' });
  const openKitsModal = () => setAberta({ folha: 'kits' });
  const openSaveKitModal = () => setAberta({ folha: 'novoKit' });
  const desenhar = useCallback(({ item }: { item: string }) => <ItemRow chave={item} acoes={acoes} />, [acoes]);

  return (
    <Secao titulo={`${titulo} (${chaves.length})`} icone={icone} acento={cor} dotColor={chaves.length > 0 && 'sucesso'}>
      <CatalogoPicker
        tipoFiltro={tipo}
        browserColor={cor}
        onSelect={(escolhido) => editor.adicionarItens([itemDoCatalogo(tipo, escolhido)])}
        onOpenBrowser={abrirCatalogo}
        onOpenKits={openKitsModal}
        onSaveKit={openSaveKitModal}
        onAddNew={openNewItemModal}
      />
      {chaves.length > 0 && (
        <Sortable.Grid
          columns={1}
          rowGap={spacing.sm}
          data={chaves}
          renderItem={desenhar}
          customHandle
          dragActivationDelay={800}
          dragActivationFailOffset={5}
          activeItemScale={0.97}
          overDrag="vertical"
          itemEntering={null}
          itemExiting={null}
          scrollableRef={pagina}
          onDragEnd={({ data, fromIndex, toIndex }) => fromIndex !== toIndex && editor.ordenar(tipo, data)}
        />
      )}
      <Link texto="+ adicionar manualmente" cor={cor} onPress={() => openNewItemModal()} />
      {chaves.length > 0 && <Subtotal tipo={tipo} />}

      {aberta?.folha === 'catalogo' && <FolhaDoCatalogo tipo={tipo} cor={cor} aoFechar={aoFechar} />}
      {aberta?.folha === 'kits' && <FolhaDeKits tipo={tipo} aoFechar={aoFechar} />}
      {aberta?.folha === 'novoKit' && <FolhaDeNovoKit tipo={tipo} aoFechar={aoFechar} />}
      {aberta?.folha === 'item' && <FolhaDoItem item={aberta.item} inicial={aberta.inicial} aoFechar={aoFechar} />}
      {aberta?.folha === 'unidade' && (
        <FolhaDeUnidade
          tipo={tipo}
          unidade={aberta.item.unidade}
          aoEscolher={(unidade) => editor.mudarItem(aberta.item._key, { unidade })}
          aoFechar={aoFechar}
        />
      )}
      {aberta?.folha === 'versao' && (
        <FolhaDeVersao
          item={aberta.item}
          aoEscolher={(versao) => editor.aplicarPacote(aberta.item, versao).catch(contarFalha)}
          aoFechar={aoFechar}
        />
      )}
    </Secao>
  );
}
