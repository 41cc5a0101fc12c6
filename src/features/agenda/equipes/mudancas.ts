import type { Banco } from '@/core/db/banco';
import { atualizar } from '@/core/db/linhas';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { pullOuFalhar } from '@/core/sync/chegada/pull';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import { checarConflitoAgenda, type Quem } from '@/negocio/agenda/conflito';
import { auxiliaresDaVisita, type Visita } from '@/negocio/visitas/visita';
import { depois } from '../depois';
import { carregarEquipes, type Equipe, type QuemEstaNaVisita } from './equipes';

// Teams and swaps change on the service at once, or not at all. The phone then mirrors what the service took.

type Resposta = { ok?: boolean; msg?: string };

/** The service answered, but not with a yes. Its message may be empty. */
class Recusada extends Error {}

async function pedir<Mais>(caminho: string, corpo?: object) {
  const { data } = await api.post<(Resposta & Mais) | null>(caminho, corpo, { leOk: true });
  if (data?.ok !== true) throw new Recusada(data?.msg ?? '');
  return data;
}

/** The service's sentence; else `texto` where it answered at all; else `semConexao`. */
export function erroDe(falha: unknown, texto: string, semConexao = 'Sem conexão. Equipes só mudam com internet.') {
  if (falha instanceof Recusada) return falha.message || texto;
  const { status, corpo } = lerRecusa<Resposta>(falha);
  return status === undefined ? semConexao : corpo?.msg || texto;
}

type EquipeDoServico = {
  id: number;
  nome: string;
  cor: string;
  responsavel_id?: number | null;
  membros?: { id: number }[];
};

/** Without `equipe`, the team of this id is gone. */
const aplicarLocal = (bd: Banco, equipe: EquipeDoServico | undefined, id: number) =>
  bd.transacao(async (tx) => {
    await tx.runAsync('UPDATE tecnicos SET equipe_id = NULL WHERE equipe_id = ?', [id]);
    await tx.runAsync('DELETE FROM equipes WHERE id = ?', [id]);
    if (!equipe) return;
    const { nome, cor, responsavel_id = null, membros = [] } = equipe;
    await tx.runAsync('INSERT INTO equipes (id, nome, cor, responsavel_id) VALUES (?, ?, ?, ?)', [
      id,
      nome,
      cor,
      responsavel_id,
    ]);
    for (const membro of membros) await atualizar(tx, 'tecnicos', membro.id, { equipe_id: id });
  });

export type DadosDaEquipe = { nome: string; cor: string; membros: number[]; responsavel_id: number | null };

/** The user's changes over the team as it is by now: the service has no other way to tell than a pull. */
async function sobreAgora(bd: Banco, aoAbrir: Equipe, dados: DadosDaEquipe): Promise<DadosDaEquipe> {
  await pullOuFalhar();
  const atual = (await carregarEquipes(bd)).find(({ id }) => id === aoAbrir.id);
  if (!atual) return dados;
  const idsDe = ({ membros }: Equipe) => membros.map(({ id }) => id);
  const antes = idsDe(aoAbrir);
  const agora = idsDe(atual);
  const membros = [
    ...agora.filter((id) => dados.membros.includes(id) || !antes.includes(id)),
    ...dados.membros.filter((id) => !antes.includes(id) && !agora.includes(id)),
  ];
  const { membros: _ids, ...meus } = dados;
  const { responsavel_id, ...demais } = formularioSobreAtual(atual, meus, aoAbrir);
  return { ...demais, membros, responsavel_id: membros.find((id) => id === responsavel_id) ?? membros[0] ?? null };
}

/** @param aoAbrir The team as the editor opened it; a new one has none. */
export async function salvarEquipe(bd: Banco, aoAbrir: Equipe | undefined, dados: DadosDaEquipe) {
  const { equipe } = aoAbrir
    ? await pedir<{ equipe?: EquipeDoServico }>(`/equipes/${aoAbrir.id}`, await sobreAgora(bd, aoAbrir, dados))
    : await pedir<{ equipe?: EquipeDoServico }>('/equipes', dados);
  if (equipe) await depois(() => aplicarLocal(bd, equipe, Number(equipe.id)));
}

export async function excluirEquipe(bd: Banco, id: number) {
  await pedir(`/equipes/${id}/excluir`);
  await depois(() => aplicarLocal(bd, undefined, id));
}

export type Troca = { sai: number; entra: number; motivo: string; texto: string | null };

/** What keeps somebody from taking a visit over. */
export async function conflitoDaTroca(bd: Banco, visitaId: number, quem: Quem) {
  const visita = await bd.getFirstAsync<Visita>('SELECT * FROM agenda_visitas WHERE id = ?', [visitaId]);
  if (!visita) return null;
  const { data, dia_inteiro, janela_inicio, duracao_prevista_min: minutos } = visita;
  const proprio = { fonte: 'agenda_visita', id: visitaId } as const;
  return checarConflitoAgenda(bd, quem, data, dia_inteiro ? null : janela_inicio, minutos, proprio, visita);
}

/** False for a visit that the service does not know yet: nothing is sent then. */
export async function trocarPessoa(bd: Banco, visitaId: number, troca: Troca): Promise<boolean> {
  const visita = await bd.getFirstAsync<QuemEstaNaVisita & { server_id: number | null }>(
    'SELECT server_id, tecnico_id, auxiliares_json FROM agenda_visitas WHERE id = ?',
    [visitaId],
  );
  const noServico = visita?.server_id || visitaId;
  if (!visita || noServico <= 0) return false;
  await pedir(`/visitas/${noServico}/trocar`, troca);
  const trocar = (id: number | null | undefined) => (id === troca.sai ? troca.entra : id);
  await depois(() =>
    atualizar(bd, 'agenda_visitas', visitaId, {
      tecnico_id: trocar(visita.tecnico_id),
      auxiliares_json: auxiliaresDaVisita(visita).map(trocar),
    }),
  );
  return true;
}
