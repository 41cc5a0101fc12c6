import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { scheduleAutoPush } from '@/core/db/fila';
import { PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { atualizar, ehRegistro, type Registro } from '@/core/db/linhas';
import { naoExiste } from '@/core/session/api';
import { semRede } from '@/platform/rede';
import {
  anotarRevisaoEnviada,
  anotarSemResposta,
  resumoDaVersao,
  type VersaoDoProjeto,
  versaoSemResposta,
  vinculosDoDesenho,
} from './desenhos';
import { enviarFila } from './envios';
import { pedirTudo } from './falhas';
import { confirmarRegistroEnviado, nomear } from './identidade';
import { idDoAparelho } from './lote';
import { type Entrada, ErroDaAlteracao, nomeDe, resolverPayload } from './payload';
import { pedirMudancas } from './pull';
import { lerPayload } from './referencias';
import type { Trabalho } from './trabalho';

// Projects and purchase orders: each change goes alone, and after five refusals it waits for the user.

const TENTATIVAS = 5;

/** The service answered, but did not do what was asked. */
class Recusa extends Error {}

type Corpo = Readonly<Record<string, unknown>> & { ok?: boolean; id?: number; erro?: string; message?: string };

async function pedir({ api }: Trabalho, caminho: string, dados: unknown, criacao = false): Promise<Corpo> {
  const corpo = (await api.post<Corpo | '' | null>(caminho, dados)).data || {};
  if (corpo.ok === false || (criacao && !corpo.id))
    throw new Recusa(corpo.erro ?? corpo.message ?? 'Resposta incompleta do servidor.');
  return corpo;
}

/** Notes a refusal; a request without an answer is none, and the change simply goes again with the next push. */
async function contarRecusa(bd: Banco, { id, entidade }: Entrada, erro: unknown): Promise<void> {
  if (isAxiosError(erro) && !erro.response) return;
  const resposta = isAxiosError<Corpo | undefined>(erro) ? erro.response : undefined;
  if (!resposta && !(erro instanceof Recusa)) throw erro;
  const { erro: texto, message } = resposta?.data ?? { message: erro instanceof Recusa ? erro.message : undefined };
  const definitiva = entidade === 'pedidos_compra' && resposta?.status === 422;
  const padrao = definitiva ? 'O servidor recusou esta alteração.' : `Servidor retornou erro ${resposta?.status}`;
  const motivo = texto ?? message ?? padrao;
  await bd.runAsync(
    `UPDATE sync_queue SET tentativas = tentativas + 1, erro_msg = ?,
       falha_permanente = coalesce(falha_permanente, 0) OR tentativas + 1 >= ${TENTATIVAS} OR ? WHERE id = ?`,
    [motivo.slice(0, 300), definitiva, id],
  );
}

/** The service did it: the change leaves the queue, and the record takes what came back, such as the service's id. */
const concluir = (
  bd: Banco,
  { id, entidade, entidade_id }: Entrada,
  mudancas: Registro = {},
  idDoServico: unknown = null,
) =>
  bd.transacao(async (tx) => {
    if (idDoServico) await nomear(tx, entidade, entidade_id, Number(idDoServico));
    await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
    if (Object.keys(mudancas).length > 0) await atualizar(tx, entidade, entidade_id, mudancas);
    await confirmarRegistroEnviado(tx, entidade, entidade_id);
  });

const temCriacao = (bd: Banco, { entidade, entidade_id }: Entrada) =>
  bd.getFirstAsync("SELECT 1 FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'create' LIMIT 1", [
    entidade,
    entidade_id,
  ]);

/** The service's ids for what a change names, or null while it has to wait for one. */
const comIds = (bd: Banco, entrada: Entrada, dados: Registro) =>
  resolverPayload(
    { tx: bd, esperando: new Set(), sozinha: true },
    { ...entrada, operacao: 'create', payload: JSON.stringify(dados) },
  );

type Projeto = {
  id: number;
  server_id: number | null;
  nome: string | null;
  id_cliente: number | null;
  id_cliente_remoto: number | null;
  status: string | null;
  dados: string | null;
  revisao: number | null;
  chave_criacao: string | null;
  atualizado_em: string | null;
};

const lerDesenho = (texto: string | null): unknown => {
  try {
    return JSON.parse(texto || '{"v":1}');
  } catch {
    return undefined;
  }
};

/** The stable key of a creation, stored before its first attempt. */
async function chaveDoProjeto(bd: Banco, { id, chave_criacao }: Projeto): Promise<string> {
  if (chave_criacao) return chave_criacao;
  const nova = `proj-${id}-${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
  await atualizar(bd, 'projetos_2d', id, { chave_criacao: nova });
  return nova;
}

/**
 * On another phone, a local id would name another product. False while an item is on its way to the service; one that
 * will never arrive there keeps only its name.
 */
async function nomearProdutos(tx: Banco, desenho: unknown): Promise<boolean> {
  for (const vinculo of vinculosDoDesenho(desenho)) {
    if (!vinculo.id_item_local) continue;
    const nome = await nomeDe({ tx, esperando: new Set(), sozinha: true }, 'catalogo', Number(vinculo.id_item_local));
    if (nome === 'parado') return false;
    if (typeof nome === 'number') vinculo.id_item = nome;
    delete vinculo.id_item_local;
  }
  return true;
}

/**
 * The row is the service's project `servico` from now on, with this revision. After a lost answer, a pull may have
 * brought that project as a row of its own: false, and nothing changes, while what was drawn in that one is unsent.
 */
async function assumirProjeto(tx: Banco, id: number, servico: number, revisao: number): Promise<boolean> {
  const copia = await tx.getFirstAsync<{ _dirty: number }>(
    'SELECT _dirty FROM projetos_2d WHERE server_id = ? AND id <> ?',
    [servico, id],
  );
  if (copia?._dirty) return false;
  if (copia) await pedirTudo(tx);
  await nomear(tx, 'projetos_2d', id, servico);
  await tx.runAsync('UPDATE projetos_2d SET revisao = ? WHERE id = ?', [revisao, id]);
  await anotarRevisaoEnviada(tx, id, servico, revisao);
  return true;
}

const ESPERAM_O_PROJETO = `SELECT 1 FROM projeto_equip_fotos WHERE _dirty = 1 AND projeto_id = $id
  UNION ALL SELECT 1 FROM equipamentos_instalados WHERE _dirty = 1 AND projeto_local = $id LIMIT 1`;

/** Tells whether the service may still lack the row's drawing: it answers a repeated creation without reading it. */
async function criarNoServico(trabalho: Trabalho, entrada: Entrada, projeto: Projeto, conteudo: Registro) {
  const { bd } = trabalho;
  const chave_criacao = await chaveDoProjeto(bd, projeto);
  const [tentativa, versao] = [`projeto_criacao:${chave_criacao}`, `${projeto.atualizado_em}:${projeto.dados?.length}`];
  const primeira = await configGet(bd, tentativa);
  if (!primeira) await configSet(bd, tentativa, versao);
  // Kept apart from the queue's entry, which a save replaces.
  const saida = `${tentativa}:saiu`;
  const saiuAntes = await configGet(bd, saida);
  if (!(await semRede())) await configSet(bd, saida, '1');
  const mudou = primeira !== null && primeira !== versao;
  const criado = await pedir(
    trabalho,
    '/projetos',
    { ...conteudo, nome: projeto.nome ?? 'Projeto', chave_criacao },
    true,
  );
  return bd.transacao(async (tx) => {
    // Later revisions are a colleague's, who drew on after a lost answer.
    const revisao = Number(criado.revisao ?? 0);
    if (!(await assumirProjeto(tx, projeto.id, Number(criado.id), primeira ? Math.min(revisao, 1) : revisao)))
      return false;
    await tx.runAsync('DELETE FROM app_config WHERE chave IN (?, ?)', [tentativa, saida]);
    // What happened to it at the service meanwhile has passed this row by.
    if (saiuAntes) await pedirTudo(tx);
    if (!mudou) await concluir(tx, entrada);
    if (await tx.getFirstAsync(ESPERAM_O_PROJETO, { $id: projeto.id })) scheduleAutoPush();
    return mudou;
  });
}

/**
 * A version whose answer was lost may have arrived, and the next one would then meet it as a colleague's. If the service
 * holds it, the row goes on from its revision. Gives that revision, and the version's summary.
 */
async function reconhecerEnvio({ api, bd }: Trabalho, id: number, remoto: number) {
  const resumo = await versaoSemResposta(bd, id);
  if (!resumo) return undefined;
  type Resposta = { projeto?: VersaoDoProjeto & { revisao?: unknown } } | null;
  const projeto = (await api.get<Resposta>(`/projetos/${remoto}`)).data?.projeto;
  if (!projeto || resumoDaVersao(projeto) !== resumo) return undefined;
  const revisao = Number(projeto.revisao) || 0;
  await bd.transacao(async (tx) => {
    await atualizar(tx, 'projetos_2d', id, { revisao });
    await anotarRevisaoEnviada(tx, id, remoto, revisao);
    await anotarSemResposta(tx, id, null);
  });
  return { revisao, resumo };
}

async function enviarProjeto(trabalho: Trabalho, entrada: Entrada): Promise<void> {
  const { bd } = trabalho;
  const { entidade_id: id } = entrada;
  const projeto = await bd.getFirstAsync<Projeto>('SELECT * FROM projetos_2d WHERE id = ?', [id]);
  const remoto = projeto?.server_id ?? (entrada.operacao !== 'create' && id > 0 && id < PRIMEIRO_ID_DAQUI ? id : null);

  if (entrada.operacao === 'delete') {
    if (remoto)
      await pedir(trabalho, `/projetos/${remoto}/delete`, undefined).catch((erro) => {
        if (!naoExiste(erro)) throw erro;
      });
    await bd.transacao(async (tx) => {
      await tx.runAsync('DELETE FROM projetos_2d WHERE id = ?', [id]);
      await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [entrada.id]);
    });
    return;
  }
  if (!projeto) return concluir(bd, entrada);

  const cliente = await comIds(bd, entrada, { id_cliente: projeto.id_cliente });
  if (!cliente) return;
  const dados = lerDesenho(projeto.dados);
  if (dados === undefined) throw new ErroDaAlteracao('Desenho local inválido — não enviado');
  if (!(await nomearProdutos(bd, dados))) return;
  const conteudo = {
    dados,
    status: projeto.status ?? 'rascunho',
    id_cliente: cliente.id_cliente ?? projeto.id_cliente_remoto,
  };

  if (!remoto) {
    if (await criarNoServico(trabalho, entrada, projeto, conteudo)) await enviarProjeto(trabalho, entrada);
    return;
  }
  try {
    const versao = { ...conteudo, nome: projeto.nome };
    const resumo = resumoDaVersao(versao);
    const chegada = await reconhecerEnvio(trabalho, id, remoto);
    if (chegada?.resumo === resumo) return await concluir(bd, entrada);
    const base_revisao = chegada?.revisao ?? projeto.revisao ?? 0;
    await anotarSemResposta(bd, id, resumo);
    const salvo = await pedir(trabalho, `/projetos/${remoto}`, { ...versao, base_revisao });
    await bd.transacao(async (tx) => {
      await anotarSemResposta(tx, id, null);
      if (!salvo.conflito || !salvo.copia_id) {
        const revisao = Number(salvo.revisao ?? base_revisao);
        await anotarRevisaoEnviada(tx, id, remoto, revisao);
        return concluir(tx, entrada, { revisao });
      }
      // Somebody else changed the project: this version is one of its own from now on, and the other one comes again.
      if (!(await assumirProjeto(tx, id, Number(salvo.copia_id), 0))) return;
      await concluir(tx, entrada, { nome: `${projeto.nome ?? ''} (conflito)` });
      await pedirTudo(tx);
    });
  } catch (erro) {
    if (!naoExiste(erro)) throw erro;
    // Deleted at the service, but still being drawn here: the next push creates it anew.
    await bd.transacao(async (tx) => {
      await atualizar(tx, 'projetos_2d', id, { server_id: null, chave_criacao: null, revisao: 0 });
      await anotarRevisaoEnviada(tx, id, 0, 0);
      await anotarSemResposta(tx, id, null);
      await tx.runAsync("UPDATE sync_queue SET operacao = 'create' WHERE id = ?", [entrada.id]);
    });
  }
}

/** What a purchase order's change sends, by the action that it carries. */
const ACOES: Readonly<Record<string, readonly [caminho: string, ...campos: string[]]>> = {
  aprovar: ['aprovar', 'fornecedor', 'fornecedor_contato'],
  status: ['status', 'status'],
  pagamento: ['pagamento', 'valor', 'forma_pagamento', 'data'],
};
const PEDIDO = ['itens', 'obs', 'data_necessidade', 'id_os', 'id_orcamento', 'enviar_para_aprovacao', 'motivo'];

const escolher = (dados: Registro, campos: readonly string[]) =>
  Object.fromEntries(campos.map((campo) => [campo, dados[campo] ?? null]));

/**
 * A payment carries no key, and a second one could be booked again. Pulls stay in their window while its answer is
 * missing, so what changed in that window tells whether it arrived.
 */
async function jaFoiPago(trabalho: Trabalho, pedido: number): Promise<boolean> {
  const { pedidos_compra: pedidos } = (await pedirMudancas(trabalho)).resposta;
  return (Array.isArray(pedidos) ? pedidos.filter(ehRegistro) : []).some(
    ({ id, status, id_lancamento }) => Number(id) === pedido && (status === 'pago' || id_lancamento),
  );
}

async function enviarPedidoDeCompra(trabalho: Trabalho, entrada: Entrada, repetida: boolean): Promise<void> {
  const { bd } = trabalho;
  const { entidade_id: id, operacao } = entrada;
  const dados = lerPayload(entrada.payload);
  if (operacao === 'create') {
    const completos = await comIds(bd, entrada, escolher(dados, PEDIDO));
    if (!completos) return;
    const client_uuid = `local_${id}_${await idDoAparelho(bd)}_${entrada.id}`;
    const criado = await pedir(trabalho, '/compras', { ...completos, client_uuid }, true);
    const { numero, status } = criado;
    return bd.transacao(async (tx) => {
      // A step that was taken since stands: a request that was submitted must not read as a draft again.
      const andou = await tx.getFirstAsync(
        "SELECT 1 FROM sync_queue WHERE entidade = 'pedidos_compra' AND entidade_id = ? AND id > ?",
        [id, entrada.id],
      );
      await concluir(
        tx,
        entrada,
        { ...(numero ? { numero } : {}), ...(status && !andou ? { status } : {}) },
        criado.id,
      );
    });
  }
  const pedido = await bd.getFirstAsync<{ server_id: number | null }>(
    'SELECT server_id FROM pedidos_compra WHERE id = ?',
    [id],
  );
  const remoto = pedido?.server_id ?? (id > 0 && id < PRIMEIRO_ID_DAQUI ? id : null);
  const [caminho, ...campos] = ACOES[String(dados.acao)] ?? [];
  if (!remoto && (await temCriacao(bd, entrada))) return;
  if (!remoto || !caminho) throw new Recusa('sem server_id ainda');
  const chegou = repetida && caminho === 'pagamento' && (await jaFoiPago(trabalho, remoto));
  if (!chegou) await pedir(trabalho, `/compras/${remoto}/${caminho}`, escolher(dados, campos));
  await concluir(bd, entrada);
}

/** Tells whether a purchase got through. */
export async function enviarProjetosECompras(trabalho: Trabalho): Promise<boolean> {
  const { bd } = trabalho;
  const recusada = (entrada: Entrada, erro: unknown) => contarRecusa(bd, entrada, erro);
  await enviarFila(bd, 'projetos_2d', (entrada) => enviarProjeto(trabalho, entrada), recusada);
  const compras = async () =>
    (await bd.getAllAsync("SELECT id FROM sync_queue WHERE entidade = 'pedidos_compra'")).length;
  const antes = await compras();
  await enviarFila(
    bd,
    'pedidos_compra',
    (entrada, repetida) => enviarPedidoDeCompra(trabalho, entrada, repetida),
    recusada,
  );
  return antes > 0 && (await compras()) < antes;
}
