/** Builds the page's markup. Texts always enter as texts, never as HTML. */
export type Filho = Node | string | number | false | null | undefined | readonly Filho[];

const EVENTOS = [
  'onclick',
  'onchange',
  'oninput',
  'onkeydown',
  'onfocus',
  'onpointerdown',
  'onpointermove',
  'onpointerup',
  'onpointercancel',
] as const;

/** Attributes (false and nothing leave one out) and handlers. One that returned false would cancel the typed key. */
export type Atributos = Partial<Pick<GlobalEventHandlers, (typeof EVENTOS)[number]>> & {
  onkeydown?: (evento: KeyboardEvent) => undefined;
} & Record<string, unknown>;

function nos(filho: Filho): Node[] {
  if (Array.isArray(filho)) return filho.flatMap(nos);
  if (filho instanceof Node) return [filho];
  return filho === false || filho == null || filho === '' ? [] : [document.createTextNode(String(filho))];
}

type Etiqueta<S> = S extends `${infer T}#${string}` ? Etiqueta<T> : S extends `${infer T}.${string}` ? Etiqueta<T> : S;
type ElementoDe<S> = Etiqueta<S> extends keyof HTMLElementTagNameMap ? HTMLElementTagNameMap[Etiqueta<S>] : HTMLElement;

/** `h('button#id.uma.outra', { onclick }, 'Texto')` */
export function h<S extends string>(seletor: S, atributos?: Atributos | null, ...filhos: Filho[]): ElementoDe<S> {
  const [cabeca = '', ...classes] = seletor.split('.');
  const [etiqueta = 'div', id] = cabeca.split('#');
  const el = document.createElement(etiqueta);
  if (id) el.id = id;
  if (etiqueta === 'button') el.setAttribute('type', 'button');
  const { class: classe, ...outros } = atributos ?? {};
  if (typeof classe === 'string' && classe) classes.push(classe);
  if (classes.length > 0) el.className = classes.join(' ');
  for (const [nome, valor] of Object.entries(outros)) {
    if (typeof valor === 'function') Reflect.set(el, nome, valor);
    else if (valor !== false && valor != null) el.setAttribute(nome, valor === true ? '' : String(valor));
  }
  el.append(...nos(filhos));
  return el as ElementoDe<S>;
}

export function svg(etiqueta: string, atributos: Record<string, string | number>, ...filhos: Filho[]) {
  const el = document.createElementNS('http://www.w3.org/2000/svg', etiqueta);
  for (const [nome, valor] of Object.entries(atributos)) el.setAttribute(nome, String(valor));
  el.append(...nos(filhos));
  return el;
}

/** Adds a lasting part to the page. */
export const naPagina = <E extends HTMLElement>(el: E): E => document.body.appendChild(el);

/** The attributes of a toggle: one styles, the other tells assistive technology. */
export const pressionado = (sim: boolean) => ({ 'zovu-pressed': String(sim), 'aria-pressed': String(sim) });
export const desativado = (sim: boolean) => ({ 'zovu-disabled': sim && 'true', disabled: sim });

/** The field whose event this is. */
export const campoDe = (evento: Event) => evento.currentTarget as HTMLInputElement;

function igualar(velho: Element, novo: Element) {
  for (const { name } of Array.from(velho.attributes)) if (!novo.hasAttribute(name)) velho.removeAttribute(name);
  for (const { name, value } of Array.from(novo.attributes)) {
    if (velho.getAttribute(name) !== value) velho.setAttribute(name, value);
  }
  for (const evento of EVENTOS) Reflect.set(velho, evento, Reflect.get(novo, evento));
  const { value, checked } = novo as HTMLInputElement;
  mostrarEm(velho, Array.from(novo.childNodes));
  if (!velho.matches('input:not([type=file]), select, textarea')) return;
  const campo = velho as HTMLInputElement;
  campo.checked = checked;
  const digitando = campo === document.activeElement && !campo.matches('select');
  if (!digitando && campo.value !== value) campo.value = value;
}

/**
 * Makes an element's content equal to `conteudo`, keeping the nodes that are there already, so that focus, scrolling and
 * a tap in progress survive. The new nodes may be thrown away: a handler finds its own with `campoDe`.
 */
export function mostrarEm(el: Element, conteudo: Filho) {
  const novos = nos(conteudo);
  const velhos = Array.from(el.childNodes);
  for (const [i, novo] of novos.entries()) {
    const velho = velhos[i];
    if (velho === novo) continue;
    if (!velho) el.append(novo);
    else if (velho.nodeName !== novo.nodeName) velho.replaceWith(novo);
    else if (velho instanceof Element && novo instanceof Element) igualar(velho, novo);
    else if (velho.nodeValue !== novo.nodeValue) velho.nodeValue = novo.nodeValue;
  }
  for (const sobra of velhos.slice(novos.length)) sobra.remove();
}
