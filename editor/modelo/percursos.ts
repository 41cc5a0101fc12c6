/** The courses of cables and conduits. */
import type { Andar, Percurso, Ponto } from '@/engenharia/desenho';
import { comprimentoDe } from './plano';

/** The course as it runs now: an anchored end is where its equipment is. */
export function pontosDoPercurso(andar: Andar, { pontos, ancA, ancB }: Percurso): Ponto[] {
  return pontos.map((p, i) => {
    const ancora = i === 0 ? ancA : i === pontos.length - 1 ? ancB : null;
    const { x, y } = (ancora && andar.equipamentos.find(({ uid }) => uid === ancora)) || p;
    return { x, y };
  });
}

/** Metres: the course on the plan, and what the plan does not show. */
export const metrosDoPercurso = (andar: Andar, percurso: Percurso) =>
  comprimentoDe(pontosDoPercurso(andar, percurso)) / 100 + Math.max(0, percurso.extra ?? 0);

/** Leaves the ends that are anchored to these equipments lying where they are. */
export function soltarPercursos(andar: Andar, percursos: Percurso[], solta: (uid: string) => boolean) {
  for (const percurso of percursos) {
    const ancoras = (['ancA', 'ancB'] as const).filter((ancora) => percurso[ancora] && solta(percurso[ancora]));
    if (ancoras.length === 0) continue;
    percurso.pontos = pontosDoPercurso(andar, percurso).map((p, i) => ({ ...percurso.pontos[i], ...p }));
    for (const ancora of ancoras) percurso[ancora] = null;
  }
}

interface TipoDeCabo {
  /** follows the word "Cabo" */
  nome: string;
  curto: string;
  cor: string;
  dash?: number[];
  /** the longest run that works, m */
  limite?: number;
}

export const CABOS: Record<string, TipoDeCabo> = {
  utp: { nome: 'de rede UTP Cat5e', curto: 'Cat5e', cor: '#2563eb', limite: 100 },
  cat6: { nome: 'de rede UTP Cat6', curto: 'Cat6', cor: '#7c3aed', limite: 100 },
  coaxial: { nome: 'coaxial', curto: 'Coaxial', cor: '#ea580c', limite: 300 },
  fibra: { nome: 'de fibra óptica', curto: 'Fibra', cor: '#ca8a04', dash: [10, 4] },
  alarme: { nome: 'de alarme 4 vias', curto: 'Alarme', cor: '#16a34a', dash: [3, 4] },
  energia: { nome: 'de alimentação', curto: 'Energia', cor: '#dc2626', dash: [10, 4, 2, 4] },
};

export function tipoDeCabo(tipo: string | undefined): TipoDeCabo {
  const conhecido = tipo !== undefined && Object.hasOwn(CABOS, tipo) ? CABOS[tipo] : undefined;
  return conhecido ?? { nome: String(tipo ?? 'sem tipo'), curto: String(tipo ?? 'Cabo'), cor: '#475569' };
}
