import { useMemo } from 'react';
import { resolveServerId } from '@/core/db/fila';
import { useTaxasCartao } from '@/features/empresa/taxas/useTaxasCartao';
import { imagemDaAssinatura } from '@/features/orcamentos/aprovacao/registro';
import { useOrcamentoApprovalLink } from '@/features/orcamentos/aprovacao/useOrcamentoApprovalLink';
import { useOrcamentoAprovacao } from '@/features/orcamentos/aprovacao/useOrcamentoAprovacao';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { resolverImagemParaPdf } from '@/ui/documentos/imagemParaPdf';
import { nomeArquivoPdf } from '@/ui/documentos/nomeArquivoPdf';
import { ehEnderecoWeb } from '@/ui/documentos/seguro';
import { useEmpresaPdf } from '@/ui/documentos/useEmpresaPdf';
import { imagensParaImpressao } from '../compartilhar';
import { codigoPix, type Documento, naVersao, qrOuNada } from '../documento';
import type { Layout } from '../layout/layout';
import { buildOrcamentoPDF } from '../modelo/buildOrcamentoPDF';
import { numeroComVersao } from '../modelo/textos';
import type { Empresa, Foto, Projeto } from '../modelo/tipos';

type Imagens = { empresa: Empresa; fotos: readonly Foto[]; projeto: Projeto | null };

async function resolverProjeto2dParaImpressao(projeto: Projeto | null) {
  const { uri } = await resolverImagemParaPdf(projeto?.snapshotDataUri, 'paginaInteira');
  return uri ? { ...projeto, snapshotDataUri: uri } : null;
}

/** The document of one version: its preview and its file come from the same inputs. */
export function usePdfDoOrcamento(documento: Documento, layout: Layout, versaoEscolhida?: number) {
  const serverId = resolveServerId(documento.orcamento);
  const { empresa } = useEmpresaPdf();
  const { taxas } = useTaxasCartao();
  const { approvalLink } = useOrcamentoApprovalLink(serverId);
  const { aprovacaoCliente } = useOrcamentoAprovacao(serverId);
  const link = documento.config.aprovacao_online ? approvalLink : null;
  const projeto = documento.orcamento.incluir_projeto_pdf ? documento.projeto : null;

  const impresso = useMemo(() => naVersao(documento, taxas, versaoEscolhida), [documento, taxas, versaoEscolhida]);
  const pix = documento.conta?.chave_pix && codigoPix(documento.conta, impresso.orcamento);
  const qrDoPix = useMemo(() => pix && qrOuNada(pix), [pix]);
  const qrDoLink = useMemo(() => link && qrOuNada(link), [link]);

  const montar = useMemo(() => {
    const { cliente, template, config, conta } = documento;
    const traco = aprovacaoCliente?.assinatura_img;
    const assinatura_img = traco && !ehEnderecoWeb(traco) ? imagemDaAssinatura(traco) : traco;
    const aprovacao = impresso.levaAssinatura && aprovacaoCliente ? { ...aprovacaoCliente, assinatura_img } : null;
    return (imagens: Imagens, preview: boolean) =>
      buildOrcamentoPDF(
        impresso.orcamento,
        impresso.itens,
        cliente,
        imagens.empresa,
        template,
        impresso.condicoes.lista,
        imagens.fotos,
        Boolean(config.show_internal_notes),
        layout,
        link,
        preview,
        aprovacao,
        Boolean(config.usar_assinatura_vendedor),
        Boolean(config.usar_slogan_empresa),
        conta,
        qrDoPix,
        imagens.projeto,
        qrDoLink,
      );
  }, [documento, impresso, layout, link, aprovacaoCliente, qrDoPix, qrDoLink]);
  const previa = useMemo(
    () => montar({ empresa, fotos: documento.fotos, projeto }, true),
    [montar, empresa, documento.fotos, projeto],
  );

  async function compartilharDocumento() {
    const numero = numeroComVersao(impresso.orcamento);
    const imagens = await imagensParaImpressao(documento, empresa, layout);
    const html = montar({ ...imagens, projeto: await resolverProjeto2dParaImpressao(projeto) }, false);
    await compartilharPdf(html, {
      nome: nomeArquivoPdf('Orçamento', numero, impresso.orcamento.cliente_nome),
      titulo: numero ? `Orçamento #${numero}` : 'Orçamento',
    });
  }

  return { impresso, link, previa, compartilharDocumento };
}
