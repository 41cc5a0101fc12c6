import { api, foiProibido, foiRecusado, getErrorMessage } from '@/core/session/api';
import type { Central } from './regras';

export type Resposta = { central?: Central; falha?: { motivo: string; recusada: boolean; proibida: boolean } };

/** What the service answered; a failure is an answer too, so that it takes the place of what was shown before. */
export async function carregarCentral(): Promise<Resposta> {
  try {
    const { data } = await api.get<Partial<Central>>('/garantias/central');
    return { central: { linhas: data.linhas ?? [], resumo: data.resumo ?? {}, agenda: data.agenda ?? [] } };
  } catch (erro) {
    const recusada = foiRecusado(erro);
    const semResposta = 'Não foi possível carregar a Central agora. Verifique a conexão.';
    return { falha: { recusada, proibida: foiProibido(erro), motivo: recusada ? getErrorMessage(erro) : semResposta } };
  }
}
