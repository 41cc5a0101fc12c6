/*
 * Answers with what is still owed on approved quotes: one line for each quote, and totals for
 * three age bands. Receipts decide the amount of a quote that has some; otherwise the value of the
 * quote itself does. Lines that come to nothing drop out before the bands are added up, so the
 * totals agree with the list.
 */
import { criarAlcance, exigir, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { lerConteudo } from '@service/features/orcamentos/valores';
import { segundosDesde } from '@/core/datas';
import { arredondar } from '@/core/numeros';
import { fmt } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';

/** Approved quotes that have no receipt, or one that is not paid yet; the oldest first. */
export const rotasAReceber: Rotas = ({ app, armazem }) => {
  app.get('/api/app/financeiro/a-receber', (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'relatorios'));
    const alcance = criarAlcance(armazem, conta);
    const recibos = armazem.listar(conta.empresa, 'recibos');
    const linhas = armazem
      .listar(conta.empresa, 'orcamentos')
      .filter(({ status, _pagamento }) => status === 'aprovado' && !_pagamento)
      .filter((orcamento) => alcance.ve('orcamentos', orcamento))
      .map((orcamento) => {
        const { id, numero, cliente_nome } = orcamento;
        const seus = recibos.filter(({ id_orcamento }) => id_orcamento === id);
        // A receipt without a status adds nothing to the debt, but it still counts in `seus`, so
        // the quote's own value is not used.
        const devidos = seus.filter(({ status_recibo }) => status_recibo && status_recibo !== 'recebido');
        // With receipts of 300 received and 200 open, the total is 200. With both received it is
        // 0, and the line is filtered out below.
        const total =
          seus.length > 0
            ? somar(devidos.map(({ valor }) => Number(valor)))
            : lerConteudo(armazem, conta.empresa, orcamento).valor;
        // Whole days since approval, or since creation where no approval time is stored. 30.9 days
        // count as 30 and are still 'recente'; 61 is 'atrasado'.
        const dias = Math.floor(segundosDesde(String(orcamento.aprovado_em ?? orcamento.criado_em)) / 86_400);
        const cliente = armazem.ler(conta.empresa, 'clientes', Number(orcamento.cliente_id));
        return {
          id_orcamento: id,
          numero,
          cliente_nome,
          total,
          dias,
          faixa: dias <= 30 ? 'recente' : dias <= 60 ? 'atencao' : 'atrasado',
          tel: soDigitos(String(cliente?.celular || cliente?.telefone || '')),
          mensagem: `Olá! Consta em aberto o valor de ${fmt.brl(total)}, referente ao orçamento ${numero}. Podemos combinar o pagamento?`,
        };
      })
      .filter(({ total }) => total > 0)
      .sort((a, b) => b.dias - a.dias);
    // Built from the fixed names, so a band without lines is still present, with total 0 and qtd
    // 0.
    const faixas = ['recente', 'atencao', 'atrasado'].map((nome) => {
      const totais = linhas.filter(({ faixa }) => faixa === nome).map(({ total }) => total);
      return [nome, { total: somar(totais), qtd: totais.length }];
    });
    return c.json({ ok: true, linhas, faixas: Object.fromEntries(faixas) });
  });
};

const somar = (valores: readonly number[]) => arredondar(valores.reduce((a, b) => a + b, 0));
