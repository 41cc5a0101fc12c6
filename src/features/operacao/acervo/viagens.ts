/*
 * Fetches the trips under way and turns each into texts for its card and data for its map. A
 * failed request or an unexpected answer becomes an empty list, so callers need no error path.
 * `descreverViagem` takes the present moment as a parameter and uses it for each elapsed time,
 * which keeps the texts of one card consistent.
 */
import { paraMs } from '@/core/datas';
import { api } from '@/core/session/api';
import { nomeDaOs } from '@/registros/numeros';
import { fmtMin } from '@/ui/textos/duracoes';
import { fmt, juntar } from '@/ui/textos/formatos';

export type Viagem = Partial<
  Record<
    | 'tecnico_nome'
    | 'inicio'
    | 'ultima_em'
    | 'eta_chegada'
    | 'os_numero'
    | 'os_titulo'
    | 'cliente_nome'
    | `exec_${'logradouro' | 'numero' | 'bairro' | 'cidade'}`,
    string | null
  > &
    Record<'destino_lat' | 'destino_lng' | 'precisao_m', number | string | null> & {
      id_apontamento: number | null;
      eta_aproximada: boolean | number | null;
    }
>;

/** Who is on the way now; nobody, where the service cannot tell. */
export const buscarViagens = () =>
  api.get<{ itens?: Viagem[] }>('/deslocamentos/ativos').then(
    ({ data }) => (Array.isArray(data?.itens) ? data.itens : []),
    (): Viagem[] => [],
  );

/**
 * Counts whole minutes, rounded down. A moment ahead of this clock gives 0, not a negative number;
 * one that `paraMs` cannot read gives null, which `duracao` shows as a dash.
 */
export function minutosDesde(momento: string | null | undefined, agora = Date.now()) {
  const ms = paraMs(momento);
  return ms === null ? null : Math.max(0, Math.floor((agora - ms) / 60_000));
}

export const duracao = (minutos: number | null) => (minutos === null ? '—' : fmtMin(minutos));

/** What a trip's card and its map say. */
export function descreverViagem(viagem: Viagem, agora = Date.now()) {
  const { os_numero, cliente_nome, destino_lat, destino_lng } = viagem;
  const semPosicao = minutosDesde(viagem.ultima_em, agora);
  // An expected arrival stays on the card for up to ten minutes after it has passed: 9 minutes
  // late still shows, 11 does not. Separately, `temMapa` accepts an address without coordinates,
  // while `destino` needs both of them and is null otherwise.
  const chegada = paraMs(viagem.eta_chegada);
  const endereco = juntar([viagem.exec_logradouro, viagem.exec_numero, viagem.exec_bairro, viagem.exec_cidade], ', ');
  return {
    tempo: duracao(minutosDesde(viagem.inicio, agora)),
    servico: juntar([os_numero && nomeDaOs(os_numero), viagem.os_titulo || cliente_nome || 'Atendimento']),
    endereco,
    posicao: juntar([
      semPosicao === null ? 'Sem posição recebida ainda' : `Última localização há ${duracao(semPosicao)}`,
      Number(viagem.precisao_m) > 100 && 'precisão baixa',
    ]),
    recente: semPosicao !== null && semPosicao <= 5,
    chegada:
      chegada !== null && agora - chegada <= 600_000
        ? `Chegada prevista ${viagem.eta_aproximada ? 'por volta das' : 'às'} ${fmt.hora(viagem.eta_chegada)}`
        : null,
    temMapa: !!(destino_lat || endereco),
    mapa: {
      apontamentoId: viagem.id_apontamento,
      destino: destino_lat && destino_lng ? { lat: Number(destino_lat), lng: Number(destino_lng) } : null,
      titulo: viagem.tecnico_nome || 'Deslocamento',
      subtitulo: juntar([nomeDaOs(os_numero).trim(), cliente_nome]),
    },
  };
}
