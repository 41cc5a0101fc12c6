export type TipoDeOferta = 'item' | 'combo' | 'brinde';

export const emCentavos = (valor: number) => Math.round(valor * 100) / 100;

const DESCONTO_MAXIMO = 90;

type Opcoes = {
  base?: number;
  descontoPct?: number;
  quantidade?: number;
  tipo?: TipoDeOferta;
  sobConsulta?: boolean;
  /** What a combo's products cost one by one. */
  somaCombo?: number;
};

/** What the client pays for an offer, and in `de` the price that is struck through beside it. */
export function calcularOferta({ base, descontoPct, quantidade = 1, tipo, sobConsulta, somaCombo }: Opcoes) {
  if (tipo === 'brinde' || sobConsulta) return { unit: 0, total: 0, de: null };
  const quantos = Math.max(0, quantidade || 0);
  const cheio = Math.max(0, base || 0);
  const desconto = Math.min(DESCONTO_MAXIMO, Math.max(0, descontoPct || 0));
  const unit = emCentavos(cheio * (1 - desconto / 100));
  const total = emCentavos(unit * quantos);
  const de = emCentavos(tipo === 'combo' ? (somaCombo ?? cheio) : cheio * quantos);
  return { unit, total, de: de > total ? de : null };
}
