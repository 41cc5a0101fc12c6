import type { Conta } from '@service/base/contas';
import { criarAlcance, exigir, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { paginaComSenha, planilha } from '@service/base/paginaComSenha';

const COLUNAS = {
  numero: 'Número',
  titulo: 'Título',
  cliente_nome: 'Cliente',
  status: 'Status',
  prioridade: 'Prioridade',
  tecnico_nome: 'Técnico',
  data_prevista: 'Data prevista',
  data_conclusao: 'Conclusão',
  cidade: 'Cidade',
};

/** The service orders that a user may see: for the closure list, and as a spreadsheet. */
export const rotasDoAcervo: Rotas = ({ app, armazem }) => {
  function ordensDe(conta: Conta) {
    const alcance = criarAlcance(armazem, conta);
    return armazem.listar(conta.empresa, 'os').filter((os) => alcance.ve('os', os));
  }

  app.get('/api/app/operacao-nova/central/fechamento', (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'os'));
    return c.json({ ok: true, oss: ordensDe(conta).map(({ id }) => ({ id })) });
  });

  paginaComSenha({ app, armazem }, '/os/exportar-csv', { titulo: 'Exportar ordens de serviço' }, (c, conta) =>
    planilha(c, 'os.csv', COLUNAS, ordensDe(conta)),
  );
};
