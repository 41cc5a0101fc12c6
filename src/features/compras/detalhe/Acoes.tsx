import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { idNoServico } from '@/core/db/ids';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Caixa } from '@/ui/folhas/Caixa';
import { Loading } from '@/ui/tela/Loading';
import { useAcao } from '@/ui/tela/useAcao';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { aprovarPedido } from '../pedidos';
import { aparenciaDoStatus, COR_DAS_COMPRAS, type Passo, type Pedido, passosDe } from '../regras';
import { AcaoBtn } from './AcaoBtn';
import { buscarOResultado, usePassos } from './usePassos';

const BOTOES: Record<Passo, { label: string; cor: string; outline?: boolean }> = {
  submeter: { label: '⏳ Enviar para aprovação', cor: COR_DAS_COMPRAS },
  excluir: { label: 'Excluir rascunho', cor: '#ef4444', outline: true },
  estoque: { label: 'Atender do estoque', cor: '#0369a1' },
  aprovar: { label: 'Aprovar e Definir Fornecedor', cor: '#22c55e' },
  cancelar: { label: 'Cancelar solicitação', cor: '#ef4444', outline: true },
  enviar: { label: 'Enviado ao fornecedor', cor: '#3b82f6' },
  receber: { label: 'Confirmar recebimento', cor: '#8b5cf6' },
  pagar: { label: 'Registrar Pagamento', cor: '#15803d' },
};

const EM_BRANCO = { nome: '', contato: '' };

type Props = { pedido: Pedido; quem: { comprador: boolean; solicitante: boolean }; recarregar: () => Promise<void> };

/** What this user can do with the order now. */
export function Acoes({ pedido, quem, recarregar }: Props) {
  const { dar, ocupado } = usePassos(pedido, recarregar);
  const [aprovando, setAprovando] = useState(false);
  const [fornecedor, setFornecedor] = useState(EM_BRANCO);
  const confirmarAprovacao = useAcao(
    async () => {
      if (!fornecedor.nome.trim()) return alertar('Atenção', 'Informe o fornecedor para aprovar.');
      setAprovando(false);
      await aprovarPedido(await getDb(), pedido.id, fornecedor.nome, fornecedor.contato);
      await recarregar();
      buscarOResultado();
      setFornecedor(EM_BRANCO);
      alertar('Aprovado!', 'Pedido aprovado e fornecedor definido. Vai sincronizar assim que houver conexão.');
    },
    { mensagem: 'Não foi possível salvar a aprovação neste aparelho.' },
  );
  const desistir = () => {
    setAprovando(false);
    setFornecedor(EM_BRANCO);
  };

  if (ocupado || (confirmarAprovacao.ocupada && !aprovando)) return <Loading label="Processando..." />;
  if (aparenciaDoStatus(pedido.status).fase === 'fora') return null;
  return (
    <Cartao titulo="Ações">
      {pedido.status === 'pendente' && !quem.comprador && <Texto>⏳ Aguardando aprovação do setor de compras.</Texto>}
      {passosDe(pedido, quem, idNoServico(pedido) !== null).map((passo) => (
        <AcaoBtn
          key={passo}
          {...BOTOES[passo]}
          onPress={() => (passo === 'aprovar' ? setAprovando(true) : dar[passo]())}
        />
      ))}
      {pedido.status === 'pago' && pedido.id_lancamento ? (
        <Aviso tom="sucesso" texto={`Pagamento registrado — Lançamento #${pedido.id_lancamento}`} />
      ) : null}
      <Caixa visible={aprovando} onClose={() => setAprovando(false)}>
        <Coluna gap="md">
          <Texto role="heading" tipo="titulo">
            Aprovar e Definir Fornecedor
          </Texto>
          <Texto cor="secundario">Ao aprovar, esta solicitação vira um Pedido de Compra formal.</Texto>
          <Input
            label="Fornecedor *"
            value={fornecedor.nome}
            onChangeText={(nome) => setFornecedor({ ...fornecedor, nome })}
          />
          <Input
            label="Contato (e-mail ou telefone)"
            autoCapitalize="none"
            value={fornecedor.contato}
            onChangeText={(contato) => setFornecedor({ ...fornecedor, contato })}
          />
          <Linha quebra>
            <Button title="Cancelar" variant="secondary" onPress={desistir} style={{ flexGrow: 1 }} />
            <Button title="Aprovar Pedido" onPress={confirmarAprovacao.executar} style={{ flexGrow: 1 }} />
          </Linha>
        </Coluna>
      </Caixa>
    </Cartao>
  );
}
