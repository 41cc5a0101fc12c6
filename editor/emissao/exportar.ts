/** The project as files for other programs. */
import { MemorialEletrico } from '@/engenharia/documentos/memorialEletrico';
import { PranchasTecnicas } from '@/engenharia/documentos/pranchasTecnicas';
import { semAcento } from '@/ui/textos/semAcento';
import { instalacao } from '../eletrica/atual';
import { nomeDaLinha } from '../materiais/lista';
import { materiaisDoProjeto } from '../materiais/painel';
import { curto } from '../modelo/medidas';
import { andarAtual } from '../nucleo/estado';
import { pagina, postar } from '../nucleo/ponte';
import { avisar } from '../ui/avisos';
import { dadosDosMemoriais } from './memoriais';
import { itensDoAndar } from './vetores';

/** DXF at true size, SVG at 1:50. */
export function exportarPlanta(ext: 'dxf' | 'svg') {
  const planta = itensDoAndar(andarAtual(), ext === 'dxf' ? 1 : 50);
  // A floor with nothing to draw ends here with a notice, before anything is posted.
  if (!planta) return avisar('Este andar ainda não tem desenho.');
  const { itens, W, H } = planta;
  const conteudo = ext === 'dxf' ? PranchasTecnicas.dxf(itens) : PranchasTecnicas.svgItens(itens, W, H);
  // The message type is 'dxf' for the SVG too, and for the CSV below; `ext` is what tells the
  // formats apart.
  postar({ tipo: 'dxf', ext, nome: `${pagina.PARTIDA.nome} ${andarAtual().nome}`, conteudo });
}

/** A text that begins like a formula must not run as one in a spreadsheet. */
const celula = (texto: string) => `"${texto.replace(/^[=+\-@\t\r]/, "'$&").replaceAll('"', '""')}"`;

export function exportarMateriais() {
  const { linhas } = materiaisDoProjeto();
  if (linhas.length === 0) return avisar('A lista de materiais está vazia.');
  // Name and unit pass through `celula`, which wraps them in quotes and doubles the inner ones, so
  // a semicolon in a name does not open a new column. The quantity goes unquoted.
  const corpo = linhas.map((linha) => [celula(nomeDaLinha(linha)), curto(linha.qtd), celula(linha.un)].join(';'));
  // The byte order mark at the start lets spreadsheets recognise UTF-8; without it accented
  // letters may come out garbled.
  const conteudo = `\ufeff${['Item;Quantidade;Unidade', ...corpo].join('\r\n')}\r\n`;
  postar({ tipo: 'dxf', ext: 'csv', nome: `${pagina.PARTIDA.nome} materiais`, conteudo });
}

/**
 * Flattens a memorial's HTML into lines, in document order. A table row becomes one line with its
 * cells joined by ` | `, and a heading gets an empty line before it. Text outside the selected
 * elements does not reach the file, so a new kind of block in the memorials must be added to the
 * selector.
 */
function comoTexto(html: string) {
  const blocos = new DOMParser().parseFromString(html, 'text/html').querySelectorAll('h1, h2, h3, p, tr, .nota');
  const linhas = Array.from(blocos, (bloco) => {
    if (bloco.matches('tr')) return Array.from(bloco.children, ({ textContent }) => textContent).join(' | ');
    return bloco.matches('h1, h2, h3') ? `\n${bloco.textContent}` : bloco.textContent;
  });
  return linhas.join('\n').trim();
}

export function exportarMemoriais() {
  const { resultado, existe } = instalacao();
  if (!existe) return avisar('Os memoriais precisam de um circuito ou de um sistema fotovoltaico.');
  const { folha, memorial } = dadosDosMemoriais();
  const textos = [
    MemorialEletrico.descritivoHtml(resultado, folha, memorial),
    MemorialEletrico.calculoHtml(resultado, folha),
  ];
  const nome = `memoriais_${semAcento(pagina.PARTIDA.nome)}.txt`;
  // Both memorials share one file, with two empty lines between them.
  postar({ tipo: 'arquivo', nome, conteudo: `${textos.map(comoTexto).join('\n\n\n')}\n`, mime: 'text/plain' });
}
