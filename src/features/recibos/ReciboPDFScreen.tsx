import { useState } from 'react';
import { compartilharTexto } from '@/platform/documentos';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { empresaParaImpressao } from '@/ui/documentos/empresaPdf';
import { nomeArquivoPdf } from '@/ui/documentos/nomeArquivoPdf';
import { PreviaDoDocumento } from '@/ui/documentos/PreviaDoDocumento';
import { useEmpresaPdf } from '@/ui/documentos/useEmpresaPdf';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { SempreEscuro, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { lerParaImprimir } from './consultas';
import { buildHTML } from './documento/buildHTML';
import { EscolhaDoModelo } from './EscolhaDoModelo';
import { resumoDoRecibo } from './regras';

export const ReciboPDFScreen = (props: PropsTela<'ReciboPDF'>) => (
  <SempreEscuro value>
    <Documento {...props} />
  </SempreEscuro>
);

function Documento({ navigation, route }: PropsTela<'ReciboPDF'>) {
  const { id, template = 'formal' } = route.params;
  const [modelo, setModelo] = useState(template);
  const carga = useCarga((bd) => lerParaImprimir(bd, id), { assunto: [id] });
  const { empresa } = useEmpresaPdf();
  const lido = carga.dados;

  const compartilharDocumento = useAcao(
    async () => {
      if (!lido) return;
      const { recibo, pagamentos, cliente, itens } = lido;
      const impressa = await empresaParaImpressao(empresa, { mostrarAssinatura: false });
      await compartilharPdf(buildHTML(modelo, recibo, pagamentos, cliente, impressa.empresa, itens), {
        nome: nomeArquivoPdf('Recibo', recibo.numero, recibo.cliente_nome),
        titulo: `Recibo #${recibo.numero}.pdf`,
      });
    },
    { mensagem: 'Não foi possível gerar o PDF.' },
  );
  const compartilharResumo = () =>
    // A share that was dismissed is nothing to tell.
    lido &&
    compartilharTexto(resumoDoRecibo(lido.recibo, lido.pagamentos), `Recibo #${lido.recibo.numero}`).catch(
      () => undefined,
    );

  return (
    <Tela
      titulo="Documento"
      acoes={<BotaoDaBarra rotulo="Cancelar" onPress={navigation.goBack} />}
      rodape={
        lido && (
          <Linha>
            <Button title="Resumo" variant="outline" onPress={compartilharResumo} />
            <Button
              title="Compartilhar PDF"
              loading={compartilharDocumento.ocupada}
              onPress={compartilharDocumento.executar}
              style={{ flex: 1 }}
            />
          </Linha>
        )
      }
    >
      <Carga carga={carga}>
        {(dados) =>
          dados ? (
            <>
              <Coluna style={{ padding: spacing.md }}>
                <EscolhaDoModelo valor={modelo} dica="noDocumento" aoMudar={setModelo} />
                <Texto tipo="legenda" centro>
                  Role para visualizar · Dois toques para zoom
                </Texto>
              </Coluna>
              <PreviaDoDocumento
                key={modelo}
                scripts={false}
                html={buildHTML(modelo, dados.recibo, dados.pagamentos, dados.cliente, empresa, dados.itens)}
              />
            </>
          ) : (
            <EmptyState iconName="receipt-text" title="Recibo não encontrado." />
          )
        }
      </Carga>
    </Tela>
  );
}
