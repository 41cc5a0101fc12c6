import type { Banco } from '@/core/db/banco';
import { atualizar, type Registro } from '@/core/db/linhas';
import { nomear } from './identidade';

/** By table: the unsent rows made here, with the ids that the service knows, and what makes two records the same. */
const IGUAIS = {
  // Colleagues may have a quote's clauses before these do, from its own text, and save them with theirs.
  orcamento_clausulas: {
    semNome: `SELECT c.id, c.titulo, c.texto, o.server_id AS orcamento_id
      FROM orcamento_clausulas c JOIN orcamentos o ON o.id = c.orcamento_id
      WHERE c._dirty = 1 AND c.server_id IS NULL AND o.server_id IS NOT NULL ORDER BY c.ordem, c.id`,
    retrato: ({ orcamento_id, titulo, texto }: Registro) => JSON.stringify([Number(orcamento_id), titulo, texto]),
  },
  // A template adds only what a list lacks, and colleagues may have filled it meanwhile. Whoever types a task means a
  // new one: its creation does not say `obrigatorio`. A removed one may still need the name that it has at the service.
  os_checklist: {
    semNome: `SELECT c.id, c.item, o.server_id AS os_id
      FROM sync_queue f JOIN os_checklist c ON c.id = f.entidade_id JOIN os o ON o.id = c.os_id
      WHERE f.entidade = 'os_checklist' AND f.operacao = 'create' AND coalesce(f.falha_permanente, 0) = 0
        AND json_valid(f.payload) AND f.payload ->> 'obrigatorio' IS NOT NULL
        AND c.server_id IS NULL AND o.server_id IS NOT NULL
        AND NOT EXISTS (SELECT 1 FROM sync_queue WHERE entidade = 'os_checklist' AND operacao = 'delete')
      ORDER BY f.id`,
    retrato: ({ os_id, item }: Registro) => JSON.stringify([Number(os_id), item]),
  },
};

type ComIguais = keyof typeof IGUAIS;

/** Whether new records wait here that the service may have already. */
export const haSemNome = async (bd: Banco, tabela: ComIguais) =>
  (await bd.getFirstAsync(IGUAIS[tabela].semNome)) !== null;

/** Whether a row stands for the service's record, or did until the user deleted it. */
const temDono = async (tx: Banco, tabela: string, id: number) =>
  (await tx.getFirstAsync(
    `SELECT 1 FROM ${tabela} WHERE server_id = $id UNION ALL
     SELECT 1 FROM sync_queue WHERE entidade = $tabela AND operacao = 'delete' AND payload ->> 'id' = $id`,
    { $id: id, $tabela: tabela },
  )) !== null;

/**
 * A new record may be at the service already, as its answer was lost: it comes back with the pull, and would count
 * twice. A record that no row stands for yet, and that equals an unsent one, is that one.
 */
export async function reconhecerIguais(bd: Banco, tabela: ComIguais, recebidos: readonly Registro[]): Promise<void> {
  if (recebidos.length === 0) return;
  const { semNome, retrato } = IGUAIS[tabela];
  await bd.transacao(async (tx) => {
    for (const linha of await tx.getAllAsync<Registro & { id: number }>(semNome)) {
      const procurado = retrato(linha);
      for (const { id } of recebidos.filter((registro) => retrato(registro) === procurado)) {
        if (await temDono(tx, tabela, Number(id))) continue;
        await tx.runAsync("DELETE FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'create'", [
          tabela,
          linha.id,
        ]);
        await nomear(tx, tabela, linha.id, Number(id));
        const naFila = 'SELECT 1 FROM sync_queue WHERE entidade = ? AND entidade_id = ? LIMIT 1';
        const espera = await tx.getFirstAsync(naFila, [tabela, linha.id]);
        await atualizar(tx, tabela, linha.id, { _dirty: Number(espera !== null) });
        break;
      }
    }
  });
}
