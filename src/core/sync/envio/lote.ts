import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { novaSyncChave } from '@/core/db/fila';
import { ehIdDaqui } from '@/core/db/ids';
import { atualizar, ehRegistro, type Registro, recortar } from '@/core/db/linhas';
import { agrupar } from '@/core/listas';
import { demorouDemais, getErrorMessage } from '@/core/session/api';
import { DIRTY_TRACKED } from '@/core/sync/espera/dirty';
import { desfazerApagamentoLocal, separar } from '@/core/sync/espera/falhas';
import { chaveDeSemNome } from '@/core/sync/nomes/anotacoes';
import {
  confirmarRegistroEnviado,
  confirmarRegistrosEnviados,
  LINHA_DE_ORIGEM,
  nomear,
  nomearJuntos,
} from '@/core/sync/nomes/identidade';
import { deixaPassar, lerPayload } from '@/core/sync/nomes/referencias';
import { lembrarSemNome } from '@/core/sync/nomes/semNome';
import { ehCancelamento, type Trabalho } from '@/core/sync/trabalho';
import { REGISTROS } from '@/registros/todos';
import { semTextosDe } from './mensagens';
import { type Entrada, ErroDaAlteracao, mudancaDeOrigem, resolverPayload, soApagaAqui } from './payload';
import { apagarSenhasEnviadas, comSenhaPendente, marcarSenhasEnviadas, separarUsuariosSemSenha } from './senhaPendente';

/** The kinds that never travel in a batch, as a list in SQL. */
const SOZINHAS = Object.keys(REGISTROS)
  .filter((nome) => REGISTROS[nome]?.sozinha)
  .map((nome) => `'${nome}'`)
  .join();

const MAXIMO = 50;

/** How many changes the line has time for: fewer after each batch that took too long, more after each that arrived. */
let cabem = MAXIMO;

const APARELHO = 'sync_aparelho_id';

/** Names this phone in everything that the service may receive twice. */
export async function idDoAparelho(bd: Banco): Promise<string> {
  const guardado = await configGet(bd, APARELHO);
  if (guardado) return guardado;
  const novo = Date.now().toString(36) + Math.random().toString(36).slice(2);
  await configSet(bd, APARELHO, novo);
  return novo;
}

/** The next push makes another one. */
export const esquecerIdDoAparelho = (bd: Banco) => configApagar(bd, APARELHO);

type DoLote = Entrada & { origem: number; sem_resposta: number };

/** Gives creations queued without one the key that keeps them from being made twice. */
async function garantirChave(tx: Banco, entrada: DoLote): Promise<DoLote> {
  const tipo = entrada.operacao === 'create' && REGISTROS[entrada.entidade]?.identidade?.chaveDeCriacao;
  const dados = lerPayload(entrada.payload);
  if (!tipo || dados.sync_chave) return entrada;
  // Older versions of the app sent the stock itself, which somebody has to look at.
  const antigo =
    entrada.entidade === 'catalogo_movimentacoes' && ('estoque_antes' in dados || 'estoque_depois' in dados);
  const payload = JSON.stringify({
    ...dados,
    sync_chave: novaSyncChave(tipo),
    ...(antigo && { legado_requer_revisao: true }),
  });
  await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [payload, entrada.id]);
  return { ...entrada, payload };
}

async function tirarDaFila(tx: Banco, { id, entidade, entidade_id }: Entrada): Promise<void> {
  await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
  await confirmarRegistroEnviado(tx, entidade, entidade_id);
}

const EDICOES_DA_LINHA = `SELECT id, payload, falha_permanente FROM sync_queue f
  WHERE entidade = ? AND entidade_id = ? AND operacao = 'update' AND ${LINHA_DE_ORIGEM} = ?`;

/** An edit with the values of a later one, in the fields that both change. */
function renovar(dados: Registro, novos: Registro): Registro {
  const campos = Object.keys(dados).filter((campo) => campo in novos && !campo.startsWith('_'));
  return { ...semTextosDe(novos, dados), ...recortar(novos, campos) };
}

/**
 * The answer that got lost may have refused this edit and confirmed later ones, which the service will not apply again.
 * It goes with their values, or it would undo them. Null while the user holds one of those back: its values may neither
 * be sent nor undone.
 */
async function comPosteriores(tx: Banco, entrada: DoLote): Promise<Entrada | null> {
  if (entrada.operacao !== 'update') return entrada;
  const posteriores = await tx.getAllAsync<{ payload: string; falha_permanente: number | null }>(
    `${EDICOES_DA_LINHA} AND id > ? AND enviado = 1 ORDER BY id`,
    [entrada.entidade, entrada.entidade_id, entrada.origem, entrada.id],
  );
  if (posteriores.some(({ falha_permanente }) => falha_permanente)) return null;
  const dados = posteriores.map(({ payload }) => lerPayload(payload)).reduce(renovar, lerPayload(entrada.payload));
  return { ...entrada, payload: JSON.stringify(dados) };
}

type Escolhida = { entrada: DoLote; dados: Registro };

const marcar = (bd: Banco, quais: readonly Escolhida[], marcas: string) =>
  bd.runAsync(`UPDATE sync_queue SET ${marcas} WHERE id IN (SELECT value FROM json_each(?))`, [
    JSON.stringify(quais.map(({ entrada }) => entrada.id)),
  ]);

// A creation of the catalogue comes first, as everything may name it; a service order sends one change at a time.
const ESPERANDO_ENVIO = `
  SELECT id, entidade, entidade_id, operacao, payload, sem_resposta, ${LINHA_DE_ORIGEM} AS origem FROM sync_queue f
  WHERE coalesce(falha_permanente, 0) = 0 AND entidade NOT IN (${SOZINHAS})
    AND (entidade <> 'os' OR id = (SELECT min(id) FROM sync_queue WHERE entidade = 'os' AND entidade_id = f.entidade_id))
  ORDER BY NOT (entidade = 'catalogo' AND operacao = 'create'), id LIMIT 200 OFFSET ?`;

/**
 * Whether later changes of its record need not wait with this one. While its user has yet to decide about the change from
 * which it follows, an arrival must still reach the office.
 */
const deixaSeguir = async (tx: Banco, dados: Registro) =>
  deixaPassar(dados) || (await mudancaDeOrigem(tx, dados))?.falha_permanente === 1;

/** Chooses what can be sent now. From here on the changes count as sent: nobody may alter or withdraw them. */
async function escolher(tx: Banco): Promise<Escolhida[]> {
  const escolhidas: Escolhida[] = [];
  const esperando = new Set<string>();
  /** Records of which more than edits wait. A creation passes by edits: they are what waits for it. */
  const travados = new Set<string>();
  const saidas = await tx.getAllAsync<{ registro: string }>(
    "SELECT DISTINCT entidade || ':' || entidade_id AS registro FROM sync_queue WHERE operacao = 'update' AND enviado = 1",
  );
  const jaSairam = new Set(saidas.map(({ registro }) => registro));
  for (let vistas = 0; ; vistas += 200) {
    const entradas = await tx.getAllAsync<DoLote>(ESPERANDO_ENVIO, [vistas]);
    for (const original of entradas) {
      const registro = `${original.entidade}:${original.entidade_id}`;
      try {
        const entrada = await garantirChave(tx, original);
        const pronta = jaSairam.has(registro) ? await comPosteriores(tx, entrada) : entrada;
        const atual = (original.operacao === 'create' ? travados : esperando).has(registro) ? null : pronta;
        const dados = atual && (await resolverPayload({ tx, esperando }, atual));
        if (dados) escolhidas.push({ entrada, dados });
        else if (!(await deixaSeguir(tx, lerPayload(original.payload)))) {
          esperando.add(registro);
          if (original.operacao !== 'update') travados.add(registro);
        }
      } catch (erro) {
        if (!(erro instanceof ErroDaAlteracao)) throw erro;
        if (await soApagaAqui(tx, original)) await tirarDaFila(tx, original);
        else await separar(tx, original.id, erro.message);
        vistas -= 1; // it has left the list
      }
      if (escolhidas.length === cabem) break;
    }
    if (escolhidas.length === cabem || entradas.length < 200) break;
  }
  await marcar(tx, escolhidas, 'enviado = 1, sem_resposta = 1');
  return escolhidas;
}

const registros = (valor: unknown) => (Array.isArray(valor) ? valor.filter(ehRegistro) : []);
const tempId = ({ entidade, id }: Entrada) => `${entidade}_${id}`;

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

/** The kinds whose final number comes with their name. */
const NUMERADAS = ['orcamentos', 'recibos'];

/** A row whose mark has to follow the queue again. */
type Confirmada = { tabela: string; id: number };

/** Names the items that travelled inside their quote. */
async function nomearItens(tx: Banco, nomes: readonly Registro[]): Promise<Confirmada[]> {
  const itens = nomes
    .flatMap(({ filhos }) => registros(filhos))
    .filter(({ entity, local_id, real_id }) => entity === 'orcamento_item_direto' && local_id && real_id);
  if (itens.length === 0) return [];
  const nomeDe = new Map(itens.map(({ local_id, real_id }) => [Number(local_id), Number(real_id)]));
  return (await nomearJuntos(tx, 'orcamento_itens', nomeDe)).map((id) => ({ tabela: 'orcamento_itens', id }));
}

async function acertarMarcas(tx: Banco, confirmadas: readonly Confirmada[]): Promise<void> {
  for (const [tabela, linhas] of agrupar(confirmadas, ({ tabela }) => tabela))
    await confirmarRegistrosEnviados(
      tx,
      tabela,
      linhas.map(({ id }) => id),
    );
}

/** The table whose rows such a change marks. */
const marcadaEm = (entidade: string) => (entidade === 'orcamento_aprovacao_manual' ? 'orcamentos' : entidade);

/** A change leaves the queue, and its record takes the names that came back. */
async function confirmarUma(
  tx: Banco,
  { entrada, dados }: Escolhida,
  nomes: readonly Registro[],
): Promise<Confirmada[]> {
  const { entidade: tabela } = entrada;
  const [linha] = await tx.getAllAsync<{ entidade_id: number }>(
    'DELETE FROM sync_queue WHERE id = ? RETURNING entidade_id',
    [entrada.id],
  );
  let id = linha?.entidade_id ?? entrada.entidade_id;
  if (entrada.operacao === 'update') await renovarAnteriores(tx, { ...entrada, entidade_id: id });
  // A refusal had brought the row back, and pulls have passed over it since.
  if (entrada.operacao === 'delete' && temColuna(tabela, '_deleted')) await atualizar(tx, tabela, id, { _deleted: 1 });
  if (entrada.operacao === 'delete')
    await tx.runAsync('DELETE FROM app_config WHERE chave = ?', [chaveDeSemNome(tabela, id)]);
  const nome = nomes.find((candidato) => nomeiaORegistro(tabela, candidato));
  if (nome) id = await nomear(tx, tabela, id, Number(nome.real_id));
  else if (entrada.operacao === 'create' && temColuna(tabela, 'id') && ehIdDaqui(id))
    await lembrarSemNome(tx, tabela, id, dados);
  if (nome?.numero && NUMERADAS.includes(tabela)) await atualizar(tx, tabela, id, { numero: String(nome.numero) });
  return [...(await nomearItens(tx, nomes)), { tabela: marcadaEm(tabela), id }];
}

type NomesDe = (escolhida: Escolhida) => readonly Registro[];

/** These leave the queue together, each as it is there by now. */
async function tirarJuntas(tx: Banco, quais: readonly Escolhida[]): Promise<DoLote[]> {
  const saidas = await tx.getAllAsync<{ id: number; registro: number }>(
    'DELETE FROM sync_queue WHERE id IN (SELECT value FROM json_each(?)) RETURNING id, entidade_id AS registro',
    [JSON.stringify(quais.map(({ entrada }) => entrada.id))],
  );
  const registroDe = new Map(saidas.map(({ id, registro }) => [id, registro]));
  return quais.map(({ entrada }) => ({ ...entrada, entidade_id: registroDe.get(entrada.id) ?? entrada.entidade_id }));
}

async function confirmarEdicoes(tx: Banco, edicoes: readonly Escolhida[]): Promise<Confirmada[]> {
  if (edicoes.length === 0) return [];
  const atuais = await tirarJuntas(tx, edicoes);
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
  for (const [tabela, atuais] of agrupar(await tirarJuntas(tx, criacoes), ({ entidade }) => entidade)) {
    const nomes = new Map(atuais.map(({ id, entidade_id }) => [entidade_id, nomeDe.get(id) ?? Number.NaN]));
    for (const id of await nomearJuntos(tx, tabela, nomes)) confirmadas.push({ tabela, id });
  }
  return confirmadas;
}

/**
 * Most changes are the only ones of their record in an answer, which tells no more of them than a creation's name:
 * those are confirmed together, by a few statements.
 */
function separarSimples(aplicadas: readonly Escolhida[], nomesDe: NomesDe) {
  const edicoes: Escolhida[] = [];
  const criacoes: Escolhida[] = [];
  const soEdita = (escolhida: Escolhida) => escolhida.entrada.operacao === 'update' && nomesDe(escolhida).length === 0;
  const soTemNome = (escolhida: Escolhida) => {
    const [nome, ...outros] = nomesDe(escolhida);
    const { operacao, entidade } = escolhida.entrada;
    return (
      operacao === 'create' &&
      nome &&
      outros.length === 0 &&
      !nome.filhos &&
      !nome.numero &&
      nomeiaORegistro(entidade, nome)
    );
  };
  for (const juntas of agrupar(aplicadas, ({ entrada }) => `${entrada.entidade}:${entrada.entidade_id}`).values())
    if (juntas.every(soEdita)) edicoes.push(...juntas);
    else if (juntas.length === 1 && juntas.every(soTemNome)) criacoes.push(...juntas);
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
async function recusar(tx: Banco, { id, entidade, entidade_id, operacao }: Entrada, { erro, os_conflito }: Registro) {
  const conflito = ehRegistro(os_conflito) && ['os_conflito', 'edicao_conflito'].includes(String(os_conflito.codigo));
  // It is not there, so it may still be changed or withdrawn.
  await tx.runAsync(
    'UPDATE sync_queue SET falha_permanente = 1, enviado = 0, sem_resposta = 0, erro_msg = ? WHERE id = ?',
    [conflito ? JSON.stringify(os_conflito) : String(erro ?? ''), id],
  );
  if (operacao === 'delete') await desfazerApagamentoLocal(tx, entidade, entidade_id);
}

function avisar(erro: unknown) {
  if (ehCancelamento(erro)) throw erro;
  console.warn('[sync] Alterações não confirmadas; voltam no próximo envio:', getErrorMessage(erro));
}

/** The service itself answered with an error; a gateway's 502 or 504 leaves open what became of the request. */
const respondeuComErro = (erro: unknown) =>
  isAxiosError(erro) && erro.response !== undefined && ![502, 504].includes(erro.response.status);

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
const aplicarResposta = (bd: Banco, escolhidas: readonly Escolhida[], { synced, id_map, erros }: Registro) =>
  bd.transacao(async (tx) => {
    const ids = new Set(Array.isArray(synced) ? synced.map(Number) : []);
    const aplicadas = escolhidas.filter(({ entrada }) => ids.has(entrada.id));
    const nomes = registros(id_map);
    const nomesDe: NomesDe = ({ entrada }) => nomes.filter(({ temp_id }) => temp_id === tempId(entrada));
    const dasAplicadas = aplicadas.flatMap(nomesDe);
    const avulsos = nomes.filter((nome) => !dasAplicadas.includes(nome));
    if (avulsos.length > 0)
      await tx.transacao(async (parte) => acertarMarcas(parte, await nomearItens(parte, avulsos))).catch(avisar);
    const confirmadas = await guardar(tx, aplicadas, (parte, quais) => confirmar(parte, quais, nomesDe));
    await marcarSenhasEnviadas(
      tx,
      confirmadas.map(({ entrada }) => entrada),
    );

    const recusaDe = ({ entrada }: Escolhida) =>
      registros(erros).find(({ queue_id }) => Number(queue_id) === entrada.id);
    const outras = escolhidas.filter((escolhida) => !aplicadas.includes(escolhida));
    const recusadas = await guardar(tx, outras.filter(recusaDe), async (parte, quais) => {
      for (const escolhida of quais) await recusar(parte, escolhida.entrada, recusaDe(escolhida) ?? {});
    });
    const semPalavra = outras.filter((escolhida) => !recusaDe(escolhida));
    if (semPalavra.length > 0) await marcar(tx, semPalavra, 'sem_resposta = 0');
    const resolvidas = new Set([...confirmadas, ...recusadas]);
    return { confirmadas, pendentes: escolhidas.filter((escolhida) => !resolvidas.has(escolhida)) };
  });

/** Sends up to 50 queued changes and applies the answer. Tells whether rows changed that a pull should refresh. */
export async function _pushGenerico({ bd, api }: Trabalho): Promise<boolean> {
  const aparelho = await idDoAparelho(bd);
  await apagarSenhasEnviadas(bd).catch(avisar);
  await separarUsuariosSemSenha(bd);
  const escolhidas = await bd.transacao(escolher);
  if (escolhidas.length === 0) return false;
  const itens = await Promise.all(
    escolhidas.map(async ({ entrada, dados }) => ({
      queue_id: entrada.id,
      entity: entrada.entidade,
      entity_id: entrada.entidade_id,
      operation: entrada.operacao,
      data: await comSenhaPendente(entrada, dados),
      temp_id: tempId(entrada),
      op_id: `${aparelho}:${entrada.entidade}:${entrada.origem}:${entrada.id}`,
    })),
  );

  try {
    const { data } = await api.post<unknown>('/push', itens, { leOk: true });
    cabem = Math.min(MAXIMO, cabem * 2);
    const { confirmadas, pendentes } = await aplicarResposta(bd, escolhidas, ehRegistro(data) ? data : {});
    await apagarSenhasEnviadas(bd).catch(avisar);
    if (pendentes.length > 0) await marcar(bd, pendentes, 'tentativas = tentativas + 1');
    return confirmadas.some(({ entrada }) => DIRTY_TRACKED.has(entrada.entidade));
  } catch (erro) {
    if (demorouDemais(erro)) cabem = Math.ceil(itens.length / 2);
    avisar(erro);
    await marcar(bd, escolhidas, 'tentativas = tentativas + 1');
    // An error says nothing of an earlier request whose answer got lost.
    const respondidas = escolhidas.filter(({ entrada }) => !entrada.sem_resposta);
    if (respondeuComErro(erro)) await marcar(bd, respondidas, 'sem_resposta = 0');
    return false;
  }
}
