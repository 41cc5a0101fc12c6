import type { Registro } from '@/core/db/linhas';
import { excluirOs } from '@/features/operacao/acervo/acervo';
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
import { type Cena, criar, editar, escolher, removerParte } from './cena';

const PARTES_DA_OS: readonly (readonly [tabela: string, campo: string, mais: Registro])[] = [
  ['os_notas', 'texto', { autor_nome: 'Ana' }],
  ['os_checklist', 'item', { concluido: 0, ordem: 0 }],
  ['os_itens', 'descricao', { tipo: 'servico', quantidade: 1, unidade: 'un', preco_unitario: 10, total: 10, ordem: 0 }],
  ['os_equipamentos', 'modelo', { tipo: 'outro' }],
  ['os_pendencias', 'descricao', { motivo: 'outro', status: 'aberta' }],
];
const parteDaOs = ({ b }: Cena) => PARTES_DA_OS[b % PARTES_DA_OS.length] as (typeof PARTES_DA_OS)[number];
/** A pendency that a visit's result opened can only be resolved. */
const editavel = (tabela: string) => (tabela === 'os_pendencias' ? 'agenda_visita_id IS NULL' : 'true');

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
  async excluirOs(c: Cena) {
    const os = await escolher(c, 'os');
    if (!os) return;
    c.esquecer(...Object.values(os));
    await excluirOs(c.bd, os.id);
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
    await editar(c, tabela, await escolher(c, tabela, editavel(tabela)), campo);
  },
  async removerParteDaOs(c: Cena) {
    const [tabela] = parteDaOs(c);
    await removerParte(c, tabela, await escolher(c, tabela, editavel(tabela)));
  },
};
