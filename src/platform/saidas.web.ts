export const monitoramentoNativo = null;
