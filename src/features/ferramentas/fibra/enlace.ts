/** dB/km. */
const FIBRAS: Record<string, { nome: string; atenuacao: number; nota: string }> = {
  G652D: { nome: 'SM G.652D', atenuacao: 0.35, nota: 'padrão' },
  'G652D+': { nome: 'SM G.652D+', atenuacao: 0.25, nota: 'melhorado' },
  G654E: { nome: 'SM G.654E', atenuacao: 0.2, nota: 'baixa perda' },
  OM2: { nome: 'MM OM2', atenuacao: 3.5, nota: 'multimodo' },
  OM3: { nome: 'MM OM3', atenuacao: 2.5, nota: 'multimodo' },
  OM4: { nome: 'MM OM4', atenuacao: 2, nota: 'multimodo' },
};
export const atenuacaoDe = (tipoFibra: string) => FIBRAS[tipoFibra]?.atenuacao ?? null;

/** dB. */
const SPLITTERS: Record<string, number> = {
  Nenhum: 0,
  '1:2': 3.5,
  '1:4': 7,
  '1:8': 10.5,
  '1:16': 13.5,
  '1:32': 17,
  '1:64': 20.5,
};
export const perdaDoSplitter = (splitter: string) => SPLITTERS[splitter] ?? 0;

/** dB of a connector pair, a fusion splice and a mechanical one, unless the user knows better. */
export const PERDA_USUAL = { conector: 0.5, fusao: 0.1, mecanica: 0.5 };

const comCasas = (atenuacao: number) => atenuacao.toFixed(atenuacao < 1 ? 2 : 1).replace('.', ',');

export const opcoesDeFibra = ({ comNota }: { comNota: boolean }) =>
  Object.entries(FIBRAS).map(([value, { nome, atenuacao, nota }]) => ({
    label: `${nome}${comNota ? ` — ${nota}` : ''}  (${comCasas(atenuacao)} dB/km)`,
    value,
  }));

export const OPCOES_DE_SPLITTER = Object.entries(SPLITTERS).map(([value, perda]) => ({
  label: perda === 0 ? value : `${value}  (${perda} dB)`,
  value,
}));

export const OPCOES_DE_MARGEM = [0, 1, 2, 3, 4, 5].map((value) => ({
  label: `${value} dB${value === 3 ? ' — recomendado' : ''}`,
  value,
}));
