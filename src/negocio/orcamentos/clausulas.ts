import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { ehIdDaqui } from '@/core/db/ids';
import { ehRegistro, inserir } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { comCadastro } from '@/negocio/clientes/cadastro';

export type Clausula = { titulo: string; texto: string };
type Linha = Clausula & { id: number; ordem: number };

/** What a model's names in braces stand for: the client, the price, a day… */
export type Valores = ReadonlyMap<string, string | null>;

/** The models that clauses are made from: the company's own, and the library's. */
export const lerModelos = (bd: Banco) =>
  bd.getAllAsync<Clausula>(
    `SELECT titulo, texto FROM empresa_clausulas WHERE texto LIKE '%{%'
     UNION SELECT titulo, texto FROM clausulas_biblioteca WHERE texto LIKE '%{%'`,
  );

/** The name under which a quote was written, which its clauses hold, and the one that its client has by now. */
export async function nomesDoCliente(bd: Banco, id: number): Promise<[antes: Valores, agora: Valores]> {
  const ler = async (de: string): Promise<Valores> => {
    const linha = await bd.getFirstAsync<{ nome: string | null }>(
      `SELECT cliente_nome AS nome FROM ${de} WHERE id = ?`,
      [id],
    );
    return new Map([['cliente', linha?.nome ?? null]]);
  };
  return [await ler('orcamentos'), await ler(comCadastro('orcamentos'))];
}

/** So much of a model's own text must still stand on either side of a value. */
const VIZINHANCA = 20;
/** Between two words of the model, any name is the former client's: it may have been corrected since, or never have followed. */
const NOME = '[^\\n]{0,80}?';
const temPalavra = (texto: string) => /[A-Za-zÀ-ÿ]{3}/.test(texto);
const literal = (texto: string) => texto.replace(/[^\w\s]/g, '\\$&');

/** Where the model has a name in braces whose value is another one now: the old value between the model's own words. */
function lacunas({ texto }: Clausula, antes: Valores, agora: Valores) {
  const achadas: { onde: string; novo: string }[] = [];
  // The model's own text and the names in braces take turns.
  const partes = texto.trim().split(/\{([a-z_]+)\}/);
  for (let i = 1; i < partes.length; i += 2) {
    const [atras = '', nome = '', adiante = ''] = partes.slice(i - 1, i + 2);
    const [velho, novo] = [antes.get(nome), agora.get(nome)];
    if (typeof velho !== 'string' || typeof novo !== 'string' || velho === novo) continue;
    const [anterior, seguinte] = [atras.slice(-VIZINHANCA), adiante.slice(0, VIZINHANCA)];
    const inicio = literal(anterior) || (i === 1 ? '^' : '');
    const fim = literal(seguinte) || (i === partes.length - 2 ? '$' : '');
    const entrePalavras = temPalavra(anterior) && temPalavra(seguinte);
    const valor = nome === 'cliente' && entrePalavras ? NOME : literal(velho);
    // Where there was no value, only what stands on both sides tells the place.
    if (valor || (inicio && fim)) achadas.push({ onde: `(?<=${inicio})(${valor})(?=${fim})`, novo });
  }
  return achadas;
}

/**
 * A clause of a quote that has changed since. What a model put into it follows; all else stays as somebody wrote it, also
 * where it says the same.
 */
export function seguirOrcamento<C extends Clausula>(
  clausula: C,
  modelos: readonly Clausula[],
  antes: Valores,
  agora: Valores,
): C {
  const trocas = modelos
    .filter(({ titulo }) => titulo === clausula.titulo)
    .flatMap((modelo) => lacunas(modelo, antes, agora));
  if (trocas.length === 0) return clausula;
  const texto = clausula.texto.replace(
    new RegExp(trocas.map(({ onde }) => onde).join('|'), 'g'),
    (achado, ...grupos) => trocas[grupos.findIndex((grupo) => grupo !== undefined)]?.novo ?? achado,
  );
  return texto === clausula.texto ? clausula : { ...clausula, texto };
}

const ehClausula = (valor: unknown): valor is Clausula =>
  ehRegistro(valor) && typeof valor.titulo === 'string' && typeof valor.texto === 'string';

/** The same in a quote's column, where that holds a list. */
export function seguirNaColuna<Coluna extends string | null | undefined>(
  coluna: Coluna,
  ...mudanca: [modelos: readonly Clausula[], antes: Valores, agora: Valores]
): Coluna | string {
  const lista = lerJson(coluna);
  if (!Array.isArray(lista)) return coluna;
  return JSON.stringify(lista.map((um) => (ehClausula(um) ? seguirOrcamento(um, ...mudanca) : um)));
}

/** Those that stay keep their rows, as long as the others find their places between them. */
function repartir(antes: readonly Linha[], clausulas: readonly Clausula[]) {
  const novas: Omit<Linha, 'id'>[] = [];
  const ficam: Linha[] = [];
  let restam = antes;
  let ordem = 0;
  for (const { titulo, texto } of clausulas) {
    const igual = restam.find((linha) => linha.titulo === titulo && linha.texto === texto);
    if (igual) ficam.push(igual);
    else novas.push({ titulo, texto, ordem });
    ordem = (igual?.ordem ?? ordem) + 1;
    restam = igual ? restam.slice(restam.indexOf(igual) + 1) : restam.filter((linha) => linha.ordem >= ordem);
  }
  return { novas, saem: antes.filter((linha) => !ficam.includes(linha)) };
}

/**
 * Makes these the clauses of a quote, in this order. What stays is left alone: made anew by two people at once, it would
 * stand twice.
 */
export async function salvarClausulasNaFila(
  bd: Banco,
  orcamentoId: number,
  clausulas: readonly Clausula[],
): Promise<void> {
  await bd.transacao(async (tx) => {
    const anteriores = await tx.getAllAsync<Linha>(
      `SELECT id, coalesce(titulo, '') AS titulo, coalesce(texto, '') AS texto, coalesce(ordem, 0) AS ordem
       FROM orcamento_clausulas WHERE orcamento_id = ? AND coalesce(_deleted, 0) = 0 ORDER BY ordem, id`,
      [orcamentoId],
    );
    const { novas, saem } = repartir(anteriores, clausulas);
    for (const { id } of saem) {
      await enfileirarExclusao(tx, 'orcamento_clausulas', id, { orcamento_id: orcamentoId });
      await tx.runAsync('DELETE FROM orcamento_clausulas WHERE id = ?', [id]);
    }
    for (const nova of novas) {
      const clausula = { orcamento_id: orcamentoId, ...nova, origem: 'manual' };
      const id = await inserir(tx, 'orcamento_clausulas', { ...clausula, _dirty: 1 });
      await enqueueSync(tx, 'orcamento_clausulas', id, 'create', clausula);
    }
  });
}

/**
 * Two people who reword one clause delete it, and each makes one in its place: of mine and a colleague's, the later stays.
 */
export async function juntarClausulas(tx: Banco, orcamentoId: number): Promise<void> {
  const pares = await tx.getAllAsync<{ id: number; fica: number }>(
    `SELECT a.id, b.id AS fica FROM orcamento_clausulas a JOIN orcamento_clausulas b USING (orcamento_id, ordem, titulo)
     WHERE a.orcamento_id = ? AND a.titulo <> '' AND a.server_id < b.server_id AND a._deleted = 0 AND b._deleted = 0`,
    [orcamentoId],
  );
  for (const { id, fica } of pares) {
    if (ehIdDaqui(id) === ehIdDaqui(fica)) continue;
    await enfileirarExclusao(tx, 'orcamento_clausulas', id, { orcamento_id: orcamentoId });
    await tx.runAsync('DELETE FROM orcamento_clausulas WHERE id = ?', [id]);
  }
}
