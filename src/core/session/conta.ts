import axios from 'axios';
import { API_URL, emPortugues } from './api';
import { useAppStore } from './estado';

/** Who is signed in now, and whether that still is so later. Without anybody, `mesma` is never true. */
export function vigiarConta() {
  const { user } = useAppStore.getState();
  const mesma = () => {
    const agora = useAppStore.getState().user;
    return !!user && agora?.id === user.id && agora.empresa_id === user.empresa_id;
  };
  return { user, mesma };
}

/** A client for one job of one account: it keeps its token, and a refusal does not end the session. */
export function clienteComToken(token: string, timeout = 15_000) {
  const headers = { Authorization: `Bearer ${token}`, Accept: 'application/json' };
  const cliente = axios.create({ baseURL: API_URL, timeout, headers });
  cliente.interceptors.response.use(undefined, (erro: unknown) => Promise.reject(emPortugues(erro)));
  return cliente;
}
