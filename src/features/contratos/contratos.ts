import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';
import { type Contrato, diasDeAviso, type VisitaDoContrato } from './regras';

export type Filtros = { busca: string; status: string; tipo: string };

export async function listarContratos(bd: Banco, { busca, status, tipo }: Filtros) {
  const todos = await bd.getAllAsync<Pick<Contrato, 'status' | 'tipo' | 'data_fim'>>(
    'SELECT status, tipo, data_fim FROM contratos',
  );
  const ativos = todos.filter((contrato) => contrato.status === 'ativo');
  const palavras = filtroSemAcento(['cliente_nome', 'titulo', 'descricao'], busca);
  return {
    total: todos.length,
    ativos: ativos.length,
    manutencao: ativos.filter((contrato) => contrato.tipo === 'manutencao').length,
    venda: ativos.filter((contrato) => contrato.tipo === 'venda').length,
    vencendo30: ativos.map(diasDeAviso).filter((dias) => dias !== null && dias >= 0).length,
    contratos: await bd.getAllAsync<Contrato>(
      `SELECT * FROM contratos WHERE ? IN ('', status) AND ? IN ('', tipo) ${palavras.sql} ORDER BY criado_em DESC`,
      [status, tipo, ...palavras.params],
    ),
  };
}

export async function buscarContrato(bd: Banco, id: number) {
  const contrato = await bd.getFirstAsync<Contrato>('SELECT * FROM contratos WHERE id = ?', [id]);
  const visitas = await bd.getAllAsync<VisitaDoContrato>(
    'SELECT * FROM contrato_visitas WHERE contrato_id = ? ORDER BY data_prevista DESC',
    [id],
  );
  return contrato && { contrato, visitas };
}

export const marcarConcluida = (bd: Banco, id: number, dia: string) =>
  bd.transacao(async (tx) => {
    if (!(await tx.getFirstAsync('SELECT 1 FROM contrato_visitas WHERE id = ?', [id])))
      throw new Error('Visita não encontrada.');
    const feita = { status: 'concluida', data_realizada: dia };
    await atualizar(tx, 'contrato_visitas', id, { ...feita, _dirty: 1 });
    await enqueueSync(tx, 'contrato_visitas', id, 'update', { id, ...feita });
  });
