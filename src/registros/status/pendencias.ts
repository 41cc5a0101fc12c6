// What is still to be settled on a service order is "aberta", and then "resolvida".

export const pendenciaResolvida = (status: string | null | undefined) => status === 'resolvida';

/** For queries on `os_pendencias`: those that still wait for somebody. */
export const SQL_PENDENCIA_ABERTA = "status = 'aberta' AND coalesce(_deleted, 0) = 0";
