// What the service's answer to a batch settles: changes leave the queue with their records' names, or go back to the user.
import type { Banco } from '@/core/db/banco';
import { configApagar } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { ehIdDaqui } from '@/core/db/ids';
import { atualizar, ehRegistro, type Registro, registros } from '@/core/db/linhas';
import { agrupar } from '@/core/listas';
import { getErrorMessage } from '@/core/session/api';
import { decidirAndamento } from '@/core/sync/espera/conflitos';
import { desfazerApagamentoLocal } from '@/core/sync/espera/falhas';
import { chaveDeSemNome } from '@/core/sync/nomes/anotacoes';
import { confirmarRegistrosEnviados, nomear, nomearJuntos } from '@/core/sync/nomes/identidade';
import { lerPayload } from '@/core/sync/nomes/referencias';
import { lembrarSemNome } from '@/core/sync/nomes/semNome';
import { ehCancelamento } from '@/core/sync/trabalho';
import { REGISTROS } from '@/registros/todos';
import { type DoLote, EDICOES_DA_LINHA, type Escolhida, marcar, renovar } from './escolha';
import type { Entrada } from './payload';
import { marcarSenhasEnviadas } from './senhaPendente';

/** By this the answer names what a change has made. */
export const tempId = ({ entidade, id }: Entrada) => `${entidade}_${id}`;

/** What the answer's `id_map` tells of a change. */
type NomesDe = (escolhida: Escolhida) => readonly Registro[];

/** A row whose mark has to follow the queue again. */
type Confirmada = { tabela: string; id: number };

async function acertarMarcas(tx: Banco, confirmadas: readonly Confirmada[]): Promise<void> {
  for (const [tabela, linhas] of agrupar(confirmadas, ({ tabela }) => tabela)) {
    const ids = linhas.map(({ id }) => id);
    await confirmarRegistrosEnviados(tx, tabela, ids);
  }
}

/** The table whose rows such a change marks. */
const marcadaEm = (entidade: string) => (entidade === 'orcamento_aprovacao_manual' ? 'orcamentos' : entidade);

/**
 * Earlier edits of the record that were set aside would undo this one when they go later: they take its values.
 * Their list of a quote's items goes, as the items have their names now and change one by one.
 */
async function renovarAnteriores(tx: Banco, { id, entidade, entidade_id, origem, payload }: DoLote): Promise<void> {
  const novos = lerPayload(payload);
  const anteriores = await tx.getAllAsync<{ id: number; payload: string }>(`${EDICOES_DA_LINHA} AND id < ?`, [
    entidade,
    entidade_id,
    origem,
    id,
  ]);
  for (const anterior of anteriores) {
    const dados = renovar(lerPayload(anterior.payload), novos);
    const renovados = JSON.stringify('itens' in novos ? { ...dados, itens: undefined } : dados);
    await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [renovados, anterior.id]);
  }
}

/** Whether an entry of the `id_map` is about the changed record: the service may also name what else it made. */
const nomeiaORegistro = (tabela: string, { entity, real_id }: Registro) =>
  Number(real_id) > 0 &&
  temColuna(tabela, 'id') &&
  [tabela, REGISTROS[tabela]?.identidade?.nomeNoMapa ?? tabela].includes(String(entity));

/** Names the items that travelled inside their quote. */
async function nomearItens(tx: Banco, nomes: readonly Registro[]): Promise<Confirmada[]> {
  const itens = nomes
    .flatMap(({ filhos }) => registros(filhos))
    .filter(({ entity, local_id, real_id }) => entity === 'orcamento_item_direto' && local_id && real_id);
  if (itens.length === 0) return [];
  const nomeDe = new Map(itens.map(({ local_id, real_id }) => [Number(local_id), Number(real_id)]));
  return (await nomearJuntos(tx, 'orcamento_itens', nomeDe)).map((id) => ({ tabela: 'orcamento_itens', id }));
}

/** These leave the queue together, each as it is there by now. */
async function tirarDaFila(tx: Banco, quais: readonly Escolhida[]): Promise<DoLote[]> {
  const saidas = await tx.getAllAsync<{ id: number; registro: number }>(
    'DELETE FROM sync_queue WHERE id IN (SELECT value FROM json_each(?)) RETURNING id, entidade_id AS registro',
    [JSON.stringify(quais.map(({ entrada }) => entrada.id))],
  );
  const registroDe = new Map(saidas.map(({ id, registro }) => [id, registro]));
  return quais.map(({ entrada }) => ({ ...entrada, entidade_id: registroDe.get(entrada.id) ?? entrada.entidade_id }));
}

/** The kinds whose final number comes with their name. */
const NUMERADAS = ['orcamentos', 'recibos'];

/** The record of a confirmed change takes the name that came back. Returns its id from now on. */
async function nomearRegistro(tx: Banco, atual: Entrada, dados: Registro, nomes: readonly Registro[]): Promise<number> {
  const { entidade: tabela, entidade_id: id } = atual;
  const nome = nomes.find((candidato) => nomeiaORegistro(tabela, candidato));
  if (!nome) {
    const nova = atual.operacao === 'create' && temColuna(tabela, 'id') && ehIdDaqui(id);
    if (nova) await lembrarSemNome(tx, tabela, id, dados);
    return id;
  }
  const novo = await nomear(tx, tabela, id, Number(nome.real_id));
  if (nome.numero && NUMERADAS.includes(tabela)) await atualizar(tx, tabela, novo, { numero: String(nome.numero) });
  return novo;
}

async function confirmarUma(tx: Banco, escolhida: Escolhida, nomes: readonly Registro[]): Promise<Confirmada[]> {
  const [atual = escolhida.entrada] = await tirarDaFila(tx, [escolhida]);
  const { entidade: tabela, entidade_id, operacao } = atual;
  if (operacao === 'update') await renovarAnteriores(tx, atual);
  if (operacao === 'delete') {
    // A refusal had brought the row back, and pulls have passed over it since.
    if (temColuna(tabela, '_deleted')) await atualizar(tx, tabela, entidade_id, { _deleted: 1 });
    await configApagar(tx, chaveDeSemNome(tabela, entidade_id));
  }
  const id = await nomearRegistro(tx, atual, escolhida.dados, nomes);
  return [...(await nomearItens(tx, nomes)), { tabela: marcadaEm(tabela), id }];
}

async function confirmarEdicoes(tx: Banco, edicoes: readonly Escolhida[]): Promise<Confirmada[]> {
  if (edicoes.length === 0) return [];
  const atuais = await tirarDaFila(tx, edicoes);
  const restam = await tx.getAllAsync<{ registro: number }>(
    `SELECT DISTINCT entidade_id AS registro FROM sync_queue
     WHERE operacao = 'update' AND id < ? AND entidade_id IN (SELECT value FROM json_each(?))`,
    [Math.max(...atuais.map(({ id }) => id)), JSON.stringify(atuais.map(({ entidade_id }) => entidade_id))],
  );
  const comAnteriores = new Set(restam.map(({ registro }) => registro));
  for (const atual of atuais) if (comAnteriores.has(atual.entidade_id)) await renovarAnteriores(tx, atual);
  return atuais.map(({ entidade, entidade_id }) => ({ tabela: marcadaEm(entidade), id: entidade_id }));
}

async function confirmarCriacoes(tx: Banco, criacoes: readonly Escolhida[], nomesDe: NomesDe): Promise<Confirmada[]> {
  if (criacoes.length === 0) return [];
  const nomeDe = new Map(criacoes.map((criacao) => [criacao.entrada.id, Number(nomesDe(criacao)[0]?.real_id)]));
  const confirmadas: Confirmada[] = [];
  for (const [tabela, atuais] of agrupar(await tirarDaFila(tx, criacoes), ({ entidade }) => entidade)) {
    const nomes = new Map(atuais.map(({ id, entidade_id }) => [entidade_id, nomeDe.get(id) ?? Number.NaN]));
    for (const id of await nomearJuntos(tx, tabela, nomes)) confirmadas.push({ tabela, id });
  }
  return confirmadas;
}

/** Whether the answer tells no more of a creation than its record's name. */
function soTemNome({ entidade }: Entrada, [nome, ...outros]: readonly Registro[]): boolean {
  if (!nome || outros.length > 0) return false;
  return !nome.filhos && !nome.numero && nomeiaORegistro(entidade, nome);
}

/**
 * Most changes are the only ones of their record in an answer, which tells no more of them than a creation's name:
 * those are confirmed together, by a few statements.
 */
function separarSimples(aplicadas: readonly Escolhida[], nomesDe: NomesDe) {
  const edicoes: Escolhida[] = [];
  const criacoes: Escolhida[] = [];
  const soEdita = (escolhida: Escolhida) => escolhida.entrada.operacao === 'update' && nomesDe(escolhida).length === 0;
  const soCria = (escolhida: Escolhida) =>
    escolhida.entrada.operacao === 'create' && soTemNome(escolhida.entrada, nomesDe(escolhida));
  const porRegistro = agrupar(aplicadas, ({ entrada }) => `${entrada.entidade}:${entrada.entidade_id}`);
  for (const juntas of porRegistro.values())
    if (juntas.every(soEdita)) edicoes.push(...juntas);
    else if (juntas.length === 1 && juntas.every(soCria)) criacoes.push(...juntas);
  const simples = new Set([...edicoes, ...criacoes]);
  return { edicoes, criacoes, outras: aplicadas.filter((escolhida) => !simples.has(escolhida)) };
}

/** The service applied these changes. */
async function confirmar(tx: Banco, aplicadas: readonly Escolhida[], nomesDe: NomesDe): Promise<void> {
  const { edicoes, criacoes, outras } = separarSimples(aplicadas, nomesDe);
  const confirmadas = [...(await confirmarEdicoes(tx, edicoes)), ...(await confirmarCriacoes(tx, criacoes, nomesDe))];
  for (const escolhida of outras) confirmadas.push(...(await confirmarUma(tx, escolhida, nomesDe(escolhida))));
  await acertarMarcas(tx, confirmadas);
}

/** The service refused a change: it waits for the user, and what he deleted shows again. */
async function recusar(tx: Banco, entrada: Entrada, { erro, os_conflito }: Registro) {
  const { id, entidade, entidade_id, operacao, payload } = entrada;
  const conflito = ehRegistro(os_conflito) && ['os_conflito', 'edicao_conflito'].includes(String(os_conflito.codigo));
  const motivo = conflito ? JSON.stringify(os_conflito) : String(erro ?? '');
  // It is not there, so it may still be changed or withdrawn.
  await tx.runAsync(
    'UPDATE sync_queue SET falha_permanente = 1, enviado = 0, sem_resposta = 0, erro_msg = ? WHERE id = ?',
    [motivo, id],
  );
  if (operacao === 'delete') await desfazerApagamentoLocal(tx, entidade, entidade_id);
  await decidirAndamento(tx, id, payload, motivo);
}

export function avisar(erro: unknown) {
  if (ehCancelamento(erro)) throw erro;
  console.warn('[sync] Alterações não confirmadas; voltam no próximo envio:', getErrorMessage(erro));
}

/** Stores all of these together or, where that fails, each that can be stored alone. Returns those that were. */
async function guardar(
  tx: Banco,
  quais: readonly Escolhida[],
  tarefa: (parte: Banco, quais: readonly Escolhida[]) => Promise<void>,
): Promise<readonly Escolhida[]> {
  if (quais.length === 0) return [];
  try {
    await tx.transacao((parte) => tarefa(parte, quais));
    return quais;
  } catch (erro) {
    if (quais.length === 1 || ehCancelamento(erro)) {
      avisar(erro); // the others' answers still count
      return [];
    }
  }
  const guardadas: Escolhida[] = [];
  for (const uma of quais) guardadas.push(...(await guardar(tx, [uma], tarefa)));
  return guardadas;
}

/**
 * Applies a batch's answer in one transaction, as committing takes longer than most changes do. Returns the changes that
 * the answer confirmed, and those that are still to be settled.
 */
export const aplicarResposta = (bd: Banco, escolhidas: readonly Escolhida[], { synced, id_map, erros }: Registro) =>
  bd.transacao(async (tx) => {
    const ids = new Set(Array.isArray(synced) ? synced.map(Number) : []);
    const aplicadas = escolhidas.filter(({ entrada }) => ids.has(entrada.id));
    const outras = escolhidas.filter(({ entrada }) => !ids.has(entrada.id));

    const nomes = registros(id_map);
    const nomesDe: NomesDe = ({ entrada }) => nomes.filter(({ temp_id }) => temp_id === tempId(entrada));
    const dasAplicadas = new Set(aplicadas.flatMap(nomesDe));
    const avulsos = nomes.filter((nome) => !dasAplicadas.has(nome));
    if (avulsos.length > 0)
      await tx.transacao(async (parte) => acertarMarcas(parte, await nomearItens(parte, avulsos))).catch(avisar);
    const confirmadas = await guardar(tx, aplicadas, (parte, quais) => confirmar(parte, quais, nomesDe));
    const entradas = confirmadas.map(({ entrada }) => entrada);
    await marcarSenhasEnviadas(tx, entradas);

    const recusas = registros(erros);
    const recusaDe = ({ entrada }: Escolhida) => recusas.find(({ queue_id }) => Number(queue_id) === entrada.id);
    const recusadas = await guardar(tx, outras.filter(recusaDe), async (parte, quais) => {
      for (const escolhida of quais) await recusar(parte, escolhida.entrada, recusaDe(escolhida) ?? {});
    });
    const semPalavra = outras.filter((escolhida) => !recusaDe(escolhida));
    if (semPalavra.length > 0) await marcar(tx, semPalavra, 'sem_resposta = 0');

    const resolvidas = new Set([...confirmadas, ...recusadas]);
    return { confirmadas, pendentes: escolhidas.filter((escolhida) => !resolvidas.has(escolhida)) };
  });
