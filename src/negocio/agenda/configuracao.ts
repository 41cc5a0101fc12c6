import type { Banco } from '@/core/db/banco';
import type { Registro } from '@/core/db/linhas';
import { horaValida, minutosDaHora } from '@/core/horas';

// The company's one set of agenda settings: row 1 of `agenda_config`.

export const AGENDA_CONFIG_PADRAO = {
  jornada_inicio: '08:00',
  jornada_fim: '18:00',
  almoco_inicio: '12:00',
  almoco_fim: '13:00',
  /** 0 is Sunday. */
  dias_semana: '1,2,3,4,5',
  /** The most that one person works in a day. */
  jornada_min: 600,
  duracao_padrao_min: 60,
  /** From here on an all-day event occupies the agenda. */
  hora_dia_inteiro: '09:00',
  janela_chegada_padrao_min: 0,
  modo_equipe: 'sozinho',
  lembretes_ativo: 1,
  lembrete_padrao: '1h',
  lembrete_som: 1,
  lembrete_popup: 1,
  lembrete_vibrar: 1,
  feriados_nacionais: 1,
  trabalha_feriado: 0,
  mostrar_numero_semana: 0,
  primeiro_dia_semana: 0,
  vista_padrao: 'mes',
  hora_min: '07:00',
  hora_max: '20:00',
  mostrar_fds: 1,
};

export type AgendaConfig = typeof AGENDA_CONFIG_PADRAO;
export type ChaveDaConfig = keyof AgendaConfig;

export const CHAVES_DA_CONFIG = Object.keys(AGENDA_CONFIG_PADRAO) as ChaveDaConfig[];

/** They decide how the whole company works, and so are for its managers; the rest is how people see their agenda. */
export const CHAVES_DA_OPERACAO: readonly ChaveDaConfig[] = [
  'janela_chegada_padrao_min',
  'modo_equipe',
  'jornada_inicio',
  'jornada_fim',
  'almoco_inicio',
  'almoco_fim',
  'dias_semana',
  'jornada_min',
  'duracao_padrao_min',
  'feriados_nacionais',
  'trabalha_feriado',
];

const NOMES_DAS_HORAS = {
  jornada_inicio: 'início do expediente',
  jornada_fim: 'fim do expediente',
  almoco_inicio: 'início do almoço',
  almoco_fim: 'fim do almoço',
  hora_min: 'primeira hora da grade',
  hora_max: 'última hora da grade',
  hora_dia_inteiro: 'hora do evento "dia inteiro"',
};

export const CAMPOS_HORA = Object.keys(NOMES_DAS_HORAS) as (keyof typeof NOMES_DAS_HORAS)[];

/** The defaults, overlaid with what is set. The service may write times with seconds. */
export function comPadroes(valores: Registro | null): AgendaConfig {
  const campos = CHAVES_DA_CONFIG.map((chave) => {
    const padrao = AGENDA_CONFIG_PADRAO[chave];
    const valor = valores?.[chave] ?? padrao;
    if (typeof padrao === 'number') return [chave, Number(valor) || 0];
    return [chave, chave in NOMES_DAS_HORAS ? String(valor).replace(/^(\d\d:\d\d):.*/, '$1') : String(valor)];
  });
  return Object.fromEntries(campos) as AgendaConfig;
}

/** A row that cannot be read counts as none. */
export const lerLinhaDaConfig = (bd: Banco) =>
  bd.getFirstAsync<Registro>('SELECT * FROM agenda_config WHERE id = 1').catch(() => null);

export const MODOS_DA_EQUIPE = ['sozinho', 'junta', 'independente'] as const;
export type ModoDaEquipe = (typeof MODOS_DA_EQUIPE)[number];

/** How the team works: as somebody chose or, until then, as the number of its people suggests. */
async function lerModoDaEquipe(bd: Banco, escolhido: unknown): Promise<ModoDaEquipe> {
  const modo = MODOS_DA_EQUIPE.find((um) => um === escolhido);
  if (modo) return modo;
  const ativos = await bd
    .getFirstAsync<{ n: number }>('SELECT count(*) AS n FROM tecnicos WHERE ativo = 1 AND coalesce(_deleted, 0) = 0')
    .catch(() => null); // an estimate is made with what can be read
  return (ativos?.n ?? 0) > 1 ? 'independente' : 'sozinho';
}

/** The settings in force. */
export async function lerAgendaConfig(bd: Banco) {
  const linha = await lerLinhaDaConfig(bd);
  return { ...comPadroes(linha), modo_equipe: await lerModoDaEquipe(bd, linha?.modo_equipe) };
}

/** The first thing that is wrong with these times. An empty one passes. */
export function validarHorarios(config: Partial<AgendaConfig>): string | null {
  for (const campo of CAMPOS_HORA) {
    const valor = config[campo]?.trim();
    if (valor && !horaValida(valor))
      return `Informe o ${NOMES_DAS_HORAS[campo]} no formato 24 horas, como 07:00 (recebido: "${valor}").`;
  }
  const par = (de: string | undefined, ate: string | undefined) => {
    const [inicio, fim] = [minutosDaHora(de), minutosDaHora(ate)];
    return inicio >= 0 && fim >= 0 ? { inicio, fim, minutos: fim - inicio } : undefined;
  };
  const dia = par(config.jornada_inicio, config.jornada_fim);
  const almoco = par(config.almoco_inicio, config.almoco_fim);
  const grade = par(config.hora_min, config.hora_max);
  if (dia?.minutos === 0) return 'O expediente não pode começar e terminar na mesma hora.';
  if (dia && dia.minutos < 0)
    return 'O fim do expediente é antes do início. Jornada que vira a noite ainda não é suportada: corrija as horas.';
  if (almoco && almoco.minutos <= 0) return 'O almoço precisa terminar depois de começar.';
  if (dia && almoco) {
    if (almoco.inicio < dia.inicio || almoco.fim > dia.fim) return 'O almoço está fora do expediente.';
    if (almoco.minutos >= dia.minutos) return 'O almoço ocupa o expediente inteiro: não sobraria hora de trabalho.';
  }
  return grade && grade.minutos <= 0 ? 'A grade de horários precisa terminar depois de começar.' : null;
}
