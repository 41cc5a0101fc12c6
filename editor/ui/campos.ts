/**
 * The fields of the sheets. Each one edits the drawing: its `mudar` runs inside `alterar`, and read-only it is disabled.
 * With `livre` it holds something else, such as a tool's option, and always works.
 */
import { lerNumero, lerReais } from '@/core/numeros';
import { curto } from '../modelo/medidas';
import { alterar, estaBloqueado } from '../nucleo/estado';
import { emitir } from '../nucleo/eventos';
import { avisar } from './avisos';
import { campoDe, desativado, type Filho, h, pressionado } from './dom';

interface Comum {
  livre?: boolean;
  id?: string;
}
export type Opcoes<V> = readonly (readonly [valor: V, texto: string])[];

const comuns = ({ livre, id }: Comum) => ({ id, disabled: !livre && estaBloqueado() });
const aplicar = ({ livre }: Comum, mudar: () => void) => void (livre ? mudar() : alterar(mudar));
const digitando = ({ livre }: Comum) => (livre ? null : () => emitir('digitando'));
const rotulado = (rotulo: string, campo: Filho) => h('label.campo', null, h('span', null, rotulo), campo);
const sairComEnter = (e: KeyboardEvent) => void (e.key === 'Enter' && campoDe(e).blur());

export function campoTexto(
  rotulo: string,
  valor: string | null | undefined,
  mudar: (texto: string) => void,
  op: Comum & { linhas?: number; exemplo?: string; tipo?: 'date' } = {},
) {
  const onchange = (e: Event) => aplicar(op, () => mudar(campoDe(e).value.trim()));
  const atributos = { ...comuns(op), placeholder: op.exemplo, autocomplete: 'off', onchange, oninput: digitando(op) };
  return rotulado(
    rotulo,
    op.linhas
      ? h('textarea', { ...atributos, rows: op.linhas }, valor)
      : h('input', { ...atributos, type: op.tipo, value: valor ?? '', onkeydown: sairComEnter }),
  );
}

/**
 * An emptied field calls `limpar`; without one, or outside its limits, it goes back to its value. With `milhares`, for
 * what nobody gives to the thousandth, "7.500" is seven thousand five hundred, as in amounts of money.
 */
export function campoNumero(
  rotulo: string,
  valor: number | string | null | undefined,
  mudar: (n: number) => void,
  op: Comum & { min?: number; max?: number; exemplo?: string; milhares?: boolean; limpar?: () => void } = {},
) {
  const { min = 0, max = 100_000, limpar } = op;
  const value = typeof valor === 'number' ? curto(valor, 3) : (valor ?? '');
  const onchange = (e: Event) => {
    const campo = campoDe(e);
    const n = op.milhares ? lerReais(campo.value) : lerNumero(campo.value);
    if (limpar && campo.value.trim() === '') return aplicar(op, limpar);
    if (n !== null && n >= min && n <= max) return aplicar(op, () => mudar(n));
    campo.value = value;
    avisar(`${rotulo}: digite um número entre ${curto(min)} e ${curto(max)}.`);
  };
  // The decimal keyboard of some phones has no minus sign.
  const teclado = {
    inputmode: min < 0 ? 'text' : 'decimal',
    autocomplete: 'off',
    onkeydown: sairComEnter,
    oninput: digitando(op),
  };
  const onfocus = (e: Event) => campoDe(e).select();
  return rotulado(rotulo, h('input', { ...comuns(op), ...teclado, value, placeholder: op.exemplo, onchange, onfocus }));
}

/** A value that is none of the options is shown as one more, so that it is not lost. */
export function campoLista<V extends string | number>(
  rotulo: string,
  valor: V,
  opcoes: Opcoes<V>,
  mudar: (valor: V) => void,
  op: Comum = {},
) {
  const todas: Opcoes<V> = opcoes.some(([v]) => v === valor) ? opcoes : [...opcoes, [valor, String(valor)]];
  const onchange = (e: Event) => {
    const escolhida = todas.find(([v]) => String(v) === campoDe(e).value);
    if (escolhida) aplicar(op, () => mudar(escolhida[0]));
  };
  const itens = todas.map(([v, texto]) => h('option', { value: v, selected: v === valor }, texto));
  return rotulado(rotulo, h('select', { ...comuns(op), 'aria-label': rotulo, onchange }, itens));
}

export function campoMarcar(
  rotulo: string,
  marcado: boolean,
  mudar: (marcado: boolean) => void,
  op: Comum & { explicacao?: string } = {},
) {
  const onchange = (e: Event) => aplicar(op, () => mudar(campoDe(e).checked));
  return h(
    'label.ck',
    null,
    h('input.chk', { ...comuns(op), type: 'checkbox', checked: marcado, onchange }),
    h('span', null, rotulo, op.explicacao && h('small', null, op.explicacao)),
  );
}

/** A row of buttons of which one is chosen. */
export function presets<V>(rotulo: string, valor: V, opcoes: Opcoes<V>, mudar: (valor: V) => void, op: Comum = {}) {
  const botoes = opcoes.map(([v, texto]) => {
    const estado = { class: v === valor && 'on', ...pressionado(v === valor), disabled: comuns(op).disabled };
    return h('button', { ...estado, onclick: () => aplicar(op, () => mudar(v)) }, texto);
  });
  return h(
    'div.campo',
    { role: 'group', 'aria-label': rotulo },
    h('span', null, rotulo),
    h('div.presets', null, botoes),
  );
}

export const ladoALado = (...campos: Filho[]) => h('div.row2', null, campos);
export const emGrade = (...campos: Filho[]) => h('div.u-grid', null, campos);
export const secao = (titulo: string) => h('h3.secao', null, titulo);
export const dica = (...texto: Filho[]) => h('div.dica', null, texto);

/** Labels with their values, to be read only. */
export const informacoes = (linhas: readonly (readonly [string, Filho])[]) =>
  h(
    'dl.e-info-lista',
    null,
    linhas.map(([rotulo, valor]) => h('div', null, h('dt', null, rotulo), h('dd', null, valor))),
  );

/** A full-width button. With `edita` it is disabled while read-only. */
export const botao = (texto: Filho, onclick: () => void, { edita = false, desligado = false } = {}) =>
  h('button.btn-sec', { onclick, ...desativado(desligado || (edita && estaBloqueado())) }, texto);

export const botaoExcluir = (texto: string, onclick: () => void) =>
  !estaBloqueado() && h('button.btn-del', { onclick }, texto);
