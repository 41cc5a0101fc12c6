import { useMemo, useState } from 'react';
import { nomeNaFila, resolveServerId } from '@/core/db/fila';
import { useTaxasCartao } from '@/features/empresa/taxas/useTaxasCartao';
import { propostaConfigCompleto } from '@/features/orcamentos/proposta/completa';
import { usePropostaComercialConfig } from '@/features/orcamentos/proposta/usePropostaComercialConfig';
import { numeroDefinitivo } from '@/registros/numeros';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { nomeArquivoPdf } from '@/ui/documentos/nomeArquivoPdf';
import { PreviaDoDocumento } from '@/ui/documentos/PreviaDoDocumento';
import { useEmpresaPdf } from '@/ui/documentos/useEmpresaPdf';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Rodape } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import { FALHA_DO_PDF, imagensParaImpressao } from '../compartilhar';
import { type Documento, naVersao } from '../documento';
import { usePdfLayoutConfig } from '../layout/usePdfLayoutConfig';
import type { Empresa, Foto } from '../modelo/tipos';
import { Ferramentas, TelaDoDocumento } from '../TelaDoDocumento';
import { buildPropostaComercialPDF } from './buildPropostaComercialPDF';

/** The preview is as wide as the printed page, and the phone scales it to its screen. */
const comoFolha = (html: string) => html.replace('width=device-width,initial-scale=1,maximum-scale=3', 'width=794');

export const PropostaComercialPDFScreen = ({ route }: PropsTela<'PropostaComercialPDF'>) => (
  <TelaDoDocumento id={route.params.id} titulo="Proposta Comercial">
    {(documento) => <Proposta documento={documento} />}
  </TelaDoDocumento>
);

function Proposta({ documento }: { documento: Documento }) {
  const abrir = useAbrir();
  const serverId = resolveServerId(documento.orcamento);
  const { empresa } = useEmpresaPdf();
  const { taxas } = useTaxasCartao();
  const { config: layout } = usePdfLayoutConfig(serverId);
  const { config: conteudo, loading } = usePropostaComercialConfig(serverId);
  const [zoom, setZoom] = useState(1);
  const completo = propostaConfigCompleto(conteudo);

  const montar = useMemo(() => {
    const { orcamento, itens, condicoes, composicao } = naVersao(documento, taxas);
    const assinada = Boolean(documento.config.usar_assinatura_vendedor);
    return (imagens: { empresa: Empresa; fotos: readonly Foto[] }) =>
      buildPropostaComercialPDF(
        orcamento,
        itens,
        documento.cliente,
        imagens.empresa,
        conteudo,
        condicoes.lista,
        imagens.fotos,
        layout,
        composicao,
        assinada,
      );
  }, [documento, taxas, conteudo, layout]);
  const previa = useMemo(
    () => comoFolha(montar({ empresa, fotos: documento.fotos })),
    [montar, empresa, documento.fotos],
  );

  const compartilhar = useAcao(async () => {
    const { orcamento } = naVersao(documento, taxas);
    const numero = numeroDefinitivo(orcamento.numero);
    const html = montar(await imagensParaImpressao(documento, empresa, layout));
    await compartilharPdf(html, {
      nome: nomeArquivoPdf('Proposta comercial', numero, orcamento.cliente_nome),
      titulo: numero ? `Proposta Comercial #${numero}` : 'Proposta Comercial',
    });
  }, FALHA_DO_PDF);
  const configurar = () => abrir('PropostaComercial', { orcamentoId: nomeNaFila(documento.orcamento) });

  if (!completo)
    return (
      <Coluna flex centro gap="lg" style={{ justifyContent: 'center', padding: spacing.xxl }}>
        <Ico name="alert-outline" size={48} color="aviso" />
        <Texto role="heading" tipo="titulo" cor="aviso">
          Configuração pendente
        </Texto>
        <Texto cor="secundario" centro>
          Para gerar a Proposta Comercial é necessário completar a configuração: preencher a abertura, pelo menos 3
          diferenciais e 3 etapas da metodologia (com título e descrição), o texto de garantia/termos e definir a
          validade (entre 1 e 365 dias).
        </Texto>
        <Button title="Configurar conteúdo da proposta" onPress={configurar} />
      </Coluna>
    );
  return (
    <>
      <Ferramentas>
        <Link icone="tune-variant" texto="Configurar" onPress={configurar} />
        <Linha gap="xs">
          <BotaoDeIcone
            icone="minus"
            rotulo="Diminuir zoom"
            disabled={zoom <= 0.5}
            onPress={() => setZoom(zoom - 0.25)}
          />
          <Texto peso="bold" anuncia>
            {zoom * 100}%
          </Texto>
          <BotaoDeIcone icone="plus" rotulo="Aumentar zoom" disabled={zoom >= 3} onPress={() => setZoom(zoom + 0.25)} />
        </Linha>
      </Ferramentas>
      <PreviaDoDocumento html={loading ? undefined : previa} zoom={zoom} />
      <Rodape>
        <Button
          title="Compartilhar PDF"
          icone="share-variant-outline"
          loading={compartilhar.ocupada}
          onPress={compartilhar.executar}
        />
      </Rodape>
    </>
  );
}
