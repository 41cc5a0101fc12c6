import { create } from 'zustand';
import { configGet, configSet } from '@/core/db/config';
import { ehRegistro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { criarAdiados } from '@/core/session/adiado';
import { aoEncerrarSessao, epocaAtual } from '@/core/session/sessao';
import { naVez } from '@/core/sync/envio/vez';
import { comecarTrabalho, type Trabalho, trabalhoDaSessao } from '@/core/sync/trabalho';
import {
  type Conteudo,
  type Parcial,
  PROPOSTA_COMERCIAL_DEFAULT,
  sobrepor,
  somarMudancas,
  toApiPayload,
} from './conteudo';

// The company's proposal texts and those of single quotes: in memory, on the phone, and on their way to the service.

const ENDERECO = '/empresa/proposta-comercial-config';
const PREFIXO = 'proposta_comercial_config_';
export const SEM_CONEXAO = 'Sem conexão: a configuração ficou guardada e sobe sozinha quando a internet voltar.';
const NAO_GUARDADA = 'Sem conexão, e o aparelho não conseguiu guardar a configuração. Tente de novo.';

type Entrada = {
  config: Conteudo;
  hasOverride: boolean;
  pendente: boolean;
  /** What was typed since the service last gave or took the texts: only this may replace its own. */
  digitado?: Parcial;
  /** The user has said since then that the company's texts change too, not a quote's own. */
  comoModelo?: boolean;
};

export const usePropostas = create<Record<string, Entrada | undefined>>(() => ({}));
/** How many sends of each key are under way. */
export const useEnviosDeProposta = create<Record<string, number | undefined>>(() => ({}));
const adiados = criarAdiados(800);
aoEncerrarSessao(() => usePropostas.setState({}, true));

/** @param orcamentoId The service's id of a quote; null for the company's texts. */
export function lojaDeProposta(orcamentoId: number | null) {
  const chave = String(orcamentoId ?? 'global');
  const atual = () => usePropostas.getState()[chave];
  const contar = (mais: number) => useEnviosDeProposta.setState((envios) => ({ [chave]: (envios[chave] ?? 0) + mais }));

  /** Tells whether the phone has it; if not, the memory still does, and the service will. */
  function guardar(entrada: Entrada): Promise<boolean> {
    usePropostas.setState({ [chave]: entrada });
    return trabalhoDaSessao()
      .then(({ bd }) => configSet(bd, PREFIXO + chave, JSON.stringify(entrada)))
      .then(
        () => true,
        () => false,
      );
  }

  async function lerDoAparelho() {
    if (atual()) return;
    const epoca = epocaAtual();
    const copia = lerJson(await configGet((await trabalhoDaSessao()).bd, PREFIXO + chave));
    if (atual() || epoca !== epocaAtual() || !ehRegistro(copia) || !ehRegistro(copia.config)) return;
    const entrada: Entrada = {
      config: sobrepor(PROPOSTA_COMERCIAL_DEFAULT, copia.config),
      hasOverride: Boolean(copia.hasOverride),
      pendente: Boolean(copia.pendente),
      digitado: ehRegistro(copia.digitado) ? copia.digitado : undefined,
      comoModelo: copia.comoModelo === true,
    };
    usePropostas.setState({ [chave]: entrada });
  }

  async function buscar({ api }: Trabalho) {
    const params = orcamentoId ? { orcamento_id: orcamentoId } : {};
    const { data } = await api.get<Parcial & { has_override?: unknown }>(ENDERECO, { params });
    const entrada = atual();
    const config = sobrepor(entrada?.config ?? PROPOSTA_COMERCIAL_DEFAULT, data);
    const hasOverride = Boolean(data.has_override);
    if (entrada?.digitado)
      void guardar({
        ...entrada,
        config: sobrepor(config, entrada.digitado),
        hasOverride: !entrada.comoModelo && (hasOverride || entrada.hasOverride),
      });
    else if (!entrada?.pendente) void guardar({ config, hasOverride, pendente: false });
  }

  /** The service takes the texts whole: the changed ones go over its own. */
  async function enviar(trabalho: Trabalho) {
    if (atual()?.digitado) await buscar(trabalho);
    const entrada = atual();
    if (!entrada?.pendente) return;
    contar(1);
    await trabalho.api
      .put(ENDERECO, toApiPayload(entrada.config, orcamentoId, !entrada.hasOverride))
      .finally(() => contar(-1));
    const { config, hasOverride } = entrada;
    if (atual() === entrada) void guardar({ config, hasOverride, pendente: false });
  }

  function emSuaVez(tarefa: (trabalho: Trabalho) => Promise<void>) {
    const epoca = epocaAtual();
    return naVez(PREFIXO + chave, async () => tarefa(await trabalhoDaSessao(epoca)));
  }
  const enviarPendente = () => emSuaVez(enviar);

  function mudar(mudanca: Parcial, comoModelo?: boolean) {
    const antes = atual();
    const guardada = guardar({
      config: sobrepor(antes?.config ?? PROPOSTA_COMERCIAL_DEFAULT, mudanca),
      hasOverride: orcamentoId !== null && !(comoModelo ?? !antes?.hasOverride),
      pendente: true,
      digitado: somarMudancas(antes?.digitado ?? {}, mudanca),
      comoModelo: comoModelo ?? antes?.comoModelo,
    });
    adiados.adiar(chave, enviarPendente);
    return guardada;
  }

  return {
    chave,
    lerDoAparelho,
    enviarPendente,
    renovar: () => emSuaVez((trabalho) => enviar(trabalho).then(() => buscar(trabalho))),
    update: (mudanca: Parcial) => void mudar(mudanca),
    setSalvarComoModelo: (comoModelo: boolean) => void mudar({}, comoModelo),
    async save() {
      const guardada = mudar({});
      adiados.cancelar(chave);
      await enviarPendente().catch(async () => {
        throw new Error((await guardada) ? SEM_CONEXAO : NAO_GUARDADA);
      });
    },
  };
}

/** Sends the texts that were left on this phone for lack of signal. */
export async function enviarPropostasPendentes() {
  const trabalho = await comecarTrabalho();
  const pendentes = await trabalho?.bd.getAllAsync<{ chave: string }>(
    `SELECT chave FROM app_config WHERE chave GLOB ? AND instr(valor, '"pendente":true')`,
    [`${PREFIXO}*`],
  );
  for (const { chave } of pendentes ?? []) {
    const loja = lojaDeProposta(Number(chave.slice(PREFIXO.length)) || null);
    await loja.lerDoAparelho();
    await loja.enviarPendente().catch(() => undefined); // it stays marked
  }
}
