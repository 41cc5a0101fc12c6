import { ehDiaCivil } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { horaDaOs } from '@/negocio/ordens/regras';
import type { Visita } from '@/negocio/visitas/visita';
import type { Parametros } from '@/ui/navegacao/rotas';
import { lerOs, type OsParaAgendar } from '../agendar/ordens';
import { type Compromisso, type EventoAgenda, eventoDaVisita, eventoDoCompromisso } from '../eventos';
import type { ARemarcar } from '../remarcar/remarcar';
import { carregarTecnicos, tecnicoDe } from '../tecnicos';
import type { Visao } from '../visoes';

// What other screens ask of the agenda through its route.

export type Pedido = NonNullable<Parametros['Agenda']>;

type Resposta = {
  dia?: string;
  visao?: Visao;
  agendar?: OsParaAgendar;
  detalhar?: EventoAgenda;
  remarcar?: ARemarcar;
  alerta?: [titulo: string, texto: string];
};

async function agendarOs(bd: Banco, id: number, { novaVisita, retornoDe }: Pedido): Promise<Resposta> {
  const os = await lerOs(bd, id);
  if (!os) return { alerta: ['OS indisponível', 'Esta OS não está disponível neste aparelho.'] };
  return { agendar: { ...os, nova_visita: Boolean(novaVisita), retorno_de_visita_id: retornoDe ?? null } };
}

async function abrirCompromisso(bd: Banco, id: number): Promise<Resposta> {
  const linha = await bd.getFirstAsync<Compromisso>(
    'SELECT * FROM agenda_compromissos WHERE coalesce(server_id, id) = ? AND coalesce(_deleted, 0) = 0',
    [id],
  );
  if (!linha)
    return {
      alerta: [
        'Compromisso indisponível',
        'Este compromisso ainda não chegou a este aparelho. Atualize a agenda e tente de novo.',
      ],
    };
  return { dia: linha.data.slice(0, 10), visao: 'operacao', detalhar: eventoDoCompromisso(linha) };
}

async function abrirAtendimento(
  bd: Banco,
  { abrirVisita, visitaLocal, abrirOs }: Pedido,
  remarca: boolean,
): Promise<Resposta> {
  const visita = await bd.getFirstAsync<Visita>(
    `SELECT * FROM agenda_visitas WHERE ${visitaLocal ? 'id' : 'coalesce(server_id, id)'} = ?`,
    [Number(abrirVisita ?? 0)],
  );
  if (visita) {
    const tecnicos = await carregarTecnicos(bd);
    const onde = { dia: visita.data.slice(0, 10), visao: 'operacao' } as const;
    if (remarca)
      return { ...onde, remarcar: { ...visita, tecnico_nome: tecnicoDe(tecnicos, visita.tecnico_id)?.nome } };
    return { ...onde, detalhar: eventoDaVisita(visita, tecnicos) };
  }
  if (!abrirOs) return { alerta: ['Atendimento indisponível', 'Esta visita não está disponível neste aparelho.'] };
  const os = await lerOs(bd, abrirOs);
  if (!os) return {};
  if (!remarca) return { visao: 'dia' };
  const janela_inicio = horaDaOs({ data_prevista: os.data_prevista, hora_prevista: os.hora_prevista });
  return { remarcar: { ...os, os_fallback: true, data: os.data_prevista, janela_inicio } };
}

/** A record that is asked for has the last word on the day and the view. */
export async function atender(bd: Banco, pedido: Pedido, podeMover: boolean): Promise<Resposta> {
  const resposta: Resposta = ehDiaCivil(pedido.diaRota ?? '') ? { dia: pedido.diaRota, visao: 'operacao' } : {};
  if (pedido.agendarOs) Object.assign(resposta, await agendarOs(bd, pedido.agendarOs, pedido));
  if (pedido.abrirCompromisso) return { ...resposta, ...(await abrirCompromisso(bd, Number(pedido.abrirCompromisso))) };
  if (!pedido.abrirVisita && !pedido.abrirOs) return resposta;
  return { ...resposta, ...(await abrirAtendimento(bd, pedido, podeMover && Boolean(pedido.editarVisita))) };
}
