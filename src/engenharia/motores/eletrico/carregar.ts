import { soma } from '@/engenharia/motores/numeros';
import type { LinhaDemanda, Perfil } from '@/engenharia/motores/perfis/perfil';
import type { Projeto } from '@/engenharia/motores/projeto';
import { buscar } from '@/engenharia/motores/tabelas';
import type { Config } from './config';
import { CAT_DEMANDA, CATEGORIAS, demandaCat } from './demanda';
import { dimensionarLinha } from './linha';
import type { QuadroCarregado } from './resultado';
import { type Circuito, emOrdem, type Fiacao, type QuadroDesenhado } from './reunir';

/** Demand lines without a distributor: one per category of the board. */
function demandaInterna(circuitos: readonly Circuito[], CE: Config): LinhaDemanda[] {
  return CATEGORIAS.flatMap((cat) => {
    const partes = circuitos.flatMap((c) => c.cats[cat] ?? []);
    if (partes.length === 0) return [];
    const P = soma(partes, (p) => p.P);
    const VA = soma(partes, (p) => p.S);
    const n = cat === 'ilum' ? 0 : soma(partes, (p) => p.n);
    const D = demandaCat(cat, P, n, CE);
    const fp = VA > 0 ? P / VA : 1;
    return { cat, nome: CAT_DEMANDA[cat], P, n, fd: P > 0 ? D / P : 1, D, fp, S: D / fp, fonte: 'Critério interno' };
  });
}

const potencias = (contagens: readonly Record<string, number>[]) =>
  [...new Set(contagens.flatMap((c) => Object.keys(c).map(Number)))].sort((a, b) => a - b);

/** A board with its circuits sized and its own demand. */
export function carregarQuadro(
  quadro: QuadroDesenhado,
  st: Projeto,
  fiacao: ReadonlyMap<string, Fiacao>,
  CE: Config,
  perfil: Perfil | null,
): QuadroCarregado {
  const { circuitos: porId, ...desenhado } = quadro;
  const circuitos = emOrdem(porId.values());
  const linhas = circuitos.map((c) =>
    dimensionarLinha(c, quadro, buscar(st.circuitos, c.id) ?? {}, fiacao.get(c.id), CE),
  );
  const doPerfil = perfil?.demanda(quadro.grupos, { uso: CE.uso });
  const demCats = doPerfil?.linhas ?? demandaInterna(circuitos, CE);
  return {
    ...desenhado,
    linhas,
    demCats,
    total: soma(linhas, (l) => l.P),
    demandaPropria: soma(demCats, (d) => d.D),
    demandaPropriaS: soma(demCats, (d) => d.S),
    avisosDemanda: doPerfil?.avisos ?? [],
    colsLuz: potencias(circuitos.map((c) => c.luz)),
    colsTom: potencias(circuitos.map((c) => c.tom)),
  };
}
