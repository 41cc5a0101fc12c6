import { comoHora, horaMin, horaValida, ULTIMO_MINUTO } from '@/core/horas';
import { hm } from './visita';

/** When the client was told to expect somebody: any time of the day, exactly at the start, or until `chegada_ate`. */
export type PromessaChegada = { dia_inteiro: number; janela_inicio: string | null; chegada_ate: string | null };

export type EscolhaDeChegada = 'manter' | 'padrao' | 'exato' | 'janela' | 'qualquer';

type Guardada = { [Coluna in keyof PromessaChegada]?: PromessaChegada[Coluna] | null };

export const aQualquerHora = ({ dia_inteiro, janela_inicio, chegada_ate }: Guardada) =>
  Boolean(dia_inteiro) || !(janela_inicio || chegada_ate);

/** In minutes; 0 is an exact time. */
export const JANELAS_CHEGADA = [0, 30, 60, 120, 180, 240];

function exigirHora(hora: string | null | undefined): number {
  if (hora?.length !== 5 || !horaValida(hora)) throw new Error('Informe um horário válido (HH:MM).');
  return horaMin(hora);
}

function fimDaJanela(minutos: number): string {
  if (minutos < 0 || minutos > ULTIMO_MINUTO) throw new Error('A janela de chegada precisa terminar no mesmo dia.');
  return comoHora(minutos);
}

/** With "manter", `visitaAtual` keeps its kind of promise and the width of its window. */
export function promessaParaSalvar(
  escolha: EscolhaDeChegada,
  janelaInicio: string,
  chegadaAte: string | null | undefined,
  padraoMin: number,
  visitaAtual?: Guardada | null,
): PromessaChegada {
  const inicio = exigirHora(janelaInicio);
  const mantida = escolha === 'manter' ? visitaAtual : null;
  if (escolha === 'qualquer' || (mantida && aQualquerHora(mantida)))
    return { dia_inteiro: 1, janela_inicio: null, chegada_ate: null };
  let chegada_ate: string | null = null;
  if (escolha === 'janela') {
    const fim = exigirHora(chegadaAte);
    if (fim <= inicio) throw new Error('O fim da chegada precisa ser depois do início.');
    chegada_ate = comoHora(fim);
  } else if (escolha === 'padrao') {
    if (!JANELAS_CHEGADA.includes(padraoMin)) throw new Error('Padrão de chegada inválido.');
    if (padraoMin > 0) chegada_ate = fimDaJanela(inicio + padraoMin);
  } else if (mantida?.chegada_ate && mantida.janela_inicio)
    chegada_ate = fimDaJanela(inicio + exigirHora(hm(mantida.chegada_ate)) - exigirHora(hm(mantida.janela_inicio)));
  return { dia_inteiro: 0, janela_inicio: janelaInicio, chegada_ate };
}

export function textoChegada(promessa: Guardada): string {
  if (aQualquerHora(promessa)) return 'A qualquer hora';
  const { janela_inicio, chegada_ate } = promessa;
  if (!chegada_ate) return hm(janela_inicio);
  return janela_inicio ? `Entre ${hm(janela_inicio)} e ${hm(chegada_ate)}` : `Até ${hm(chegada_ate)}`;
}
