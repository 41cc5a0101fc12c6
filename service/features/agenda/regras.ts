import type { Registro } from '@service/base/armazem';
import { encerradoNaAgenda, foiEmVao } from '@service/base/estados';
import { avisarDaOs } from '@service/features/ordens/avisos';
import { conferirAlcance, type Dados, type Envio } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Mudanca, Regra } from '@service/sync/regra';
import { lerMinutos } from '@/core/horas';
import { lerRegistro } from '@/core/json';
import { auxiliaresDe, visitaAberta, visitasDaOs } from './visitaDaOs';

/** When somebody is busy: from and until which minute of a day. */
type Ocupacao = { titulo: string; tecnicos: readonly unknown[]; inicio: number; fim: number; hora: unknown };

const DIA = 24 * 60;
const sim = (valor: unknown) => ['1', 't', 'true', 'sim'].includes(String(valor).toLowerCase());

/** Reminders take no time, and some errands only when somebody goes there. */
const ocupa = ({ tipo, presencial }: Dados) =>
  tipo !== 'lembrete' && (!['material', 'cobranca'].includes(String(tipo)) || sim(presencial));

function ocupacao(tabela: string, r: Dados): Ocupacao | undefined {
  if (encerradoNaAgenda(r.status) || !ocupa(r)) return undefined;
  const visita = tabela === 'agenda_visitas';
  const hora = visita ? r.janela_inicio : r.hora;
  const inicio = visita && sim(r.dia_inteiro) ? undefined : lerMinutos(String(hora));
  const duracao = Math.max(1, Number((visita ? r.duracao_prevista_min : r.duracao_min) ?? 60));
  const fim = (visita && lerMinutos(String(r.janela_fim))) || (inicio ?? 0) + duracao;
  return {
    titulo: String(r.titulo ?? 'Compromisso'),
    tecnicos: [r.tecnico_id, ...auxiliaresDe(r)].filter(Boolean),
    inicio: inicio ?? 0,
    fim: inicio === undefined ? DIA : Math.max(inicio + 1, fim),
    hora,
  };
}

const HORARIO = ['data', 'hora', 'duracao_min', 'janela_inicio', 'janela_fim', 'tecnico_id', 'auxiliares_json', 'tipo'];
const mudou = (campos: readonly string[], novo: Dados, antes: Dados | undefined) =>
  campos.some((campo) => JSON.stringify(novo[campo] ?? null) !== JSON.stringify(antes?.[campo] ?? null));

/** Nobody is in two places at once, unless the user insists. */
function conferirHorario({ armazem, empresa }: Envio, tabela: string, novo: Dados, { dados, antes }: Mudanca) {
  if (sim(dados.force) || !mudou(HORARIO, novo, antes)) return;
  const minha = ocupacao(tabela, novo);
  if (!minha) return;
  for (const outra of ['agenda_compromissos', 'agenda_visitas'])
    for (const registro of armazem.buscar(empresa, outra, String(novo.data))) {
      if (outra === tabela && registro.id === antes?.id) continue;
      const sua = ocupacao(outra, registro);
      const quem = sua?.tecnicos.find((tecnico) => minha.tecnicos.includes(tecnico));
      if (!sua || !quem || minha.inicio >= sua.fim || sua.inicio >= minha.fim) continue;
      const nome = armazem.ler(empresa, 'tecnicos', Number(quem))?.nome ?? 'o técnico';
      const hora = sua.hora ? ` às ${String(sua.hora).slice(0, 5)}` : '';
      throw new Recusa(`[CONFLITO_AGENDA] ${sua.titulo} já ocupa ${nome} nesse dia${hora}.`);
    }
}

export const agenda_compromissos: Regra = {
  completar(envio, novo, mudanca) {
    conferirHorario(envio, 'agenda_compromissos', novo, mudanca);
    return {};
  },
};

const lerObjeto = (texto: unknown): Dados => lerRegistro(typeof texto === 'string' ? texto : null);

/** The pendency that a result opens, by its reason; a result that isn't here opens none. */
const PENDENCIAS: Readonly<Record<string, string>> = {
  parcial: 'retorno',
  retorno: 'retorno',
  cliente_ausente: 'cliente',
  impedimento: 'outro',
};

/** What follows from how a visit ended: its pendency, or the end of the one that it came back for. Others settle none. */
function resolverResultado({ armazem, empresa }: Envio, visita: Registro) {
  const { resultado, proxima_acao, responsavel_nome, retorno_data } = lerObjeto(visita.resultado_visita_json);
  const os = visita.origem_tipo === 'os' && armazem.ler(empresa, 'os', Number(visita.origem_id));
  if (!os) return;
  const motivo = PENDENCIAS[String(resultado)];
  if (!motivo && !visita.retorno_de_visita_id) return;
  if (motivo)
    armazem.gravar(empresa, 'os_pendencias', {
      os_id: os.id,
      descricao: proxima_acao ?? '',
      motivo,
      status: 'aberta',
      responsavel_nome: responsavel_nome ?? '',
      retorno_data: retorno_data ?? null,
      agenda_visita_id: visita.id,
    });
  const pendencias = armazem.filhos(empresa, 'os_pendencias', [os.id]);
  const resolvidas = pendencias.filter((p) => !motivo && p.agenda_visita_id === visita.retorno_de_visita_id);
  for (const pendencia of resolvidas)
    armazem.gravar(empresa, 'os_pendencias', {
      ...pendencia,
      status: 'resolvida',
      resolvida_em: visita.check_out_em,
    });
  const abertas = pendencias.some((p) => p.status === 'aberta' && !resolvidas.includes(p));
  armazem.gravar(empresa, 'os', { ...armazem.ler(empresa, 'os', os.id), retorno_necessario: abertas ? 1 : 0 });
}

const ORIGENS: Readonly<Record<string, string>> = { os: 'os', orcamento: 'orcamentos' };

/** Booking an order gives it to its technician, so it takes somebody who sees that order. */
function conferirOs(envio: Envio, id: unknown) {
  const os = envio.armazem.ler(envio.empresa, 'os', Number(id));
  if (os) conferirAlcance(envio, 'os', os);
}

const FATOS = [
  'confirmado_cliente_em',
  'confirmacao_cliente_json',
  'check_in_em',
  'check_out_em',
  'resultado_visita_json',
  'motivo_codigo',
];

export const agenda_visitas: Regra = {
  /** Also what has not happened: a phone that gave up its arrival or result must be told so. */
  apresentar: (visita) => Object.fromEntries(FATOS.map((fato) => [fato, visita[fato] ?? null])),
  /** Who schedules an order moves its open visit, also one that a colleague has just booked. */
  existente(envio, { agendamento_os, origem_id, origem_os_local_id }) {
    const { armazem, empresa } = envio;
    if (!agendamento_os) return undefined;
    const os = envio.referencia('os', origem_id, origem_os_local_id);
    conferirOs(envio, os);
    return visitaAberta(visitasDaOs(armazem, empresa, os));
  },
  completar(envio, novo, mudanca) {
    const { dados, antes, agora } = mudanca;
    conferirHorario(envio, 'agenda_visitas', novo, mudanca);
    if (antes?.resultado_visita_json && mudou(['resultado_visita_json'], novo, antes))
      throw new Recusa('Outra pessoa já registrou o resultado desta visita.');
    const mais: Dados = { status: novo.status ?? 'agendado' };
    const origem = ORIGENS[String(novo.origem_tipo)];
    if (origem && ('origem_id' in dados || dados.origem_os_local_id))
      mais.origem_id = envio.referencia(origem, dados.origem_id, dados.origem_os_local_id);
    const ligada = { ...novo, ...mais };
    if (ligada.origem_tipo === 'os' && mudou(['origem_tipo', 'origem_id'], ligada, antes))
      conferirOs(envio, ligada.origem_id);
    // The client confirmed a day and a time window: another one needs a new confirmation.
    if (antes && mudou(['data', 'janela_inicio', 'janela_fim'], novo, antes)) {
      Object.assign(mais, { confirmado_cliente_em: null, confirmacao_cliente_json: null });
      if (mais.status === 'confirmado') mais.status = 'agendado';
    } else if (novo.confirmacao_cliente_json && !antes?.confirmado_cliente_em) {
      mais.confirmado_cliente_em = agora;
      if (mais.status === 'agendado') mais.status = 'confirmado';
    }
    if (novo.resultado_visita_json && !antes?.resultado_visita_json) {
      const { resultado, ocorrido_em } = lerObjeto(novo.resultado_visita_json);
      const perdida = foiEmVao(resultado);
      Object.assign(mais, { check_out_em: ocorrido_em ?? agora, status: perdida ? 'cancelado' : 'concluido' });
      if (perdida) mais.motivo_codigo = resultado;
    }
    return mais;
  },
  depois(envio, visita, { dados, antes }) {
    const { armazem, empresa } = envio;
    if (visita.resultado_visita_json && !antes?.resultado_visita_json) resolverResultado(envio, visita);
    const os = 'data' in dados && visita.origem_tipo === 'os' && armazem.ler(empresa, 'os', Number(visita.origem_id));
    if (os && !encerradoNaAgenda(visita.status)) {
      const agendada = armazem.gravar(empresa, 'os', {
        ...os,
        data_prevista: visita.janela_inicio ? `${visita.data}T${visita.janela_inicio}:00` : visita.data,
        hora_prevista: visita.janela_inicio ?? null,
        duracao_prevista_min: visita.duracao_prevista_min ?? null,
        tecnico_id: visita.tecnico_id ?? null,
        tecnico_nome: armazem.ler(empresa, 'tecnicos', Number(visita.tecnico_id))?.nome ?? null,
      });
      avisarDaOs(armazem, empresa, envio.conta.usuario, agendada, os);
    }
    return undefined;
  },
};
