/** Who can sign in, for a newcomer to choose from. */
export type Entradas = { senha: string; usuarios: readonly { nome: string; email: string; cargo: string }[] };

export const CAMINHO_DA_MOLDURA = '/moldura';

const JANELA_LARGA = 'innerWidth > 1000';

/** The app's page, which in a wide window makes way for the frame. */
export const comDesvioParaMoldura = (html: string) =>
  html.replace(
    '<head>',
    `<head><script>if (window === top && ${JANELA_LARGA}) location.replace('${CAMINHO_DA_MOLDURA}' + location.search)</script>`,
  );

const ESTILO = `
:root { color-scheme: light dark }
body { margin: 0; height: 100vh; display: flex; gap: 72px; align-items: center; justify-content: center;
  font: 15px/1.5 system-ui, Roboto, sans-serif; color: light-dark(#0f172a, #f1f5f9); background: light-dark(#e8eef3, #0b1220) }
iframe { width: 400px; height: min(860px, 100vh - 48px); border: 10px solid light-dark(#0f172a, #334155); border-radius: 32px;
  box-shadow: 0 24px 64px rgba(2, 6, 23, .3) }
aside { width: 340px }
h1 { margin: 0; font-size: 28px }
p, small { color: light-dark(#475569, #94a3b8) }
button { display: block; width: 100%; margin: 8px 0; padding: 10px 16px; text-align: left; font: inherit; color: inherit; cursor: pointer;
  border: 1px solid light-dark(#cbd5e1, #334155); border-radius: 14px; background: light-dark(#fff, #111827) }
button:hover { border-color: #00b7c2 }
small { display: block }`;

const SCRIPT = `
if (!(${JANELA_LARGA})) location.replace('/' + location.search);
const quadro = document.querySelector('iframe');
quadro.contentWindow.location.replace('/' + location.search);

for (const botao of document.querySelectorAll('button'))
  botao.onclick = () => {
    const app = quadro.contentWindow;
    const campos = ['username', 'current-password'].map((nome) => app.document.querySelector('[autocomplete=' + nome + ']'));
    const naEntrada = campos.every((campo) => campo?.checkVisibility());
    document.querySelector('[role=status]').textContent = naEntrada ? '' : 'Para trocar de pessoa, saia antes: Menu, sua conta, Sair da conta.';
    if (!naEntrada) return;
    campos.forEach((campo, i) => {
      // React notices only a value that was set past its own watch on the field.
      Reflect.set(app.HTMLInputElement.prototype, 'value', [botao.dataset.email, botao.dataset.senha][i], campo);
      campo.dispatchEvent(new app.Event('input', { bubbles: true }));
    });
    setTimeout(() => campos[1].dispatchEvent(new app.KeyboardEvent('keydown', { key: 'Enter', bubbles: true })));
  };

// The browser's "back" is the phone's back key. Only when the app has nowhere to go does it leave the page.
if (!history.state) history.pushState('app', '');
addEventListener('popstate', ({ state }) => {
  if (state) return;
  const atendido = !quadro.contentWindow.dispatchEvent(new Event('voltar', { cancelable: true }));
  history.go(atendido ? 1 : -1);
});
// With no page before this one, the step back led nowhere: the next touch takes the key up again.
quadro.onload = () => quadro.contentWindow.addEventListener('pointerdown', () => history.state || history.forward(), true);`;

/** The app at a phone's size, with the demo's sign-ins beside it. */
export const paginaDaMoldura = ({ senha, usuarios }: Entradas) =>
  `<!DOCTYPE html><html lang="pt-BR"><head><meta charset="utf-8"><title>Brovela App</title><style>${ESTILO}</style></head><body>
<iframe title="Aplicativo"></iframe>
<aside><h1>Brovela App</h1><p>Uma empresa de demonstração, no tamanho de um celular. Escolha com quem entrar:</p>
${usuarios.map(({ nome, email, cargo }) => `<button data-email="${email}" data-senha="${senha}"><b>${nome}</b><small>${cargo} · ${email}</small></button>`).join('')}
<p>A senha de todos é <b>${senha}</b>. O “voltar” do navegador é a tecla de voltar do celular.</p><p role="status"></p></aside>
<script>${SCRIPT}</script></body></html>`;
