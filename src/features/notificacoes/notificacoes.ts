import type { Banco } from '@/core/db/banco';
import { lerRegistro } from '@/core/json';
import { api } from '@/core/session/api';
import type { EscopoNotificacoes } from '@/core/session/estado';
import type { LinhaDe } from '@/registros/declaracao';
import type { notificacoes } from '@/registros/notificacoes';
import { emitirNotificacoesMudaram, TIPOS_REDE } from '@/ui/tela/naoLidas';

export type Notificacao = LinhaDe<typeof notificacoes.notificacoes>;

export const ehNovidade = ({ id }: Notificacao) => id < 0;
export const naoLidas = (lista: readonly Notificacao[]) => lista.filter(({ lida }) => !lida);

const DA_REDE = `tipo IN (${TIPOS_REDE.map((tipo) => `'${tipo}'`)})`;

/** The newest hundred. */
export const listarNotificacoes = (bd: Banco, escopo: EscopoNotificacoes = 'todas') =>
  bd.getAllAsync<Notificacao>(
    `SELECT * FROM notificacoes ${escopo === 'rede' ? `WHERE ${DA_REDE}` : ''} ORDER BY criado_em DESC LIMIT 100`,
  );

/** The phone's own mark counts: the pull keeps it, so the service may miss it. */
const avisarServico = (caminho: string) => void api.put(`/notificacoes/${caminho}`).catch(() => undefined);
export const marcarLidaNoServidor = (id: number) => {
  if (id > 0) avisarServico(`${id}/lida`);
};
export const marcarTodasLidasNoServidor = () => avisarServico('todas-lidas');

async function marcar(bd: Banco, quais: string, ...parametros: number[]) {
  await bd.runAsync(`UPDATE notificacoes SET lida = 1 WHERE ${quais}`, parametros);
  emitirNotificacoesMudaram();
}

export async function marcarLida(bd: Banco, { id, lida }: Notificacao) {
  if (lida) return;
  await marcar(bd, 'id = ?', id);
  marcarLidaNoServidor(id);
}

export const marcarNovidadesLidas = (bd: Banco) => marcar(bd, 'id < 0');

/** With the news, or only what the service sent to this user. */
export async function marcarTodasLidas(bd: Banco, comNovidades: boolean) {
  await marcar(bd, comNovidades ? 'true' : 'id > 0');
  marcarTodasLidasNoServidor();
}

/** The service marks the network's one by one, so it learns of those that were on show. */
export async function marcarRedeLida(bd: Banco, listadas: readonly Notificacao[]) {
  await marcar(bd, DA_REDE);
  for (const { id } of naoLidas(listadas)) marcarLidaNoServidor(id);
}

export const enderecoDe = ({ dados }: Notificacao): unknown => lerRegistro<{ url: unknown }>(dados).url;
