import type { Banco } from '@/core/db/banco';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { lerCompleto } from '@/core/json';
import type { RevisaoRoteiro } from '../tipos';
import type { ConteudoRoteiro } from './regras';

/** A procedure as it is being typed; a new one has neither id nor base. */
export type EdicaoRoteiro = {
  roteiro_id?: number;
  base_versao?: number;
  client_uuid: string;
  conteudo: ConteudoRoteiro;
};

export const copiaDe = ({ id, versao, client_uuid, conteudo }: RevisaoRoteiro): EdicaoRoteiro => ({
  roteiro_id: id,
  base_versao: versao,
  client_uuid,
  conteudo,
});

const chaveDe = (osId: number, anterior: boolean) => `${anterior ? 'roteiro_backup:' : 'roteiro_edicao:'}${osId}`;

/** Each order keeps the open copy and the one before it. */
export async function lerEdicaoRoteiro(bd: Banco, osId: number, anterior = false): Promise<EdicaoRoteiro | null> {
  return lerCompleto<EdicaoRoteiro>(await configGet(bd, chaveDe(osId, anterior)), 'client_uuid', 'conteudo');
}

export const guardarEdicaoRoteiro = (bd: Banco, osId: number, copia: EdicaoRoteiro | null, anterior = false) =>
  copia ? configSet(bd, chaveDe(osId, anterior), JSON.stringify(copia)) : configApagar(bd, chaveDe(osId, anterior));
