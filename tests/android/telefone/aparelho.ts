import { format } from 'node:util';
import type { NavigationContainerRef, NavigationState, ParamListBase, PartialState } from '@react-navigation/native';
import { lerPacote } from '../empacotar';
import { ouvir } from './leitor';
import { comResto } from './modulo';
import { criarMotor, type Solto } from './motor';
import { instalarNativos, novaMemoria } from './nativos';
import { criarTela, emVolta, texto, type Vista } from './tela';

/** The photo editor hands its picture back through a function in its route; no navigation state is ever stored. */
const AVISO_ACEITO = /^Non-serializable values .* ImageEditor > params\.onSalvar /s;

/** The nearest value of a property, in the components around a view. */
const acima = (vista: Vista, nome: string): Solto => emVolta(vista).find(({ props }) => props[nome])?.props[nome];

/** Without a project's keys there is no push token; and a screen opened by itself has nothing beneath it. */
const ESPERADO = /Falha ao registrar token|The action '(GO_BACK|OPEN_DRAWER)' was not handled/;

/**
 * Starts the app's Android bundle, as a phone does, with the service at this address. With the memory of an earlier
 * one, the same phone starts again.
 */
export async function ligarAndroid(servico: string, memoria = novaMemoria()) {
  const falhas = new Set<string>();
  function falhar(erro: unknown) {
    const relato = format(erro).split('\n', 8).join('\n');
    if (!ESPERADO.test(relato)) falhas.add(relato);
    return true;
  }
  const motor = criarMotor(lerPacote(servico), falhar);
  const tela = criarTela(motor, falhar);
  const { pedidos, usuario, mudarDeLugar, ...nativos } = instalarNativos(motor, servico, falhar, memoria);
  Object.assign(motor.mundo, {
    nativeFabricUIManager: comResto(tela.nativa),
    // Errors arrive below. Warnings count too: they are how React Native says that it ignores something.
    nativeLoggingHook: (frase: string, nivel: number) => nivel === 2 && !AVISO_ACEITO.test(frase) && falhar(frase),
    RN$handleException: falhar,
  });
  process.on('unhandledRejection', falhar);

  /** Does something, then waits until no request is on its way and nothing more is drawn. */
  async function fazer(acao: () => void) {
    motor.protegida(acao)();
    // Turns of at least a millisecond: a clock would blame the screen for a busy machine.
    for (let quietas = 0, saltos = 0, voltas = 0; quietas < 3; voltas++) {
      if (voltas > 10_000) throw new Error('The screen never comes to rest.');
      const { desenhos } = tela;
      await new Promise((pronto) => setTimeout(pronto, 1));
      quietas = pedidos.size === 0 && desenhos === tela.desenhos ? quietas + 1 : 0;
      if (quietas === 2 && saltos++ < 5 && motor.adiantar()) quietas = 0;
    }
  }

  const paginaWeb = () => tela.todas().find(({ tipo }) => tipo === 'RNCWebView');
  const folha = () => tela.todas().findLast(({ tipo }) => tipo === 'RCTModalHostView');
  /** What a finger reaches: the topmost sheet, or else the screen in focus. */
  const aMao = () => tela.todas(folha()?.filhos);
  const botoes = () =>
    aMao().filter(
      (vista) =>
        vista.props.onClick &&
        !vista.props.accessibilityState?.disabled &&
        acima(vista, 'navigation')?.isFocused() !== false,
    );
  function achar(vistas: Vista[], nome: string) {
    const achada = vistas.find((vista) => texto(vista).startsWith(nome));
    if (!achada) throw new Error(`"${nome}" is not on the screen.\n${[...falhas].map(motor.traduzir).join('\n')}`);
    return achada;
  }

  await fazer(() => {
    motor.rodar();
    motor.mundo.RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true });
  });
  const navegador: NavigationContainerRef<ParamListBase> = emVolta(achar(botoes(), '')).find(
    ({ nome }) => nome === 'RootNavigator',
  )?.props.navegador;
  function rotaAtual() {
    if (!navegador.isReady())
      throw new Error('The app crashed. Does the route need params (tests/android/exemplos.ts)?');
    return navegador.getCurrentRoute();
  }
  let aberturas = 0;
  const chaveAberta = () => `aberta-${aberturas}`;

  return {
    ...nativos,
    modulo: motor.modulo,
    fazer,
    /** The titles of the alerts that the user has seen. */
    alertas: usuario.leu,
    /** The HTML in the web view, and what becomes of it where memory runs short. */
    pagina: () => paginaWeb()?.props.newSource.html as string | undefined,
    encerrarPagina: () => fazer(() => tela.emitir(paginaWeb() as Vista, 'topRenderProcessGone', { didCrash: false })),
    /** What the app told its views to do, such as "focus". */
    comandos: tela.comandos,
    aprontarMapas: () => fazer(tela.aprontarMapas),
    guardarNoBolso: () => fazer(() => mudarDeLugar(true)),
    tirarDoBolso: () => fazer(() => mudarDeLugar(false)),
    botoes,
    vistas: aMao,
    textos: () => aMao().flatMap(({ tipo, props }) => (tipo === 'RCTRawText' ? [String(props.text)] : [])),
    /** What a screen reader says from top to bottom, one text for each stop. */
    ouvir: () => ouvir(folha()?.filhos ?? tela.raiz()),
    comSessao: () => !navegador.getRootState()?.routeNames.includes('Auth'),
    /** Makes this screen the only one, inside the routes of its navigators. It may lead on to another at once. */
    async abrir(caminho: string[], nome: string, params: object) {
      aberturas++;
      const key = chaveAberta();
      const estado = caminho.reduceRight<PartialState<NavigationState>>(
        (state, name) => ({ routes: [{ name, state }] }),
        {
          routes: [{ name: nome, key, params }],
        },
      );
      let desenhada = false;
      // A changed form asks before it goes.
      usuario.insiste = true;
      tela.aoCriar = (vista) => {
        desenhada ||= emVolta(vista).some(({ props }) => props.route?.key === key);
        usuario.insiste = !desenhada;
      };
      await fazer(() => navegador.resetRoot(estado));
      // A new quote that is given up leads to its list, wherever one was going.
      if (!desenhada && rotaAtual()?.name === 'OrcamentosList') await fazer(() => navegador.resetRoot(estado));
      const atual = rotaAtual();
      if (!desenhada) throw new Error(`${nome} did not open; the app shows ${atual?.name}.`);
    },
    naTelaAberta: () => rotaAtual()?.key === chaveAberta(),
    tocar(botao: string | Vista) {
      const vista = typeof botao === 'string' ? achar(botoes(), botao) : botao;
      return fazer(() => tela.emitir(vista, 'topClick'));
    },
    /** Replaces what a field holds, as keys or as a paste. */
    async escrever({ tag }: Vista, teclas: string, colado = false) {
      const teclado = tela.focar(tag, true);
      if (teclas === '' || colado) await fazer(() => teclado(teclas));
      else for (const tecla of teclas) await fazer(() => teclado(tecla));
    },
    /** Key by key into a field; `depressa`, before the app has drawn what the key before did. */
    async digitar(nome: string, teclas: string, { depressa = false } = {}) {
      const campos = aMao().filter(({ tipo }) => tipo === 'AndroidTextInput');
      const { tag } = achar(campos, nome);
      const teclado = tela.focar(tag);
      if (depressa) await fazer(() => [...teclas].forEach(teclado));
      else for (const tecla of teclas) await fazer(() => teclado(tecla));
    },
    /** Presses the back key on the topmost sheet. False when there is none, or when it stays. */
    async fecharFolha() {
      const aberta = folha();
      if (aberta) await fazer(() => tela.emitir(aberta, 'topRequestClose'));
      return aberta !== undefined && !tela.todas().some(({ tag }) => tag === aberta.tag);
    },
    /** What went wrong since the last call. */
    falhas() {
      const novas = [...falhas].map(motor.traduzir);
      falhas.clear();
      return novas;
    },
    desligar() {
      motor.desligar();
      process.off('unhandledRejection', falhar);
    },
  };
}

export type Android = Awaited<ReturnType<typeof ligarAndroid>>;
