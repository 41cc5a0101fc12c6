import { encerrarAbertos, iniciarApontamento } from '@/features/ordens/apontamentos';
import { salvarAssinatura } from '@/features/ordens/assinatura/assinar';
import { adicionarTarefa, alternarTarefa, aplicarModelo, listarTarefas } from '@/features/ordens/checklist/tarefas';
import { abrirEquipamento, listarEquipamentos, salvarEquipamento } from '@/features/ordens/equipamentos/equipamentos';
import { _addTecnico, listarCandidatos, listarEquipe, tirarDaEquipe } from '@/features/ordens/equipe/equipe';
import {
  listarPendencias,
  registrarPagamento,
  registrarPendencia,
  resolverPendencia,
} from '@/features/ordens/fechamento/fechamento';
import { abrirEdicao, comCliente, NOVA_OS } from '@/features/ordens/formulario/formulario';
import { criarOs, lerCliente, salvarOs } from '@/features/ordens/formulario/salvar';
import { listarFotos } from '@/features/ordens/fotos/fotos';
import { editarLegendaFoto, excluirFotoLocal } from '@/features/ordens/fotos/registros';
import { adicionarItem, alternarExecutado, listarItens } from '@/features/ordens/itens/itens';
import { buscarOs, excluirOs, removerFilho } from '@/features/ordens/linhas';
import { comentar } from '@/features/ordens/notas/comentarios';
import { aplicarStatus, iniciarTrabalho } from '@/features/ordens/situacao';
import { salvarEdicaoOs } from '@/negocio/ordens/edicao';
import { type Cena, escolher, fotografar, marcaDaFoto, umDe, vivo } from './cena';

/** Orders that the check knows by their title. */
export const COM_TITULO = `${vivo} AND titulo LIKE '#%'`;

const umaOs = async (c: Cena, onde = vivo) => buscarOs(c.bd, (await escolher(c, 'os', onde))?.id ?? 0);

export const ordens = {
  async novaOs(c: Cena) {
    const cliente = await lerCliente(c.bd, (await escolher(c, 'clientes'))?.id ?? 0);
    await criarOs(c.bd, { ...NOVA_OS, ...comCliente(cliente), titulo: c.digitar(cliente?.nome) }, 1);
  },
  async editarOs(c: Cena) {
    const os = await umaOs(c);
    if (!os) return;
    await c.demorar();
    const campo = c.b % 2 ? 'notas_tecnico' : 'descricao';
    const texto = c.digitar();
    const inicial = abrirEdicao(os);
    const mudanca = { carregada: os, inicial, dados: { ...inicial, descricao: texto } };
    try {
      if (campo === 'notas_tecnico') await salvarEdicaoOs(c.bd, os.id, os, { notas_tecnico: texto });
      else await salvarOs(c.bd, os.id, mudanca, { autor: c.eu, gerencia: true, finaliza: true });
      c.esquecer(os[campo]);
    } catch (erro) {
      // While an earlier edit awaits a decision, the screen keeps the text and says so.
      if (!/aguardando revisão/.test(String(erro))) throw erro;
      c.esquecer(texto);
    }
  },
  /** Its visit, where it has one, moves with it. */
  async mudarHorarioDaOs(c: Cena) {
    const os = await umaOs(c);
    if (!os) return;
    const inicial = abrirEdicao(os);
    const dados = {
      ...inicial,
      data_prevista: c.a % 4 ? `2030-05-0${1 + (c.a % 4)}` : '',
      hora_prevista: c.b % 3 ? `${10 + (c.b % 6)}:00` : '',
    };
    const quem = { autor: c.eu, gerencia: true, finaliza: true };
    // While an earlier edit awaits a decision, the screen says so.
    await salvarOs(c.bd, os.id, { carregada: os, inicial, dados }, quem).catch((erro) => {
      if (!/aguardando revisão/.test(String(erro))) throw erro;
    });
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
      () => aplicarStatus(bd, os.id, umDe(['concluida', 'pausada', 'cancelada'] as const, c.a) ?? 'pausada'),
      async () =>
        c.a % 3 === 2 ? aplicarModelo(bd, os.id, 'outros') : adicionarTarefa(bd, os.id, c.digitar(os.titulo)),
      async () => comPrimeiro(await listarTarefas(bd, os.id), alternarTarefa),
      async () => comPrimeiro(await listarItens(bd, os.id), alternarExecutado),
      () => registrarPendencia(bd, os.id, { motivo: 'clima', falta: c.digitar(os.titulo), retorno: true }),
      async () => comPrimeiro(await listarPendencias(bd, os.id), resolverPendencia),
      () => registrarPagamento(bd, os.id, { valor: `${c.a},50`, forma: 'pix' }),
      () => salvarAssinatura(bd, os.id, { imagem: 'data:image/png;base64,AA==', noFechamento: c.a % 2 === 0 }, true),
    ];
    await passos[c.b % passos.length]?.();
  },
  async novaParteDaOs(c: Cena) {
    const os = await umaOs(c);
    if (!os) return;
    const item = await escolher(c, 'catalogo');
    const { bd } = c;
    const texto = c.digitar(os.titulo);
    const linha = { tipo: 'material', descricao: texto, quantidade: '1', unidade: 'un', preco: '10' };
    const partes = [
      () => comentar(bd, os.id, texto, c.eu),
      () => adicionarItem(bd, os.id, { ...linha, doCatalogo: item && { id: item.id, descricao: texto } }),
      () => salvarEquipamento(bd, os.id, abrirEquipamento({ tipo: 'outro', modelo: texto })),
    ];
    await umDe(partes, c.b)?.();
  },
  async editarEquipamento(c: Cena) {
    const os = await umaOs(c);
    const equipamento = os && umDe(await listarEquipamentos(c.bd, os.id), c.b);
    if (!os || !equipamento) return;
    await c.demorar();
    c.esquecer(equipamento.modelo);
    const digitado = abrirEquipamento({ ...equipamento, modelo: c.digitar(os.titulo) });
    await salvarEquipamento(c.bd, os.id, digitado, equipamento);
  },
  async removerParteDaOs(c: Cena) {
    const tabela = umDe(['os_notas', 'os_checklist', 'os_itens', 'os_equipamentos'] as const, c.b) ?? 'os_notas';
    // The screen offers to remove one's own comments alone.
    const minha = tabela === 'os_notas' ? `autor_id = ${c.eu.id}` : '1';
    const parte = await escolher(c, tabela, `${minha} AND os_id IN (SELECT id FROM os WHERE ${vivo})`);
    if (!parte) return;
    c.esquecer(...Object.values(parte));
    await removerFilho(c.bd, tabela, parte.id);
  },
  async mudarEquipeDaOs(c: Cena) {
    const os = await umaOs(c);
    if (!os) return;
    const sai = c.b % 3 === 1 && umDe(await listarEquipe(c.bd, os.id), c.b);
    const entra = umDe(await listarCandidatos(c.bd, os), c.b);
    if (sai) await tirarDaEquipe(c.bd, sai);
    else if (entra) await _addTecnico(c.bd, os.id, entra);
  },
  async fotografarOs(c: Cena) {
    const os = await umaOs(c, COM_TITULO);
    if (!os) return;
    const id = await c.app.guardarFoto(c.bd, c.eu, os.id, await fotografar(c), 'antes');
    await editarLegendaFoto(c.bd, id, c.anexar(os.titulo));
  },
  async mudarFotoDaOs(c: Cena) {
    const os = await umaOs(c, COM_TITULO);
    const foto = os && umDe(await listarFotos(c.bd, os.id), c.b);
    if (!os || !foto) return;
    c.esquecer(foto.legenda);
    // A colleague may have deleted it at the service, which has not told this phone under which name it has the photo.
    const nome = foto.server_id ?? foto.upload_uuid;
    if (c.b % 3) return editarLegendaFoto(c.bd, foto.id, c.anexar(os.titulo, marcaDaFoto(nome)));
    c.esquecer(`os_fotos:${nome}`);
    await excluirFotoLocal(c.bd, foto.id);
  },
};
