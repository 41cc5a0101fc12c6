import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import type { Autor } from '@/negocio/ordens/registros';
import { osEncerrada, type StatusOs } from '@/registros/status/ordens';
import { encerrarAbertos, iniciarApontamento } from './apontamentos';
import { alterarOs, exigirOs } from './linhas';

/** Moves an order on. One that is paused or finished keeps no time record open. Who may close it is the caller's check. */
export const aplicarStatus = (bd: Banco, osId: number, status: StatusOs) =>
  bd.transacao(async (tx) => {
    if (status === 'pausada' || osEncerrada(status)) await encerrarAbertos(tx, osId);
    const agora = agoraISO();
    const campos = status === 'concluida' ? { status, data_conclusao: agora } : { status };
    // Work without signal must not open an order again that was signed meanwhile (see `decidirAndamento`).
    const trabalho = status === 'em_andamento' || status === 'pausada';
    const doEnvio = trabalho ? { _andamento: true, _os_base: { status: (await exigirOs(tx, osId)).status } } : {};
    await alterarOs(tx, osId, campos, { daLinha: { atualizado_em: agora }, doEnvio });
  });

/** Starts or resumes the work. False when a time record is still open; the order is under way all the same. */
export const iniciarTrabalho = (bd: Banco, osId: number, autor: Autor) =>
  bd.transacao(async (tx) => {
    if ((await exigirOs(tx, osId)).status !== 'em_andamento') await aplicarStatus(tx, osId, 'em_andamento');
    return (await iniciarApontamento(tx, osId, 'trabalho', autor)) !== null;
  });
