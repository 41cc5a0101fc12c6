import { agoraISO, diaCivilISO, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { ehIdDaqui } from '@/core/db/ids';
import { inserir, type Registro, recortar } from '@/core/db/linhas';
import { lerCompleto } from '@/core/json';
import { type Clausula, lerModelos, seguirNaColuna, seguirOrcamento } from '@/negocio/orcamentos/clausulas';
import { payloadDoItem } from '@/negocio/orcamentos/itens';
import { numeroProvisorio } from '@/registros/numeros';

const nomes = (texto: string) => texto.trim().split(/\s+/);

/** What belongs to the one quote and its story: a copy starts without it. */
const SO_DA_ORIGEM = new Set(
  nomes(`
    id server_id validade endereco_atendimento garantia_configurada garantia_id visto_em visto_ultimo_em visto_count
    visto_segundos visitantes_count link_gerado_em total_original motivo_perda origem_lead pacote_aprovado_nome
    pacote_aprovado_id`),
);

// The service takes a quote in two steps.
const NA_CRIACAO = nomes(`
  numero status cliente_id cliente_nome subtotal desconto desconto_tipo desconto_valor total escopo_inclui
  escopo_nao_inclui data_emissao projeto_2d_id observacoes anotacoes meios_pagamento garantia clausulas tipo_servico
  pdf_template conta_bancaria_id manut_equip_tipo manut_equip_marca manut_equip_modelo manut_equip_serie
  manut_equip_estado manut_defeito manut_tipo manut_urgencia manut_laudo manut_relatorio`);
const NA_EDICAO = nomes(`
  id referencia categoria taxa_entrega outras_taxas taxa_descricao desconto_servico_tipo desconto_servico_valor
  desconto_produto_tipo desconto_produto_valor validade validade_dias prazo_execucao atend_cep atend_rua
  atend_numero atend_complemento atend_bairro atend_cidade atend_estado`);

/** In a text, puts a placeholder for the number of the quote that it comes from. Longer numbers that hold it stay. */
export function semNumeroDaOrigem(texto: string | null, numero: string | null): string | null {
  if (!texto || !numero) return texto;
  const literal = numero.replace(/[^\w\s]/g, '\\$&');
  return texto.replace(new RegExp(`(?<![\\wÀ-ÿ]|\\d[.,/-])${literal}(?![\\wÀ-ÿ]|[.,/-]\\d)`, 'g'), '{numero}');
}

/** The days that a quote's clauses may name, as people write them. */
const diasDe = (orcamento: Registro) =>
  new Map(
    ['data_emissao', 'validade'].map((dia) => {
      const [ano, mes, numero] = String(orcamento[dia] ?? '')
        .slice(0, 10)
        .split('-');
      return [dia, numero ? `${numero}/${mes}/${ano}` : null];
    }),
  );

/** What is sent of the rows that hang on the quote. */
const NO_FILHO = {
  orcamento_pacotes: nomes('orcamento_id nome ordem recomendado'),
  orcamento_condicoes_pagamento: nomes(`
    orcamento_id titulo forma_entrada valor_entrada forma_parcelas num_parcelas descricao ordem taxa_modo
    taxa_maquininha notas`),
  orcamento_clausulas: nomes('orcamento_id titulo texto origem origem_id ordem'),
};

type Linha = Registro & { id: number; server_id: number | null };

async function filhosDe<Campos>(tx: Banco, tabela: string, pai: number, coluna = 'orcamento_id') {
  const linhas = await tx.getAllAsync<Linha & Campos>(
    `SELECT * FROM ${tabela} WHERE ${coluna} = ? ORDER BY ordem, id`,
    [pai],
  );
  return linhas.filter(({ _deleted }) => !_deleted);
}

/** Inserts a copy of a row, which the service does not know yet, and gives the copy. */
async function copiar(tx: Banco, tabela: string, linha: Registro, mudancas: Registro): Promise<Linha> {
  // An empty value is left to the column's default.
  const valores = Object.entries(linha).filter(([campo, valor]) => valor !== null && !SO_DA_ORIGEM.has(campo));
  const id = await inserir(tx, tabela, { ...Object.fromEntries(valores), ...mudancas, _dirty: 1 });
  const copia = await tx.getFirstAsync<Linha>(`SELECT * FROM ${tabela} WHERE id = ?`, [id]);
  return copia ?? Promise.reject(new Error('Não foi possível duplicar o orçamento.'));
}

async function copiarFilho(tx: Banco, tabela: keyof typeof NO_FILHO, linha: Registro, orcamento_id: number) {
  const copia = await copiar(tx, tabela, linha, { orcamento_id });
  await enqueueSync(tx, tabela, copia.id, 'create', recortar(copia, NO_FILHO[tabela]));
  return copia.id;
}

async function copiarItem(tx: Banco, item: Linha, mudancas: { orcamento_id: number; pacote_id: number | null }) {
  const copia = await copiar(tx, 'orcamento_itens', item, { ...mudancas, aceito: 0, aceito_em: null });
  const { orcamento_id } = mudancas;
  const partes = await filhosDe(tx, 'orcamento_item_composicao', item.id, 'id_orcamento_item');
  for (const parte of partes)
    await copiar(tx, 'orcamento_item_composicao', parte, { orcamento_id, id_orcamento_item: copia.id });
  const composicao = partes.map((parte) => recortar(parte, ['id_item_catalogo', 'nome', 'quantidade', 'preco_unit']));
  await enqueueSync(tx, 'orcamento_itens', copia.id, 'create', {
    ...payloadDoItem(copia),
    id_orcamento: orcamento_id,
    opcional_titulo: copia.opcional_titulo,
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
    const origem = await tx.getFirstAsync<Linha & { numero: string | null; clausulas: string | null }>(
      'SELECT * FROM orcamentos WHERE id = ?',
      [origemId],
    );
    if (!origem) throw new Error('Orçamento não encontrado.');
    const semNumero = (texto: unknown) => semNumeroDaOrigem(texto ? String(texto) : null, origem.numero);
    const modelos = await lerModelos(tx);
    const data_emissao = diaCivilISO();
    const dias = Number(origem.validade_dias);
    const datas = { data_emissao, validade: dias > 0 ? somarDias(data_emissao, dias) : null };
    const fotos = await filhosDe(tx, 'orcamento_fotos', origemId);

    const agora = agoraISO();
    const copia = await copiar(tx, 'orcamentos', origem, {
      numero: numeroProvisorio(),
      status: 'rascunho',
      empresa_id: empresaId,
      ...datas,
      clausulas: semNumero(seguirNaColuna(origem.clausulas, modelos, diasDe(origem), diasDe(datas))),
      criado_em: agora,
      atualizado_em: agora,
    });
    await enqueueSync(tx, 'orcamentos', copia.id, 'create', {
      ...recortar(copia, NA_CRIACAO),
      duplicado_de: origem.server_id,
      // The service copies the photos that it has.
      duplicado_fotos: fotos.flatMap(({ server_id }) => server_id ?? []),
    });

    const versoes = new Map<unknown, number>();
    for (const versao of await filhosDe(tx, 'orcamento_pacotes', origemId))
      versoes.set(versao.id, await copiarFilho(tx, 'orcamento_pacotes', versao, copia.id));
    for (const item of await filhosDe(tx, 'orcamento_itens', origemId))
      await copiarItem(tx, item, { orcamento_id: copia.id, pacote_id: versoes.get(item.pacote_id) ?? null });
    // A colleague whom the service does not know yet must not hold back the rest.
    const vendedor = recortar(copia, ['id', 'usuario_criador_id']);
    const espera = ehIdDaqui(Number(vendedor.usuario_criador_id));
    if (espera) await enqueueSync(tx, 'orcamentos', copia.id, 'update', vendedor);
    await enqueueSync(tx, 'orcamentos', copia.id, 'update', {
      ...recortar(copia, NA_EDICAO),
      ...(!espera && vendedor),
      desconto_somente_avista: Boolean(copia.desconto_somente_avista),
      incluir_projeto_pdf: Boolean(copia.incluir_projeto_pdf),
    });
    for (const condicao of await filhosDe(tx, 'orcamento_condicoes_pagamento', origemId))
      await copiarFilho(tx, 'orcamento_condicoes_pagamento', condicao, copia.id);
    for (const guardada of await filhosDe<Clausula>(tx, 'orcamento_clausulas', origemId)) {
      const clausula = seguirOrcamento(guardada, modelos, diasDe(origem), diasDe(datas));
      await copiarFilho(tx, 'orcamento_clausulas', { ...clausula, texto: semNumero(clausula.texto) }, copia.id);
    }

    for (const { uri, uri_local, server_id, ...foto } of fotos)
      if (!server_id)
        await copiar(tx, 'orcamento_fotos', foto, { uri: uri_local ?? uri, orcamento_id: copia.id, enviada: 0 });
    await copiarConfiguracao(tx, origemId, copia.id);
    return copia.id;
  });
}
