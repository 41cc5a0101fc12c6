import { alertar } from '@/platform/alertas';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { arquivoDoPedido, buildPedidoCompraPdfHtml } from '../documento';
import { ehEmail, type LinhaDoPedido, type Pedido } from '../regras';
import { enviarEmail, fraseDaRecusa } from '../servico';
import { AcaoBtn } from './AcaoBtn';
import { exigirNoServico } from './noServico';

/** The order on its way to the supplier: as a file, or by the service's e-mail. */
export function Documento({ pedido, linhas }: { pedido: Pedido; linhas: LinhaDoPedido[] }) {
  const contato = pedido.fornecedor_contato;
  const gerarPdf = useAcao(() => compartilharPdf(buildPedidoCompraPdfHtml(pedido, linhas), arquivoDoPedido(pedido)), {
    mensagem: 'Não foi possível gerar o PDF.',
  });
  const email = useAcao(
    async () => {
      const remoto = await exigirNoServico(pedido.id);
      const pergunta = `Enviar o PDF do pedido para ${contato}?`;
      if (!remoto || !(await confirmar('Enviar por e-mail?', pergunta, { sim: 'Enviar' }))) return;
      await enviarEmail(remoto);
      alertar('Enviado!', `Pedido enviado por e-mail para ${contato}.`);
    },
    { mensagem: fraseDaRecusa('Não foi possível enviar o e-mail.') },
  );
  return (
    <Cartao titulo="Documento">
      <Button
        icone="file-pdf-box"
        title={gerarPdf.ocupada ? 'Gerando PDF…' : 'Gerar PDF do Pedido'}
        onPress={gerarPdf.executar}
      />
      {ehEmail(contato) ? (
        <AcaoBtn
          label={email.ocupada ? 'Enviando…' : 'Enviar por E-mail ao Fornecedor'}
          cor="#3b82f6"
          onPress={email.executar}
        />
      ) : (
        <Texto tipo="legenda">Cadastre um contato em formato de e-mail para enviar direto ao fornecedor.</Texto>
      )}
    </Cartao>
  );
}
