import type { Banco } from '@/core/db/banco';
import { nomeNaFila } from '@/core/db/fila';
import { participa } from '@/negocio/operacao/dia';
import { type Pessoa, tecnicoDoUsuario } from '@/negocio/operacao/equipe';
import type { Integrante, Ordem } from '@/negocio/ordens/registros';
import { desfeita, type Visita, visitasDaOs } from '@/negocio/visitas/visita';
import { nomesJuntos, primeiroNome } from '@/ui/textos/nomes';
import { criarFilho, exigirOs, removerFilho } from '../linhas';

const VIVO = 'coalesce(t._deleted, 0) = 0';

export const listarEquipe = (bd: Banco, osId: number) =>
  bd.getAllAsync<Integrante>('SELECT * FROM os_tecnicos WHERE os_id = ? ORDER BY id', [osId]);

export const tecnicosAtivos = (bd: Banco) =>
  bd.getAllAsync<Pessoa>(`SELECT id, nome FROM tecnicos t WHERE ativo = 1 AND ${VIVO} ORDER BY nome`);

/** Whether the user is in the order's team, its own technician, or goes to one of its visits. */
export async function estaAtribuido(bd: Banco, osId: number, usuarioId: number): Promise<boolean> {
  if ((await listarEquipe(bd, osId)).some(({ usuario_id }) => usuario_id === usuarioId)) return true;
  const tecnico = await tecnicoDoUsuario(bd, usuarioId);
  if (tecnico === null) return false;
  const vai = (visita: Visita) => !desfeita(visita) && participa(visita, tecnico);
  return (await exigirOs(bd, osId)).tecnico_id === tecnico || (await visitasDaOs(bd, osId)).some(vai);
}

/** The professionals who are not on the order yet. */
export const listarCandidatos = (bd: Banco, os: Ordem) =>
  bd.getAllAsync<Pessoa>(
    `SELECT DISTINCT u.id, u.nome FROM usuarios u JOIN tecnicos t ON t.usuario_id = u.id
     WHERE u.nome IS NOT NULL AND ${VIVO} AND t.id IS NOT ?
       AND NOT EXISTS (SELECT 1 FROM os_tecnicos WHERE os_id = ? AND usuario_id = u.id)
     ORDER BY u.nome`,
    [os.tecnico_id, os.id],
  );

export const SEM_PROFISSIONAL = 'Este usuário não possui um profissional vinculado.';

/** Whether somebody is missing among the candidates for want of that. */
export const faltaVinculo = async (bd: Banco) =>
  (await bd.getFirstAsync(
    `SELECT 1 FROM usuarios u WHERE coalesce(u.ativo, 1) = 1
       AND NOT EXISTS (SELECT 1 FROM tecnicos t WHERE t.usuario_id = u.id AND ${VIVO})`,
  )) !== null;

export const _addTecnico = (bd: Banco, osId: number, { id, nome }: Pessoa) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, osId);
    const equipe = await listarEquipe(tx, osId);
    if (equipe.some(({ usuario_id }) => usuario_id === id)) return;
    if (!(await tecnicoDoUsuario(tx, id))) throw new Error(SEM_PROFISSIONAL);
    const funcao = os.tecnico_id || equipe.length > 0 ? 'executor' : 'responsavel';
    await criarFilho(tx, 'os_tecnicos', osId, { usuario_id: id, usuario_nome: nome, funcao });
  });

export const tirarDaEquipe = (bd: Banco, { id, server_id, os_id, usuario_id }: Integrante) =>
  bd.transacao(async (tx) => {
    const peloUsuario = { os_id: nomeNaFila(await exigirOs(tx, os_id)), usuario_id };
    await removerFilho(tx, 'os_tecnicos', id, server_id ? {} : peloUsuario);
  });

/** `id` 0 is the order's own technician, who has no row in the team. */
export type Membro = Pick<Integrante, 'id' | 'usuario_nome' | 'funcao'>;

export function membrosDa({ tecnico_nome }: Pick<Ordem, 'tecnico_nome'>, equipe: readonly Membro[]): Membro[] {
  const aParte = tecnico_nome && !equipe.some(({ usuario_nome }) => usuario_nome === tecnico_nome);
  return aParte ? [{ id: 0, usuario_nome: tecnico_nome, funcao: 'responsavel' }, ...equipe] : [...equipe];
}

/** "Ana, Zev e Veve". */
export const nomesDaEquipe = (membros: readonly Membro[]) =>
  nomesJuntos(membros.map(({ usuario_nome }) => primeiroNome(usuario_nome)));

const PALETA = ['#0891b2', '#16a34a', '#b45309', '#2563eb', '#be185d', '#0369a1', '#15803d', '#c2410c'];
/** What everybody has in the agenda until a colour is chosen. */
const COR_PADRAO = '#7c3aed';

export const corDaPaleta = (posicao: number) => PALETA[posicao % PALETA.length] as string;

/** Each technician's colour, by his id and by his name in lower case. */
export async function lerCoresDosTecnicos(bd: Banco): Promise<ReadonlyMap<string | number, string>> {
  const linhas = await bd.getAllAsync<{ id: number; nome: string | null; cor: string | null }>(
    `SELECT t.id, t.nome, m.cor_agenda AS cor FROM tecnicos t
     LEFT JOIN equipe_membros m ON m.tecnico_id = t.id AND coalesce(m._deleted, 0) = 0 WHERE ${VIVO} ORDER BY t.nome`,
  );
  const cores = new Map<string | number, string>();
  linhas.forEach(({ id, nome, cor }, i) => {
    const dele = cor && cor.toLowerCase() !== COR_PADRAO ? cor : corDaPaleta(i);
    cores.set(id, dele).set((nome ?? '').toLowerCase(), dele);
  });
  return cores;
}
