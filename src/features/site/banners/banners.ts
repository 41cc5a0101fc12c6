/*
 * Keeps the site's banners in the local `site_banners` table and queues each change for the
 * service. Every write runs in one transaction that touches the row and, where the service has to
 * hear of it, adds the queue entry through the same `tx`. Changing a banner needs its `server_id`,
 * so edits and switching on or off both go through `mudar`, which reads that id first. Lists leave
 * out rows marked `_deleted`.
 */
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { desistirDeCriacaoPendente } from '@/core/sync/espera/falhas';

const TABELA = 'site_banners';

export type DadosDoBanner = { nome: string; imagem: string; imagem_mobile: string | null; link: string | null };
export type Banner = DadosDoBanner & { id: number; server_id: number | null; ativo: number };

export const listarBanners = (bd: Banco) =>
  bd.getAllAsync<Banner>(
    `SELECT id, server_id, nome, imagem, imagem_mobile, link, ativo FROM site_banners
     WHERE coalesce(_deleted, 0) = 0 ORDER BY id DESC`,
  );

/**
 * Blank optional texts become null, so a link of only spaces is stored as no link. `editarBanner`
 * passes both sides through here, so added outer spaces do not count as a change.
 */
const limpar = ({ nome, imagem, imagem_mobile, link }: DadosDoBanner): DadosDoBanner => ({
  nome: nome.trim(),
  imagem,
  imagem_mobile: imagem_mobile || null,
  link: link?.trim() || null,
});

export const criarBanner = (bd: Banco, dados: DadosDoBanner) =>
  bd.transacao(async (tx) => {
    // The same object feeds the row and the queue entry; `_dirty` goes into the row alone.
    const banner = { ...limpar(dados), ativo: true };
    await enqueueSync(tx, TABELA, await inserir(tx, TABELA, { ...banner, _dirty: 1 }), 'create', banner);
  });

/** Read anew each time: the service may have named the banner since a screen showed it. */
const idNoServico = async (bd: Banco, id: number) =>
  (await bd.getFirstAsync<Pick<Banner, 'server_id'>>('SELECT server_id FROM site_banners WHERE id = ?', [id]))
    ?.server_id;

/** False, and nothing changes, while the service does not know the banner. */
const mudar = (bd: Banco, id: number, campos: Registro) =>
  bd.transacao(async (tx) => {
    const server_id = await idNoServico(tx, id);
    if (!server_id) return false;
    // Nothing differs, so no row is marked and nothing is queued, yet the caller gets true as for
    // a saved edit.
    if (Object.keys(campos).length === 0) return true;
    await atualizar(tx, TABELA, id, { ...campos, _dirty: 1 });
    await enqueueSync(tx, TABELA, id, 'update', { server_id, ...campos });
    return true;
  });

export const editarBanner = (bd: Banco, id: number, dados: DadosDoBanner, aoAbrir: DadosDoBanner) =>
  mudar(bd, id, soMudados(TABELA, limpar(dados), limpar(aoAbrir)));
export const ligarBanner = (bd: Banco, id: number, ativo: boolean) => mudar(bd, id, { ativo });

/** A banner whose creation is on its way stays hidden, and its deletion waits for the service's id. */
export const excluirBanner = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    const server_id = await idNoServico(tx, id);
    // The pending creation is given up only when there is no `server_id`, because `||` stops at
    // the first true side. The answer 'enviado' keeps the row, hidden, for the queued deletion;
    // any other answer removes it at once.
    if (server_id || (await desistirDeCriacaoPendente(tx, TABELA, id)) === 'enviado') {
      await atualizar(tx, TABELA, id, { _deleted: 1, _dirty: 1 });
      await enqueueSync(tx, TABELA, id, 'delete', { server_id });
    } else await tx.runAsync('DELETE FROM site_banners WHERE id = ?', [id]);
  });
