import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { mesmoValor } from '@/core/db/diferencas';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { naoRespondeu } from '@/core/session/api';
import { acertarIds } from '@/core/sync/chegada/idsDaResposta';
import { trazMudancas } from '@/core/sync/chegada/pull';
import { pararSeSemSessao } from '@/core/sync/envio/envios';
import { precosConferidos } from '@/core/sync/envio/payload';
import { separar } from '@/core/sync/espera/falhas';
import type { Trabalho } from '@/core/sync/trabalho';
import { paraTotais, totalDaVersao } from '@/negocio/orcamentos/totais';
import { fmt } from '@/ui/textos/formatos';
import { APROVACAO_PRESENCIAL } from './registro';

/**
 * Those that could leave now: what was changed here before goes first, and a new version needs its name. Who is to look
 * after the quote may wait for long, and makes no price.
 */
const POR_CONFERIR = `
  SELECT aprovacao.id, dados ->> 'id_orcamento' AS orcamento, dados ->> '_preco' AS preco,
    coalesce(v.server_id, dados ->> 'pacote_id') AS versao
  FROM (
    SELECT id, entidade_id, CASE WHEN json_valid(payload) THEN payload END AS dados FROM sync_queue
    WHERE entidade = ? AND coalesce(falha_permanente, 0) = 0
  ) aprovacao
  LEFT JOIN orcamento_pacotes v ON v.id = dados ->> 'pacote_id'
  WHERE preco IS NOT NULL AND (v.id IS NULL OR v.server_id IS NOT NULL)
    AND NOT EXISTS (
      SELECT 1 FROM sync_queue anterior
      WHERE anterior.entidade = 'orcamentos' AND anterior.entidade_id = aprovacao.entidade_id
        AND anterior.id < aprovacao.id AND coalesce(anterior.falha_permanente, 0) = 0
        AND CASE WHEN json_valid(anterior.payload)
          THEN json_remove(anterior.payload, '$.id', '$.usuario_criador_id') END IS NOT '{}'
    )`;

type Aprovacao = { id: number; orcamento: number; preco: number; versao: number | null };

/** What the quote costs at the service; undefined where that no longer shows it, and will refuse the approval itself. */
function precoNoServico(resposta: Registro, { orcamento, versao }: Aprovacao): number | undefined {
  const linhas = (secao: unknown) => (Array.isArray(secao) ? secao.filter(ehRegistro) : []);
  const atual = linhas(resposta.orcamentos).find(({ id }) => id === orcamento);
  if (!atual) return undefined;
  if (!versao) return Number(atual.total ?? 0);
  const itens = linhas(resposta.orcamento_itens)
    .filter(({ orcamento_id }) => orcamento_id === orcamento)
    // In the answer's text, "0" is no less than "1".
    .map((item) => ({ ...item, opcional: Number(item.opcional), aceito: Number(item.aceito) }));
  return totalDaVersao(paraTotais(itens), atual, versao);
}

/** The seller decides. Should he send the approval again, it is for the price that he has read here. */
const perguntar = (bd: Banco, { id, preco }: Aprovacao, agora: number) =>
  bd.transacao(async (tx) => {
    await tx.runAsync("UPDATE sync_queue SET payload = json_set(payload, '$._preco', ?) WHERE id = ?", [agora, id]);
    const motivo = `O cliente aprovou ${fmt.brl(preco)}, mas outra pessoa mudou o orçamento, que agora vale ${fmt.brl(agora)}.`;
    await separar(tx, id, `${motivo} Confirme com ele antes de tentar de novo em "Alterações pendentes".`);
  });

async function pedirOrcamentos({ api }: Trabalho, ids: readonly number[]): Promise<Registro> {
  const since = agoraISO();
  const params = { since, reconciliar: ids.join() };
  const { data } = await api.get<unknown>('/sync', { params, timeout: 60_000 });
  if (!trazMudancas(data, since)) throw naoRespondeu();
  acertarIds(data);
  return data;
}

/**
 * The client has approved the price that this phone knew. An approval leaves only in a push in which the service names the
 * same; without an answer, it waits.
 */
export async function conferirPrecosAprovados(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  precosConferidos.clear();
  const aprovacoes = await bd.getAllAsync<Aprovacao>(POR_CONFERIR, [APROVACAO_PRESENCIAL]);
  if (aprovacoes.length === 0) return;
  const ids = aprovacoes.map(({ orcamento }) => orcamento);
  const resposta = await pedirOrcamentos(trabalho, ids).catch(pararSeSemSessao);
  if (!resposta) return;
  for (const aprovacao of aprovacoes) {
    const agora = precoNoServico(resposta, aprovacao);
    if (agora === undefined || mesmoValor(agora, aprovacao.preco)) precosConferidos.add(aprovacao.id);
    else await perguntar(bd, aprovacao, agora);
  }
}
