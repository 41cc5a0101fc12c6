import { flexao, juntar, plural } from '@/ui/textos/formatos';
import { linkTelefone } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';
import type { NomeIcone } from '@/ui/widgets/Ico';
import type { DadosPainel } from '../numeros';
import { type DadosCards, ehCard, type IdCard, ROTULOS_CARDS, variacaoMes } from './escolha';
import type { Alvo, ExtrasCards, ItemComValor } from './extras';
import { linkWhatsapp, moedaCurta, quandoVisita, textoVariacao, venceEm } from './textos';

export const MAX_ITENS = 3;

export type Selo = { texto: string; icone: NomeIcone; tom: 'perigo' | 'atencao' | 'ok' | 'neutro' };
export type AcaoDoCard = { tipo: 'whatsapp' | 'ligar'; rotulo: string; url: string };

export type CardPainel = {
  id: IdCard;
  icone: NomeIcone;
  rotulo: string;
  valor: string;
  sub: string;
  selo: Selo | null;
  acoes: AcaoDoCard[];
  destino: Alvo;
  itens: { chave: string; titulo: string; sub: string; destino?: Alvo }[];
  a11y: string;
};

type Valores = Omit<DadosPainel, 'hojeOS'> & { hojeOSQtd: number };

export const dadosParaCards = (valores: Valores, extras: ExtrasCards): DadosCards => ({
  osAndamento: valores.kpiOSAndamento,
  osAtrasadas: valores.kpiOSAtrasada,
  visitasHoje: extras.visitasHoje || valores.hojeOSQtd,
  temProximaVisita: Boolean(extras.proximaVisita),
  orcEsperando: extras.orcEsperando.qtd,
  orcEsperandoValor: extras.orcEsperando.valor,
  orcVencidos: valores.kpiOrcVencidos,
  aReceberQtd: extras.aReceber.qtd,
  aReceberValor: extras.aReceber.valor,
  garantiasVencendo: extras.garantias.qtd || valores.pvGarantias,
  pedidosSite: valores.pvPedidoSite,
  faturamentoMes: valores.faturamentoMes,
  faturamentoMesAnterior: valores.faturamentoMesAnterior,
  ...extras.cadastros,
  semDados: extras.semDados,
});

type Fonte = { dados: DadosCards; extras: ExtrasCards; hoje: string; verValores: boolean };
type Conteudo = Pick<CardPainel, 'icone' | 'sub' | 'destino'> &
  Partial<Pick<CardPainel, 'selo' | 'acoes' | 'itens'>> & { valor: string | number };

const seHouver = (n: number, texto: string, icone: NomeIcone, tom: Selo['tom']) =>
  n > 0 ? { texto, icone, tom } : null;

function conversa(rotulo: string, telefone: string | null | undefined, mensagem: string): AcaoDoCard[] {
  const url = linkWhatsapp(telefone, mensagem);
  return url ? [{ tipo: 'whatsapp', rotulo, url }] : [];
}

const ligacao = (telefone: string): AcaoDoCard[] =>
  soDigitos(telefone).length >= 8 ? [{ tipo: 'ligar', rotulo: 'Ligar', url: linkTelefone(telefone) }] : [];

const comValor = (itens: ItemComValor[], verValores: boolean) =>
  itens.map(({ valor, sub, ...item }) => ({ ...item, sub: juntar([sub, verValores && moedaCurta(valor)]) }));

const CONTEUDOS: Record<IdCard, (fonte: Fonte) => Conteudo> = {
  em_campo: ({ dados: { osAndamento, osAtrasadas } }) => ({
    icone: 'wrench-outline',
    valor: osAndamento,
    sub: flexao(osAndamento, 'ordem em andamento', 'ordens em andamento'),
    selo: seHouver(osAtrasadas, plural(osAtrasadas, 'atrasada'), 'clock-alert-outline', 'perigo'),
    destino: { tela: 'CentralOperacoes' },
  }),
  proxima_visita: ({ dados: { visitasHoje }, extras: { proximaVisita: visita, agendaHoje }, hoje }) => ({
    icone: 'calendar-clock-outline',
    valor: visita ? quandoVisita(visita.dataPrevista, hoje) : 'Sem visita',
    sub: visita?.titulo ?? (agendaHoje > 0 ? `${plural(agendaHoje, 'compromisso')} na agenda` : 'Nada agendado'),
    selo: seHouver(visitasHoje, `${visitasHoje} hoje`, 'calendar-today', 'neutro'),
    acoes: [
      ...conversa('WhatsApp', visita?.telefone, 'Olá! Estamos a caminho para o atendimento combinado.'),
      ...ligacao(visita?.telefone ?? ''),
    ],
    destino: visita?.destino ?? { tela: 'Agenda' },
  }),
  orc_esperando: ({ dados: { orcEsperando, orcEsperandoValor, orcVencidos }, extras, verValores }) => {
    const parados = verValores ? `${moedaCurta(orcEsperandoValor)} parados` : 'aguardando resposta';
    return {
      icone: 'file-clock-outline',
      valor: orcEsperando,
      sub: orcEsperando > 0 ? parados : 'nenhum aguardando',
      selo: seHouver(orcVencidos, plural(orcVencidos, 'vencido'), 'alert-outline', 'atencao'),
      itens: comValor(extras.orcEsperando.itens, verValores),
      destino: { tela: 'Orcamentos' },
    };
  },
  a_receber: ({ dados: { aReceberQtd, aReceberValor }, extras: { aReceber }, verValores }) => ({
    icone: 'cash-clock',
    valor: moedaCurta(aReceberValor),
    sub: aReceberQtd > 0 ? plural(aReceberQtd, 'recibo') : 'tudo em dia',
    selo: seHouver(aReceber.vencidos, plural(aReceber.vencidos, 'vencido'), 'alert-circle-outline', 'perigo'),
    itens: comValor(aReceber.itens, verValores),
    destino: { tela: 'Recibos' },
  }),
  faturamento: ({ dados: { faturamentoMes, faturamentoMesAnterior } }) => {
    const variacao = variacaoMes(faturamentoMes, faturamentoMesAnterior);
    const texto = textoVariacao(variacao);
    const caiu = (variacao ?? 0) < 0;
    return {
      icone: 'chart-line',
      valor: moedaCurta(faturamentoMes),
      sub: texto ? 'vs. mês anterior' : 'primeiro mês com dados',
      selo: texto ? { texto, icone: caiu ? 'trending-down' : 'trending-up', tom: caiu ? 'atencao' : 'ok' } : null,
      destino: { tela: 'Relatorios' },
    };
  },
  garantias: ({ dados, extras: { garantias }, hoje }) => {
    const [primeira] = garantias.itens;
    const convite = 'Olá! Sua garantia está perto de vencer. Quer renovar ou agendar uma revisão?';
    return {
      icone: 'shield-alert-outline',
      valor: dados.garantiasVencendo,
      sub: primeira ? `${primeira.titulo}, ${venceEm(primeira.dataFim, hoje)}` : 'nos próximos 30 dias',
      acoes: conversa('Renovar', primeira?.telefone, convite),
      itens: garantias.itens.map(({ chave, titulo, destino, dataFim }) => ({
        chave,
        titulo,
        destino,
        sub: venceEm(dataFim, hoje),
      })),
      destino: { tela: 'Garantias' },
    };
  },
  pedidos_site: ({ dados }) => ({
    icone: 'storefront-outline',
    valor: dados.pedidosSite ?? 0,
    sub: 'esperando orçamento',
    selo: { texto: 'novos', icone: 'bell-ring-outline', tom: 'atencao' },
    destino: { tela: 'SitePedidos' },
  }),
  clientes: ({ dados: { clientesTotal, clientesNovosMes } }) => ({
    icone: 'account-group-outline',
    valor: clientesTotal,
    sub: ['nenhum cadastrado', 'cliente cadastrado'][clientesTotal] ?? 'clientes cadastrados',
    selo: seHouver(clientesNovosMes, `+${clientesNovosMes} este mês`, 'account-plus-outline', 'ok'),
    destino: { tela: 'Clientes' },
  }),
  produtos: ({ dados: { produtosTotal, produtosSemPreco } }) => ({
    icone: 'package-variant-closed',
    valor: produtosTotal,
    sub: produtosTotal > 0 ? 'no catálogo' : 'nenhum cadastrado',
    selo: seHouver(produtosSemPreco, `${produtosSemPreco} sem preço`, 'tag-off-outline', 'atencao'),
    destino: { tela: 'Catalogo' },
  }),
};

/** @param verValores False leaves the amounts out of the cards that anybody may have. */
export function montarCard(
  { id }: { id: string },
  dados: DadosCards,
  extras: ExtrasCards,
  hoje: string,
  verValores = true,
): CardPainel | undefined {
  if (!ehCard(id)) return undefined;
  const { selo = null, acoes = [], itens = [], ...conteudo } = CONTEUDOS[id]({ dados, extras, hoje, verValores });
  const rotulo = ROTULOS_CARDS[id];
  const valor = String(conteudo.valor);
  const a11y = juntar([rotulo, valor, conteudo.sub, selo?.texto], ', ');
  return { ...conteudo, id, rotulo, valor, selo, acoes, itens: itens.slice(0, MAX_ITENS), a11y };
}

export const montarCards = (
  escolha: readonly { id: string }[],
  dados: DadosCards,
  extras: ExtrasCards,
  hoje: string,
  verValores = true,
) => escolha.flatMap((card) => montarCard(card, dados, extras, hoje, verValores) ?? []);
