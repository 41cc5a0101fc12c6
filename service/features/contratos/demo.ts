import type { Demo } from '@service/demo/elenco';
import { dia, EMPRESA_DEMO, escolher, momento } from '@service/demo/semeador';
import { gerarComissoes } from './comissoes';

const CONTRATOS = [
  { titulo: 'Manutenção dos aparelhos de ar-condicionado', tipo: 'manutencao', status: 'ativo', fim: 12 },
  { titulo: 'Fornecimento de sistema fotovoltaico', tipo: 'venda', status: 'ativo', fim: null },
  { titulo: 'Revisão anual do quadro elétrico', tipo: 'manutencao', status: 'encerrado', fim: -40 },
];

/** More contracts, and the commissions of the concluded orders, every second one paid. */
export function semearContratos({ armazem, gravar, clientes, ordens }: Demo) {
  for (const [i, { fim, ...contrato }] of CONTRATOS.entries()) {
    const cliente = escolher(clientes, 3 + i * 4);
    const inicio = (fim ?? 240) - 365;
    gravar('contratos', {
      ...{ ...contrato, cliente_id: cliente.id, cliente_nome: cliente.nome },
      ...{ data_inicio: dia(inicio), data_fim: fim === null ? null : dia(fim), criado_em: momento(inicio, '12:00') },
    });
  }
  const comissoes = ordens.flatMap((os) => gerarComissoes(armazem, EMPRESA_DEMO, os));
  for (const comissao of comissoes.filter((_, i) => i % 2))
    armazem.gravar(EMPRESA_DEMO, 'comissoes', { ...comissao, status: 'paga', paga_em: dia(0) });
}
