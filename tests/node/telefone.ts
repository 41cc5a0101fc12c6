import { SENHA_DEMO } from '@service/demo';
import { ligarAparelho, ligarFuncionalidades } from './aparelho';
import type { Memoria } from './memoria';

/**
 * A phone with somebody signed in, as far as synchronising goes. With the memory of an earlier one, it starts again;
 * with `rede`, its requests go there instead of the network.
 */
export async function ligarTelefone(
  servico: string,
  email = 'marina@demo.com.br',
  memoria?: Memoria,
  rede?: typeof fetch,
) {
  const guardada = ligarAparelho(servico, memoria);
  const [
    { api },
    { getDb },
    linhas,
    fila,
    { useAppStore },
    login,
    { prepararBancoParaEntrada },
    sincronizar,
    push,
    pull,
    encerrar,
  ] = await Promise.all([
    import('@/core/session/api'),
    import('@/core/db/conexao'),
    import('@/core/db/linhas'),
    import('@/core/db/fila'),
    import('@/core/session/estado'),
    import('@/core/session/login'),
    import('@/core/acesso/entrada'),
    import('@/core/sync/sincronizar'),
    import('@/core/sync/envio/push'),
    import('@/core/sync/chegada/pull'),
    import('@/core/acesso/encerrar'),
  ]);
  await ligarFuncionalidades();
  if (rede) Object.assign(api.defaults, { adapter: 'fetch', env: { ...api.defaults.env, fetch: rede } });
  const bd = await getDb();
  const lembrado = await login.getStoredUser();
  const user = lembrado ?? (await login.login(email, SENHA_DEMO)).user;
  await prepararBancoParaEntrada(user, lembrado ? 'abertura' : 'login');
  useAppStore.getState().setUser(user);
  return {
    memoria: guardada,
    bd,
    estado: useAppStore.getState,
    ...sincronizar,
    ...push,
    ...pull,
    ...encerrar,
    enqueueSync: fila.enqueueSync,
    inserir: linhas.inserir,
    atualizar: linhas.atualizar,
    /** The rows of a query, for short. */
    ler: <Linha = Record<string, unknown>>(sql: string) => bd.getAllAsync<Linha>(sql),
    /** Makes a record here and queues its creation with these fields, or with `payload`. */
    async criar(tabela: string, registro: Record<string, unknown>, payload: Record<string, unknown> = registro) {
      return bd.transacao(async (tx) => {
        const id = await linhas.inserir(tx, tabela, { ...registro, _dirty: 1 });
        await fila.enqueueSync(tx, tabela, id, 'create', payload);
        return id;
      });
    },
    /** Changes a record here and queues the change. */
    async mudar(
      tabela: string,
      id: number,
      campos: Record<string, unknown>,
      payload: Record<string, unknown> = campos,
    ) {
      await bd.transacao(async (tx) => {
        await linhas.atualizar(tx, tabela, id, { ...campos, _dirty: 1 });
        await fila.enqueueSync(tx, tabela, id, 'update', payload);
      });
    },
  };
}

export type Telefone = Awaited<ReturnType<typeof ligarTelefone>>;
