import type { Ambiente, Conduto, Equipamento, Fio, Projeto } from './projeto';

/** A conduit that carries its own answers, in place of a drawing. */
export interface CondutoDeTeste extends Conduto {
  metros: number;
  fios?: Fio[];
}

export const ambiente: Ambiente = {
  ehSimboloNBR: () => true,
  comprimentoConduto: (c) => (c as CondutoDeTeste).metros,
  fiosParaCalculo: (c) => (c as CondutoDeTeste).fios ?? [],
  pontasConduto: (c) => (c.ancA && c.ancB ? [c.ancA, c.ancB] : null),
};

export const quadro = (uid: string, resto: Equipamento = {}): Equipamento => ({
  uid,
  tipo: 'quadro',
  nome: uid,
  x: 0,
  y: 0,
  ...resto,
});

/** A house in Cemig's area: 12 modules of 550 W on one string, a 5 kW inverter, and what a family uses. */
export function casa(): Projeto {
  const placas = Array.from({ length: 12 }, (_, i) => ({
    uid: `p${i}`,
    tipo: 'placa_solar',
    moduloId: 'm550',
    stringId: '1',
  }));
  return {
    eletrica: { fn: 127, ff: 220, perfil: 'cemig_nd51_2026_03', aterramento: 'TN-S', iccOrigem: 5 },
    andares: [
      {
        equipamentos: [
          quadro('QM', { sub: 'medicao' }),
          quadro('QD', { x: 800 }),
          { uid: 'l1', tipo: 'lampada', circuito: '1', potencia: '15', qtdLampadas: 4, x: 900 },
          { uid: 't1', tipo: 'tomada', sub: 'media_dupla', circuito: '2', x: 1000 },
          { uid: 'ch', tipo: 'ponto_forca', sub: 'chuveiro', circuito: '3', potencia: 6000, x: 1300 },
          { uid: 'inv', tipo: 'inversor', nome: 'Inversor da garagem', inversorId: 'i5', x: 800, y: 400 },
          ...placas,
        ],
        condutos: [
          { ancA: 'QM', ancB: 'QD', metros: 12 },
          { ancA: 'QD', ancB: 'ch', metros: 7, fios: [{ t: 'fase', c: '3', s: '6' }] },
        ] as CondutoDeTeste[],
      },
    ],
    circuitos: { 1: { desc: 'Luz da sala & varanda', curva: 'B' } },
    solar: {
      modulos: [
        {
          id: 'm550',
          fabricante: 'Sol',
          modelo: '550 <N>',
          wp: 550,
          voc: 49.5,
          isc: 14,
          vmp: 41.5,
          imp: 13.25,
          betaVoc: -0.27,
          noct: 45,
          datasheet: 'rev. 2',
        },
      ],
      inversores: [
        {
          id: 'i5',
          modelo: 'X5',
          pCA: 5000,
          vCA: 220,
          fasesCA: 1,
          iMaxCA: 23,
          vMaxCC: 600,
          vPartida: 90,
          mpptMin: 90,
          mpptMax: 560,
          nMppt: 2,
          entradasPorMppt: 1,
          iMaxMppt: 15,
          iscMaxMppt: 20,
          datasheet: 'rev. 1',
          inmetro: '001234/2025',
        },
      ],
      strings: [{ id: '1', inversor: 'inv', mppt: 1, L: 20 }],
      tMin: '-5',
      tMax: 35,
      caboCC: { sec: 6, iz: 57, fator: 1.25 },
      hsp: 5,
      hspFonte: 'Atlas',
      perdasPct: 20,
    },
  };
}
