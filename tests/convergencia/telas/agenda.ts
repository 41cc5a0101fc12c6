import { soAlterados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, recortar } from '@/core/db/linhas';
import { type Cena, criar, escolher, excluir } from './cena';

const HORARIO = [['data', 'hora', 'duracao_min', 'tecnico_id', 'tecnico_nome', 'tipo', 'presencial']];

export const agenda = {
  async novoCompromisso(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const horario = { data: '2030-05-02', hora: `${10 + (c.b % 4)}:00`, duracao_min: 60, tecnico_id: 1 + (c.a % 2) };
    const compromisso = { ...horario, tipo: 'reuniao', status: 'pendente', cliente_id: cliente?.id ?? null };
    await criar(c, 'agenda_compromissos', { ...compromisso, titulo: c.digitar(cliente?.nome) });
  },
  async editarCompromisso(c: Cena) {
    const antes = await escolher(c, 'agenda_compromissos');
    if (!antes) return;
    const formulario: Record<string, unknown> = recortar(antes, [
      'data',
      'hora',
      'duracao_min',
      'tecnico_id',
      'tipo',
      'local',
    ]);
    if (c.b % 3 === 0) formulario.hora = `${14 + (c.b % 5)}:00`;
    else {
      c.esquecer(antes.local);
      formulario.local = c.digitar();
    }
    const mudancas = soAlterados(formulario, antes, HORARIO);
    if (!mudancas) return;
    await c.bd.transacao(async (tx) => {
      await atualizar(tx, 'agenda_compromissos', antes.id, { ...formulario, _dirty: 1 });
      const id = antes.server_id ?? antes.id;
      await enqueueSync(tx, 'agenda_compromissos', antes.id, 'update', { id, ...mudancas });
    });
  },
  excluirCompromisso: (c: Cena) => excluir(c, 'agenda_compromissos'),
};
