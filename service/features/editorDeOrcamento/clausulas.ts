// No language model runs here: clauses are chosen and written by the words that they are about.
import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

const ASSUNTOS = [
  [/pag|multa|juros|sinal/i, 'Pagamento'],
  [/garantia|defeito/i, 'Garantia'],
  [/prazo|atraso|entrega|chuva/i, 'Prazo e Entrega'],
  [/cancel|desist|rescis/i, 'Rescisão'],
  [/dados|imagens|senha/i, 'Proteção de Dados'],
  [/respons|acesso|dano/i, 'Responsabilidades'],
] as const;

export const rotasDeClausulas: Rotas = ({ app, armazem }) => {
  app.post('/api/app/clausulas/sugerir', async (c) => {
    const conta = c.get('conta');
    const { orcamento_id, ramo } = await c.req.json();
    const { id } = lerDoUsuario(armazem, conta, 'orcamentos', orcamento_id);
    const itens = armazem
      .filhos(conta.empresa, 'orcamento_itens', [id])
      .filter(({ opcional, aceito }) => !opcional || aceito);
    if (itens.length === 0)
      return c.json({ ok: false, erro: 'Salve o orçamento com seus itens para receber sugestões.' });
    const nomes = itens.map(({ descricao }) => descricao).join('; ');
    const escopo = {
      titulo: 'Escopo contratado',
      texto: `Este orçamento compreende: ${nomes}. Qualquer outro serviço ou material será orçado à parte.`,
      origem: 'ia',
    };
    const daBiblioteca = armazem
      .listar(conta.empresa, 'clausulas_biblioteca')
      .filter((clausula) =>
        clausula.ramo === 'geral'
          ? ['Pagamento', 'Rescisão'].includes(String(clausula.categoria))
          : clausula.ramo === ramo || nomes.toLowerCase().includes(String(clausula.ramo)),
      );
    const data = [escopo, ...daBiblioteca.map(({ titulo, texto }) => ({ titulo, texto, origem: 'biblioteca' }))];
    return c.json({ ok: true, data });
  });

  app.post('/api/app/clausulas/redigir', async (c) => {
    exigir(pode(c.get('conta'), 'orcamentos'));
    const assunto = String((await c.req.json()).descricao ?? '')
      .trim()
      .replace(/[.!?]+$/, '');
    if (assunto.length < 5) throw new ErroDoServico(422, 'Descreva o que a cláusula deve cobrir.');
    const data = {
      titulo: (assunto.charAt(0).toUpperCase() + assunto.slice(1)).slice(0, 60),
      texto: `{empresa} e {cliente} ajustam, para o orçamento {numero}, o seguinte: ${assunto}. Qualquer exceção depende de acordo por escrito entre as partes.`,
      categoria: ASSUNTOS.find(([palavras]) => palavras.test(assunto))?.[1] ?? 'Disposições Gerais',
    };
    return c.json({ ok: true, data });
  });
};
