import type { Coordenada } from '@/core/distancias';
import { api } from '@/core/session/api';
import { iniciarBackground, iniciarComPermissao, pararBackground, perfilDaColeta } from './segundoPlano';

// A work shift lives on the service. While it lasts, the management is told now and then where the technician is.

type Resposta = { ok?: boolean; ativa?: boolean };

/** Null when the service cannot be asked, or says no. */
const aceita = (pedido: Promise<{ data: Resposta }>) =>
  pedido.then(
    ({ data }) => (data?.ok ? data : null),
    () => null,
  );

export const estadoAtividade = () => aceita(api.get('/atividade/estado'));

export async function iniciarAtividade(pos?: Coordenada | null) {
  const corpo = { lat: pos?.lat ?? null, lng: pos?.lng ?? null, origem: 'app' };
  if (!(await aceita(api.post('/atividade/iniciar', corpo)))) return false;
  await iniciarComPermissao('operacional');
  return true;
}

export async function encerrarAtividade() {
  const resposta = await aceita(api.post('/atividade/encerrar', {}));
  await pararBackground();
  return resposta !== null;
}

/** Gives the background updates back to the shift, unless a travel has taken them while the service was asked. */
export async function retomarOperacionalSeAtivo(livres = () => true) {
  const ativa = (await estadoAtividade())?.ativa;
  if (ativa && livres() && perfilDaColeta() !== 'operacional') await iniciarBackground('operacional');
}
