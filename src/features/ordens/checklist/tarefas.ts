import type { Banco } from '@/core/db/banco';
import type { Tarefa } from '@/negocio/ordens/registros';
import { alterarFilho, criarFilho } from '../linhas';
import { CHECKLIST_MODELOS, type ChaveDoModelo } from './modelos';

export const listarTarefas = (bd: Banco, osId: number) =>
  bd.getAllAsync<Tarefa>('SELECT * FROM os_checklist WHERE os_id = ? ORDER BY ordem, id', [osId]);

export const adicionarTarefa = (bd: Banco, osId: number, texto: string) =>
  bd.transacao(async (tx) => {
    const ordem = (await listarTarefas(tx, osId)).length;
    if (texto.trim()) await criarFilho(tx, 'os_checklist', osId, { item: texto.trim(), concluido: 0, ordem });
  });

export const alternarTarefa = (bd: Banco, { id, concluido }: Tarefa) =>
  alterarFilho(bd, 'os_checklist', id, { concluido: concluido ? 0 : 1 });

export const alternarObrigatorio = (bd: Banco, { id, obrigatorio }: Tarefa) =>
  alterarFilho(bd, 'os_checklist', id, { obrigatorio: obrigatorio ? 0 : 1 });

/** Adds the template's tasks that the list does not hold yet. */
export const aplicarModelo = (bd: Banco, osId: number, chave: ChaveDoModelo) =>
  bd.transacao(async (tx) => {
    const atuais = await listarTarefas(tx, osId);
    const novas = CHECKLIST_MODELOS[chave].itens.filter(
      ({ descricao }) => !atuais.some(({ item }) => item === descricao),
    );
    for (const [i, { descricao, obrigatorio }] of novas.entries())
      await criarFilho(tx, 'os_checklist', osId, {
        item: descricao,
        concluido: 0,
        obrigatorio: Number(obrigatorio),
        ordem: atuais.length + i,
      });
  });
