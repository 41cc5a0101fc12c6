import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { nomeNaFila } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { api } from '@/core/session/api';
import { removerLocalComFilhos, TABELAS_COM_FILHOS } from '@/core/sync/chegada/remover';
import { push } from '@/core/sync/envio/push';
import { descartarFalhaPermanente } from '@/core/sync/espera/descartar';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { esperarPushAtual } from '@/core/sync/sincronizar';
import { type OrdemDoOrcamento, ordemDoOrcamento } from '@/negocio/orcamentos/ordens';
import { ehAprovado } from '@/registros/status/orcamentos';
import { aindaNaoComecou } from '../ordens';
import { apagarAprovacaoLocal } from './copias';
import { aprovacaoNaFila } from './presencial';
import { aprovacoesLembradas } from './registro';

type Conhecido = { id: number; server_id: number };

const SEM_CONEXAO =
  'Sem conexão com o servidor. Desfazer a aprovação depende de conferir pagamento, recibo e execução, então não dá para fazer offline.';
const OS_POR_ENVIAR =
  'A OS deste orçamento tem alterações que ainda não chegaram ao servidor. Sincronize e tente de novo.';

const PARTES_EDITADAS = TABELAS_COM_FILHOS.os.filhos.map(
  ([tabela]) => `EXISTS (SELECT 1 FROM ${tabela} WHERE os_id = $id AND _dirty = 1)`,
);

/** Whether hours, notes, photos or anything else of the order exist on this phone alone. */
async function temAlgoPorEnviar(bd: Banco, os: OrdemDoOrcamento) {
  const linha = await bd.getFirstAsync<{ ha: number }>(
    `SELECT ${PARTES_EDITADAS.join(' OR ')}
       OR EXISTS (SELECT 1 FROM sync_queue WHERE entidade = 'os' AND entidade_id = $id
         OR CASE WHEN json_valid(payload) THEN payload ->> 'os_id' END IN ($id, $nome))
       OR EXISTS (SELECT 1 FROM os_fotos WHERE os_id = $id AND (_dirty = 1 OR NOT enviada AND NOT _deleted))
       OR EXISTS (SELECT 1 FROM agenda_visitas WHERE origem_tipo = 'os' AND origem_id = $nome AND _dirty = 1)
       OR EXISTS (SELECT 1 FROM atendimento_pendentes WHERE os_local_id = $id AND recebido = 0) AS ha`,
    { $id: os.id, $nome: nomeNaFila(os) },
  );
  return Boolean(linha?.ha);
}

/**
 * The quote waits for its answer again, unless a colleague took the approval back first and this phone knows what came
 * of it. Nothing is queued: the service is of this opinion already.
 */
async function reabrir(tx: Banco, { id, server_id }: Conhecido) {
  const orcamento = await tx.getFirstAsync<{ status: string }>('SELECT status FROM orcamentos WHERE id = ?', [id]);
  if (ehAprovado(orcamento?.status)) {
    const reaberto = { status: 'aguardando_aprovacao', pacote_aprovado_id: null, pacote_aprovado_nome: null };
    await atualizar(tx, 'orcamentos', id, reaberto);
    await confirmarRegistroEnviado(tx, 'orcamentos', id);
  }
  await apagarAprovacaoLocal(tx, server_id);
  aprovacoesLembradas.delete(server_id);
}

/** Gives up an approval that the service refused, if there is one. The next pull brings the quote as it has it. */
const descartarRecusada = (bd: Banco, orcamento: Conhecido) =>
  bd.transacao(async (tx) => {
    const naFila = await aprovacaoNaFila(tx, orcamento.id);
    if (!naFila?.recusa) return false;
    await descartarFalhaPermanente(tx, naFila.id);
    await reabrir(tx, orcamento);
    return true;
  });

async function pedirAoServico(serverId: number) {
  try {
    const { data } = await api.post<Resposta>(`/orcamentos/${serverId}/aprovacao/desfazer`);
    if (data?.ok !== false) return null;
    return motivoDe(data);
  } catch (erro) {
    return motivoDe(isAxiosError<Resposta>(erro) ? erro.response?.data : undefined);
  }
}

type Resposta = { ok?: boolean; erro?: string; message?: string } | undefined;
const motivoDe = (resposta: Resposta) => resposta?.erro || resposta?.message || SEM_CONEXAO;

const espelhar = (bd: Banco, orcamento: Conhecido, os: OrdemDoOrcamento | null) =>
  bd.transacao(async (tx) => {
    await reabrir(tx, orcamento);
    if (!os) return;
    await removerLocalComFilhos(tx, 'os', os.id);
    // The service may keep an order that was worked on, and would not send it again by itself.
    if (!aindaNaoComecou(os)) await pedirTudo(tx);
  });

/**
 * Takes an approval back, with the order that it opened; fails with a sentence for the user. Only the service can tell
 * whether that is still possible, so it first learns all that was done here.
 */
export async function desfazerAprovacao(bd: Banco, orcamento: Conhecido): Promise<void> {
  if (await descartarRecusada(bd, orcamento)) return;
  await esperarPushAtual();
  await push().catch(() => undefined); // what did not leave is seen below
  if (await descartarRecusada(bd, orcamento)) return;
  // Still on its way, it would approve the quote again.
  if (await aprovacaoNaFila(bd, orcamento.id)) throw new Error(SEM_CONEXAO);
  const os = await ordemDoOrcamento(bd, orcamento);
  if (os && (await temAlgoPorEnviar(bd, os))) throw new Error(OS_POR_ENVIAR);
  const motivo = await pedirAoServico(orcamento.server_id);
  if (motivo) throw new Error(motivo);
  await espelhar(bd, orcamento, os).catch((erro: unknown) =>
    console.warn('[orcamento] espelho local do desfazer não aplicou:', erro),
  );
}
