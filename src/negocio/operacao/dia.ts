import type { Banco } from '@/core/db/banco';
import { agrupar, comparar } from '@/core/listas';
import { deFolga, estaAusente } from '@/negocio/agenda/ocupacao';
import {
  disponibilidadeMaterial,
  origemAcompanhada,
  type Prontidao,
  prontidaoVisita,
} from '@/negocio/visitas/prontidao';
import {
  auxiliaresDaVisita,
  desfeita,
  fechada,
  hm,
  lerResultado,
  tituloDaOs,
  type Visita,
} from '@/negocio/visitas/visita';
import { type EnvioDaVisita, lerOperacao, type OsDaOperacao, type PendenciaDaOs } from './leituraDoDia';

export type VisitaDaOperacao = Visita & {
  ordem_id?: number | null;
  /** Only where its order is open and this user may see it. */
  os_local_id?: number;
  /** It stays booked, but its order was finished before anybody arrived: nobody has to go any more. */
  dispensada: boolean;
  prontidao: Prontidao;
  confirmacao: string;
  sincronizacao: string;
};

export const CATEGORIAS_DA_FILA = {
  agendamento: 'Aguardando agendamento',
  equipe: 'Aguardando equipe',
  confirmacao: 'Aguardando confirmação',
  retorno: 'Retorno a programar',
};

/** A decision that somebody still has to take, about a visit or about an order without one. */
export type ItemFila = {
  categoria: keyof typeof CATEGORIAS_DA_FILA;
  titulo: string;
  motivo: string;
  visita?: VisitaDaOperacao;
  os?: OsDaOperacao;
  regiao: string | null;
  duracao: number | null;
  retorno_de_visita_id?: number | null;
  responsavel_nome?: string | null;
  retorno_data?: string | null;
};

export type OperacaoDoDia = {
  osPermitidas: OsDaOperacao[];
  /** Of the closed ones, only the day's and those of open orders. */
  visitasPermitidas: VisitaDaOperacao[];
  hoje: VisitaDaOperacao[];
  atrasadas: VisitaDaOperacao[];
  fila: ItemFila[];
  equipe: { id: number; nome: string; estado: string }[];
};

const TOLERANCIA_MS = 15 * 60_000;

/** As the responsible technician, or going along. */
export const participa = (visita: Visita, tecnicoId: number) =>
  Number(visita.tecnico_id) === tecnicoId || auxiliaresDaVisita(visita).includes(tecnicoId);

/** Day by day: many short sorts cost less than one long one. */
const porHorario = <V extends Visita>(visitas: readonly V[]) =>
  [...agrupar(visitas, (visita) => visita.data)]
    .sort(([a], [b]) => comparar(a, b))
    .flatMap(([, doDia]) => doDia.sort((a, b) => comparar(a.janela_inicio ?? '', b.janela_inicio ?? '')));

const POR_FATIA = 1000;

/** A `map` that lets the screen draw between the slices of a long list, and after the last. */
async function emFatias<T, R>(lista: readonly T[], converter: (item: T) => R): Promise<R[]> {
  const feitos: R[] = [];
  for (let i = 0; i < lista.length; i += POR_FATIA) {
    feitos.push(...lista.slice(i, i + POR_FATIA).map(converter));
    if (lista.length > POR_FATIA) await new Promise((seguir) => setTimeout(seguir));
  }
  return feitos;
}

export function textoDaConfirmacao(visita: Partial<Visita>) {
  if (visita.confirmado_cliente_em) return 'Confirmado com cliente';
  return fechada(visita) ? 'Sem confirmação registrada' : 'Aguardando confirmação';
}

function textoDaSincronizacao(visita: Visita, envios: readonly EnvioDaVisita[] | undefined) {
  if (!envios) return visita.server_id ? 'Sincronizado' : 'Aguardando sincronização';
  if (envios.some(({ erro_msg }) => erro_msg?.includes('[CONFLITO_AGENDA]'))) return 'Conflito precisa de decisão';
  if (envios.some(({ falha_permanente }) => falha_permanente)) return 'Alteração recusada; revisar sincronização';
  return 'Alteração salva no aparelho';
}

function atrasada({ check_in_em, data, janela_inicio }: Visita, dia: string, agora: number) {
  if (check_in_em || data > dia) return false;
  return data < dia || (!!janela_inicio && Date.parse(`${data}T${hm(janela_inicio)}:00`) + TOLERANCIA_MS < agora);
}

function decisaoDaVisita(
  visita: VisitaDaOperacao,
  os: OsDaOperacao | undefined,
  dia: string,
  ausente: boolean,
): ItemFila[] {
  const semResposta = visita.data >= dia && !visita.confirmado_cliente_em && origemAcompanhada(visita);
  const temQuemVa = visita.tecnico_id && !ausente;
  if (temQuemVa && !semResposta) return [];
  const semQuemVa = ausente ? 'O responsável está de folga neste dia' : 'Visita sem responsável';
  return [
    {
      categoria: temQuemVa ? 'confirmacao' : 'equipe',
      titulo: visita.titulo,
      motivo: temQuemVa ? 'Registrar a resposta do cliente' : semQuemVa,
      visita,
      os,
      regiao: os?.cidade || visita.local,
      duracao: visita.duracao_prevista_min,
    },
  ];
}

function decisaoDaOs(os: OsDaOperacao, visitas: readonly Visita[], pendencias: readonly PendenciaDaOs[]): ItemFila[] {
  if (!visitas.every(fechada)) return [];
  const item = { titulo: tituloDaOs(os), os, regiao: os.cidade, duracao: os.duracao_prevista_min };
  const pendencia = pendencias.find(({ agenda_visita_id }) => agenda_visita_id);
  // Until the service knows of it, the order still says that a return is needed.
  const retornoFeito = visitas.some(
    (visita) => visita.retorno_de_visita_id && visita._dirty && lerResultado(visita).resultado === 'realizado',
  );
  if (pendencia || (os.retorno_necessario && !retornoFeito))
    return [
      {
        ...item,
        categoria: 'retorno',
        motivo: pendencia?.descricao || os.pendencia_obs || 'Retorno ainda sem visita programada',
        retorno_de_visita_id: pendencia?.agenda_visita_id,
        responsavel_nome: pendencia?.responsavel_nome,
        retorno_data: pendencia?.retorno_data,
      },
    ];
  // One whose visits were called off with it is open again.
  const semDia = !os.data_prevista || (visitas.length > 0 && visitas.every(desfeita));
  if (!semDia && os.tecnico_id) return [];
  return [{ ...item, categoria: semDia ? 'agendamento' : 'equipe', motivo: 'Preparar atendimento' }];
}

/** One civil day as this user may see it; with `tecnicoId`, only what concerns that technician. */
export async function carregarOperacao(
  bd: Banco,
  dia: string,
  escopoAgenda: string,
  usuarioId: number | null | undefined,
  podeOs = true,
  escopoOs = 'all',
  tecnicoId?: number | null,
): Promise<OperacaoDoDia> {
  const lido = await lerOperacao(bd, dia, podeOs);
  const agora = Date.now();
  const usuario = usuarioId ?? 0;
  const proprio = lido.tecnicos.find((tecnico) => tecnico.usuario_id === usuario)?.id;
  const veTudo = escopoAgenda === 'all';
  // Nobody goes to the visits of somebody who has left the company.
  const saiu = new Set<number | null>(lido.tecnicos.filter(({ ativo }) => ativo === 0).map(({ id }) => id));
  for (const visita of lido.visitas)
    if (saiu.has(visita.tecnico_id) && !visita.check_in_em) Object.assign(visita, { tecnico_id: null });

  const noEscopo = (visita: Visita) =>
    proprio !== undefined &&
    (escopoAgenda === 'team' ? participa(visita, proprio) : Number(visita.tecnico_id) === proprio);
  const visitas = porHorario(
    lido.visitas.filter((visita) => (veTudo || noEscopo(visita)) && (!tecnicoId || participa(visita, tecnicoId))),
  );
  const comVisita = new Set(visitas.map(({ ordem_id }) => ordem_id));
  // Of everybody: a colleague may be the one who goes next.
  const visitasPorOs = agrupar(lido.visitas, (visita) => visita.ordem_id);

  const osPermitidas = lido.ordens.filter(({ id, tecnico_id }) => {
    const escalados = lido.escalados.get(id) ?? [];
    const de = (tecnico: number) => tecnico_id === tecnico || escalados.some((um) => um.id_tecnico === tecnico);
    const minha = (proprio !== undefined && de(proprio)) || escalados.some((um) => um.usuario_id === usuario);
    return (escopoOs === 'all' || minha) && (!tecnicoId || de(tecnicoId) || comVisita.has(id));
  });
  const ordens = new Map<number | null | undefined, OsDaOperacao>(osPermitidas.map((os) => [os.id, os]));

  const ordensAbertas = new Set<number | null>(lido.ordens.map(({ id }) => id));
  const visitasPermitidas = await emFatias(visitas, (visita): VisitaDaOperacao => {
    const os = ordens.get(visita.ordem_id);
    const material = disponibilidadeMaterial((os && lido.itens.get(os.id)) ?? []);
    return Object.assign(visita, {
      os_local_id: os?.id,
      dispensada: podeOs && Boolean(visita.ordem_id) && !visita.check_in_em && !ordensAbertas.has(visita.ordem_id),
      prontidao: prontidaoVisita(visita, os, os && lido.pendencias.get(os.id), material),
      confirmacao: textoDaConfirmacao(visita),
      sincronizacao: textoDaSincronizacao(visita, lido.envios.get(visita.id)),
    });
  });
  const abertas = visitasPermitidas.filter((visita) => !fechada(visita));
  const abertasHoje = abertas.filter((visita) => visita.data === dia);
  const porFazer = abertas.filter(({ dispensada }) => !dispensada);

  // A day off may be marked after the visit was booked.
  const deFolgaNoDia = ({ check_in_em, data, tecnico_id }: Visita) =>
    !check_in_em && estaAusente(lido.folgas(data), tecnico_id);
  const fila = [
    ...porFazer.flatMap((visita) => decisaoDaVisita(visita, ordens.get(visita.os_local_id), dia, deFolgaNoDia(visita))),
    ...osPermitidas
      .filter((os) => veTudo || (proprio !== undefined && (os.tecnico_id === proprio || comVisita.has(os.id))))
      .flatMap((os) => decisaoDaOs(os, visitasPorOs.get(os.id) ?? [], lido.pendencias.get(os.id) ?? [])),
  ];

  const folgasDoDia = lido.folgas(dia);
  const estadoDe = (id: number) => {
    if (deFolga(folgasDoDia, id)) return 'Indisponível hoje';
    const ocupado = abertasHoje.some((visita) => participa(visita, id));
    return ocupado ? 'Com atendimentos hoje' : 'Sem atendimento atribuído hoje';
  };
  const equipe = lido.tecnicos
    .filter(({ id, ativo }) => ativo === 1 && (veTudo || id === proprio) && (!tecnicoId || id === tecnicoId))
    .map(({ id, nome }) => ({ id, nome, estado: estadoDe(id) }));

  return {
    osPermitidas,
    visitasPermitidas,
    hoje: visitasPermitidas.filter((visita) => visita.data === dia),
    atrasadas: porFazer.filter((visita) => atrasada(visita, dia, agora)),
    fila,
    equipe,
  };
}
