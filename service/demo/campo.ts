import type { Registro } from '@service/base/armazem';
import { arredondar } from '@/core/numeros';
import type { ItemDemo } from './catalogo';
import { dia, escolher, type Gravar, momento } from './semeador';

type Tecnico = { id: number; nome: string };

const ESTADOS = ['aberta', 'agendada', 'em_andamento', 'concluida'];
const TAREFAS = ['Conferir o material', 'Desligar a energia', 'Testar com o cliente', 'Limpar o local'];
const HORARIOS = [
  ['08:30', '10:00'],
  ['10:30', '12:00'],
  ['14:00', '15:30'],
  ['16:00', '17:30'],
] as const;

function semearOs(gravar: Gravar, i: number, cliente: Registro, tecnico: Tecnico, itens: readonly ItemDemo[]) {
  const status = escolher(ESTADOS, i);
  const [inicio, fim] = escolher(HORARIOS, i);
  const valor = arredondar(itens.reduce((soma, item) => soma + item.preco, 0));
  const servico = itens.find(({ tipo }) => tipo === 'servico') ?? itens[0];
  const os = gravar('os', {
    numero: `OS-${String(i + 1).padStart(4, '0')}-${new Date().getFullYear()}`,
    status,
    tipo: i % 3 === 2 ? 'manutencao_corretiva' : 'instalacao',
    prioridade: i % 5 === 4 ? 'urgente' : 'normal',
    titulo: servico?.descricao,
    descricao: 'Levar escada e materiais de fixação.',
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
    data_abertura: momento(-i - 6, '12:00'),
    data_prevista: dia(i - 5),
    hora_prevista: inicio,
    duracao_prevista_min: 90,
    data_conclusao: status === 'concluida' ? momento(i - 5, '19:00') : null,
    criado_em: momento(-i - 6, '12:00'),
    atualizado_em: momento(-i - 5, '12:00'),
  });
  const os_id = os.id;
  for (const [ordem, item] of TAREFAS.entries())
    gravar('os_checklist', {
      os_id,
      item,
      ordem,
      concluido: status === 'concluida' ? 1 : 0,
      obrigatorio: ordem === 2 ? 1 : 0,
    });
  for (const [ordem, item] of itens.entries())
    gravar('os_itens', {
      os_id,
      tipo: item.tipo === 'produto' ? 'material' : 'servico',
      descricao: item.descricao,
      quantidade: 1,
      unidade: item.unidade,
      preco_unitario: item.preco,
      total: item.preco,
      executado: status === 'concluida' ? 1 : 0,
      catalogo_id: item.id,
      origem: 'contratado',
      ordem,
    });
  gravar('os_tecnicos', { os_id, usuario_id: 3, usuario_nome: 'Cícero Batista', id_tecnico: 1, funcao: 'executor' });
  if (i % 2 === 0)
    gravar('os_notas', {
      os_id,
      texto: 'O cliente prefere contato por WhatsApp antes da visita.',
      autor_id: 4,
      autor_nome: 'Helena Prado',
      criado_em: momento(-i - 5, '15:10'),
    });
  if (status !== 'concluida')
    gravar('agenda_visitas', {
      origem_tipo: 'os',
      origem_id: os_id,
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      cliente_telefone: cliente.celular,
      local: [cliente.endereco, cliente.numero].join(', '),
      titulo: os.titulo,
      status: 'agendado',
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
  const ordens = Array.from({ length: 12 }, (_, i) => {
    const doServico = [0, 1].map((j) => escolher(itens, 40 + i * 3 - j * 40));
    return semearOs(gravar, i, escolher(clientes, i * 3), escolher(tecnicos, i), doServico);
  });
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
