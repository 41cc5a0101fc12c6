import { useState } from 'react';
import { diasEntre } from '@/core/datas';
import { comoHora, horaMin } from '@/core/horas';
import { doisDigitos } from '@/core/numeros';
import { cancelarNotif, idDoLembrete, scheduleAgendamentoNotif } from '@/features/notificacoes/lembretes';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { confirmar } from '@/ui/folhas/confirmar';
import { useCarga } from '@/ui/tela/useCarga';
import { useCor } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Nota } from '@/ui/widgets/Cartao';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Dado } from '@/ui/widgets/Dado';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../aspecto';
import { useEditor, useEstado, useGravacao } from '../estado/contexto';
import { cancelar, FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { useCampos } from '../pecas/useCampos';
import { AgWheelPicker } from './AgWheelPicker';
import { PainelDoDia } from './PainelDoDia';
import {
  AGENDAMENTO_NOVO,
  type Agendamento,
  calcAgNotifParams,
  DURACOES,
  deriveAgPeriodo,
  horaDe,
  horaDoFim,
  horasOcupadas,
  mensagemDoAgendamento,
  textoDaDuracao,
} from './regras';
import {
  deleteAgendamento,
  guardarLembrete,
  JA_VIROU_OS,
  lerDiasOcupados,
  lerVizinhos,
  saveAgendamento,
} from './reservas';

const PRE_RESERVA =
  'Pré-reserva: segura o horário na agenda. Quando o orçamento for aprovado e virar OS, vira o agendamento do serviço.';

const NOTAS: Readonly<Record<string, { texto: string; icone?: NomeIcone }>> = {
  convertido: { icone: 'wrench-outline', texto: JA_VIROU_OS },
  cancelado: {
    icone: 'calendar-remove-outline',
    texto: 'Reserva cancelada (orçamento perdido ou vencido). Salvar reativa a reserva.',
  },
  agendado: { texto: 'Confirmado com o cliente. Ao aprovar e gerar a OS, vira o agendamento do serviço.' },
};

const roda = (quantos: number, passo: number) => Array.from({ length: quantos }, (_, i) => doisDigitos(i * passo));
const HORAS = roda(24, 1);
const MINUTOS = roda(12, 5);

type PropsDoHorario = { inicio: string; ocupadas: ReadonlySet<number>; aoMudar: (inicio: string) => void };

function Horario({ inicio, ocupadas, aoMudar }: PropsDoHorario) {
  const hora = horaDe(inicio);
  const minuto = horaMin(inicio) % 60;
  return (
    <Coluna centro>
      <Linha>
        <Texto tipo="numero">{inicio || '09:00'}</Texto>
        {ocupadas.has(hora) && <Badge tom={CORES.produto} label="conflito" />}
      </Linha>
      <Linha>
        <Coluna centro gap={0}>
          <Texto tipo="rotulo">HORA</Texto>
          <AgWheelPicker
            rotulo="Hora"
            valores={HORAS}
            indice={hora}
            ocupados={ocupadas}
            aoEscolher={(nova) => aoMudar(comoHora(nova * 60 + minuto))}
          />
        </Coluna>
        <Texto tipo="numero">:</Texto>
        <Coluna centro gap={0}>
          <Texto tipo="rotulo">MIN</Texto>
          <AgWheelPicker
            rotulo="Minuto"
            valores={MINUTOS}
            indice={Math.round(minuto / 5) % MINUTOS.length}
            aoEscolher={(i) => aoMudar(comoHora(hora * 60 + i * 5))}
          />
        </Coluna>
      </Linha>
    </Coluna>
  );
}

/** Gives the reminder's id; none where none is asked for, or its moment has passed. */
async function lembrar(numero: string, { data, inicio, duracao, lembrete, descricao }: Agendamento) {
  if (!lembrete) return null;
  const { dia, hora } = calcAgNotifParams(inicio, lembrete, data);
  const periodo = deriveAgPeriodo(inicio, duracao);
  const antes = diasEntre(dia, data) * 1440 + horaMin(inicio) - horaMin(hora);
  return scheduleAgendamentoNotif(numero, dia, periodo, `hora:${hora}`, descricao || null, idDoLembrete(antes));
}

export function FolhaDaReserva({ aoFechar }: { aoFechar: () => void }) {
  const { gravarMesmoAprovado: gravar } = useEditor();
  const reserva = useEstado((estado) => estado.reserva);
  const { id, numero } = useEstado((estado) => estado.orcamento);
  const [aoAbrir] = useState(reserva);
  const { campos, mudou, mudar, aoMudar } = useCampos<Agendamento>(aoAbrir ?? AGENDAMENTO_NOVO);
  const { data, inicio, duracao } = campos;
  const { dados: marcados = [] } = useCarga(lerDiasOcupados);
  const { dados: vizinhos } = useCarga((bd) => lerVizinhos(bd, id, data), { assunto: [id, data] });

  const salvar = useGravacao(async () => {
    await gravar((tx, orcamento) => saveAgendamento(tx, orcamento, campos, aoAbrir));
    await cancelarNotif(reserva?.notif_id);
    const lembrete = await lembrar(numero ?? '', campos);
    if (lembrete) await gravar((tx, orcamento) => guardarLembrete(tx, orcamento, lembrete));
    aoFechar();
    alertar('Agendamento salvo!', mensagemDoAgendamento(campos, lembrete !== null));
  });
  const remover = useGravacao(
    async () => {
      if (!(await confirmar('Remover agendamento', 'Remover este agendamento?', { sim: 'Remover', destrutivo: true })))
        return;
      await gravar(deleteAgendamento);
      await cancelarNotif(reserva?.notif_id);
      aoFechar();
    },
    { fixa: 'Não foi possível remover.' },
  );
  const vermelho = useCor('perigo');

  return (
    <FolhaDoEditor
      titulo="Agendamento"
      subtitulo={`Orçamento #${numero ?? ''}`}
      selo={<Badge size="sm" tom="marca" label={reserva ? 'EDITANDO' : 'NOVO'} />}
      mudou={mudou}
      aoFechar={aoFechar}
      botoes={[
        reserva !== null && { title: 'Remover', textStyle: { color: vermelho }, onPress: remover.executar },
        cancelar(aoFechar),
        reserva?.status !== 'convertido' && {
          title: 'Salvar agendamento',
          loading: salvar.ocupada,
          onPress: salvar.executar,
        },
      ]}
    >
      <Aviso tom="marca" icone="calendar-clock-outline" texto={PRE_RESERVA} {...NOTAS[reserva?.status ?? '']} />
      <Texto tipo="rotulo">Data de execução *</Texto>
      <MiniCalendario
        label="Selecionar data"
        value={data}
        markedDates={marcados}
        onChange={aoMudar('data')}
        onClear={() => mudar({ data: '' })}
      />
      {marcados.length > 0 && <Texto tipo="legenda">• Dias marcados no calendário têm compromissos agendados</Texto>}
      {data && vizinhos ? <PainelDoDia vizinhos={vizinhos} /> : null}
      <Texto tipo="rotulo">Horário de início *</Texto>
      <Horario inicio={inicio} ocupadas={horasOcupadas(vizinhos ?? [])} aoMudar={aoMudar('inicio')} />
      <GrupoDeChips rotulo="⏱ Duração">
        {DURACOES.map(([horas, label]) => (
          <Chip key={horas} label={label} selected={horas === duracao} onPress={() => mudar({ duracao: horas })} />
        ))}
      </GrupoDeChips>
      {inicio ? (
        <Nota>
          <Linha entre>
            <Dado empilhado forte rotulo="INÍCIO" valor={inicio} />
            <Texto cor="secundario">{textoDaDuracao(duracao)}</Texto>
            <Dado empilhado forte rotulo="TÉRMINO" valor={horaDoFim(campos)} />
          </Linha>
        </Nota>
      ) : null}
      <Input label="Descrição do serviço" value={campos.descricao} onChangeText={aoMudar('descricao')} />
    </FolhaDoEditor>
  );
}
