import { criarLancamento, lancamentoEmBranco } from '@/features/financeiro/lancamentos/lancamentos';
import { buscarCliente, buscarOrcamento, buscarRecibo } from '@/features/recibos/consultas';
import { abrirRecibo, reciboEmBranco } from '@/features/recibos/formulario/dados';
import { alterarReciboLocal, emitirRecibo, salvarRecibo } from '@/features/recibos/recibos';
import { type Cena, escolher } from './cena';

/** While a pull has brought a receipt but not its payments yet, the form refuses to save it without any. */
async function abrir(c: Cena) {
  const lido = await buscarRecibo(c.bd, (await escolher(c, 'recibos'))?.id ?? 0);
  return lido?.pagamentos.length ? lido : undefined;
}

export const recibos = {
  async novoRecibo(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const os = await escolher(c, 'os');
    const orcamento = await escolher(c, 'orcamentos');
    const dados = {
      ...reciboEmBranco(),
      nome: 'Cliente',
      cliente: await buscarCliente(c.bd, cliente?.id ?? null),
      orcamento: (await buscarOrcamento(c.bd, orcamento?.id ?? null)) ?? null,
      referencia: c.digitar(cliente?.nome),
      linhas: [
        { chave: 1, forma: 'PIX', valor: '10', parcelas: 1 },
        { chave: 2, forma: 'Boleto', valor: '20', parcelas: 2 },
      ],
    };
    await emitirRecibo(c.bd, dados, { id_os: os?.id });
  },
  async religarRecibo(c: Cena) {
    const lido = await abrir(c);
    if (!lido) return;
    await c.demorar();
    const { recibo, pagamentos } = lido;
    const outro = c.b % 2 ? await escolher(c, 'orcamentos') : undefined;
    const orcamento = (await buscarOrcamento(c.bd, outro?.id ?? null)) ?? null;
    const aoAbrir = abrirRecibo(recibo, pagamentos, null, undefined);
    await salvarRecibo(c.bd, recibo.id, { ...aoAbrir, orcamento }, aoAbrir);
  },
  async editarRecibo(c: Cena) {
    const lido = await abrir(c);
    if (!lido) return;
    await c.demorar();
    const campo = c.b % 2 ? 'observacoes' : 'descricao';
    c.esquecer(lido.recibo[campo]);
    const aoAbrir = abrirRecibo(lido.recibo, lido.pagamentos, null, undefined);
    await salvarRecibo(c.bd, lido.recibo.id, { ...aoAbrir, [campo]: c.digitar(lido.recibo.referencia) }, aoAbrir);
  },
  async novoLancamento(c: Cena) {
    await criarLancamento(c.bd, { ...lancamentoEmBranco(), descricao: c.digitar(), valor: '12.5' });
  },
  async mudarRecibo(c: Cena) {
    const recibo = await escolher(c, 'recibos');
    const status_recibo = ['recebido', 'a_receber', 'em_atraso'][c.b % 3];
    if (recibo) await alterarReciboLocal(c.bd, recibo.id, { status_recibo });
  },
  async excluirRecibo(c: Cena) {
    const recibo = await escolher(c, 'recibos');
    if (!recibo) return;
    c.esquecer(recibo.referencia, recibo.observacoes, recibo.descricao);
    await alterarReciboLocal(c.bd, recibo.id, { _deleted: 1 });
  },
};
