import type { Registro } from '@service/base/armazem';
import { contaDoToken, encerrarSessao } from '@service/base/contas';
import { criarAlcance, exigir, lerDoUsuario, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';

const COLUNAS = {
  nome: 'Nome',
  nome_fantasia: 'Nome fantasia',
  cpf_cnpj: 'CPF/CNPJ',
  email: 'E-mail',
  telefone: 'Telefone',
  celular: 'Celular',
  cep: 'CEP',
  endereco: 'Endereço',
  numero: 'Número',
  complemento: 'Complemento',
  bairro: 'Bairro',
  cidade: 'Cidade',
  estado: 'UF',
  status: 'Status',
  origem: 'Origem',
};

/** A text that a spreadsheet would run as a formula gets an apostrophe; telephones may begin with "+". */
const celula = (valor: unknown) => {
  const texto = String(valor ?? '');
  return `"${(/^([=@\t\r]|[-+].*[^-\d\s()])/.test(texto) ? `'${texto}` : texto).replaceAll('"', '""')}"`;
};

/** For spreadsheets in Brazil: semicolons, and a mark that tells them the encoding. */
const csvDeClientes = (clientes: readonly Registro[]) =>
  `\uFEFF${[
    Object.values(COLUNAS).map(celula),
    ...clientes.map((cliente) => Object.keys(COLUNAS).map((coluna) => celula(cliente[coluna]))),
  ]
    .map((linha) => linha.join(';'))
    .join('\r\n')}`;

const formulario = (queixa = '') =>
  pagina(
    'Exportar clientes',
    html`<p>Entre com a sua conta para baixar a planilha.</p>
      <form method="post">
        <p class="erro" role="alert">${queixa}</p>
        <input name="login" type="email" autocomplete="username" aria-label="E-mail" placeholder="E-mail" required />
        <input name="senha" type="password" autocomplete="current-password" aria-label="Senha" placeholder="Senha" required />
        <button class="principal">Baixar planilha</button>
      </form>`,
  );

export const rotasDeClientes: Rotas = ({ app, armazem }) => {
  // Opened in the phone's browser, which knows nothing of the app's session.
  app.get('/clientes/exportar-csv', (c) => c.html(formulario()));
  app.post('/clientes/exportar-csv', async (c) => {
    const entrada = await app.request(
      '/api/app/login',
      {
        method: 'POST',
        headers: { 'user-agent': c.req.header('user-agent') ?? '' },
        body: JSON.stringify(await c.req.parseBody()),
      },
      c.env,
    );
    const { token, erro } = await entrada.json();
    const conta = token && contaDoToken(armazem, token);
    if (!conta) return c.html(formulario(erro), 401);
    encerrarSessao(armazem, token);
    const alcance = criarAlcance(armazem, conta);
    const clientes = armazem.listar(conta.empresa, 'clientes').filter((cliente) => alcance.ve('clientes', cliente));
    return c.body(csvDeClientes(clientes), 200, {
      'content-type': 'text/csv; charset=utf-8',
      'content-disposition': 'attachment; filename="clientes.csv"',
    });
  });

  app.get('/api/app/pipeline/cliente/:id/interacoes', (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'pipeline') && pode(conta, 'orcamentos'));
    const cliente = lerDoUsuario(armazem, conta, 'clientes', c.req.param('id'));
    const alcance = criarAlcance(armazem, conta);
    const numeros = new Map(
      armazem
        .listar(conta.empresa, 'orcamentos')
        .filter((orcamento) => orcamento.cliente_id === cliente.id && alcance.ve('orcamentos', orcamento))
        .map(({ id, numero }) => [id, numero]),
    );
    const interacoes = armazem
      .filhos(conta.empresa, 'pipeline_interacoes', [...numeros.keys()])
      .map(({ id, tipo, descricao, criado_em, orcamento_id }) => ({
        ...{ id, tipo, descricao, created_at: criado_em },
        orcamento_numero: numeros.get(Number(orcamento_id)),
      }))
      .sort((a, b) => String(b.created_at).localeCompare(String(a.created_at)));
    return c.json({ ok: true, interacoes });
  });
};
