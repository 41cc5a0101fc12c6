import { PLATAFORMA } from '@service/base/correio';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO, escolher, momento } from '@service/demo/semeador';
import { notificar } from './rotas';

const NOVIDADES = [
  ['Busca em tudo', 'novidade', 'Encontre clientes, orçamentos, ordens de serviço e itens do catálogo em um só lugar.'],
  ['Lembretes de visita', 'melhoria', 'O aplicativo avisa antes de cada visita, mesmo sem internet.'],
] as const;

/** What the owner and the technician find under the bell. */
export function semearAvisos({ armazem, clientes }: Demo) {
  const [ana, bruna, caio] = [0, 1, 2].map((i) => escolher(clientes, i * 3).nome);
  const avisos = [
    [1, 'recibo_pago', 'Pagamento recebido', `${caio} pagou o recibo da instalação.`, -4, 1],
    [1, 'os_status', 'Serviço concluído', `Cícero Batista concluiu o atendimento de ${bruna}.`, -1, 0],
    [1, 'orcamento_aprovado', 'Orçamento aprovado', `${ana} aprovou o orçamento pelo link.`, 0, 0],
    [3, 'os_atribuida', 'Novo atendimento', `Você vai atender ${ana}. Confira o endereço e os materiais.`, 0, 0],
  ] as const;
  for (const [usuario, tipo, titulo, corpo, em, lida] of avisos)
    notificar(armazem, EMPRESA_DEMO, usuario, { tipo, titulo, corpo, lida, criado_em: momento(em, '00:05') });
  for (const [i, [titulo, categoria, conteudo]] of NOVIDADES.entries())
    armazem.gravar(PLATAFORMA, 'novidades', { titulo, categoria, conteudo, created_at: momento(-i * 9 - 2, '12:00') });
}
