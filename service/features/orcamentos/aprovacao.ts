import type { Armazem, Registro } from '@service/base/armazem';
import { ehAprovado } from '@service/base/estados';
import { ErroDoServico } from '@service/base/http';
import { acertarVisitaDaOs } from '@service/features/agenda/visitaDaOs';
import { numeroLivreDeOs } from '@service/features/ordens/regras';
import { minutosDaReserva } from '@/negocio/agenda/reserva';
import { lerConteudo } from './valores';

export const estaAprovado = ({ status }: Record<string, unknown>) => ehAprovado(String(status));

const ordensDe = (armazem: Armazem, empresa: number, { id }: Registro) =>
  armazem.listar(empresa, 'os').filter((os) => os.orcamento_id === id || os.id_orcamento === id);

const reservaDe = (armazem: Armazem, empresa: number, { id }: Registro) =>
  armazem.filhos(empresa, 'orcamento_agendamentos', [id])[0];

/** The quote's pre-booking becomes its order's schedule. */
function converterReserva(armazem: Armazem, empresa: number, orcamento: Registro) {
  const reserva = reservaDe(armazem, empresa, orcamento);
  if (!reserva?.data_execucao || ['cancelado', 'concluido'].includes(String(reserva.status))) return undefined;
  armazem.gravar(empresa, 'orcamento_agendamentos', { ...reserva, status: 'convertido' });
  return {
    status: 'agendada',
    data_prevista: reserva.data_execucao,
    hora_prevista: reserva.hora_inicio ?? null,
    duracao_prevista_min: minutosDaReserva(reserva),
  };
}

/** The service order of an approved quote; a second call gives the same one. */
export function gerarOs(armazem: Armazem, empresa: number, orcamento: Registro): Registro {
  const [existente] = ordensDe(armazem, empresa, orcamento);
  if (existente) return existente;
  const { valor, contratados } = lerConteudo(armazem, empresa, orcamento);
  const cliente = armazem.ler(empresa, 'clientes', Number(orcamento.cliente_id));
  const agora = armazem.agora();
  const os = armazem.gravar(empresa, 'os', {
    numero: numeroLivreDeOs(armazem, empresa),
    status: 'aberta',
    tipo: orcamento.tipo_servico === 'manutencao' ? 'manutencao_corretiva' : 'instalacao',
    prioridade: 'normal',
    titulo: orcamento.titulo ?? orcamento.referencia ?? `Orçamento ${orcamento.numero}`,
    cliente_id: orcamento.cliente_id,
    cliente_nome: orcamento.cliente_nome,
    cliente_telefone: cliente?.telefone ?? cliente?.celular ?? null,
    endereco: orcamento.atend_rua ?? cliente?.endereco ?? null,
    exec_numero: orcamento.atend_numero ?? cliente?.numero ?? null,
    exec_complemento: orcamento.atend_complemento ?? cliente?.complemento ?? null,
    bairro: orcamento.atend_bairro ?? cliente?.bairro ?? null,
    cidade: orcamento.atend_cidade ?? cliente?.cidade ?? null,
    estado: orcamento.atend_estado ?? cliente?.estado ?? null,
    valor,
    valor_final: valor,
    orcamento_id: orcamento.id,
    id_orcamento: orcamento.id,
    origem_tipo: 'orcamento',
    origem_rotulo: `Orçamento ${orcamento.numero}`,
    data_abertura: agora,
    criado_em: agora,
    atualizado_em: agora,
    _criador: orcamento._criador,
    ...converterReserva(armazem, empresa, orcamento),
  });
  acertarVisitaDaOs(armazem, empresa, os);
  for (const item of contratados)
    armazem.gravar(empresa, 'os_itens', {
      os_id: os.id,
      tipo: item.tipo,
      descricao: item.descricao,
      quantidade: item.quantidade,
      unidade: item.unidade,
      preco_unitario: item.preco_unit,
      total: item.total,
      ordem: item.ordem,
      catalogo_id: item.catalogo_id,
      executado: 0,
      origem: 'contratado',
    });
  return os;
}

type Aprovacao = { nome_completo: unknown; assinatura_img: unknown; data: unknown; ip?: unknown };

/** Approves a quote in the chosen version, and opens its service order. */
export function aprovarOrcamento(
  armazem: Armazem,
  empresa: number,
  orcamento: Registro,
  versao: number | null,
  aprovacao: Aprovacao,
) {
  const pacote = versao ? armazem.ler(empresa, 'orcamento_pacotes', versao) : undefined;
  const aprovado = armazem.gravar(empresa, 'orcamentos', {
    ...orcamento,
    status: 'aprovado',
    pacote_aprovado_id: pacote?.id ?? null,
    pacote_aprovado_nome: pacote?.nome ?? null,
    atualizado_em: armazem.agora(),
    _aprovacao: aprovacao,
  });
  return gerarOs(armazem, empresa, aprovado);
}

const foiTrabalhada = (armazem: Armazem, empresa: number, os: Registro) =>
  !['aberta', 'agendada', 'cancelada'].includes(String(os.status)) ||
  armazem.filhos(empresa, 'os_apontamentos', [os.id]).length > 0;

/** The quote waits for its answer again, and its order goes. Refused once money or work depend on the approval. */
export function desfazerAprovacao(armazem: Armazem, empresa: number, orcamento: Registro) {
  if (!estaAprovado(orcamento)) return; // as asked: the first answer may have been lost
  const ordens = ordensDe(armazem, empresa, orcamento);
  const daOrdem = (id: unknown) => ordens.some((os) => os.id === id);
  if (orcamento._pagamento) throw new ErroDoServico(409, 'Este orçamento tem pagamento registrado.');
  const recibos = armazem.listar(empresa, 'recibos').filter(({ status_recibo }) => status_recibo !== 'cancelado');
  if (recibos.some((recibo) => recibo.id_orcamento === orcamento.id || daOrdem(recibo.id_os)))
    throw new ErroDoServico(409, 'Este orçamento já tem recibo emitido.');
  if (ordens.some((os) => foiTrabalhada(armazem, empresa, os)))
    throw new ErroDoServico(409, 'A OS deste orçamento já teve execução.');

  for (const visita of armazem.listar(empresa, 'agenda_visitas'))
    if (visita.origem_tipo === 'os' && daOrdem(visita.origem_id)) armazem.excluir(empresa, 'agenda_visitas', visita.id);
  for (const os of ordens) armazem.excluir(empresa, 'os', os.id);
  const reserva = reservaDe(armazem, empresa, orcamento);
  if (reserva?.status === 'convertido')
    armazem.gravar(empresa, 'orcamento_agendamentos', { ...reserva, status: 'nao_confirmado' });
  armazem.gravar(empresa, 'orcamentos', {
    ...orcamento,
    status: 'aguardando_aprovacao',
    pacote_aprovado_id: null,
    pacote_aprovado_nome: null,
    atualizado_em: armazem.agora(),
    _aprovacao: null,
  });
}
