import AsyncStorage from '@react-native-async-storage/async-storage';
import { isCancel } from 'axios';
import type { Banco } from '@/core/db/banco';
import { lerCompleto } from '@/core/json';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { semResposta } from '@/core/session/recusa';

export type TipoDePendencia = { titulo: string; sub: string; quantidade?: number; modulo: string; etapa: string };

export type RegistroPendente = {
  id: number;
  numero: string;
  status: string;
  cliente: string;
  titulo: string;
  data_label: string;
  data?: string | null;
  valor?: number | null;
  acoes?: { principal?: unknown; label?: string; gerar_os?: boolean };
};

/** What waits for somebody: the kinds with their counts, or one page of a kind's records. */
export type PendenciasResposta = {
  items?: Record<string, TipoDePendencia>;
  meta?: { titulo: string; sub: string; modulo: string };
  registros?: { data: RegistroPendente[]; total: number; last_page?: number };
  atualizado_em?: string;
  /** A stored copy, for want of signal. */
  offline: boolean;
};

export const PREFIXO_DAS_PENDENCIAS = 'dashboard-pendencias:v1:';
const PAGINAS_GUARDADAS = 12;

function contexto() {
  const { user, simulandoEmpresa } = useAppStore.getState();
  return [user?.empresa_id, user?.id, simulandoEmpresa].join(':');
}

/** Every page and every search leaves a copy: the oldest ones go. */
async function guardar(prefixo: string, sufixo: string, resposta: object) {
  await AsyncStorage.setItem(prefixo + sufixo, JSON.stringify(resposta));
  const outras = (await AsyncStorage.getAllKeys()).filter(
    (chave) => chave.startsWith(`${prefixo}/`) && chave !== prefixo + sufixo,
  );
  if (outras.length < PAGINAS_GUARDADAS) return;
  const datadas = await Promise.all(
    outras.map(async (chave) => {
      const copia = await AsyncStorage.getItem(chave);
      return { chave, quando: /"atualizado_em":"([^"]*)"/.exec(copia ?? '')?.[1] ?? '' };
    }),
  );
  datadas.sort((a, b) => b.quando.localeCompare(a.quando));
  await AsyncStorage.multiRemove(datadas.slice(PAGINAS_GUARDADAS - 1).map(({ chave }) => chave));
}

/** The service's answer or, where none comes, this account's last one. */
export async function carregarPendencias(sufixo = ''): Promise<PendenciasResposta> {
  const meu = contexto();
  const prefixo = `${PREFIXO_DAS_PENDENCIAS}${meu}:`;
  try {
    const { data } = await api.get<Omit<PendenciasResposta, 'offline'>>(`/dashboard/pendencias${sufixo}`);
    if (contexto() !== meu) throw new Error('A sessão mudou.');
    await guardar(prefixo, sufixo, data).catch(() => undefined); // the fresh answer serves without its copy
    return { ...data, offline: false };
  } catch (erro) {
    if (contexto() !== meu || isCancel(erro) || !semResposta(erro)) throw erro;
    const copia = await AsyncStorage.getItem(prefixo + sufixo)
      .then((texto) => lerCompleto<PendenciasResposta>(texto))
      .catch(() => null);
    if (!copia) throw erro;
    return { ...copia, offline: true };
  }
}

const TABELAS = ['orcamentos', 'os', 'recibos', 'pedidos_compra', 'garantias'];

/** The phone's id of a record that the service lists; one that has not arrived yet is pulled. */
export async function idLocalDaPendencia(
  bd: Banco,
  tabela: string | undefined,
  idRemoto: unknown,
  puxar: () => Promise<unknown>,
): Promise<number | null> {
  if (
    !tabela ||
    !TABELAS.includes(tabela) ||
    typeof idRemoto !== 'number' ||
    !Number.isInteger(idRemoto) ||
    idRemoto <= 0
  )
    throw new Error('Registro inválido.');
  const colunas = (await bd.getAllAsync<{ name: string }>(`PRAGMA table_info(${tabela})`)).map(({ name }) => name);
  const chave = colunas.includes('server_id') ? 'server_id' : 'id';
  const vivo = colunas.includes('_deleted') ? ' AND COALESCE(_deleted,0)=0' : '';
  const achar = () =>
    bd.getFirstAsync<{ id: number }>(`SELECT id FROM ${tabela} WHERE ${chave}=?${vivo} LIMIT 1`, [idRemoto]);
  return ((await achar()) ?? (await puxar().then(achar)))?.id ?? null;
}

/** Gives the new order's id at the service. */
export async function pedirOs(orcamentoNoServico: number) {
  const { data } = await api.post<{ ok?: boolean; id?: number }>(
    `/orcamentos/${orcamentoNoServico}/gerar-os`,
    undefined,
    { leOk: true },
  );
  if (data.ok !== true || !data.id) throw new Error('O servidor não confirmou a criação da OS.');
  return data.id;
}
