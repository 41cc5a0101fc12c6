import type { Banco } from '@/core/db/banco';
import type { Registro } from '@/core/db/linhas';
import type { Entrada } from './envio/payload';
import type { Trabalho } from './trabalho';

/** Service ids to ids on this device. */
export type MapaIds = ReadonlyMap<number, number>;

/** The photos as they were before the pull's request left: one that changed since is left alone. */
export type ContextoFotos = ReadonlyMap<number, { revision: number; pendente: boolean }>;

/** Sends one queued change. `repetida`: it left before, and may have arrived. */
export type EnvioDeAlteracao = (
  trabalho: Trabalho,
  entrada: Entrada,
  dados: Registro,
  repetida: boolean,
) => Promise<unknown>;

/** A part of each push. True where open screens should read their records again; a failure ends the push. */
export type Envio = (trabalho: Trabalho) => Promise<unknown>;

/** What features send by ways of their own, beside the batches of queued changes. */
export type Envios = {
  /** By kind, the changes that never travel in a batch. Each goes alone, before all else. */
  alteracoes: Readonly<Record<string, EnvioDeAlteracao>>;
  antesDosLotes: readonly Envio[];
  entreOsLotes: readonly Envio[];
  depoisDosLotes: readonly Envio[];
};

/**
 * What synchronising asks of the layers above it. Failures of the `…Pull` hooks, `vincularVisitaLocalDosTrechos`,
 * `gravarPdfLayoutDoSync` and `syncSaveAdminTaxas` end the pull, and the next one asks for the same window again;
 * failures of the others are ignored.
 */
export interface Ganchos {
  /** Asked anew for each push. */
  envios(): Envios;

  capturarContextoFotosPull(bd: Banco): Promise<ContextoFotos>;
  /** Returns the local files that no photo uses any more. */
  aplicarFotosOsPull(
    bd: Banco,
    fotos: unknown,
    osCompletas: unknown,
    mapaOs: MapaIds,
    resolverEndereco: (caminho: string) => string | null,
    contexto: ContextoFotos,
  ): Promise<readonly string[]>;
  limparCopiaFoto(endereco: string): Promise<void>;
  prepararFotosOsOffline(): Promise<void>;

  aplicarAtendimentoPull(bd: Banco, resposta: Registro, mapaOs: MapaIds): Promise<void>;
  /** Each time record's `visita_id` becomes the local id of that visit. */
  vincularVisitaLocalDosTrechos(bd: Banco, apontamentos: unknown): Promise<void>;
  aplicarOrdemPull(bd: Banco, ordem: readonly unknown[]): Promise<void>;
  aplicarRotaConfigPull(bd: Banco, config: Registro): Promise<void>;
  rearmarDeslocamentoAtivo(): Promise<unknown>;

  syncSaveAdminTaxas(taxas: readonly unknown[]): Promise<void>;
  /** Copies an image of the service to a file of this device. */
  cacheImagemLocalDetalhe(
    endereco: string | null,
    nome: string,
  ): Promise<{ uri: string | null; indisponivel: boolean }>;

  gravarPdfLayoutDoSync(bd: Banco, secao: unknown): Promise<void>;

  cancelarNotif(id: string): Promise<void>;
  reprogramarLembretesVisitas(): Promise<void>;
  reprogramarLembretesDaAgenda(): Promise<void>;
  sanearAprovacoesLocais(): Promise<void>;
  /**
   * After everything was stored: changes of several people to one quote may have left it a wrong total. The answer is not
   * `emDia` where the service has confirmed something of this phone since.
   */
  corrigirSomas(bd: Banco, emDia: boolean): Promise<void>;
}

const nada = async () => {};

/** Lets the core run by itself, as in its tests. */
const SEM_EFEITO: Ganchos = {
  envios: () => ({ alteracoes: {}, antesDosLotes: [], entreOsLotes: [], depoisDosLotes: [] }),
  capturarContextoFotosPull: async () => new Map(),
  aplicarFotosOsPull: async () => [],
  limparCopiaFoto: nada,
  prepararFotosOsOffline: nada,
  aplicarAtendimentoPull: nada,
  vincularVisitaLocalDosTrechos: nada,
  aplicarOrdemPull: nada,
  aplicarRotaConfigPull: nada,
  rearmarDeslocamentoAtivo: nada,
  syncSaveAdminTaxas: nada,
  cacheImagemLocalDetalhe: async () => ({ uri: null, indisponivel: false }),
  gravarPdfLayoutDoSync: nada,
  cancelarNotif: nada,
  reprogramarLembretesVisitas: nada,
  reprogramarLembretesDaAgenda: nada,
  sanearAprovacoesLocais: nada,
  corrigirSomas: nada,
};

export const ganchos = { ...SEM_EFEITO };

export const ganchosEmFalta = () =>
  (Object.keys(ganchos) as (keyof Ganchos)[]).filter((nome) => ganchos[nome] === SEM_EFEITO[nome]);

/** Each feature fills its own when the app starts. */
export function preencherGanchos(novos: Partial<Ganchos>): void {
  Object.assign(ganchos, novos);
}
