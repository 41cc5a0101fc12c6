import { dia, momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO, escolher } from '@service/demo/semeador';
import { somarDias } from '@/core/datas';
import { gerarComissoes } from './comissoes';

const CONTRATOS = [
  { titulo: 'Manutenção dos aparelhos de ar-condicionado', tipo: 'manutencao', status: 'ativo', fim: 12 },
  { titulo: 'Fornecimento de sistema fotovoltaico', tipo: 'venda', status: 'ativo', fim: null },
  { titulo: 'Revisão anual do quadro elétrico', tipo: 'manutencao', status: 'encerrado', fim: -40 },
];

/** More contracts, and the commissions of the concluded orders, paid after ten days. */
export function semearContratos({ armazem, gravar, clientes, ordens, passadas }: Demo) {
  for (const [i, { fim, ...contrato }] of CONTRATOS.entries()) {
    const cliente = escolher(clientes, 3 + i * 4);
    const inicio = (fim ?? 240) - 365;
    gravar('contratos', {
      ...contrato,
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      data_inicio: dia(inicio),
      data_fim: fim === null ? null : dia(fim),
      criado_em: momento(inicio, '12:00'),
    });
  }
  const comissoes = [...passadas, ...ordens].flatMap((os) => gerarComissoes(armazem, EMPRESA_DEMO, os));
  for (const comissao of comissoes.filter(({ gerada_em }) => String(gerada_em) < dia(-10)))
    gravar('comissoes', {
      ...comissao,
      status: 'paga',
      paga_em: somarDias(String(comissao.gerada_em).slice(0, 10), 10),
    });
}
