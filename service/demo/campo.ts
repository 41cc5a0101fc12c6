import type { Registro } from '@service/base/armazem';
import { dia, momento } from '@service/base/dias';
import { enderecoExecucaoOs } from '@/negocio/ordens/regras';
import type { ItemDemo } from './catalogo';
import type { Tecnico } from './equipe';
import { escolher, type Gravar, numeroDe } from './semeador';
import { FEITOS_HA, type Linha, somar, type Trabalho, trabalho } from './trabalhos';

/** This week's orders: their state, their day from today, and which of the clients. */
const ORDENS = [
  ['agendada', 2, 0],
  ['agendada', -1, 3],
  ['em_andamento', -1, 6],
  ['concluida', -3, 9],
  ['aberta', 3, 12],
  ['agendada', 0, 15],
  ['em_andamento', 1, 18],
  ['concluida', -2, 22],
  ['aberta', 4, 24],
  ['agendada', 1, 27],
  ['em_andamento', 0, 0],
  ['concluida', -1, 3],
] as const;
const TAREFAS = ['Conferir o material', 'Desligar a energia', 'Testar com o cliente', 'Limpar o local'];
const HORARIOS = [
  ['08:30', '10:00'],
  ['10:30', '12:00'],
  ['14:00', '15:30'],
  ['16:00', '17:30'],
] as const;

type Servico = {
  numero: number;
  em: number;
  abertaEm: number;
  status: string;
  cliente: Registro;
  tecnico: Tecnico;
  trabalho: Trabalho;
};

export function semearTarefasEItens(gravar: Gravar, os_id: number, itens: readonly Linha[], feita = false) {
  for (const [ordem, item] of TAREFAS.entries())
    gravar('os_checklist', {
      os_id,
      item,
      ordem,
      concluido: feita ? 1 : 0,
      obrigatorio: ordem === 2 ? 1 : 0,
    });
  for (const [ordem, item] of itens.entries())
    gravar('os_itens', {
      os_id,
      tipo: item.tipo === 'produto' ? 'material' : 'servico',
      descricao: item.descricao,
      quantidade: item.quantidade,
      unidade: item.unidade,
      preco_unitario: item.preco,
      total: item.total,
      executado: feita ? 1 : 0,
      catalogo_id: item.id,
      origem: 'contratado',
      ordem,
    });
}

export function semearOs(gravar: Gravar, servico: Servico, mais: Record<string, unknown> = {}) {
  const { numero, em, abertaEm, status, cliente, tecnico } = servico;
  const { titulo, vendidas: itens } = servico.trabalho;
  const [inicio, fim] = escolher(HORARIOS, numero);
  const valor = somar(itens);
  const os = gravar('os', {
    numero: numeroDe('OS', numero, abertaEm),
    status,
    tipo: itens.some(({ tipo }) => tipo === 'produto') ? 'instalacao' : 'manutencao_preventiva',
    prioridade: numero % 6 === 5 ? 'urgente' : 'normal',
    titulo,
    descricao: 'Execução do serviço, testes de funcionamento e orientação de uso ao final.',
    obs_interna: 'Levar escada e materiais de fixação.',
    cliente_id: cliente.id,
    cliente_nome: cliente.nome,
    cliente_telefone: cliente.celular,
    endereco: cliente.endereco,
    exec_numero: cliente.numero,
    bairro: cliente.bairro,
    cidade: cliente.cidade,
    estado: cliente.estado,
    cep: cliente.cep,
    tecnico_id: tecnico.id,
    tecnico_nome: tecnico.nome,
    valor,
    valor_final: valor,
    data_abertura: momento(abertaEm, '12:00'),
    data_prevista: dia(em),
    hora_prevista: inicio,
    duracao_prevista_min: 90,
    data_conclusao: status === 'concluida' ? momento(em, '19:00') : null,
    criado_em: momento(abertaEm, '12:00'),
    atualizado_em: momento(Math.min(em, -1), '19:00'),
    ...mais,
  });
  const os_id = os.id;
  semearTarefasEItens(gravar, os_id, itens, status === 'concluida');
  const { id: id_tecnico, nome: usuario_nome, usuario_id } = tecnico;
  gravar('os_tecnicos', { os_id, usuario_id, usuario_nome, id_tecnico, funcao: 'executor' });
  if (numero % 2)
    gravar('os_notas', {
      os_id,
      texto: 'O cliente prefere contato por WhatsApp antes da visita.',
      autor_id: 4,
      autor_nome: 'Helena Prado',
      criado_em: momento(abertaEm, '15:10'),
    });
  if (status !== 'aberta')
    gravar('agenda_visitas', {
      origem_tipo: 'os',
      origem_id: os_id,
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      cliente_telefone: cliente.celular,
      local: enderecoExecucaoOs(os as Parameters<typeof enderecoExecucaoOs>[0]),
      titulo: os.titulo,
      status: status === 'concluida' ? 'concluido' : 'agendado',
      data: os.data_prevista,
      dia_inteiro: 0,
      janela_inicio: inicio,
      janela_fim: fim,
      duracao_prevista_min: 90,
      tecnico_id: tecnico.id,
      auxiliares_json: '[]',
      criado_em: os.criado_em,
    });
  return os;
}

const COMPROMISSOS = [
  ['Reunião com o síndico', 'reuniao', 1, '09:00'],
  ['Avaliar telhado para energia solar', 'visita_tecnica', 2, '15:00'],
  ['Buscar material na distribuidora', 'material', 0, '07:30'],
  ['Renovar o seguro da van', 'lembrete', 6, '10:00'],
] as const;

/** Work of the days around today: orders with their visits, appointments, and a maintenance contract. */
export function semearCampo(
  gravar: Gravar,
  clientes: readonly Registro[],
  tecnicos: readonly Tecnico[],
  itens: readonly ItemDemo[],
) {
  const ordens = ORDENS.map(([status, em, cliente], i) =>
    semearOs(gravar, {
      numero: FEITOS_HA.length + 1 + i,
      em,
      abertaEm: Math.floor(i / 2) - 10,
      status,
      cliente: escolher(clientes, cliente),
      tecnico: escolher(tecnicos, i),
      trabalho: trabalho(itens, i + 8),
    }),
  );
  for (const [i, [titulo, tipo, em, hora]] of COMPROMISSOS.entries()) {
    const cliente = escolher(clientes, i * 11 + 1);
    const tecnico = escolher(tecnicos, i + 1);
    gravar('agenda_compromissos', {
      titulo,
      tipo,
      data: dia(em),
      hora,
      duracao_min: 60,
      status: 'pendente',
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      tecnico_id: tecnico.id,
      tecnico_nome: tecnico.nome,
      notificacao_min: 30,
      presencial: 1,
      criado_em: momento(-3, '12:00'),
    });
  }
  const cliente = escolher(clientes, 20);
  const contrato = gravar('contratos', {
    status: 'ativo',
    tipo: 'manutencao',
    titulo: 'Manutenção preventiva das câmeras',
    cliente_id: cliente.id,
    cliente_nome: cliente.nome,
    data_inicio: dia(-90),
    data_fim: dia(275),
    criado_em: momento(-90, '12:00'),
  }).id;
  for (const em of [-60, 0, 60])
    gravar('contrato_visitas', {
      contrato_id: contrato,
      data_prevista: dia(em + 12),
      data_realizada: em < 0 ? dia(em + 12) : null,
      status: em < 0 ? 'concluida' : 'pendente',
      tecnico_id: tecnicos[0]?.id,
    });
  return ordens;
}
