import { diaCivilISO } from '@/core/datas';
import { comoHora, horaValida } from '@/core/horas';
import { emExecucao, fechada, hm, type Visita } from '@/negocio/visitas/visita';
import { semOsRepetido } from '@/registros/numeros';

export type VisitaDoDia = Partial<Visita> & { id: number; os_local_id?: number | null; dispensada?: boolean };

export const diaDaVisita = (visita: Pick<VisitaDoDia, 'data'>) => (visita.data ?? '').slice(0, 10);

/** The same key by which the day's route knows the visit. */
export const chaveVisita = (visita: VisitaDoDia) => `v:${visita.server_id ?? visita.id}`;

export const nomeDaVisita = (visita: VisitaDoDia) =>
  visita.cliente_nome || semOsRepetido(visita.titulo || 'Atendimento');

/** HH:MM in local time. */
export const hmDe = (data: Date | null | undefined) => (data ? comoHora(data.getHours() * 60 + data.getMinutes()) : '');

/** By their start, then those without one, then those of any hour; the day's saved route has the last word. */
export function ordenarJornada<V extends VisitaDoDia, Posicoes, Ordenada>(
  visitas: readonly V[],
  posicoes: Posicoes,
  ordenar: (visitas: (V & { chave: string })[], posicoes: Posicoes) => Ordenada[],
): Ordenada[] {
  const inicio = (visita: V) => (visita.dia_inteiro ? '99:99' : hm(visita.janela_inicio) || '99:98');
  const unicas = visitas
    .map((visita) => ({ ...visita, chave: chaveVisita(visita) }))
    .filter(({ chave }, i, todas) => todas.findIndex((outra) => outra.chave === chave) === i)
    .sort((a, b) => Number(inicio(a) > inicio(b)) - Number(inicio(a) < inicio(b)));
  return ordenar(unicas, posicoes);
}

export type Foco<V> = {
  foco: V | null;
  motivo: 'execucao' | 'deslocamento' | 'proxima' | null;
  inconsistencias: string[];
};

/** The visit that needs the technician now. `osEmViagem` is the order that the open travel leads to. */
export function focoJornada<V extends VisitaDoDia>(visitas: readonly V[], osEmViagem: number | null): Foco<V> {
  const daViagem = (visita: V) => osEmViagem !== null && visita.os_local_id === osEmViagem;
  const inconsistencias: string[] = [];
  const executando = visitas.filter(emExecucao);
  if (executando[0]) {
    if (executando.length > 1)
      inconsistencias.push(
        `${executando.length} atendimentos aparecem em execução ao mesmo tempo. Encerre o que já terminou.`,
      );
    if (osEmViagem !== null && !executando.some(daViagem))
      inconsistencias.push('Há um deslocamento aberto para outra OS enquanto um atendimento está em execução.');
    return { foco: executando[0], motivo: 'execucao', inconsistencias };
  }
  const abertas = visitas.filter((visita) => !fechada(visita));
  const destino = abertas.find((visita) => visita.status === 'a_caminho' || daViagem(visita));
  if (destino) return { foco: destino, motivo: 'deslocamento', inconsistencias };
  if (osEmViagem !== null && !visitas.some(daViagem))
    inconsistencias.push('Há um deslocamento aberto para uma OS que não está na sua jornada de hoje.');
  const proxima = abertas.find(({ dispensada }) => !dispensada) ?? null;
  return { foco: proxima, motivo: proxima && 'proxima', inconsistencias };
}

/** Visits of earlier days that nobody closed after arriving. */
export const abertosAnteriores = <V extends VisitaDoDia>(visitas: readonly V[], hoje: string) =>
  visitas.filter((visita) => diaDaVisita(visita) < hoje && emExecucao(visita));

const MOTIVOS_DE_RETORNO = new Map<unknown, string>([
  ['material', 'Falta de material'],
  ['cliente', 'Cliente ausente'],
  ['acesso', 'Sem acesso ao local'],
  ['retorno', 'Retorno técnico'],
  ['outro', 'Impedimento'],
]);

export const motivoRetorno = (codigo?: string | null) => MOTIVOS_DE_RETORNO.get(codigo) ?? 'Retorno';

/** Whether the last minute that the client was promised has passed. */
export function atrasoConfirmado(visita: Partial<Visita>, agora = new Date()): boolean {
  if (visita.dia_inteiro || visita.check_in_em || visita.check_out_em) return false;
  const dia = diaDaVisita(visita);
  const limite = hm(visita.chegada_ate || visita.janela_inicio);
  if (!/^\d{4}-\d\d-\d\d$/.test(dia) || !horaValida(limite)) return false;
  return `${dia} ${limite}` < `${diaCivilISO(agora)} ${hmDe(agora)}`;
}
