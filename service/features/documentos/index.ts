import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import type { Funcionalidade } from '@service/base/funcionalidade';
import type { Rotas } from '@service/base/http';

type Dados = Record<string, unknown>;
type Propostas = { global?: Dados; overrides: Record<string, Dados> };

/** The texts arrive flat, and are told nested. */
const aninhar = (corpo: Dados) => ({
  abertura: { titulo: corpo.abertura_titulo, corpo: corpo.abertura_corpo },
  diferenciais: corpo.diferenciais,
  metodologia: corpo.metodologia,
  garantia_termos: { texto: corpo.garantia_termos_texto },
  validade_dias: corpo.validade_dias,
  estilo: {
    fonte_titulo: corpo.estilo_fonte_titulo,
    cor_titulo: corpo.estilo_cor_titulo,
    cor_destaque: corpo.estilo_cor_destaque,
    tamanho_titulo: corpo.estilo_tamanho_titulo,
  },
});

/** The commercial proposal's texts, and the template with which new quotes start. */
const rotas: Rotas = ({ app, armazem }) => {
  const lerPropostas = (empresa: number): Propostas =>
    armazem.lerAjuste<Propostas>(empresa, 'proposta_comercial') ?? { overrides: {} };

  app.get('/api/app/empresa/proposta-comercial-config', (c) => {
    const { global, overrides } = lerPropostas(c.get('conta').empresa);
    const propria = overrides[c.req.query('orcamento_id') ?? ''];
    return c.json({ ...(propria ?? global), has_override: Boolean(propria) });
  });

  app.put('/api/app/empresa/proposta-comercial-config', async (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'orcamentos'));
    const corpo = await c.req.json<Dados>();
    const propostas = lerPropostas(conta.empresa);
    const id = corpo.orcamento_id ? lerDoUsuario(armazem, conta, 'orcamentos', corpo.orcamento_id).id : 0;
    if (id && !corpo.salvar_como_modelo) propostas.overrides[id] = aninhar(corpo);
    else {
      propostas.global = aninhar(corpo);
      delete propostas.overrides[id];
    }
    armazem.gravarAjuste(conta.empresa, 'proposta_comercial', propostas);
    return c.json({ ok: true });
  });

  app.post('/api/app/empresa/config-padrao-orcamento', async (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'orcamentos'));
    const { template } = await c.req.json<Dados>();
    armazem.gravarAjuste(conta.empresa, 'padrao_do_orcamento', { template });
    return c.json({ ok: true });
  });
};

export const documentos: Funcionalidade = { rotas: [rotas] };
