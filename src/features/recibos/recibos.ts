import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { proximoNumeroRecibo } from '@/core/sync/numerosRecibo';
import { validarPagamentosRecibo } from '@/sync-rules/recibos';
import { buscarOrcamento } from './consultas';
import { type DadosDoRecibo, enderecoDe, linhasPreenchidas, nomeDoCliente, somarLinhas } from './formulario/dados';
import { PROVISORIO, type Recibo } from './regras';

/** What row and queue entry have in common, in the order in which the service gets it. */
function camposDe(dados: DadosDoRecibo) {
  const linhas = validarPagamentosRecibo(linhasPreenchidas(dados));
  const { cliente, clienteAusente: ausente } = dados;
  const campos = {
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
  };
  return {
    campos,
    pagamentos: linhas.map(({ forma, valor, parcelas }) => ({ forma, valor: Number(valor), parcelas })),
    informacoes_adicionais: dados.informacoes.trim() || null,
  };
}

async function gravarPagamentos(tx: Banco, recibo_id: number, pagamentos: ReturnType<typeof camposDe>['pagamentos']) {
  await tx.runAsync('DELETE FROM recibo_pagamentos WHERE recibo_id = ?', [recibo_id]);
  for (const { forma: forma_pagamento, valor, parcelas: num_parcelas } of pagamentos)
    await inserir(tx, 'recibo_pagamentos', { recibo_id, forma_pagamento, valor, num_parcelas, _dirty: 0 });
}

async function ligacaoDe(tx: Banco, { orcamento }: DadosDoRecibo) {
  const linha = orcamento && (await buscarOrcamento(tx, orcamento.id));
  return { local: linha?.id ?? orcamento?.id ?? null, noServico: linha?.server_id };
}

/** Issues a receipt under the next reserved number, or a provisional one, and gives its id. */
export async function emitirRecibo(
  bd: Banco,
  dados: DadosDoRecibo,
  { id_os = null, empresa_id = 0 }: { id_os?: number | null; empresa_id?: number } = {},
): Promise<number> {
  const { campos, pagamentos, informacoes_adicionais } = camposDe(dados);
  const numero = (await proximoNumeroRecibo(bd)) ?? PROVISORIO + String(Date.now()).slice(-8);
  return bd.transacao(async (tx) => {
    const { local, noServico } = await ligacaoDe(tx, dados);
    const id = await inserir(tx, 'recibos', {
      ...{ numero, ...campos, informacoes_adicionais, id_orcamento: local, id_os },
      ...{ empresa_id, criado_em: agoraISO(), _dirty: 1 },
    });
    await gravarPagamentos(tx, id, pagamentos);
    await enqueueSync(tx, 'recibos', id, 'create', {
      sync_chave: novaSyncChave('recibo'),
      numero,
      ...campos,
      ...(noServico ? { id_orcamento: noServico } : { orcamento_local_id: local }),
      id_os,
      pagamentos,
    });
    return id;
  });
}

export async function salvarRecibo(bd: Banco, id: number, dados: DadosDoRecibo): Promise<void> {
  const { campos, pagamentos, informacoes_adicionais } = camposDe(dados);
  await bd.transacao(async (tx) => {
    const recibo = await tx.getFirstAsync<Pick<Recibo, 'numero' | 'assinado_em'>>(
      'SELECT numero, assinado_em FROM recibos WHERE id = ?',
      [id],
    );
    if (!recibo) throw new Error('Recibo não encontrado.');
    if (recibo.assinado_em) throw new Error('Recibo assinado não pode ser alterado. Emita um novo documento.');
    const { local, noServico } = await ligacaoDe(tx, dados);
    await atualizar(tx, 'recibos', id, { ...campos, informacoes_adicionais, id_orcamento: local, _dirty: 1 });
    await gravarPagamentos(tx, id, pagamentos);
    await enqueueSync(tx, 'recibos', id, 'update', {
      id,
      numero: recibo.numero,
      ...campos,
      ...(noServico ? { id_orcamento: noServico } : null),
      pagamentos,
    });
  });
}
