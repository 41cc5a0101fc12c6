import { agoraISO } from '@/core/datas';
import { temColuna } from '@/core/db/esquema';
import { atualizar, citar, type Registro, registros } from '@/core/db/linhas';
import { lerLista } from '@/core/json';
import { paiDe } from '@/core/sync/chegada/gravacao';
import { lista, type Passo } from '@/core/sync/chegada/secoes';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { REGISTROS, TABELAS_POR_MODULO } from '@/registros/todos';

type AcessoGuardado = { permissoes: string; escopos: string; proprietario: number; ver_valores: number };

/** What newly came into the user's reach has not changed, so this answer lacks it. */
function podeMais(antes: AcessoGuardado | null, resposta: Registro): boolean {
  if (antes?.proprietario !== 0) return false;
  const tinha = lerLista(antes.permissoes);
  return (
    resposta.sou_proprietario === true ||
    lista(resposta.minhas_permissoes).some((permissao) => !tinha.includes(permissao)) ||
    (resposta.pode_ver_valores === true && antes.ver_valores === 0) ||
    JSON.stringify(resposta.meus_escopos ?? {}) !== antes.escopos
  );
}

/** What the user may do, in one row. */
export const gravarAcesso: Passo = async (c) => {
  const { bd, resposta } = c;
  if (!Array.isArray(resposta.minhas_permissoes)) return;
  c.faltamAntigos = podeMais(await bd.getFirstAsync('SELECT * FROM meu_acesso WHERE id = 1'), resposta);
  const acesso = {
    permissoes: JSON.stringify(resposta.minhas_permissoes),
    escopos: JSON.stringify(resposta.meus_escopos ?? {}),
    proprietario: resposta.sou_proprietario === true,
    ver_valores: resposta.pode_ver_valores === true,
    ver_deslocamento_equipe: resposta.ver_deslocamento_equipe === true,
    desconto_aplicar: resposta.pode_aplicar_desconto !== false,
    desconto_maximo_pct: typeof resposta.desconto_maximo_pct === 'number' ? resposta.desconto_maximo_pct : null,
    atualizado_em: agoraISO(),
  };
  await bd.transacao(async (tx) => {
    await tx.runAsync('INSERT OR IGNORE INTO meu_acesso (id) VALUES (1)');
    await atualizar(tx, 'meu_acesso', 1, acesso);
    // At once: the next pull would no longer see that the rights grew, should this one not reach its end.
    if (c.faltamAntigos) await pedirTudo(tx);
  });
};

/** Rows of modules that the user may no longer use leave the phone; unsent changes stay, with all that belongs to them. */
export const removerModulosPerdidos: Passo = async ({ bd, resposta }) => {
  const { minhas_permissoes: permissoes, sou_proprietario } = resposta;
  if (!Array.isArray(permissoes) || sou_proprietario === true) return;
  for (const [modulo, tabelas] of Object.entries(TABELAS_POR_MODULO)) {
    if (permissoes.includes(modulo)) continue;
    for (const tabela of tabelas) {
      const [coluna, alvo = ''] = paiDe(tabela) ?? [];
      const condicoes = [
        ...(temColuna(tabela, '_dirty') ? ['coalesce(_dirty, 0) = 0'] : []),
        ...(coluna && tabelas.includes(alvo) ? [`${citar(coluna)} NOT IN (SELECT id FROM ${citar(alvo)})`] : []),
        ...Object.keys(REGISTROS)
          .filter((parte) => paiDe(parte)?.[1] === tabela && temColuna(parte, '_dirty'))
          .map((parte) => `id NOT IN (SELECT ${paiDe(parte)?.[0]} FROM ${parte} WHERE _dirty = 1)`),
      ];
      // Anybody may ask for a purchase. A request that this answer brings again keeps its row: its page may be open.
      if (tabela === 'pedidos_compra')
        condicoes.push(
          `coalesce(server_id, id) NOT IN (${registros(resposta[tabela]).map(({ id }) => Number(id) || 0)})`,
        );
      await bd.runAsync(`DELETE FROM ${citar(tabela)} WHERE ${condicoes.join(' AND ') || 'true'}`);
    }
  }
};

export const esconderValores: Passo = async ({ bd, resposta }) => {
  if (resposta.pode_ver_valores === false)
    await bd.runAsync(
      `UPDATE catalogo SET preco = NULL, custo = NULL, markup_percent = NULL, preco_promocional = NULL
       WHERE coalesce(preco, custo, markup_percent, preco_promocional) IS NOT NULL`,
    );
};
