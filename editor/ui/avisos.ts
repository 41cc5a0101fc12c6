/** What the page says and asks over everything else. */
import { lerNumero } from '@/core/numeros';
import { curto } from '../modelo/medidas';
import { type Filho, h, naPagina } from './dom';

const recado = naPagina(h('div#recado', { role: 'status' }));
let sumir: ReturnType<typeof setTimeout> | undefined;

/** A short message that goes away by itself. */
export function avisar(texto: string) {
  recado.textContent = texto;
  recado.classList.add('on');
  clearTimeout(sumir);
  sumir = setTimeout(() => recado.classList.remove('on'), 2200 + texto.length * 35);
}

const pv = naPagina(h('div#pv', { hidden: true }));
let ultima: Promise<unknown> = Promise.resolve();

interface Pergunta {
  titulo: string;
  texto?: Filho;
  sim?: string;
  /** null leaves only the first button */
  nao?: string | null;
  perigo?: boolean;
}

/** Questions wait for each other. `aceitar` may keep the card open. */
function cartao(pergunta: Pergunta, campo?: HTMLInputElement, aceitar = () => true): Promise<boolean> {
  const { titulo, texto, sim = 'OK', nao = 'Cancelar', perigo } = pergunta;
  const mostrar = (resolver: (resposta: boolean) => void) => {
    const responder = (resposta: boolean) => {
      if (resposta && !aceitar()) return;
      pv.hidden = true;
      pv.textContent = '';
      resolver(resposta);
    };
    const confirmar = h('button#pv-s.pv-s', { class: perigo && 'perigo', onclick: () => responder(true) }, sim);
    const onkeydown = (e: KeyboardEvent) => void (e.key === 'Enter' && e.target === campo && responder(true));
    pv.append(
      h(
        'div',
        { role: 'alertdialog', 'aria-modal': 'true', 'aria-label': titulo, onkeydown },
        h('b', null, titulo),
        texto && h('p', null, texto),
        campo,
        h('footer', null, nao && h('button', { onclick: () => responder(false) }, nao), confirmar),
      ),
    );
    pv.hidden = false;
    (campo ?? confirmar).focus();
    campo?.select();
  };
  const resposta = pv.hidden ? new Promise(mostrar) : ultima.then(() => new Promise(mostrar));
  ultima = resposta;
  return resposta;
}

export const confirmar = (pergunta: Pergunta) => cartao(pergunta);
export const informar = (titulo: string, texto: Filho) => cartao({ titulo, texto, nao: null });

export async function pedirTexto(titulo: string, valor = ''): Promise<string | null> {
  const campo = h('input', { value: valor, 'aria-label': titulo, maxlength: 200, autocomplete: 'off' });
  return (await cartao({ titulo }, campo)) ? campo.value.trim() : null;
}

export async function pedirNumero(titulo: string, valor: number, minimo: number, maximo: number) {
  const campo = h('input', { value: curto(valor), inputmode: 'decimal', 'aria-label': titulo, autocomplete: 'off' });
  const aceitar = () => {
    const n = lerNumero(campo.value);
    if (n !== null && n >= minimo && n <= maximo) return true;
    avisar(`Digite um número entre ${curto(minimo)} e ${curto(maximo)}.`);
    return false;
  };
  if (!(await cartao({ titulo }, campo, aceitar))) return null;
  // Left as it was, it keeps the decimals that the field does not show.
  return campo.value === campo.defaultValue ? valor : lerNumero(campo.value);
}
