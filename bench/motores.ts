/** An installation of 200 circuits must calculate within one frame, so that the editor can follow each change. */
import { ambiente, quadro } from '@/engenharia/motores/casaDeTeste';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { conferirTempo, medianas } from './apoio/medida';

const QUADRO_MS = 16;
const CIRCUITOS = 200;

const quadros = Array.from({ length: 10 }, (_, i) => quadro(`Q${i}`, { x: i * 1000, alimentadoPor: i ? 'Q0' : '' }));
const pontos = Array.from({ length: CIRCUITOS * 5 }, (_, i) => ({
  uid: `p${i}`,
  tipo: i % 5 ? 'tomada' : 'lampada',
  circuito: String(i % CIRCUITOS),
  potencia: 100 + (i % 7) * 50,
  x: (i * 37) % 10_000,
  y: (i * 53) % 3000,
}));
const condutos = pontos.map(({ uid, circuito }) => ({
  ancA: `Q${Number(circuito) % 10}`,
  ancB: uid,
  metros: 12,
  fios: [{ t: 'fase', c: circuito, s: '2.5' }],
}));
const circuitos = Object.fromEntries(pontos.map(({ circuito }) => [circuito, { quadro: `Q${Number(circuito) % 10}` }]));
const projeto = {
  circuitos,
  eletrica: { fn: 127, ff: 220, perfil: 'cemig_nd51_2026_03', iccOrigem: 5 },
  andares: [{ equipamentos: [quadro('QM', { sub: 'medicao' }), ...quadros, ...pontos], condutos }],
};

const { calculo } = await medianas({ calculo: () => MotorEletrico.calcular(projeto, ambiente) }, 60);
conferirTempo(`electrical engine, ${CIRCUITOS} circuits`, calculo, QUADRO_MS);
