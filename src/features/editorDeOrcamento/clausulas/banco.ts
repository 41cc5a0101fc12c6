// The company's own clauses, and the library that all companies share.

import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { agrupar } from '@/core/listas';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { salvarFormulario } from '@/core/sync/envio/salvarFormulario';
import { confirmarRegistroEnviado, idAtual } from '@/core/sync/nomes/identidade';
import { contem } from '@/ui/textos/semAcento';
import { CATEGORIA_PADRAO, CATEGORIAS_DE_CLAUSULA } from '../opcoes';
import type { Clausula } from './modelos';

const TABELA = 'empresa_clausulas';

export type ComCategoria = Clausula & { categoria: string };
export type ClausulaDoBanco = ComCategoria & { id: number; ativo?: number; _dirty?: number };

const COLUNAS = `id, coalesce(titulo, '') AS titulo, coalesce(texto, '') AS texto,
  coalesce(categoria, '${CATEGORIA_PADRAO}') AS categoria`;

export const lerClausulasDaEmpresa = (bd: Banco) =>
  bd.getAllAsync<ClausulaDoBanco>(
    `SELECT ${COLUNAS}, ativo, _dirty FROM ${TABELA} WHERE coalesce(_deleted, 0) = 0 ORDER BY ordem, id`,
  );

export const lerBiblioteca = (bd: Banco) =>
  bd.getAllAsync<ClausulaDoBanco>(
    `SELECT ${COLUNAS} FROM clausulas_biblioteca ORDER BY (ramo <> 'geral'), ramo, ordem, id`,
  );

const CHAVES_ANTIGAS = new Map([
  ['geral', CATEGORIA_PADRAO],
  ['pagamento', 'Pagamento'],
  ['prazo', 'Prazo e Entrega'],
  ['garantia', 'Garantia'],
  ['cancelamento', 'Rescisão'],
  ['escopo', 'Objeto e Escopo'],
  ['materiais', 'Objeto e Escopo'],
  ['responsabilidade', 'Responsabilidades'],
]);

export const catLabel = (categoria: string) => CHAVES_ANTIGAS.get(categoria) ?? categoria;

/** The clauses that contain the text, by category, in the order in which the categories first appear. */
export function porCategoria<C extends ComCategoria>(clausulas: readonly C[], busca: string) {
  const procurado = busca.trim();
  return [...agrupar(clausulas, ({ categoria }) => catLabel(categoria))]
    .map(([categoria, todas]) => ({
      categoria,
      clausulas: todas.filter(({ titulo, texto }) => contem(`${titulo} ${texto}`, procurado)),
    }))
    .filter((grupo) => grupo.clausulas.length > 0);
}

/** Any other category comes after the general ones. */
export function lugarDaCategoria(categoria: string) {
  const lugar = CATEGORIAS_DE_CLAUSULA.indexOf(categoria);
  return lugar < 0 ? CATEGORIAS_DE_CLAUSULA.length : lugar;
}

const paraGuardar = ({ titulo, texto, categoria }: ComCategoria) => ({ titulo, texto, categoria });

/** Stores a clause. `aoAbrir` is what the form opened with: one without an id is a new one. */
export const salvarClausula = (bd: Banco, clausula: ComCategoria, aoAbrir: ComCategoria & { id?: number }) =>
  bd.transacao(async (tx) => {
    const valores = paraGuardar(clausula);
    if (aoAbrir.id === undefined) {
      const nova = { ...valores, ordem: (await lerClausulasDaEmpresa(tx)).length };
      const id = await inserir(tx, TABELA, { ...nova, ativo: 1, _dirty: 1 });
      return enqueueSync(tx, TABELA, id, 'create', { id, ...nova });
    }
    const id = await idAtual(tx, TABELA, aoAbrir.id);
    await salvarFormulario(tx, TABELA, id, valores, paraGuardar(aoAbrir));
  });

export const excluirClausula = (bd: Banco, listada: number) =>
  bd.transacao(async (tx) => {
    const id = await idAtual(tx, TABELA, listada);
    await atualizar(tx, TABELA, id, { _deleted: 1 });
    await enfileirarExclusao(tx, TABELA, id);
    await confirmarRegistroEnviado(tx, TABELA, id);
  });
