import { useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { numeroOS } from '@/registros/numeros';
import { aceitaAssinatura, ehAprovado, podeVirar } from '@/registros/status/orcamentos';
import { type Entradas, FolhaDeAcoes } from '@/ui/folhas/FolhaDeAcoes';
import { useAbrir } from '@/ui/navegacao/abrir';
import { type Cor, useContorno, useCor, useTom } from '@/ui/tema/cores';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import {
  abrirLinkNavegador,
  copiarLinkAprovacao,
  enviarOrcamentoEmail,
  enviarOrcamentoTelegram,
  enviarWhatsAppComValor,
  exigirServerId,
} from '../envio';
import { MEIOS_DE_PAGAMENTO, rotuloDoMeio } from '../pagamento';
import { COR_DO_WHATSAPP } from './cores';
import type { DetalheOrcamento } from './detalhe';
import type { Acoes } from './useAcoes';

type Props = { detalhe: DetalheOrcamento; total: number; acoes: Acoes };

/** The foot of the detail, with the sheets that it opens. */
export function BarraDeAcoes({ detalhe, total, acoes }: Props) {
  const abrir = useAbrir();
  const contorno = useContorno();
  const [folha, setFolha] = useState<'link' | 'mais' | 'pagamento'>();
  const fechar = () => setFolha(undefined);
  const { orcamento, telefone, os } = detalhe;
  const { id, status } = orcamento;
  const { pagamento } = acoes;
  const aprovado = ehAprovado(status);
  const origem = { id_orcamento: id, cliente_nome: orcamento.cliente_nome ?? undefined };

  const marcarPagamento = () => exigirServerId(orcamento) && setFolha('pagamento');

  const mais: Entradas = [
    telefone !== null &&
      !aprovado && {
        icon: 'whatsapp',
        label: 'Enviar link de aprovação via WhatsApp',
        run: () => enviarWhatsAppComValor(orcamento, telefone, total),
      },
    acoes.podeAprovar &&
      aceitaAssinatura(status) && {
        icon: 'check-circle-outline',
        label: 'Aprovar manualmente',
        cor: 'sucesso',
        ocupada: acoes.ocupado,
        run: acoes.aprovarManual,
      },
    podeVirar(status, 'reprovado') && {
      icon: 'close-circle-outline',
      label: 'Marcar como reprovado',
      run: () => acoes.mudarStatus('reprovado'),
    },
    aprovado &&
      os !== null && {
        icon: 'wrench-outline',
        label: `Abrir ${numeroOS(os.numero)}`,
        run: () => abrir('OSDetail', { id: os.id }),
      },
    aprovado && !os && { icon: 'wrench-outline', label: 'Gerar OS', run: acoes.handleGerarOS },
    aprovado &&
      acoes.podeAprovar && { icon: 'undo-variant', label: 'Desfazer aprovação', run: acoes.desfazerAprovacao },
    { icon: 'email-outline', label: 'Enviar por e-mail', run: () => enviarOrcamentoEmail(orcamento) },
    { icon: 'send-outline', label: 'Enviar por Telegram', run: () => enviarOrcamentoTelegram(orcamento) },
    { icon: 'link-variant', label: 'Copiar link de aprovação', run: () => copiarLinkAprovacao(orcamento) },
    detalhe.itens.some(({ tipo }) => tipo === 'produto') && {
      icon: 'cart-outline',
      label: 'Solicitar compra dos materiais',
      run: () =>
        abrir('SolicitarCompraOrcamento', { ...origem, origem: { screen: 'OrcamentoDetail', params: { id } } }),
    },
    acoes.podeReceber &&
      pagamento.pago && {
        icon: 'cash-check',
        label: `Pago via ${rotuloDoMeio(pagamento.meio)} (desfazer)`,
        cor: 'sucesso',
        run: acoes.desfazerPagamentoLocal,
      },
    acoes.podeReceber &&
      !pagamento.pago &&
      aprovado && { icon: 'cash', label: 'Marcar como pago', run: marcarPagamento },
    { icon: 'content-copy', label: 'Duplicar orçamento', separada: true, run: acoes.duplicar },
    { icon: 'trash-can-outline', label: 'Excluir orçamento', cor: 'perigo', run: acoes.excluir },
  ];

  const online: Entradas = [
    {
      icon: 'link-variant',
      label: 'Copiar link do orçamento online',
      descricao: 'Para colar no WhatsApp, e-mail ou onde preferir',
      run: () => copiarLinkAprovacao(orcamento),
    },
    {
      icon: 'eye-outline',
      label: 'Pré-visualizar como o cliente vê',
      descricao: 'Não conta como visualização do cliente',
      run: () => abrirLinkNavegador(orcamento),
    },
  ];

  const meios = MEIOS_DE_PAGAMENTO.map(({ chave, rotulo, icone }) => ({
    icon: icone,
    label: rotulo,
    run: () => acoes.registrarPagamento(chave),
  }));

  return (
    <Linha gap={6} quebra={letrasGrandes()}>
      <Botao icone="file-pdf-box" texto="PDF" cor="marca" onPress={() => abrir('OrcamentoPDF', { id })} />
      {telefone && <Botao icone="whatsapp" texto="WhatsApp" cor={COR_DO_WHATSAPP} onPress={acoes.enviarWhatsApp} />}
      {aprovado && acoes.podeEmitirRecibo && (
        <Botao
          icone="receipt-text-outline"
          texto="Recibo"
          cor="sucesso"
          onPress={() => abrir('ReciboCreate', origem)}
        />
      )}
      {!aprovado && <Botao icone="link-variant" texto="Link" onPress={() => setFolha('link')} />}
      <BotaoDeIcone
        icone="dots-horizontal"
        cor="texto"
        rotulo="Mais ações"
        onPress={() => setFolha('mais')}
        style={[estilos.mais, { borderColor: contorno }]}
      />

      <FolhaDeAcoes visible={folha === 'mais'} titulo="Mais ações" entradas={mais} espera={300} onClose={fechar} />
      <FolhaDeAcoes
        visible={folha === 'link'}
        titulo="Orçamento online"
        entradas={online}
        espera={250}
        onClose={fechar}
      />
      <FolhaDeAcoes
        visible={folha === 'pagamento'}
        titulo="Como o pagamento foi recebido?"
        entradas={meios}
        onClose={fechar}
      >
        <Button title="Cancelar" variant="secondary" onPress={fechar} />
      </FolhaDeAcoes>
    </Linha>
  );
}

/** Narrow enough for three beside each other on a small phone. Without a colour it is outlined. */
function Botao({ icone, texto, cor, onPress }: { icone: NomeIcone; texto: string; cor?: Cor; onPress: () => void }) {
  const tom = useTom(cor);
  const clara = cor === COR_DO_WHATSAPP;
  const fundo = clara ? tom.cor : tom.cheio;
  const letra = useCor(clara ? palette.neutral900 : cor ? 'branco' : 'acento');
  const estreito = useWindowDimensions().width < 360;
  return (
    <Toque
      onPress={onPress}
      style={[estilos.botao, cor ? { backgroundColor: fundo } : { borderWidth: 1.5, borderColor: tom.texto }]}
    >
      {!estreito && <Ico name={icone} size={18} color={letra} />}
      <Texto peso="bold" cor={letra} exata linhas={1} style={{ flexShrink: 1 }}>
        {texto}
      </Texto>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  botao: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    minHeight: 48,
    paddingHorizontal: spacing.xs,
    borderRadius: radius.lg,
  },
  mais: { height: 48, marginLeft: 'auto', borderWidth: 1, borderRadius: radius.lg },
});
