import type { Banco } from '@/core/db/banco';
import { temColuna } from '@/core/db/esquema';
import { citar, type Registro } from '@/core/db/linhas';
import { REGISTROS } from '@/registros/todos';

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
  const { refs = {}, semPai } = REGISTROS[tabela]?.identidade ?? {};
  return semPai ? undefined : Object.entries(refs)[0];
}

/** A record on its way into a row: the row's id, the service's id, then a value for each column. */
export type Linha = readonly unknown[];

/**
 * Begins a statement with the lines to write as `n`; those without a parent on this phone, or with one being edited, are
 * left out. Each step is kept apart, or SQLite would read all lines again for each value.
 */
export function comLinhas(tabela: string, colunas: readonly string[]): string {
  const { refs = {}, doPai, seVazias = {} } = REGISTROS[tabela]?.identidade ?? {};
  const [colunaDoPai, tabelaDoPai] = paiDe(tabela) ?? [];
  const valores = colunas.map((coluna, indice) => {
    const alvo = refs[coluna];
    const vazia = seVazias[coluna];
    const recebido = vazia === undefined ? campo(indice + 2) : `coalesce(${campo(indice + 2)}, '${vazia}')`;
    return `${alvo ? traduzir(alvo, recebido, coluna === colunaDoPai) : recebido} AS ${citar(coluna)}`;
  });
  const r = 'WITH r AS MATERIALIZED (SELECT value FROM json_each($linhas))';
  const todas = `SELECT ${[`${campo(0)} AS "#id"`, `${campo(1)} AS "#sid"`, ...valores]} FROM r`;
  if (!colunaDoPai || !tabelaDoPai || !colunas.includes(colunaDoPai)) return `${r}, n AS (${todas})`;
  const pai = citar(colunaDoPai);
  const emEdicao = `OR ${pai} IN (SELECT value FROM json_each($paisConfirmados))
    OR EXISTS (SELECT 1 FROM ${citar(tabelaDoPai)} p WHERE p.id = ${pai} AND p._dirty = 1)`;
  return `${r}, t AS MATERIALIZED (${todas}), n AS (SELECT * FROM t WHERE NOT (${pai} IS NULL ${doPai ? emEdicao : ''}))`;
}

/** Rows with unsent changes stay as they are, and so do those that the answer cannot know yet. */
function livre(tabela: string): string {
  const t = citar(tabela);
  const semMarca = temColuna(tabela, '_dirty')
    ? `coalesce(${t}._dirty, 0) = 0`
    : `${t}.id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = '${tabela}')`;
  return `${semMarca} AND ${t}.id NOT IN (SELECT value FROM json_each($confirmados))`;
}

/** With `existe`, a row that was marked as deleted shows again. */
export function sqlDeAlteracao(tabela: string, colunas: readonly string[], existe: boolean): string {
  const mudancas = colunas.map((coluna) => `${citar(coluna)} = n.${citar(coluna)}`);
  if (temColuna(tabela, 'server_id')) mudancas.push('server_id = n."#sid"');
  if (existe && temColuna(tabela, '_deleted')) mudancas.push('_deleted = 0');
  return `${comLinhas(tabela, colunas)} UPDATE ${citar(tabela)} SET ${mudancas.join() || 'id = id'} FROM n
    WHERE ${citar(tabela)}.id = n."#id" AND ${livre(tabela)}`;
}

export function sqlDeInsercao(tabela: string, recebidas: readonly string[]): string {
  const { seVazias = {} } = REGISTROS[tabela]?.identidade ?? {};
  const colunas = [...new Set([...recebidas, ...Object.keys(seVazias)])]; // the lines have nothing for the last ones
  const nomes = colunas.map(citar);
  const servidor = temColuna(tabela, 'server_id') ? ['server_id'] : [];
  return `${comLinhas(tabela, colunas)} INSERT INTO ${citar(tabela)} (${['id', ...servidor, ...nomes]})
    SELECT ${['"#id"', ...servidor.map(() => '"#sid"'), ...nomes]} FROM n`;
}

type Gravacao = {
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
  const { locais = [] } = REGISTROS[tabela]?.identidade ?? {};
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
export function agruparPorChaves(tabela: string, registros: readonly Registro[]) {
  const grupos: { chaves: string[]; colunas: string[]; registros: Registro[] }[] = [];
  const { seCheias } = REGISTROS[tabela]?.identidade ?? {};
  for (const registro of registros) {
    const todas = Object.keys(registro);
    const chaves = seCheias ? todas.filter((chave) => registro[chave] || !seCheias.includes(chave)) : todas;
    // Much faster than joining the keys to one text.
    const iguais = (grupo: { chaves: string[] }) =>
      grupo.chaves.length === chaves.length && grupo.chaves.every((chave, i) => chave === chaves[i]);
    const grupo = grupos.find(iguais);
    if (grupo) grupo.registros.push(registro);
    else grupos.push({ chaves, colunas: colunasPara(tabela, chaves), registros: [registro] });
  }
  return grupos;
}
