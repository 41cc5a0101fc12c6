import { expect, it } from 'vitest';
import type { Conduto, Equipamento } from '@/engenharia/desenho';
import { abrirDesenho } from '../modelo/documento';
import { calcularInstalacao } from './calculo';
import { novoCircuito } from './circuitos';
import { porNumero } from './fiacao';
import { materiaisEletricos } from './materiais';

/** Along one line: metering, board, lamp; from the lamp to a switch and to a shower. */
function casa() {
  const em = (uid: string, especie: string, metros: number, resto: Partial<Equipamento> = {}) => {
    const [tipo = '', sub] = especie.split(':');
    return { uid, tipo, sub, x: metros * 100, y: 0, ...resto };
  };
  const equipamentos = [
    em('qm', 'quadro:medicao', -10),
    em('qd', 'quadro:distribuicao', 0, { nome: 'QD' }),
    em('luz', 'lampada:teto', 4, { circuito: '1' }),
    em('int', 'interruptor:duplo', 6),
    em('ch', 'ponto_forca:chuveiro', 9, { circuito: '2' }),
  ];
  const pontos = [
    { x: 0, y: 0 },
    { x: 0, y: 0 },
  ];
  const condutos = ['qm-qd', 'qd-luz', 'int-luz', 'luz-ch', 'qd-ch'].map((uid): Conduto => {
    const [ancA, ancB] = uid.split('-');
    return { uid, ancA, ancB, pontos, extra: uid === 'qd-ch' ? 1 : 0 };
  });
  const { desenho } = abrirDesenho({ folga: 0, andares: [{ equipamentos, condutos }] });
  const [andar] = desenho.andares;
  if (!andar) throw new Error('no floor');
  return { desenho, andar };
}

const metrosDe = (desenho: Parameters<typeof materiaisEletricos>[0], inicio: string) =>
  materiaisEletricos(desenho).materiais.reduce(
    (total, { chave, qtd }) => total + (chave.startsWith(inicio) ? qtd : 0),
    0,
  );

it('wires each point by the shortest way, and sizes and counts from those wires', () => {
  const { desenho } = casa();
  const { fios, linhas } = calcularInstalacao(desenho);
  const resumo = [...fios].map(([uid, dentro]) =>
    `${uid} ${dentro.map(({ t, c }) => t.charAt(0) + c).join(' ')}`.trim(),
  );
  expect(resumo).toEqual([
    'qm-qd aQD aQD aQD aQD',
    'qd-luz f1 n1 t1 f2 f2 t2',
    'int-luz f1 r1 r1',
    'luz-ch f2 f2 t2',
    'qd-ch',
  ]);
  expect(linhas[1]).toMatchObject({ L: 9, estimado: false, nAg: 2 });
  expect(['fio:1.5:amarelo', 'fio:1.5:azul', 'eletroduto'].map((chave) => metrosDe(desenho, chave))).toEqual([
    4, 4, 31,
  ]);
});

it('keeps to wires listed by hand, with their marked section', () => {
  const { desenho, andar } = casa();
  Object.assign(andar.condutos[3] ?? {}, { fios: [{ t: 'fase', c: '2', s: '25' }] });
  expect(calcularInstalacao(desenho).linhas[1]?.sec).toBe('25');
  expect(calcularInstalacao(desenho).fios.get('luz-ch')).toHaveLength(1);
});

it('estimates the wire of a circuit without conduits, and names what is missing', () => {
  const { desenho, andar } = casa();
  andar.condutos = [];
  andar.equipamentos.push({ uid: 't', tipo: 'tomada', x: 0, y: 50 });
  expect(metrosDe(desenho, 'fio:1.5:azul')).toBeCloseTo(4 * 1.3 + 3);
  expect(materiaisEletricos(desenho).alertas).toEqual([
    expect.stringMatching(/^1 ponto elétrico sem circuito/),
    expect.stringMatching(/^2 pontos elétricos sem eletroduto/),
  ]);
});

it('never gives a new circuit the number of an emptied one that still has settings', () => {
  const { desenho } = casa();
  desenho.circuitos = { 3: { desc: 'Antigo' } };
  expect(novoCircuito(desenho)).toBe('4');
});

it('orders circuits as people count', () => {
  const emOrdem = ['1', '1A', '2', '10', 'ar', 'Área', 'Chuveiro'];
  expect([...emOrdem].reverse().sort(porNumero)).toEqual(emOrdem);
});
