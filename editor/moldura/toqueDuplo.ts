/** What a button makes stands there once, also after a double tap: its second click does nothing. */
const INTERVALO_MS = 400;

export function instalarToqueDuplo() {
  let anterior: { botao: Element | null; em: number } = { botao: null, em: 0 };
  const filtrar = (e: MouseEvent) => {
    const botao = e.target instanceof Element ? e.target.closest('button.principal, button.btn-sec') : null;
    if (botao && botao === anterior.botao && e.timeStamp - anterior.em < INTERVALO_MS) e.stopPropagation();
    else anterior = { botao, em: e.timeStamp };
  };
  addEventListener('click', filtrar, { capture: true });
}
