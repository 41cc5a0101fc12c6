import type { Banco } from '@/core/db/banco';
import { api } from '@/core/session/api';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';
import { CONSULTAS_BUSCA, RESULTADOS_POR_TIPO, type TipoBusca } from './tipos';

export type ResultadoBusca = { tipo: TipoBusca; titulo: string; sub: string };

/** What this phone has, a few results of each kind; amounts only for who may see them. */
export async function buscarNoAparelho(bd: Banco, texto: string, comValores: boolean): Promise<ResultadoBusca[]> {
  const padrao = padraoDeBusca(texto);
  const resultados: ResultadoBusca[] = [];
  for (const { tipo, tabela, colunas, ordem, campos, mostrar } of CONSULTAS_BUSCA) {
    const busca = bd.getAllAsync<Parameters<typeof mostrar>[0]>(
      `SELECT ${campos} FROM ${tabela}
       WHERE coalesce(_deleted, 0) = 0 AND (${colunas.map((coluna) => `${coluna} GLOB $padrao`).join(' OR ')})
       ORDER BY ${ordem} LIMIT ${RESULTADOS_POR_TIPO}`,
      { $padrao: padrao },
    );
    // One kind that cannot be read leaves the others.
    for (const linha of await busca.catch(() => [])) {
      const [titulo, sub] = mostrar(comValores ? linha : Object.assign(linha, { valor: null }));
      resultados.push({ tipo, titulo, sub });
    }
  }
  return resultados;
}

/** How the service may call each kind; the first that fits counts. */
const NOMES_NO_SERVICO: [RegExp, TipoBusca][] = [
  [/cliente/, 'cliente'],
  [/or[çc]amento/, 'orcamento'],
  [/^os$|servi[çc]o/, 'os'],
  [/recibo/, 'recibo'],
  [/agenda/, 'agenda'],
  [/projeto/, 'projeto'],
  [/cat[áa]logo/, 'catalogo'],
  [/pedido/, 'pedido'],
  [/feed|rede/, 'feed'],
];

export const tipoDoServidor = (nome: string): TipoBusca | undefined =>
  NOMES_NO_SERVICO.find(([padrao]) => padrao.test(nome.toLowerCase()))?.[1];

type RespostaDaBusca = { resultados?: { tipo?: unknown; titulo?: unknown; sub?: unknown }[] };

/** What the whole company has. */
export async function buscarNoServico(texto: string): Promise<ResultadoBusca[]> {
  const { data } = await api.get<RespostaDaBusca>('/busca', { params: { q: texto } });
  return (data.resultados ?? []).flatMap(({ tipo, titulo, sub }) => {
    const conhecido = tipoDoServidor(String(tipo ?? ''));
    return conhecido && titulo ? { tipo: conhecido, titulo: String(titulo), sub: String(sub ?? '') } : [];
  });
}

/** The phone's results, followed by those that only the service has. */
export function juntarResultados(daqui: ResultadoBusca[], doServico: ResultadoBusca[]): ResultadoBusca[] {
  const chave = ({ tipo, titulo }: ResultadoBusca) => `${tipo}|${titulo}`;
  const vistos = new Set(daqui.map(chave));
  const novos = doServico.filter((resultado) => {
    const novo = !vistos.has(chave(resultado));
    vistos.add(chave(resultado));
    return novo;
  });
  return [...daqui, ...novos];
}
