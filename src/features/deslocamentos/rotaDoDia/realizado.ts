import { paraMs } from '@/core/datas';

export type Percorrido = Partial<Record<'inicio' | 'fim' | 'fim_motivo', string | null>> & {
  distancia_m?: number | null;
};

/** What was really driven. */
export type Realizado = { trechos: number; km: number; minutos: number; expirados: number; tem_dados: boolean };

const expirou = ({ fim_motivo }: Percorrido) => fim_motivo === 'expirado_automaticamente';

/** A travel that expired has a distance, but its time says nothing. */
function minutosDe(viagem: Percorrido) {
  const [inicio, fim] = [paraMs(viagem.inicio), paraMs(viagem.fim)];
  return expirou(viagem) || inicio === null || fim === null ? 0 : Math.max(0, Math.round((fim - inicio) / 60_000));
}

export function somarRealizado(viagens: readonly Percorrido[]): Realizado {
  const metros = viagens.reduce((soma, { distancia_m }) => soma + Math.max(0, Number(distancia_m) || 0), 0);
  return {
    trechos: viagens.length,
    km: Math.round(metros / 100) / 10,
    minutos: viagens.reduce((soma, viagem) => soma + minutosDe(viagem), 0),
    expirados: viagens.filter(expirou).length,
    tem_dados: viagens.length > 0,
  };
}
