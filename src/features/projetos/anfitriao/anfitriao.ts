/** The host's side of the protocol: all that one page asks of the phone. */
import { comLimite } from '@/core/comLimite';
import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { idNoServico } from '@/core/db/ids';
import { lerJson } from '@/core/json';
import { useAppStore } from '@/core/session/estado';
import { epocaAtual } from '@/core/session/sessao';
import { emFila, umaVez } from '@/core/umaVez';
import type { MensagemDaPagina } from '@/engenharia/protocolo';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { fmt } from '@/ui/textos/formatos';
import { sincronizarSePuder } from '../lixeira';
import type { Aberto } from './abertura';
import { guardarPlanta } from './arquivos';
import { buscarProdutos, salvarPadraoMaterial } from './catalogo';
import { comecarEdicao } from './edicao';
import { escolherFoto } from './escolherFoto';
import { runArquivo, runDxf, runImagem3d, runPdf } from './exportacoes';
import { abrirFicha, listarFichas, salvarFicha } from './fichas';
import {
  handleIaPlanta,
  pedirSincronizacao,
  runIaPlanta,
  runIvrenaDesenho,
  runOtimizar,
  type Sugestoes,
} from './ivrena';
import { gerarOrcamento, perguntaDoOrcamento } from './orcamento';
import { build3DInjectionScript, type Chamar, scriptDaChamada } from './pagina';
import { atenderRecuperacao, chaveDaCopia } from './recuperacao';
import { runTecnico, runTecnicoPacote } from './tecnico';

const ESPERA_DO_SALVAMENTO_MS = 5000;

/** What the screen around the page does for the host. */
export type Moldura = {
  executar(script: string): void;
  pode(acao: 'criarOrcamento' | 'editarFichas'): boolean;
  aoMudarSujo(sujo: boolean): void;
  aoOcupar(ocupada: boolean): void;
  mostrarFotos(equipamento: { uid: string; nome: string }): void;
  mostrarSugestoes(sugestoes: Sugestoes | undefined): void;
  abrirOrcamento(id: number): void;
};

type Tipo = MensagemDaPagina['tipo'];
type Atendentes = { [T in Tipo]: (mensagem: MensagemDaPagina & { tipo: T }) => unknown };

export function criarAnfitriao(bd: Banco, aberto: Aberto, moldura: Moldura) {
  const { id } = aberto.projeto;
  const { user } = useAppStore.getState();
  const epoca = epocaAtual();
  const edicao = comecarEdicao(bd, aberto);
  const chamar: Chamar = (nome, ...argumentos) => moldura.executar(scriptDaChamada(nome, ...argumentos));
  const remoto = async () => idNoServico(await edicao.projeto());

  let sujo = false;
  let aoLimpar: ((limpo: true) => void) | undefined;

  function marcarSujo(agora: boolean) {
    sujo = agora;
    moldura.aoMudarSujo(agora);
    if (!agora) aoLimpar?.(true);
  }

  async function ocupado<T>(trabalho: Promise<T>): Promise<T> {
    moldura.aoOcupar(true);
    return trabalho.finally(() => moldura.aoOcupar(false));
  }

  let fichaAberta: Awaited<ReturnType<typeof abrirFicha>> | undefined;

  const responderBusca = async (resposta: 'prodResult' | 'bomProdResult', q: unknown, reqId: unknown) =>
    chamar(resposta, Number(reqId) || 0, await buscarProdutos(bd, String(q ?? '')).catch(() => []));

  const atendentes: Atendentes = {
    jserror: ({ msg, line, col, stack }) =>
      alertar('Erro no editor (debug)', `${msg}\nlinha ${line}:${col}\n\n${stack ?? ''}`.slice(0, 1200)),
    estado: ({ dirty }) => marcarSujo(Boolean(dirty)),
    need3d: () => moldura.executar(build3DInjectionScript()),

    async save({ dados, ver }) {
      const resultado = await edicao.salvar(dados).catch(() => undefined);
      if (!resultado) return alertar('Erro', 'Não foi possível salvar localmente.');
      chamar('saveOk', fmt.hora(agoraISO()), Number.isFinite(ver) ? ver : null);
      if (resultado === 'recriado')
        alertar(
          'Projeto recriado',
          'Alguém excluiu este projeto enquanto ele estava aberto. O seu desenho foi salvo como um novo projeto; o anterior, com as fotos, está na lixeira.',
        );
    },
    recuperacao: emFila(async (pedido) => {
      const { op, req } = pedido;
      try {
        const registro = await atenderRecuperacao(bd, chaveDaCopia(user, id), pedido);
        if (registro !== undefined) chamar('recuperacaoResposta', { op, req, registro });
      } catch {
        chamar('recuperacaoResposta', { op, req, erro: true });
      }
    }),
    snapshot: emFila((planta) => guardarPlanta(bd, id, planta)),

    prodSearch: ({ q, reqId }) => responderBusca('prodResult', q, reqId),
    bomProdSearch: ({ q, reqId }) => responderBusca('bomProdResult', q, reqId),
    salvarPadraoMaterial: (escolha) => salvarPadraoMaterial(bd, escolha),

    fotos: ({ uid, nome }) => moldura.mostrarFotos({ uid, nome }),
    async fichasListar() {
      const fichas = await listarFichas(bd, id).catch(() => undefined);
      chamar('fichasResposta', fichas ? { fichas } : { erro: 'Não foi possível abrir a lista.' });
    },
    async fichaAbrir({ uid = '' }) {
      const falha = { uid, erro: 'Não foi possível abrir a ficha.' };
      fichaAberta = await abrirFicha(bd, id, uid).catch(() => undefined);
      chamar('fichaResposta', fichaAberta ?? falha);
    },
    async fichaSalvar({ uid, dados = {} }) {
      const recusa = (erro: string) => ({ uid, ok: false, erro });
      const resposta = moldura.pode('editarFichas')
        ? await salvarFicha(bd, id, uid, dados, fichaAberta).catch(() => recusa('Não foi possível salvar a ficha.'))
        : recusa('Seu acesso não permite editar equipamentos.');
      chamar('fichaSalva', resposta);
      if (resposta.ok) await sincronizarSePuder();
    },

    iaPlanta: umaVez(async () => {
      const projeto = await remoto();
      if (!projeto) return pedirSincronizacao();
      const origem = await handleIaPlanta();
      const foto = origem && (await escolherFoto(origem));
      if (foto) await ocupado(runIaPlanta(projeto, foto, chamar));
    }),
    ivrenaDesenho: async ({ pedido = '', resumo }) => runIvrenaDesenho(await remoto(), pedido, resumo, chamar),
    async otimizar({ resumo }) {
      const projeto = await remoto();
      if (!projeto) return pedirSincronizacao();
      moldura.mostrarSugestoes(await ocupado(runOtimizar(projeto, resumo)));
    },
    tecnico: async (pedido) => chamar('tecnicoResposta', Number(pedido.req) || 0, await runTecnico(bd, id, pedido)),
    tecnicoPacote: async ({ numero }) => runTecnicoPacote(await edicao.projeto(), Number(numero)),
    tecnicoAnexo: () => alertar('Comprovante', 'Abra o comprovante pela versão web.'),

    gerarOrcamento: umaVez(async ({ itens = [] }) => {
      if (itens.length === 0) return alertar('Nada selecionado', 'Marque pelo menos 1 item da lista de materiais.');
      if (!moldura.pode('criarOrcamento')) return alertar('Sem acesso', 'Seu acesso não permite criar orçamentos.');
      const pergunta = await perguntaDoOrcamento(bd, await edicao.projeto(), itens);
      if (!(await confirmar('Gerar orçamento?', pergunta, { sim: 'Gerar' }))) return;
      try {
        moldura.abrirOrcamento(await gerarOrcamento(bd, await edicao.projeto(), user?.empresa_id ?? 0, itens));
      } catch {
        alertar('Erro', 'Não foi possível gerar o orçamento localmente.');
      }
    }),

    pdf: async (pedido) => runPdf(bd, await edicao.projeto(), pedido),
    dxf: runDxf,
    imagem3d: runImagem3d,
    arquivo: runArquivo,
  };

  return {
    chamar,
    projeto: edicao.projeto,

    /** Whether the page should be built again: a pull has brought a newer drawing, and nothing here would be lost. */
    desatualizado: async () => (await edicao.superado()) && !sujo,

    /** Resolves when the message is dealt with. What is not understood, or fails without a sentence, is ignored. */
    async receber(texto: string): Promise<void> {
      const mensagem = lerJson(texto) as MensagemDaPagina | null;
      // After a session's end the database may be another account's.
      if (!mensagem || epoca !== epocaAtual() || !Object.hasOwn(atendentes, mensagem.tipo)) return;
      const atender = atendentes[mensagem.tipo] as (mensagem: MensagemDaPagina) => unknown;
      await (async () => atender(mensagem))().catch(() => undefined);
    },

    /** Asks the page to save what it holds, and waits for nothing. */
    salvarSePreciso() {
      if (sujo) chamar('salvarAgora');
    },

    /** Whether the screen may close: once the page has saved, or the user gives the changes up. */
    podeSair: umaVez(async () => {
      if (!sujo) return true;
      const limpo = new Promise<true>((avisar) => {
        aoLimpar = avisar;
      });
      chamar('salvarAgora');
      if (await comLimite(limpo, ESPERA_DO_SALVAMENTO_MS)) return true;
      const sair = await confirmar('Alterações não salvas', 'Não foi possível confirmar o salvamento do desenho.', {
        sim: 'Sair sem salvar',
        nao: 'Continuar editando',
        destrutivo: true,
      });
      if (sair) marcarSujo(false);
      return sair;
    }),
  };
}

export type Anfitriao = ReturnType<typeof criarAnfitriao>;
