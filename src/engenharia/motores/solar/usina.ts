import { numero, vazio } from '@/engenharia/motores/numeros';
import type {
  AjustesSolar,
  Equipamento,
  ModeloInversor,
  ModeloModulo,
  Projeto,
  StringSolar,
} from '@/engenharia/motores/projeto';

export interface InversorDesenhado {
  e: Equipamento;
  uid: string;
  andar: number;
  modelo: ModeloInversor | undefined;
  micro: boolean;
}

/** The visible modules and inverters of a project, with their models and strings. */
export interface Usina {
  ajustes: AjustesSolar;
  placas: Equipamento[];
  inversores: InversorDesenhado[];
  modelos: Record<string, ModeloModulo>;
  strings: Record<string, StringSolar>;
  tMin: number | null;
  tMax: number | null;
}

/** An empty record without inherited names. Whole-number ids come first in it, ascending, then the others as added. */
export const registro = <T>(): Record<string, T> => Object.create(null);

/** Of two entries with the same id the later one counts. */
function indexar<T extends { id?: string | number }>(lista: readonly T[] | null | undefined): Record<string, T> {
  const porId = registro<T>();
  for (const item of lista ?? []) if (!vazio(item.id)) porId[item.id] = item;
  return porId;
}

const ehPlaca = (e: Equipamento) => e.tipo === 'placa_solar' && !e.oculto;
const ehInversor = (e: Equipamento) => (e.tipo === 'inversor' || e.tipo === 'microinversor') && !e.oculto;

export const ativo = (st: Projeto): boolean =>
  st.andares.some((andar) => (andar.equipamentos ?? []).some((e) => ehPlaca(e) || ehInversor(e)));

export function lerUsina(st: Projeto): Usina {
  const ajustes = st.solar ?? {};
  const modelosInversor = indexar(ajustes.inversores);
  return {
    ajustes,
    placas: st.andares.flatMap((andar) => (andar.equipamentos ?? []).filter(ehPlaca)),
    inversores: st.andares.flatMap((piso, andar) =>
      (piso.equipamentos ?? []).filter(ehInversor).map((e) => {
        const modelo = modelosInversor[e.inversorId ?? ''];
        const micro = modelo?.tipo === 'micro' || e.tipo === 'microinversor';
        return { e, uid: e.uid ?? '', andar, modelo, micro };
      }),
    ),
    modelos: indexar(ajustes.modulos),
    strings: indexar(ajustes.strings),
    tMin: numero(ajustes.tMin),
    tMax: numero(ajustes.tMax),
  };
}

export const modeloDaPlaca = (usina: Usina, placa: Equipamento): ModeloModulo | undefined =>
  usina.modelos[placa.moduloId ?? ''];

export const nomeDoInversor = ({ e, modelo }: InversorDesenhado, padrao = 'Inversor') =>
  e.nome || modelo?.modelo || padrao;

/** A value given at 25 °C, at another temperature; the coefficient is in %/°C. */
export const naTemperatura = (valor: number, coeficiente: number, t: number) =>
  valor * (1 + (coeficiente / 100) * (t - 25));
