/** What a cover without a photo shows. The first colour stands for its palette. */
export const CAPAS = [
  { id: 'ciano', nome: 'Ciano', cores: ['#0891b2', '#0e7490', '#164e63'] },
  { id: 'azul', nome: 'Azul', cores: ['#2563eb', '#1d4ed8', '#1e3a8a'] },
  { id: 'verde', nome: 'Verde', cores: ['#059669', '#047857', '#064e3b'] },
  { id: 'laranja', nome: 'Laranja', cores: ['#f97316', '#ea580c', '#9a3412'] },
  { id: 'roxo', nome: 'Roxo', cores: ['#7c3aed', '#6d28d9', '#4c1d95'] },
  { id: 'grafite', nome: 'Grafite', cores: ['#475569', '#334155', '#0f172a'] },
] as const;

export const coresDaCapa = (id: string | null | undefined) => (CAPAS.find((capa) => capa.id === id) ?? CAPAS[0]).cores;
