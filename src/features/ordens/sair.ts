import type { Navegacao } from '@/ui/navegacao/rotas';

/** Closes the order's screens for good: back to the technician's day, or else to the operations centre. */
export function sairDasOrdens(navigation: Navegacao, voltarPara?: string) {
  const destino = voltarPara === 'MinhaJornada' ? voltarPara : 'CentralOperacoes';
  navigation.reset({ routes: [{ name: 'OSInicio', params: { destino } }] });
}
