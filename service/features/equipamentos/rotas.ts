/*
 * Creates, edits and removes equipment records under the path of a client. Creating and editing
 * pass the body through `lerFicha`, which returns a full set of fields or throws one 422 with the
 * complaints by field; removal skips it and changes only the status. All three end in `gravar`,
 * which lays the changes over the earlier record, stamps the times and shapes the answer.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

/** The fields that people fill in, with the longest text of each. */
const TEXTOS = {
  modelo: 200,
  fabricante: 100,
  numero_serie: 100,
  tipo: 50,
  local_instalacao: 300,
  data_instalacao: 10,
  tecnico_nome: 100,
  status: 20,
  garantia_ate: 10,
  observacoes: 5000,
};
const DIAS: Readonly<Record<string, string | undefined>> = {
  data_instalacao: 'Confira a data de instalação.',
  garantia_ate: 'Confira a data da garantia.',
};
const VINCULOS = { id_os: ['os', 'Esta OS não existe.'], id_orcamento: ['orcamentos', 'Este orçamento não existe.'] };

/**
 * The pattern fixes the shape, and the parse then turns down a month such as 13, which the pattern
 * alone lets through.
 */
const ehDia = (texto: string) => /^\d{4}-\d\d-\d\d$/.test(texto) && !Number.isNaN(Date.parse(texto));

/** The whole record as it was sent: a field that is missing is empty from now on. */
function lerFicha(armazem: Armazem, conta: Conta, corpo: Record<string, unknown>) {
  const erros: Record<string, string[]> = {};
  const ficha: Record<string, unknown> = {};
  for (const [campo, maximo] of Object.entries(TEXTOS)) {
    const texto = String(corpo[campo] ?? '').trim();
    // Blank text becomes null so that the `??=` further down can put the default status in its
    // place.
    ficha[campo] = texto || null;
    if (texto.length > maximo) erros[campo] = [`Use até ${maximo} caracteres.`];
    const queixa = DIAS[campo];
    if (texto && queixa && !ehDia(texto)) erros[campo] = [queixa];
  }
  for (const [campo, [tabela = '', queixa = '']] of Object.entries(VINCULOS)) {
    ficha[campo] = corpo[campo] ?? null;
    // The lookup is made under the account's own company. A falsy id counts as no link and is not
    // looked up.
    if (corpo[campo] && !armazem.ler(conta.empresa, tabela, Number(corpo[campo]))) erros[campo] = [queixa];
  }
  if (!ficha.modelo) erros.modelo = ['Informe o modelo do equipamento.'];
  ficha.status ??= 'ativo';
  if (!['ativo', 'inativo', 'removido'].includes(String(ficha.status))) erros.status = ['Escolha um status da lista.'];
  if (Object.keys(erros).length > 0) throw new ErroDoServico(422, 'Verifique os dados.', { errors: erros });
  return ficha;
}

/** What a company has installed at its clients. */
export const rotasDeEquipamentos: Rotas = ({ app, armazem }) => {
  const TABELA = 'equipamentos_instalados';
  // An equipment id is valid only under its own client's path. The comparison uses the id of the
  // client record because the path parameter is text and would not strictly equal a numeric id.
  const doCliente = (conta: Conta, cliente: string, id: string): Registro => {
    const equipamento = lerDoUsuario(armazem, conta, TABELA, id);
    const { id: dono } = lerDoUsuario(armazem, conta, 'clientes', cliente);
    if (equipamento.id_cliente !== dono) throw new ErroDoServico(404, 'Este equipamento é de outro cliente.');
    return equipamento;
  };
  const gravar = (conta: Conta, antes: Partial<Registro>, ficha: Record<string, unknown>) => {
    const agora = armazem.agora();
    // The order of the spreads matters: an earlier `criado_em` wins over the current time, the new
    // fields win over the earlier ones, and `atualizado_em` comes last so that nothing replaces
    // it.
    const registro = { criado_em: agora, ...antes, ...ficha, atualizado_em: agora };
    const { criado_em, atualizado_em, ...gravado } = armazem.gravar(conta.empresa, TABELA, registro);
    return { ok: true, equipamento: { ...gravado, created_at: criado_em, updated_at: atualizado_em } };
  };

  app.post('/api/app/clientes/:cliente/equipamentos', async (c) => {
    const conta = c.get('conta');
    const { id: id_cliente } = lerDoUsuario(armazem, conta, 'clientes', c.req.param('cliente'));
    const { sync_chave, ...corpo } = await c.req.json();
    // Checked before anything is stored, so that a refused body leaves no bare record behind.
    const ficha = lerFicha(armazem, conta, corpo);
    // Whoever got no answer sends it again, perhaps corrected: it stays one record.
    const id = armazem.umaVez(conta.empresa, sync_chave && `${TABELA}:${sync_chave}`, () => {
      return armazem.gravar(conta.empresa, TABELA, { id_cliente }).id;
    });
    return c.json(gravar(conta, { id, id_cliente, ...armazem.ler(conta.empresa, TABELA, id) }, ficha));
  });

  app.post('/api/app/clientes/:cliente/equipamentos/:id', async (c) => {
    const conta = c.get('conta');
    const antes = doCliente(conta, c.req.param('cliente'), c.req.param('id'));
    return c.json(gravar(conta, antes, lerFicha(armazem, conta, await c.req.json())));
  });

  app.post('/api/app/clientes/:cliente/equipamentos/:id/delete', (c) => {
    const conta = c.get('conta');
    // The record stays in the table with its other fields; the warranty list leaves out equipment
    // with this status.
    return c.json(gravar(conta, doCliente(conta, c.req.param('cliente'), c.req.param('id')), { status: 'removido' }));
  });
};
