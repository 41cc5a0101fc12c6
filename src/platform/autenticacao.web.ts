/** A browser cannot follow the app's own addresses: the page hands its last one to the window that opened it. */
export function abrirAutenticacao(endereco: string, _retorno: string): Promise<string | null> {
  const janela = window.open(endereco, 'autenticacao', 'width=480,height=720');
  if (!janela) throw new Error('O navegador bloqueou a janela de entrada. Permita janelas e tente de novo.');
  return new Promise((responder) => {
    const terminar = (fim: string | null) => {
      clearInterval(vigia);
      removeEventListener('message', ouvir);
      janela.close();
      responder(fim);
    };
    const ouvir = ({ source, origin, data }: MessageEvent) => {
      if (source === janela && origin === new URL(endereco).origin) terminar(String(data.retorno));
    };
    const vigia = setInterval(() => janela.closed && terminar(null), 300);
    addEventListener('message', ouvir);
  });
}
