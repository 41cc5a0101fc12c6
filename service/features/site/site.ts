import type { Armazem } from '@service/base/armazem';
import { type Conta, lerEmpresa } from '@service/base/contas';
import { momento } from '@service/base/dias';
import { ehAdministrador, exigir, pode } from '@service/base/direitos';
import { type Ambiente, ErroDoServico, type Rotas } from '@service/base/http';
import type { Context } from 'hono';
import type { Dominio } from '@/features/site/central/site';

export type Site = {
  slug: string;
  status: 'online' | 'offline';
  publicado_em?: string;
  dominio_proprio?: string;
  dominio_verificado?: boolean;
  visitas: number;
  cor: string;
  descricao: string;
  manutencao: boolean;
};

export const lerSite = (armazem: Armazem, empresa: number): Site => ({
  slug: `empresa-${empresa}`,
  status: 'offline',
  visitas: 0,
  cor: '#00838c',
  descricao: '',
  manutencao: false,
  ...armazem.lerAjuste<Site>(empresa, 'site'),
});

/** Addresses belong to no company alone: their owners are noted under company 0. */
export const donoDoSlug = (armazem: Armazem, slug: string) => {
  const empresa = armazem.lembrar<number>(0, `site:${slug}`);
  return empresa && lerSite(armazem, empresa).slug === slug ? empresa : undefined;
};

export function gravarSite(armazem: Armazem, empresa: number, mudancas: Partial<Site>) {
  const site = { ...lerSite(armazem, empresa), ...mudancas };
  armazem.gravarAjuste(empresa, 'site', site);
  armazem.anotar(0, `site:${site.slug}`, empresa);
}

export const enderecoDoSite = (c: Context, { slug }: Site) => `${new URL(c.req.url).origin}/s/${slug}`;

/** Who sells looks after the site too. */
const cuidaDoSite = (conta: Conta) => ehAdministrador(conta) || pode(conta, 'orcamentos');

/** The company of a user who looks after its site. */
export function empresaDoSite(c: Context<Ambiente>) {
  const conta = c.get('conta');
  exigir(cuidaDoSite(conta));
  return conta.empresa;
}

/** This service asks no name server: a domain never turns out to point here. */
const dominioDe = ({ dominio_verificado }: Site, host: string): Dominio => ({
  rotulo: dominio_verificado
    ? { cor: 'erro', texto: 'Domínio não encontrado', ajuda: '' }
    : { cor: 'aviso', texto: 'Aguardando o apontamento', ajuda: 'Crie o registro abaixo e toque em Verificar.' },
  erro: dominio_verificado ? 'O serviço local não consulta domínios da internet.' : null,
  instrucoes: [{ tipo: 'CNAME', nome: 'www', valor: host }],
});

type Pedido = { acao?: string; slug?: string; dominio_proprio?: string };

function mudancasDe(armazem: Armazem, empresa: number, { acao, slug, dominio_proprio }: Pedido): Partial<Site> {
  if (acao === 'publicar') return { status: 'online', publicado_em: armazem.agora() };
  if (acao === 'despublicar') return { status: 'offline' };
  if (acao === 'verificar_dominio') return { dominio_verificado: true };
  if (slug !== undefined) {
    if (!/^[a-z0-9-]{3,60}$/.test(slug)) throw new ErroDoServico(422, 'O endereço precisa ter pelo menos 3 letras.');
    if ((donoDoSlug(armazem, slug) ?? empresa) !== empresa)
      throw new ErroDoServico(409, 'Este endereço já é de outra empresa.');
    return { slug };
  }
  const dominio = String(dominio_proprio).trim().toLowerCase();
  if (!/^(([a-z0-9-]+\.)+[a-z]{2,})?$/.test(dominio))
    throw new ErroDoServico(422, 'Informe só o domínio, como suaempresa.com.br.');
  return { dominio_proprio: dominio, dominio_verificado: false };
}

const DIAS = 30;

export const rotasDoSite: Rotas = ({ app, armazem }) => {
  app.get('/api/app/meu-site', (c) => {
    const conta = c.get('conta');
    const { empresa } = conta;
    const site = lerSite(armazem, empresa);
    const contatos = armazem.listar(empresa, 'site_contatos').sort((a, b) => b.id - a.id);
    const recentes = contatos.filter(({ created_at }) => String(created_at) >= momento(-DIAS, '00:00'));
    // Everybody finds the site's address here, but not who wrote to the company.
    const legiveis = cuidaDoSite(conta) ? contatos : [];
    const { slug, status, visitas, dominio_proprio, publicado_em = null } = site;
    return c.json({
      site: { slug, status, publicado_em, dominio_proprio: dominio_proprio || null, url: enderecoDoSite(c, site) },
      metricas: {
        dias: DIAS,
        visitas,
        leads: recentes.length,
        com_orcamento: recentes.filter(({ id_orcamento }) => id_orcamento).length,
        conversao: visitas ? Math.round((recentes.length / visitas) * 1000) / 10 : null,
      },
      dominio: dominioDe(site, new URL(c.req.url).hostname),
      colecoes: armazem.listar(empresa, 'site_colecoes'),
      nao_lidos: legiveis.filter(({ lido }) => !lido).length,
      leads: legiveis.slice(0, 20).map(({ id, ...contato }) => ({ ...contato, id_lead: id })),
    });
  });

  app.put('/api/app/meu-site', async (c) => {
    const empresa = empresaDoSite(c);
    gravarSite(armazem, empresa, mudancasDe(armazem, empresa, await c.req.json<Pedido>()));
    // With these, phones find a catalogue item's public page.
    const enderecos = { site_base: new URL(c.req.url).origin, site_slug: lerSite(armazem, empresa).slug };
    armazem.gravarAjuste(empresa, 'empresa', { ...lerEmpresa(armazem, empresa), ...enderecos });
    return c.json({ ok: true });
  });
};
