import { createStore } from 'zustand';
import { comLimite } from '@/core/comLimite';
import type { Coordenada } from '@/core/distancias';
import { criarEpoca } from '@/core/epoca';
import { umaVez } from '@/core/umaVez';
import { tentarAbrirLink } from '@/platform/abrirLink';
import type { Guia, Restante } from '@/platform/guia/tipos';
import { ligarLocalizacao, permitirLocalizacao, posicaoAtual } from '@/platform/localizacao';
import type { Perguntar } from '@/ui/folhas/controleDialogo';
import { fmt } from '@/ui/textos/formatos';
import { deixarChegadaAoGuia, fecharDeslocamentoLocal, iniciarDeslocamentoDaOs } from '../deslocamento';
import { imagemDoPino, PinoServico } from '../marcadores';
import type { ParadaRota } from '../paradas';
import { atrasoNaChegada } from './atraso';
import {
  agendamentoOutroDia,
  atrasoAConfirmar,
  chaveDaConta,
  memoriaNavegacao,
  pausarSessaoNavegacao,
  posicaoInicial,
  prepararSessaoNavegacao,
  retomavel,
} from './memoria';
import { aindaVai, chegou, type Escolha, marcarACaminho, pularPara, tituloDaParada } from './perguntas';
import { buscarMensagem, informarPrevisao, OUTRO_DIA, registrarDestino } from './servico';
import { criarVeiculo } from './veiculo';

// The guidance from stop to stop: preparing, guiding, arrived, arrival recorded; or failed, and tried again.

export const A_CAMINHO = 'A caminho — registrado na OS';

export type Destino = ParadaRota & Coordenada;

export type Viagem = {
  /** At least one, with the service's ids. */
  paradas: readonly Destino[];
  /** Trips may be recorded on their orders. */
  vincularOs?: boolean;
  tecnicoNome?: string | null;
};

const ESPERA_DA_SESSAO_MS = 25_000;
const ESPERA_DO_GPS_MS = 20_000;
const PREVISAO_A_CADA_MS = 120_000;

const SESSAO_RECUSADA: Readonly<Record<string, string>> = {
  notAuthorized: 'A chave não está autorizada para o Navigation SDK neste aplicativo.',
  networkError: 'Sem conexão com o serviço de navegação.',
};

const APOS_CONFIRMAR = {
  chegada: 'Chegada registrada. Abra a OS para iniciar o serviço.',
  sem_chegada: 'Deslocamento encerrado. A visita foi cancelada ou encerrada; nenhuma chegada registrada.',
  falha: 'Não foi possível registrar a chegada. Toque em "Cheguei" de novo.',
};

const NO_INICIO = { falhou: false, chegou: false, registrada: false, guiando: false, atraso: 0, restante: null };

type Estado = Record<'falhou' | 'chegou' | 'registrada' | 'guiando' | 'mapaPronto' | 'veiculoDesenhado', boolean> & {
  posicao: number;
  status: string;
  /** Minutes by which the arrival is expected to be late. */
  atraso: number;
  restante: Restante | null;
  /** By position: the travels marked "a caminho", and where the notice of a delay was asked for. */
  vinculos: Readonly<Record<number, { apontamentoLocalId: number; osLocalId: number }>>;
  avisados: readonly number[];
};

/** Ends a start that a newer one, or the closing, has overtaken. */
class Superada extends Error {}

type Espera = <T>(trabalho: Promise<T>) => Promise<T>;

export function criarPercurso(
  { paradas, vincularOs = false, tecnicoNome = null }: Viagem,
  { escolher, avisar }: { escolher: Perguntar<Escolha>; avisar: Perguntar },
) {
  const estado = createStore<Estado>(() => ({
    ...NO_INICIO,
    posicao: posicaoInicial(paradas),
    status: 'Preparando navegação…',
    mapaPronto: false,
    veiculoDesenhado: false,
    vinculos: {},
    avisados: [],
  }));
  const { getState: ler, setState: mudar } = estado;
  const parada = () => paradas[ler().posicao] as Destino;
  const vinculo = () => ler().vinculos[ler().posicao];

  const epoca = criarEpoca();
  let guia: Guia | undefined;
  let aberto = true;
  /** What a second try does not repeat. */
  const feito = { termos: false, sessao: false, rotaDe: -1, perguntadas: new Set<number>() };
  let ultimaPrevisao = 0;
  let partindo = false;
  const devolverChegada = deixarChegadaAoGuia((id) => partindo || vinculo()?.apontamentoLocalId === id);
  const veiculo = criarVeiculo(
    async (marca) => guia?.marcar(marca) ?? false,
    (veiculoDesenhado) => mudar({ veiculoDesenhado }),
  );
  const pararGuia = () => guia?.pararGuia().catch(() => undefined); // one that does not run is stopped

  async function conferirHorario(esperar: Espera) {
    if (agendamentoOutroDia(parada())) throw new Error(OUTRO_DIA);
    const atraso = atrasoAConfirmar(parada());
    if (atraso === 0) return;
    if (!(await esperar(escolher(aindaVai(parada(), atraso)))))
      throw new Error('Revise o agendamento antes de iniciar a viagem.');
    memoriaNavegacao.aceitarAtraso(chaveDaConta(parada()));
  }

  async function abrirSessao(kit: Guia, esperar: Espera) {
    if (!(await esperar(permitirLocalizacao()))) throw new Error('Permita a localização para iniciar a navegação.');
    if (!(await esperar(ligarLocalizacao()))) throw new Error('Ative a localização do aparelho.');
    mudar({ status: 'Conferindo autorização de navegação…' });
    feito.termos ||= await esperar(kit.aceitarTermos());
    if (!feito.termos) throw new Error('Os termos de navegação precisam ser aceitos para usar o mapa interno.');
    kit.ouvir({ posicao: veiculo.mover });
    mudar({ status: 'Conectando ao serviço de navegação…' });
    const inicio = kit.iniciar().finally(() => aberto || kit.liberar());
    const resposta = await esperar(comLimite(inicio, ESPERA_DA_SESSAO_MS));
    if (resposta === undefined)
      throw new Error('O serviço de navegação não respondeu. Confira a internet do aparelho e tente novamente.');
    if (resposta !== 'ok')
      throw new Error(SESSAO_RECUSADA[resposta] ?? `Não foi possível iniciar a navegação (${resposta}).`);
    feito.sessao = true;
    kit.ligarPosicao();
  }

  async function aguardarGps(esperar: Espera) {
    mudar({ status: 'Aguardando sinal do GPS…' });
    for (let ms = 0; !veiculo.temPosicao(); ms += 200) {
      if (ms >= ESPERA_DO_GPS_MS) throw new Error('GPS ainda indisponível. Vá para uma área aberta e tente novamente.');
      await esperar(new Promise((passou) => setTimeout(passou, 200)));
    }
  }

  async function oferecerACaminho(esperar: Espera) {
    const { posicao } = ler();
    const { os_id, visita_id } = parada();
    if (!vincularOs || !os_id || feito.perguntadas.has(posicao)) return;
    feito.perguntadas.add(posicao);
    if ((await esperar(escolher(marcarACaminho(parada())))) !== 'sim') return;
    partindo = true;
    const partida = iniciarDeslocamentoDaOs(os_id, tecnicoNome, visita_id ?? null);
    const inicio = await esperar(
      partida.finally(() => {
        partindo = false;
      }),
    );
    if (inicio.ok) mudar({ vinculos: { ...ler().vinculos, [posicao]: inicio } });
    else if (inicio.motivo === 'outra_os')
      void avisar({
        titulo: 'Deslocamento em andamento',
        mensagem: `Você ainda está a caminho da OS ${inicio.numero ?? ''}. Confirme a chegada lá; esta navegação segue sem registrar.`,
      });
  }

  async function tracarRota(kit: Guia, esperar: Espera) {
    const destino = parada();
    const numero = ler().posicao + 1;
    const lugar = { lat: destino.lat, lng: destino.lng, titulo: tituloDaParada(destino) };
    mudar({ status: 'Calculando percurso…' });
    const trechos = retomavel(destino) && (await esperar(kit.trechos().catch(() => memoriaNavegacao.invalidar())));
    const guardada = Boolean(trechos && trechos.length > 0);
    const retomada = await esperar(registrarDestino(destino, guardada));
    if (guardada && !retomada) memoriaNavegacao.invalidar();

    const pino = {
      ...lugar,
      id: 'servico_destino',
      imagem: imagemDoPino(numero),
      desenho: PinoServico({ numero, tamanho: 42 }),
    };
    const comPino = await esperar(
      kit.marcar(pino).catch((erro) => console.warn('Marcador do atendimento indisponível:', erro)),
    );
    const resposta = retomada ? 'OK' : await esperar(kit.definirDestino(lugar, !comPino));
    if (resposta !== 'OK') throw new Error(`Não foi possível calcular o percurso (${resposta}).`);
    memoriaNavegacao.guardar(chaveDaConta(destino));
    feito.rotaDe = numero - 1;
  }

  function aoMudarRestante(restante: Restante) {
    if (ler().chegou) return;
    const agora = Date.now();
    const { os_id } = parada();
    if (vinculo() && os_id && agora - ultimaPrevisao > PREVISAO_A_CADA_MS) {
      ultimaPrevisao = agora;
      informarPrevisao(os_id, restante.segundos);
    }
    mudar({ restante, atraso: atrasoNaChegada(parada(), agora + restante.segundos * 1000) ?? 0 });
  }

  function aoChegar() {
    if (ler().chegou) return;
    memoriaNavegacao.invalidar();
    const status = vinculo() ? 'Você chegou. Confirme a chegada para registrar na OS.' : 'Você chegou ao destino.';
    mudar({ chegou: true, status });
    void pararGuia();
    void confirmarChegada();
  }

  async function iniciarParada() {
    const marca = epoca.avancar();
    const esperar: Espera = async (trabalho) => {
      const resultado = await trabalho;
      if (!epoca.valida(marca)) throw new Superada();
      return resultado;
    };
    const kit = guia;
    try {
      if (!kit) throw new Error();
      // What the kit still tells of the stop before is not about this one.
      kit.ouvir({ posicao: veiculo.mover });
      mudar({ ...NO_INICIO, status: 'Preparando navegação…' });
      await conferirHorario(esperar);
      await esperar(prepararSessaoNavegacao(kit));
      mudar({ status: 'Obtendo localização do aparelho…' });
      if (!feito.sessao) await abrirSessao(kit, esperar);
      await aguardarGps(esperar);
      await oferecerACaminho(esperar);
      if (feito.rotaDe !== ler().posicao) await tracarRota(kit, esperar);
      kit.ouvir({ posicao: veiculo.mover, chegada: aoChegar, restante: aoMudarRestante });
      await esperar(kit.guiar().then(() => (epoca.valida(marca) ? undefined : pararGuia())));
      const status = vinculo() ? A_CAMINHO : 'Navegação pelo GPS deste aparelho';
      if (!ler().chegou) mudar({ guiando: true, status });
    } catch (erro) {
      if (!epoca.valida(marca)) return;
      const status = (erro instanceof Error && erro.message) || 'Falha na navegação. Use a alternativa Google Maps.';
      mudar({ falhou: true, status });
    }
  }

  const confirmarChegada = umaVez(async () => {
    const viagem = vinculo();
    const marca = epoca.iniciar();
    if (!viagem || (await escolher(chegou(parada()))) !== 'sim') return;
    const aqui = await posicaoAtual();
    const fim = await fecharDeslocamentoLocal(viagem.apontamentoLocalId, 'geofence_confirmada', aqui.ok ? aqui : null);
    if (epoca.valida(marca)) mudar({ registrada: fim !== 'falha', status: APOS_CONFIRMAR[fim] });
  });

  function proxima() {
    if (ler().posicao + 1 >= paradas.length) return;
    mudar({ posicao: ler().posicao + 1 });
    if (ler().mapaPronto) void iniciarParada();
  }

  async function pular() {
    const seguinte = paradas[ler().posicao + 1];
    if (!seguinte || !(await escolher(pularPara(seguinte, Boolean(vinculo()))))) return;
    await pararGuia();
    if (aberto) proxima();
  }

  async function avisarCliente(tipo: 'a_caminho' | 'atraso') {
    const [{ posicao }, { os_id }] = [ler(), parada()];
    if (!os_id) return;
    const restante = await guia?.restante().catch(() => undefined); // then the message names no time
    const eta = restante && fmt.hora(Date.now() + restante.segundos * 1000);
    if (tipo === 'atraso') mudar({ avisados: [...ler().avisados, posicao] });
    const mensagem = await buscarMensagem(os_id, tipo, eta).catch(() => null);
    if (!mensagem)
      return void avisar({
        titulo: 'Sem conexão',
        mensagem: 'A mensagem é montada no servidor. Tente de novo quando houver conexão.',
      });
    const { whatsapp, texto } = mensagem;
    const aberta =
      whatsapp &&
      (await tentarAbrirLink(whatsapp).then(
        () => true,
        () => false,
      ));
    if (!aberta)
      void avisar({
        titulo: whatsapp ? 'Não foi possível abrir a mensagem' : 'Cliente sem telefone',
        mensagem: texto ? `Envie por outro canal:\n\n${texto}` : 'Não foi possível montar a mensagem.',
      });
  }

  function tentarDeNovo() {
    mudar({ mapaPronto: true });
    void iniciarParada();
  }

  return {
    estado,
    confirmarChegada,
    proxima,
    pular,
    avisarCliente,
    tentarDeNovo,
    visaoGeral: () => guia?.visaoGeral(),
    aoCriar(novo: Guia) {
      guia = novo;
      if (ler().mapaPronto) void iniciarParada();
    },
    aoCriarMapa: veiculo.redesenhar,
    aoFicarPronto() {
      if (ler().mapaPronto) return;
      mudar({ mapaPronto: true });
      if (guia) void iniciarParada();
    },
    mapaNaoRespondeu: () =>
      mudar({ falhou: true, status: 'O mapa não respondeu. Confira a conexão ou use o Google Maps.' }),
    fechar() {
      aberto = false;
      devolverChegada();
      epoca.avancar();
      guia?.ouvir({});
      if (guia) pausarSessaoNavegacao(guia);
    },
  };
}
