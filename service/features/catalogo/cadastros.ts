/*
 * Treats the plain names that items carry as if they were records: lists them with their use,
 * renames, merges and removes them. A name may stand in the items, in its own table or in both, so
 * listing joins the two and trocar changes both in one transaction. Suppliers can also be created
 * here, reusing an equivalent one.
 */
import type { Conta } from '@service/base/contas';
import { exigir, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { acharEquivalente } from '@/features/catalogo/regras';

/** The columns in which items carry a plain name, each with the table that may have a record of that name. */
const CADASTROS = { categoria: 'catalogo_categorias', marca: 'catalogo_marcas', fornecedor: 'fornecedores' };
type Tipo = keyof typeof CADASTROS;

const TIPOS = Object.keys(CADASTROS) as Tipo[];

/**
 * Turns anything but a text into an empty name, so numbers, null and blanks all end in the same
 * 422.
 */
function lerNome(valor: unknown): string {
  const nome = typeof valor === 'string' ? valor.trim() : '';
  if (!nome) throw new ErroDoServico(422, 'Informe o nome.');
  return nome;
}

/** The names of categories, brands and suppliers, across all of a company's items. */
export const rotasDeCadastros: Rotas = ({ app, armazem }) => {
  function listar({ empresa }: Conta, tipo: Tipo) {
    // Registered names start at 0 so that unused ones are listed too; the items then add to them,
    // or bring in names that have no record.
    const usos = new Map(armazem.listar(empresa, CADASTROS[tipo]).map(({ nome }) => [String(nome), 0]));
    for (const { [tipo]: nome } of armazem.listar(empresa, 'catalogo'))
      if (nome) usos.set(String(nome), (usos.get(String(nome)) ?? 0) + 1);
    return [...usos].map(([nome, usos]) => ({ nome, usos })).sort((a, b) => a.nome.localeCompare(b.nome, 'pt-BR'));
  }

  function lerTipo(conta: Conta, pedido: unknown): Tipo {
    // Permission is checked before the type, so an account without access learns nothing about
    // which types exist.
    exigir(pode(conta, 'catalogo'));
    const tipo = TIPOS.find((um) => um === pedido);
    if (!tipo) throw new ErroDoServico(422, 'Este cadastro não existe.');
    return tipo;
  }

  /** Without a new name the items keep none. */
  const trocar = ({ empresa }: Conta, tipo: Tipo, de: unknown, para: string | null) =>
    armazem.transacao(() => {
      for (const item of armazem.listar(empresa, 'catalogo'))
        if (item[tipo] === de) armazem.gravar(empresa, 'catalogo', { ...item, [tipo]: para });
      const registros = armazem.listar(empresa, CADASTROS[tipo]);
      const antigo = registros.find(({ nome }) => nome === de);
      // A name found only in items has no record to change, and the items are already done by now.
      if (!antigo || de === para) return;
      // When the new name already has a record, the old one goes, because renaming it would leave
      // two of the same name. Changing A to B thus merges them if B exists and otherwise renames
      // A's record.
      if (!para || registros.some(({ nome }) => nome === para)) armazem.excluir(empresa, CADASTROS[tipo], antigo.id);
      else armazem.gravar(empresa, CADASTROS[tipo], { ...antigo, nome: para });
    });

  app.get('/api/app/cadastros', (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'catalogo'));
    return c.json({ ok: true, data: Object.fromEntries(TIPOS.map((tipo) => [tipo, listar(conta, tipo)])) });
  });

  app.post('/api/app/cadastros/renomear', async (c) => {
    const conta = c.get('conta');
    const corpo = await c.req.json();
    const tipo = lerTipo(conta, corpo.tipo);
    const para = lerNome(corpo.para);
    // Only checks that a name was given. The untrimmed value is used below, since it must equal
    // the stored one exactly.
    lerNome(corpo.de);
    // The old name is left out so that a mere change of its spelling isn't matched with itself.
    const outros = listar(conta, tipo).flatMap(({ nome }) => (nome === corpo.de ? [] : nome));
    // An exact match wins, then the existing spelling of an equivalent name, and only then the
    // name as typed.
    trocar(conta, tipo, corpo.de, outros.includes(para) ? para : (acharEquivalente(outros, para, String) ?? para));
    return c.json({ ok: true });
  });

  app.post('/api/app/cadastros/excluir', async (c) => {
    const conta = c.get('conta');
    const { tipo, nome } = await c.req.json();
    lerNome(nome);
    trocar(conta, lerTipo(conta, tipo), nome, null);
    return c.json({ ok: true });
  });

  app.post('/api/app/fornecedores', async (c) => {
    const conta = c.get('conta');
    // Any one of the three modules is enough, unlike the routes above, which ask for catalogo.
    exigir(['catalogo', 'compras', 'orcamentos'].some((modulo) => pode(conta, modulo)));
    const corpo = await c.req.json();
    const novo = { nome: lerNome(corpo.nome), telefone: corpo.telefone ? String(corpo.telefone) : null };
    // An equivalent supplier is returned as it is, and the phone number just sent is not saved to
    // it.
    const { id, nome, telefone } =
      acharEquivalente(armazem.listar(conta.empresa, 'fornecedores'), novo.nome, (um) => String(um.nome)) ??
      armazem.gravar(conta.empresa, 'fornecedores', { ...novo, atualizado_em: armazem.agora() });
    return c.json({ ok: true, fornecedor: { id, nome, telefone } });
  });
};
