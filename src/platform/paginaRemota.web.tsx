import type { PropsPaginaRemota } from './paginaRemota.tipos';

/** A browser lets the app look into the frame only where both have one origin; any other page is only shown. */
export function PaginaRemota({ uri, fundo, filtrar, aoNavegar, aoCarregar, aoFalhar }: PropsPaginaRemota) {
  const acompanhar = ({ contentDocument: documento, contentWindow: janela }: HTMLIFrameElement) => {
    aoCarregar();
    if (!documento || !janela) return;
    documento.addEventListener('click', (evento) => {
      const link = (evento.target as Element).closest<HTMLAnchorElement>('a[href]');
      if (link && !filtrar(link.href, 'pagina')) evento.preventDefault();
    });
    const [{ responseStatus = 200 } = {}] = janela.performance.getEntriesByType(
      'navigation',
    ) as PerformanceNavigationTiming[];
    if (responseStatus >= 400) aoFalhar(responseStatus);
    aoNavegar(janela.location.href);
  };
  return (
    <iframe
      title="Página"
      src={uri}
      onLoad={({ currentTarget }) => acompanhar(currentTarget)}
      style={{ border: 0, flex: 1, backgroundColor: fundo }}
    />
  );
}
