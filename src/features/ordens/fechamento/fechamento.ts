import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { lerReais } from '@/core/numeros';
import { resolverPendenciaVisitaLocal } from '@/features/visitas/registros';
import { lerRascunho } from '@/negocio/ordens/rascunho';
import type { Ordem, Pendencia } from '@/negocio/ordens/registros';
import { MOTIVOS_DE_PENDENCIA, obrigatoriasAbertas, pendenciaAtiva, rotuloDe } from '@/negocio/ordens/regras';
import { faltaVoltar, visitasDaOs } from '@/negocio/visitas/visita';
import { fechaAtendimento, osEncerrada } from '@/registros/status/ordens';
import { fmt, juntar } from '@/ui/textos/formatos';
import { encerrarAbertos } from '../apontamentos';
import { listarTarefas } from '../checklist/tarefas';
import { alterarFilho, alterarOs, criarFilho, exigirOs } from '../linhas';
import { aplicarStatus } from '../situacao';

export const RESULTADOS = [
  { key: 'concluido', label: 'Concluído' },
  { key: 'parcial', label: 'Parcial' },
  { key: 'retorno', label: 'Precisa voltar' },
  { key: 'cliente_ausente', label: 'Cliente ausente' },
  { key: 'cancelado_local', label: 'Cancelado no local' },
] as const;
export type Fechamento = { resultado: (typeof RESULTADOS)[number]['key']; nota: string };

/** What was typed into the closing sheet and not recorded yet. */
export const lerFechamento = (bd: Banco, osId: number) => lerRascunho<Fechamento>(bd, 'fechamento', osId);
export const lerNovaPendencia = (bd: Banco, osId: number) => lerRascunho<NovaPendencia>(bd, 'pendencia', osId);

export const FORMAS_DE_PAGAMENTO = [
  { key: 'pix', label: 'PIX' },
  { key: 'dinheiro', label: 'Dinheiro' },
  { key: 'cartao', label: 'Cartão' },
  { key: 'boleto', label: 'Boleto' },
  { key: 'a_prazo', label: 'A prazo' },
] as const;

const agora = () => ({ daLinha: { atualizado_em: agoraISO() } });

/** Beneath the notes as they are stored now: a colleague may have written while the sheet was open. */
async function acrescentarNota(tx: Banco, osId: number, nota: string) {
  const { notas_tecnico } = await exigirOs(tx, osId);
  const quando = fmt.datetime(Date.now()).replace(/\/\d{4}/, '');
  const juntas = juntar([notas_tecnico?.trim(), `[${quando}] ${nota}`], '\n\n');
  await alterarOs(tx, osId, { notas_tecnico: juntas }, { doEnvio: { _os_base: { notas_tecnico } } });
}

/** Somebody may have come back without a booked visit. */
export const ATE_O_RETORNO =
  'A OS continua aberta até o retorno. Se ele já foi feito, resolva a pendência na aba Execução.';

/** Whether somebody has yet to come back. Once concluded, the order could not be booked, and nobody would go. */
export const esperaRetorno = async (bd: Banco, osId: number) =>
  faltaVoltar(await visitasDaOs(bd, osId), await listarPendencias(bd, osId));

/** The same, and work that was left for another day: it stays paused until somebody has come back and resumes it. */
export const clienteEspera = async (bd: Banco, os: Ordem) =>
  (os.status === 'pausada' &&
    os.retorno_necessario &&
    os.pendencia_motivo &&
    pendenciaAtiva(os.pendencia_motivo, await listarPendencias(bd, os.id))) ||
  esperaRetorno(bd, os.id);

/** What somebody is told who is about to close an open order by hand; he may do so all the same. */
export const avisoDeEspera = async (bd: Banco, os: Ordem, novo: string) =>
  fechaAtendimento(novo) &&
  !osEncerrada(os.status) &&
  (await clienteEspera(bd, os)) &&
  'O cliente espera outra visita.';

/**
 * Records how the visit ended, and moves the order on where the result says so, the user may, and nobody has to come
 * back. Gives how many mandatory tasks stand in the way of "concluido": with any, nothing is written.
 */
export const registrarFechamento = (bd: Banco, osId: number, { resultado, nota }: Fechamento, podeFinalizar: boolean) =>
  bd.transacao(async (tx) => {
    const faltam = resultado === 'concluido' ? obrigatoriasAbertas(await listarTarefas(tx, osId)).length : 0;
    if (faltam > 0) return faltam;
    if (nota.trim()) await acrescentarNota(tx, osId, nota.trim());
    await alterarOs(tx, osId, { resultado_atendimento: resultado }, agora());
    if (resultado === 'concluido' && podeFinalizar && !(await esperaRetorno(tx, osId)))
      await aplicarStatus(tx, osId, 'concluida');
    if (resultado === 'cancelado_local') await aplicarStatus(tx, osId, 'cancelada');
    return 0;
  });

export const listarPendencias = (bd: Banco, osId: number) =>
  bd.getAllAsync<Pendencia>(
    'SELECT * FROM os_pendencias WHERE os_id = ? AND coalesce(_deleted, 0) = 0 ORDER BY status, id',
    [osId],
  );

export type NovaPendencia = { motivo: string; falta: string; retorno: boolean };

/** Records why the service was left unfinished, and pauses the order. */
export const registrarPendencia = (bd: Banco, osId: number, { motivo, falta, retorno }: NovaPendencia) =>
  bd.transacao(async (tx) => {
    await encerrarAbertos(tx, osId);
    const descricao = falta.trim() || rotuloDe(MOTIVOS_DE_PENDENCIA, motivo);
    await criarFilho(tx, 'os_pendencias', osId, { descricao, motivo, status: 'aberta' });
    const pausa = { status: 'pausada', pendencia_motivo: motivo, pendencia_obs: falta.trim() || null };
    await alterarOs(tx, osId, { ...pausa, retorno_necessario: Number(retorno) }, agora());
  });

export const resolverPendencia = (bd: Banco, pendencia: Pendencia) =>
  pendencia.agenda_visita_id
    ? resolverPendenciaVisitaLocal(bd, pendencia, pendencia.os_id)
    : alterarFilho(
        bd,
        'os_pendencias',
        pendencia.id,
        { status: 'resolvida' },
        { daLinha: { resolvida_em: agoraISO() } },
      );

export type Pagamento = { valor: string; forma: string };

/** What was registered before; at first, the order's price. */
export function abrirPagamento({ valor_recebido, valor_final, valor, forma_pagamento }: Ordem): Pagamento {
  const quanto = [valor_recebido, valor_final, valor].find((reais) => reais && reais > 0);
  return { valor: quanto ? fmt.brl(quanto).replace(/^\D+/, '') : '', forma: forma_pagamento || 'pix' };
}

export const registrarPagamento = (bd: Banco, osId: number, { valor, forma }: Pagamento) =>
  alterarOs(bd, osId, { valor_recebido: lerReais(valor) || null, forma_pagamento: forma }, agora());
