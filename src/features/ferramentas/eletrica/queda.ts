import { numOuNull } from '@/core/numeros';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { lerMilhares } from '../digitado';
import type { Resultado } from '../resultado';

export const PADRAO = {
  tensao: '220',
  circuito: 'monofasico',
  entradaTipo: 'potencia',
  potencia: '',
  corrente: '',
  comprimento: '',
  bitola: 2.5,
  material: 'cobre',
  fp: '1',
};

export function quedaDeTensao(e: typeof PADRAO): Resultado | string {
  const r = MotorEletrico.quedaTensao({
    V: Number(e.tensao),
    L: numOuNull(e.comprimento),
    S: e.bitola,
    fases: e.circuito === 'trifasico' ? 3 : 2,
    // Left empty it is missing; the engine would take it as 1.
    fp: numOuNull(e.fp) ?? Number.NaN,
    material: e.material,
    ...(e.entradaTipo === 'potencia' ? { P: lerMilhares(e.potencia) } : { I: numOuNull(e.corrente) }),
  });
  if (!r) return 'Preencha os dados para ver o resultado';
  if (r.semDados) return r.texto;
  return {
    titulo: 'Queda de tensão',
    valor: r.dV.toFixed(2),
    unidade: 'V',
    status: r.status,
    statusTexto: r.texto,
    secundarios: [
      { label: 'Queda percentual', valor: `${r.pct.toFixed(2)}%` },
      { label: 'Tensão na carga', valor: `${r.vFinal.toFixed(1)} V` },
      { label: 'Corrente', valor: `${r.I.toFixed(2)} A` },
      { label: 'Bitola usada', valor: `${e.bitola} mm² ${e.material}` },
    ],
    nota: r.fonte,
  };
}
