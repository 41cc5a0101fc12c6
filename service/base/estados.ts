// What states mean where the service decides by them. The app has tables of its own: neither side may copy the other, or
// a wrong one would agree with itself.

const um =
  (...estados: string[]) =>
  (status: unknown) =>
    estados.includes(String(status).toLowerCase());

/** The order's work was done, and perhaps billed. */
export const fechaAtendimento = um('concluida', 'faturada');
/** … or it was called off: there is nothing left to do. */
export const osEncerrada = um('concluida', 'faturada', 'cancelada');

export const ehAprovado = um('aprovado', 'aceito');
/** The quote's way has ended without an approval. */
export const ehEncerrado = um('reprovado', 'rejeitado', 'recusado', 'vencido', 'cancelado');

/** A visit or an appointment neither moves nor takes time any more. */
export const encerradoNaAgenda = um('concluido', 'cancelado', 'convertido');
/** Somebody went, and the work could not be done. */
export const foiEmVao = um('cliente_ausente', 'impedimento');
