/*
 * Reports which travels are under way, what each active technician is doing and where they were
 * last seen, and records the work shifts that supply part of those positions. A shift is one
 * stored record per user, replaced as a whole on start, on each position and on end. ultimaPosicao
 * weighs that record against the track of the technician's latest travel, and the day's route uses
 * it as well to propose a starting point. A shift must be started before positions are accepted
 * for it.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { dia } from '@service/base/dias';
import { exigir } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { minutosEntre, rumoEntre, temCoordenada } from '@/core/distancias';
import { lerCoordenada, noMapa } from '@/features/deslocamentos/marcadores';
import { listarViagens, ms, type PontoGravado, trajetoDe, veEquipe } from './viagens';

// Where the team is: only what phones have sent, on a travel or during a work shift.

const RECENTE_MIN = 30;

type Atividade = { ativa: boolean; posicao?: PontoGravado };

/**
 * A user who has never started a shift has no record and counts as inactive, without a position.
 */
const atividadeDe = (armazem: Armazem, empresa: number, usuario: unknown) =>
  armazem.lembrar<Atividade>(empresa, `atividade:${usuario}`) ?? { ativa: false };

/** The technician's last position, which is worth showing only while it is recent. */
export function ultimaPosicao(armazem: Armazem, empresa: number, tecnico: Registro) {
  // The last travel in the list is taken whether it is still open or already ended, since its
  // final point may still be the newest one known.
  const viagem = listarViagens(armazem, empresa).findLast(({ id_tecnico }) => id_tecnico === tecnico.id);
  // At most two candidates remain, and the one recorded later wins. With neither, posicao is
  // undefined and so are both results.
  const [posicao] = [
    trajetoDe(armazem, empresa, viagem?.id).at(-1),
    atividadeDe(armazem, empresa, tecnico.usuario_id).posicao,
  ]
    .filter((ponto) => ponto !== undefined)
    .sort((a, b) => ms(b.registrado_em) - ms(a.registrado_em));
  // A phone whose clock runs ahead would give a negative age, so it is held at 0. Whole minutes
  // count: 30 min 59 s floors to 30 and is still recent, 31 min is not.
  const idade_min = posicao && Math.max(0, Math.floor((Date.now() - ms(posicao.registrado_em)) / 60_000));
  // The age is returned even for an old position, so that callers can tell an outdated position
  // from none at all.
  return { idade_min, recente: idade_min !== undefined && idade_min <= RECENTE_MIN ? posicao : undefined };
}

function emViagem(armazem: Armazem, empresa: number) {
  // A travel counts as under way for as long as it has no end.
  const abertas = listarViagens(armazem, empresa).filter(({ fim }) => !fim);
  return abertas.map(({ id, os_id, id_tecnico, id_usuario, tecnico_nome, inicio }) => {
    const os: Partial<Registro> = armazem.ler(empresa, 'os', Number(os_id)) ?? {};
    // The track is read as oldest first, so reversing it brings the two newest points to the
    // front. The heading runs from the older of them to the newer and is null while there is only
    // one.
    const [ultima, penultima] = trajetoDe(armazem, empresa, id).reverse();
    const destino = lerCoordenada(os.latitude, os.longitude);
    // Written by the eta route in navegacao.ts, under the travel's id. It takes precedence over
    // the estimate made here.
    const informada = armazem.lembrar<string>(empresa, `eta:${id}`);
    // The fallback needs both a last point and an order with coordinates: 12 minutes of estimated
    // travel become now plus 12 × 60,000 ms. With no estimate, or one of 0 minutes, the arrival is
    // null, though eta_aproximada is still true.
    const minutos = ultima && destino && minutosEntre(ultima.lat, ultima.lng, destino.lat, destino.lng);
    return {
      id_apontamento: id,
      id_os: os_id,
      id_tecnico,
      id_usuario,
      tecnico_nome,
      inicio,
      os_numero: os.numero,
      os_titulo: os.titulo,
      cliente_nome: os.cliente_nome,
      exec_logradouro: os.endereco,
      exec_numero: os.exec_numero,
      exec_bairro: os.bairro,
      exec_cidade: os.cidade,
      ultima_em: ultima?.registrado_em,
      ultima_lat: ultima?.lat,
      ultima_lng: ultima?.lng,
      precisao_m: ultima?.precisao_m,
      destino_lat: destino?.lat,
      destino_lng: destino?.lng,
      rumo: ultima && penultima ? rumoEntre(noMapa(penultima), noMapa(ultima)) : null,
      eta_chegada: informada ?? (minutos ? new Date(Date.now() + minutos * 60_000).toISOString() : null),
      eta_aproximada: !informada,
    };
  });
}

/**
 * The order of the checks is the priority: an open travel outranks a visit being carried out, and
 * that outranks a running shift. A technician with all three is shown as travelling.
 */
function situacaoDe(armazem: Armazem, empresa: number, tecnico: Registro, viagens: ReturnType<typeof emViagem>) {
  const viagem = viagens.find(({ id_tecnico }) => id_tecnico === tecnico.id);
  if (viagem) return { estado: 'em_deslocamento', estado_txt: 'Em deslocamento', os_id: viagem.id_os };
  const visita = armazem
    .buscar(empresa, 'agenda_visitas', dia(0))
    .find(({ tecnico_id, status }) => tecnico_id === tecnico.id && status === 'em_execucao');
  if (visita)
    return {
      estado: 'em_atendimento',
      estado_txt: 'Em atendimento',
      os_id: visita.origem_tipo === 'os' ? visita.origem_id : null,
    };
  return atividadeDe(armazem, empresa, tecnico.usuario_id).ativa
    ? { estado: 'disponivel', estado_txt: 'Disponível', os_id: null }
    : { estado: 'sem_atividade', estado_txt: 'Sem atividade', os_id: null };
}

export const rotasDaEquipe: Rotas = ({ app, armazem }) => {
  app.get('/api/app/deslocamentos/ativos', (c) => {
    const conta = c.get('conta');
    // Those who do not see the team get their own travels here and not a refusal, unlike in the
    // next route.
    const itens = emViagem(armazem, conta.empresa).filter(
      ({ id_usuario }) => veEquipe(conta) || id_usuario === conta.id,
    );
    return c.json({ ok: true, itens });
  });

  app.get('/api/app/deslocamentos/equipe', (c) => {
    const { empresa } = c.get('conta');
    exigir(veEquipe(c.get('conta')));
    // Worked out once and shared by all technicians below, since it reads every open travel with
    // its order and track.
    const ativos = emViagem(armazem, empresa);
    const equipe = armazem
      .listar(empresa, 'tecnicos')
      .filter(({ ativo }) => ativo)
      .map((tecnico) => {
        const situacao = situacaoDe(armazem, empresa, tecnico, ativos);
        // Where the situation names no order, Number(null) makes this a lookup of id 0, so the
        // order's fields are read with `?.`.
        const os = armazem.ler(empresa, 'os', Number(situacao.os_id));
        // Coordinates go out only while recent. `desatualizada` marks a position that exists but
        // is older than the limit, so a technician never located has it false, with no age.
        const { recente, idade_min } = ultimaPosicao(armazem, empresa, tecnico);
        return {
          id_tecnico: tecnico.id,
          nome: tecnico.nome,
          ...situacao,
          os_numero: os?.numero,
          cliente_nome: os?.cliente_nome,
          lat: recente?.lat ?? null,
          lng: recente?.lng ?? null,
          idade_min,
          desatualizada: idade_min !== undefined && !recente,
        };
      });
    return c.json({ ok: true, ativos, equipe });
  });

  // Replaces the whole record, so nothing carries over: ending a shift passes no position and
  // thereby drops the last one.
  function anotar({ empresa, id }: Conta, ativa: boolean, onde: Record<string, unknown> = {}) {
    // The time sent by the phone is kept when it can be read; otherwise the service's own time
    // stands in.
    const registrado_em = ms(onde.registrado_em) ? String(onde.registrado_em) : armazem.agora();
    // Unusable coordinates raise no error: the shift's state is still saved, but without a
    // position.
    const posicao = temCoordenada(onde) ? { lat: onde.lat, lng: onde.lng, registrado_em } : undefined;
    armazem.anotar(empresa, `atividade:${id}`, { ativa, posicao } satisfies Atividade);
    return { ok: true, ativa };
  }
  const ativa = ({ empresa, id }: Conta) => atividadeDe(armazem, empresa, id).ativa;

  app.get('/api/app/atividade/estado', (c) => c.json({ ok: true, ativa: ativa(c.get('conta')) }));
  app.post('/api/app/atividade/iniciar', async (c) => c.json(anotar(c.get('conta'), true, await c.req.json())));
  app.post('/api/app/atividade/encerrar', (c) => c.json(anotar(c.get('conta'), false)));
  app.post('/api/app/atividade/posicao', async (c) => {
    const onde = await c.req.json();
    // anotar below writes the shift as active, so without this check a position arriving after the
    // end would start the shift again.
    if (!ativa(c.get('conta')))
      throw new ErroDoServico(409, 'Não há atividade em andamento.', { erro: 'sem_atividade_ativa' });
    return c.json(anotar(c.get('conta'), true, onde));
  });
};
