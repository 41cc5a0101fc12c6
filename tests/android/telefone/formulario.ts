import { soDigitos } from '@/ui/textos/mascaras';
import type { Android } from './aparelho';
import { emVolta, texto, type Vista } from './tela';

const dono = (vista: Vista, nomes: RegExp) => emVolta(vista).find(({ nome }) => nomes.test(nome ?? ''));
const nomeDe = (vista: Vista) => texto(vista).replace(/\p{Co}/gu, '') || String(vista.props.placeholder ?? '');
const ehCampo = (vista: Vista) => vista.tipo === 'AndroidTextInput' && !/^(Buscar|Adicionar)/.test(nomeDe(vista));
const ehEscolha = ({ props }: Vista) => props.onClick && /^(radio|checkbox|switch)$/.test(props.role);
/** Of the form in front, not of the frame around it. */
const achar = (android: Android, qual: (vista: Vista) => boolean) =>
  android.vistas().filter((vista) => {
    if (!qual(vista)) return false;
    const emRedor = emVolta(vista);
    const tela = emRedor.find(({ props }) => props.navigation);
    return (
      tela?.props.navigation.isFocused() !== false &&
      !emRedor.some(({ nome }) => /^(DrawerContent|BottomTabBar)$/.test(nome ?? ''))
    );
  });

/** The words and choices of a form, by name. How dates and amounts are written is the field's own affair. */
export const lerFormulario = (android: Android) =>
  new Map(
    achar(android, (vista) => ehCampo(vista) || ehEscolha(vista))
      .map(
        (vista) => [nomeDe(vista), String(vista.props.text ?? vista.props.accessibilityState?.checked ?? '')] as const,
      )
      .filter(([, valor]) => /\p{L}/u.test(valor)),
  );

/** What people type or paste into a field, and what they mean by it. `i` keeps two fields from vouching for each other. */
function digitado(campo: Vista, i: number): [teclas: string, sentido: string | number, colado?: boolean] {
  const nome = nomeDe(campo);
  const { keyboardType = '' } = campo.props;
  const dinheiro = dono(campo, /^MoneyInput$/);
  if (dono(campo, /^DateInput$/)) return [`${10 + i}112025`, `2025-11-${10 + i}`];
  if (/^QTD/.test(nome)) return [`${20 + i}`, 20 + i];
  if (dinheiro) return [`${5000 + i}`, 50 + i / 100];
  if (/CPF/.test(nome)) return ['CPF 529.982.247-25', '52998224725', true];
  if (/CEP/.test(nome)) return ['30.140-071', '30140071', true];
  if (/UF|^Estado$/.test(nome)) return ['SP', 'SP'];
  if (/%/.test(nome)) return [`${10 + i}%`, 10 + i];
  if (/punctuation/.test(keyboardType)) return ['930', '09:30'];
  // Who moves stock reads the new balance before he confirms: there "1.500" is one and a half.
  if (/^Quantidade/.test(nome) && dono(campo, /^MovimentarEstoque$/)) return [`1.${500 + i}`, Number(`1.${500 + i}`)];
  if (/estoque|quantidade/i.test(nome)) return [`1.${500 + i}`, 1500 + i];
  if (/decimal/.test(keyboardType)) return [`1.${200 + i},5`, 1200.5 + i];
  if (/email/.test(keyboardType)) return [`pessoa${i}@exemplo.com`, `pessoa${i}@exemplo.com`];
  if (/phone/.test(keyboardType)) return [`1198765${4300 + i}`, `1198765${4300 + i}`];
  if (/pad/.test(keyboardType)) return [`${i + 1}`, i + 1];
  return [`Texto ${i}`, `Texto ${i}`];
}

/** Changes a text that says nothing else, such as a note. */
export async function anotar(android: Android) {
  const campo = achar(android, (vista) => ehCampo(vista) && vista.props.multiline).at(-1);
  if (campo) await android.escrever(campo, 'Nota', true);
}

/** Makes every choice anew and types into every field, but for `menos`. Gives what each field was meant to say. */
export async function preencher(android: Android, menos = /^$/) {
  const sentidos = new Map<string, string | number>();
  const tratar = async (qual: (vista: Vista) => boolean, acao: (vista: Vista, i: number) => Promise<void>) => {
    for (const [i, { tag }] of achar(android, qual).entries()) {
      const vista = android.vistas().find((viva) => viva.tag === tag);
      if (vista && !menos.test(nomeDe(vista))) await acao(vista, i);
    }
  };
  await tratar(ehEscolha, android.tocar);
  await tratar(ehCampo, async (campo, i) => {
    if (campo.props.secureTextEntry) return android.escrever(campo, 'segura123');
    const [teclas, sentido, colado = !campo.props.keyboardType] = digitado(campo, i);
    await android.escrever(campo, teclas, colado);
    sentidos.set(`${nomeDe(campo)}: ${teclas}`, sentido);
  });
  return sentidos;
}

/** Every value in these records, however deep. */
const folhas = (valor: unknown): unknown[] => {
  if (typeof valor === 'string' && /^[[{]/.test(valor)) return folhas(JSON.parse(valor));
  return typeof valor === 'object' && valor ? Object.values(valor).flatMap(folhas) : [valor];
};

/** Which of the meant values these records lack. */
export function faltam(sentidos: Map<string, string | number>, registros: unknown) {
  const guardados = folhas(registros).map((valor) => String(valor ?? ''));
  const guardado = (sentido: string | number) =>
    guardados.some((valor) =>
      typeof sentido === 'number'
        ? Math.abs(Number.parseFloat(valor) - sentido) < 1e-6
        : valor.startsWith(sentido) || soDigitos(valor) === sentido,
    );
  return [...sentidos].filter(([, sentido]) => !guardado(sentido)).map(([campo]) => campo);
}
