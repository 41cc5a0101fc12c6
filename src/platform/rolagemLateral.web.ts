import type { ScrollView } from 'react-native';

/** A mouse cannot drag a row: its wheel moves it, and an edge behind which there is more fades out. */
export function rolagemLateral(fileira: ScrollView | null): (() => void) | undefined {
  const elemento: HTMLElement | undefined = fileira?.getScrollableNode();
  if (!elemento) return undefined;
  const temAntes = () => elemento.scrollLeft > 1;
  const temDepois = () => elemento.scrollLeft + elemento.clientWidth < elemento.scrollWidth - 1;

  const esmaecer = () => {
    const [antes, depois] = [temAntes() ? 32 : 0, temDepois() ? 32 : 0];
    elemento.style.maskImage = `linear-gradient(90deg, #0006, black ${antes}px, black calc(100% - ${depois}px), #0006)`;
  };
  const rolar = (roda: WheelEvent) => {
    // At the row's end, the wheel goes on to the page.
    if (roda.ctrlKey || Math.abs(roda.deltaY) <= Math.abs(roda.deltaX)) return;
    if (!(roda.deltaY > 0 ? temDepois() : temAntes())) return;
    roda.preventDefault();
    elemento.scrollLeft += roda.deltaY;
  };

  const tamanhos = new ResizeObserver(esmaecer);
  for (const parte of [elemento, ...elemento.children]) tamanhos.observe(parte);
  elemento.addEventListener('scroll', esmaecer);
  elemento.addEventListener('wheel', rolar, { passive: false });
  return () => {
    tamanhos.disconnect();
    elemento.removeEventListener('scroll', esmaecer);
    elemento.removeEventListener('wheel', rolar);
  };
}
