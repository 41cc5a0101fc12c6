import type { Banco } from '@/core/db/banco';
import { configApagar, configCriar, configGet, configSet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { resolveMediaUrl, SERVER_URL } from '@/core/session/api';
import { chaveDe, enviarLinhas, imagem, type Linha, NESTE_APARELHO } from '@/core/sync/envio/enviarLinhas';
import { enviarArquivo } from '@/core/sync/envio/envios';
import { esperaOrcamento, pedirOrcamento } from '@/core/sync/espera/descartar';
import { nomear } from '@/core/sync/nomes/identidade';
import { lembrarSemNome, reconhecerSemNome } from '@/core/sync/nomes/semNome';
import type { Trabalho } from '@/core/sync/trabalho';
import { semRede } from '@/platform/rede';

type Resposta = { ok?: boolean; id?: number; server_id?: number; path?: string; url?: string };

/** The company's bank of photos. */
export async function enviarBancoDeFotos(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `SELECT * FROM banco_fotos WHERE _dirty = 1 AND server_id IS NULL AND ${NESTE_APARELHO}`;
  await enviarLinhas(
    trabalho,
    consulta,
    async ({ id, uri, nome }) => {
      const client_uuid = await chaveDe(bd, 'banco_fotos', id);
      const { ok, server_id, path, url } = await enviarArquivo<Resposta>(trabalho, '/banco-fotos', imagem(uri, nome), {
        client_uuid,
      });
      if (!ok || !server_id) return;
      await bd.transacao(async (tx) => {
        await nomear(tx, 'banco_fotos', id, server_id);
        await atualizar(tx, 'banco_fotos', id, { path, uri: SERVER_URL + url, uri_local: uri, _dirty: 0 });
        await tx.runAsync('UPDATE orcamento_fotos SET banco_servidor_id = ? WHERE banco_local_id = ?', [server_id, id]);
      });
    },
    { maximo: 20 },
  );
}

const LEGENDA = ['titulo', 'descricao', 'data_foto'];
const legendaDe = (foto: Linha) => JSON.stringify(LEGENDA.map((campo) => foto[campo] || null));

/** The photo has a name now: what was written about it, and the service lacks, follows as a change. */
async function enviarLegenda(tx: Banco, foto: Linha, nomes: Registro): Promise<void> {
  const legenda = recortar(foto, LEGENDA);
  await atualizar(tx, 'orcamento_fotos', foto.id, { ...legenda, _dirty: 1 });
  await enqueueSync(tx, 'orcamento_fotos', foto.id, 'update', { ...nomes, ...legenda });
}

/** Photos taken for quotes, once their quote is known to the service. */
export async function enviarFotosDosOrcamentos(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `
    SELECT f.*, o.server_id AS orcamento FROM orcamento_fotos f JOIN orcamentos o ON o.id = f.orcamento_id
    WHERE coalesce(enviada, 0) = 0 AND banco_local_id IS NULL AND ${NESTE_APARELHO} AND o.server_id IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async (foto) => {
      const { id, uri, uri_local, orcamento, titulo, descricao, data_foto } = foto;
      // The service answers a repeated upload without reading it: it may have the caption of any attempt.
      const tentativa = `legenda_enviada:${id}`;
      await configCriar(bd, tentativa, legendaDe(foto));
      if ((await configGet(bd, tentativa)) !== legendaDe(foto)) await configSet(bd, tentativa, 'várias');
      const { ok, id: nome } = await enviarArquivo<Resposta>(
        trabalho,
        `/orcamentos/${orcamento}/fotos/upload`,
        imagem(uri),
        {
          client_uuid: await chaveDe(bd, 'orcamento_fotos', id),
          titulo: titulo || null,
          descricao: descricao || null,
          data_foto: data_foto || null,
        },
      );
      if (!ok || !nome) return;
      await bd.transacao(async (tx) => {
        const atual = await tx.getFirstAsync<Linha>('SELECT * FROM orcamento_fotos WHERE id = ?', [id]);
        const nomes = { id: nome, id_orcamento: orcamento };
        const enviada = await configGet(tx, tentativa);
        await tx.runAsync('DELETE FROM app_config WHERE chave = ?', [tentativa]);
        if (!atual) return enqueueSync(tx, 'orcamento_fotos', id, 'delete', nomes); // deleted during the upload
        await nomear(tx, 'orcamento_fotos', id, nome);
        await atualizar(tx, 'orcamento_fotos', id, { enviada: 1, uri_local: uri_local ?? uri, _dirty: 0 });
        if (legendaDe(atual) !== enviada) await enviarLegenda(tx, atual, nomes);
      });
    },
    { maximo: 20 },
  );
}

/** The photos of a quote that pulls have brought: after a lost answer, one of them is the one made here. */
const comNome = (tx: Banco, orcamento: Linha[string] = null) =>
  tx.getAllAsync<Registro>(
    `SELECT f.server_id AS id, o.server_id AS orcamento_id, f.uri FROM orcamento_fotos f
       JOIN orcamentos o ON o.id = f.orcamento_id WHERE o.server_id = ? AND f.server_id IS NOT NULL`,
    [orcamento],
  );

/**
 * Links a photo of the bank to a quote. The service would link it once more after a lost answer. So the next pull brings
 * the quote whole, and what that has gained since the first attempt is this photo; until then there is no second one.
 */
async function ligar({ api, bd }: Trabalho, { id, orcamento, foto, uri }: Linha): Promise<Resposta> {
  const alvo = Number(orcamento);
  const tentativa = `ligacao_da_foto:${id}`;
  const endereco = resolveMediaUrl(String(uri));
  const iguais = (await comNome(bd, alvo))
    .filter((outra) => resolveMediaUrl(String(outra.uri)) === endereco)
    .map((outra) => Number(outra.id));
  const antes = lerJson(await configGet(bd, tentativa));
  if (Array.isArray(antes)) {
    if (await esperaOrcamento(bd, alvo)) return {};
    const nova = iguais.find((outra) => !antes.includes(outra));
    if (nova) return { ok: true, id: nova };
  }
  if (!(await semRede()))
    await bd.transacao(async (tx) => {
      await configCriar(tx, tentativa, JSON.stringify(iguais));
      await pedirOrcamento(tx, alvo);
    });
  return (await api.post<Resposta>(`/orcamentos/${alvo}/fotos/banco`, { id_foto: foto }, { leOk: true })).data;
}

/** Photos of quotes that the bank already has are only linked. */
export async function ligarFotosDoBanco(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `
    SELECT f.id, o.server_id AS orcamento, coalesce(f.banco_servidor_id, b.server_id) AS foto, coalesce(b.uri, f.uri) AS uri
    FROM orcamento_fotos f JOIN orcamentos o ON o.id = f.orcamento_id LEFT JOIN banco_fotos b ON b.id = f.banco_local_id
    WHERE f._dirty = 1 AND coalesce(f.enviada, 0) = 0 AND f.banco_local_id IS NOT NULL
      AND o.server_id IS NOT NULL AND coalesce(f.banco_servidor_id, b.server_id) IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async (linha) => {
      const { id, orcamento, foto, uri } = linha;
      const data = await ligar(trabalho, linha);
      if (!data.ok) return;
      await bd.transacao(async (tx) => {
        await configApagar(tx, `ligacao_da_foto:${id}`);
        const atual = await tx.getFirstAsync<Linha>('SELECT * FROM orcamento_fotos WHERE id = ?', [id]);
        if (atual && data.id) await nomear(tx, 'orcamento_fotos', id, data.id);
        await atualizar(tx, 'orcamento_fotos', id, { enviada: 1, banco_servidor_id: foto, _dirty: 0 });
        // Without an answer that names the photo, a pull does: what is queued about it waits for that.
        const nomes = { id: data.id ?? id, id_orcamento: orcamento };
        if (!data.id) await lembrarSemNome(tx, 'orcamento_fotos', id, { orcamento_id: orcamento, uri });
        if (!atual)
          await enqueueSync(tx, 'orcamento_fotos', id, 'delete', nomes); // deleted meanwhile
        // The link carries nothing of what was written about the photo.
        else if (LEGENDA.some((campo) => atual[campo])) await enviarLegenda(tx, atual, nomes);
        if (!data.id) await reconhecerSemNome(tx, 'orcamento_fotos', await comNome(tx, orcamento));
      });
    },
    { maximo: 20 },
  );
}
