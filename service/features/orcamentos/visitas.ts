import type { Armazem } from '@service/base/armazem';
import type { Aberto } from './link';

// Who opens a quote's page, how often and for how long.

const TABELA = 'orcamento_visitas';

const NAVEGADORES = { 'Edg/': 'Edge', 'Firefox/': 'Firefox', 'Chrome/': 'Chrome', 'Safari/': 'Safari' };

/** What a browser tells of itself. */
export function descreverAparelho(agente: string) {
  const dispositivo = /Mobi/.test(agente) ? 'celular' : /Android/.test(agente) ? 'tablet' : 'computador';
  return {
    dispositivo: /iPad/.test(agente) ? 'tablet' : dispositivo,
    navegador: Object.entries(NAVEGADORES).find(([marca]) => agente.includes(marca))?.[1] ?? null,
  };
}

/** Enough to tell places apart, and no more. */
export const ipParcial = (ip: string | undefined) =>
  /(\d+\.\d+)\.\d+\.\d+$/.exec(ip ?? '')?.[1]?.concat('.x.x') ?? null;

/** The quote carries the sums of its visitors. They are no edit of it: `atualizado_em` stays. */
export function somarVisitas(armazem: Armazem, { empresa, orcamento }: Aberto) {
  const visitas = armazem.filhos(empresa, TABELA, [orcamento.id]);
  const somar = (campo: string) => visitas.reduce((soma, visita) => soma + Number(visita[campo]), 0);
  const momentos = (campo: string) => visitas.map((visita) => String(visita[campo])).sort();
  armazem.gravar(empresa, 'orcamentos', {
    ...orcamento,
    visto_em: momentos('primeiro_acesso_em')[0],
    visto_ultimo_em: momentos('ultimo_acesso_em').at(-1),
    visto_count: somar('acessos'),
    visitantes_count: visitas.length,
    visto_segundos: somar('segundos_total'),
  });
}

const visitaDe = (armazem: Armazem, { empresa, orcamento }: Aberto, visitante: string) =>
  armazem.filhos(empresa, TABELA, [orcamento.id]).find(({ _visitante }) => _visitante === visitante);

export function contarAbertura(armazem: Armazem, aberto: Aberto, visitante: string, aparelho: Record<string, unknown>) {
  const agora = armazem.agora();
  const antes = visitaDe(armazem, aberto, visitante);
  armazem.gravar(aberto.empresa, TABELA, {
    orcamento_id: aberto.orcamento.id,
    _visitante: visitante,
    primeiro_acesso_em: agora,
    segundos_total: 0,
    ...antes,
    ...aparelho,
    acessos: Number(antes?.acessos ?? 0) + 1,
    ultimo_acesso_em: agora,
  });
  somarVisitas(armazem, aberto);
}

/** The page reports far more often: a longer stretch is a device that slept. */
const MAIOR_TRECHO_S = 120;

export function contarLeitura(armazem: Armazem, aberto: Aberto, visitante: string, segundos: number) {
  const visita = visitaDe(armazem, aberto, visitante);
  if (!visita || !(segundos >= 1)) return;
  const segundos_total = Number(visita.segundos_total) + Math.min(Math.round(segundos), MAIOR_TRECHO_S);
  armazem.gravar(aberto.empresa, TABELA, { ...visita, segundos_total });
  somarVisitas(armazem, aberto);
}
