import { ehRegistro } from '@/core/db/linhas';

export const ROTULOS_CARDS = {
  em_campo: 'Em campo',
  proxima_visita: 'Próxima visita',
  orc_esperando: 'Orçamentos esperando',
  a_receber: 'A receber',
  faturamento: 'Faturamento do mês',
  garantias: 'Garantias vencendo',
  pedidos_site: 'Pedidos do site',
  clientes: 'Clientes',
  produtos: 'Produtos/Serviços',
};

export type IdCard = keyof typeof ROTULOS_CARDS;

export const TODOS_OS_CARDS = Object.keys(ROTULOS_CARDS) as IdCard[];
export const MAX_CARDS = 4;

export const ehCard = (id: unknown): id is IdCard => TODOS_OS_CARDS.some((outro) => outro === id);

export type Perfil = 'dono' | 'tecnico' | 'vendedor';

export type AcessoDosCards = {
  ehProprietario: boolean;
  isAdmin: boolean;
  papel: string | null;
  podeVerValores: boolean;
  temAcesso: (modulo: string) => boolean;
};

export type DadosCards = {
  osAndamento: number;
  osAtrasadas: number;
  visitasHoje: number;
  temProximaVisita: boolean;
  orcEsperando: number;
  orcEsperandoValor: number;
  orcVencidos: number;
  aReceberQtd: number;
  aReceberValor: number;
  garantiasVencendo: number;
  pedidosSite: number | null;
  faturamentoMes: number;
  faturamentoMesAnterior: number;
  clientesTotal: number;
  clientesNovosMes: number;
  produtosTotal: number;
  produtosSemPreco: number;
  /** Cards whose figures are unknown: their zeros would be untrue. */
  semDados?: readonly IdCard[];
};

export type CardEscolhido = { id: IdCard; score: number };
export type PrefsCards = { modo: 'manual'; selecionados: IdCard[] };

export function perfilDoUsuario({ ehProprietario, isAdmin, papel, temAcesso }: AcessoDosCards): Perfil {
  const funcao = papel?.toLowerCase() ?? '';
  if (ehProprietario || isAdmin || funcao === 'administrador' || funcao === 'gerente') return 'dono';
  if (funcao === 'vendedor' || funcao === 'comercial') return 'vendedor';
  if (!temAcesso('orcamentos') && (temAcesso('os') || temAcesso('agenda'))) return 'tecnico';
  if (/tecnic|instalad/.test(funcao)) return 'tecnico';
  return temAcesso('orcamentos') && !temAcesso('os') ? 'vendedor' : 'dono';
}

type Regra = {
  pesos: Record<Perfil, number>;
  permitido: (acesso: AcessoDosCards, dados: DadosCards) => boolean;
  /** What the figures add when they call for attention. */
  bonus?: (dados: DadosCards) => number;
  /** Without it, the card always has something to say. */
  temConteudo?: (dados: DadosCards, perfil: Perfil) => boolean;
};

const REGRAS: Record<IdCard, Regra> = {
  em_campo: {
    pesos: { dono: 40, tecnico: 80, vendedor: 30 },
    permitido: ({ temAcesso }) => temAcesso('os'),
    bonus: ({ osAtrasadas }) => (osAtrasadas > 0 ? 30 : 0),
  },
  proxima_visita: {
    pesos: { dono: 20, tecnico: 90, vendedor: 10 },
    permitido: ({ temAcesso }) => temAcesso('os') || temAcesso('agenda'),
    bonus: ({ temProximaVisita, visitasHoje }) => (temProximaVisita ? (visitasHoje > 0 ? 25 : 10) : 0),
    temConteudo: ({ temProximaVisita }, perfil) => perfil === 'tecnico' || temProximaVisita,
  },
  orc_esperando: {
    pesos: { dono: 70, tecnico: 0, vendedor: 90 },
    permitido: ({ temAcesso }) => temAcesso('orcamentos'),
    bonus: ({ orcVencidos }) => (orcVencidos > 0 ? 20 : 0),
  },
  a_receber: {
    pesos: { dono: 20, tecnico: 0, vendedor: 20 },
    permitido: ({ temAcesso, podeVerValores }) => temAcesso('recibos') && podeVerValores,
    bonus: ({ aReceberQtd }) => (aReceberQtd > 0 ? 25 : 0),
  },
  faturamento: {
    pesos: { dono: 66, tecnico: 0, vendedor: 25 },
    permitido: ({ temAcesso, podeVerValores }) => temAcesso('relatorios') && podeVerValores,
  },
  garantias: {
    pesos: { dono: 40, tecnico: 10, vendedor: 35 },
    permitido: () => true,
    bonus: ({ garantiasVencendo }) => (garantiasVencendo > 0 ? 15 : 0),
    temConteudo: ({ garantiasVencendo }) => garantiasVencendo > 0,
  },
  pedidos_site: {
    pesos: { dono: 45, tecnico: 0, vendedor: 70 },
    permitido: ({ temAcesso }, { pedidosSite }) => temAcesso('orcamentos') && pedidosSite !== null,
    bonus: ({ pedidosSite }) => ((pedidosSite ?? 0) > 0 ? 40 : 0),
    temConteudo: ({ pedidosSite }) => (pedidosSite ?? 0) > 0,
  },
  clientes: { pesos: { dono: 62, tecnico: 0, vendedor: 0 }, permitido: ({ temAcesso }) => temAcesso('clientes') },
  produtos: { pesos: { dono: 58, tecnico: 0, vendedor: 0 }, permitido: ({ temAcesso }) => temAcesso('catalogo') },
};

const FIXOS_DO_DONO: readonly IdCard[] = ['orc_esperando', 'clientes', 'produtos'];

export const cardPermitido = (id: string, acesso: AcessoDosCards, dados: DadosCards) =>
  ehCard(id) && !dados.semDados?.includes(id) && REGRAS[id].permitido(acesso, dados);

export const cardsDisponiveis = (acesso: AcessoDosCards, dados: DadosCards) =>
  TODOS_OS_CARDS.filter((id) => cardPermitido(id, acesso, dados));

/** The cards that matter most to this user now, the most pressing first. */
export function escolherCards(
  acesso: AcessoDosCards,
  dados: DadosCards,
  max = MAX_CARDS,
  perfil = perfilDoUsuario(acesso),
): CardEscolhido[] {
  const candidatos = cardsDisponiveis(acesso, dados)
    .filter((id) => REGRAS[id].pesos[perfil] > 0 && (REGRAS[id].temConteudo?.(dados, perfil) ?? true))
    .map((id) => ({ id, score: REGRAS[id].pesos[perfil] + (REGRAS[id].bonus?.(dados) ?? 0) }))
    .sort((a, b) => b.score - a.score || TODOS_OS_CARDS.indexOf(a.id) - TODOS_OS_CARDS.indexOf(b.id));
  const fixos = perfil === 'dono' ? candidatos.filter(({ id }) => FIXOS_DO_DONO.includes(id)) : [];
  const comLugar = [...new Set([...fixos, ...candidatos])].slice(0, max);
  return candidatos.filter((card) => comLugar.includes(card));
}

export function normalizarPrefs(valor: unknown): PrefsCards | null {
  if (!ehRegistro(valor) || valor.modo !== 'manual' || !Array.isArray(valor.selecionados)) return null;
  const selecionados = [...new Set(valor.selecionados.filter(ehCard))].slice(0, MAX_CARDS);
  return selecionados.length > 0 ? { modo: 'manual', selecionados } : null;
}

/** The user's own choice, as far as it may still be seen; else the automatic one. */
export function escolherComPreferencias(
  acesso: AcessoDosCards,
  dados: DadosCards,
  prefs: unknown,
  max = MAX_CARDS,
  perfil?: Perfil,
): CardEscolhido[] {
  const manuais = (normalizarPrefs(prefs)?.selecionados ?? []).filter((id) => cardPermitido(id, acesso, dados));
  if (manuais.length === 0) return escolherCards(acesso, dados, max, perfil);
  return manuais.slice(0, max).map((id) => ({ id, score: 0 }));
}

/** In whole percent; null without a month to compare with. */
export const variacaoMes = (atual: number, anterior: number) =>
  anterior > 0 ? Math.round(((atual - anterior) / anterior) * 100) : null;
