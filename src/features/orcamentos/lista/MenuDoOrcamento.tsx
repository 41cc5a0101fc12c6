import { getDb } from '@/core/db/conexao';
import { excluirOrcamento, reprovarOrcamento } from '@/negocio/orcamentos/orcamentos';
import { ehAprovado, faseDoOrcamento } from '@/registros/status/orcamentos';
import { confirmar } from '@/ui/folhas/confirmar';
import { type Entradas, FolhaDeAcoes } from '@/ui/folhas/FolhaDeAcoes';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import {
  abrirPdf,
  copiarLinkAprovacao,
  enviarOrcamentoEmail,
  enviarOrcamentoTelegram,
  enviarWhatsAppAprovacao,
} from '../envio';
import { useAcoesComuns } from '../useAcoesComuns';
import type { LinhaDaLista, ParaMenu } from './consulta';
import { CORES } from './situacao';

type Props = { visible: boolean; menu: ParaMenu; onClose: () => void; recarregar: () => Promise<void> };

/** What a long press on a quote offers. */
export function MenuDoOrcamento({ visible, menu, onClose, recarregar }: Props) {
  const abrir = useAbrir();
  const { handleGerarOS, handleDuplicar, conferirExclusao, podeAprovar } = useAcoesComuns();

  const reprovar = useAcao(async (orcamento: LinhaDaLista) => {
    const pergunta = `Confirmar reprovação do orçamento ${orcamento.numero}?`;
    if (!(await confirmar('Marcar como reprovado', pergunta, { sim: 'Confirmar', destrutivo: true }))) return;
    await reprovarOrcamento(await getDb(), orcamento);
    await recarregar();
  });

  const handleExcluir = useAcao(
    async (orcamento: LinhaDaLista) => {
      if (!conferirExclusao(orcamento)) return;
      const pergunta = `Excluir o orçamento #${orcamento.numero}? Esta ação não pode ser desfeita.`;
      if (!(await confirmar('Excluir orçamento', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
      await excluirOrcamento(await getDb(), orcamento.id);
      await recarregar();
    },
    { mensagem: 'Não foi possível excluir.' },
  );

  const acoesDoOrcamento = ({ orcamento, os, telefone, temProdutos }: ParaMenu): Entradas => {
    const { id } = orcamento;
    const aprovado = ehAprovado(orcamento.status);
    const semResposta = !aprovado && faseDoOrcamento(orcamento.status) !== 'reprovado';
    const compra = { id_orcamento: id, cliente_nome: orcamento.cliente_nome ?? undefined };
    return [
      {
        icon: 'pencil-outline',
        label: 'Editar orçamento',
        run: () => abrir('OrcamentoEdit', { id }),
      },
      telefone !== null &&
        !aprovado && {
          icon: 'comment-text-outline',
          label: 'Enviar link via WhatsApp',
          cor: 'sucesso',
          run: () => enviarWhatsAppAprovacao(orcamento, telefone),
        },
      semResposta &&
        podeAprovar && {
          icon: 'check-circle-outline',
          label: 'Aprovar manualmente',
          cor: 'sucesso',
          run: () => abrir('OrcamentoSignature', { id }),
        },
      semResposta && {
        icon: 'close',
        label: 'Marcar como reprovado',
        cor: 'perigo',
        run: () => reprovar.executar(orcamento),
      },
      aprovado &&
        os !== null && {
          icon: 'wrench-outline',
          label: `Ver OS ${os.numero ?? ''}`,
          run: () => abrir('OSDetail', { id: os.id }),
        },
      aprovado &&
        !os && {
          icon: 'wrench-outline',
          label: 'Gerar OS',
          cor: 'marca',
          run: () => handleGerarOS.executar(orcamento),
        },
      { icon: 'file-document-outline', label: 'Baixar PDF', run: () => abrirPdf(orcamento) },
      { icon: 'email-outline', label: 'Enviar por e-mail', run: () => enviarOrcamentoEmail(orcamento) },
      {
        icon: 'chevron-right',
        label: 'Enviar por Telegram',
        cor: CORES.telegram,
        run: () => enviarOrcamentoTelegram(orcamento),
      },
      { icon: 'link-variant', label: 'Copiar link de aprovação', run: () => copiarLinkAprovacao(orcamento) },
      temProdutos && {
        icon: 'cart-outline',
        label: 'Solicitar compra dos materiais',
        cor: CORES.compra,
        run: () => abrir('SolicitarCompraOrcamento', { ...compra, origem: { screen: 'OrcamentosList' } }),
      },
      {
        icon: 'clipboard-text-outline',
        label: 'Duplicar orçamento',
        run: () => handleDuplicar.executar(orcamento, (copia) => abrir('OrcamentoDetail', { id: copia })),
      },
      {
        icon: 'trash-can-outline',
        label: 'Excluir orçamento',
        cor: 'perigo',
        run: () => handleExcluir.executar(orcamento),
      },
    ];
  };

  return (
    <FolhaDeAcoes
      visible={visible}
      titulo={`Orçamento #${menu.orcamento.numero}`}
      entradas={acoesDoOrcamento(menu)}
      onClose={onClose}
    >
      <Button title="Cancelar" variant="secondary" onPress={onClose} />
    </FolhaDeAcoes>
  );
}
