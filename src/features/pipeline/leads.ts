import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync, resolveServerId } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import { calcularFollowUps, type FollowUp } from './followUps';
import { type Lead, naEtapa } from './regras';

const VIVO = 'COALESCE(_deleted, 0) = 0';
const EM = 'IN (SELECT value FROM json_each(?))';

/** Other rows name a quote by either of its ids. */
const idsDe = ({ id, server_id }: Pick<Lead, 'id' | 'server_id'>) => (server_id ? [id, server_id] : [id]);

/** The 200 newest quotes. No index serves what names them, so each of those tables is read once. */
async function lerLeads(bd: Banco): Promise<Lead[]> {
  const orcamentos = await bd.getAllAsync<Omit<Lead, 'has_os' | 'has_recibo' | 'has_contrato' | 'os_status'>>(
    `SELECT id, server_id, numero, status, cliente_id, COALESCE(cliente_nome, '') AS cliente_nome, total, motivo_perda,
       origem_lead, criado_em, validade_dias, validade AS ultimo_dia
     FROM orcamentos WHERE ${VIVO} AND status NOT IN ('excluido', '') ORDER BY criado_em DESC LIMIT 200`,
  );
  const ids = JSON.stringify(orcamentos.flatMap(idsDe));
  const ligados = async (tabela: string, status = 'NULL') => {
    const linhas = await bd.getAllAsync<{ id: number; id_orcamento: number; status: string | null }>(
      `SELECT max(id) AS id, id_orcamento, ${status} AS status FROM ${tabela} WHERE id_orcamento ${EM} AND ${VIVO} GROUP BY id_orcamento`,
      [ids],
    );
    const ultimos = new Map(linhas.map((linha) => [linha.id_orcamento, linha]));
    return (orcamento: (typeof orcamentos)[number]) =>
      idsDe(orcamento)
        .flatMap((id) => ultimos.get(id) ?? [])
        .sort((a, b) => b.id - a.id)[0];
  };
  const [osDe, reciboDe, contratoDe, precoDe] = await Promise.all([
    ligados('os', 'status'),
    ligados('recibos'),
    ligados('contratos'),
    lerPrecos(
      bd,
      orcamentos.map(({ id }) => id),
    ),
  ]);
  return orcamentos.map((orcamento) => ({
    ...orcamento,
    // Of several versions, the approved one counts, and until then the cheapest.
    total: precoDe(orcamento).min,
    has_os: osDe(orcamento) ? 1 : 0,
    os_status: osDe(orcamento)?.status ?? null,
    has_recibo: reciboDe(orcamento) ? 1 : 0,
    has_contrato: contratoDe(orcamento) ? 1 : 0,
  }));
}

async function lerFollowUps(bd: Banco, abertos: Lead[], empresa?: string | null) {
  const porId = async (sql: string, ids: (number | null)[]) =>
    new Map(
      (await bd.getAllAsync<{ id: number; valor: string | null }>(sql, [JSON.stringify(ids)])).map(({ id, valor }) => [
        id,
        valor,
      ]),
    );
  const contatos = await porId(
    `SELECT orcamento_id AS id, max(criado_em) AS valor FROM pipeline_interacoes WHERE orcamento_id ${EM} GROUP BY 1`,
    abertos.flatMap(idsDe),
  );
  // They are called by WhatsApp, which a landline seldom has.
  const telefones = await porId(
    `SELECT id, COALESCE(IIF(celular_whatsapp, NULLIF(whatsapp_numero, ''), NULL), NULLIF(telefone, ''), celular) AS valor
     FROM clientes WHERE id ${EM} AND ${VIVO}`,
    abertos.map(({ cliente_id }) => cliente_id),
  );
  const comContato = abertos.map((lead) => ({
    ...lead,
    contato:
      idsDe(lead)
        .map((id) => contatos.get(id) ?? '')
        .sort()
        .pop() ?? null,
    telefone: telefones.get(lead.cliente_id ?? 0) ?? null,
  }));
  return calcularFollowUps(comContato, empresa);
}

export async function lerFunil(bd: Banco, empresa?: string | null) {
  const leads = await lerLeads(bd);
  // The funnel stands without them.
  const followUps = await lerFollowUps(bd, naEtapa(leads, 'aberto'), empresa).catch((): FollowUp[] => []);
  return { leads, followUps };
}

export type DadosCrm = { motivo: string; origem: string };

export async function lerCrm(bd: Banco, id: number) {
  const linha = await bd.getFirstAsync<Pick<Lead, 'server_id' | 'motivo_perda' | 'origem_lead'>>(
    'SELECT server_id, motivo_perda, origem_lead FROM orcamentos WHERE id = ?',
    [id],
  );
  return { remoto: resolveServerId(linha), motivo: linha?.motivo_perda ?? '', origem: linha?.origem_lead ?? '' };
}

const paraGuardar = ({ motivo, origem }: DadosCrm) => ({
  motivo_perda: motivo.trim() || null,
  origem_lead: origem.trim() || null,
});

export const salvarCrm = (bd: Banco, id: number, dados: DadosCrm, aoAbrir: DadosCrm) =>
  bd.transacao(async (tx) => {
    const campos = soMudados('orcamentos', paraGuardar(dados), paraGuardar(aoAbrir));
    if (Object.keys(campos).length === 0) return;
    await atualizar(tx, 'orcamentos', id, { ...campos, _dirty: 1 });
    await enqueueSync(tx, 'orcamentos', id, 'update', { id, ...campos });
  });
