import { atualizar } from '@/core/db/linhas';
import { enviarLinhas } from '@/core/sync/envio/enviarLinhas';
import { enviarArquivo } from '@/core/sync/envio/envios';
import type { Trabalho } from '@/core/sync/trabalho';

/** Photos of catalogue items that the service did not know when they were taken. */
export async function _processarFotosCatalogoPendentes(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `
    SELECT f.*, c.server_id AS item FROM catalogo_fotos_pendentes f JOIN catalogo c ON c.id = f.catalogo_id
    WHERE f.tentativas < 5 AND c.server_id IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async ({ id, uri, item, catalogo_id }) => {
      const foto = { campo: 'foto', uri: String(uri), nome: 'foto.jpg', tipo: 'image/jpeg' };
      const { foto_url } = await enviarArquivo<{ foto_url?: string }>(trabalho, `/catalogo/${item}/foto`, foto);
      await bd.transacao(async (tx) => {
        await atualizar(tx, 'catalogo', Number(catalogo_id), { imagem_url: foto_url });
        await tx.runAsync('DELETE FROM catalogo_fotos_pendentes WHERE id = ?', [id]);
      });
    },
    {
      aoRecusar: ({ id }) =>
        bd.runAsync('UPDATE catalogo_fotos_pendentes SET tentativas = tentativas + 1 WHERE id = ?', [id]),
    },
  );
}
