import { paraData, paraMs } from '@/core/datas';
import { comparar } from '@/core/listas';
import { diaDaVisita, hmDe, motivoRetorno } from '@/features/visitas/jornada/regras';
import type { ItemFila, VisitaDaOperacao } from '@/negocio/operacao/dia';
import { hm } from '@/negocio/visitas/visita';
import { diaEMes, juntar, plural } from '@/ui/textos/formatos';
import { type Central, impedimentoDe, nomeAtendimento } from './central';

export const CORES = { vermelho: '#b91c1c', laranja: '#c2410c' } as const;

/** Where a row of the centre leads. */
export type Alvo =
  { visita: VisitaDaOperacao; alterar?: boolean } | { os: number; preparacao?: boolean } | { planejar: ItemFila };

export type ItemDaFila = {
  nome: string;
  cliente?: string | null;
  detalhe: string;
  alerta?: boolean;
  acao: string;
  alvo: Alvo;
};

export type GrupoDaFila = { titulo: string; ajuda: string; cor?: string; longo?: boolean; data: ItemDaFila[] };

const SOLICITACOES = new Map([
  ['garantia', 'Análise de garantia'],
  ['manutencao', 'Manutenção'],
  ['remarcacao', 'Pedido de outra data'],
]);
const POSTOS: readonly unknown[] = ['emergencial', 'urgente', 'alta', 'normal', 'baixa'];
const URGENCIAS = ['Emergência', 'Urgente', 'Alta'];

const posto = ({ os }: ItemFila) => POSTOS.indexOf(POSTOS.includes(os?.prioridade) ? os?.prioridade : 'normal');
const inicio = (visita: VisitaDaOperacao) => hm(visita.janela_inicio);
const quando = (visita: VisitaDaOperacao) => `${diaEMes(visita.data)} ${inicio(visita)}`.trim();

const daOs = (item: ItemFila) => ({
  nome: item.titulo,
  cliente: item.os?.cliente_nome,
  acao: 'Planejar',
  alvo: { planejar: item },
});

function aPlanejar(item: ItemFila, agora: Date): ItemDaFila {
  const entrada = paraMs(item.os?.criado_em);
  const dias = entrada === null ? null : Math.max(0, Math.floor((agora.getTime() - entrada) / 86_400_000));
  const espera = dias === null ? 'Sem data marcada' : dias ? `Na fila há ${plural(dias, 'dia')}` : 'Entrou hoje';
  const urgencia = URGENCIAS[posto(item)];
  return { ...daOs(item), detalhe: juntar([urgencia, espera]), alerta: !!urgencia || (dias ?? 0) >= 5 };
}

function aguardandoRetorno(item: ItemFila, { pend }: Central): ItemDaFila {
  const pendencia = item.os && pend.get(item.os.id);
  if (!pendencia) return { ...daOs(item), detalhe: `Faltou: ${item.motivo}` };
  const { motivo, descricao, responsavel_nome, retorno_data } = pendencia;
  return {
    ...daOs(item),
    detalhe: juntar([
      motivoRetorno(motivo),
      descricao,
      responsavel_nome,
      retorno_data && `para ${diaEMes(retorno_data)}`,
    ]),
    alerta: motivo === 'material',
  };
}

/** What waits for a decision, most pressing first; only the groups that hold something. */
export function gruposDaFila(central: Central): GrupoDaFila[] {
  const da = (categoria: ItemFila['categoria']) => central.fila.filter((item) => item.categoria === categoria);
  const responsavel = ({ tecnico_id }: VisitaDaOperacao) =>
    tecnico_id ? (central.nomes.get(Number(tecnico_id)) ?? 'técnico') : 'sem responsável';
  const dia = (visita: VisitaDaOperacao) => (diaDaVisita(visita) === central.dia ? 'hoje' : diaEMes(visita.data));
  const daVisita = (visita: VisitaDaOperacao, detalhe: string, acao: string, alterar = false): ItemDaFila => ({
    nome: nomeAtendimento(central, visita),
    cliente: visita.cliente_nome,
    detalhe: detalhe.trim(),
    acao,
    alvo: { visita, alterar },
  });
  const comAlerta = (item: ItemDaFila) => ({ ...item, alerta: true });

  const grupos: GrupoDaFila[] = [
    {
      titulo: 'Solicitações do cliente',
      ajuda: 'Pedidos que aguardam decisão.',
      data: central.solicitacoes_cliente.map(({ os_local_id, titulo, tipo }) => ({
        nome: titulo || 'Atendimento',
        detalhe: SOLICITACOES.get(tipo) ?? tipo,
        alerta: true,
        acao: 'Analisar',
        alvo: { os: os_local_id, preparacao: true },
      })),
    },
    {
      titulo: 'Atendimentos abertos',
      ajuda: 'Chegada registrada em outro dia e sem encerramento.',
      cor: CORES.vermelho,
      data: central.deOutroDia.map((visita) => {
        const chegada = `Chegada ${diaEMes(visita.data)} ${hmDe(paraData(visita.check_in_em))}`;
        return comAlerta(
          daVisita(visita, `${chegada} · ${responsavel(visita)} · sem resultado registrado`, 'Ver visita'),
        );
      }),
    },
    {
      titulo: 'Impedimentos',
      ajuda: 'Resolver antes que vire atraso.',
      cor: CORES.vermelho,
      longo: true,
      data: [...central.impedimentos]
        .sort((a, b) => comparar(a.data + inicio(a), b.data + inicio(b)))
        .map((visita) => {
          const detalhe = juntar([
            impedimentoDe(visita)?.texto,
            responsavel(visita),
            `${dia(visita)} ${inicio(visita)}`,
          ]);
          const item = comAlerta(daVisita(visita, detalhe, 'Abrir'));
          return visita.os_local_id ? { ...item, acao: 'Abrir OS', alvo: { os: visita.os_local_id } } : item;
        }),
    },
    {
      titulo: 'A planejar',
      ajuda: 'OS sem data. Prioridade primeiro, depois as mais antigas.',
      data: da('agendamento')
        .sort((a, b) => posto(a) - posto(b) || comparar(a.os?.criado_em ?? '', b.os?.criado_em ?? ''))
        .map((item) => aPlanejar(item, central.agora)),
    },
    {
      titulo: 'Sem responsável',
      ajuda: 'Definir quem vai.',
      data: da('equipe').map((item) => {
        const { visita, os } = item;
        if (!visita) return { ...daOs(item), detalhe: 'OS com data e sem técnico', acao: 'Definir' };
        const ausente = visita.tecnico_id ? `${responsavel(visita)} de folga` : null;
        return {
          ...daVisita(visita, juntar([quando(visita), ausente]), 'Definir', true),
          cliente: visita.cliente_nome || os?.cliente_nome,
        };
      }),
    },
    {
      titulo: 'Aguardando retorno',
      ajuda: 'Visita parcial ou não feita: falta voltar.',
      cor: CORES.laranja,
      longo: true,
      data: da('retorno').map((item) => aguardandoRetorno(item, central)),
    },
    {
      titulo: 'Atrasadas',
      ajuda: 'Passou do horário e ninguém chegou.',
      cor: CORES.vermelho,
      data: central.atrasadas.map((visita) => {
        const combinado = juntar([`Era para ${dia(visita)}`, inicio(visita)], ', ');
        return comAlerta(daVisita(visita, `${combinado} · ${responsavel(visita)}`, 'Remarcar', true));
      }),
    },
    {
      titulo: 'Confirmar com o cliente',
      ajuda: 'Visitas marcadas sem resposta do cliente.',
      data: da('confirmacao').flatMap(({ visita }) =>
        visita ? daVisita(visita, `${quando(visita)} · ${responsavel(visita)}`, 'Ver visita') : [],
      ),
    },
  ];
  return grupos.filter(({ data }) => data.length > 0);
}

/** The group's title says the rest. */
export const detalheCurto = (detalhe: string) =>
  detalhe.replace(/^(Era para|Chegada) /, '').replace(/ · sem resultado registrado$/, '');
