// What a chosen quote may write into the form: an empty field is filled, one that still holds what the previous quote
// wrote follows the new one, and whatever the user typed stays.
import { arredondar } from '@/core/numeros';
import { type Origem, precoCerto } from '../consultas';
import { comCliente, type DadosDoRecibo } from './dados';

const decimal = (texto: string | undefined) => Number.parseFloat((texto ?? '').replace(',', '.'));

export const mesmoDinheiro = (um: string | undefined, outro: string | undefined) =>
  Math.round(decimal(um) * 100) === Math.round(decimal(outro) * 100);

export const substituirTexto = (atual: string, ultimo: string | undefined, mudou: boolean) =>
  !atual.trim() || (mudou && atual === ultimo);

export const substituirValor = (atual: string, ultimo: string | undefined, mudou: boolean, linhas = 1) =>
  linhas === 1 && (!decimal(atual) || (mudou && mesmoDinheiro(atual, ultimo)));

/** What the last quote gave. */
type Memoria = { orcamentoId?: number; valor?: string; referencia?: string; clienteId?: number; clienteNome?: string };

export type NovoRecibo = DadosDoRecibo & { memoria: Memoria };

/** Whether the quote that was read is still the chosen one. */
export const aindaEscolhido = ({ orcamento }: DadosDoRecibo, lido: Origem['orcamento']) =>
  orcamento !== null && [lido.id, lido.server_id].includes(orcamento.id);

export function preencherNovo(antes: NovoRecibo, { orcamento, cliente, emitido }: Origem): NovoRecibo {
  if (!aindaEscolhido(antes, orcamento)) return antes;
  const ultima = antes.memoria;
  const mudou = orcamento.id !== ultima.orcamentoId;
  const referencia = orcamento.referencia ?? '';
  const memoria: Memoria = { ...ultima, orcamentoId: orcamento.id, referencia };
  const novo = { ...antes, orcamento, memoria };

  const preco = precoCerto(orcamento.preco);
  const [linha] = antes.linhas;
  if (linha && preco > 0) {
    // After a deposit, the rest: its money would count twice.
    const resta = arredondar(preco - emitido);
    memoria.valor = resta > 0 ? String(resta) : '';
    if (substituirValor(linha.valor, ultima.valor, mudou, antes.linhas.length))
      novo.linhas = [{ ...linha, valor: memoria.valor }];
  }
  if (substituirTexto(antes.referencia, ultima.referencia, mudou)) novo.referencia = referencia;

  const daOrigem = !antes.cliente || antes.cliente.id === ultima.clienteId;
  if (cliente) {
    if (daOrigem) Object.assign(novo, { cliente, nome: cliente.nome ?? '' });
    Object.assign(memoria, { clienteId: cliente.id, clienteNome: cliente.nome ?? '' });
  } else if (orcamento.cliente_nome) {
    // The previous quote's client goes with his name: the receipt would carry his document under another's.
    if (daOrigem && substituirTexto(antes.nome, ultima.clienteNome, mudou))
      Object.assign(novo, { cliente: null, nome: orcamento.cliente_nome });
    Object.assign(memoria, { clienteId: undefined, clienteNome: orcamento.cliente_nome });
  }
  return novo;
}

/** In an edit, a quote fills only what is missing, and never an amount. */
export function preencherEdicao(antes: DadosDoRecibo, { orcamento, cliente }: Origem): DadosDoRecibo {
  if (!aindaEscolhido(antes, orcamento)) return antes;
  const novo = { ...antes, referencia: antes.referencia.trim() ? antes.referencia : (orcamento.referencia ?? '') };
  if (antes.cliente) return novo;
  if (cliente) return comCliente(novo, cliente);
  return orcamento.cliente_id || antes.nome.trim() ? novo : { ...novo, nome: orcamento.cliente_nome ?? '' };
}
