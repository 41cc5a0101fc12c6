import type { Armazem, Registro } from '@service/base/armazem';
import { fechaAtendimento } from '@service/base/estados';

/** Records what came in, or with a negative quantity went out, of a product whose stock is counted. */
export function movimentarEstoque(armazem: Armazem, empresa: number, id: unknown, quantidade: number, motivo: string) {
  const item = armazem.ler(empresa, 'catalogo', Number(id));
  if (!item || item.tipo === 'servico' || !(item.controla_estoque ?? true) || !quantidade) return;
  const estoque_antes = Number(item.estoque_atual) || 0;
  const estoque_depois = estoque_antes + quantidade;
  armazem.gravar(empresa, 'catalogo', { ...item, estoque_atual: estoque_depois });
  armazem.gravar(empresa, 'catalogo_movimentacoes', {
    catalogo_id: item.id,
    tipo: quantidade > 0 ? 'entrada' : 'saida',
    quantidade: Math.abs(quantidade),
    estoque_antes,
    estoque_depois,
    motivo,
    criado_em: armazem.agora(),
  });
}

/** A concluded order takes what it used out of the stock, once. */
export function baixarEstoque(armazem: Armazem, empresa: number, os: Registro) {
  if (!fechaAtendimento(String(os.status))) return;
  for (const item of armazem.filhos(empresa, 'os_itens', [os.id])) {
    if (!item.catalogo_id || item._baixado) continue;
    const usada = Number(item.quantidade_utilizada ?? item.quantidade);
    movimentarEstoque(armazem, empresa, item.catalogo_id, -usada, String(os.numero));
    armazem.gravar(empresa, 'os_itens', { ...item, _baixado: true });
  }
}
