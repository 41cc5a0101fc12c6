// The stored sums of a quote follow its stored lines, discounts and fees, and its payment conditions follow the sums.
import type { Banco } from '@/core/db/banco';
import { configApagar, configCriar, configSet, sqlIdNaChave } from '@/core/db/config';
import { mesmoValor } from '@/core/db/diferencas';
import { atualizar, recortar } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { lerTaxas } from '@/features/empresa/taxas/useTaxasCartao';
import { lerVersoes } from '@/negocio/orcamentos/versoes';
import { ehAprovado } from '@/registros/status/orcamentos';
import { lerCondicoes, saveCondicao } from './condicoes/condicoes';
import { type Maquininha, refazerCondicao } from './condicoes/formulario';
import { type Citado, lerOrcamento, mudarOrcamento } from './estado/orcamento';
import { formularioDe, type Orcamento } from './formulario';
import { itemDaLinha } from './itens/item';
import { itensEmbutidos, lerLinhas, moverLinha } from './itens/linhas';
import { calcularTotais, colunasDosTotais, type DescontoGeral, descontoGeralDe, type Totais } from './totais';

const DO_FORMULARIO = [
  'titulo',
  'notas',
  'forma_entrada',
  'valor_entrada',
  'forma_parcelas',
  'num_parcelas',
  'taxa_modo',
  'taxa_maquininha',
];

type Opcoes = {
  /** The discount on the whole quote, where the row no longer tells it. */
  geral?: DescontoGeral;
  maquininhas?: readonly Maquininha[];
  /** Whether conditions with an unknown fee lose their text. */
  esvaziar?: boolean;
};

async function totaisGuardados(tx: Banco, orcamento: Orcamento, geral = descontoGeralDe(orcamento)) {
  const items = (await lerLinhas(tx, orcamento.id)).map(itemDaLinha);
  return calcularTotais({ ...formularioDe(orcamento), items }, await lerVersoes(tx, orcamento.id), geral);
}

/**
 * Writes anew the conditions that name another total. One with the fee of a card machine that this phone does not know
 * stays as it is, or loses its text: those are returned.
 */
async function acertarCondicoes(
  tx: Banco,
  orcamento: Orcamento,
  totais: Totais,
  { maquininhas = [], esvaziar }: Opcoes,
) {
  const precos = { totais, maquininhas, descontoAvista: Boolean(orcamento.desconto_somente_avista) };
  const semValores: string[] = [];
  for (const guardada of await lerCondicoes(tx, orcamento.id)) {
    const descricao = refazerCondicao(guardada, precos);
    if (descricao === null || (!descricao && !esvaziar)) continue;
    if (!descricao) semValores.push(guardada.titulo ?? '');
    const refeita = { ...recortar(guardada, DO_FORMULARIO), descricao: descricao || null };
    await saveCondicao(tx, orcamento, refeita, guardada);
  }
  return semValores;
}

const SOMAS = 'somas_do_orcamento:';
const chaveDasSomas = (id: number) => SOMAS + id;
/** A line that moves to another version changes the price of two, and no sum. */
const resumir = (totais: Totais) => ({
  ...colunasDosTotais(totais),
  versoes: totais.versoes.map(({ total }) => total),
});

/** Call it with a save of payment conditions: they follow a price that a colleague changes meanwhile. */
export async function acompanharPreco(tx: Banco, orcamento: Orcamento): Promise<void> {
  const somas = resumir(await totaisGuardados(tx, orcamento));
  await configCriar(tx, chaveDasSomas(orcamento.id), JSON.stringify({ ...somas, soCondicoes: true }));
}

/** Works out the stored sums, for a caller that queues them in the same transaction. */
export async function acertarSomas(tx: Banco, citado: Citado, opcoes: Opcoes = {}) {
  const orcamento = await lerOrcamento(tx, citado);
  if (!orcamento) throw new Error('Orçamento não encontrado.');
  const totais = await totaisGuardados(tx, orcamento, opcoes.geral);
  const colunas = colunasDosTotais(totais);
  const mudaram = Object.entries(colunas).some(([coluna, valor]) => !mesmoValor(orcamento[coluna], valor));
  await atualizar(tx, 'orcamentos', orcamento.id, colunas);
  // Somebody else may be changing the same quote: the next pull tells.
  await configSet(tx, chaveDasSomas(orcamento.id), JSON.stringify(resumir(totais)));
  const semValores = await acertarCondicoes(tx, orcamento, totais, opcoes);
  return { orcamento, colunas, mudaram, semValores };
}

/**
 * After lines were written outside a save: sums that changed are queued, and with them the lines that travel inside an
 * unsent quote. What the client has approved stays as he saw it.
 */
export const acertarOrcamento = (bd: Banco, citado: Citado, opcoes?: Opcoes): Promise<void> =>
  bd.transacao(async (tx) => {
    const atual = await lerOrcamento(tx, citado);
    if (!atual || ehAprovado(atual.status)) return;
    const { orcamento, colunas, mudaram } = await acertarSomas(tx, atual, opcoes);
    const { itens = [] } = await itensEmbutidos(tx, orcamento);
    if (mudaram || itens.length > 0) await mudarOrcamento(tx, orcamento.id, colunas, itens.length > 0 ? { itens } : {});
  });

/**
 * A line that the service refused is still part of the sums, until its user gives it up. So is one whose removal it
 * refused: that names the service's line, which a pull may have brought back as another row. One that was removed before
 * its creation arrived has no row any more: that names the quote.
 */
const ESPERA = `SELECT 1 FROM sync_queue WHERE entidade = 'orcamentos' AND entidade_id = $id
  OR entidade = 'orcamento_itens' AND EXISTS (SELECT 1 FROM orcamento_itens i WHERE i.orcamento_id = $id
    AND (i.id = entidade_id OR i.server_id = CASE WHEN json_valid(payload) THEN payload ->> 'id' END))
  OR entidade = 'orcamento_itens' AND EXISTS (SELECT 1 FROM orcamentos o WHERE o.id = $id
    AND CASE WHEN json_valid(payload) THEN payload ->> 'id_orcamento' END IN (o.id, o.server_id))
  OR entidade = 'orcamento_condicoes_pagamento'
    AND entidade_id IN (SELECT id FROM orcamento_condicoes_pagamento WHERE orcamento_id = $id) LIMIT 1`;

export const aindaEspera = async (tx: Banco, id: number) => (await tx.getFirstAsync(ESPERA, { $id: id })) !== null;

/**
 * The sums have left ahead of a line's change, which was refused, is held back or waits for another record. Sums that left
 * without an answer may be there already: they will not follow it. A removed line may have no row any more that tells its
 * quote.
 */
const LINHA_ATRASADA = `SELECT 1 FROM sync_queue f LEFT JOIN orcamento_itens i ON i.id = f.entidade_id
  WHERE f.entidade = 'orcamento_itens' AND coalesce(i.orcamento_id, $id) = $id AND NOT EXISTS (
    SELECT 1 FROM sync_queue WHERE entidade = 'orcamentos' AND entidade_id = $id AND instr(payload, '"total":')
      AND NOT coalesce(enviado, 0)) LIMIT 1`;

/** A line that was changed here while a colleague deleted its version would be in none: it belongs to all the others. */
async function soltarLinhas(tx: Banco, orcamento: Orcamento) {
  const versoes = (await lerVersoes(tx, orcamento.id)).map(({ id }) => id);
  for (const linha of await lerLinhas(tx, orcamento.id))
    if (linha.pacote_id && !versoes.includes(linha.pacote_id))
      await moverLinha(tx, orcamento, itemDaLinha(linha), null);
}

/**
 * After a pull: where it brought other lines, discounts or fees to a quote for which this phone has sent sums, those were
 * of its own lines alone. Another total is no reason: the service's stays, unless a line's change arrived there after the
 * sums. Colleagues may have told others until then. A payment condition that one of two people wrote at the price that
 * the other has changed follows, too: the client would pay that.
 */
export async function corrigirSomas(bd: Banco, emDia: boolean): Promise<void> {
  const enviadas = await bd.getAllAsync<{ id: number; valor: string }>(
    `SELECT ${sqlIdNaChave(SOMAS)} AS id, valor FROM app_config WHERE chave GLOB '${SOMAS}*'`,
  );
  if (enviadas.length === 0) return;
  const maquininhas = await lerTaxas();
  for (const { id, valor } of enviadas)
    await bd.transacao(async (tx) => {
      const orcamento = await lerOrcamento(tx, { id });
      if (orcamento) {
        const aprovado = ehAprovado(orcamento.status);
        if (emDia && !aprovado) await soltarLinhas(tx, orcamento);
        const { linhaAtrasada, soCondicoes, ...somas } = lerRegistro(valor);
        const totais = await totaisGuardados(tx, orcamento);
        const outras = JSON.stringify(resumir(totais)) !== JSON.stringify(somas);
        const espera = !emDia || (await aindaEspera(tx, orcamento.id));
        // What the client has approved stays as he saw it, unless that is taken back.
        if (aprovado && (outras || linhaAtrasada)) return;
        if (!soCondicoes && (outras || (linhaAtrasada && !espera)))
          return acertarOrcamento(tx, { id }, { maquininhas });
        // Until then, a condition written here may name a price that the open editor has not saved yet.
        if (!aprovado && (!soCondicoes || outras)) await acertarCondicoes(tx, orcamento, totais, { maquininhas });
        if (await tx.getFirstAsync(LINHA_ATRASADA, { $id: orcamento.id }))
          await configSet(tx, chaveDasSomas(id), JSON.stringify({ ...lerRegistro(valor), linhaAtrasada: true }));
        // Colleagues' changes may have reached the service before the own ones, but after this answer: the next one tells.
        if (espera) return;
      }
      await configApagar(tx, chaveDasSomas(id));
    });
}
