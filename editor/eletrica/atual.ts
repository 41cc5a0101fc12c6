/** The open drawing's calculation, and how its states are shown. */
import type { Alerta, Estado } from '@/engenharia/motores/alertas';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { porVersao } from '../nucleo/estado';
import type { Opcoes } from '../ui/campos';
import { h } from '../ui/dom';
import { calcularInstalacao } from './calculo';

export const instalacao = porVersao(calcularInstalacao);

const classeDe = (estado: Estado) => (estado === 'valido' ? 'ok' : estado === 'estimado' ? 'est' : 'nok');
export const selo = (estado: Estado) => h('span', { class: classeDe(estado) }, MotorEletrico.ROT_ESTADO[estado]);

export const alertas = (lista: readonly Alerta[], prefixo = '') =>
  lista.map(({ n, t }) => h('div.alerta', { class: classeDe(n) === 'nok' && 'grave' }, prefixo + t));

/** A list's options, led by the one that leaves the choice open. */
export const escolhas = (vazia: string, opcoes: readonly (string | readonly [string, string])[]): Opcoes<string> => [
  ['', vazia],
  ...opcoes.map((opcao) => (typeof opcao === 'string' ? ([opcao, opcao] as const) : opcao)),
];
