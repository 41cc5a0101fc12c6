import { criarAlcance, exigir, lerDoUsuario, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { paginaComSenha, planilha } from '@service/base/paginaComSenha';
import { type Pagamento, type Recibo, resumoDoRecibo, situacaoDe } from '@/features/recibos/regras';
import { linkWhatsApp } from '@/ui/textos/links';

const COLUNAS = {
  numero: 'Número',
  data_emissao: 'Emissão',
  cliente_nome: 'Cliente',
  cliente_documento: 'CPF/CNPJ',
  referencia: 'Referência',
  forma_pagamento: 'Forma de pagamento',
  situacao: 'Situação',
  data_pagamento: 'Pagamento',
  valor: 'Valor',
};

const ENVIO = {
  titulo: 'Enviar recibo',
  convite: 'Entre com a sua conta para enviar o recibo.',
  botao: 'Abrir o WhatsApp',
};

export const paginasDeRecibos: Rotas = ({ app, armazem }) => {
  paginaComSenha({ app, armazem }, '/recibos/exportar-csv', { titulo: 'Exportar recibos' }, (c, conta) => {
    exigir(pode(conta, 'recibos'));
    const alcance = criarAlcance(armazem, conta);
    const recibos = armazem
      .listar(conta.empresa, 'recibos')
      .filter((recibo) => alcance.ve('recibos', recibo))
      .map((recibo) => ({
        ...recibo,
        situacao: situacaoDe(String(recibo.status_recibo)).label,
        valor: Number(recibo.valor).toFixed(2).replace('.', ','),
      }));
    return planilha(c, 'recibos.csv', COLUNAS, recibos);
  });

  paginaComSenha({ app, armazem }, '/recibos/:id/whatsapp', ENVIO, (c, conta) => {
    exigir(pode(conta, 'recibos'));
    const recibo = lerDoUsuario(armazem, conta, 'recibos', c.req.param('id') ?? '') as Recibo;
    const pagamentos = armazem.filhos(conta.empresa, 'recibo_pagamentos', [recibo.id]) as Pagamento[];
    return c.redirect(linkWhatsApp(recibo.cliente_telefone ?? '', resumoDoRecibo(recibo, pagamentos)), 303);
  });
};
