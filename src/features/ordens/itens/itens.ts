import type { Banco } from '@/core/db/banco';
import { arredondar, lerNumero, quantidadeDigitada } from '@/core/numeros';
import type { ItemDaOs } from '@/negocio/ordens/registros';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';
import { alterarFilho, criarFilho } from '../linhas';

export const ehMaterial = ({ tipo }: Pick<ItemDaOs, 'tipo'>) => tipo === 'material' || tipo === 'produto';

export const valorDoItemDaOs = ({ quantidade, preco_unitario }: ItemDaOs) => (quantidade ?? 0) * (preco_unitario ?? 0);

export const listarItens = (bd: Banco, osId: number) =>
  bd.getAllAsync<ItemDaOs>('SELECT * FROM os_itens WHERE os_id = ? ORDER BY ordem, id', [osId]);

export type Sugestao = {
  id: number;
  descricao: string;
  tipo: string | null;
  preco: number | null;
  unidade: string | null;
};

export async function sugerirDoCatalogo(bd: Banco, texto: string): Promise<Sugestao[]> {
  if (texto.trim().length < 2) return [];
  const { sql, params } = filtroSemAcento(['descricao'], texto);
  return bd.getAllAsync<Sugestao>(
    `SELECT id, descricao, tipo, preco, unidade FROM catalogo WHERE ativo = 1 AND coalesce(_deleted, 0) = 0${sql}
     ORDER BY descricao LIMIT 6`,
    params,
  );
}

/** What the form holds; `doCatalogo` is the suggestion that was taken last. */
export type ItemDigitado = Record<'tipo' | 'descricao' | 'quantidade' | 'unidade' | 'preco', string> & {
  doCatalogo?: Pick<Sugestao, 'id' | 'descricao'>;
};

export function valoresDe(digitado: ItemDigitado) {
  const quantidade = lerNumero(digitado.quantidade) || 1;
  const preco_unitario = lerNumero(digitado.preco) ?? 0;
  return { quantidade, preco_unitario, total: arredondar(quantidade * preco_unitario) };
}

export const adicionarItem = (bd: Banco, osId: number, digitado: ItemDigitado) =>
  bd.transacao(async (tx) => {
    const { tipo, unidade, doCatalogo } = digitado;
    const descricao = digitado.descricao.trim();
    const catalogo_id = doCatalogo?.descricao.trim() === descricao ? doCatalogo.id : null;
    const ordem = (await listarItens(tx, osId)).length;
    await criarFilho(
      tx,
      'os_itens',
      osId,
      { tipo, descricao, unidade, ...valoresDe(digitado), executado: 0, ordem },
      {
        daLinha: { catalogo_id },
        doEnvio: catalogo_id ? { id_item_catalogo: catalogo_id, catalogo_local_id: catalogo_id } : {},
      },
    );
  });

export const salvarUtilizada = (bd: Banco, id: number, digitada: string) =>
  alterarFilho(bd, 'os_itens', id, { quantidade_utilizada: quantidadeDigitada(digitada) });

/** A material that is ticked counts as used up, until somebody says how much it was. */
export const alternarExecutado = (bd: Banco, item: ItemDaOs) =>
  bd.transacao(async (tx) => {
    const { id, executado, quantidade, quantidade_utilizada } = item;
    await alterarFilho(tx, 'os_itens', id, { executado: executado ? 0 : 1 });
    if (!executado && ehMaterial(item) && quantidade_utilizada === null)
      await alterarFilho(tx, 'os_itens', id, { quantidade_utilizada: quantidade });
  });
