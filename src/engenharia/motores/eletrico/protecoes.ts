import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { fixo, positivo, soma } from '@/engenharia/motores/numeros';
import { type No, subarvore, subida } from './arvore';
import { disjuntorPara, reatancia, resistencia } from './circuito';
import { AVISO_CICLO, type Distribuicao } from './fases';
import type { Instalacao } from './instalacao';
import type { Modulo, Protecoes } from './resultado';

/** Board sizes, in modules. */
const TAMANHOS = [12, 18, 24, 36, 48, 56, 72, 96];

/** The main breaker: the feeder's, or one for the most loaded phase that reaches `minimo` too. */
export function disjuntorGeral(
  { alim, quadro }: No,
  { cargaFase }: Distribuicao,
  minimo: number,
  { CE }: Instalacao,
): number | null {
  if (alim) return alim.In;
  const fator = quadro.total > 0 ? quadro.demandaPropria / quadro.total : 1;
  const I = Math.max(minimo, (Math.max(cargaFase.R, cargaFase.S, cargaFase.T) * fator) / CE.fn);
  return I > 0 ? disjuntorPara(I) : null;
}

/** A residual-current device has two poles or four; every phase of the board and its neutral must pass through it. */
function polosDoDr(no: No, polos: number): 2 | 4 {
  const comNeutro = subarvore(no).some(({ quadro }) => quadro.linhas.some(({ secN }) => secN !== null));
  return polos + (comNeutro ? 1 : 0) > 2 ? 4 : 2;
}

export function protecoes(no: No, polos: number, geralIn: number | null, { CE }: Instalacao): Protecoes {
  const { dr, dps } = no.quadro.e;
  const informada = positivo(CE.dpsV);
  return {
    dr: dr !== false && geralIn ? { polos: polosDoDr(no, polos), In: Math.max(25, geralIn), mA: 30 } : null,
    dps:
      dps === false
        ? null
        : { n: polos + 1, V: informada ?? (CE.fn < 175 ? 175 : null), kA: 8, informado: informada !== null },
    icc: CE.icc,
  };
}

/** Prospective short circuit at the board, kA, from the one informed at the origin. */
export function curtoPresumido(no: No, { CE }: Instalacao): number | null {
  const origem = positivo(CE.iccOrigem);
  if (origem === null) return null;
  let R = 0;
  let X = CE.fn / (origem * 1000);
  for (const { alim } of subida(no)) {
    if (!alim) continue;
    const km = ((alim.polos === 3 ? 1 : 2) * alim.L) / 1000;
    R += km * (resistencia(alim.sec, 'cobre', CE.isolacao) ?? 0);
    X += km * reatancia(alim.sec);
  }
  return CE.fn / Math.hypot(R, X) / 1000;
}

/** Alerts of the board itself, after those of its demand. */
export function alertasDeProtecao(
  { quadro, pai, ciclo, alim }: No,
  geralIn: number | null,
  prot: Protecoes,
  curto: number | null,
  { CE, entradaPerfil }: Instalacao,
): Alerta[] {
  const alertas: Alerta[] = [];
  const avisar = (n: Alerta['n'], t: string) => alertas.push(alerta(n, t));
  if (curto !== null && curto > CE.icc) {
    avisar(
      'revisar',
      `Curto presumido de ${fixo(curto, 1)} kA acima da capacidade de interrupção informada (${CE.icc} kA)`,
    );
  }
  if (ciclo) avisar('invalido', AVISO_CICLO);
  if (alim?.semDim) avisar('invalido', 'Alimentador não dimensionável: carga acima das tabelas');
  if (quadro.linhas.length > 0 && geralIn === null) {
    avisar('invalido', `Sem disjuntor geral dimensionável${quadro.e.dr === false ? '' : ': DR não indicado'}`);
  }
  if (prot.dps && prot.dps.V === null) {
    avisar('pendente', `DPS: 175 V não serve para ${CE.fn} V fase-neutro; informe a tensão do dispositivo`);
  } else if (prot.dps?.V && prot.dps.V <= CE.fn) {
    avisar('invalido', `DPS de ${prot.dps.V} V não serve para ${CE.fn} V fase-neutro`);
  }
  if (!pai && alim?.In && entradaPerfil?.In && alim.In > entradaPerfil.In) {
    avisar('revisar', `Disjuntor do alimentador maior que a proteção da entrada (${entradaPerfil.In} A)`);
  }
  return alertas;
}

/** The modular devices in mounting order, and the board size that holds them with 20 % to spare. */
export function montarModulos(
  { quadro, filhos }: No,
  polos: number,
  geralIn: number | null,
  { dr, dps }: Protecoes,
): { modulos: Modulo[]; tamanhoQuadro: number } {
  const modulos: Modulo[] = [{ tipo: 'geral', polos, In: geralIn, rot: 'Geral' }];
  if (dr) modulos.push({ tipo: 'dr', polos: dr.polos, In: dr.In, rot: 'DR 30 mA' });
  if (dps) {
    modulos.push(...Array.from({ length: dps.n }, (): Modulo => ({ tipo: 'dps', polos: 1, rot: 'DPS', V: dps.V })));
  }
  for (const l of quadro.linhas) modulos.push({ tipo: 'circ', polos: l.polos, In: l.In, rot: l.id, curva: l.curva });
  // A feeder is protected where it begins: the larger main breaker would let a short circuit at its far end burn it.
  for (const { quadro: outro, alim } of filhos) {
    if (alim?.In) modulos.push({ tipo: 'circ', polos: alim.polos, In: alim.In, rot: outro.nome, curva: 'C' });
  }
  const espacos = Math.ceil((soma(modulos, (m) => m.polos) * 12) / 10);
  return { modulos, tamanhoQuadro: TAMANHOS.find((t) => t >= espacos) ?? 96 };
}
