import type { Banco } from '@/core/db/banco';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { ehRegistro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { somaDoTexto } from '@/core/soma';

/** A service may give members back in another order, and an empty record as an empty list. */
function emOrdem(valor: unknown): unknown {
  if (Array.isArray(valor)) return valor.map(emOrdem);
  if (!ehRegistro(valor)) return valor;
  return Object.keys(valor)
    .sort()
    .map((chave) => [chave, emOrdem(valor[chave])]);
}

export type VersaoDoProjeto = Partial<Record<'nome' | 'status' | 'id_cliente' | 'dados', unknown>>;

/** Is the same for a project as it was sent and as the service gives it back. */
export function resumoDaVersao({ nome, status, id_cliente, dados }: VersaoDoProjeto) {
  const desenho = emOrdem(typeof dados === 'string' ? lerJson(dados) : dados);
  return somaDoTexto(JSON.stringify([nome, status, Number(id_cliente ?? 0), desenho]));
}

const chaveDoEnvio = (projeto: number) => `projeto_sem_resposta:${projeto}`;

/** The summary of the version that left this phone last, until the service has answered it. */
export const versaoSemResposta = (bd: Banco, projeto: number) => configGet(bd, chaveDoEnvio(projeto));
export const anotarSemResposta = (bd: Banco, projeto: number, resumo: string | null) =>
  resumo ? configSet(bd, chaveDoEnvio(projeto), resumo) : configApagar(bd, chaveDoEnvio(projeto));

const chaveDaRevisao = (projeto: number) => `projeto_revisao_enviada:${projeto}`;

/** By this an open editor tells the revision of its own push from one that a pull brought. */
export const anotarRevisaoEnviada = (bd: Banco, projeto: number, idDoServico: number, revisao: number) =>
  configSet(bd, chaveDaRevisao(projeto), `${idDoServico}:${revisao}`);

/** The revision that this phone's last push received; `marca` changes with each such push. */
export async function revisaoEnviada(bd: Banco, projeto: number) {
  const marca = await configGet(bd, chaveDaRevisao(projeto));
  return { marca, revisao: Number(marca?.split(':')[1] ?? 0) };
}
