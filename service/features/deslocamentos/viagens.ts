import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { exigir, lerDoUsuario, pode, tecnicoDe } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { listaDe } from '@service/sync/envio';
import type { Regra } from '@service/sync/regra';
import { paraMs } from '@/core/datas';
import { type Coordenada, metrosEntre, temCoordenada } from '@/core/distancias';
import { arredondar } from '@/core/numeros';

export type PontoGravado = Coordenada & { registrado_em: string; precisao_m?: unknown };

const EXPIROU = 'expirado_automaticamente';

export const ms = (momento: unknown) => paraMs(typeof momento === 'string' ? momento : null) ?? Number.NaN;

/** Whether the user follows the others' travels and routes. */
export const veEquipe = (conta: Conta) => pode(conta, 'equipe_gerenciar') || pode(conta, 'os_gerenciar');

export const trajetoDe = (armazem: Armazem, empresa: number, id: unknown) =>
  armazem.lembrar<PontoGravado[]>(empresa, `trajeto:${id}`) ?? [];

function distanciaDe(armazem: Armazem, empresa: number, viagem: Record<string, unknown>) {
  const pontos = [
    { lat: viagem.lat_inicio, lng: viagem.lng_inicio },
    ...trajetoDe(armazem, empresa, viagem.id),
    { lat: viagem.lat_fim, lng: viagem.lng_fim },
  ].filter((ponto) => temCoordenada(ponto));
  return pontos.reduce((soma, { lat, lng }, i) => {
    const antes = pontos[i - 1];
    return antes ? soma + metrosEntre(antes.lat, antes.lng, lat, lng) : 0;
  }, 0);
}

/** Adds points to a travel's path. One that came before counts once. */
export function guardarPontos(armazem: Armazem, empresa: number, viagem: Registro, novos: readonly PontoGravado[]) {
  const todos = [...trajetoDe(armazem, empresa, viagem.id), ...novos];
  const unicos = new Map(todos.map((ponto) => [`${ponto.registrado_em} ${ponto.lat} ${ponto.lng}`, ponto]));
  const trajeto = [...unicos.values()].sort((a, b) => ms(a.registrado_em) - ms(b.registrado_em));
  armazem.anotar(empresa, `trajeto:${viagem.id}`, trajeto);
  armazem.gravar(empresa, 'os_apontamentos', { ...viagem, distancia_m: distanciaDe(armazem, empresa, viagem) });
}

/** A visit is "a caminho" for as long as its travel is open. */
function acompanharVisita(armazem: Armazem, empresa: number, { visita_id, fim }: Registro) {
  const visita = armazem.ler(empresa, 'agenda_visitas', Number(visita_id));
  if (!visita || !['agendado', 'confirmado', 'a_caminho'].includes(String(visita.status))) return;
  const parada = visita.confirmado_cliente_em ? 'confirmado' : 'agendado';
  const status = fim ? parada : 'a_caminho';
  if (status !== visita.status) armazem.gravar(empresa, 'agenda_visitas', { ...visita, status });
}

/** A travel past its expiry ends there, as soon as anybody asks for it. */
function expirar(armazem: Armazem, empresa: number, viagem: Registro) {
  if (viagem.fim || !(ms(viagem.expira_em) <= Date.now())) return viagem;
  const fim = { fim: viagem.expira_em, expirado_em: armazem.agora(), fim_motivo: EXPIROU };
  const expirada = armazem.gravar(empresa, 'os_apontamentos', { ...viagem, ...fim });
  acompanharVisita(armazem, empresa, expirada);
  return expirada;
}

/** Nobody drives longer than six hours: whoever forgot to end a travel is not followed any more. */
export const vencimentoDe = (inicio: number) => inicio + 6 * 3_600_000;

export const listarViagens = (armazem: Armazem, empresa: number) =>
  armazem
    .listar(empresa, 'os_apontamentos')
    .filter(({ tipo }) => tipo === 'deslocamento')
    .map((viagem) => expirar(armazem, empresa, viagem));

/** What was really driven. A travel that expired has a distance, but its time says nothing. */
export function somarViagens(viagens: readonly Registro[]) {
  const expiradas = viagens.filter(({ fim_motivo }) => fim_motivo === EXPIROU);
  const somar = (quais: readonly Registro[], de: (viagem: Registro) => number) =>
    quais.reduce((soma, viagem) => soma + Math.max(0, de(viagem) || 0), 0);
  const encerradas = viagens.filter((viagem) => viagem.fim && !expiradas.includes(viagem));
  return {
    trechos: viagens.length,
    km: arredondar(somar(viagens, ({ distancia_m }) => Number(distancia_m)) / 1000, 1),
    minutos: somar(encerradas, ({ inicio, fim }) => Math.round((ms(fim) - ms(inicio)) / 60_000)),
    expirados: expiradas.length,
    tem_dados: viagens.length > 0,
  };
}

export const os_apontamentos: Regra = {
  completar({ armazem, empresa, conta }, novo, { dados, antes }) {
    const autoria = antes ? {} : { id_usuario: conta.id, id_tecnico: tecnicoDe(armazem, conta)?.id ?? null };
    if (novo.tipo !== 'deslocamento') return autoria;
    return {
      ...autoria,
      origem: novo.origem ?? 'app',
      expira_em: antes?.expira_em ?? new Date(vencimentoDe(ms(novo.inicio) || Date.now())).toISOString(),
      distancia_m: distanciaDe(armazem, empresa, novo),
      // An arrival in time counts, also when the phone had no signal until after the expiry.
      ...(ms(dados.fim) < ms(antes?.expira_em) && { fim_motivo: null, expirado_em: null }),
    };
  },
  depois({ armazem, empresa }, registro) {
    if (registro.tipo === 'deslocamento') acompanharVisita(armazem, empresa, registro);
    return undefined;
  },
};

export const rotasDeViagens: Rotas = ({ app, armazem }) => {
  const ler = (conta: Conta, id: string) =>
    expirar(armazem, conta.empresa, lerDoUsuario(armazem, conta, 'os_apontamentos', id));

  app.post('/api/app/deslocamento/:id/pontos', async (c) => {
    const conta = c.get('conta');
    const pontos = listaDe((await c.req.json()).pontos);
    const viagem = ler(conta, c.req.param('id'));
    exigir(viagem.id_usuario === conta.id);
    if (!pontos || pontos.length > 200) throw new ErroDoServico(422, 'Envie uma lista de até 200 pontos.');
    const validos = pontos
      .filter((ponto) => temCoordenada(ponto))
      .filter(({ registrado_em }) => ms(registrado_em) <= ms(viagem.expira_em))
      .map(({ lat, lng, precisao_m, registrado_em }) => ({
        lat,
        lng,
        precisao_m,
        registrado_em: String(registrado_em),
      }));
    guardarPontos(armazem, conta.empresa, viagem, validos);
    if (viagem.fim_motivo === EXPIROU)
      throw new ErroDoServico(409, 'Este deslocamento expirou.', {
        erro: 'deslocamento_expirado',
        expira_em: viagem.expira_em,
      });
    return c.json({ ok: true });
  });

  app.get('/api/app/deslocamento/:id/estado', (c) => {
    const { inicio, fim = null, expira_em, fim_motivo = null, distancia_m } = ler(c.get('conta'), c.req.param('id'));
    const horas = arredondar(((ms(fim) || Date.now()) - ms(inicio)) / 3_600_000);
    const situacao = { ativo: !fim, expirado: fim_motivo === EXPIROU };
    return c.json({ ok: true, ...situacao, inicio, fim, expira_em, fim_motivo, horas, distancia_m });
  });

  app.get('/api/app/deslocamento/:id/trajeto', (c) => {
    const conta = c.get('conta');
    const { id, id_usuario } = ler(conta, c.req.param('id'));
    return c.json({
      ok: true,
      pontos: id_usuario === conta.id || veEquipe(conta) ? trajetoDe(armazem, conta.empresa, id) : [],
    });
  });
};
