/** With 5,000 quotes, 1,000 of them with versions, and 2,500 orders, the list must cost little more than its query. */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { lerLista, SQL_DA_LISTA } from '@/features/orcamentos/lista/consulta';
import { filtrar, SEM_FILTROS } from '@/features/orcamentos/lista/filtros';
import { conferirRazao, medianas } from './apoio/medida';
import { encherBanco } from './apoio/volume';

const STATUS = ['aprovado', 'rascunho', 'aprovado', 'aguardando_aprovacao'];

const bd = await novoBanco();
await encherBanco(bd, 'orcamentos', 5000, (n) => ({
  id: n + 1,
  server_id: n + 1,
  numero: `ORC-${n}`,
  status: STATUS[n % 4],
  total: 1000 + n,
  validade: '2026-03-01',
  cliente_nome: `Cliente ${n}`,
  referencia: 'Câmeras da garagem',
  categoria: `Categoria ${n % 9}`,
  tipo_servico: 'instalacao',
  usuario_criador_nome: 'Rafael Nogueira',
  criado_em: new Date(Date.UTC(2025, 0, 1, (n * 7919) % 9000)).toISOString(),
}));
// Every fifth quote has two versions, and each quote four lines.
await encherBanco(bd, 'orcamento_pacotes', 2000, (n) => ({
  id: n + 1,
  orcamento_id: 5 * Math.floor(n / 2) + 1,
  nome: `V${n}`,
}));
await encherBanco(bd, 'orcamento_itens', 20_000, (n) => {
  const orcamento = Math.floor(n / 4);
  const linha = n % 4;
  const pacote_id = orcamento % 5 === 0 && linha < 2 ? (orcamento / 5) * 2 + linha + 1 : null;
  return { id: n + 1, orcamento_id: orcamento + 1, pacote_id, tipo: n % 2 ? 'produto' : 'servico', total: 250 };
});
await encherBanco(bd, 'os', 2500, (n) => ({
  id: n + 1,
  numero: `OS-${n}`,
  orcamento_id: 2 * n + 1,
  id_orcamento: 2 * n + 1,
}));

const { lista, consulta } = await medianas({
  consulta: () => bd.getAllAsync(`${SQL_DA_LISTA} ORDER BY criado_em DESC`),
  async lista() {
    const { linhas, hoje } = await lerLista(bd);
    return filtrar(linhas, SEM_FILTROS, hoje);
  },
});
conferirRazao('loading the list of 5,000 quotes', lista, { nome: 'its bare query', ms: consulta }, 4);
