/** The last list of the site's orders, from which the home page counts the new ones. It names customers. */
export const COPIA_DOS_PEDIDOS = 'site_pedidos_cache_v1';
