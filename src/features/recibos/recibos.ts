import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir, type Registro, recortar } from '@/core/db/linhas';
import { proximoNumeroRecibo } from '@/core/sync/envio/numerosRecibo';
import { STATUS_RECIBO } from '@/registros/status/recibos';
import { buscarOrcamento } from './consultas';
import { type DadosDoRecibo, enderecoDe, linhasPreenchidas, nomeDoCliente, somarLinhas } from './formulario/dados';
import { validarPagamentosRecibo } from './pagamentos';
import { MODELOS, PROVISORIO, type Recibo } from './regras';

/** The row's columns and its payments, in the order in which the service gets them. */
function camposDe(dados: DadosDoRecibo) {
  const linhas = linhasPreenchidas(dados);
  const { cliente, clienteAusente: ausente } = dados;
  return {
    cliente_id: ausente?.cliente_id ?? (cliente?.id || null),
    cliente_nome: nomeDoCliente(dados),
    cliente_documento: ausente?.cliente_documento ?? (cliente?.documento || null),
    cliente_telefone: ausente?.cliente_telefone ?? (cliente?.telefone || null),
    cliente_email: ausente?.cliente_email ?? (cliente?.email || null),
    cliente_endereco: ausente?.cliente_endereco ?? (cliente?.endereco ? enderecoDe(cliente) : null),
    valor: somarLinhas(linhas),
    descricao: dados.descricao.trim() || null,
    observacoes: dados.observacoes.trim() || null,
    referencia: dados.referencia.trim() || null,
    forma_pagamento: linhas[0]?.forma,
    status_recibo: dados.status,
    data_emissao: dados.emissao || null,
    data_pagamento: dados.recebimento || null,
    data_servico: dados.servico || null,
    informacoes_adicionais: dados.informacoes.trim() || null,
    pagamentos: linhas.map(({ forma, valor, parcelas }) => ({ forma, valor: Number(valor), parcelas })),
  };
}

/** The note stays on this phone. */
const paraEnviar = ({ informacoes_adicionais: _, ...campos }: Registro): Registro => campos;

async function gravarPagamentos(tx: Banco, recibo_id: number, pagamentos: ReturnType<typeof camposDe>['pagamentos']) {
  await tx.runAsync('DELETE FROM recibo_pagamentos WHERE recibo_id = ?', [recibo_id]);
  for (const { forma: forma_pagamento, valor, parcelas: num_parcelas } of pagamentos)
    await inserir(tx, 'recibo_pagamentos', { recibo_id, forma_pagamento, valor, num_parcelas, _dirty: 0 });
}

/** Issues a receipt under the next reserved number, or a provisional one, and gives its id. */
export async function emitirRecibo(
  bd: Banco,
  dados: DadosDoRecibo,
  { id_os = null, empresa_id = 0 }: { id_os?: number | null; empresa_id?: number } = {},
): Promise<number> {
  validarPagamentosRecibo(linhasPreenchidas(dados));
  const { pagamentos, ...campos } = camposDe(dados);
  const numero = (await proximoNumeroRecibo(bd)) ?? PROVISORIO + String(Date.now()).slice(-8);
  return bd.transacao(async (tx) => {
    const escolhido = dados.orcamento?.id ?? null;
    const orcamento = await buscarOrcamento(tx, escolhido);
    const local = orcamento?.id ?? escolhido;
    const id = await inserir(tx, 'recibos', {
      numero,
      ...campos,
      id_orcamento: local,
      id_os,
      empresa_id,
      criado_em: agoraISO(),
      _dirty: 1,
    });
    await gravarPagamentos(tx, id, pagamentos);
    await enqueueSync(tx, 'recibos', id, 'create', {
      sync_chave: novaSyncChave('recibo'),
      numero,
      ...paraEnviar(campos),
      ...(orcamento?.server_id ? { id_orcamento: orcamento.server_id } : { orcamento_local_id: local }),
      id_os,
      pagamentos,
    });
    return id;
  });
}

/** Where the receipt has none of these, the form shows what a save then stores. */
const PROPOSTOS = ['status_recibo', 'data_emissao', 'data_pagamento'] as const;

/** Stores and sends what the form changed: a colleague may have booked a payment since this phone last heard of it. */
export async function salvarRecibo(bd: Banco, id: number, dados: DadosDoRecibo, aoAbrir: DadosDoRecibo): Promise<void> {
  validarPagamentosRecibo(linhasPreenchidas(dados));
  await bd.transacao(async (tx) => {
    const recibo = await tx.getFirstAsync<Recibo>('SELECT * FROM recibos WHERE id = ?', [id]);
    if (!recibo) throw new Error('Recibo não encontrado.');
    if (recibo.assinado_em) throw new Error('Recibo assinado não pode ser alterado. Emita um novo documento.');
    const emColunas = (form: DadosDoRecibo) => ({ id_orcamento: form.orcamento?.id ?? null, ...camposDe(form) });
    const novos = emColunas(dados);
    const vazios = Object.fromEntries(PROPOSTOS.filter((campo) => !recibo[campo]).map((campo) => [campo, null]));
    const { pagamentos, ...campos } = soMudados('recibos', novos, { ...emColunas(aoAbrir), ...vazios });
    // A list of payments, its sum and its first form mean nothing apart.
    const mudados = { ...campos, ...(pagamentos && recortar(novos, ['valor', 'forma_pagamento'])) };
    if (Object.keys(mudados).length === 0) return;
    const enviados = paraEnviar(mudados);
    if (Object.keys(enviados).length === 0) return atualizar(tx, 'recibos', id, mudados);
    await atualizar(tx, 'recibos', id, { ...mudados, _dirty: 1 });
    if (pagamentos) await gravarPagamentos(tx, id, pagamentos);
    await enqueueSync(tx, 'recibos', id, 'update', {
      id,
      numero: recibo.numero,
      ...enviados,
      ...(pagamentos && { pagamentos }),
    });
  });
}

/** What may change in an issued receipt, and to which values. */
const ALTERAVEIS: Readonly<Record<string, { valores: readonly unknown[]; recusa: string }>> = {
  status_recibo: { valores: Object.keys(STATUS_RECIBO), recusa: 'Situação inválida.' },
  template_pdf: { valores: MODELOS.map(({ key }) => key), recusa: 'Modelo inválido.' },
  _deleted: { valores: [1], recusa: 'Alteração inválida.' },
};

/** Changes the status or the template of a receipt, or deletes it; one that the client has signed stays as it is. */
export async function alterarReciboLocal(bd: Banco, id: number, mudanca: Registro): Promise<void> {
  const campos = Object.entries(mudanca);
  if (campos.length === 0) throw new Error('Alteração inválida.');
  for (const [campo, valor] of campos) {
    const { valores, recusa } = ALTERAVEIS[campo] ?? { valores: [], recusa: 'Alteração inválida.' };
    if (!valores.includes(valor)) throw new Error(recusa);
  }
  await bd.transacao(async (tx) => {
    const recibo = await tx.getFirstAsync<Pick<Recibo, 'assinado_em' | 'numero'>>(
      'SELECT assinado_em, numero FROM recibos WHERE id = ?',
      [id],
    );
    if (!recibo) throw new Error('Recibo não encontrado.');
    if (recibo.assinado_em)
      throw new Error('Recibo assinado não pode ser alterado ou excluído. Emita um novo documento.');
    await atualizar(tx, 'recibos', id, { ...mudanca, _dirty: 1 });
    const identidade = { id, numero: recibo.numero };
    if (mudanca._deleted) await enqueueSync(tx, 'recibos', id, 'delete', identidade);
    else await enqueueSync(tx, 'recibos', id, 'update', { ...identidade, ...mudanca });
  });
}
