import type { Rotas } from '@service/base/http';
import { mesAnterior } from '@/features/inicio/regras';
import { diaDe, lerSituacao } from './situacao';

/** The home page's figures, for a phone that holds none of the company's records. */
export const rotasDoPainel: Rotas = ({ app, armazem }) => {
  app.get('/api/app/dashboard', (c) => {
    const situacao = lerSituacao(armazem, c.get('conta'));
    const mes = situacao.hoje.slice(0, 7);
    const recebidos = situacao
      .listar('recibos')
      .filter((recibo) => (recibo.status_recibo ?? 'recebido') === 'recebido');
    const faturamento = (doMes: string) =>
      recebidos
        .filter(({ data_emissao }) => diaDe(data_emissao).startsWith(doMes))
        .reduce((soma, { valor }) => soma + (Number(valor) || 0), 0);
    const abertas = situacao.osAbertas();
    return c.json({
      faturamentoMes: faturamento(mes),
      faturamentoMesAnterior: faturamento(mesAnterior(mes)),
      kpiOrcVencidos: situacao.orcamentosVencidos().length,
      kpiOSAndamento: abertas.filter(({ status }) => status === 'em_andamento').length,
      kpiOSAtrasada: situacao.osAtrasadas().length,
      hojeOS: abertas
        .filter(({ data_prevista }) => diaDe(data_prevista) === situacao.hoje)
        .slice(0, 5)
        .map(({ id, numero, cliente_nome }) => ({ id, numero, cliente_nome: cliente_nome ?? '—' })),
      pvGarantias: situacao.garantiasVencendo().length,
      pvPedidoSite: situacao.pedidosNovosDoSite().length,
    });
  });
};
