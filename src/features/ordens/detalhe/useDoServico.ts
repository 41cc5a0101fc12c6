import { useEffect, useRef } from 'react';
import type { Ordem } from '@/negocio/ordens/registros';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useHoje } from '@/ui/tela/useHoje';
import { type Briefing, buscarBriefing } from '../servico';

/**
 * What the service tells of an order: asked again on another day, and once the service knows of another state or date.
 * The last answer stays while a newer one fails.
 */
export function useDoServico<T>(os: Ordem, buscar: (id: number | null) => Promise<T>, ativa = true) {
  const { server_id, status, data_prevista, hora_prevista, assinado_em, _dirty } = os;
  const pergunta = ativa && Boolean(server_id);
  const consulta = useConsulta(() => buscar(server_id), { assunto: [server_id], ativa: pergunta });
  const { recarregar } = consulta;
  const sinal = [status, data_prevista, hora_prevista, assinado_em, _dirty, useHoje()].join();
  const visto = useRef(sinal);
  useEffect(() => {
    if (visto.current === sinal) return;
    visto.current = sinal;
    if (pergunta && !_dirty) void recarregar();
  }, [sinal, pergunta, _dirty, recarregar]);
  return consulta;
}

/** The briefing, with the deadline line only while the order has the day and the state for which the service wrote it. */
export function useBriefing(os: Ordem): Briefing | undefined {
  const situacao = [os.status, os.data_prevista, os.hora_prevista, useHoje()].join();
  const { dados } = useDoServico(os, async (id) => ({
    briefing: await buscarBriefing(id),
    // While a change of the order is on its way, nobody can tell which day the service means.
    situacao: os._dirty ? null : situacao,
  }));
  if (!dados) return undefined;
  return dados.situacao === situacao ? dados.briefing : { ...dados.briefing, prazo: null };
}
