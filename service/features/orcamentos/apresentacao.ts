import type { Armazem, Registro } from '@service/base/armazem';
import { lerEmpresa } from '@service/base/contas';
import { lerLayouts } from '@service/features/empresa/rotas';
import { html, raw } from 'hono/html';
import type { Layout } from '@/features/documentos/layout/layout';
import { juntar } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { lerAjustes } from './valores';

// How a company presents itself on the client's page.

export function lerApresentacao(armazem: Armazem, empresa: number, orcamento: Registro) {
  const { global, overrides } = lerLayouts(armazem, empresa);
  const layout: Layout = overrides[orcamento.id] ?? global ?? {};
  return {
    empresa: lerEmpresa(armazem, empresa),
    ajustes: lerAjustes(armazem, empresa, orcamento),
    layout,
    conta: armazem.ler(empresa, 'contas_bancarias', Number(orcamento.conta_bancaria_id)),
    planta: orcamento.incluir_projeto_pdf
      ? armazem.lembrar<string>(empresa, `projeto_snapshot:${orcamento.projeto_2d_id}`)
      : undefined,
    doCatalogo: ({ catalogo_id }: Registro) => armazem.ler(empresa, 'catalogo', Number(catalogo_id)),
  };
}

export type Apresentacao = ReturnType<typeof lerApresentacao>;

const LAYOUTS: Record<string, string> = {
  cartoes: `main { margin: 0 auto; padding: 24px 12px; background: none; }
    section { margin-top: 12px; padding: 16px; border-radius: 16px; background: #fff; }`,
  blocos: `main, label.opcao, input, select, button, a.botao, .faixa { border-radius: 0 !important; }
    section { margin-top: 16px; padding-top: 12px; border-top: 2px solid #334155; }`,
  editorial: `body { background: #fff; font: 19px/1.6 Georgia, serif; } main { margin: 0 auto; } h1 { font-size: 32px; }
    section { margin-top: 44px; } section h2 { color: #b45309; font-size: 24px; letter-spacing: 0; text-transform: none; }`,
};

export const estiloDoLayout = ({ layout }: Apresentacao) =>
  raw(`<style>${LAYOUTS[layout.link_layout ?? ''] ?? LAYOUTS.cartoes}</style>`);

export function banner({ layout }: Apresentacao) {
  if (!layout.banner_ativo) return '';
  const { banner_titulo, banner_subtitulo, banner_anos, banner_servicos, banner_certificacoes } = layout;
  if (layout.banner_modo === 'imagem')
    return layout.banner_imagem_url && html`<img class="banner" src="${layout.banner_imagem_url}" alt="" />`;
  const numeros = juntar([
    banner_anos ? `${banner_anos} ${banner_anos === 1 ? 'ano' : 'anos'} de mercado` : '',
    banner_servicos ? `${banner_servicos} ${banner_servicos === 1 ? 'serviço realizado' : 'serviços realizados'}` : '',
  ]);
  const linhas = [banner_titulo, banner_subtitulo, numeros, banner_certificacoes].filter(Boolean);
  return (
    linhas.length > 0 && html`<aside class="banner faixa">${linhas.map((linha) => html`<div>${linha}</div>`)}</aside>`
  );
}

export function rodape({ empresa, ajustes }: Apresentacao, { numero }: Registro) {
  const telefone = String(empresa.telefone ?? '');
  const conversa = linkWhatsApp(telefone, `Olá! Quero falar sobre o orçamento ${numero}.`);
  return html`${ajustes.link_pdf_download ? html`<button class="botao" onclick="print()">Baixar o PDF</button>` : ''}
    ${ajustes.link_whatsapp && telefone ? html`<a class="botao" href="${conversa}">Falar no WhatsApp</a>` : ''}`;
}
