import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { lerCompleto } from '@/core/json';
import { useAppStore } from '@/core/session/estado';
import type { Trabalho } from '@/core/sync/trabalho';

/** Receipt numbers that the service keeps for this phone. */
type Faixa = {
  ano: number;
  proximo: number;
  fim: number;
  /** The phone's year when it asked: its clock may be ahead of the service's. */
  pedidaEm?: number;
};

const CHAVE = 'recibo_numero_faixa';
const MINIMO = 10;

const lerFaixa = async (bd: Banco) => lerCompleto<Faixa>(await configGet(bd, CHAVE), 'ano', 'proximo', 'fim');

/** The next reserved number, or null when none is left for this year: the receipt then gets its number later. */
export async function proximoNumeroRecibo(bd: Banco): Promise<string | null> {
  return bd.transacao(async (tx) => {
    const faixa = await lerFaixa(tx);
    if (faixa?.ano !== new Date().getFullYear() || faixa.proximo > faixa.fim) return null;
    await configSet(tx, CHAVE, JSON.stringify({ ...faixa, proximo: faixa.proximo + 1 }));
    return `REC-${String(faixa.proximo).padStart(4, '0')}/${faixa.ano}`;
  });
}

/**
 * Reserves numbers while few are left, so that receipts made offline get their final ones. A simulated login reserves
 * none: its end would throw them away, and leave a gap in the customer's numbers.
 */
export async function garantirFaixaRecibos({ bd, api }: Trabalho): Promise<void> {
  if (useAppStore.getState().simulandoEmpresa) return;
  const faixa = await lerFaixa(bd);
  const ano = new Date().getFullYear();
  // On the last evening of a year the service may already count the next one: those numbers are kept.
  const atual = faixa && (faixa.ano >= ano || faixa.pedidaEm === ano);
  if (atual && faixa.fim - faixa.proximo + 1 >= MINIMO) return;
  const { data } = await api.post('/recibos/reservar-numeros', { quantidade: 100 }, { leOk: true });
  if (!data?.ok) return;
  const nova: Faixa = { ano: data.ano, proximo: data.inicio, fim: data.fim, pedidaEm: ano };
  await configSet(bd, CHAVE, JSON.stringify(nova));
}
