import { lerRecusa } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useTom } from '@/ui/tema/cores';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { type Decisao, decidirDesconto, lerPedidosDeDesconto, type PedidoDeDesconto, percentual } from './descontos';

const RECUSAS: Readonly<Record<number, string | undefined>> = {
  403: 'Só o administrador pode decidir.',
  409: 'Este pedido já foi decidido por outra pessoa.',
};

function perguntar({ numero, desconto_pct_solicitado }: PedidoDeDesconto, decisao: Decisao) {
  const qual = `${percentual(desconto_pct_solicitado)} no orçamento ${numero ?? ''}`;
  return decisao === 'aprovar'
    ? confirmar('Aprovar desconto?', `O desconto de ${qual} será liberado e o vendedor poderá enviar ao cliente.`, {
        sim: 'Aprovar',
      })
    : confirmar('Rejeitar desconto?', `O pedido de ${qual} será rejeitado.`, { sim: 'Rejeitar', destrutivo: true });
}

export function AprovacoesDescontoScreen() {
  const pedidos = useConsulta(async () => (await lerPedidosDeDesconto()).pendencias);
  const { refreshControl } = useAtualizar(pedidos.recarregar, { sincronizar: false });
  const decidir = useAcao(
    async (pedido: PedidoDeDesconto, decisao: Decisao) => {
      if (!(await perguntar(pedido, decisao))) return;
      await decidirDesconto(pedido.id, decisao);
      pedidos.mudar((antes) => antes.filter(({ id }) => id !== pedido.id));
    },
    {
      porLinha: ({ id }, _decisao) => id,
      aoFalhar(erro) {
        alertar(
          'Não foi possível concluir',
          RECUSAS[lerRecusa(erro).status ?? 0] ?? 'Verifique a conexão e tente de novo.',
        );
        void pedidos.recarregar();
      },
    },
  );

  const { dados = [], erro, estado } = pedidos;
  const quantos = plural(dados.length, 'pedido pendente', 'pedidos pendentes');
  const conteudo = () => {
    if (estado === 'carregando') return <Loading fullscreen />;
    if (erro) {
      const title =
        lerRecusa(erro).status === 403
          ? 'Só o administrador da empresa pode aprovar descontos.'
          : 'Não foi possível carregar. Verifique a conexão e tente de novo.';
      return (
        <EmptyState
          iconName="alert-circle-outline"
          title={title}
          actionLabel="Tentar de novo"
          onAction={pedidos.recarregar}
        />
      );
    }
    if (dados.length === 0)
      return (
        <EmptyState
          iconName="check-decagram-outline"
          title="Nenhum pedido pendente"
          description="Quando um vendedor pedir desconto acima do limite, o pedido aparece aqui."
        />
      );
    return dados.map((pedido) => (
      <Pedido key={pedido.id} pedido={pedido} ocupado={decidir.ocupadaEm(pedido.id)} decidir={decidir.executar} />
    ));
  };
  return (
    <Tela
      titulo="Aprovação de descontos"
      subtitulo={estado === 'carregando' ? 'Carregando…' : erro ? undefined : quantos}
      voltar
    >
      <Pagina refreshControl={refreshControl}>{conteudo()}</Pagina>
    </Tela>
  );
}

type Props = {
  pedido: PedidoDeDesconto;
  ocupado: boolean;
  decidir: (pedido: PedidoDeDesconto, decisao: Decisao) => void;
};

function Pedido({ pedido, ocupado, decidir }: Props) {
  const perigo = useTom('perigo');
  const sucesso = useTom('sucesso');
  const { numero, created_at } = pedido;
  const quando = created_at ? ` em ${fmt.date(created_at)}` : '';
  return (
    <Cartao>
      <Linha topo>
        <Coluna flex gap={2}>
          <Texto tipo="destaque">{numero || 'Orçamento'}</Texto>
          <Texto cor="secundario">{pedido.cliente_nome || 'Cliente'}</Texto>
        </Coluna>
        <Coluna gap={0} style={{ alignItems: 'flex-end' }}>
          <Texto tipo="numero" cor="aviso">
            {percentual(pedido.desconto_pct_solicitado)}
          </Texto>
          <Texto tipo="legenda">de desconto</Texto>
        </Coluna>
      </Linha>
      <Texto cor="secundario">
        {`Total ${fmt.brl(Number(pedido.total) || 0)} · pedido por ${pedido.usuario_nome || 'Vendedor'}${quando}`}
      </Texto>
      <Linha>
        <Button
          title="Rejeitar"
          rotulo={`Rejeitar desconto do orçamento ${numero ?? ''}`}
          variant="outline"
          disabled={ocupado}
          onPress={() => decidir(pedido, 'rejeitar')}
          style={{ flex: 1, borderColor: perigo.texto }}
          textStyle={{ color: perigo.texto }}
        />
        <Button
          title="Aprovar"
          rotulo={`Aprovar desconto do orçamento ${numero ?? ''}`}
          loading={ocupado}
          onPress={() => decidir(pedido, 'aprovar')}
          style={{ flex: 1, backgroundColor: sucesso.cheio }}
        />
      </Linha>
    </Cartao>
  );
}
