import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { pdfLayoutPendente } from './fila';

/** The company's layout for quote documents, or the layout that one quote has of its own. */
type EntradaDoLayout = {
  /** "global", or the quote's id. */
  chave: string;
  orcamentoId: number | null;
  config: Registro;
  hasOverride: boolean;
  salvarComoModelo: boolean;
};

/** The layouts of the pull's section `pdf_layout`, the company's first. */
export function entradasDoLayout(secao: unknown): EntradaDoLayout[] {
  if (!ehRegistro(secao)) return [];
  const { global, overrides } = secao;
  const proprios = Object.entries(ehRegistro(overrides) ? overrides : {}).flatMap(([chave, config]) => {
    const id = Number(chave);
    if (!Number.isInteger(id) || id <= 0 || !ehRegistro(config)) return [];
    return [{ chave: String(id), orcamentoId: id, config, hasOverride: true, salvarComoModelo: false }];
  });
  if (!ehRegistro(global)) return proprios;
  return [
    { chave: 'global', orcamentoId: null, config: global, hasOverride: false, salvarComoModelo: true },
    ...proprios,
  ];
}

/** As `app_config` keeps a layout. */
export const valorPersistido = ({ config, hasOverride, salvarComoModelo }: EntradaDoLayout) =>
  JSON.stringify({ config, hasOverride, salvarComoModelo });

/** Stores the pulled layouts; one with a change that still waits stays as it is. */
export async function gravarPdfLayoutDoSync(bd: Banco, secao: unknown): Promise<void> {
  for (const entrada of entradasDoLayout(secao)) {
    if (await pdfLayoutPendente(bd, entrada.orcamentoId)) continue;
    await configSet(bd, `pdf_layout_config_${entrada.chave}`, valorPersistido(entrada));
  }
}
