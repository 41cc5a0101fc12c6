import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import type { Autor, Comentario } from '@/negocio/ordens/registros';
import { criarFilho } from '../linhas';

export const listarComentarios = (bd: Banco, osId: number) =>
  bd.getAllAsync<Comentario>('SELECT * FROM os_notas WHERE os_id = ? ORDER BY datetime(criado_em), id', [osId]);

export const comentar = (bd: Banco, osId: number, texto: string, autor: Autor) =>
  criarFilho(
    bd,
    'os_notas',
    osId,
    { texto: texto.trim(), autor_nome: autor.nome || 'Técnico', criado_em: agoraISO() },
    { daLinha: { autor_id: autor.id } },
  );

/** By name only where the author's id is missing: a namesake may not remove it. */
export const ehDoAutor = ({ autor_id, autor_nome }: Pick<Comentario, 'autor_id' | 'autor_nome'>, autor: Autor) =>
  autor_id ? autor_id === autor.id : autor_nome === (autor.nome ?? '');
