/** The page prepares what is exported; here it becomes a file and goes to the share sheet. */
import { comLimite } from '@/core/comLimite';
import type { Banco } from '@/core/db/banco';
import { PdfProjeto } from '@/engenharia/documentos/pdfProjeto';
import type { PedidoDePdf } from '@/engenharia/protocolo';
import { alertar } from '@/platform/alertas';
import { escreverBase64, escreverTexto, pastaCache } from '@/platform/arquivos';
import { compartilharArquivo } from '@/platform/documentos';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { resolverFotosParaImpressao } from '@/ui/documentos/imagemParaPdf';
import type { Projeto } from '../projetos';
import { base64Da } from './arquivos';
import { listarFotos, prepararFotos } from './fotos';

const ESPERA_DAS_FOTOS_MS = 6000;
const FOTOS_POR_EQUIPAMENTO = 6;

export const nomeSeguro = (nome: unknown) => String(nome).replace(/[^\w-]/g, '_');

/** With the photos that are here by now; one that cannot be read is left out. */
async function secaoDeFotos(bd: Banco, projeto: number, equipamentos: PedidoDePdf['equipInfo']): Promise<string> {
  if (!equipamentos?.length) return '';
  await comLimite(prepararFotos(bd, projeto), ESPERA_DAS_FOTOS_MS);
  const fotos = await listarFotos(bd, projeto);
  const imagens: Record<string, string[]> = {};
  for (const { uid } of equipamentos) {
    const suas = fotos.filter(({ equip_uid }) => equip_uid === uid).slice(0, FOTOS_POR_EQUIPAMENTO);
    const lidas = (await resolverFotosParaImpressao(suas)).flatMap(({ uri }) => uri || []);
    if (lidas.length > 0) imagens[uid] = lidas;
  }
  return PdfProjeto.fotosHtml(equipamentos, imagens);
}

export async function runPdf(bd: Banco, projeto: Projeto, { equipInfo, ...pedido }: PedidoDePdf): Promise<void> {
  const nome = pedido.nome || 'Projeto';
  const fotosHtml = await secaoDeFotos(bd, projeto.id, equipInfo).catch(() => ''); // the document is still of use
  let html: string | undefined;
  try {
    html = PdfProjeto.montarPdfProjetoHtml({ ...pedido, nome, clienteNome: projeto.cliente_nome, fotosHtml });
    await compartilharPdf(html, {
      nome: `Projeto_${nomeSeguro(nome)}_${Date.now()}.pdf`,
      titulo: nomeSeguro(nome),
      papel: { largura: pedido.pageW, altura: pedido.pageH },
    });
  } catch (erro) {
    // The sheets say in the user's words what does not fit them.
    const motivo = html === undefined && erro instanceof Error && erro.name === 'Error' ? `\n\n${erro.message}` : '';
    alertar('Erro', `Não foi possível gerar o PDF.${motivo}`);
  }
}

type Exportacao = { arquivo: string; tipo: string; titulo: string; falha: string };

async function exportar({ arquivo, tipo, titulo, falha }: Exportacao, escrever: (uri: string) => Promise<unknown>) {
  try {
    await escrever(pastaCache + arquivo);
    await compartilharArquivo(pastaCache + arquivo, tipo, titulo);
  } catch (erro) {
    if (!/cancel/i.test(String(erro))) alertar('Erro', falha);
  }
}

const FORMATOS = {
  dxf: { tipo: 'application/dxf', falha: 'Não foi possível exportar o DXF.' },
  svg: { tipo: 'image/svg+xml', falha: 'Não foi possível exportar a vista SVG.' },
  csv: { tipo: 'text/csv', falha: 'Não foi possível exportar a planilha.' },
};

export function runDxf({ nome, conteudo = '', ext }: { nome?: string; conteudo?: string; ext?: string }) {
  const formato = ext === 'svg' || ext === 'csv' ? ext : 'dxf';
  const titulo = nomeSeguro(nome || 'Projeto');
  const arquivo = `Projeto_${titulo}_${Date.now()}.${formato}`;
  return exportar({ ...FORMATOS[formato], arquivo, titulo }, (uri) => escreverTexto(uri, conteudo));
}

export function runImagem3d({ nome, img }: { nome?: string; img: string }) {
  const titulo = nomeSeguro(nome || 'Projeto');
  const arquivo = `Projeto_${titulo}_3D_${Date.now()}.jpg`;
  const falha = 'Não foi possível salvar a imagem do 3D.';
  return exportar({ arquivo, tipo: 'image/jpeg', titulo, falha }, (uri) => escreverBase64(uri, base64Da(img)));
}

export function runArquivo({ nome, conteudo = '', mime }: { nome?: string; conteudo?: string; mime?: string }) {
  // Dots alone would name a folder.
  const arquivo = String(nome || 'arquivo.txt').replace(/[^\w.-]|^\.+$/g, '_');
  const falha = 'Não foi possível exportar o arquivo.';
  return exportar({ arquivo, tipo: mime || 'text/plain', titulo: arquivo, falha }, (uri) =>
    escreverTexto(uri, conteudo),
  );
}
