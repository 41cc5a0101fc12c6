import type { Banco } from '@/core/db/banco';
import { idDoAparelho } from '@/core/sync/envio/lote';
import { excluirClausula, salvarClausula } from '@/features/editorDeOrcamento/clausulas/banco';
import {
  deleteCondicao,
  favoritarCondicao,
  removerCondicaoFavorita,
  saveCondicao,
} from '@/features/editorDeOrcamento/condicoes/condicoes';
import type { Editor, Estado } from '@/features/editorDeOrcamento/estado/editor';
import { type Citado, seguir } from '@/features/editorDeOrcamento/estado/orcamento';
import {
  adicionarAoBanco,
  adicionarFoto,
  jaEstaNoOrcamento,
  legendarFoto,
  lerBancoDeFotos,
  removeFoto,
} from '@/features/editorDeOrcamento/fotos/fotos';
import { abrirFicha, gravarNoCatalogo } from '@/features/editorDeOrcamento/itens/catalogo';
import { saveKit } from '@/features/editorDeOrcamento/itens/kits';
import { criarRascunho, descartarRascunho } from '@/features/editorDeOrcamento/rascunhos';
import { AGENDAMENTO_NOVO } from '@/features/editorDeOrcamento/reserva/regras';
import { deleteAgendamento, saveAgendamento } from '@/features/editorDeOrcamento/reserva/reservas';
import { type Cena, direta, escolher, fotografar, umDe, vivo } from './cena';
import { POR_APROVAR, textosDasPartes } from './orcamentos';

/** `dono` is the quote's own text. */
type Aberto = Estado & { editor: Editor; dono: unknown };

/** Opens a quote that is still open to changes, does something in it, and leaves. */
const noEditor = (fazer: (c: Cena, aberto: Aberto) => Promise<unknown>) => async (c: Cena) => {
  const linha = await escolher(c, 'orcamentos', POR_APROVAR);
  const editor = linha && (await c.app.abrirEditor(c.bd, { id: linha.id, isNew: false, usuarioId: c.eu.id }));
  if (!editor) return;
  try {
    await c.demorar();
    await fazer(c, { ...editor.loja.getState(), editor, dono: linha.tipo_servico });
  } finally {
    await editor.sair();
  }
};

/** The same with "Salvar", which wants a client and a line. */
const salvando = (mudar: (c: Cena, aberto: Aberto) => unknown) =>
  noEditor(async (c, aberto) => {
    const { editor } = aberto;
    await mudar(c, aberto);
    const { cliente, items } = editor.loja.getState().form;
    if (!cliente) editor.mudar({ cliente: { id: 0, nome: 'Cliente', tipo: 'pf' } });
    if (items.length === 0) editor.adicionarItens([novaLinha(c, aberto)]);
    await editor.salvar([]).catch(async (erro: Error) => {
      // A colleague has removed all the others meanwhile.
      if (!erro.message.includes('Adicione pelo menos um item')) throw erro;
      editor.adicionarItens([novaLinha(c, aberto)]);
      await editor.salvar([]);
    });
  });

const novaLinha = (c: Cena, { dono }: Aberto) =>
  c.app.novoItem('servico', { descricao: c.digitar(dono), preco_unit: '10' });

const umaLinha = ({ b }: Cena, { form }: Aberto) =>
  umDe(
    form.items.filter(({ opcional }) => !opcional),
    b,
  );

/** A line or a photo may have no text yet: who removes it gives it up by its name. */
async function nomeDe(bd: Banco, tabela: string, citado: Citado) {
  const { id, server_id } = (await seguir(bd, tabela, citado)) ?? citado;
  return server_id ? `${tabela}:${server_id}` : `${await idDoAparelho(bd)}:${tabela}:${id}`;
}

export const editorDeOrcamento = {
  /** A draft is a row before anything is typed into it: the check knows it by its kind of service. */
  async novoOrcamento(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const visita = c.b % 2 ? await escolher(c, 'agenda_visitas', `${vivo} AND origem_tipo = 'avaliacao'`) : undefined;
    await criarRascunho(c.bd, 1, {
      ...(cliente && { cliente_id: cliente.id, cliente_nome: String(cliente.nome) }),
      tipo_servico: c.digitar(cliente?.nome) as 'venda',
      visita_id: visita?.id,
    });
  },
  async excluirRascunho(c: Cena) {
    const rascunho = await escolher(c, 'orcamentos', `${vivo} AND status = 'rascunho' AND id < 0`);
    if (!rascunho) return;
    c.esquecer(...Object.values(rascunho), ...(await textosDasPartes(c, rascunho.id)));
    await descartarRascunho(c.bd, rascunho.id);
  },
  editarOrcamento: salvando(async (c, { editor, form }) => {
    c.esquecer(form.anotacoes);
    const conta = c.b % 2 ? await escolher(c, 'contas_bancarias') : undefined;
    editor.mudar({ anotacoes: c.digitar(), ...(conta && { contaBancariaId: conta.id }) });
  }),
  novoItemDoOrcamento: salvando(async (c, aberto) => {
    const catalogo_id = (await escolher(c, 'catalogo'))?.id ?? null;
    const pacote_id = c.b % 2 ? (umDe(aberto.versoes, c.a)?.id ?? null) : null;
    aberto.editor.adicionarItens([{ ...novaLinha(c, aberto), catalogo_id, pacote_id }]);
  }),
  editarItemDoOrcamento: salvando(async (c, aberto) => {
    const item = umaLinha(c, aberto);
    if (!item) return;
    c.esquecer(item.descricao);
    const editado = { ...item, descricao: c.digitar(aberto.dono) };
    if (c.a % 4 === 3) await aberto.editor.confirmarItem(editado);
    else aberto.editor.mudarItem(item._key, editado);
  }),
  removerItemDoOrcamento: salvando(async (c, aberto) => {
    const item = umaLinha(c, aberto);
    if (!item) return;
    const linha = item.db_id && { id: item.db_id, server_id: item.server_id };
    c.esquecer(item.descricao, linha && (await nomeDe(c.bd, 'orcamento_itens', linha)));
    aberto.editor.removerItem(item._key);
  }),
  escreverClausulas: salvando((c, { editor, form, dono }) => {
    const ficam = form.clausulas.slice(0, Math.trunc(c.b / 3) % 3);
    c.esquecer(...form.clausulas.slice(ficam.length).map(({ titulo }) => titulo));
    const novas = Array.from({ length: c.b % 3 }, () => ({ titulo: c.digitar(dono), texto: 'A' }));
    editor.mudar({ clausulas: [...ficam, ...novas] });
  }),
  sairSemSalvar: noEditor(({ app }, { editor }) => editor.confirmarItem(app.novoItem('servico', { preco_unit: '5' }))),
  moverLinha: direta(
    salvando(async (c, aberto) => {
      const item = umaLinha(c, aberto);
      if (item) await aberto.editor.aplicarPacote(item, umDe(aberto.versoes, c.a)?.id ?? 0);
    }),
  ),
  guardarLinhaNoCatalogo: direta(
    noEditor(async (c, aberto) => {
      const item = umaLinha(c, aberto);
      if (!item) return;
      const inicial = await abrirFicha(c.bd, item);
      c.esquecer(inicial.categoria);
      c.repetir(item.descricao);
      const edicao = { item, inicial, ficha: { ...inicial, categoria: c.digitar() } };
      const id = await gravarNoCatalogo(c.bd, edicao, { empresaId: 1, podeVerValores: true });
      await c.app.enviarFotoDoProduto(c.bd, id, await fotografar(c));
    }),
  ),
  guardarComoKit: noEditor(async (c, { form }) => {
    c.repetir(...form.items.map(({ descricao }) => descricao));
    await saveKit(
      c.bd,
      { nome: c.digitar(), descricao: '', tipo: 'servico', fixarPrecos: c.b % 2 === 0 },
      form.items,
      1,
    );
  }),

  novaCondicao: noEditor((c, { editor, dono }) =>
    editor.gravar((tx, orcamento) => saveCondicao(tx, orcamento, { titulo: c.digitar(dono) })),
  ),
  mudarCondicao: noEditor(async (c, { editor, condicoes, dono }) => {
    const condicao = umDe(condicoes, c.a);
    if (!condicao) return;
    c.esquecer(condicao.titulo);
    await editor.gravar((tx, orcamento) =>
      c.b % 2 ? deleteCondicao(tx, condicao) : saveCondicao(tx, orcamento, { titulo: c.digitar(dono) }, condicao),
    );
  }),
  mudarFavoritas: noEditor(async (c, { editor, favoritas }) => {
    const favorita = c.b % 3 === 1 ? umDe(favoritas, c.a) : undefined;
    c.esquecer(favorita?.titulo);
    await editor.gravar((tx) =>
      favorita ? removerCondicaoFavorita(tx, favorita) : favoritarCondicao(tx, { titulo: c.digitar() }, 1),
    );
  }),
  reservar: noEditor(async ({ b }, { editor, reserva }) => {
    if (reserva?.status === 'convertido') return; // its sheet only tells that it has become an order
    await editor.gravarMesmoAprovado(async (tx, orcamento) => {
      const data = `2031-03-1${b % 10}`;
      if (b % 3) await saveAgendamento(tx, orcamento, { ...AGENDAMENTO_NOVO, ...reserva, data }, reserva);
      else await deleteAgendamento(tx, orcamento);
    });
  }),
  fotografarParaOBanco: async (c: Cena) => adicionarAoBanco(c.bd, { uri: await fotografar(c) }),
  novaFotoDoOrcamento: noEditor(async (c, { editor, fotos }) => {
    const doBanco = c.b % 2 ? umDe(await lerBancoDeFotos(c.bd), c.a) : undefined;
    const origem = doBanco && !jaEstaNoOrcamento(fotos, doBanco) ? doBanco : { uri: await fotografar(c) };
    await editor.gravarMesmoAprovado((tx, orcamento) => adicionarFoto(tx, orcamento, origem));
  }),
  mudarFotoDoOrcamento: noEditor(async (c, { editor, fotos, dono }) => {
    const foto = umDe(fotos, c.a);
    if (!foto || !dono) return;
    c.esquecer(foto.titulo);
    await editor.gravarMesmoAprovado(async (tx, orcamento) => {
      if (c.b % 3) return legendarFoto(tx, orcamento, foto, { ...foto, titulo: c.anexar(dono) });
      c.esquecer(await nomeDe(tx, 'orcamento_fotos', foto));
      await removeFoto(tx, orcamento, foto);
    });
  }),
  async mudarClausulaDaEmpresa(c: Cena) {
    const clausula = c.b % 3 ? await escolher(c, 'empresa_clausulas') : undefined;
    c.esquecer(clausula?.titulo);
    if (clausula && c.b % 3 === 1) await excluirClausula(c.bd, clausula.id);
    else {
      const aoAbrir = { titulo: '', texto: '', categoria: 'Garantia', ...clausula };
      await salvarClausula(c.bd, { ...aoAbrir, titulo: c.digitar(), texto: `A${c.b}` }, aoAbrir);
    }
  },
};
