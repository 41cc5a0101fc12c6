import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { api, SERVER_URL } from '@/core/session/api';
import type { Ponto } from '@/platform/mapa.tipos';
import { soDigitos } from '@/ui/textos/mascaras';

/** A service that answers /ws/<postal code>/json/; without one, the company's is asked, in its own way. */
const SERVICO_DE_CEP = process.env.EXPO_PUBLIC_CEP_URL;

/** Public look-ups carry no token. What is no JSON counts as no answer. */
const lerPublico = async (endereco: string, signal?: AbortSignal) => (await fetch(endereco, { signal })).json();

export type EnderecoDoCep = { logradouro?: string; bairro?: string; localidade?: string; uf?: string };

async function cepDaEmpresa(digitos: string, signal?: AbortSignal): Promise<EnderecoDoCep | null> {
  const { ok, data }: { ok?: boolean; data?: { rua?: string; bairro?: string; cidade?: string; uf?: string } } =
    await lerPublico(`${SERVER_URL}/api/cep/${digitos}`, signal);
  if (ok === undefined) throw new Error('O serviço não respondeu à consulta.');
  return ok && data ? { logradouro: data.rua, bairro: data.bairro, localidade: data.cidade, uf: data.uf } : null;
}

/** The address of a postal code of 8 digits, or null when there is no such code. */
export async function consultarCep(digitos: string, signal?: AbortSignal): Promise<EnderecoDoCep | null> {
  if (!SERVICO_DE_CEP) return cepDaEmpresa(digitos, signal);
  const resposta: EnderecoDoCep & { erro?: unknown } = await lerPublico(
    `${SERVICO_DE_CEP}/ws/${digitos}/json/`,
    signal,
  );
  return resposta.erro ? null : resposta;
}

type EmpresaDoCnpj = { razao_social?: string; nome_fantasia?: string; cidade?: string };

type Achado<T> = T | { erro: string };

/** A look-up with its state. A cancelled one gives nothing and leaves no message. */
function useBuscaDeNumero<T extends object>(
  tamanho: number,
  consultar: (digitos: string, signal?: AbortSignal) => Promise<Achado<T>>,
  semResposta: string,
) {
  const [estado, setEstado] = useState({ loading: false, erro: '' });
  const buscar = useCallback(
    async (numero: string, signal?: AbortSignal): Promise<T | undefined> => {
      const digitos = soDigitos(numero);
      if (digitos.length !== tamanho) return undefined;
      setEstado({ loading: true, erro: '' });
      const achado = await consultar(digitos, signal).catch(() => ({ erro: semResposta }));
      const erro = 'erro' in achado && !signal?.aborted ? achado.erro : '';
      setEstado({ loading: false, erro });
      return 'erro' in achado || signal?.aborted ? undefined : achado;
    },
    [tamanho, consultar, semResposta],
  );
  return { buscar, ...estado };
}

const ESPERA_MS = 600;

/**
 * Looks a number up once it is complete and has rested. Another number cancels the look-up: its answer would be about
 * the old one.
 */
export function useAoCompletar(numero: string, tamanho: number, consultar: (sinal: AbortSignal) => unknown) {
  const digitos = soDigitos(numero);
  const atual = useRef(consultar);
  useLayoutEffect(() => {
    atual.current = consultar;
  });
  useEffect(() => {
    if (digitos.length !== tamanho) return;
    const cancelar = new AbortController();
    const espera = setTimeout(() => atual.current(cancelar.signal), ESPERA_MS);
    return () => {
      clearTimeout(espera);
      cancelar.abort();
    };
  }, [digitos, tamanho]);
}

const cepOuErro = async (digitos: string, signal?: AbortSignal): Promise<Achado<EnderecoDoCep>> =>
  (await consultarCep(digitos, signal)) ?? { erro: 'CEP não encontrado.' };

/** The address of a postal code. */
export const useCep = () => useBuscaDeNumero(8, cepOuErro, 'Erro ao buscar CEP. Verifique sua conexão.');

async function cnpjOuErro(digitos: string, signal?: AbortSignal): Promise<Achado<EmpresaDoCnpj>> {
  const resposta: { ok?: boolean; data?: EmpresaDoCnpj; message?: string } = await lerPublico(
    `${SERVER_URL}/api/cnpj/${digitos}`,
    signal,
  );
  return (resposta.ok && resposta.data) || { erro: resposta.message || 'CNPJ não encontrado.' };
}

/** What the company registry knows of a CNPJ. */
export const useCnpj = () => useBuscaDeNumero(14, cnpjOuErro, 'Sem conexão. Preencha os dados manualmente.');

/** What the service finds at a point; any part of it may be missing. */
export type EnderecoDoMapa = Ponto & {
  logradouro?: string;
  numero?: string;
  bairro?: string;
  cidade?: string;
  estado?: string;
  cep?: string;
};

export async function geocodeReverso({ latitude, longitude }: Ponto): Promise<Partial<EnderecoDoMapa> | undefined> {
  const consulta = { params: { lat: latitude, lng: longitude } };
  const { data } = await api.get<{ ok?: boolean; endereco?: Partial<EnderecoDoMapa> }>('/geo/reverso', consulta);
  return data.ok ? data.endereco : undefined;
}
