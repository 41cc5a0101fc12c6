/** The funnel must cost little more than one bare read of what links orders and receipts to quotes. */
import { abrirBanco } from '@/core/db/abrir';
import { initSchema } from '@/core/db/esquema';
import { lerFunil } from '@/features/pipeline/leads';
import { conferirRazao, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const bd = await abrirBanco(':memory:');
await initSchema(bd);
await encherBanco(bd, 'orcamentos', 2000, (n) => ({
  id: n + 1,
  server_id: n + 1,
  status: n % 2 ? 'enviado' : 'aprovado',
  total: n,
  criado_em: new Date(Date.now() - n * 3_600_000).toISOString(),
}));
for (const tabela of ['os', 'recibos']) await encherBanco(bd, tabela, 5000, (n) => ({ id_orcamento: (n * 3) % 2000 }));

const { funil, ligacoes } = await medianas({
  funil: () => lerFunil(bd),
  ligacoes: () => bd.getAllAsync('SELECT id_orcamento FROM os UNION ALL SELECT id_orcamento FROM recibos'),
});
conferirRazao('The funnel of 2,000 quotes', funil, { nome: 'a bare read of the links', ms: ligacoes }, 10);
