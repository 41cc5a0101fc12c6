import type { Armazem } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import { lerEmpresa } from '@service/base/contas';
import { ehAdministrador, exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { validateCNPJ, validateCPF } from '@/ui/textos/mascaras';

type Dados = Record<string, unknown>;
type Layouts = { global?: Dados; overrides: Record<string, Dados> };

const DO_FORMULARIO = [
  'nome_fantasia',
  'razao_social',
  'cnpj',
  'telefone',
  'email',
  'whatsapp',
  'slogan',
  'nome_exibicao',
  'cep',
  'endereco_rua',
  'endereco_numero',
  'endereco_bairro',
  'endereco_cidade',
  'endereco_uf',
  'instagram',
  'facebook',
  'youtube',
  'pdf_nome_cabecalho',
  'assinatura_nome',
  'assinatura_cargo',
];

export const lerLayouts = (armazem: Armazem, empresa: number): Layouts =>
  armazem.lerAjuste<Layouts>(empresa, 'pdf_layout') ?? { overrides: {} };

/** The address as documents print it. */
export function enderecoDe(empresa: Dados) {
  const unir = (separador: string, ...partes: unknown[]) => partes.filter(Boolean).join(separador);
  const cidade = unir('/', empresa.endereco_cidade, empresa.endereco_uf);
  return unir(
    ' - ',
    unir(', ', empresa.endereco_rua, empresa.endereco_numero),
    unir(', ', empresa.endereco_bairro, cidade),
  );
}

/** The company's record, its images, and how its documents look. */
export const rotasDaEmpresa: Rotas = ({ app, armazem }) => {
  const mudarEmpresa = (empresa: number, mudancas: Dados) =>
    armazem.gravarAjuste(empresa, 'empresa', { ...lerEmpresa(armazem, empresa), ...mudancas });

  app.get('/api/app/empresa', (c) => c.json({ ok: true, ...lerEmpresa(armazem, c.get('conta').empresa) }));

  app.put('/api/app/empresa', async (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    const { id: _id, logo_url: _logo, assinatura_imagem_url: _assinatura, ...dados } = await c.req.json<Dados>();
    if (dados.email && !String(dados.email).includes('@')) throw new ErroDoServico(422, 'Informe um e-mail válido.');
    const nome = dados.nome_fantasia || dados.razao_social;
    // The record is taken whole: what the form leaves out is blank. The defaults of quotes come by themselves.
    if (DO_FORMULARIO.some((campo) => campo in dados)) {
      for (const campo of DO_FORMULARIO) dados[campo] ??= '';
      dados.endereco = enderecoDe(dados);
    }
    mudarEmpresa(conta.empresa, { ...dados, ...(Boolean(nome) && { nome }) });
    return c.json({ ok: true });
  });

  app.post('/api/app/empresa/tipo', async (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    const { tipo_pessoa, documento, razao_social, nome_fantasia } = await c.req.json<Dados>();
    const pf = tipo_pessoa === 'pf';
    if (!(pf ? validateCPF : validateCNPJ)(String(documento)))
      throw new ErroDoServico(422, `${pf ? 'CPF' : 'CNPJ'} inválido.`);
    mudarEmpresa(conta.empresa, { tipo_pessoa, documento, razao_social, nome_fantasia, cnpj: pf ? null : documento });
    return c.json({ ok: true });
  });

  app.post('/api/app/empresa/logo', async (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    const caminho = await guardarArquivo(armazem, conta.empresa, 'logos', (await c.req.parseBody()).logo);
    mudarEmpresa(conta.empresa, { logo_url: `/storage/${caminho}` });
    return c.json({ ok: true, logo_url: `/storage/${caminho}` });
  });

  app.post('/api/app/empresa/assinatura', async (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    const remover = c.req.header('content-type')?.includes('json') && (await c.req.json()).remover;
    const guardar = async () =>
      guardarArquivo(armazem, conta.empresa, 'assinaturas', (await c.req.parseBody()).assinatura);
    const assinatura_imagem_url = remover ? null : `/storage/${await guardar()}`;
    mudarEmpresa(conta.empresa, { assinatura_imagem_url });
    return c.json({ ok: true, assinatura_imagem_url });
  });

  app.get('/api/app/empresa/pdf-layout-config', (c) => {
    const { global, overrides } = lerLayouts(armazem, c.get('conta').empresa);
    const proprio = overrides[c.req.query('orcamento_id') ?? ''];
    return c.json({ ...(proprio ?? global), has_override: Boolean(proprio), salvar_como_modelo: !proprio });
  });

  app.put('/api/app/empresa/pdf-layout-config', async (c) => {
    const conta = c.get('conta');
    const { orcamento_id, salvar_como_modelo, ...layout } = await c.req.json<Dados>();
    exigir(pode(conta, 'orcamentos'));
    const { global, overrides } = lerLayouts(armazem, conta.empresa);
    if (orcamento_id) overrides[lerDoUsuario(armazem, conta, 'orcamentos', orcamento_id).id] = layout;
    const modelo = !orcamento_id || salvar_como_modelo;
    armazem.gravarAjuste(conta.empresa, 'pdf_layout', { global: modelo ? layout : global, overrides });
    return c.json({ ok: true });
  });
};
