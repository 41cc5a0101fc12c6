import { ehAprovado } from '@/registros/status/orcamentos';

/** The card fees as they were when the editor saved the quote; only the editor sends them. */
const RETRATO = {
  sim_maquininha: null as string | null,
  sim_taxa_debito: null as number | null,
  sim_taxa_credito: null as string | null,
  sim_teto_sem_juros: 0 as number | null,
  sim_base_avista: null as number | null,
  sim_base_parcelado: null as number | null,
  sim_parcela_minima: null as number | null,
};

/** What one quote's document and online page offer. */
export const ORCAMENTO_CONFIG_PADRAO = {
  link_pdf_download: true,
  link_whatsapp: true,
  aprovacao_online: true,
  usar_logo_empresa: true,
  usar_slogan_empresa: false,
  usar_assinatura_vendedor: true,
  assinatura_digital: false,
  notif_email_aprovacao: false,
  gerar_pedido_auto: false,
  verificacao_identidade: true,
  simulador_parcelamento: false,
  ...RETRATO,
  online_ver_detalhes: true,
  online_detalhes_produtos: true,
  online_detalhes_servicos: true,
};

export type ConfigDoOrcamento = typeof ORCAMENTO_CONFIG_PADRAO & { show_internal_notes?: boolean };
export type InterruptorDoOrcamento = Exclude<keyof ConfigDoOrcamento, keyof typeof RETRATO>;
type Valores = Readonly<Record<string, unknown>>;

const TECNICAS = ['id', 'orcamento_id', 'server_id', 'salvar_como_modelo'];

/** What may still change once the client has accepted. */
export const CONFIG_APARENCIA_APROVADO = [
  'usar_logo_empresa',
  'usar_slogan_empresa',
  'usar_assinatura_vendedor',
  'show_internal_notes',
  'link_pdf_download',
  'link_whatsapp',
  'notif_email_aprovacao',
  'online_ver_detalhes',
  'online_detalhes_produtos',
  'online_detalhes_servicos',
  'verificacao_identidade',
];

const ROTULOS: Record<string, string> = {
  aprovacao_online: 'Aprovação online',
  assinatura_digital: 'Assinatura digital no aceite',
  gerar_pedido_auto: 'Gerar pedido automaticamente',
  simulador_parcelamento: 'Simulador de parcelamento',
  sim_maquininha: 'Maquininha do simulador',
  sim_taxa_debito: 'Taxa de débito',
  sim_taxa_credito: 'Taxas de crédito',
  sim_teto_sem_juros: 'Parcelas sem juros',
  sim_base_avista: 'Base à vista',
  sim_base_parcelado: 'Base parcelada',
  sim_parcela_minima: 'Parcela mínima',
};

export const rotuloConfig = (chave: string) => ROTULOS[chave] ?? chave;

export const orcamentoFechado = (status: string | null | undefined) => ehAprovado(status?.trim());

export const camposAlterados = (antes?: Valores | null, depois?: Valores | null) =>
  Object.keys({ ...antes, ...depois }).filter((chave) => antes?.[chave] !== depois?.[chave]);

export const camposBarradosEmAprovado = (chaves: readonly string[]) =>
  chaves.filter((chave) => !TECNICAS.includes(chave) && !CONFIG_APARENCIA_APROVADO.includes(chave));

/** Why these keys may not change on a quote of this status; nothing when they may. */
export function motivoConfigBarrada(status: string | null | undefined, chaves: readonly string[]) {
  const barrados = orcamentoFechado(status) ? camposBarradosEmAprovado(chaves).map(rotuloConfig) : [];
  if (barrados.length === 0) return undefined;
  return barrados.length === 1
    ? `"${barrados[0]}" não pode mudar num orçamento aprovado: isso altera o que o cliente aceitou. Desfaça a aprovação se precisar mudar.`
    : `Estas configurações não podem mudar num orçamento aprovado: ${barrados.join(', ')}. Elas alteram o que o cliente aceitou — desfaça a aprovação se precisar mudar.`;
}

export const semRetrato = (config: Valores) =>
  Object.fromEntries(Object.entries(config).filter(([chave]) => !(chave in RETRATO)));
