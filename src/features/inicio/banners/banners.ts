import AsyncStorage from '@react-native-async-storage/async-storage';
import { registros } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { api } from '@/core/session/api';

export type Banner = {
  id: number;
  titulo: string;
  imagem_url: string;
  destino_tipo: string;
  destino_valor: string | null;
};

const CHAVE = '@banners_app_v1';

const comoLista = (valor: unknown) => registros(valor) as Banner[];

export const bannersEmCache = () =>
  AsyncStorage.getItem(CHAVE)
    .then((texto) => comoLista(lerJson(texto)))
    .catch((): Banner[] => []);

/** The banners that the platform shows now; null when it cannot be asked. */
export async function carregarBanners(): Promise<Banner[] | null> {
  const resposta = await api.get<{ banners?: unknown } | null>('/banners').catch(() => null);
  if (!resposta) return null;
  const banners = comoLista(resposta.data?.banners);
  AsyncStorage.setItem(CHAVE, JSON.stringify(banners)).catch(() => undefined); // only the next start misses them
  return banners;
}
