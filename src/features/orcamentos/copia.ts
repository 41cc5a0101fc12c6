import { agoraISO, diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { inserir, type Registro, recortar } from '@/core/db/linhas';
import { lerCompleto } from '@/core/json';
import { payloadDoItem } from '@/negocio/orcamentos/itens';
import { numeroProvisorio } from '@/registros/numeros';
import { colunasPara, type TabelaCopiada } from './colunasDaCopia';

/** In a text, puts a placeholder for the number of the quote that it comes from. Longer numbers that hold it stay. */
export function semNumeroDaOrigem(texto: string | null, numero: string | null): string | null {
  if (!texto || !numero) return texto;
  const literal = numero.replace(/[^\w\s]/g, '\\$&');
  return texto.replace(new RegExp(`(?<![\\wÀ-ÿ]|\\d[.,/-])${literal}(?![\\wÀ-ÿ]|[.,/-]\\d)`, 'g'), '{numero}');
}

type Linha = Registro & { id: number; server_id: number | null };

async function filhosDe(tx: Banco, tabela: string, pai: number, coluna = 'orcamento_id') {
  const linhas = await tx.getAllAsync<Linha>(`SELECT * FROM ${tabela} WHERE ${coluna} = ? ORDER BY ordem, id`, [pai]);
  return linhas.filter(({ _deleted }) => !_deleted);
}

/** Inserts a copy of a row, which the service does not know yet, and gives the copy. */
async function copiar(tx: Banco, tabela: TabelaCopiada, linha: Registro, mudancas: Registro): Promise<Linha> {
  // An empty value is left to the column's default.
  const copiadas = colunasPara(tabela, 'criacao', 'edicao', 'linha').filter((coluna) => linha[coluna] !== null);
  const id = await inserir(tx, tabela, { ...recortar(linha, copiadas), ...mudancas, _dirty: 1 });
  const copia = await tx.getFirstAsync<Linha>(`SELECT * FROM ${tabela} WHERE id = ?`, [id]);
  return copia ?? Promise.reject(new Error('Não foi possível duplicar o orçamento.'));
}

async function copiarFilho(tx: Banco, tabela: TabelaCopiada, linha: Registro, orcamento_id: number) {
  const copia = await copiar(tx, tabela, linha, { orcamento_id });
  await enqueueSync(tx, tabela, copia.id, 'create', recortar(copia, colunasPara(tabela, 'criacao')));
  return copia.id;
}

async function copiarItem(tx: Banco, item: Linha, mudancas: { orcamento_id: number; pacote_id: number | null }) {
  const copia = await copiar(tx, 'orcamento_itens', item, mudancas);
  const { orcamento_id } = mudancas;
  const partes = await filhosDe(tx, 'orcamento_item_composicao', item.id, 'id_orcamento_item');
  for (const parte of partes)
    await copiar(tx, 'orcamento_item_composicao', parte, { orcamento_id, id_orcamento_item: copia.id });
  const daParte = colunasPara('orcamento_item_composicao', 'criacao');
  const composicao = partes.map((parte) => recortar(parte, daParte));
  await enqueueSync(tx, 'orcamento_itens', copia.id, 'create', {
    ...payloadDoItem(copia),
    id_orcamento: orcamento_id,
    ...recortar(copia, colunasPara('orcamento_itens', 'criacao')),
    ...(composicao.length > 0 && { composicao }),
  });
}

async function copiarConfiguracao(tx: Banco, origemId: number, orcamento_id: number) {
  const config = await tx.getFirstAsync<{ valor: string | null }>(
    'SELECT valor FROM orcamento_config WHERE orcamento_id = ?',
    [origemId],
  );
  if (!config) return;
  const valores = lerCompleto<Registro>(config.valor || '{}');
  if (!valores) throw new Error('Configuração de orçamento inválida.');
  const { salvar_como_modelo: _modelo, ...proprios } = valores;
  await inserir(tx, 'orcamento_config', { orcamento_id, valor: config.valor, _dirty: 1 });
  await enqueueSync(tx, 'orcamento_config', orcamento_id, 'update', { ...proprios, orcamento_id });
}

/** Copies a quote with all that belongs to it into a new draft, and queues the copy. Gives its local id. */
export async function duplicarOrcamentoNaFila(bd: Banco, origemId: number, empresaId: number): Promise<number> {
  return bd.transacao(async (tx) => {
    const origem = await tx.getFirstAsync<Linha & { numero: string | null }>('SELECT * FROM orcamentos WHERE id = ?', [
      origemId,
    ]);
    if (!origem) throw new Error('Orçamento não encontrado.');
    const semNumero = (texto: unknown) => semNumeroDaOrigem(texto ? String(texto) : null, origem.numero);
    const fotos = await filhosDe(tx, 'orcamento_fotos', origemId);

    const agora = agoraISO();
    const copia = await copiar(tx, 'orcamentos', origem, {
      numero: numeroProvisorio(),
      status: 'rascunho',
      empresa_id: empresaId,
      data_emissao: diaCivilISO(),
      clausulas: semNumero(origem.clausulas),
      criado_em: agora,
      atualizado_em: agora,
    });
    await enqueueSync(tx, 'orcamentos', copia.id, 'create', {
      ...recortar(copia, colunasPara('orcamentos', 'criacao')),
      duplicado_de: origem.server_id,
      // The service copies the photos that it has.
      duplicado_fotos: fotos.flatMap(({ server_id }) => server_id ?? []),
    });

    const versoes = new Map<unknown, number>();
    for (const versao of await filhosDe(tx, 'orcamento_pacotes', origemId))
      versoes.set(versao.id, await copiarFilho(tx, 'orcamento_pacotes', versao, copia.id));
    for (const item of await filhosDe(tx, 'orcamento_itens', origemId))
      await copiarItem(tx, item, { orcamento_id: copia.id, pacote_id: versoes.get(item.pacote_id) ?? null });
    // Alone, as a colleague whom the service does not know yet would hold back the rest.
    if (copia.usuario_criador_id)
      await enqueueSync(tx, 'orcamentos', copia.id, 'update', recortar(copia, ['id', 'usuario_criador_id']));
    await enqueueSync(tx, 'orcamentos', copia.id, 'update', {
      id: copia.id,
      ...recortar(copia, colunasPara('orcamentos', 'edicao')),
      desconto_somente_avista: Boolean(copia.desconto_somente_avista),
      incluir_projeto_pdf: Boolean(copia.incluir_projeto_pdf),
    });
    for (const condicao of await filhosDe(tx, 'orcamento_condicoes_pagamento', origemId))
      await copiarFilho(tx, 'orcamento_condicoes_pagamento', condicao, copia.id);
    for (const clausula of await filhosDe(tx, 'orcamento_clausulas', origemId))
      await copiarFilho(tx, 'orcamento_clausulas', { ...clausula, texto: semNumero(clausula.texto) }, copia.id);

    for (const foto of fotos)
      if (!foto.server_id)
        await copiar(tx, 'orcamento_fotos', foto, { uri: foto.uri_local ?? foto.uri, orcamento_id: copia.id });
    await copiarConfiguracao(tx, origemId, copia.id);
    return copia.id;
  });
}
