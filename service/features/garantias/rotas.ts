import type { Armazem, Registro } from '@service/base/armazem';
import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { acertarVisitaDaOs } from '@service/features/agenda/visitaDaOs';
import { gerarOs } from '@service/features/orcamentos/aprovacao';
import { numeroLivreDeOs } from '@service/features/ordens/regras';
import { criarEnvio } from '@service/sync/envio';
import { criar } from '@service/sync/receber';
import { Recusa } from '@service/sync/recusa';
import { enderecoDaOs } from '@/registros/endereco';
import { linhasDaCentral, resumirCentral } from './central';
import { diasRestantes } from './prazos';

type Pedido = { prioridade?: string; data_prevista?: string; descricao?: string };

/** The visit that a claim leads to, at the client's address. */
function abrirVisita(armazem: Armazem, empresa: number, garantia: Registro): Registro {
  const cliente = armazem.ler(empresa, 'clientes', Number(garantia.cliente_id));
  const agora = armazem.agora();
  return armazem.gravar(empresa, 'os', {
    numero: numeroLivreDeOs(armazem, empresa),
    status: 'aberta',
    tipo: 'manutencao_corretiva',
    titulo: 'Atendimento em garantia',
    cliente_id: garantia.cliente_id,
    cliente_nome: garantia.cliente_nome,
    cliente_telefone: cliente?.telefone ?? cliente?.celular,
    ...enderecoDaOs.cada((_, campo) => cliente?.[campo]),
    cep: cliente?.cep,
    origem_tipo: 'garantia',
    origem_rotulo: `Garantia nº ${String(garantia.id).padStart(6, '0')}`,
    data_abertura: agora,
    criado_em: agora,
  });
}

/**
 * The service order that a request asks for. With a planned date it is about the work of the quote itself, of which
 * there is one order; without one, the client claims the warranty.
 */
function abrirOs(armazem: Armazem, empresa: number, garantia: Registro, pedido: Pedido): Registro {
  const orcamento = pedido.data_prevista && armazem.ler(empresa, 'orcamentos', Number(garantia.id_orcamento));
  const os = orcamento ? gerarOs(armazem, empresa, orcamento) : abrirVisita(armazem, empresa, garantia);
  const status = orcamento ? garantia.status : 'acionada';
  const atualizado_em = armazem.agora();
  armazem.gravar(empresa, 'garantias', { ...garantia, status, id_os: os.id, atualizado_em });
  const { prioridade = 'normal', data_prevista = null, descricao } = pedido;
  const aberta = armazem.gravar(empresa, 'os', {
    ...os,
    status: data_prevista && os.status === 'aberta' ? 'agendada' : os.status,
    prioridade,
    data_prevista,
    descricao: descricao || os.descricao,
    atualizado_em,
  });
  acertarVisitaDaOs(armazem, empresa, aberta, os);
  return aberta;
}

/** Warranties: registering one, claiming it, and everything that the company answers for. */
export const rotasDeGarantias: Rotas = ({ app, armazem }) => {
  // Phones without a connection send the same as a queued change; the key makes one warranty of both.
  app.post('/api/app/garantias', async (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'garantias'));
    const data = await c.req.json();
    try {
      const nova = { entity: 'garantias', entity_id: 0, data };
      const { id } = armazem.transacao(() => criar(criarEnvio(armazem, conta, ''), nova));
      return c.json({ ok: true, id });
    } catch (erro) {
      throw erro instanceof Recusa ? new ErroDoServico(422, erro.message) : erro;
    }
  });

  app.post('/api/app/garantias/:id/acionar', async (c) => {
    const conta = c.get('conta');
    const pedido = await c.req.json<Pedido>();
    const os = armazem.transacao(() => {
      const garantia = lerDoUsuario(armazem, conta, 'garantias', c.req.param('id'));
      // Somebody whose first request was never answered asks again.
      const aberta = garantia.status === 'acionada' && armazem.ler(conta.empresa, 'os', Number(garantia.id_os));
      if (aberta) return aberta;
      if (garantia.status !== 'ativa' || (diasRestantes(garantia.data_fim) ?? 0) < 0)
        throw new ErroDoServico(422, 'Esta garantia não está mais ativa.');
      return abrirOs(armazem, conta.empresa, garantia, pedido);
    });
    return c.json({ ok: true, os_id: os.id, os_numero: os.numero });
  });

  app.get('/api/app/garantias/central', (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'garantias'));
    const linhas = linhasDaCentral(armazem, conta);
    return c.json({ ok: true, linhas, ...resumirCentral(linhas) });
  });
};
