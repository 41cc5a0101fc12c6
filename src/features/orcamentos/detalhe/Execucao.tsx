import type { OrdemDoOrcamento } from '@/negocio/orcamentos/ordens';
import { numeroOS } from '@/registros/numeros';
import { useAbrir } from '@/ui/navegacao/abrir';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Texto } from '@/ui/widgets/Texto';
import { andamentoDaOs, type PreReserva } from './detalhe';

// When the job is done: the date that was held before the approval, and the order after it.

export function CartaoDaOs({ os }: { os: OrdemDoOrcamento }) {
  const abrir = useAbrir();
  return (
    <Cartao onPress={() => abrir('OSDetail', { id: os.id })}>
      <Linha gap="md">
        <Avatar icone="wrench-outline" quadrado />
        <Coluna flex gap={0}>
          <Texto tipo="destaque">{numeroOS(os.numero)}</Texto>
          <Texto tipo="legenda">{andamentoDaOs(os)}</Texto>
        </Coluna>
        <Texto cor="acento" peso="bold">
          Ver OS
        </Texto>
      </Linha>
    </Cartao>
  );
}

type Nomes<T = string> = Readonly<Record<string, T | undefined>>;

const SITUACOES: Nomes<{ label: string; letra: string; tom: string }> = {
  concluido: { label: 'Concluído', letra: 'sucesso', tom: 'sucesso' },
  agendado: { label: 'Agendado', letra: 'neutro', tom: 'info' },
  convertido: { label: 'Virou OS', letra: 'marca', tom: 'aviso' },
  cancelado: { label: 'Cancelada', letra: 'neutro', tom: 'aviso' },
};
const PRE_RESERVA = { label: 'Pré-reserva', letra: 'aviso', tom: 'aviso' };
const PERIODOS: Nomes = {
  manha: 'Manhã',
  tarde: 'Tarde',
  noite: 'Noite',
  comercial: 'Comercial',
  dia_inteiro: 'Dia inteiro',
};
const LEMBRETES: Nomes = {
  '10min': '10 min antes',
  '30min': '30 min antes',
  '1h': '1 hora antes',
  '24h': '24 horas antes',
};

export function CartaoDaPreReserva({ reserva, orcamentoId }: { reserva: PreReserva; orcamentoId: number }) {
  const abrir = useAbrir();
  const { data_execucao, periodo, lembrete, descricao, anotacoes } = reserva;
  const { label, letra, tom } = SITUACOES[reserva.status ?? ''] ?? PRE_RESERVA;
  return (
    <Cartao titulo="Agendamento" icone="calendar-outline" faixa={tom} direita={<Badge label={label} tom={letra} />}>
      <Linha quebra gap="xl">
        <Dado empilhado rotulo="Data" valor={data_execucao && fmt.date(data_execucao)} />
        <Dado empilhado rotulo="Período" valor={periodo && (PERIODOS[periodo] ?? periodo)} />
        <Dado empilhado rotulo="Lembrete" valor={lembrete && (LEMBRETES[lembrete] ?? lembrete)} />
      </Linha>
      {descricao ? <Texto cor="secundario">{descricao}</Texto> : null}
      {anotacoes ? (
        <Texto tipo="legenda" style={{ fontStyle: 'italic' }}>
          {anotacoes}
        </Texto>
      ) : null}
      <Button
        title="Editar agendamento"
        variant="secondary"
        size="sm"
        onPress={() => abrir('OrcamentoEdit', { id: orcamentoId })}
      />
    </Cartao>
  );
}
