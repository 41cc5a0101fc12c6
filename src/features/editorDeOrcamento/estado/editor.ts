// The one owner of an open quote: sections and sheets read their slice of its state, and change it only through it.
import { createStore } from 'zustand/vanilla';
import type { Banco } from '@/core/db/banco';
import type { TipoDeItem } from '@/features/catalogo/regras';
import type { Pessoa } from '@/negocio/operacao/equipe';
import { ehAprovado } from '@/registros/status/orcamentos';
import { clausulasDeAntes, dizeresDe } from '../clausulas/contexto';
import type { Maquininha } from '../condicoes/formulario';
import { apagarCopia } from '../copias';
import { saidaDoEditorLiberada } from '../editoresAbertos';
import {
  enderecoDeAtendimento,
  type Formulario,
  formularioDe,
  type Orcamento,
  SEM_ATENDIMENTO,
  temDigitado,
} from '../formulario';
import { type Item, secaoDe } from '../itens/item';
import { adiantarMudanca, gravarLinha, moverLinha, reporLinhas } from '../itens/linhas';
import { descartarRascunho } from '../rascunhos';
import { acertarOrcamento } from '../somas';
import { numeroComPrefixo } from '../textos';
import { calcularTotais, descontoGeralDe, type Totais } from '../totais';
import { responsaveisOferecidos } from '../transferencia';
import { type Entorno, enderecoDe, type FichaDoCliente, lerEntorno, lerFicha, lerFormulario } from './carregar';
import { criarGuarda, recuperar, seguirOrcamentos } from './guarda';
import { exigirEditavel, exigirVivo, lerOrcamento, mudarOrcamento, Recusa } from './orcamento';
import { salvarOrcamento } from './salvar';

export type Estado = Entorno & {
  form: Formulario;
  totais: Totais;
  /** The form's lines by their key, so that each row finds its own at once. */
  porChave: ReadonlyMap<string, Item>;
  ficha: FichaDoCliente | null;
  /** The card machine that the sheet of a condition last showed. */
  maquininhaIdx: number;
};

/** What leaving would lose. */
export type Perda = 'rascunho' | 'itens' | 'campos';

type Abertura = { id: number; isNew: boolean; usuarioId: number };
type Escrita<T> = (tx: Banco, orcamento: Orcamento) => Promise<T>;

const ler = (bd: Banco, { id, isNew, usuarioId }: Abertura) =>
  bd.transacao(async (tx) => {
    const orcamento = await lerOrcamento(tx, { id });
    if (!orcamento) return null;
    return { ...(await lerFormulario(tx, orcamento, isNew)), entorno: await lerEntorno(tx, orcamento, usuarioId) };
  });

/** Null when there is no such quote. */
export async function abrirEditor(bd: Banco, abertura: Abertura) {
  const { usuarioId } = abertura;
  const lido = await ler(bd, abertura);
  if (!lido) return null;
  const { entorno, linhas } = lido;
  const aoAbrir = entorno.orcamento;
  // Only a draft is ever thrown away, whatever the route says.
  const isNew = abertura.isNew && aoAbrir.status === 'rascunho';
  const geral = descontoGeralDe(aoAbrir);
  await seguirOrcamentos(bd, usuarioId).catch(() => undefined); // the store may fail
  const recuperado = await recuperar(usuarioId, aoAbrir, lido.form);

  const comForm = (form: Formulario, { versoes }: Entorno) => ({
    form,
    totais: calcularTotais(form, versoes, geral),
    porChave: new Map(form.items.map((item) => [item._key, item])),
  });
  const loja = createStore<Estado>(() => ({
    ...entorno,
    ...comForm(recuperado ?? lido.form, entorno),
    ficha: null,
    maquininhaIdx: 0,
  }));
  const estado = loja.getState;
  /** What its clauses may have been filled with. */
  const ditos = new Set(dizeresDe({ ...entorno, ...comForm(lido.form, entorno) }));
  // A copy has no last day yet: the days in its clauses are those of the quote that it comes from.
  if (!isNew && !aoAbrir.validade)
    for (const { texto } of lido.form.clausulas)
      for (const dia of texto.match(/\d{2}\/\d{2}\/\d{4}/g) ?? []) ditos.add(dia);

  /** The form that counts as unchanged; a recovered one never does. */
  let base = lido.form;
  /** The client's card, also after the field was cleared. */
  let ultimaFicha: FichaDoCliente | null = null;
  let vendedorEscolhido = Boolean(estado().form.usuarioCriadorId);
  let salvo = false;
  /** The lines that were stored ahead of the save, by their row. */
  const adiantadas = new Map<number, Item>();
  /** The lines as this editor last read or stored them, by their row. */
  let guardadas = new Map(lido.form.items.map((item) => [item.db_id, item]));
  const guardada = (item: Item) => item.db_id && guardadas.set(item.db_id, item);
  /** What the form started from. All that a new draft holds is its writer's. */
  let partida = isNew ? { ...formularioDe({}), clausulas: lido.form.clausulas } : lido.form;
  const inicio = (): Formulario => ({ ...partida, items: [...guardadas.values()] });

  const mudou = () => Boolean(recuperado) || JSON.stringify(estado().form) !== JSON.stringify(base);
  const guarda = criarGuarda(usuarioId, () => {
    const { orcamento, form } = estado();
    const vale = mudou() && (!isNew || temDigitado(form));
    return {
      id: orcamento.id,
      copia: vale ? { novo: isNew, base: orcamento.atualizado_em, form, inicio: inicio() } : null,
    };
  });

  function mudar(campos: Partial<Formulario>) {
    loja.setState((antes) => comForm({ ...antes.form, ...campos }, antes));
    guarda.agendar();
  }
  const mudarItens = (mudanca: (itens: readonly Item[]) => readonly Item[]) =>
    mudar({ items: mudanca(estado().form.items) });
  const mudarItem = (chave: string, campos: Partial<Item>) =>
    mudarItens((itens) => itens.map((item) => (item._key === chave ? { ...item, ...campos } : item)));

  /** Until somebody chooses a seller, the client's own is the quote's. */
  async function lerCliente() {
    const id = estado().form.cliente?.id;
    const ficha = await lerFicha(bd, id).catch(() => null); // only the card is missing then
    const { form, usuarios, transferencia } = estado();
    if (form.cliente?.id !== id) return;
    loja.setState({ ficha });
    ultimaFicha = ficha ?? ultimaFicha;
    const oferecidos = responsaveisOferecidos(usuarios, aoAbrir.usuario_criador_id, transferencia);
    const vendedor = oferecidos.find((usuario) => usuario.id === ficha?.vendedor_id);
    if (vendedor && !vendedorEscolhido && vendedor.id !== form.usuarioCriadorId)
      mudar({ usuarioCriadorId: vendedor.id, usuarioCriadorNome: vendedor.nome });
  }

  /** Reads again what stands beside the form. */
  async function reler() {
    const antes = estado().orcamento;
    const novo = await bd.transacao(async (tx) => {
      const orcamento = await lerOrcamento(tx, antes);
      return orcamento && lerEntorno(tx, orcamento, usuarioId);
    });
    if (!novo) return;
    loja.setState(({ form }) => ({ ...novo, ...comForm(form, novo) }));
    const { id, atualizado_em } = novo.orcamento;
    if (id !== antes.id || atualizado_em !== antes.atualizado_em) await guarda.gravar();
    if (id !== antes.id) await apagarCopia(usuarioId, antes.id);
    await lerCliente();
  }

  const escrita =
    (exigir: typeof exigirVivo) =>
    async <T>(escrever: Escrita<T>) => {
      try {
        return await bd.transacao(async (tx) => escrever(tx, await exigir(tx, estado().orcamento)));
      } finally {
        await reler().catch(() => undefined); // what was written is written
        await guarda.gravar();
      }
    };
  const gravar = escrita(exigirEditavel);
  /** Stores lines ahead of the save, with what the quote then costs. */
  const gravarLinhas = <T>(escrever: Escrita<T>) =>
    gravar(async (tx, orcamento) => {
      const resultado = await escrever(tx, orcamento);
      await acertarOrcamento(tx, orcamento, { geral });
      return resultado;
    });

  async function adiantar(item: Item) {
    if (item.db_id) adiantadas.set(item.db_id, item);
    // The copy must know the line's row, or a recovered form would store it again.
    await guarda.gravar();
  }

  function rascunhoVazio() {
    const { form, fotos, condicoes, reserva } = estado();
    return !temDigitado(form) && fotos.length + condicoes.length === 0 && !reserva;
  }

  await lerCliente();
  if (!recuperado) base = estado().form;

  return {
    loja,
    ditos,
    aoAbrir,
    recuperado: Boolean(recuperado),
    mudar,
    mudarItem,
    reler,
    guardarCopia: guarda.gravar,
    /** Stores at once something that an approved quote refuses. */
    gravar,
    /** Stores at once something that an approved quote still takes: a photo, the booking. */
    gravarMesmoAprovado: escrita(exigirVivo),

    async escolherCliente(cliente: Formulario['cliente']) {
      const onde = cliente && ultimaFicha && ultimaFicha.id !== cliente.id && enderecoDe(ultimaFicha);
      // The former client's own address is not where this one's job is done. Another one stays, as somebody typed it.
      const sai = onde && enderecoDeAtendimento(estado().form) === enderecoDeAtendimento(onde);
      mudar({ cliente, ...(sai && SEM_ATENDIMENTO) });
      await lerCliente();
    },

    selecionarVendedor(vendedor: Pessoa | null) {
      vendedorEscolhido = true;
      mudar({ usuarioCriadorId: vendedor?.id ?? null, usuarioCriadorNome: vendedor?.nome ?? null });
    },

    async saveNumero(digitado: string) {
      const numero = numeroComPrefixo(estado().orcamento.numero ?? '', digitado);
      if (numero) await gravar((tx, { id }) => mudarOrcamento(tx, id, { numero }));
    },

    adicionarItens: (novos: readonly Item[]) => mudarItens((itens) => [...itens, ...novos]),
    removerItem: (chave: string) => mudarItens((itens) => itens.filter(({ _key }) => _key !== chave)),

    /** Puts one section's lines in this order; services come before products from then on. */
    ordenar: (secao: TipoDeItem, chaves: readonly string[]) =>
      mudarItens((itens) => {
        const daSecao = itens.filter((item) => secaoDe(item) === secao);
        daSecao.sort((a, b) => chaves.indexOf(a._key) - chaves.indexOf(b._key));
        const outros = itens.filter((item) => secaoDe(item) !== secao);
        return secao === 'servico' ? [...daSecao, ...outros] : [...outros, ...daSecao];
      }),

    /** A line confirmed in its sheet. One that cannot be stored now waits in the form for the save. */
    async confirmarItem(item: Item) {
      const gravado = await gravarLinhas((tx, orcamento) => gravarLinha(tx, orcamento, item)).catch((erro) => {
        if (erro instanceof Recusa) throw erro;
        console.warn('[orcamento] item não persistiu direto no modal:', erro);
        return item;
      });
      if (estado().porChave.has(item._key)) mudarItem(item._key, gravado);
      else mudarItens((itens) => [...itens, gravado]);
      if (gravado !== item) guardada(gravado);
      await adiantar(gravado);
    },

    /** @param versao 0 for all of them. */
    async aplicarPacote(item: Item, versao: number) {
      const pacote_id = versao || null;
      // The form first: a save that follows at once takes its lines from there.
      mudarItem(item._key, { pacote_id });
      if (!item.db_id) return; // the save stores it
      await gravarLinhas((tx, orcamento) => moverLinha(tx, orcamento, item, pacote_id)).catch((erro: unknown) => {
        mudarItem(item._key, { pacote_id: item.pacote_id });
        throw erro;
      });
      guardada({ ...(guardadas.get(item.db_id) ?? item), pacote_id });
      await adiantar(item);
      await adiantarMudanca(bd, item.db_id).catch(() => undefined); // it waits in the queue
    },

    async salvar(maquininhas: readonly Maquininha[]) {
      const { form, orcamento, maquininhaIdx } = estado();
      const original = { ...aoAbrir, id: orcamento.id, server_id: orcamento.server_id };
      const pedido = {
        form,
        geral,
        aoAbrir: original,
        inicio: inicio(),
        adiantou: adiantadas.size > 0,
        isNew,
        usuarioId,
        maquininhas,
        maquininhaIdx,
      };
      const { form: salvoAgora, ...resultado } = await salvarOrcamento(bd, pedido).finally(() =>
        reler().catch(() => undefined),
      );
      salvo = true;
      adiantadas.clear();
      mudar(salvoAgora);
      base = partida = estado().form;
      guardadas = new Map(base.items.map((item) => [item.db_id, item]));
      await guarda.encerrarCopia();
      return { ...resultado, clausulasDeAntes: clausulasDeAntes(estado(), ditos) };
    },

    async usarCategoria(categoria: string) {
      await gravar((tx, { id }) => mudarOrcamento(tx, id, { categoria }));
      mudar({ categoria });
    },

    /** None when the editor may go without a question. */
    perda(): Perda | null {
      if (salvo || saidaDoEditorLiberada(abertura.id)) return null;
      if (isNew) return rascunhoVazio() ? null : 'rascunho';
      if (estado().form.items !== base.items) return 'itens';
      return mudou() ? 'campos' : null;
    },

    /** Leaves without saving: a new draft goes, any other quote gets its lines back. */
    async sair() {
      if (!salvo && !saidaDoEditorLiberada(abertura.id)) {
        const orcamento = await lerOrcamento(bd, estado().orcamento);
        // What the client has approved stays as he saw it.
        if (orcamento && !ehAprovado(orcamento.status)) {
          if (isNew) await descartarRascunho(bd, orcamento.id);
          else if (adiantadas.size > 0)
            await bd.transacao(async (tx) => {
              const atual = await exigirEditavel(tx, orcamento);
              await reporLinhas(tx, atual, adiantadas.values(), linhas);
              await acertarOrcamento(tx, atual, { geral });
            });
        }
      }
      adiantadas.clear();
      await guarda.encerrarCopia();
    },
  };
}

export type Editor = NonNullable<Awaited<ReturnType<typeof abrirEditor>>>;
