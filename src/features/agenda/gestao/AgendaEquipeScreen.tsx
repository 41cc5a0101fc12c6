import { useState } from 'react';
import { FlatList } from 'react-native';
import { STATUS_OS, type StatusOs } from '@/registros/status/ordens';
import { doStatus } from '@/registros/status/tabela';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { lerOrdensDaEquipe, type Ordem } from './ordensDaEquipe';

/** An order in another state shows it as it is stored. */
const CORES: Readonly<Partial<Record<StatusOs, string>>> = {
  aberta: '#1d4ed8',
  agendada: '#0891b2',
  em_andamento: '#b45309',
};

/** Who has which open order, and which have nobody. */
export function AgendaEquipeScreen() {
  const abrir = useAbrir();
  const carga = useCarga(lerOrdensDaEquipe);
  const { refreshControl } = useAtualizar(carga.recarregar);
  const [filtro, setFiltro] = useState<number | 'todos'>('todos');
  const filtros = [
    { id: 'todos', nome: 'Todos' } as const,
    ...(carga.dados?.tecnicos ?? []),
    { id: 0, nome: 'Sem técnico' },
  ];
  return (
    <Tela
      titulo="Agenda da Equipe"
      subtitulo="OS em aberto por técnico"
      voltar
      naBarra={
        <Fileira>
          {filtros.map(({ id, nome }) => (
            <Chip key={id} label={nome} selected={id === filtro} onPress={() => setFiltro(id)} />
          ))}
        </Fileira>
      }
    >
      <Carga
        carga={carga}
        tituloDaFalha="Erro ao carregar"
        falha="Não foi possível carregar a agenda da equipe. Verifique sua conexão."
      >
        {({ ordens }) => (
          <FlatList
            data={ordens.filter(({ tecnico_id }) => filtro === 'todos' || tecnico_id === filtro)}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <CartaoDaOrdem os={item} onPress={() => abrir('OSDetail', { id: item.id })} />}
            ListEmptyComponent={
              <EmptyState
                icon="account-group-outline"
                title="Nenhuma OS em aberto"
                description="Não há ordens de serviço pendentes para este filtro."
              />
            }
            refreshControl={refreshControl}
            contentContainerStyle={estiloDeLista}
          />
        )}
      </Carga>
    </Tela>
  );
}

function CartaoDaOrdem({ os, onPress }: { os: Ordem; onPress: () => void }) {
  const cor = doStatus(CORES, os.status);
  const situacao = cor && doStatus(STATUS_OS, os.status)?.label;
  return (
    <Cartao onPress={onPress}>
      <Linha>
        <Coluna flex gap={2}>
          <Texto tipo="legenda" peso="bold" cor="marca">{`#${os.numero ?? ''}`}</Texto>
          <Texto tipo="destaque" linhas={1}>
            {os.titulo || os.cliente_nome || 'Sem título'}
          </Texto>
          <Texto tipo="legenda">{os.tecnico_nome || 'Sem técnico atribuído'}</Texto>
        </Coluna>
        <Coluna style={{ alignItems: 'flex-end' }}>
          <Badge size="sm" tom={cor ?? 'neutro'} label={situacao ?? os.status} />
          <Texto tipo="legenda">{diaOuTexto(os.data_prevista) || 'Sem data'}</Texto>
        </Coluna>
      </Linha>
    </Cartao>
  );
}
