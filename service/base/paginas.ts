import { html } from 'hono/html';
import { maskCNPJ } from '@/ui/textos/mascaras';
import type { Rotas } from './http';

type Conteudo = ReturnType<typeof html>;

/** Who sends the page. */
function cabecalho({ nome_fantasia, nome, logo_url, cnpj, endereco }: Record<string, unknown>) {
  const linhas = [Boolean(cnpj) && `CNPJ ${maskCNPJ(String(cnpj))}`, endereco].filter(Boolean);
  return html`<header>${Boolean(logo_url) && html`<img src="${logo_url}" alt="" />`}
    <div><b>${nome_fantasia || nome}</b>${linhas.map((linha) => html`<small>${linha}</small>`)}</div></header>`;
}

/** A number such as "ORC-0030-2026" moves to the next line whole. */
const emPalavras = (titulo: string) => titulo.split(' ').map((palavra) => html`<span>${palavra}</span> `);

/**
 * A page of the service's own site, or of a company, which then heads it. Values inside the content are escaped by
 * `html`.
 */
export const pagina = (titulo: string, conteudo: Conteudo, empresa?: Record<string, unknown>) => html`<!doctype html>
<html lang="pt-BR">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${titulo} · Brovela App</title>
    <style>
      body { margin: 0 12px; background: #f1f5f9; color: #0f172a; font: 16px/1.5 system-ui, sans-serif; }
      main { max-width: 400px; margin: 6vh auto; padding: 28px 24px; background: #fff; border-radius: 20px; overflow-wrap: anywhere; }
      h1 { margin: 0 0 12px; font-size: 22px; }
      h1 span { display: inline-block; }
      header { display: flex; gap: 12px; align-items: center; margin-bottom: 20px; padding-bottom: 16px; border-bottom: 1px solid #e2e8f0; }
      header img { flex: none; max-width: 96px; max-height: 56px; border-radius: 8px; object-fit: contain; }
      input, textarea, button { width: 100%; box-sizing: border-box; margin-top: 10px; padding: 13px 14px; border-radius: 12px;
        border: 1px solid #cbd5e1; background: #fff; color: inherit; font: inherit; text-align: left; cursor: pointer; }
      button.principal { background: #00838c; border-color: #00838c; color: #fff; font-weight: 700; text-align: center; }
      h2 { margin: 20px 0 4px; font-size: 17px; }
      label { display: block; margin-top: 12px; }
      ul { padding: 0; }
      li { margin-left: 20px; }
      small { display: block; color: #64748b; }
      .erro { color: #b91c1c; }
    </style>
  </head>
  <body>
    <main>
      ${empresa && cabecalho(empresa)}
      <h1>${emPalavras(titulo)}</h1>
      ${conteudo}
    </main>
  </body>
</html>`;

const TEXTOS: Record<string, readonly [titulo: string, ...paragrafos: string[]]> = {
  privacidade: [
    'Política de Privacidade',
    'Este é o serviço local do Brovela App. O que você cadastra fica somente neste computador, na pasta de dados do serviço, e não é enviado a ninguém.',
    'Para apagar tudo, encerre o serviço e apague essa pasta.',
  ],
  'termos-de-uso': [
    'Termos de uso',
    'O serviço local serve para conhecer, desenvolver e testar o Brovela App. Os dados da empresa de demonstração são fictícios.',
    'Não o use para guardar dados reais de clientes: ele não faz cópias de segurança.',
  ],
  contato: ['Contato', 'Quem cuida deste serviço local é a pessoa que o iniciou neste computador.'],
};

export const rotasDePaginas: Rotas = ({ app }) => {
  for (const [endereco, [titulo, ...paragrafos]] of Object.entries(TEXTOS))
    app.get(`/${endereco}`, (c) => c.html(pagina(titulo, html`${paragrafos.map((texto) => html`<p>${texto}</p>`)}`)));
};
