// A quote's way from draft to approval. The list groups these statuses in its own way: see `lista/situacao.ts`.

type Status = string | null | undefined;

export const chaveDoStatus = (status: Status) => (status ?? 'rascunho').toLowerCase();

const umDe =
  (...chaves: string[]) =>
  (status: Status) =>
    chaves.includes(chaveDoStatus(status));

export const ehAprovado = umDe('aprovado', 'aceito');
/** Its way has ended without an approval. */
export const ehEncerrado = umDe('reprovado', 'rejeitado', 'recusado', 'vencido', 'cancelado');
export const ehAguardando = umDe('aguardando_aprovacao', 'aguardando');

/** Whether the client may still sign it on this phone; one that is only overdue, he may. */
export const aceitaAssinatura = (status: Status) =>
  !ehAprovado(status) && (!ehEncerrado(status) || chaveDoStatus(status) === 'vencido');

/** What people may set by hand. An approval and its undoing have ways of their own. */
export const TRANSICOES_ORCAMENTO: Readonly<Record<string, readonly string[] | undefined>> = {
  rascunho: ['enviado'],
  enviado: ['reprovado'],
  aguardando_aprovacao: ['reprovado'],
  aguardando: ['reprovado'],
  reprovado: ['rascunho'],
};

export const podeVirar = (status: Status, destino: string) =>
  TRANSICOES_ORCAMENTO[chaveDoStatus(status)]?.includes(destino) ?? false;

/** 0 for a draft, 1 with the client, 2 approved. */
export function passoDoStatus(status: Status) {
  if (ehAprovado(status)) return 2;
  return ehAguardando(status) || chaveDoStatus(status) === 'enviado' ? 1 : 0;
}

/** A status that has no label: "em_revisao" reads "Em revisao". */
export const porExtenso = (status: string) => status.charAt(0).toUpperCase() + status.slice(1).replaceAll('_', ' ');

const selo = (label: string, cor: string, fundo: string) => ({ label, cor, fundo });
const neutro = (label: string) => selo(label, '#64748b', 'rgba(100,116,139,.16)');
const RASCUNHO = selo('Rascunho', '#d97706', 'rgba(245,158,11,.16)');
const AGUARDANDO = selo('Aguardando aprovação', '#2563eb', 'rgba(37,99,235,.14)');
const APROVADO = selo('Aprovado', '#16a34a', 'rgba(22,163,74,.14)');
const REPROVADO = selo('Reprovado', '#dc2626', 'rgba(220,38,38,.14)');

const SELOS = new Map([
  ['', RASCUNHO],
  ['rascunho', RASCUNHO],
  ['enviado', selo('Enviado', '#0891b2', 'rgba(8,145,178,.14)')],
  ['aguardando_aprovacao', AGUARDANDO],
  ['aguardando', AGUARDANDO],
  ['aprovado', APROVADO],
  ['aceito', APROVADO],
  ['reprovado', REPROVADO],
  ['rejeitado', REPROVADO],
  ['recusado', REPROVADO],
]);

/** The badge of a quote's detail. */
export function statusCfg(status: Status) {
  const chave = chaveDoStatus(status);
  return SELOS.get(chave) ?? neutro(porExtenso(chave));
}

const COMPARTILHE = 'Compartilhe o link de aprovação para acelerar a resposta.';
const FALTA_AGENDAR = 'A OS já foi criada — falta agendar a execução.';

/** The next step, by status. */
export const DICAS: Readonly<Record<string, string | undefined>> = {
  rascunho: 'Finalize e envie ao cliente para aprovação.',
  enviado: 'Aguardando resposta do cliente — faça um follow-up se necessário.',
  aguardando_aprovacao: COMPARTILHE,
  aguardando: COMPARTILHE,
  aprovado: FALTA_AGENDAR,
  aceito: FALTA_AGENDAR,
};

/** The number that the service gave; empty for a draft that still waits for it. */
export const numeroDefinitivo = (numero: string | null | undefined) =>
  numero && !numero.startsWith('RASCUNHO') ? numero : '';
