import type { Operacao } from '@/core/db/fila';
import type { Registro } from '@/core/db/linhas';
import { ligarAparelho, ligarFuncionalidades } from './aparelho';
import { quemEntrou } from './usuario';

/** One change of a batch, as the service receives it. */
export type Item = { queue_id: number; entity: string; operation: Operacao; data: Registro; temp_id: string };

/** A body, or a whole answer where the status matters. Who throws gives none. */
type Responder = (itens: Item[]) => unknown;

/** Confirms every change of a batch, and names nothing. */
export const confirmarTudo = (itens: Item[]) => ({ synced: itens.map(({ queue_id }) => queue_id) });

/** A signed-in phone whose every answer the test writes by hand: the local service has no part in it. */
export async function ligarTelefoneSemServico() {
  ligarAparelho('https://servico.test');
  const [{ api }, { getDb }, linhas, fila, { useAppStore }, { pull }, { pushAntesDoPull }] = await Promise.all([
    import('@/core/session/api'),
    import('@/core/db/conexao'),
    import('@/core/db/linhas'),
    import('@/core/db/fila'),
    import('@/core/session/estado'),
    import('@/core/sync/chegada/pull'),
    import('@/core/sync/envio/push'),
  ]);
  await ligarFuncionalidades();
  let responder: Responder = () => ({});
  let pedidos: { caminho: string; desde: string | null; itens: Item[] }[] = [];
  const rede: typeof fetch = async (endereco, opcoes) => {
    const pedido = new Request(endereco, opcoes);
    const { pathname, searchParams } = new URL(pedido.url);
    const caminho = pathname.replace('/api/app', '');
    const itens = caminho === '/push' ? await pedido.json() : [];
    pedidos.push({ caminho, desde: searchParams.get('since'), itens });
    const resposta = responder(itens);
    return resposta instanceof Response ? resposta : Response.json(resposta);
  };
  Object.assign(api.defaults, { adapter: 'fetch', env: { ...api.defaults.env, fetch: rede } });
  const bd = await getDb();
  useAppStore.getState().setUser(quemEntrou(1, 'Ana'));

  async function conversar(tarefa: () => Promise<void>, respostas: Responder) {
    [responder, pedidos] = [respostas, []];
    await tarefa().finally(fila.cancelarAutoPush);
    return pedidos;
  }
  const enfileirar = (tabela: string, id: number, operacao: Operacao, payload: Registro) =>
    fila.enqueueSync(bd, tabela, id, operacao, payload).finally(fila.cancelarAutoPush);

  return {
    bd,
    estado: useAppStore.getState,
    enfileirar,
    inserir: (tabela: string, registro: Registro) => linhas.inserir(bd, tabela, registro),
    /** Pulls this answer; gives the time that the phone asked from. */
    puxar: async (resposta: Registro = { clientes: [] }) => (await conversar(pull, () => resposta))[0]?.desde,
    /** Pushes, without the pull that would follow; gives the addresses that were called and the batches' changes. */
    async enviar(respostas: Responder = confirmarTudo) {
      const feitos = await conversar(pushAntesDoPull, respostas);
      return { caminhos: feitos.map(({ caminho }) => caminho), itens: feitos.flatMap(({ itens }) => itens) };
    },
    /** Makes a row and queues its creation. */
    async criar(tabela: string, registro: Registro) {
      const marca = tabela === 'usuarios' ? {} : { _dirty: 1 };
      const id = await linhas.inserir(bd, tabela, { ...registro, ...marca });
      await enfileirar(tabela, id, 'create', registro);
      return id;
    },
    /** Changes a row and queues the change: its deletion, where it is marked as deleted. */
    async mudar(tabela: string, id: number, campos: Registro, payload: Registro = { id, ...campos }) {
      await linhas.atualizar(bd, tabela, id, { ...campos, ...(tabela !== 'usuarios' && { _dirty: 1 }) });
      await (campos._deleted ? enfileirar(tabela, id, 'delete', { id }) : enfileirar(tabela, id, 'update', payload));
    },
    /** The rows of a query, each as its values. */
    ler: async (sql: string) => (await bd.getAllAsync<Registro>(sql)).map(Object.values),
    /** What is left in the queue. */
    fila: () => bd.getAllAsync<Registro>('SELECT * FROM sync_queue ORDER BY id'),
  };
}

export type TelefoneSemServico = Awaited<ReturnType<typeof ligarTelefoneSemServico>>;
