import { comLimite } from '@/core/comLimite';
import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { esperarPushAtual, fullSync } from '@/core/sync/sincronizar';
import { exigirOrcamento } from '@/negocio/orcamentos/orcamentos';
import { lerVersoes } from '@/negocio/orcamentos/versoes';
import { ehAprovado } from '@/registros/status/orcamentos';
import { fmt } from '@/ui/textos/formatos';
import { gravarAprovacaoLocal } from './copias';
import { APROVACAO_PRESENCIAL } from './registro';

// The client approves on the seller's phone.

/** What the client is shown before he signs. */
export async function lerParaAssinar(bd: Banco, id: number) {
  const orcamento = await exigirOrcamento(bd, id);
  const ajustes = await bd.getFirstAsync<{ valor: string | null }>(
    'SELECT valor FROM orcamento_config WHERE orcamento_id = ?',
    [id],
  );
  const assinaturaRecomendada = Boolean(lerRegistro(ajustes?.valor).assinatura_digital);
  return { orcamento, versoes: await lerVersoes(bd, id), assinaturaRecomendada };
}

export type Assinado = { nome: string; assinatura: string | null; versaoId: number | null };

/** Approves a quote that the service knows: status, version, queued change and the signature's copy, or none of them. */
export const aprovarNoAparelho = (bd: Banco, id: number, { nome, assinatura, versaoId }: Assinado) =>
  bd.transacao(async (tx) => {
    const orcamento = await exigirOrcamento(tx, id);
    if (ehAprovado(orcamento.status)) throw new Error('Este orçamento já foi aprovado.');
    const versao = (await lerVersoes(tx, id)).find((uma) => uma.id === versaoId);
    if (versaoId && !versao) throw new Error('A versão escolhida não existe mais neste orçamento.');
    await atualizar(tx, 'orcamentos', id, {
      status: 'aprovado',
      atualizado_em: agoraISO(),
      _dirty: 1,
      ...(versao && { pacote_aprovado_id: versao.id, pacote_aprovado_nome: versao.nome }),
    });
    const copia = { nome_completo: nome.trim(), assinatura_img: assinatura, data: fmt.date(Date.now()) };
    await enqueueSync(tx, APROVACAO_PRESENCIAL, id, 'create', {
      id_orcamento: nomeNaFila(orcamento),
      numero: orcamento.numero,
      nome_assinante: copia.nome_completo,
      assinatura_img: assinatura,
      pacote_id: versaoId,
      data_local: copia.data,
    });
    await gravarAprovacaoLocal(tx, orcamento.server_id, copia);
  });

/** An approval that the service does not have; `recusa` is its reason where it will not take it. */
export type AprovacaoNaFila = { id: number; recusa: string | null };

export const aprovacaoNaFila = (bd: Banco, orcamentoId: number) =>
  bd.getFirstAsync<AprovacaoNaFila>(
    `SELECT id, CASE WHEN falha_permanente = 1 THEN coalesce(nullif(erro_msg, ''), 'Recusado pelo servidor.') END AS recusa
     FROM sync_queue WHERE entidade = ? AND entidade_id = ? ORDER BY id DESC LIMIT 1`,
    [APROVACAO_PRESENCIAL, orcamentoId],
  );

const ESPERA_MS = 8000;

/** Gives the service a few seconds to take the approval and open its order; the exchange goes on after that. */
export async function entregarAprovacao(bd: Banco, orcamentoId: number) {
  // A push that is under way left without it.
  const troca = esperarPushAtual()
    .then(fullSync)
    .then(
      () => true,
      () => false,
    );
  const sincronizou = await comLimite(troca, ESPERA_MS);
  const naFila = await aprovacaoNaFila(bd, orcamentoId);
  return { entregue: sincronizou === true && !naFila, recusa: naFila?.recusa ?? null };
}
