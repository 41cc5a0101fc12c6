import { api } from '@/core/session/api';
export type Dispositivo = {
  id_usuario: number;
  nome: string;
  sou_eu: boolean;
  aparelho: string | null;
  app_version: string | null;
  ip: string | null;
  visto_em: string | null;
  ultimo_login: string | null;
  derrubado: boolean;
};
type Acesso = {
  id_acesso: number;
  sucesso: boolean;
  usuario_nome: string | null;
  email: string | null;
  motivo: string | null;
  dispositivo: string | null;
  origem: string;
  ip: string | null;
  created_at: string;
};
export type Seguranca = {
  dispositivos: Dispositivo[];
  alertas: { falhas: number; ips: number };
  sou_admin: boolean;
  acessos: Acesso[];
};

const completa = (resposta: Partial<Seguranca>): resposta is Seguranca =>
  !!resposta.dispositivos && !!resposta.alertas && !!resposta.acessos;

/** What the service answered; a failure is an answer too, so that it takes the place of what was shown before. */
export const carregarSeguranca = () =>
  api.get<Partial<Seguranca>>('/seguranca').then(
    ({ data }) => (completa(data) ? data : null),
    () => null,
  );

export const encerrarAcesso = (usuario: number) => api.post(`/seguranca/encerrar/${usuario}`);
