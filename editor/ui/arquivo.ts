/** Files of the phone come through the page's own field. */
import { estaBloqueado } from '../nucleo/estado';
import { avisar } from './avisos';
import { campoDe, h } from './dom';

/** A button that picks a file for the drawing; `falha` is said when `receber` cannot use it. */
export function campoArquivo(texto: string, receber: (arquivo: File) => Promise<void>, falha: string, accept?: string) {
  const onchange = (evento: Event) => {
    const campo = campoDe(evento);
    const arquivo = campo.files?.[0];
    if (!arquivo) return;
    receber(arquivo)
      .catch(() => avisar(falha))
      // So that the same file can be picked again.
      .finally(() => (campo.value = ''));
  };
  return h(
    'label.btn-sec.arquivo',
    { 'zovu-disabled': estaBloqueado() && 'true' },
    texto,
    h('input', { type: 'file', accept, onchange, disabled: estaBloqueado() }),
  );
}

/** A picture small enough to travel with every save. */
export async function imagemReduzida(arquivo: File, lado = 1400): Promise<string> {
  const imagem = await createImageBitmap(arquivo);
  const escala = Math.min(1, lado / Math.max(imagem.width, imagem.height));
  const tela = h('canvas', { width: Math.ceil(imagem.width * escala), height: Math.ceil(imagem.height * escala) });
  const ctx = tela.getContext('2d') as CanvasRenderingContext2D;
  ctx.fillStyle = '#fff';
  ctx.fillRect(0, 0, tela.width, tela.height);
  ctx.drawImage(imagem, 0, 0, tela.width, tela.height);
  return tela.toDataURL('image/jpeg', 0.75);
}
