import type { Banco } from '@/core/db/banco';
import { horaMin, horaValida } from '@/core/horas';
import { lerExpediente, lerRotaConfig, type RigorRota } from '@/negocio/operacao/configuracao';
import { horaCurta } from '../paradas';
import type { OrigemRota, PedidoPlanejamento, PontoRota } from './plano';

/** What the agenda and the route's settings say. The request names only what the user changed of it. */
export type Padroes = { jornada: string; horario: string; duracao: string; rigor: RigorRota };

export const PADROES: Padroes = { jornada: '08:00', horario: '12:00', duracao: '60', rigor: 'flexivel' };

export async function lerPadroes(bd: Banco): Promise<Padroes> {
  const expediente = await lerExpediente(bd);
  const horario = horaCurta(expediente?.almoco_inicio) ?? PADROES.horario;
  return {
    jornada: horaCurta(expediente?.jornada_inicio) ?? PADROES.jornada,
    horario,
    duracao: String(Math.max(15, horaMin(horaCurta(expediente?.almoco_fim) ?? '13:00') - horaMin(horario))),
    rigor: (await lerRotaConfig(bd)).rigor_janela,
  };
}

export type Escolhas = Omit<Padroes, 'jornada'> & {
  modo: 'auto' | 'base' | 'endereco';
  incluir: boolean;
  local: PedidoPlanejamento['almoco']['local'];
  termino: PedidoPlanejamento['termino']['tipo'];
} & Partial<Record<'partida' | 'restaurante' | 'final', PontoRota | null>>;

export type Dia = Pick<PedidoPlanejamento, 'data' | 'tecnico_id' | 'fixas' | 'otimizar'> & {
  automatica?: OrigemRota | null;
};

/** Fails with what the user has to mend. */
export function montarPedido(escolhas: Escolhas, padroes: Padroes, { automatica, ...dia }: Dia): PedidoPlanejamento {
  const { modo, partida, incluir, local, restaurante, horario, duracao, termino, final, rigor } = escolhas;
  const minutos = /^\d+$/.test(duracao) ? Number(duracao) : 0;
  if (horario.length !== 5 || !horaValida(horario) || minutos < 15 || minutos > 180)
    throw new Error('Confira o horário e a duração do almoço (15 a 180 minutos).');
  if (modo === 'auto' && !automatica)
    throw new Error('A origem automática não está disponível. Escolha um ponto de partida.');
  if (
    (modo === 'endereco' && !partida) ||
    (incluir && local === 'endereco' && !restaurante) ||
    (termino === 'endereco' && !final)
  )
    throw new Error('Localize os endereços selecionados antes de calcular.');
  return {
    ...(rigor !== padroes.rigor && { rigor }),
    ...dia,
    origem_aparelho: false,
    origem: modo === 'base' ? { tipo: 'base' } : { tipo: 'endereco', ...(modo === 'auto' ? automatica : partida) },
    almoco: {
      incluir,
      local,
      ...(local === 'endereco' && restaurante),
      ...(horario !== padroes.horario && { inicio: horario }),
      ...(minutos !== Number(padroes.duracao) && { duracao_min: minutos }),
    },
    termino: { tipo: termino, ...(termino === 'endereco' && final) },
  };
}
