import { paraData } from '@/core/datas';
import { AVISO_SEM_FINALIZAR } from '@/negocio/ordens/regras';
import { fechada } from '@/negocio/visitas/visita';
import { fechaAtendimento } from '@/registros/status/ordens';
import type { Opcao } from '@/ui/folhas/EscolhaSheet';
import type { JornadaCarregada, PartesDaVisita, VisitaDaJornada } from './jornada';
import { atrasoConfirmado, hmDe, nomeDaVisita } from './regras';

export const CORES = { feito: '#15803d', atencao: '#c2410c', grave: '#b91c1c', link: '#0891b2' };

/** The steps of a visit, in order, each with the one thing to do next. */
export const ETAPAS = { sair: 'Sair agora', chegar: 'Cheguei', encerrar: 'Encerrar visita', feita: 'Visita encerrada' };

export type Etapa = keyof typeof ETAPAS;

export function etapaDe(visita: VisitaDaJornada, osEmViagem: number | undefined): Etapa {
  if (fechada(visita)) return 'feita';
  if (visita.check_in_em) return 'encerrar';
  const emViagem = osEmViagem !== undefined && visita.os_local_id === osEmViagem;
  return visita.status === 'a_caminho' || emViagem ? 'chegar' : 'sair';
}

/** The work is the title and the client stands beneath it; an order's bare number says too little to be one. */
export function nomesDe(visita: VisitaDaJornada, { osInfo }: Pick<JornadaCarregada, 'osInfo'>) {
  const doTitulo = (visita.titulo.replace(/^OS\s+/i, '').split(' · ')[0] ?? '').trim();
  const servico = osInfo.get(visita.os_local_id)?.titulo || (/^OS[- ]?\d/i.test(doTitulo) ? '' : doTitulo);
  return { titulo: servico || nomeDaVisita(visita), subtitulo: servico ? visita.cliente_nome : null };
}

/** A visit that the office booked for an order names neither a phone nor a client. */
export const foneDe = (visita: VisitaDaJornada, { fones, osInfo }: JornadaCarregada) =>
  visita.cliente_telefone || fones.get(visita.cliente_id) || osInfo.get(visita.os_local_id)?.fone || null;

export const horaDe = (momento: string | null) => hmDe(paraData(momento));

export type AcaoDeContato = 'mapa' | 'confirmar' | 'a_caminho' | 'atraso' | 'os';

export function opcoesContato(visita: VisitaDaJornada, etapa: Etapa, fone: string | null, agora: Date) {
  const icone = 'message-text-outline';
  const atraso = atrasoConfirmado(visita, agora) ? 'Avisar atraso' : 'Comunicar imprevisto';
  const opcoes: [oferecida: unknown, Opcao<AcaoDeContato>][] = [
    [visita.latitude || visita.local, { key: 'mapa', label: 'Ver endereço no mapa', icone: 'map-marker-outline' }],
    [
      fone && etapa === 'sair' && !visita.confirmado_cliente_em,
      { key: 'confirmar', label: 'Pedir confirmação da visita', icone },
    ],
    [fone && etapa === 'chegar', { key: 'a_caminho', label: 'Avisar que estou a caminho', icone }],
    [fone && (etapa === 'sair' || etapa === 'chegar'), { key: 'atraso', label: atraso, icone: 'alert-circle-outline' }],
    [visita.os_local_id, { key: 'os', label: 'Abrir ordem de serviço', icone: 'file-document-outline' }],
  ];
  return opcoes.flatMap(([oferecida, opcao]) => (oferecida ? opcao : []));
}

type Desfecho = Pick<PartesDaVisita, 'resultado' | 'outrasVisitas' | 'pendencias'> & { os?: { status: string | null } };

/** Why the order is not to be concluded now that its visit is closed; null where it is. */
export function antesDeConcluir({ os, resultado, outrasVisitas, pendencias }: Desfecho, podeFinalizar: boolean) {
  if (fechaAtendimento(os?.status)) return 'A OS já está concluída.';
  if (os?.status === 'cancelada') return 'A OS foi cancelada.';
  if (!resultado) return 'Resultado da visita ainda não registrado.';
  if (resultado !== 'realizado')
    return 'Visita sem conclusão: a pendência acima segue com o responsável até o retorno.';
  if (outrasVisitas > 0) return 'A OS continua: há outra visita marcada.';
  if (pendencias > 0) return 'Há pendências abertas na OS antes de concluir.';
  return podeFinalizar ? null : AVISO_SEM_FINALIZAR;
}
