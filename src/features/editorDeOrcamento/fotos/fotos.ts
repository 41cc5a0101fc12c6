// A quote's photos and the company's bank of them. The push finds new ones by their rows: only later changes are queued.
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync, scheduleAutoPush } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { chaveDeSemNome } from '@/core/sync/nomes/anotacoes';
import { type Citado, Recusa, seguir } from '../estado/orcamento';
import type { Orcamento } from '../formulario';

const TABELA = 'orcamento_fotos';
export const MAXIMO_DE_FOTOS = 12;

type Imagem = { id: number; server_id: number | null; uri: string; uri_local: string | null };
export type Legenda = { titulo: string; data_foto: string; descricao: string };
export type Foto = Imagem & Legenda & { banco_local_id: number | null; banco_servidor_id: number | null };
export type FotoDoBanco = Imagem & { nome: string | null; _dirty: number };

export const lerFotos = (bd: Banco, orcamentoId: number) =>
  bd.getAllAsync<Foto>(
    `SELECT id, server_id, uri, uri_local, banco_local_id, banco_servidor_id, coalesce(titulo, '') AS titulo,
            coalesce(data_foto, '') AS data_foto, coalesce(descricao, '') AS descricao
       FROM ${TABELA} WHERE orcamento_id = ? ORDER BY id`,
    [orcamentoId],
  );

export const lerBancoDeFotos = (bd: Banco) =>
  bd.getAllAsync<FotoDoBanco>(
    'SELECT id, server_id, nome, uri, uri_local, _dirty FROM banco_fotos ORDER BY criado_em DESC, id DESC LIMIT 200',
  );

export const jaEstaNoOrcamento = (fotos: readonly Foto[], { id, server_id }: Citado) =>
  fotos.some((foto) => foto.banco_local_id === id || (server_id && foto.banco_servidor_id === server_id));

export async function adicionarFoto(tx: Banco, { id }: Orcamento, origem: { uri: string } | FotoDoBanco) {
  const fotos = await lerFotos(tx, id);
  if (fotos.length >= MAXIMO_DE_FOTOS) throw new Recusa('Limite atingido', 'Máximo de 12 fotos por orçamento.');
  const doBanco = 'id' in origem ? origem : null;
  if (doBanco && jaEstaNoOrcamento(fotos, doBanco))
    throw new Recusa('Foto já adicionada', 'Esta foto já está neste orçamento.');
  await inserir(tx, TABELA, {
    orcamento_id: id,
    uri: origem.uri,
    titulo: '',
    _dirty: 1,
    ...(doBanco && { uri_local: doBanco.uri_local, banco_local_id: doBanco.id, banco_servidor_id: doBanco.server_id }),
  });
  scheduleAutoPush();
}

export async function adicionarAoBanco(bd: Banco, { uri, nome }: { uri: string; nome?: string }) {
  await inserir(bd, 'banco_fotos', { nome: nome || uri.split('/').at(-1), uri, _dirty: 1 });
  scheduleAutoPush();
}

/** The photo as it is now, without the queued edits that the coming change supersedes. */
async function retomar(tx: Banco, foto: Citado) {
  const atual = await seguir<Foto>(tx, TABELA, foto);
  await tx.runAsync(`DELETE FROM sync_queue WHERE entidade = '${TABELA}' AND entidade_id = ? AND operacao = 'update'`, [
    atual?.id ?? foto.id,
  ]);
  return atual;
}

/** How queued changes name a photo; null where the upload or the link will carry them, or where there is nothing yet. */
async function nomesDe(tx: Banco, orcamento: Orcamento, { id, server_id }: Citado) {
  // One that the service has, but has not named, goes by its id here until a pull tells.
  const nome = server_id ?? ((await configGet(tx, chaveDeSemNome(TABELA, id))) ? id : null);
  return nome && orcamento.server_id ? { id: nome, id_orcamento: orcamento.server_id } : null;
}

const colunasDe = ({ titulo, descricao, data_foto }: Legenda) => ({
  titulo,
  descricao: descricao || null,
  data_foto: data_foto || null,
});

/** The service takes the three texts together: those that the user left alone go as this phone has them by now. */
export async function legendarFoto(tx: Banco, orcamento: Orcamento, aoAbrir: Citado & Legenda, legenda: Legenda) {
  const atual = await retomar(tx, aoAbrir);
  if (!atual) throw new Error('Esta foto não está mais no orçamento.');
  const mudados = soMudados(TABELA, colunasDe(legenda), colunasDe(aoAbrir));
  const valores = { ...colunasDe(atual), ...mudados };
  await atualizar(tx, TABELA, atual.id, { ...valores, _dirty: 1 });
  const nomes = await nomesDe(tx, orcamento, atual);
  if (nomes) await enqueueSync(tx, TABELA, atual.id, 'update', { ...nomes, ...valores });
}

export async function removeFoto(tx: Banco, orcamento: Orcamento, foto: Citado) {
  const atual = await retomar(tx, foto);
  if (!atual) return;
  await tx.runAsync(`DELETE FROM ${TABELA} WHERE id = ?`, [atual.id]);
  const nomes = await nomesDe(tx, orcamento, atual);
  if (nomes) await enqueueSync(tx, TABELA, atual.id, 'delete', nomes);
}
