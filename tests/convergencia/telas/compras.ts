import { criarSolicitacao } from '@/features/compras/pedidos';
import type { Cena } from './cena';

export const compras = {
  novaSolicitacao: (c: Cena) =>
    criarSolicitacao(c.bd, {
      itens: [{ nome: 'Cabo', unidade: 'm', quantidade: 1 + (c.a % 9), valor_unitario: 2.5 }],
      obs: c.digitar(),
      enviar_para_aprovacao: c.b % 2 === 0,
    }),
};
