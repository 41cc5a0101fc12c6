import type { Banco } from '../db/banco';
import { citar } from '../db/linhas';
import type { Registro } from './ganchos';
import { REGRAS, temColuna } from './regras';

// The SQL that stores many records of the service at once, in the rows that stand for them on this phone.

const campo = (indice: number) => `json_extract(value, '$[${indice}]')`;

/** The local id that a service id stands for: `server_id` comes first, and another record's row never counts. */
function traduzir(alvo: string, id: string, ehPai: boolean): string {
  if (!temColuna(alvo, 'server_id')) return id;
  const t = citar(alvo);
  const semNome = `(SELECT id FROM ${t} WHERE id = ${id} AND server_id IS NULL AND _dirty = 0)`;
  const ausente = `CASE WHEN NOT EXISTS (SELECT 1 FROM ${t} WHERE id = ${id}) THEN ${id} END`;
  return `coalesce((SELECT id FROM ${t} WHERE server_id = ${id}), ${semNome}${ehPai ? '' : `, ${ausente}`})`;
}

/** The column that names a record's parent, and the parent's table. */
export function paiDe(tabela: string): [coluna: string, alvo: string] | undefined {
  const { refs = {}, semPai } = REGRAS[tabela] ?? {};
  return semPai ? undefined : Object.entries(refs)[0];
}

/** A record on its way into a row: the row's id, the service's id, then a value for each column. */
export type Linha = readonly unknown[];

/** The lines of a statement as a query; those without a parent on this phone, or with one being edited, are left out. */
export function linhasDe(tabela: string, colunas: readonly string[]): string {
  const { refs = {}, doPai } = REGRAS[tabela] ?? {};
  const [colunaDoPai, tabelaDoPai] = paiDe(tabela) ?? [];
  const valores = colunas.map((coluna, indice) => {
    const alvo = refs[coluna];
    const recebido = campo(indice + 2);
    return `${alvo ? traduzir(alvo, recebido, coluna === colunaDoPai) : recebido} AS ${citar(coluna)}`;
  });
  const linhas = `SELECT ${[`${campo(0)} AS "#id"`, `${campo(1)} AS "#sid"`, ...valores]} FROM r`;
  if (!colunaDoPai || !tabelaDoPai || !colunas.includes(colunaDoPai)) return linhas;
  const pai = citar(colunaDoPai);
  const emEdicao = `OR ${pai} IN (SELECT value FROM json_each($paisConfirmados))
    OR EXISTS (SELECT 1 FROM ${citar(tabelaDoPai)} p WHERE p.id = ${pai} AND p._dirty = 1)`;
  return `SELECT * FROM (${linhas}) WHERE NOT (${pai} IS NULL ${doPai ? emEdicao : ''})`;
}

// SQLite reads the whole list again for each value unless its lines are kept apart first.
export const LINHAS = 'WITH r AS MATERIALIZED (SELECT value FROM json_each($linhas))';

/** Rows with unsent changes stay as they are, and so do those that the answer cannot know yet. */
function livre(tabela: string): string {
  const t = citar(tabela);
  const semMarca = temColuna(tabela, '_dirty')
    ? `coalesce(${t}._dirty, 0) = 0`
    : `${t}.id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = '${tabela}')`;
  return `${semMarca} AND ${t}.id NOT IN (SELECT value FROM json_each($confirmados))`;
}

export function sqlDeAlteracao(tabela: string, colunas: readonly string[]): string {
  const mudancas = colunas.map((coluna) => `${citar(coluna)} = n.${citar(coluna)}`);
  if (temColuna(tabela, 'server_id')) mudancas.push('server_id = n."#sid"');
  if (temColuna(tabela, '_deleted')) mudancas.push('_deleted = 0');
  return `${LINHAS} UPDATE ${citar(tabela)} SET ${mudancas} FROM (${linhasDe(tabela, colunas)}) n
    WHERE ${citar(tabela)}.id = n."#id" AND ${livre(tabela)}`;
}

export function sqlDeInsercao(tabela: string, colunas: readonly string[]): string {
  const nomes = colunas.map(citar);
  const servidor = temColuna(tabela, 'server_id') ? ['server_id'] : [];
  return `${LINHAS} INSERT INTO ${citar(tabela)} (${['id', ...servidor, ...nomes]})
    SELECT ${['"#id"', ...servidor.map(() => '"#sid"'), ...nomes]} FROM (${linhasDe(tabela, colunas)})`;
}

export type Gravacao = {
  tx: Banco;
  sql: string;
  parametros: Readonly<Record<string, string>>;
  recusada: (linha: Linha, erro: unknown) => Promise<void>;
};

/** Runs the statement for all lines; one that the table refuses would undo the others, so it is found and left out. */
export async function gravar(gravacao: Gravacao, linhas: readonly Linha[]): Promise<void> {
  if (linhas.length === 0) return;
  const { tx, sql, parametros, recusada } = gravacao;
  const usados = Object.entries(parametros).filter(([nome]) => sql.includes(nome));
  try {
    await tx.runAsync(sql, { $linhas: JSON.stringify(linhas), ...Object.fromEntries(usados) });
  } catch (erro) {
    if (!/constraint|mismatch/.test(String(erro))) throw erro;
    const [unica] = linhas;
    if (linhas.length === 1 && unica) return recusada(unica, erro);
    const meio = Math.ceil(linhas.length / 2);
    await gravar(gravacao, linhas.slice(0, meio));
    await gravar(gravacao, linhas.slice(meio));
  }
}

const avisadas = new Set<string>();

/** The columns to write for records with these keys: the phone may be older than the service. */
function colunasPara(tabela: string, chaves: readonly string[]): string[] {
  const { locais = [] } = REGRAS[tabela] ?? {};
  const recebidas = chaves.filter((chave) => !['id', 'server_id', '_dirty', '_deleted', ...locais].includes(chave));
  const estranhas = recebidas.filter((chave) => !temColuna(tabela, chave));
  const aviso = `${tabela}:${estranhas}`;
  if (estranhas.length > 0 && !avisadas.has(aviso)) {
    avisadas.add(aviso);
    console.warn(
      `[sync] ${tabela}: o servidor enviou coluna(s) que este app nao conhece (${estranhas.join(', ')}). ` +
        'Os dados foram gravados sem elas. Falta um ALTER TABLE em db.',
    );
  }
  return recebidas.filter((chave) => temColuna(tabela, chave));
}

/** Records with the same keys are written together: a missing key leaves its column as it is. */
export function agrupar(tabela: string, registros: readonly Registro[]) {
  const grupos = new Map<string, { colunas: string[]; registros: Registro[] }>();
  for (const registro of registros) {
    const chaves = Object.keys(registro);
    const grupo = grupos.get(chaves.join());
    if (grupo) grupo.registros.push(registro);
    else grupos.set(chaves.join(), { colunas: colunasPara(tabela, chaves), registros: [registro] });
  }
  return [...grupos.values()];
}
