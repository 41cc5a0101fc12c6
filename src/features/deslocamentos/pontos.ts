import { paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { epocaAtual, pararSeSessaoMudou } from '@/core/session/sessao';
import { encerrarPeloServico } from './registros';
import { type Posicao, pontosEnviaveis } from './regras';

// The positions of a travel wait on the phone until the service has them.

const POR_ENVIO = 200;

export type Medicao = Posicao & { precisao?: number | null; velocidade?: number | null };

export const metrosInteiros = (precisao: number | null | undefined) =>
  typeof precisao === 'number' ? Math.round(precisao) : null;

export const inserirPonto = (bd: Banco, apontamento: number, ponto: Medicao, provedor: 'gps' | 'mock' | 'background') =>
  bd.runAsync(
    `INSERT INTO os_deslocamento_pontos (apontamento_id, lat, lng, precisao_m, velocidade, provedor, registrado_em)
     VALUES (?, ?, ?, ?, ?, ?, ?)`,
    [
      apontamento,
      ponto.lat,
      ponto.lng,
      metrosInteiros(ponto.precisao),
      ponto.velocidade ?? null,
      provedor,
      new Date(ponto.t).toISOString(),
    ],
  );

type Ponto = { id: number; lat: number; lng: number; registrado_em: string };

export async function ultimoPonto(bd: Banco, apontamento: number): Promise<Posicao | null> {
  const ponto = await bd.getFirstAsync<Ponto>(
    'SELECT * FROM os_deslocamento_pontos WHERE apontamento_id = ? ORDER BY registrado_em DESC LIMIT 1',
    [apontamento],
  );
  return ponto && { lat: ponto.lat, lng: ponto.lng, t: paraMs(ponto.registrado_em) ?? 0 };
}

type Resposta = { ok?: boolean; erro?: string; expira_em?: string | null };

/** A refusal concerns this travel alone, and is an answer. Whatever else fails would fail for the next one too. */
async function postar(serverId: number, pontos: readonly object[]): Promise<Resposta | undefined> {
  try {
    return (await api.post<Resposta>(`/deslocamento/${serverId}/pontos`, { pontos }, { leOk: true })).data;
  } catch (erro) {
    const { status = 0, corpo } = lerRecusa<Resposta>(erro);
    if (status < 400 || status >= 500 || status === 401) throw erro;
    return { ...corpo, ok: false };
  }
}

const DESTES = 'WHERE id IN (SELECT value FROM json_each(?))';
const idsDe = (pontos: readonly { id: number }[]) => [JSON.stringify(pontos.map(({ id }) => id))];

/** Offers the oldest points of each travel that the service knows. Tells how many it took, and which travels expired. */
export async function enviarPontos(bd: Banco) {
  const epoca = epocaAtual();
  const resultado = { aceitos: 0, expirados: [] as number[] };
  try {
    const viagens = await bd.getAllAsync<{ id: number; server_id: number; expira_em: string | null }>(
      `SELECT id, server_id, expira_em FROM os_apontamentos WHERE server_id IS NOT NULL
         AND id IN (SELECT apontamento_id FROM os_deslocamento_pontos WHERE enviado = 0) ORDER BY id`,
    );
    for (const viagem of viagens) {
      const linhas = await bd.getAllAsync<Ponto>(
        `SELECT id, lat, lng, precisao_m, velocidade, provedor, registrado_em FROM os_deslocamento_pontos
         WHERE apontamento_id = ? AND enviado = 0 ORDER BY registrado_em, id LIMIT ${POR_ENVIO}`,
        [viagem.id],
      );
      const lidos = linhas.map(({ id, ...ponto }) => ({ id, ponto, ms: paraMs(ponto.registrado_em) }));
      const validos = pontosEnviaveis(lidos, paraMs(viagem.expira_em));
      const vencidos = lidos.filter((lido) => !validos.includes(lido));
      if (vencidos.length > 0) await bd.runAsync(`DELETE FROM os_deslocamento_pontos ${DESTES}`, idsDe(vencidos));
      if (validos.length === 0) continue;

      pararSeSessaoMudou(epoca);
      const resposta = await postar(
        viagem.server_id,
        validos.map(({ ponto }) => ponto),
      );
      pararSeSessaoMudou(epoca);
      if (resposta?.erro === 'deslocamento_expirado') {
        await encerrarPeloServico(bd, viagem.id, resposta.expira_em ?? null, 'expirado_automaticamente');
        resultado.expirados.push(viagem.id);
      } else if (resposta?.ok) {
        await bd.runAsync(`UPDATE os_deslocamento_pontos SET enviado = 1 ${DESTES}`, idsDe(validos));
        resultado.aceitos += validos.length;
      }
    }
  } catch {
    // The points wait for the next run.
  }
  return resultado;
}

export async function limparPontosAntigos(bd: Banco, dias = 7) {
  const limite = new Date(Date.now() - dias * 86_400_000).toISOString();
  await bd
    .runAsync('DELETE FROM os_deslocamento_pontos WHERE enviado = 1 AND registrado_em < ?', [limite])
    .catch(() => undefined); // they only take room
}
