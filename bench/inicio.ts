/** All figures of the home page must cost little more than one scan of the tables that they read. */
import { diaCivilISO } from '@/core/datas';
import { abrirBanco } from '@/core/db/abrir';
import { initSchema } from '@/core/db/esquema';
import { carregarExtrasCards } from '@/features/inicio/cards/extras';
import { loadDash } from '@/features/inicio/numeros';
import { conferirRazao, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const dia = (n: number) => diaCivilISO(new Date(Date.now() + ((n % 400) - 360) * 86_400_000));
const LINHAS = {
  os: (n: number) => ({ status: ['aberta', 'em_andamento', 'concluida'][n % 3], data_prevista: dia(n) }),
  orcamentos: (n: number) => ({ status: ['enviado', 'aprovado', 'rascunho'][n % 3], validade: dia(n), total: n }),
  recibos: (n: number) => ({ status_recibo: n % 5 ? 'recebido' : 'a_receber', data_emissao: dia(n), valor: n }),
  garantias: (n: number) => ({ data_fim: dia(n), cliente_id: n }),
  clientes: (n: number) => ({ nome: `Cliente ${n}`, criado_em: dia(n) }),
  catalogo: (n: number) => ({ descricao: `Item ${n}`, preco: n % 50 }),
};

const bd = await abrirBanco(':memory:');
await initSchema(bd);
for (const [tabela, linha] of Object.entries(LINHAS)) await encherBanco(bd, tabela, 5000, linha);
const { numeros, varredura } = await medianas({
  numeros: () => Promise.all([loadDash(bd), carregarExtrasCards(bd)]),
  varredura: () =>
    Promise.all(Object.keys(LINHAS).map((tabela) => bd.getAllAsync(`SELECT id, _deleted FROM ${tabela}`))),
});
conferirRazao('Home figures, 5,000 rows in each table', numeros, { nome: 'one scan', ms: varredura }, 3);
