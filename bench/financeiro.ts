/** Each tab of the finance screen must cost no more than a few plain scans of the receipts. */
import { diaCivilISO, somarDias } from '@/core/datas';
import { abrirBanco } from '@/core/db/abrir';
import { initSchema } from '@/core/db/esquema';
import { LER_ABA } from '@/features/financeiro/financeiro';
import { conferirRazao, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const bd = await abrirBanco(':memory:');
await initSchema(bd);
const dia = (n: number) => somarDias(diaCivilISO(), -(n % 730));
await encherBanco(bd, 'orcamentos', 5000, (n) => ({
  id: n + 1,
  server_id: n + 1,
  status: n % 3 ? 'aprovado' : 'enviado',
  total: n,
  categoria: `Ramo ${n % 7}`,
  criado_em: `${dia(n)}T15:00:00Z`,
  atualizado_em: `${dia(n)}T15:00:00Z`,
}));
await encherBanco(bd, 'recibos', 20_000, (n) => ({
  id_orcamento: n % 5 ? n % 4000 : null,
  cliente_nome: `Cliente ${n % 800}`,
  valor: 100 + (n % 900),
  data_emissao: dia(n),
}));

const ano = { periodo: 'ano', filtro: 'todos' } as const;
const { painel, relatorios, leitura } = await medianas({
  painel: () => LER_ABA.painel(bd, ano),
  relatorios: () => LER_ABA.relatorios(bd, ano),
  leitura: () => bd.getAllAsync('SELECT total(valor) FROM recibos WHERE NOT coalesce(_deleted, 0)'),
});
const base = { nome: 'a plain scan of 20,000 receipts', ms: leitura };
conferirRazao("The panel of a year's finances", painel, base, 20);
conferirRazao("The reports of a year's finances", relatorios, base, 20);
