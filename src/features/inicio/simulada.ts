import { api } from '@/core/session/api';
import type { ComLogo, DadosPainel } from './numeros';

/** The home page's figures of a simulated company, of which the phone holds nothing. */
export async function buscarPainel(): Promise<DadosPainel> {
  const { data } = await api.get<Partial<DadosPainel>>('/dashboard');
  const numero = (valor: unknown) => Number(valor) || 0;
  return {
    faturamentoMes: numero(data.faturamentoMes),
    faturamentoMesAnterior: numero(data.faturamentoMesAnterior),
    kpiOrcVencidos: numero(data.kpiOrcVencidos),
    kpiOSAndamento: numero(data.kpiOSAndamento),
    kpiOSAtrasada: numero(data.kpiOSAtrasada),
    hojeOS: data.hojeOS ?? [],
    pvGarantias: numero(data.pvGarantias),
    pvPedidoSite: data.pvPedidoSite ?? null,
  };
}

export const buscarLogo = async () => (await api.get<ComLogo>('/empresa')).data.logo_url ?? null;
