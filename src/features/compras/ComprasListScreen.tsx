import { useState } from 'react';
import { FlatList } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { fmt } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ehComprador, listarPedidos } from './pedidos';
import { ABAS_COMPRAS, COR_DAS_COMPRAS, combina, MOTIVOS_COMPRA, type Pedido, RESTRITO, SEM_NUMERO } from './regras';
import { SeloDoStatus } from './SeloDoStatus';

export function ComprasListScreen({ navigation }: PropsTela<'ComprasList'>) {
  const usuarioId = useAppStore(({ user }) => user?.id);
  const [status, setStatus] = useState('');
  const [busca, setBusca] = useState('');
  const carga = useCarga(
    async (bd) => ({ pedidos: await listarPedidos(bd, status), comprador: await ehComprador(bd, usuarioId) }),
    { assunto: [status] },
  );
  const { refreshControl } = useAtualizar(carga.recarregar);
  return (
    <Tela
      titulo="Compras"
      subtitulo="Pedidos de compra"
      icone="cart-outline"
      acento={COR_DAS_COMPRAS}
      menu
      aba="Menu"
      acoes={<BotaoDaBarra rotulo="+ Novo" onPress={() => navigation.navigate('CompraCreate')} />}
    >
      <CampoDeBusca value={busca} onChangeText={setBusca} placeholder="Buscar número, fornecedor..." />
      <Abas opcoes={ABAS_COMPRAS} valor={status} aoMudar={setStatus} />
      <Carga carga={carga}>
        {({ pedidos, comprador }) => (
          <FlatList
            data={pedidos.filter((pedido) => combina(pedido, busca, comprador))}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <CartaoDoPedido
                pedido={item}
                comprador={comprador}
                onPress={() => navigation.navigate('CompraDetail', { id: item.id })}
              />
            )}
            refreshControl={refreshControl}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={estiloDeLista}
            ListEmptyComponent={
              <EmptyState
                iconName="cart-outline"
                title="Nenhum pedido encontrado"
                description={status ? `Sem pedidos com status "${status}"` : 'Crie o primeiro pedido de compra'}
              />
            }
          />
        )}
      </Carga>
    </Tela>
  );
}

function CartaoDoPedido({ pedido, comprador, onPress }: { pedido: Pedido; comprador: boolean; onPress: () => void }) {
  const motivo = MOTIVOS_COMPRA[pedido.motivo ?? '']?.curto;
  const fornecedor = comprador && pedido.fornecedor;
  return (
    <Cartao onPress={onPress} style={{ gap: 6 }}>
      <Linha quebra entre>
        <Texto peso="bold" cor="acento">
          {pedido.numero || SEM_NUMERO}
        </Texto>
        <Linha gap="xs">
          {motivo && <Badge size="sm" tom="acento" label={motivo} />}
          <SeloDoStatus status={pedido.status} />
        </Linha>
      </Linha>
      <Coluna gap={0}>
        <Texto tipo="destaque" cor={fornecedor ? 'texto' : 'secundario'} linhas={1}>
          {fornecedor || (comprador ? 'Fornecedor não informado' : RESTRITO)}
        </Texto>
        <Texto tipo="legenda" linhas={1}>
          Solicitante: {pedido.solicitante_nome}
        </Texto>
      </Coluna>
      {pedido._dirty ? <Badge size="sm" tom="aviso" label="⟳ Aguardando sync" /> : null}
      <Linha gap="xs">
        <Texto tipo="titulo" flex>
          {fmt.brl(pedido.total ?? 0)}
        </Texto>
        {pedido.data_necessidade ? (
          <>
            <Ico name="calendar-clock-outline" color="secundario" />
            <Texto tipo="legenda">{diaOuTexto(pedido.data_necessidade)}</Texto>
          </>
        ) : null}
      </Linha>
    </Cartao>
  );
}
