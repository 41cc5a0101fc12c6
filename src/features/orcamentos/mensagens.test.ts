import { expect, test } from 'vitest';
import { mensagemComValor, mensagemDeAprovacao } from './mensagens';

test('one message names the reference, the other the price', () => {
  const orcamento = { numero: '12', cliente_nome: 'Dona Ana Lima', referencia: ' Portão ' };
  expect(mensagemDeAprovacao(orcamento, 'LINK').split('\n\n')).toEqual([
    'Olá *Dona Ana*, tudo bem? ',
    'Preparei o orçamento *nº 12* especialmente para você.',
    '*Referência:* Portão',
    'Para revisar todos os detalhes e confirmar a aprovação, acesse o link abaixo — é rápido e fácil! ',
    'LINK',
    'Qualquer dúvida, pode me chamar aqui mesmo. Aguardo seu retorno!',
  ]);
  expect(mensagemComValor(orcamento, 'LINK', 570)).toContain(
    '*nº 12* no valor de *R$\u00a0570,00* especialmente para você.\n\nPara revisar',
  );
  expect(mensagemComValor(orcamento, 'LINK', 0)).toBe(mensagemDeAprovacao({ ...orcamento, referencia: ' ' }, 'LINK'));
});
