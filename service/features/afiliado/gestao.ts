import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { auditar } from '@service/features/plataforma/auditoria';
import { nomeDaEmpresa, paginar, resumoDaEmpresa } from '@service/features/plataforma/cadastros';
import {
  afiliadoDa,
  afiliados,
  balancoDe,
  comissoes,
  indicacoes,
  liberada,
  promover,
  tiers,
  totalDe,
} from './programa';

const PERCENTUAIS = ['pct_primeiros_3_meses', 'pct_meses_4_a_12', 'pct_desconto_cliente'];

function lerPercentual(digitado: unknown) {
  const texto = String(digitado).trim().replace(',', '.');
  if (!/^\d+(\.\d+)?$/.test(texto) || Number(texto) > 100)
    throw new ErroDoServico(422, 'Informe um percentual entre 0 e 100.');
  return Number(texto);
}

/** The operators' side of the programme. */
export const rotasDaGestao: Rotas = ({ app, armazem }) => {
  app.get('/api/app/dev/empresas/:id/afiliado', (c) => {
    const afiliado = afiliadoDa(armazem, Number(c.req.param('id')));
    return c.json({ afiliado: afiliado ? balancoDe(armazem, afiliado).resumo : null });
  });

  app.post('/api/app/dev/empresas/:id/afiliado/promover', (c) => {
    const { id_empresa, nome } = resumoDaEmpresa(armazem, Number(c.req.param('id')));
    if (afiliadoDa(armazem, id_empresa)) throw new ErroDoServico(422, 'Esta empresa já é afiliada.');
    auditar(armazem, c.get('conta'), {
      acao: 'criar',
      descricao: `Promoveu ${nome} a afiliado`,
      empresa_id: id_empresa,
    });
    return c.json(promover(armazem, id_empresa));
  });

  app.get('/api/app/dev/afiliados', (c) =>
    paginar(
      c,
      afiliados(armazem).map((afiliado) => balancoDe(armazem, afiliado).resumo),
      ({ nome, codigo_cupom }) => [nome, codigo_cupom],
    ),
  );

  app.get('/api/app/dev/afiliado-tiers', (c) => c.json({ items: tiers(armazem) }));
  app.put('/api/app/dev/afiliado-tiers/:nivel', async (c) => {
    const corpo = await c.req.json();
    const tier = tiers(armazem).find(({ nivel }) => nivel === Number(c.req.param('nivel')));
    if (!tier) throw new ErroDoServico(404, 'Este tier não existe.');
    const novos = PERCENTUAIS.filter((campo) => campo in corpo).map((campo) => [campo, lerPercentual(corpo[campo])]);
    armazem.anotar(PLATAFORMA, `tier:${tier.nivel}`, { ...tier, ...Object.fromEntries(novos) });
    return c.json({ ok: true });
  });

  app.get('/api/app/dev/comissoes-afiliado', (c) => {
    const pedido = c.req.query('status');
    const items = comissoes(armazem)
      .filter(({ status }) => !pedido || status === pedido)
      .map((comissao) => {
        const indicacao = indicacoes(armazem).find(({ id }) => id === comissao.id_indicacao);
        const afiliado = afiliados(armazem).find(({ id }) => id === indicacao?.id_afiliado);
        return {
          ...comissao,
          afiliado_nome: nomeDaEmpresa(armazem, afiliado?.id_empresa ?? 0),
          empresa_indicada_nome: indicacao?.empresa_nome,
          suspeita_fraude: indicacao?.suspeita_fraude,
        };
      });
    return c.json({ items });
  });

  app.post('/api/app/dev/comissoes-afiliado/marcar-pago-lote', async (c) => {
    const { ids = [] }: { ids?: number[] } = await c.req.json();
    const lote = comissoes(armazem).filter((comissao) => ids.includes(comissao.id) && liberada(armazem, comissao));
    if (lote.length === 0 || lote.length !== ids.length)
      throw new ErroDoServico(422, 'Há comissões que não podem ser pagas agora. Atualize a lista.');
    for (const comissao of lote) armazem.gravar(PLATAFORMA, 'afiliado_comissoes', { ...comissao, status: 'paga' });
    auditar(armazem, c.get('conta'), {
      acao: 'editar',
      descricao: `Marcou R$ ${totalDe(lote).toFixed(2)} em comissões como pagos`,
    });
    return c.json({ ok: true });
  });

  app.post('/api/app/dev/afiliado-indicacoes/:id/revisar', async (c) => {
    const cancelar = (await c.req.json()).acao === 'cancelar';
    const indicacao = indicacoes(armazem).find(({ id }) => id === Number(c.req.param('id')));
    if (!indicacao) throw new ErroDoServico(404, 'Indicação não encontrada.');
    armazem.gravar(PLATAFORMA, 'afiliado_indicacoes', {
      ...indicacao,
      suspeita_fraude: false,
      fase: cancelar ? 'cancelada' : indicacao.fase,
    });
    for (const comissao of comissoes(armazem))
      if (cancelar && comissao.id_indicacao === indicacao.id && comissao.status === 'pendente')
        armazem.gravar(PLATAFORMA, 'afiliado_comissoes', { ...comissao, status: 'cancelada' });
    return c.json({ ok: true });
  });
};
