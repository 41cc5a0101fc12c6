import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect } from 'react';
import { create } from 'zustand';
import { lerJson } from '@/core/json';
import { api } from '@/core/session/api';
import { aoEncerrarSessao, epocaAtual } from '@/core/session/sessao';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import { naVez } from '@/core/sync/envio/vez';
import { comoTaxas, TAXAS_PADRAO, type Taxas } from './tabelas';

// The fees in force: the user's own, else those that an administrator published, else the built-in ones.

const DO_USUARIO = '@taxas_cartao_user_v2';
const DO_ADMINISTRADOR = '@taxas_cartao_admin_v2';
/** The user's own tables (an empty list after a reset) for as long as the service lacks them. */
export const TAXAS_A_ENVIAR = '@taxas_cartao_a_enviar';

type Resposta = { ok?: boolean; taxas?: unknown };

/** A copy that cannot be read counts as none. */
const lerCopia = (chave: string) =>
  AsyncStorage.getItem(chave)
    .then((texto) => comoTaxas(lerJson(texto)))
    .catch(() => undefined);

export const syncSaveAdminTaxas = (taxas: readonly unknown[]) =>
  AsyncStorage.setItem(DO_ADMINISTRADOR, JSON.stringify(taxas));

export const lerTaxasDeReferencia = async () => (await lerCopia(DO_ADMINISTRADOR)) ?? TAXAS_PADRAO;

/** The fees in force as this phone keeps them, for work without a screen. */
export const lerTaxas = async () => (await lerCopia(DO_USUARIO)) ?? (await lerTaxasDeReferencia());

/** What the administrators published; the built-in tables while nobody has. */
export async function buscarTaxasPublicadas(): Promise<Taxas> {
  const { data } = await api.get<Resposta>('/taxas-cartao');
  if (!data.ok) throw new Error('O servidor não entregou as taxas.');
  return comoTaxas(data.taxas) ?? TAXAS_PADRAO;
}

/** The tables go together: what the user left alone of `lidas`, those that he was shown, is as another published it. */
export async function publicarTaxas(taxas: Taxas, lidas: Taxas): Promise<void> {
  const atuais = await buscarTaxasPublicadas();
  const novas = taxas.map((maquina, i) => formularioSobreAtual(atuais[i], maquina, lidas[i] ?? {}));
  await api.put('/taxas-cartao', { taxas: novas });
  await syncSaveAdminTaxas(novas);
}

/** Sends what the service still lacks, and tells whether it is up to date now. */
const enviarPendentes = (epoca: number) =>
  naVez('taxas_cartao', async () => {
    const texto = await AsyncStorage.getItem(TAXAS_A_ENVIAR);
    if (epoca !== epocaAtual()) return false;
    if (texto === null) return true;
    await api.put('/taxas-cartao/minhas', { taxas: JSON.parse(texto) });
    if ((await AsyncStorage.getItem(TAXAS_A_ENVIAR)) === texto) await AsyncStorage.removeItem(TAXAS_A_ENVIAR);
    return true;
  }).catch(() => false); // they go before the next reading

/** A part of each push. */
export async function enviarTaxas(): Promise<void> {
  await enviarPendentes(epocaAtual());
}

type Estado = {
  taxas: Taxas;
  isUserCustomized: boolean;
  loaded: boolean;
  /** Rises whenever `taxas` is replaced: what was awaited meanwhile is out of date. */
  version: number;
  fetchIfNeeded: () => Promise<void>;
  saveTaxas: (taxas: Taxas) => Promise<void>;
  resetTaxas: () => Promise<void>;
};

let carregou = false;

export const useTaxasCartaoStore = create<Estado>()((set, get) => {
  const vigorar = (taxas: Taxas, isUserCustomized: boolean) =>
    set(({ version }) => ({ taxas, isUserCustomized, loaded: true, version: version + 1 }));

  return {
    taxas: TAXAS_PADRAO,
    isUserCustomized: false,
    loaded: false,
    version: 0,

    async fetchIfNeeded() {
      if (carregou) return;
      carregou = true;
      const epoca = epocaAtual();
      const inicial = get().version;
      const proprias = await lerCopia(DO_USUARIO);
      const guardadas = proprias ?? (await lerTaxasDeReferencia());
      if (get().version !== inicial) return;
      vigorar(guardadas, proprias !== undefined);

      const { version } = get();
      if (!(await enviarPendentes(epoca))) return;
      // Without signal, what is in force stays.
      const resposta = await api.get<Resposta>('/taxas-cartao/minhas').catch(() => undefined);
      const doServico = resposta?.data.ok && comoTaxas(resposta.data.taxas);
      if (!doServico || get().version !== version) return;
      vigorar(doServico, true);
      await AsyncStorage.setItem(DO_USUARIO, JSON.stringify(doServico)).catch(() => undefined);
    },

    async saveTaxas(taxas) {
      const epoca = epocaAtual();
      vigorar(taxas, true);
      const texto = JSON.stringify(taxas);
      await Promise.all([AsyncStorage.setItem(TAXAS_A_ENVIAR, texto), AsyncStorage.setItem(DO_USUARIO, texto)]);
      await enviarPendentes(epoca);
    },

    async resetTaxas() {
      const epoca = epocaAtual();
      set(({ version }) => ({ version: version + 1 }));
      await Promise.all([AsyncStorage.setItem(TAXAS_A_ENVIAR, '[]'), AsyncStorage.removeItem(DO_USUARIO)]);
      void enviarPendentes(epoca);
      const referencia = await lerTaxasDeReferencia();
      if (epoca === epocaAtual()) vigorar(referencia, false);
    },
  };
});

aoEncerrarSessao(() => {
  carregou = false;
  useTaxasCartaoStore.setState(({ version }) => ({
    taxas: TAXAS_PADRAO,
    isUserCustomized: false,
    loaded: false,
    version: version + 1,
  }));
});

/** The card fees in force. The first screen of a session that asks for them loads them. */
export function useTaxasCartao() {
  const { taxas, saveTaxas, resetTaxas, isUserCustomized, loaded, fetchIfNeeded } = useTaxasCartaoStore();
  useEffect(() => {
    if (!loaded) void fetchIfNeeded();
  }, [loaded, fetchIfNeeded]);
  return { taxas, saveTaxas, resetTaxas, isUserCustomized, loaded };
}
