import type { Banco } from '@/core/db/banco';
import { lerMinutos } from '@/core/horas';
import { doisDigitos } from '@/core/numeros';
import { deFolga, dias, type Folga, lerTecnicos, nosDias, tentarLer } from '@/negocio/agenda/ocupacao';
import { auxiliaresDaVisita } from '@/negocio/visitas/visita';
import { nomesJuntos, primeiroNome } from '@/ui/textos/nomes';

// Teams as the phone holds them, and when their people are busy, in minutes of the day.

export const CORES_EQUIPE = [
  { cor: '#0891b2', nome: 'Azul-petróleo' },
  { cor: '#16a34a', nome: 'Verde' },
  { cor: '#c2410c', nome: 'Laranja' },
  { cor: '#2563eb', nome: 'Azul' },
  { cor: '#be185d', nome: 'Pink' },
  { cor: '#0369a1', nome: 'Azul-escuro' },
] as const;

/** A time that does not fit; somebody who works alone. */
export const LARANJA = '#c2410c';

export const MOTIVOS_TROCA = [
  { k: 'faltou', rot: 'Faltou' },
  { k: 'ferias', rot: 'Férias' },
  { k: 'outro_servico', rot: 'Em outro serviço' },
  { k: 'outro', rot: 'Outro motivo' },
] as const;

export type Pessoa = { id: number; nome: string; equipe_id: number | null };
/** The leader is the first of `membros`. */
export type Equipe = { id: number; nome: string; cor: string; responsavel_id: number | null; membros: Pessoa[] };

export async function carregarEquipes(bd: Banco): Promise<Equipe[]> {
  const equipes = await tentarLer<Omit<Equipe, 'membros'>>(
    bd,
    "SELECT id, coalesce(nome, '') AS nome, cor, responsavel_id FROM equipes ORDER BY nome",
  );
  const pessoas = await lerTecnicos(bd);
  return equipes.map((equipe) => {
    const lidera = ({ id }: Pessoa) => Number(id === equipe.responsavel_id);
    return {
      ...equipe,
      cor: equipe.cor || CORES_EQUIPE[0].cor,
      responsavel_id: equipe.responsavel_id || null,
      membros: pessoas
        .filter(({ equipe_id }) => equipe_id === equipe.id)
        .sort((um, outro) => lidera(outro) - lidera(um)),
    };
  });
}

export type Bloco = { ini: number; fim: number };
/** By technician: one block for each visit that he takes part in. */
export type Ocupacao = Readonly<Record<number, readonly Bloco[] | undefined>>;

/** The day that the ruler shows, and that an all-day visit takes. */
export const DIA_DA_REGUA: Bloco = { ini: 420, fim: 1140 };

/** "7h", "7h30". */
export const hh = (minutos: number) => `${Math.floor(minutos / 60)}h${minutos % 60 ? doisDigitos(minutos % 60) : ''}`;

export type QuemEstaNaVisita = { tecnico_id?: number | null; auxiliares_json?: string | null };

/** The lead, then those who go along. */
export const pessoasDaVisita = (visita: QuemEstaNaVisita) => [
  ...new Set([Number(visita.tecnico_id), ...auxiliaresDaVisita(visita)].filter(Boolean)),
];

type Visita = QuemEstaNaVisita &
  Record<'janela_inicio' | 'janela_fim', string | null> &
  Record<'duracao_prevista_min' | 'dia_inteiro', number | null>;

function blocoDe(visita: Visita): Bloco | undefined {
  if (visita.dia_inteiro) return DIA_DA_REGUA;
  const ini = lerMinutos(visita.janela_inicio);
  if (ini === undefined) return undefined;
  return { ini, fim: Math.max(ini + 15, lerMinutos(visita.janela_fim) ?? ini + (visita.duracao_prevista_min || 60)) };
}

export async function ocupacaoDoDia(bd: Banco, data: string): Promise<Ocupacao> {
  const visitas = await tentarLer<Visita>(
    bd,
    `SELECT tecnico_id, auxiliares_json, janela_inicio, janela_fim, duracao_prevista_min, dia_inteiro FROM agenda_visitas
     WHERE ${nosDias('data')} AND coalesce(_deleted, 0) = 0 AND coalesce(status, '') NOT LIKE 'cancel%'`,
    dias(data),
  );
  const ocupacao: Record<number, Bloco[] | undefined> = {};
  for (const visita of visitas) {
    const bloco = blocoDe(visita);
    if (bloco) for (const id of pessoasDaVisita(visita)) ocupacao[id] = [...(ocupacao[id] ?? []), bloco];
  }
  return ocupacao;
}

/** When any of these people is busy: blocks in order of time, which neither overlap nor touch. */
export function juntar(ids: readonly number[], ocupacao: Ocupacao): Bloco[] {
  const blocos: Bloco[] = [];
  for (const { ini, fim } of ids.flatMap((id) => ocupacao[id] ?? []).sort((um, outro) => um.ini - outro.ini)) {
    const ultimo = blocos.at(-1);
    if (ultimo && ini <= ultimo.fim) ultimo.fim = Math.max(ultimo.fim, fim);
    else blocos.push({ ini, fim });
  }
  return blocos;
}

export const blocosDaEquipe = ({ membros }: Equipe, ocupacao: Ocupacao) =>
  juntar(
    membros.map(({ id }) => id),
    ocupacao,
  );

export function cabeNaJanela(blocos: readonly Bloco[], pedido: Bloco) {
  const noCaminho = blocos.filter(({ ini, fim }) => ini < pedido.fim && fim > pedido.ini).at(-1);
  if (noCaminho) return { cabe: false, texto: `Ocupada até as ${hh(noCaminho.fim)}.` };
  const de = Math.max(DIA_DA_REGUA.ini, ...blocos.map(({ fim }) => fim).filter((fim) => fim <= pedido.ini));
  const ate = Math.min(DIA_DA_REGUA.fim, ...blocos.map(({ ini }) => ini).filter((ini) => ini >= pedido.fim));
  return { cabe: true, texto: `Cabe: livre das ${hh(Math.min(de, pedido.ini))} às ${hh(Math.max(ate, pedido.fim))}.` };
}

export function resumoHoje(blocos: readonly Bloco[]): string {
  const ultimo = blocos.at(-1);
  if (!ultimo) return 'Hoje: livre o dia todo.';
  const unica = ultimo.fim - ultimo.ini >= 240 ? '1 visita longa' : '1 visita';
  const visitas = blocos.length > 1 ? `${blocos.length} visitas` : unica;
  return `Hoje: ${visitas}, ${ultimo.fim >= DIA_DA_REGUA.fim ? 'dia cheio' : `livre a partir das ${hh(ultimo.fim)}`}.`;
}

export const nomesDaEquipe = ({ membros }: Pick<Equipe, 'membros'>) =>
  nomesJuntos(membros.map(({ nome }) => primeiroNome(nome)));

/** Who of a team is off on a day; nothing while everybody works. */
export function textoDasFolgas({ membros }: Equipe, folgas: readonly Folga[]) {
  const ausentes = membros.filter(({ id }) => deFolga(folgas, id));
  return ausentes.length > 0 ? `De folga: ${nomesDaEquipe({ membros: ausentes })}.` : undefined;
}
