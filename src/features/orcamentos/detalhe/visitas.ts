import type { Orcamento } from '@/negocio/orcamentos/tipos';
import { fmt, juntar } from '@/ui/textos/formatos';
import { emMinutos } from '../aguardando/interesse';

/** One visitor of the quote's page, as the service tells them apart. */
export type Visita = Record<
  'dispositivo' | 'modelo' | 'navegador' | 'cidade' | 'uf' | 'ip_parcial' | 'ultimo_acesso_em',
  string | null
> & { id: number; acessos: number | null; segundos_total: number | null };

/** "Visto 3x · 2 pessoas · 2 min"; null while nobody has opened the link. */
export function resumoDasVisitas(orcamento: Pick<Orcamento, 'visto_count' | 'visitantes_count' | 'visto_segundos'>) {
  const pessoas = orcamento.visitantes_count ?? 0;
  const segundos = orcamento.visto_segundos ?? 0;
  if (!orcamento.visto_count) return null;
  return juntar([
    `Visto ${orcamento.visto_count}x`,
    pessoas > 1 && `${pessoas} pessoas`,
    segundos >= 60 && `${emMinutos(segundos)} min`,
  ]);
}

function aparelhoDe(dispositivo: string | null) {
  if (dispositivo === 'celular') return ['cellphone', 'Celular'] as const;
  return dispositivo === 'tablet' ? (['tablet', 'Tablet'] as const) : (['monitor', 'Computador'] as const);
}

export function descreverVisita(visita: Visita) {
  const [icone, aparelho] = aparelhoDe(visita.dispositivo);
  const acessos = visita.acessos ?? 1;
  const minutos = emMinutos(visita.segundos_total ?? 0);
  return {
    icone,
    quem: juntar([visita.modelo || aparelho, visita.navegador]),
    onde: juntar([juntar([visita.cidade, visita.uf], '/') || 'Local não identificado', visita.ip_parcial]),
    quando: juntar([
      fmt.datetime(visita.ultimo_acesso_em),
      acessos > 1 && `${acessos} aberturas`,
      minutos >= 1 && `${minutos} min lendo`,
    ]),
  };
}
