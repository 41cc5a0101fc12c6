import type { respostasDeAcesso } from '@/core/acesso/permissoes';
import { getDb } from '@/core/db/conexao';
import { configGet, configSet } from '@/core/db/config';
import type { Registro } from '@/core/db/linhas';
import { lerCompleto } from '@/core/json';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { fullSync } from '@/core/sync/sincronizar';
import { gravarConfigLocal, type TabelaDeConfig } from './configuracao';

/** What the service says of this user's operation. Where it is silent, each screen has a rule of its own. */
export type VisaoDaOperacao = {
  suporte?: { promessa_chegada?: boolean; rigor_rota?: boolean; ordem_rota?: boolean };
  pode_alterar?: boolean;
  executor?: { tecnico_id?: number | null; motivo?: string | null };
  visibilidade?: { localizacao_equipe?: boolean };
  rota?: { reagendar?: boolean; aplicar_ordem?: boolean; ajustar_empresa?: boolean };
};

const VALIDADE_MS = 30_000;

const recebidas = new Map<string, { em: number; visao: VisaoDaOperacao }>();
const emCurso = new Map<string, Promise<VisaoDaOperacao | undefined>>();
/** An answer that was asked for in an earlier round is no longer fresh. */
let rodada = 0;

function esquecer() {
  rodada += 1;
  recebidas.clear();
  emCurso.clear();
}
aoEncerrarSessao(esquecer);

function chaveDaConta() {
  const { user } = useAppStore.getState();
  return user && `operacao_acesso:${user.empresa_id}:${user.id}`;
}

async function lerGuardada(chave: string): Promise<VisaoDaOperacao | undefined> {
  try {
    return lerCompleto<VisaoDaOperacao>(await configGet(await getDb(), chave)) ?? undefined;
  } catch {
    return undefined; // an unreadable copy is none
  }
}

async function perguntar(chave: string) {
  const minha = rodada;
  const { data } = await api.get<VisaoDaOperacao & { ok?: boolean }>('/operacao');
  if (data.ok === false) throw new Error('O servidor não informou a operação.');
  const { suporte, pode_alterar, executor, visibilidade, rota } = data;
  const visao = { suporte, pode_alterar, executor, visibilidade, rota };
  const bd = await getDb();
  if (chaveDaConta() === chave) await configSet(bd, chave, JSON.stringify(visao));
  if (minha === rodada) recebidas.set(chave, { em: Date.now(), visao });
  return visao;
}

/** @param fresca False reads only the stored copy, which also serves when the service cannot be asked. */
export async function lerOperacaoAtual(fresca = true): Promise<VisaoDaOperacao | undefined> {
  const chave = chaveDaConta();
  if (!chave) return undefined;
  const recebida = recebidas.get(chave);
  if (fresca && recebida && Date.now() - recebida.em < VALIDADE_MS) return recebida.visao;

  const nome = fresca ? chave : `${chave}:cache`;
  const leitura = emCurso.get(nome) ?? (fresca ? perguntar(chave).catch(() => lerGuardada(chave)) : lerGuardada(chave));
  emCurso.set(nome, leitura);
  const visao = await leitura;
  if (emCurso.get(nome) === leitura) emCurso.delete(nome);
  return chaveDaConta() === chave ? visao : undefined;
}

const ouvintes = new Set<() => void>();

/** Tells of every saved setting; returns the function that unsubscribes. */
export function aoAlterarConfig(ouvinte: () => void) {
  ouvintes.add(ouvinte);
  return () => void ouvintes.delete(ouvinte);
}

/** Saves settings of the operation: every screen that follows them reads them again, and they are sent. */
export async function salvarConfig(tabela: TabelaDeConfig, valores: Registro) {
  if (useAppStore.getState().simulandoEmpresa) throw new Error('Saia da simulação para alterar configurações.');
  await gravarConfigLocal(await getDb(), tabela, valores);
  esquecer();
  for (const ouvinte of [...ouvintes]) ouvinte();
  fullSync().catch(() => undefined); // the change waits for the next one
}

export type Acesso = Pick<
  ReturnType<typeof respostasDeAcesso>,
  'temAcesso' | 'escopoDe' | 'podeVerValores' | 'veDeslocamentoDaEquipe'
>;

/** How much of a day's visits and orders a user sees: who may see only his own orders sees only his own visits. */
export function escoposDoDia({
  escopoDe,
  temAcesso,
  ehProprietario,
}: Pick<Acesso, 'escopoDe' | 'temAcesso'> & { ehProprietario: boolean }) {
  const daAgenda = escopoDe('agenda');
  const escopoOs = escopoDe('os');
  const soAsSuas = !ehProprietario && !temAcesso('os_gerenciar') && escopoOs !== 'all';
  return { podeOs: temAcesso('os'), escopoOs, escopoAgenda: daAgenda === 'all' && soAsSuas ? 'team' : daAgenda };
}

/** The service's word, else what the modules say. */
export const podeReagendar = (acesso: Acesso, rota: VisaoDaOperacao['rota']) =>
  rota?.reagendar ??
  (acesso.veDeslocamentoDaEquipe ||
    acesso.temAcesso('os_gerenciar') ||
    (acesso.temAcesso('agenda') && acesso.escopoDe('agenda') === 'all'));
