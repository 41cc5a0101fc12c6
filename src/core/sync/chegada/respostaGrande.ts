import axios, { type AxiosResponseTransformer } from 'axios';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerCompleto } from '@/core/json';
import { acertarIds } from './idsDaResposta';

// A large company's first answer has tens of millions of characters. Read at once, it would hold up the screen for
// seconds on a phone. Here it stays a text until it is read in parts.

const GRANDE = 500_000;

/** So many characters are read in a few milliseconds. */
const PARTE = 100_000;

class TextoGrande {
  constructor(readonly texto: string) {}
}

const guardarTexto: AxiosResponseTransformer = (dados: unknown, _cabecalhos, status) =>
  status === 200 && typeof dados === 'string' && dados.length > GRANDE ? new TextoGrande(dados) : dados;

/** For a request whose answer goes through `lerResposta`. */
export const SEM_LER_GRANDES = [guardarTexto, ...[axios.defaults.transformResponse ?? []].flat()];

const ENTRE_REGISTROS = '},{"';

/** Where the next record ends that another one follows. Within a text, no letter comes after the quotation mark. */
function fimDeRegistro(texto: string, de: number): number {
  let lugar = de - 1;
  do lugar = texto.indexOf(ENTRE_REGISTROS, lugar + 1);
  while (lugar >= 0 && !/\w/.test(texto.charAt(lugar + ENTRE_REGISTROS.length)));
  return lugar < 0 ? texto.length : lugar + 1;
}

/**
 * What an answer holds, its ids as numbers; undefined where its text cannot be read. Each part ends after a record and is
 * closed there. Where that record lies deeper than in a section's list, this gives no valid JSON, and a longer part is
 * tried.
 *
 * @param pausar Lets the screen draw.
 */
export async function lerResposta(dados: unknown, pausar: () => Promise<unknown>): Promise<unknown> {
  if (!(dados instanceof TextoGrande)) {
    if (ehRegistro(dados)) acertarIds(dados);
    return dados;
  }
  const { texto } = dados;
  const resposta: Record<string, unknown> = {};
  let abertura = '';
  let secao: string | undefined;
  for (let inicio = 0, tamanho = PARTE; inicio < texto.length; ) {
    const fim = fimDeRegistro(texto, inicio + tamanho);
    const parte = lerCompleto<Registro>(abertura + texto.slice(inicio, fim) + (fim < texto.length ? ']}' : ''));
    await pausar();
    if (!parte && fim >= texto.length) return undefined;
    tamanho = parte ? PARTE : tamanho * 1.25;
    if (!parte) continue;
    acertarIds(parte);
    for (const [chave, valor] of Object.entries(parte)) {
      const comeco = chave === secao ? resposta[chave] : undefined;
      if (Array.isArray(comeco) && Array.isArray(valor)) for (const item of valor) comeco.push(item);
      else resposta[chave] = valor;
      secao = chave;
    }
    abertura = `{${JSON.stringify(secao)}:[`;
    inicio = fim + 1; // after the comma
  }
  return resposta;
}
