/** The wires in a conduit's properties: as they are calculated, or one by one. */
import { agrupar } from '@/core/listas';
import { comVirgula } from '@/core/numeros';
import type { Conduto } from '@/engenharia/desenho';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import type { Fio } from '@/engenharia/motores/projeto';
import { alterar, estaBloqueado } from '../nucleo/estado';
import { botao, campoLista, campoMarcar, campoTexto, dica, informacoes, secao } from '../ui/campos';
import { desativado, h } from '../ui/dom';
import { escolhas, instalacao } from './atual';
import type { FioCalculado } from './calculo';

const FIOS = Object.entries({
  fase: 'Fase',
  neutro: 'Neutro',
  terra: 'Terra',
  retorno: 'Retorno',
  alim: 'Alimentador',
});

function fioEditavel(fios: Fio[], fio: Fio) {
  const secoes = escolhas(
    'Calculada',
    MotorEletrico.SECOES.map((s) => [s, comVirgula(s)] as const),
  );
  const tirar = () => alterar(() => fios.splice(fios.indexOf(fio), 1));
  return h(
    'div.fio',
    null,
    campoLista('Fio', fio.t, FIOS, (t) => (fio.t = t)),
    campoTexto('Circuito', String(fio.c ?? ''), (c) => (fio.c = c)),
    fio.t === 'fase' ? campoLista('mm²', String(fio.s ?? ''), secoes, (s) => (fio.s = s || undefined)) : h('span'),
    h('button.tirar', { 'aria-label': 'Tirar o fio', onclick: tirar, ...desativado(estaBloqueado()) }, '✕'),
  );
}

/** What one circuit has in the conduit: "Circuito 3", "F + N + T · 2,5 mm²". */
function resumoDoCircuito(circuito: string, fios: readonly FioCalculado[]): readonly [string, string] {
  const [primeiro] = fios;
  if (primeiro?.t === 'alim') return [`Alimentador ${circuito}`, `${fios.length} fios`];
  const letras = fios.map(({ t }) => t.charAt(0).toUpperCase()).join(' + ');
  const secao = primeiro?.linha ? ` · ${comVirgula(primeiro.linha.sec)} mm²` : '';
  return [`Circuito ${circuito}`, letras + secao];
}

function fiosCalculados(fios: readonly FioCalculado[]) {
  if (fios.length === 0) return dica('Ligue os eletrodutos do quadro até um ponto que tenha circuito.');
  const circuitos = agrupar(fios, ({ c }) => c);
  return informacoes([...circuitos].map(([circuito, seus]) => resumoDoCircuito(circuito, seus)));
}

export function fiacao(conduto: Conduto) {
  const calculados = instalacao().fios.get(conduto.uid) ?? [];
  const { fios } = conduto;
  const alternar = (automatica: boolean) =>
    (conduto.fios = automatica ? undefined : calculados.map(({ t, c }) => ({ t, c })));
  const adicionar = () => alterar(() => fios?.push({ t: 'fase', c: fios.at(-1)?.c }));
  return [
    secao('Fios'),
    campoMarcar('Fiação automática', !fios, alternar, {
      explicacao: 'Pelo caminho mais curto do quadro até cada ponto',
    }),
    ...(fios
      ? [...fios.map((fio) => fioEditavel(fios, fio)), botao('Adicionar fio', adicionar, { edita: true })]
      : [fiosCalculados(calculados)]),
  ];
}
