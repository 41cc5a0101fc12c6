import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import type { Ordem } from '@/negocio/ordens/registros';
import { encerrarAbertos } from '../apontamentos';
import { clienteEspera } from '../fechamento/fechamento';
import { alterarOs, exigirOs } from '../linhas';

type Assinatura = {
  imagem: string;
  /** Who signed, where it was not the client. */
  nome?: string;
  /** The closing sheet waits for the signature, and moves the order on itself. */
  noFechamento?: boolean;
};

/** What a signature makes of the order. */
async function desfechoDe(tx: Banco, os: Ordem, noFechamento: boolean | undefined, podeFinalizar: boolean) {
  if (noFechamento) return 'no_fechamento';
  if (os.status === 'faturada') return 'faturada';
  if (!podeFinalizar) return 'sem_direito';
  return (await clienteEspera(tx, os)) ? 'falta_voltar' : 'concluida';
}

/** Records a signature, which concludes the order for a user who may finish it. Tells what became of it. */
export const salvarAssinatura = (
  bd: Banco,
  osId: number,
  { imagem, nome, noFechamento }: Assinatura,
  podeFinalizar: boolean,
) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, osId);
    // The client may have confirmed by the link while the pad was open.
    if (os.assinado_em) return 'ja_assinada';
    const desfecho = await desfechoDe(tx, os, noFechamento, podeFinalizar);
    if (desfecho === 'concluida') await encerrarAbertos(tx, osId);
    await alterarOs(tx, osId, {
      assinatura_img: imagem,
      assinado_por: nome?.trim() || os.cliente_nome || 'Cliente',
      assinado_em: agoraISO(),
      ...(desfecho === 'concluida' && { status: 'concluida' }),
    });
    return desfecho;
  });
