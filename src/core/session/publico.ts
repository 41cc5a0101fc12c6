import axios from 'axios';
import { conferirResposta, emPortugues, SERVER_URL } from './api';

/** For people without a session: sends no token, and no session's end cancels an answer. */
export const publico = axios.create({ baseURL: SERVER_URL, headers: { Accept: 'application/json' } });
publico.interceptors.response.use(conferirResposta, (erro: unknown) => Promise.reject(emPortugues(erro)));
