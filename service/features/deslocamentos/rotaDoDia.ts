/*
 * Serves a day's route in three steps: the context to start from, a plan that saves nothing, and
 * the applying of an order. Planning and applying both go through prepararPlano, which reads the
 * stops and conditions afresh and derives a version from the stops. Applying needs the version
 * that planning returned, and is refused if the stops have changed since. It then saves one row
 * per stop, which lerDia uses to order the day the next time it is read.
 */
import { createHash } from 'node:crypto';
import type { Armazem } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { dia } from '@service/base/dias';
import { criarAlcance, exigir, pode, tecnicoDe } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { temCoordenada } from '@/core/distancias';
import { horaMin, horaValida } from '@/core/horas';
import { arredondar } from '@/core/numeros';
import { lerCoordenada } from '@/features/deslocamentos/marcadores';
import { assinaturaParadas } from '@/features/deslocamentos/paradas';
import type { OrigemRota, PedidoPlanejamento, PontoRota } from '@/features/deslocamentos/planejar/plano';
import { configDaRota, lerDia, ordensSalvas, origemDaEmpresa, tecnicoDaRota } from './dia';
import { ultimaPosicao } from './equipe';
import { type Condicoes, cronometrar, type Parada, sugerirOrdem } from './planejador';
import { listarViagens, ms, somarViagens, veEquipe } from './viagens';

type Pedido = Partial<PedidoPlanejamento>;

const recusa = (erro: string, frase: string) => new ErroDoServico(422, frase, { erro });
/**
 * Ties the sentence to a field of the request, whereas `recusa` gives a code for the case as a
 * whole.
 */
const queixa = (campo: string, frase: string) => new ErroDoServico(422, frase, { erros: { [campo]: frase } });

/**
 * A null origin, as comes from a company without a base, is stopped here and does not reach the
 * distance calculations.
 */
function lerPonto(campo: string, ponto: Partial<OrigemRota> | null | undefined): PontoRota & Pick<OrigemRota, 'fonte'> {
  if (!temCoordenada(ponto)) throw queixa(campo, 'Localize os endereços antes de calcular.');
  return { lat: ponto.lat, lng: ponto.lng, rotulo: ponto.rotulo, fonte: ponto.fonte };
}

function lerCondicoes(armazem: Armazem, empresa: number, { origem, almoco, termino, rigor }: Pedido): Condicoes {
  const agenda = armazem.lerAjuste<Record<string, string | null>>(empresa, 'agenda_config');
  const inicio = almoco?.inicio ?? agenda?.almoco_inicio?.slice(0, 5) ?? '12:00';
  // The request wins, then the agenda's settings, then 12:00 to 13:00. Settings of 12:00 to 13:30
  // give 90 minutes; an end before the start gives the minimum of 15.
  const duracao_min =
    almoco?.duracao_min ??
    Math.max(15, horaMin(agenda?.almoco_fim ?? '13:00') - horaMin(agenda?.almoco_inicio ?? '12:00'));
  // Written as a negated range so that NaN is refused too. The check applies even when lunch is
  // not to be included.
  if (!horaValida(inicio) || !(duracao_min >= 15 && duracao_min <= 180)) throw queixa('almoco', 'Confira o almoço.');
  // Any type other than 'endereco', or no origin at all, means the company's base.
  const partida = lerPonto('origem', origem?.tipo === 'endereco' ? origem : origemDaEmpresa(armazem, empresa));
  // Stays null for every type but 'endereco'; the return below puts the starting point in its
  // place when the type is 'origem'.
  const final = termino?.tipo === 'endereco' ? lerPonto('termino', termino) : null;
  return {
    origem: partida,
    jornada: agenda?.jornada_inicio ?? '08:00',
    almoco: almoco?.incluir
      ? { inicio, duracao_min, ponto: almoco.local === 'endereco' ? lerPonto('almoco', almoco) : null }
      : null,
    final: termino?.tipo === 'origem' ? partida : final,
    rigor: rigor ?? String(configDaRota(armazem, empresa).rigor_janela ?? 'flexivel'),
  };
}

function prepararPlano(armazem: Armazem, conta: Conta, pedido: Pedido) {
  // tecnicoDaRota runs first, as an argument, so the refusal comes before any stop is read.
  const doDia = lerDia(armazem, conta, pedido.data, tecnicoDaRota(armazem, conta, pedido.tecnico_id));
  // Covers only the stops with coordinates, which are the ones that can be planned; lunch, origin
  // and the other conditions are not part of it.
  const versao = createHash('sha256').update(assinaturaParadas(doDia.paradas, null)).digest('hex');
  return { ...doDia, versao, condicoes: lerCondicoes(armazem, conta.empresa, pedido) };
}

export const rotasDoDia: Rotas = ({ app, armazem }) => {
  app.get('/api/app/rota-dia/contexto', (c) => {
    const conta = c.get('conta');
    const { empresa } = conta;
    const { data, tecnico_id, origem_base, lat, lng } = c.req.query();
    const tecnicoId = tecnicoDaRota(armazem, conta, tecnico_id);
    const { paradas, sem_coordenada, ordem, datas } = lerDia(armazem, conta, data, tecnicoId);

    // The technician's position matters only for today's route and to someone who sees the team.
    // With no technician chosen, the lookup uses id 0.
    const tecnico = data === dia(0) && veEquipe(conta) ? armazem.ler(empresa, 'tecnicos', tecnicoId ?? 0) : undefined;
    const aparelho = lerCoordenada(lat, lng);
    const recente = tecnico && ultimaPosicao(armazem, empresa, tecnico).recente;
    // The position of the device asking comes before the technician's recent one; with neither,
    // the company's base is the origin in the answer.
    const automatica = aparelho
      ? { ...aparelho, rotulo: 'Minha localização atual', fonte: 'gps_aparelho' }
      : recente && {
          lat: recente.lat,
          lng: recente.lng,
          registrado_em: recente.registrado_em,
          fonte: 'posicao_recente',
        };

    const alcance = criarAlcance(armazem, conta);
    // São Paulo is three hours behind UTC all year.
    const meiaNoite = Date.parse(`${data}T00:00:00-03:00`);
    // A travel belongs to the day it started, in a span of 24 hours that includes its first
    // instant and excludes the next midnight. An unreadable date makes meiaNoite NaN, every
    // comparison false and the list empty.
    const viagens = listarViagens(armazem, empresa)
      .filter(({ inicio }) => ms(inicio) >= meiaNoite && ms(inicio) < meiaNoite + 86_400_000)
      .filter((viagem) => (!tecnicoId || viagem.id_tecnico === tecnicoId) && alcance.ve('os_apontamentos', viagem));
    // Query values are text, so `origem_base` is compared with 'true'. It skips the automatic
    // origin in favour of the base.
    return c.json({
      ok: true,
      paradas,
      sem_coordenada,
      ordem_aplicada: ordem,
      datas_agendadas: datas,
      origem: (origem_base !== 'true' && automatica) || origemDaEmpresa(armazem, empresa),
      tecnico_proprio_id: tecnicoDe(armazem, conta)?.id ?? null,
      tecnicos: armazem.listar(empresa, 'tecnicos').flatMap(({ id, nome, ativo }) => (ativo ? { id, nome } : [])),
      realizado: somarViagens(viagens),
    });
  });

  app.post('/api/app/rota-dia/planejar', async (c) => {
    const conta = c.get('conta');
    const pedido = await c.req.json<Pedido>();
    const { paradas, sem_coordenada, dono, versao, condicoes } = prepararPlano(armazem, conta, pedido);
    if (paradas.length === 0) throw recusa('sem_paradas', 'Não há paradas nesse dia.');
    // Happens when the day's stops belong to several technicians, or to none, and no technician
    // was chosen; without an owner an order could not be saved.
    if (!dono) throw recusa('selecione_tecnico', 'Escolha o técnico da rota.');
    const { km_por_litro = 10, preco_combustivel } = configDaRota(armazem, conta.empresa);
    function medir(ordem: readonly Parada[]) {
      const cronograma = cronometrar(ordem, condicoes);
      const litros = arredondar(cronograma.totais.km / Number(km_por_litro));
      // Without the 'valores_ver' right this is false, and spreading false adds no field, so the
      // fuel's cost stays out while kilometres and litres remain. 85 km at 10 km per litre are 8.5
      // litres, which at a price of 6 cost 51.
      const custo = pode(conta, 'valores_ver') && {
        custo_combustivel: arredondar(litros * Number(preco_combustivel ?? 0)),
      };
      return { ...cronograma, totais: { ...cronograma.totais, litros, ...custo } };
    }
    // sugerirOrdem returns the same array when it finds nothing better, so `===` is enough below
    // to report that the order is unchanged.
    const sugerida = pedido.otimizar ? sugerirOrdem(paradas, pedido.fixas ?? [], condicoes) : undefined;
    return c.json({
      ok: true,
      data: pedido.data,
      paradas,
      sem_coordenada,
      versao_paradas: versao,
      atual: medir(paradas),
      ...(sugerida && { sugerida: medir(sugerida), comparacao: { mesma_ordem: sugerida === paradas } }),
      origem: condicoes.origem,
      almoco: condicoes.almoco,
      termino_ponto: condicoes.final,
      rigor: { efetivo: condicoes.rigor },
    });
  });

  app.post('/api/app/rota-dia/planejar/aplicar', async (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'os_gerenciar'));
    const pedido = await c.req.json<
      Pedido & { versao_paradas?: string; ordem?: string[]; confirmar_atrasos?: string[] }
    >();
    const { paradas, dono, versao, condicoes } = prepararPlano(armazem, conta, pedido);
    // The version is computed again from the current stops, so an order chosen on outdated ones is
    // refused before it is even looked at.
    if (pedido.versao_paradas !== versao)
      throw new ErroDoServico(409, 'Os atendimentos mudaram.', { erro: 'paradas_mudaram' });
    // Repeated keys go with the Set and unknown ones with `?? []`, so equal lengths prove that
    // each stop is there exactly once. For three stops, [a, b, b] leaves two and is refused; a
    // missing order leaves none.
    const ordem = [...new Set(pedido.ordem)].flatMap((chave) => paradas.find((parada) => parada.chave === chave) ?? []);
    if (!dono || ordem.length !== paradas.length) throw queixa('ordem', 'A sequência precisa ter cada parada uma vez.');
    // Times and feasibility are worked out here again and not taken from the client. The
    // conditions come from this request, so it has to carry the same origin, lunch and end as the
    // plan, or the saved times will differ from those shown.
    const { itens, viavel, requer_confirmacao } = cronometrar(ordem, condicoes);
    if (!viavel) throw recusa('inviavel', 'A sequência não respeita os horários.');
    if (requer_confirmacao.some((chave) => !pedido.confirmar_atrasos?.includes(chave)))
      throw recusa('atrasos_nao_confirmados', 'Há atrasos sem confirmação.');

    // Keeps the rows that differ in day or in technician; only those matching both are replaced.
    const outras = ordensSalvas(armazem, conta.empresa).filter(
      ({ data, tecnico_id }) => data !== pedido.data || tecnico_id !== dono,
    );
    // Lunch and the return are taken out before numbering, so that `ordem` runs from 1 without
    // gaps.
    const novas = itens
      .filter(({ tipo }) => tipo === 'parada')
      .map(({ chave, chegada, inicio }, i) => ({
        id: armazem.proximo('rota_ordem_dia'),
        data: pedido.data,
        tecnico_id: dono,
        chave,
        ordem: i + 1,
        previsao_chegada: chegada,
        previsao_inicio: inicio,
        aplicado_por: conta.id,
        atualizado_em: armazem.agora(),
      }));
    // The single write comes after all the checks, so a refused request leaves the saved order as
    // it was.
    armazem.anotar(conta.empresa, 'rota_ordem_dia', [...outras, ...novas]);
    return c.json({ ok: true });
  });
};
