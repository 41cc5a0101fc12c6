import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, type Operacao } from '@/core/db/fila';
import { idNoServico } from '@/core/db/ids';
import { atualizar, inserir, type Registro, reservarId } from '@/core/db/linhas';
import { naLixeira } from '@/core/sync/chegada/lixeiraDeProjetos';
import { reenviarFalha } from '@/core/sync/espera/falhas';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';

/** A row of `projetos_2d`, without its drawing. */
export type Projeto = {
  id: number;
  server_id: number | null;
  nome: string | null;
  /** The client's row on this phone. */
  id_cliente: number | null;
  id_cliente_remoto: number | null;
  cliente_nome: string | null;
  status: string | null;
  revisao: number | null;
  atualizado_em: string | null;
  _dirty: number;
};

export type ClienteDoProjeto = { id: number; nome: string };

export const DESENHO_VAZIO = '{"v":1}';

const COLUNAS =
  'id, server_id, nome, id_cliente, id_cliente_remoto, cliente_nome, status, revisao, atualizado_em, _dirty';

export const listarProjetos = (bd: Banco) =>
  bd.getAllAsync<Projeto>(
    `SELECT ${COLUNAS} FROM projetos_2d WHERE _deleted = 0 ORDER BY atualizado_em DESC, id DESC LIMIT 200`,
  );

/** One in the trash is none, although its row may wait here with unsent photos. */
export const buscarProjeto = (bd: Banco, id: number) =>
  bd.getFirstAsync<Projeto>(`SELECT ${COLUNAS} FROM projetos_2d WHERE id = ? AND NOT ${naLixeira()}`, [id]);

/** A row that waits in the trash gives way to the new one, which takes over its photos. */
export async function inserirProjeto(tx: Banco, projeto: Registro): Promise<void> {
  await tx.runAsync(`DELETE FROM projetos_2d WHERE id = ? AND ${naLixeira()}`, [Number(projeto.id)]);
  await inserir(tx, 'projetos_2d', projeto);
}

/** Clients whose name holds the text, which needs two letters. */
export async function buscarCliente(bd: Banco, texto: string): Promise<ClienteDoProjeto[]> {
  if (texto.trim().length < 2) return [];
  return bd.getAllAsync<ClienteDoProjeto>(
    `SELECT id, coalesce(nullif(nome_fantasia, ''), nome) AS nome FROM clientes c
     WHERE _deleted = 0 AND (c.nome GLOB $texto OR nome_fantasia GLOB $texto) ORDER BY c.nome LIMIT 8`,
    { $texto: padraoDeBusca(texto.trim()) },
  );
}

export const letrasAoAcaso = (quantas: number) =>
  Math.random()
    .toString(36)
    .slice(2, 2 + quantas);

/** Leaves one change waiting: the push reads the row when it sends. */
export async function enfileirarProjeto(tx: Banco, id: number, operacao: 'create' | 'update'): Promise<void> {
  const retiradas = await tx.getAllAsync<{ operacao: Operacao }>(
    `DELETE FROM sync_queue WHERE entidade = 'projetos_2d' AND entidade_id = ? AND operacao <> 'delete'
     RETURNING operacao`,
    [id],
  );
  // Its id may look like one of the service's, which has deleted that project.
  const recriar = retiradas.some((entrada) => entrada.operacao === 'create');
  await enqueueSync(tx, 'projetos_2d', id, recriar ? 'create' : operacao, { id });
}

/** Gives the new project's id. */
export const criarProjeto = (bd: Banco, nome: string, cliente: ClienteDoProjeto | null) =>
  bd.transacao(async (tx) => {
    const id = await reservarId(tx, 'projetos_2d');
    const agora = agoraISO();
    await inserir(tx, 'projetos_2d', {
      id,
      nome: nome.trim(),
      id_cliente: cliente?.id,
      cliente_nome: cliente?.nome,
      status: 'rascunho',
      dados: DESENHO_VAZIO,
      criado_em: agora,
      atualizado_em: agora,
      chave_criacao: `proj-${id}-${letrasAoAcaso(8)}`,
      revisao: 0,
      _dirty: 1,
    });
    await enfileirarProjeto(tx, id, 'update');
    return id;
  });

const NA_FILA = "FROM sync_queue WHERE entidade = 'projetos_2d' AND entidade_id = ?";

/** To the service's trash; a project that never arrived there is gone for good. */
export const excluirProjeto = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    if (idNoServico(await buscarProjeto(tx, id))) {
      // Who restores it wants what was drawn last: that goes first, also where the service had refused it.
      const recusadas = `SELECT id ${NA_FILA} AND falha_permanente = 1`;
      for (const entrada of await tx.getAllAsync<{ id: number }>(recusadas, [id])) await reenviarFalha(tx, entrada.id);
    } else {
      // A creation that went out unanswered stays ahead of the deletion, because the service may have the project, and
      // only its answer tells under which id.
      await tx.runAsync(`DELETE ${NA_FILA} AND NOT (coalesce(enviado, 0) = 1 AND coalesce(falha_permanente, 0) = 0)`, [
        id,
      ]);
    }
    await atualizar(tx, 'projetos_2d', id, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, 'projetos_2d', id, 'delete', { id });
  });
