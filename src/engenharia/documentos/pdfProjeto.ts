/*
 * Builds the project's complete HTML document. It picks technical sheets or the flowing report as
 * the body, puts the status banner before it and the memorials after it, and hands everything to
 * the page wrapper.
 */
import { esc, Html, paginaHtml } from '@/ui/documentos/documento';
import { buildDiagramaUnifilarHtml } from './diagramaDeRede';
import { eletricaHtml } from './eletrica/blocos';
import type { EntradaDoPdf } from './entrada';
import { folhaTecnicaHtml } from './folhas/folhaTecnica';
import { fotosHtml, relatorio } from './relatorio';

/**
 * An absent or empty `paginas` gives the report.
 */
const montarCorpoPdfHtml = (entrada: EntradaDoPdf) =>
  entrada.folha?.paginas?.length ? folhaTecnicaHtml(entrada) : relatorio(entrada);

/** The whole document. Technical sheets throw, with a sentence for the user, what does not fit them. */
function montarPdfProjetoHtml(entrada: EntradaDoPdf) {
  const { documento, memoriais, nome } = entrada;
  const { estilo, corpo } = montarCorpoPdfHtml(entrada);
  const situacao = documento?.texto ? `<div class="doc-situacao">${esc(documento.texto)}</div>` : '';
  // `join` writes absent memorials as nothing.
  const partes = [situacao, corpo, memoriais?.descritivo, memoriais?.calculo];
  return paginaHtml(estilo, new Html(partes.join('')), nome);
}

export const PdfProjeto = { montarPdfProjetoHtml, fotosHtml, eletricaHtml, buildDiagramaUnifilarHtml };
