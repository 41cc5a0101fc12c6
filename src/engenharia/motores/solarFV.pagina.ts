import type { SolarFV as Modulo } from './solarFV';

type Solar = Pick<typeof Modulo, 'ativo' | 'calcular'>;
const pagina = globalThis as unknown as { SolarFV?: Solar };

/** In a web page the photovoltaic engine is a script that may load later than the electrical one, or not at all. */
export const SolarFV: Solar = {
  ativo: (st) => pagina.SolarFV?.ativo(st) ?? false,
  calcular: (st, el) => pagina.SolarFV?.calcular(st, el) ?? { ativo: false },
};
