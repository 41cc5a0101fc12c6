/*
 * Writes a quote and a finished order for each entry of `FEITOS_HA`, oldest first, with both built
 * from the same `venda`. The result keeps that order, and `semearFinancas` relies on it to match
 * orders with days.
 */
import type { Registro } from '@service/base/armazem';
import { semearOs } from './campo';
import type { ItemDemo } from './catalogo';
import type { Tecnico } from './equipe';
import { escolher, type Gravar } from './semeador';
import { FEITOS_HA, POR_PAGAR, somar, trabalho } from './trabalhos';
import { semearOrcamento } from './vendas';

const PORTES = [0.75, 1.25, 0.5, 1.4, 0.65];

/** The last half year: quotes that were approved, done and mostly paid. Gives their orders. */
export const semearPassado = (
  gravar: Gravar,
  clientes: readonly Registro[],
  tecnicos: readonly Tecnico[],
  itens: readonly ItemDemo[],
) =>
  FEITOS_HA.map((dias, i) => {
    const venda = {
      numero: i + 1,
      cliente: escolher(clientes, 9 + i * 11),
      trabalho: trabalho(itens, i * 5, escolher(PORTES, i)),
    };
    const pago = { valor_recebido: somar(venda.trabalho.vendidas), forma_pagamento: 'pix' };
    // For a job done 49 days ago, the quote is from 69 days ago and the order was opened 55 days
    // ago.
    const orcamento = semearOrcamento(gravar, { ...venda, em: -dias - 20, status: 'aprovado' });
    gravar('orcamentos', { ...orcamento, garantia_configurada: 1 });
    return semearOs(
      gravar,
      { ...venda, em: -dias, abertaEm: -dias - 6, status: 'concluida', tecnico: escolher(tecnicos, i % 2 ? i : 0) },
      { orcamento_id: orcamento.id, ...(!POR_PAGAR[dias] && pago) },
    );
  });
