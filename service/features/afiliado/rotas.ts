import type { Conta } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { exigir, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { afiliadoDa, afiliados, balancoDe, liberada, totalDe } from './programa';

/** Companies that bring in others for a commission: their own panel. */
export const rotasDeAfiliados: Rotas = ({ app, armazem }) => {
  // What the company earns is shown to whoever may see its amounts.
  const verValores = (conta: Conta) => pode(conta, 'valores_ver');
  function meu(conta: Conta) {
    exigir(verValores(conta));
    const afiliado = afiliadoDa(armazem, conta.empresa);
    if (!afiliado) throw new ErroDoServico(403, 'Sua empresa não faz parte do programa de afiliados.');
    return balancoDe(armazem, afiliado);
  }

  app.get('/api/app/afiliado/status', (c) => {
    const conta = c.get('conta');
    return c.json({ ok: true, afiliado: verValores(conta) && Boolean(afiliadoDa(armazem, conta.empresa)) });
  });

  app.get('/api/app/afiliado/dashboard', (c) => {
    const { resumo, tier, suas, ganhas } = meu(c.get('conta'));
    const dashboard = {
      tier_nome: tier?.nome,
      pct_atual: tier?.pct_primeiros_3_meses,
      cliques: resumo.cliques,
      cadastros: suas.length,
      conversoes: resumo.total_indicacoes_convertidas,
      ganhos_mes: totalDe(ganhas.filter(({ mes_referencia }) => armazem.agora().startsWith(mes_referencia))),
      proximo_pagamento: totalDe(ganhas.filter((comissao) => liberada(armazem, comissao))),
      em_espera: totalDe(ganhas.filter((comissao) => comissao.status === 'pendente' && !liberada(armazem, comissao))),
      pagantes: suas.filter(({ fase }) => fase === 'comissionando').length,
      acumulado: totalDe(ganhas),
    };
    return c.json({ dashboard });
  });

  app.get('/api/app/afiliado/materiais', (c) => {
    const { resumo, tier } = meu(c.get('conta'));
    const { codigo_cupom } = resumo;
    const link = new URL(`/r/${resumo.slug_link}`, c.req.url).href;
    const textos = [
      `Faço orçamento, OS e recibo pelo celular, até sem sinal. Com o cupom ${codigo_cupom} você ganha ${tier?.pct_desconto_cliente}% de desconto: ${link}`,
      `Cansou de papel e planilha? Agenda, equipe e cobrança em um aplicativo só. Cadastre-se pelo meu link: ${link}`,
    ];
    return c.json({ materiais: { codigo_cupom, link, textos } });
  });

  app.get('/api/app/afiliado/indicacoes', (c) => {
    const { suas, ganhas } = meu(c.get('conta'));
    const indicacoes = suas.map(({ suspeita_fraude: _, ...indicacao }) => ({
      ...indicacao,
      total_gerado: totalDe(ganhas.filter(({ id_indicacao }) => id_indicacao === indicacao.id)),
    }));
    return c.json({ indicacoes });
  });

  app.get('/api/app/afiliado/ranking', (c) => {
    const eu = meu(c.get('conta')).resumo.id;
    const ranking = afiliados(armazem)
      .map((afiliado) => balancoDe(armazem, afiliado).resumo)
      .map(({ id, nome, total_indicacoes_convertidas }) => ({ nome, sou_eu: id === eu, total_indicacoes_convertidas }))
      .sort((a, b) => b.total_indicacoes_convertidas - a.total_indicacoes_convertidas);
    return c.json({ ranking });
  });

  app.get('/r/:slug', (c) => {
    const afiliado = afiliados(armazem).find(({ slug_link }) => slug_link === c.req.param('slug'));
    if (afiliado) armazem.gravar(PLATAFORMA, 'afiliados', { ...afiliado, cliques: afiliado.cliques + 1 });
    return c.redirect('/');
  });
};
