import { ErroDoServico, type Rotas } from '@service/base/http';
import { receber } from './receber';
import { montarResposta, type Secoes } from './resposta';

function lerDesde(texto: string | undefined): string {
  if (!texto) return '';
  const tempo = new Date(texto);
  if (Number.isNaN(tempo.getTime())) throw new ErroDoServico(422, 'A data da última sincronização é inválida.');
  return tempo.toISOString();
}

/** What phones receive and send when they synchronise. Features add their own sections to the answer. */
export const rotasDeSincronizacao =
  (secoes: readonly Secoes[]): Rotas =>
  ({ app, armazem }) => {
    app.get('/api/app/sync', (c) => {
      const { since, reconciliar = '', vigentes } = c.req.query();
      const pedido = {
        desde: lerDesde(since),
        reconciliar: reconciliar.split(',').map(Number).filter(Boolean),
        vigentes: vigentes === '1',
      };
      return c.json(montarResposta(armazem, c.get('conta'), pedido, secoes));
    });

    app.post('/api/app/push', async (c) => c.json(receber(armazem, c.get('conta'), await c.req.json())));
  };
