/** The closure rows of 5,000 orders with 6,000 visits must cost little more than reading those orders. */
import { abrirBanco } from '@/core/db/abrir';
import { initSchema } from '@/core/db/esquema';
import { carregarFechamentoOperacao } from '@/features/operacao/central/fechamento';
import { conferirRazao, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const bd = await abrirBanco(':memory:');
await initSchema(bd);
await encherBanco(bd, 'os', 5000, (n) => ({
  id: n + 1,
  server_id: n + 1,
  numero: `OS-${n}`,
  titulo: `Serviço ${n}`,
  cliente_nome: `Cliente ${n}`,
  status: n % 9 ? 'concluida' : 'aberta',
  criado_em: new Date(Date.now() - n * 3_600_000).toISOString(),
}));
await encherBanco(bd, 'agenda_visitas', 6000, (n) => ({
  origem_tipo: 'os',
  origem_id: 1 + (n % 5000),
  titulo: 'Visita',
  data: '2025-03-12',
  status: 'concluido',
  resultado_visita_json: '{"resultado":"realizado"}',
}));

const { fechamento, ordens } = await medianas({
  fechamento: () => carregarFechamentoOperacao(bd, 'all', 1, true),
  ordens: () =>
    bd.getAllAsync(
      'SELECT id, server_id, numero, titulo, cliente_nome, status, retorno_necessario, _dirty, valor_final, valor_recebido FROM os',
    ),
});
conferirRazao('The closure rows of 5,000 orders', fechamento, { nome: 'a plain read of them', ms: ordens }, 5);
