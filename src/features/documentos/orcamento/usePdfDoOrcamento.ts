import { useMemo } from 'react';
import { resolveServerId } from '@/core/db/fila';
import { useTaxasCartao } from '@/features/empresa/taxas/useTaxasCartao';
import { imagemDaAssinatura } from '@/features/orcamentos/aprovacao/registro';
import { useOrcamentoApprovalLink } from '@/features/orcamentos/aprovacao/useOrcamentoApprovalLink';
import { useOrcamentoAprovacao } from '@/features/orcamentos/aprovacao/useOrcamentoAprovacao';
import { numeroDefinitivo } from '@/registros/numeros';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { resolverImagemParaPdf } from '@/ui/documentos/imagemParaPdf';
import { nomeArquivoPdf } from '@/ui/documentos/nomeArquivoPdf';
import { ehEnderecoWeb } from '@/ui/documentos/seguro';
import { useEmpresaPdf } from '@/ui/documentos/useEmpresaPdf';
import { imagensParaImpressao } from '../compartilhar';
import { codigoPix, type Documento, naVersao, qrOuNada } from '../documento';
import type { Layout } from '../layout/layout';
import { buildOrcamentoPDF } from '../modelo/buildOrcamentoPDF';
import type { Aprovacao, Empresa, Foto, Projeto } from '../modelo/tipos';

/** The preview shows pictures by their addresses, the file carries them inside. */
type Imagens = { empresa: Empresa; fotos: readonly Foto[]; projeto: Projeto | null };

async function resolverProjeto2dParaImpressao(projeto: Projeto | null) {
  const { uri } = await resolverImagemParaPdf(projeto?.snapshotDataUri, 'paginaInteira');
  return uri ? { ...projeto, snapshotDataUri: uri } : null;
}

/** The client's signature is an address, or an image that may lack its type. */
function comAssinatura(aprovacao: Aprovacao): Aprovacao {
  const { assinatura_img: traco } = aprovacao;
  return traco && !ehEnderecoWeb(traco) ? { ...aprovacao, assinatura_img: imagemDaAssinatura(traco) } : aprovacao;
}

type Conteudo = {
  documento: Documento;
  impresso: ReturnType<typeof naVersao>;
  layout: Layout;
  aprovacao: Aprovacao | null;
  link: string | null;
  qrDoLink: string | null;
  qrDoPix: string | null;
};

function montar(conteudo: Conteudo, { empresa, fotos, projeto }: Imagens, preview: boolean) {
  const { documento, impresso, layout, aprovacao, link, qrDoLink, qrDoPix } = conteudo;
  const { cliente, template, config, conta } = documento;
  return buildOrcamentoPDF(
    impresso.orcamento,
    impresso.itens,
    cliente,
    empresa,
    template,
    impresso.condicoes.lista,
    fotos,
    Boolean(config.show_internal_notes),
    layout,
    link,
    preview,
    aprovacao,
    Boolean(config.usar_assinatura_vendedor),
    Boolean(config.usar_slogan_empresa),
    conta,
    qrDoPix,
    projeto,
    qrDoLink,
  );
}

/** The document of one version: its preview and its file come from the same inputs. */
export function usePdfDoOrcamento(documento: Documento, layout: Layout, versaoEscolhida?: number) {
  const { orcamento, config, conta } = documento;
  const serverId = resolveServerId(orcamento);
  const { empresa } = useEmpresaPdf();
  const { taxas } = useTaxasCartao();
  const { approvalLink } = useOrcamentoApprovalLink(serverId);
  const { aprovacaoCliente } = useOrcamentoAprovacao(serverId);
  const link = config.aprovacao_online ? approvalLink : null;
  const projeto = orcamento.incluir_projeto_pdf ? documento.projeto : null;

  const impresso = useMemo(() => naVersao(documento, taxas, versaoEscolhida), [documento, taxas, versaoEscolhida]);
  const pix = conta?.chave_pix ? codigoPix(conta, impresso.orcamento) : null;
  const qrDoPix = useMemo(() => pix && qrOuNada(pix), [pix]);
  const qrDoLink = useMemo(() => link && qrOuNada(link), [link]);

  const conteudo = useMemo(() => {
    const aprovacao = impresso.levaAssinatura && aprovacaoCliente ? comAssinatura(aprovacaoCliente) : null;
    return { documento, impresso, layout, aprovacao, link, qrDoLink, qrDoPix };
  }, [documento, impresso, layout, aprovacaoCliente, link, qrDoLink, qrDoPix]);
  const previa = useMemo(
    () => montar(conteudo, { empresa, fotos: documento.fotos, projeto }, true),
    [conteudo, empresa, documento.fotos, projeto],
  );

  async function compartilharDocumento() {
    const numero = numeroDefinitivo(orcamento.numero);
    const { empresa: impressa, fotos } = await imagensParaImpressao(documento, empresa, layout);
    const imagens = { empresa: impressa, fotos, projeto: await resolverProjeto2dParaImpressao(projeto) };
    await compartilharPdf(montar(conteudo, imagens, false), {
      nome: nomeArquivoPdf('Orçamento', numero, impresso.orcamento.cliente_nome),
      titulo: numero ? `Orçamento #${numero}` : 'Orçamento',
    });
  }

  return { impresso, link, previa, compartilharDocumento };
}
