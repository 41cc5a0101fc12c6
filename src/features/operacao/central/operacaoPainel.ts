import { paraMs } from '@/core/datas';
import { type Intervalo, lerMinutos, seCruzam } from '@/core/horas';
import { lerJson } from '@/core/json';
import { arredondar } from '@/core/numeros';
import { desfeita, fechada, type Visita } from '@/negocio/visitas/visita';
import { fechaAtendimento } from '@/registros/status/ordens';

type VisitaDoPainel = Partial<Visita> & {
  id: number;
  auxiliares?: unknown;
  tecnico_nome?: string | null;
  os_titulo?: string | null;
};

export type Coluna<V> = {
  /** The responsible technician; 0 for visits without one. */
  id: number;
  nome: string;
  visitas: (V & { conflito: boolean; compartilhada: boolean })[];
  /** Planned for the visits that are still open. */
  minutos: number;
};

/** The board also sorts hours as they are written, so "8:00", which would stand after "10:00", is none to it. */
const minutos = (hora: string | null | undefined) => (/^\d\d:/.test(hora ?? '') ? lerMinutos(hora) : undefined);

function ids({ tecnico_id, auxiliares, auxiliares_json }: VisitaDoPainel) {
  const lista = Array.isArray(auxiliares) ? auxiliares : lerJson(auxiliares_json);
  return [...new Set([tecnico_id, ...(Array.isArray(lista) ? lista : [])].map(Number).filter((id) => id > 0))];
}

const duracao = (visita: VisitaDoPainel) => Math.max(0, Number(visita.duracao_prevista_min) || 0);

function intervalo(visita: VisitaDoPainel): Intervalo | undefined {
  const inicio = visita.dia_inteiro ? undefined : minutos(visita.janela_inicio);
  if (inicio === undefined) return undefined;
  const fim = duracao(visita) ? inicio + duracao(visita) : minutos(visita.janela_fim);
  return fim !== undefined && fim > inicio ? [inicio, fim] : undefined;
}

/** The ids of the open visits that need somebody who is needed elsewhere at the same time. */
function sobrepostas(visitas: readonly VisitaDoPainel[]) {
  const marcadas = visitas.flatMap((visita) => {
    const horario = fechada(visita) ? undefined : intervalo(visita);
    return horario ? { id: visita.id, data: visita.data, horario, pessoas: ids(visita) } : [];
  });
  const cruza = (uma: (typeof marcadas)[number]) =>
    marcadas.some(
      (outra) =>
        outra !== uma &&
        outra.data === uma.data &&
        seCruzam(uma.horario, outra.horario) &&
        outra.pessoas.some((pessoa) => uma.pessoas.includes(pessoa)),
    );
  return new Set(marcadas.filter(cruza).map(({ id }) => id));
}

/** One column for each responsible technician. A visit that the search hides still marks the one it overlaps. */
function distribuir<V extends VisitaDoPainel>(
  visitas: readonly V[],
  equipe: readonly { id: number; nome: string }[],
  busca = '',
): Coluna<V>[] {
  const procurado = busca.trim().toLocaleLowerCase('pt-BR');
  const doDia = visitas.filter((visita) => !desfeita(visita));
  const conflitos = sobrepostas(doDia);
  const colunas = new Map<number, Coluna<V>>();
  const colunaDe = (id: number, nome: string) => {
    const coluna = colunas.get(id) ?? { id, nome, visitas: [], minutos: 0 };
    colunas.set(id, coluna);
    return coluna;
  };
  for (const { id, nome } of [{ id: 0, nome: 'Sem responsável' }, ...equipe]) colunaDe(Number(id), nome);

  for (const visita of doDia) {
    const texto = [visita.titulo, visita.cliente_nome, visita.os_titulo].join(' ');
    if (!texto.toLocaleLowerCase('pt-BR').includes(procurado)) continue;
    const titular = Number(visita.tecnico_id) || 0;
    const coluna = colunaDe(titular, visita.tecnico_nome || `Técnico #${titular}`);
    coluna.visitas.push({ ...visita, conflito: conflitos.has(visita.id), compartilhada: ids(visita).length > 1 });
    if (!fechada(visita)) coluna.minutos += duracao(visita);
  }
  for (const coluna of colunas.values())
    coluna.visitas.sort((a, b) => (a.janela_inicio || '99').localeCompare(b.janela_inicio || '99') || a.id - b.id);
  return [...colunas.values()];
}

export type LinhaDoFechamento = {
  id: number;
  server_id: number | null;
  numero: string | null;
  titulo: string | null;
  cliente_nome: string | null;
  status: string | null;
  retorno_necessario: number | null;
  _dirty: number | null;
  /** Only for those who may see values. */
  valor_final?: number | null;
  valor_recebido?: number | null;
  visitas_abertas: number;
  visitas_realizadas: number;
  pendencias_abertas: number;
};

export type EventoDeAcompanhamento = {
  os_id: number;
  tipo: 'diagnostico' | 'comunicacao';
  status?: unknown;
  estado?: unknown;
  equipamento_chave?: string | null;
  em?: string;
};

export type LinhaAcompanhada = LinhaDoFechamento & { diagnosticos_pendentes: number; comunicacoes_conferir: number };

/** Counts the pieces of equipment whose last diagnosis is not resolved, and the messages without a certain result. */
function aplicarAcompanhamento(
  linhas: readonly LinhaDoFechamento[],
  eventos: readonly EventoDeAcompanhamento[],
): LinhaAcompanhada[] {
  const porId = new Map(
    linhas.map((linha) => [Number(linha.id), { ...linha, diagnosticos_pendentes: 0, comunicacoes_conferir: 0 }]),
  );
  const ultimos = new Map<string, { linha: LinhaAcompanhada; estado: unknown }>();
  for (const evento of [...eventos].sort((a, b) => (paraMs(a.em) ?? 0) - (paraMs(b.em) ?? 0))) {
    const { tipo, status, estado, equipamento_chave } = evento;
    const linha = porId.get(Number(evento.os_id));
    if (!linha) continue;
    if (tipo === 'diagnostico' && equipamento_chave) ultimos.set(`${linha.id}:${equipamento_chave}`, { linha, estado });
    if (tipo === 'comunicacao' && (status === 'envio_iniciado' || status === 'resultado_incerto'))
      linha.comunicacoes_conferir += 1;
  }
  for (const { linha, estado } of ultimos.values()) if (estado !== 'resolvido') linha.diagnosticos_pendentes += 1;
  return [...porId.values()];
}

const GRUPOS = [
  {
    chave: 'entrega',
    titulo: 'Conferir entrega',
    ajuda: 'Visitas encerradas e sem pendência aberta. Confira evidências e aceite na OS.',
  },
  {
    chave: 'valor',
    titulo: 'Revisar valor final',
    ajuda: 'OS encerrada sem valor final positivo. Confira a cobrança ou a gratuidade.',
  },
  { chave: 'receber', titulo: 'A receber', ajuda: 'Saldo da OS com base no valor final e no recebimento registrado.' },
  {
    chave: 'recebidas',
    titulo: 'Recebimento registrado',
    ajuda: 'O recebimento registrado cobre o valor final. Não substitui conciliação bancária.',
  },
  {
    chave: 'diagnostico',
    titulo: 'Revisar diagnóstico',
    ajuda:
      'Último registro do equipamento em aberto, com impedimento, inconclusivo ou aguardando encaminhamento. Não altera o status da OS.',
  },
  {
    chave: 'comunicacao',
    titulo: 'Conferir comunicação',
    ajuda: 'Envio sem resultado definitivo. Confira o histórico antes de iniciar outra tentativa.',
  },
] as const;

type ChaveDoGrupo = (typeof GRUPOS)[number]['chave'];
export type ItemDoFechamento = LinhaAcompanhada & { acao_preparacao?: boolean; saldo?: number };

function cobranca(linha: LinhaAcompanhada): [ChaveDoGrupo, ItemDoFechamento] {
  const final = Number(linha.valor_final);
  if (!Number.isFinite(final) || final <= 0) return ['valor', linha];
  const saldo = Math.max(0, arredondar(final - (Number(linha.valor_recebido) || 0)));
  return [saldo > 0 ? 'receber' : 'recebidas', { ...linha, saldo }];
}

const entregue = (linha: LinhaDoFechamento) =>
  linha.visitas_realizadas > 0 && !linha.visitas_abertas && !linha.pendencias_abertas && !linha.retorno_necessario;

/** What is left to close, charge or follow up. An order may stand in both follow-up groups and in one of the others. */
function fechamento(linhas: readonly LinhaAcompanhada[], comValores: boolean) {
  const grupos = GRUPOS.map((grupo) => ({ ...grupo, itens: [] as ItemDoFechamento[] }));
  const por = (chave: ChaveDoGrupo, item: ItemDoFechamento) =>
    grupos.find((grupo) => grupo.chave === chave)?.itens.push(item);
  for (const linha of linhas) {
    if (linha.status === 'cancelada') continue;
    if (linha.diagnosticos_pendentes > 0) por('diagnostico', { ...linha, acao_preparacao: true });
    if (linha.comunicacoes_conferir > 0) por('comunicacao', { ...linha, acao_preparacao: true });
    if (fechaAtendimento(linha.status)) por(...cobranca(linha));
    else if (entregue(linha)) por('entrega', linha);
  }
  return grupos.filter(({ chave, itens }) =>
    chave === 'diagnostico' || chave === 'comunicacao' ? itens.length > 0 : chave === 'entrega' || comValores,
  );
}

export const OperacaoPainel = { distribuir, aplicarAcompanhamento, fechamento };
