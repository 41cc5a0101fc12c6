import { PLATAFORMA } from '@service/base/correio';
import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { notificar } from './rotas';

const NOVIDADES = [
  ['Busca em tudo', 'novidade', 'Encontre clientes, orçamentos, ordens de serviço e itens do catálogo em um só lugar.'],
  ['Lembretes de visita', 'melhoria', 'O aplicativo avisa antes de cada visita, mesmo sem internet.'],
] as const;

/** What the owner and the technician find under the bell. */
export function semearAvisos({ armazem, orcamentos, ordens, passadas }: Demo) {
  const aprovado = orcamentos.find(({ status }) => status === 'aprovado');
  const feita = ordens.find(({ status }) => status === 'concluida');
  const nova = ordens.find(({ status, tecnico_id }) => status === 'agendada' && tecnico_id === 1);
  const paga = passadas.at(-1);
  const avisos = [
    [1, 'recibo_pago', 'Pagamento recebido', `${paga?.cliente_nome} pagou o recibo da instalação.`, -5, {}],
    [
      1,
      'orcamento_aprovado',
      'Orçamento aprovado',
      `${aprovado?.cliente_nome} aprovou o orçamento pelo link.`,
      -3,
      { orcamento_id: aprovado?.id },
    ],
    [
      1,
      'os_status',
      'Serviço concluído',
      `${feita?.tecnico_nome} concluiu o atendimento de ${feita?.cliente_nome}.`,
      -2,
      { os_id: feita?.id },
    ],
    [
      3,
      'os_atribuida',
      'Novo atendimento',
      `Você vai atender ${nova?.cliente_nome}. Confira o endereço e os materiais.`,
      0,
      { os_id: nova?.id },
    ],
  ] as const;
  for (const [usuario, tipo, titulo, corpo, em, dados] of avisos)
    notificar(armazem, EMPRESA_DEMO, usuario, {
      tipo,
      titulo,
      corpo,
      dados,
      lida: Number(em < -4),
      criado_em: momento(em, '00:05'),
    });
  for (const [i, [titulo, categoria, conteudo]] of NOVIDADES.entries())
    armazem.gravar(PLATAFORMA, 'novidades', { titulo, categoria, conteudo, created_at: momento(-i * 9 - 2, '12:00') });
}
