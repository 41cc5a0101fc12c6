import { create } from 'zustand';
import { API_URL, SERVER_URL } from '@/core/session/api';
import { umaVez } from '@/core/umaVez';
import { buildInstalado } from '@/platform/instalador';

export type Oferta = {
  versao: string;
  build: number;
  /** Size of the package; 0 when the service does not tell it. */
  bytes: number;
  url: string;
  /** What is new in each version since this phone's. */
  versoes: { build: number; versao: string; itens: string[] }[];
};

const INTERVALO_MS = 10_800_000;
const LIMITE_MS = 8000;

/** The newer app that the service offers, or null. */
export const useAtualizacaoApp = create<Oferta | null>(() => null);

let respondidaEm = 0;

type Resposta = {
  disponivel?: boolean;
  versao?: unknown;
  build?: unknown;
  bytes?: unknown;
  url?: unknown;
  versoes?: { build?: unknown; versao?: unknown; itens?: unknown[] }[];
};

const texto = (valor: unknown) => String(valor ?? '');
const numero = (valor: unknown) => Number(valor) || 0;

/** A package comes over an encrypted connection, or from the service itself. */
function enderecoConfiavel(endereco: string): boolean {
  try {
    const { protocol, origin } = new URL(endereco);
    return protocol === 'https:' || origin === new URL(SERVER_URL).origin;
  } catch {
    return false;
  }
}

function lerOferta({ disponivel, versao, build, bytes, url, versoes }: Resposta): Oferta | null {
  if (disponivel !== true || typeof url !== 'string' || !enderecoConfiavel(url)) return null;
  return {
    versao: texto(versao),
    build: numero(build),
    bytes: numero(bytes),
    url,
    versoes: (versoes ?? []).map((uma) => ({
      build: numero(uma.build),
      versao: texto(uma.versao),
      itens: (uma.itens ?? []).map(texto),
    })),
  };
}

/** Asks the service for a newer app, at most every three hours once it has answered. Never fails. */
export const verificarAtualizacao = umaVez(async () => {
  const build = buildInstalado();
  if (build <= 0 || Date.now() - respondidaEm < INTERVALO_MS) return;
  const aborto = new AbortController();
  const relogio = setTimeout(() => aborto.abort(), LIMITE_MS);
  try {
    const resposta = await fetch(`${API_URL}/atualizacao?build=${build}`, { signal: aborto.signal });
    if (!resposta.ok) return;
    const nova = lerOferta(await resposta.json());
    respondidaEm = Date.now();
    if (JSON.stringify(nova) !== JSON.stringify(useAtualizacaoApp.getState())) useAtualizacaoApp.setState(nova, true);
  } catch {
  } finally {
    clearTimeout(relogio);
  }
});
