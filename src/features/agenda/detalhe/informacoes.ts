import type { DetalheDoEvento } from '@/features/visitas/detalheDoEvento';
import { textoDaConfirmacao } from '@/negocio/operacao/dia';
import { textoChegada } from '@/negocio/visitas/promessa';
import { fechada, hm, rotuloVisita, textoDoResultado } from '@/negocio/visitas/visita';
import { fmt, juntar } from '@/ui/textos/formatos';
import type { NomeIcone } from '@/ui/widgets/Ico';
import type { EventoAgenda } from '../eventos';

export type Detalhe = DetalheDoEvento<EventoAgenda>;

const SITUACOES = {
  pendente: 'Não confirmado',
  agendado: 'Agendado',
  concluido: 'Concluído',
  em_execucao: 'Em execução',
  a_caminho: 'A caminho',
  cancelado: 'Cancelado',
};

export const situacaoDe = (dados: Detalhe) => rotuloVisita(dados, SITUACOES) || 'Agendado';
export const enderecoDe = ({ local }: Detalhe) => local || '';

/** A stored instant on this phone's clock. */
export const horaLocal = (instante: string | null | undefined) => (instante ? fmt.hora(instante) : '');

export type Informacao = readonly [rotulo: string, icone: NomeIcone, valor: string | null | undefined];

function daVisita(dados: Detalhe): Informacao[] {
  // Nothing is left to prepare for a visit that is over.
  const prontidao = fechada(dados) ? undefined : dados.prontidao;
  const motivos = prontidao ? [...prontidao.bloqueios, ...prontidao.avisos].map(({ texto }) => texto) : [];
  return [
    ['CONFIRMAÇÃO DO CLIENTE', 'account-check-outline', textoDaConfirmacao(dados)],
    [
      'SINCRONIZAÇÃO',
      'cloud-outline',
      dados.sincronizacao || (dados._dirty ? 'Alteração salva no aparelho' : 'Sincronizado'),
    ],
    ['PRONTIDÃO', 'clipboard-check-outline', juntar([prontidao?.rotulo, ...motivos])],
    [
      'RESULTADO DA VISITA',
      'clipboard-check-outline',
      dados.resultado_visita_json && (textoDoResultado(dados) || 'Resultado registrado'),
    ],
    ['CHEGADA COMBINADA', 'clock-outline', textoChegada(dados)],
  ];
}

/** The lines of the sheet that have something to say. */
export function informacoesDe(dados: Detalhe): Informacao[] {
  const { ev } = dados;
  const visita = ev.fonte === 'agenda_visita';
  const dia = fmt.date((dados.data ?? ev.data).slice(0, 10));
  const todas: Informacao[] = [
    ...(visita ? daVisita(dados) : []),
    ['QUANDO', 'calendar-blank-outline', juntar([dia, ev.hora, ev.duracao_min ? `${ev.duracao_min} min` : null])],
    ['EQUIPE', 'account-group-outline', dados.equipe_nome],
    ['RESPONSÁVEL', 'account-hard-hat', ev.tecnico_nome || dados.tecnico_nome],
    ['ENDEREÇO', 'map-marker-outline', enderecoDe(dados)],
    ['TELEFONE', 'phone-outline', dados.cli_fone],
    [visita ? 'O QUE O CLIENTE PEDIU' : 'OBSERVAÇÕES', 'text-box-outline', dados.descricao],
    ['CHEGADA', 'progress-clock', horaLocal(dados.check_in_em)],
    ['SAÍDA', 'check-circle-outline', horaLocal(dados.check_out_em)],
  ];
  return todas.filter(([, , valor]) => valor);
}

/** What the event itself puts into the messages to its client. */
export const dadosDasMensagens = (dados: Detalhe) => ({
  cliente: dados.cli_nome,
  tecnico: dados.ev.tecnico_nome || dados.tecnico_nome,
  data: dados.data ?? dados.ev.data,
  hora: dados.chegada_ate ? `${hm(dados.janela_inicio)}–${hm(dados.chegada_ate)}` : dados.ev.hora,
  endereco: enderecoDe(dados),
});
