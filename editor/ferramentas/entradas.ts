/** The parts of the two input bars. */
import { lerNumero } from '@/core/numeros';
import { avisar } from '../ui/avisos';
import { campoDe, h, pressionado } from '../ui/dom';
import { atualizarFerramenta } from './ferramenta';

/** One of a few; a third member is the colour of a swatch. */
export function segmentos<V>(
  nome: string,
  valor: V,
  opcoes: readonly (readonly [valor: V, texto: string, cor?: string])[],
  escolher: (valor: V) => void,
) {
  const botoes = opcoes.map(([v, texto, cor]) => {
    const onclick = () => {
      escolher(v);
      atualizarFerramenta();
    };
    return h('button', { ...pressionado(v === valor), onclick }, cor && h('i', { style: `background:${cor}` }), texto);
  });
  return h('div.din-seg', { role: 'group', 'aria-label': nome }, botoes);
}

/** Numbers to choose from, which mean nothing without their name. */
export const emCentimetros = (nome: string, valor: number, opcoes: readonly number[], escolher: (cm: number) => void) =>
  h(
    'div.din-cm',
    null,
    `${nome} (cm)`,
    segmentos(
      nome,
      valor,
      opcoes.map((cm) => [cm, String(cm)] as const),
      escolher,
    ),
  );

/** A field that keeps its text as it is typed; Enter does what the bar's button does. */
export const medidaDigitada = (rotulo: string, texto: string, guardar: (texto: string) => void, aplicar: () => void) =>
  h(
    'label',
    null,
    rotulo,
    h('input', {
      value: texto,
      inputmode: 'decimal',
      autocomplete: 'off',
      onfocus: (e) => campoDe(e).select(),
      oninput: (e) => {
        guardar(campoDe(e).value);
        atualizarFerramenta();
      },
      onkeydown: (e) => void (e.key === 'Enter' && aplicar()),
    }),
  );

export const botaoDeAplicar = (texto: string, onclick: () => void) => h('button.principal', { onclick }, texto);

/** Typed metres in centimetres; null, with a word to the user, for what is no such length. */
export function lerMetros(texto: string, minimo = 0.05): number | null {
  const metros = lerNumero(texto);
  if (metros !== null && metros >= minimo && metros <= 1000) return metros * 100;
  avisar('Digite a medida em metros, por exemplo 3,50.');
  return null;
}
