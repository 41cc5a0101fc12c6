import type { Equipamento, Projeto } from '@/engenharia/motores/projeto';

export interface PontoQuadro {
  e: Equipamento;
  andar: number;
}

/** The drawn boards, floor by floor, metering boards included. */
export const quadros = (st: Pick<Projeto, 'andares'>): PontoQuadro[] =>
  st.andares.flatMap((piso, andar) =>
    (piso.equipamentos ?? []).filter((e) => e.tipo === 'quadro').map((e) => ({ e, andar })),
  );

/** Plan distance in metres; the drawing counts in centimetres. */
export const distancia = (a: Equipamento, b: Equipamento) =>
  Math.hypot((a.x ?? 0) - (b.x ?? 0), (a.y ?? 0) - (b.y ?? 0)) / 100;

/** Climbing to another floor, m. */
export const SUBIDA = 3;

/** Length of a run that nobody drew: the plan distance with detours, plus the drops at both ends. */
export const comprimentoEstimado = (metros: number) => metros * 1.3 + 3;

export interface Trecho {
  a: string;
  b: string;
  /** m */
  L: number;
}

/** Metres along the conduits from a board to the farthest end; nothing when no stretch touches the board. */
export function caminhoMaisLongo(trechos: readonly Trecho[], inicio: string): number | null {
  const vizinhos = new Map<string, { id: string; L: number }[]>();
  const ligar = (de: string, id: string, L: number) => {
    const lista = vizinhos.get(de);
    if (lista) lista.push({ id, L });
    else vizinhos.set(de, [{ id, L }]);
  };
  for (const { a, b, L } of trechos) {
    ligar(a, b, L);
    ligar(b, a, L);
  }
  if (!vizinhos.has(inicio)) return null;
  const metros = new Map([[inicio, 0]]);
  const fila = [inicio];
  for (const id of fila) {
    const ate = metros.get(id) ?? 0;
    for (const vizinho of vizinhos.get(id) ?? []) {
      const novo = ate + vizinho.L;
      if (novo >= (metros.get(vizinho.id) ?? Number.POSITIVE_INFINITY)) continue;
      metros.set(vizinho.id, novo);
      fila.push(vizinho.id);
    }
  }
  return Math.max(...metros.values());
}
