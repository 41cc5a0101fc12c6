/*
 * Supplies the tests with a real calculation: it takes the engines' test house, filters and
 * extends its equipment, and runs the electrical engine on it.
 */
import { ambiente, casa } from '@/engenharia/motores/casaDeTeste';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import type { AjustesCircuito, Equipamento } from '@/engenharia/motores/projeto';

type Mudancas = {
  tomadas?: number;
  solar?: boolean;
  semCircuitos?: boolean;
  circuitos?: Record<string, AjustesCircuito>;
};

/** The calculation of the engines' test house: three circuits, and one more for each of `tomadas`. */
export function calculoDaCasa({ tomadas = 0, solar = false, semCircuitos = false, circuitos }: Mudancas = {}) {
  const projeto = casa();
  const [andar] = projeto.andares ?? [];
  // Circuits are numbered from 4, after the house's own three. These outlets are added after the
  // filter, so `semCircuitos` does not remove them.
  const extras = Array.from(
    { length: tomadas },
    (_, i): Equipamento => ({
      uid: `e${i}`,
      tipo: 'tomada',
      circuito: String(4 + i),
      potencia: 600,
      x: 1100,
      y: 50 * i,
    }),
  );
  // Solar equipment depends on `solar` alone; other equipment goes when `semCircuitos` is set and
  // it belongs to a circuit.
  const fica = ({ tipo, circuito }: Equipamento) =>
    tipo === 'placa_solar' || tipo === 'inversor' ? solar : !(semCircuitos && circuito);
  return MotorEletrico.calcular(
    {
      ...projeto,
      andares: [{ ...andar, equipamentos: [...(andar?.equipamentos ?? []).filter(fica), ...extras] }],
      circuitos: { ...projeto.circuitos, ...circuitos },
      solar: solar ? projeto.solar : undefined,
    },
    ambiente,
  );
}
