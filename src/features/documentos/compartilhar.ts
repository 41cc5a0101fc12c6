import { motivoDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { type EmpresaPdf, empresaParaImpressao } from '@/ui/documentos/empresaPdf';
import { resolverFotosParaImpressao } from '@/ui/documentos/imagemParaPdf';
import type { Documento } from './documento';
import { type Layout, ligado } from './layout/layout';

export const FALHA_DO_PDF = {
  titulo: 'Erro ao gerar PDF',
  mensagem: (erro: unknown) => motivoDaFalha(erro, 'Não foi possível compartilhar o documento.'),
};

/** The company and the photos with their pictures inside. A missing logo or signature is announced, and left out. */
export async function imagensParaImpressao({ fotos, config }: Documento, identidade: EmpresaPdf, layout: Layout) {
  const embutidas = await resolverFotosParaImpressao(fotos);
  const { empresa, aviso } = await empresaParaImpressao(identidade, {
    mostrarLogo: ligado(layout, 'pdf_show_logo'),
    mostrarAssinatura: Boolean(config.usar_assinatura_vendedor) && ligado(layout, 'pdf_mostrar_assinatura'),
  });
  if (aviso) alertar('Documento sem imagem', aviso);
  return { empresa, fotos: embutidas };
}
