export type Status = 'ok' | 'atencao' | 'reprovado';

/** What a calculator found out, ready to be shown and to be sent to a client. */
export type Resultado = {
  titulo: string;
  valor: string;
  unidade: string;
  status?: Status;
  statusTexto?: string;
  secundarios?: { label: string; valor: string }[];
  barra?: { atual: number; maximo: number; label?: string };
  nota?: string;
};

export const ICONES: Record<Status, string> = { ok: '✅', atencao: '⚠️', reprovado: '❌' };

/** The verdict in words: the calculator's own, or the bare status. */
export const veredito = (status: Status, texto = status.toUpperCase()) => texto;

/** The message that a client receives. */
export function textoDoResultado(resultado: Omit<Resultado, 'barra'>): string {
  const { titulo, valor, unidade, status, statusTexto, secundarios = [], nota } = resultado;
  return [
    `*${titulo}*`,
    `${valor} ${unidade}`.trim(),
    status && `${ICONES[status]} ${veredito(status, statusTexto)}`,
    ...secundarios.map((item) => `${item.label}: ${item.valor}`),
    nota,
    '— Ferramentas técnicas · Brovela App',
  ]
    .filter(Boolean)
    .join('\n');
}
