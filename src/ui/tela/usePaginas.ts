import { useCallback, useRef, useState } from 'react';
import { type OpcoesDaConsulta, useConsulta } from './useConsulta';
import { useEstavel } from './useEstavel';
import type { Chave } from './useLeitura';

/** A page's rows and what asks for the next one: a number or a cursor, and nothing after the last page. */
export type Pagina<Item, Cursor> = { itens: Item[]; proxima?: Cursor | null };

type Opcoes<Item> = Omit<OpcoesDaConsulta, 'aCada'> & { chave: (item: Item) => Chave };

const NENHUM: never[] = [];

/**
 * A list that the service gives in pages. It starts again from the first page on focus, on `recarregar` and when the
 * request changes. Whatever else the first page holds, such as a total, is in `dados`.
 *
 *   const lista = usePaginas((pagina: number = 1) => buscarEmpresas(texto, pagina), { assunto: [texto], chave: (e) => e.id });
 *   <FlatList data={lista.itens} onEndReached={lista.carregarMais} onEndReachedThreshold={0.3} />
 */
export function usePaginas<Item, Cursor, Resto>(
  buscar: (pagina?: Cursor) => Promise<Pagina<Item, Cursor> & Resto>,
  { chave, ...opcoes }: Opcoes<Item>,
) {
  const pedido = JSON.stringify([opcoes.assunto, opcoes.filtros]);
  // `leitura` tells one first page from the next, so that a late page never lands in a list that started again.
  const consulta = useConsulta(async () => ({ ...(await buscar()), pedido, leitura: Math.random() }), opcoes);
  const { dados, mudar } = consulta;
  const [buscandoPara, setBuscandoPara] = useState<number>();
  const emCurso = useRef<number>(undefined);

  const carregarMais = useEstavel(async () => {
    if (dados?.proxima == null || dados.pedido !== pedido || emCurso.current === dados.leitura) return;
    const { leitura } = dados;
    emCurso.current = leitura;
    setBuscandoPara(leitura);
    try {
      const { itens, proxima } = await buscar(dados.proxima);
      mudar((antes) => {
        if (antes.leitura !== leitura) return antes;
        // A row that moved to the next page meanwhile keeps its place.
        const porChave = new Map([...antes.itens, ...itens].map((item) => [chave(item), item]));
        return { ...antes, itens: [...porChave.values()], proxima };
      });
    } catch {
      // The list stays as it is, and reaching its end asks again.
    }
    if (emCurso.current !== leitura) return;
    emCurso.current = undefined;
    setBuscandoPara(undefined);
  });

  const mudarItens = useCallback(
    (mudanca: (itens: Item[]) => Item[]) => mudar((antes) => ({ ...antes, itens: mudanca(antes.itens) })),
    [mudar],
  );

  const itens: Item[] = dados?.itens ?? NENHUM;
  const carregandoMais = dados !== undefined && buscandoPara === dados.leitura;
  return { ...consulta, itens, temMais: dados?.proxima != null, carregandoMais, carregarMais, mudarItens };
}
