import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { encerrarAbertos, iniciarApontamento } from '@/features/ordens/apontamentos';
import { salvarAssinatura } from '@/features/ordens/assinatura/assinar';
import { adicionarTarefa, alternarTarefa, listarTarefas } from '@/features/ordens/checklist/tarefas';
import {
  listarPendencias,
  registrarPagamento,
  registrarPendencia,
  resolverPendencia,
} from '@/features/ordens/fechamento/fechamento';
import { alternarExecutado, listarItens } from '@/features/ordens/itens/itens';
import { aplicarStatus, iniciarTrabalho } from '@/features/ordens/situacao';
import { salvarEdicaoOs } from '@/sync-rules/salvarEdicaoOs';
import { type Cena, criar, editar, escolher, excluir, type Linha, removerParte, vivo } from './cena';

const PARTES_DA_OS: readonly (readonly [tabela: string, campo: string, mais: Registro])[] = [
  ['os_notas', 'texto', { autor_nome: 'Ana' }],
  ['os_checklist', 'item', { concluido: 0, ordem: 0 }],
  ['os_itens', 'descricao', { tipo: 'servico', quantidade: 1, unidade: 'un', preco_unitario: 10, total: 10, ordem: 0 }],
  ['os_equipamentos', 'modelo', { tipo: 'outro' }],
  ['os_pendencias', 'descricao', { motivo: 'outro', status: 'aberta' }],
];
const parteDaOs = ({ b }: Cena) => PARTES_DA_OS[b % PARTES_DA_OS.length] as (typeof PARTES_DA_OS)[number];

export const ordens = {
  async novaOs(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const os = { numero: `OS-${c.a}`, status: 'aberta', cliente_id: cliente?.id ?? null, valor: 0 };
    await criar(c, 'os', { ...os, titulo: c.digitar(cliente?.nome) });
  },
  async editarOs(c: Cena) {
    const os = await escolher(c, 'os');
    if (!os) return;
    const campo = ['descricao', 'notas_tecnico'][c.b % 2] as string;
    const texto = c.digitar();
    try {
      await salvarEdicaoOs(c.bd, os.id, os, { [campo]: texto });
      c.esquecer(os[campo]);
    } catch (erro) {
      // While an earlier edit awaits a decision, the screen keeps the text and says so.
      if (!/aguardando revisão/.test(String(erro))) throw erro;
      c.esquecer(texto);
    }
  },
  excluirOs: (c: Cena) => excluir(c, 'os'),
  /** Moves the order's open visit, or books one. */
  async agendarOs(c: Cena) {
    const os = await escolher(c, 'os');
    if (!os) return;
    const horario = {
      ...{ data: '2030-05-03', janela_inicio: `${10 + (c.b % 6)}:00`, janela_fim: `${11 + (c.b % 6)}:00` },
      ...{ duracao_prevista_min: 60, tecnico_id: 1 + (c.a % 2), dia_inteiro: 0 },
    };
    const origem = {
      ...{ origem_tipo: 'os', origem_id: os.server_id ?? os.id, titulo: os.titulo },
      ...(!os.server_id && { origem_os_local_id: os.id }),
    };
    await c.bd.transacao(async (tx) => {
      const aberta = await tx.getFirstAsync<Linha>(
        `SELECT * FROM agenda_visitas WHERE origem_tipo = 'os' AND origem_id = ? AND status IN ('agendado', 'confirmado')
           AND ${vivo} ORDER BY data, janela_inicio`,
        [origem.origem_id],
      );
      if (aberta) {
        await atualizar(tx, 'agenda_visitas', aberta.id, { ...horario, _dirty: 1 });
        const id = aberta.server_id ?? aberta.id;
        await enqueueSync(tx, 'agenda_visitas', aberta.id, 'update', { ...origem, ...horario, id });
      } else {
        const id = await inserir(tx, 'agenda_visitas', { ...origem, ...horario, status: 'agendado', _dirty: 1 });
        await enqueueSync(tx, 'agenda_visitas', id, 'create', { ...origem, ...horario, agendamento_os: true });
      }
      const data_prevista = `${horario.data}T${horario.janela_inicio}:00`;
      await atualizar(tx, 'os', os.id, { data_prevista, hora_prevista: horario.janela_inicio });
    });
  },
  /** One step of the work on site. */
  async executarOs(c: Cena) {
    const os = await escolher(c, 'os');
    if (!os) return;
    const { bd } = c;
    /** The check knows a time record by its author's name. */
    const apontar = async (abrir: (autor: { id: number; nome: string }) => Promise<unknown>) => {
      const nome = c.digitar(os.titulo);
      if (!(await abrir({ id: 1, nome }))) c.esquecer(nome);
    };
    const comPrimeiro = <T>([primeiro]: T[], fazer: (bd: Cena['bd'], linha: T) => Promise<void>) =>
      primeiro && fazer(bd, primeiro);
    const passos = [
      () => apontar((autor) => iniciarApontamento(bd, os.id, 'deslocamento', autor)),
      () => encerrarAbertos(bd, os.id),
      () => apontar((autor) => iniciarTrabalho(bd, os.id, autor)),
      () => aplicarStatus(bd, os.id, c.a % 2 ? 'pausada' : 'concluida'),
      () => adicionarTarefa(bd, os.id, c.digitar(os.titulo)),
      async () => comPrimeiro(await listarTarefas(bd, os.id), alternarTarefa),
      async () => comPrimeiro(await listarItens(bd, os.id), alternarExecutado),
      () => registrarPendencia(bd, os.id, { motivo: 'clima', falta: c.digitar(os.titulo), retorno: true }),
      async () => comPrimeiro(await listarPendencias(bd, os.id), resolverPendencia),
      () => registrarPagamento(bd, os.id, { valor: `${c.a},50`, forma: 'pix' }),
      () => salvarAssinatura(bd, os.id, 'data:image/png;base64,AA==', true),
    ];
    await passos[c.b % passos.length]?.();
  },
  async novaParteDaOs(c: Cena) {
    const os = await escolher(c, 'os');
    const [tabela, campo, mais] = parteDaOs(c);
    const parte = { ...mais, os_id: os?.id };
    if (os) await criar(c, tabela, { ...parte, [campo]: c.digitar(os.titulo) }, { os_id: os.server_id ?? os.id });
  },
  async editarParteDaOs(c: Cena) {
    const [tabela, campo] = parteDaOs(c);
    await editar(c, tabela, await escolher(c, tabela, 'true'), campo);
  },
  async removerParteDaOs(c: Cena) {
    const [tabela] = parteDaOs(c);
    await removerParte(c, tabela, await escolher(c, tabela, 'true'));
  },
};
