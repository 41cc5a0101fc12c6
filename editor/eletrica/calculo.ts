/** A drawing's electrical installation, calculated. Pure: the local service uses it too. */

import type { Conduto, Desenho } from '@/engenharia/desenho';
import type { Condutor } from '@/engenharia/documentos/entrada';
import { COR_DO_CONDUTOR } from '@/engenharia/documentos/svg';
import type { LinhaCircuito } from '@/engenharia/motores/eletrico/resultado';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import type { Ambiente, Fio } from '@/engenharia/motores/projeto';
import { metrosDoPercurso } from '../modelo/percursos';
import { ehPonto, passarFios } from './fiacao';

/** A wire with what the calculation says of it. */
export type FioCalculado = Condutor & { c: string; fase?: string; linha?: LinhaCircuito };

export const faseDe = (linha: LinhaCircuito, n: number) => {
  const fases = linha.fases.split('+');
  return fases[n % fases.length] ?? 'R';
};

const CORES: Record<string, string> = COR_DO_CONDUTOR;
export const corDoFio = ({ t, fase = 'R' }: FioCalculado) =>
  CORES[t === 'neutro' ? 'N' : t === 'terra' ? 'PE' : t === 'retorno' ? t : fase];

export function calcularInstalacao(desenho: Desenho) {
  const metros = new Map<object, number>(
    desenho.andares.flatMap((andar) => andar.condutos.map((c) => [c, metrosDoPercurso(andar, c)] as const)),
  );
  const calcular = (fiosDe: (conduto: Conduto) => Fio[]) => {
    const ambiente: Ambiente = {
      ehSimboloNBR: (tipo) => ehPonto({ tipo }),
      comprimentoConduto: (conduto) => metros.get(conduto) ?? 0,
      fiosParaCalculo: (conduto) => fiosDe(conduto as Conduto),
      pontasConduto: ({ ancA, ancB }) => (ancA && ancB ? [ancA, ancB] : null),
    };
    return MotorEletrico.calcular(desenho, ambiente);
  };
  // Which wires a circuit needs does not depend on its conduits, so a first round without them tells.
  const semFios = calcular(() => []);
  const passados = passarFios(desenho, semFios.quadros);
  const fiosDe = (conduto: Conduto) => conduto.fios ?? passados.fios.get(conduto.uid) ?? [];
  const resultado = metros.size > 0 ? calcular(fiosDe) : semFios;
  const linhas = resultado.quadros.flatMap((quadro) => quadro.linhas);

  function detalhar(conduto: Conduto) {
    return fiosDe(conduto).map((fio, i, todos): FioCalculado => {
      const c = String(fio.c ?? '').trim();
      const doCircuito = fio.t === 'alim' ? [] : linhas.filter(({ id }) => id === c);
      const linha =
        doCircuito.find(({ quadro }) => quadro === passados.origens.get(`${conduto.uid}:${c}`)) ?? doCircuito[0];
      if (fio.t !== 'fase' || !linha) return { ...fio, c, linha };
      const fase = faseDe(linha, todos.slice(0, i).filter((outro) => outro.t === 'fase' && outro.c === fio.c).length);
      return { ...fio, c, linha, fase, cor: CORES[fase] };
    });
  }
  const fios = new Map(desenho.andares.flatMap((andar) => andar.condutos.map((c) => [c.uid, detalhar(c)] as const)));

  // Conduits with the same wires share a number.
  const legenda = new Map<string, { n: number; cond: Condutor[] }>();
  const numeros = new Map<string, number>();
  for (const [uid, dentro] of fios) {
    if (dentro.length === 0) continue;
    const cond = dentro.map(({ t, c, cor, r }) => ({ t, c, cor, r }));
    const item = legenda.get(JSON.stringify(cond)) ?? { n: legenda.size + 1, cond };
    legenda.set(JSON.stringify(cond), item);
    numeros.set(uid, item.n);
  }
  return {
    resultado,
    linhas,
    fios,
    numeros,
    fiacaoNumerada: [...legenda.values()],
    soltos: passados.soltos,
    /** There is something to calculate and to print. */
    existe: linhas.length > 0 || resultado.solar.ativo,
  };
}
