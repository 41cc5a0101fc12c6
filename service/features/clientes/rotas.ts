import { criarAlcance, exigir, lerDoUsuario, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { paginaComSenha, planilha } from '@service/base/paginaComSenha';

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

export const rotasDeClientes: Rotas = ({ app, armazem }) => {
  paginaComSenha({ app, armazem }, '/clientes/exportar-csv', { titulo: 'Exportar clientes' }, (c, conta) => {
    const alcance = criarAlcance(armazem, conta);
    const clientes = armazem.listar(conta.empresa, 'clientes').filter((cliente) => alcance.ve('clientes', cliente));
    return planilha(c, 'clientes.csv', COLUNAS, clientes);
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
        id,
        tipo,
        descricao,
        created_at: criado_em,
        orcamento_numero: numeros.get(Number(orcamento_id)),
      }))
      .sort((a, b) => String(b.created_at).localeCompare(String(a.created_at)));
    return c.json({ ok: true, interacoes });
  });
};
