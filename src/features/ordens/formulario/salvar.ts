import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import type { Autor, Ordem } from '@/negocio/ordens/registros';
import { salvarComVisitas } from '@/negocio/visitas/seguirOs';
import { fechaAtendimento, osEncerrada } from '@/registros/status/ordens';
import { encerrarAbertos } from '../apontamentos';
import { estaAtribuido } from '../equipe/equipe';
import { exigirOs } from '../linhas';
import { type Edicao, edicaoParaGuardar, type NovaOs, paraGuardar } from './formulario';

export const lerCliente = (bd: Banco, id: number) =>
  bd.getFirstAsync<ClienteEscolhido & Pick<Ordem, 'latitude' | 'longitude'>>(
    'SELECT *, cpf_cnpj AS documento FROM clientes WHERE id = ? AND _deleted = 0',
    [id],
  );

/** Records a new order under a number of this phone, which the service may replace. Gives its local id. */
export const criarOs = (bd: Banco, dados: NovaOs, empresaId: number) =>
  bd.transacao(async (tx) => {
    const contagem = await tx.getFirstAsync<{ n: number }>('SELECT count(*) AS n FROM os WHERE empresa_id = ?', [
      empresaId,
    ]);
    const numero = `OS-${String((contagem?.n ?? 0) + 1).padStart(4, '0')}-${new Date().getFullYear()}`;
    const os = { numero, status: 'aberta', ...paraGuardar(dados), tecnico_id: dados.tecnico?.id ?? null };
    const agora = agoraISO();
    const id = await inserir(tx, 'os', {
      ...os,
      tecnico_nome: dados.tecnico?.nome ?? null,
      empresa_id: empresaId,
      criado_em: agora,
      atualizado_em: agora,
      _dirty: 1,
    });
    await enqueueSync(tx, 'os', id, 'create', os);
    return id;
  });

type Quem = { autor: Autor; gerencia: boolean; finaliza: boolean };
/** The row and the form as they were when the edit began, and the form now. */
type Mudanca = { carregada: Ordem; inicial: Edicao; dados: Edicao };

/** Saves what the form changed. False, with nothing written, when it closes the order and the user may not. */
export const salvarOs = (bd: Banco, osId: number, { carregada, inicial, dados }: Mudanca, quem: Quem) =>
  bd.transacao(async (tx) => {
    const guardada = await exigirOs(tx, osId);
    const novo = dados.status !== inicial.status && dados.status !== guardada.status ? dados.status : null;
    if (novo === 'em_andamento' && !quem.gerencia && !(await estaAtribuido(tx, osId, quem.autor.id)))
      throw new Error('Você não está atribuído a esta OS. Peça ao responsável para atualizar a equipe.');
    if (fechaAtendimento(novo) && !quem.finaliza) return false;
    if (osEncerrada(novo)) await encerrarAbertos(tx, osId);
    await salvarComVisitas(tx, carregada, edicaoParaGuardar(dados), edicaoParaGuardar(inicial));
    const clienteId = dados.cliente?.id;
    if (clienteId && clienteId !== carregada.cliente_id)
      await atualizar(tx, 'os', osId, { cliente_email: (await lerCliente(tx, clienteId))?.email ?? null });
    return true;
  });
