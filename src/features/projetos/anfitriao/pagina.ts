/** The editor page's text, and the scripts that the host runs in it. */
import { BIBLIOTECA_3D, EDITOR_HTML } from '@editor/pagina';
import type { ChamadasDaPagina, PadroesDeMaterial } from '@/engenharia/protocolo';

/** JSON that can neither end a script element nor break a line of it. */
const jsonParaScript = (valor: unknown) =>
  JSON.stringify(valor ?? null).replace(
    /[<\u2028\u2029]/g,
    (letra) => `\\u${letra.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

type Partida = {
  desenho: unknown;
  nome: string;
  padroes: PadroesDeMaterial;
  bloqueado: boolean;
  fotos: string[];
  /** The 3D view is wanted at once: the page brings its library along, and does not paint the plan beneath. */
  em3D?: boolean;
};

export function buildEditorHtml({ desenho, nome, padroes, bloqueado, fotos, em3D }: Partida): string {
  const valores: Record<string, unknown> = {
    __EDITOR_FOTOS__: fotos,
    __EDITOR_ST__: desenho,
    __EDITOR_NOME__: nome,
    __EDITOR_BLOQUEADO__: bloqueado,
    __EDITOR_PADROES__: padroes,
  };
  // The scripts after the last placeholder are nearly all of the text, and take long to search.
  const fim = EDITOR_HTML.indexOf('</script>', EDITOR_HTML.indexOf('__EDITOR_PADROES__'));
  // In one pass and by a function: a project may be named like a placeholder, or "$&".
  const inicio = EDITOR_HTML.slice(0, fim).replace(new RegExp(Object.keys(valores).join('|'), 'g'), (lugar) =>
    jsonParaScript(valores[lugar]),
  );
  const resto = EDITOR_HTML.slice(fim);
  if (!em3D) return inicio + resto;
  const biblioteca = BIBLIOTECA_3D.map((fonte) => `<script>${fonte}</script>`).join('');
  return inicio.replace('<body>', '<body class="em-3d">') + resto + biblioteca;
}

export type Chamar = <Nome extends keyof ChamadasDaPagina>(
  nome: Nome,
  ...argumentos: Parameters<ChamadasDaPagina[Nome]>
) => void;

/** Does nothing on a page without that function. */
export const scriptDaChamada = (nome: keyof ChamadasDaPagina, ...argumentos: unknown[]) =>
  `if (typeof ${nome} === 'function') ${nome}(${argumentos.map(jsonParaScript).join(', ')}); true;`;

export const scriptDaMarcaDeFoto = (uid: string) =>
  `EQUIP_COM_FOTO[${jsonParaScript(uid)}] = 1; ${scriptDaChamada('draw')}`;

export const SCRIPT_DA_VISAO_3D = 'pedirVisao3D(); true;';

/** The 3D library is the largest piece: it enters the page only when asked for. */
export const build3DInjectionScript = () => `
  if (typeof THREE === 'undefined') ${JSON.stringify(BIBLIOTECA_3D)}.forEach(function (fonte) {
    var script = document.createElement('script');
    script.text = fonte;
    document.head.appendChild(script);
  });
  ${scriptDaChamada('open3D')}`;
