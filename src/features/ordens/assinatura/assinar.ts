import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { encerrarAbertos } from '../apontamentos';
import { alterarOs, exigirOs } from '../linhas';

type Assinatura = {
  imagem: string;
  /** Who signed, where it was not the client. */
  nome?: string;
};

/** Records a signature, which concludes the order for a user who may finish it. Tells what became of it. */
export const salvarAssinatura = (bd: Banco, osId: number, { imagem, nome }: Assinatura, podeFinalizar: boolean) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, osId);
    // The client may have confirmed by the link while the pad was open.
    if (os.assinado_em) return 'ja_assinada';
    const desfecho = os.status === 'faturada' ? 'faturada' : podeFinalizar ? 'concluida' : 'sem_direito';
    if (desfecho === 'concluida') await encerrarAbertos(tx, osId);
    await alterarOs(tx, osId, {
      assinatura_img: imagem,
      assinado_por: nome?.trim() || os.cliente_nome || 'Cliente',
      assinado_em: agoraISO(),
      ...(desfecho === 'concluida' && { status: 'concluida' }),
    });
    return desfecho;
  });
