/** What the controls of the 3D view do. Each is also a global function of the page. */
import { limitar } from '../modelo/plano';
import { alterar, desenho } from '../nucleo/estado';
import { pagina, postar } from '../nucleo/ponte';
import { achar, selecionar } from '../nucleo/selecao';
import { avisar } from '../ui/avisos';
import { abrirFolhaDaFerramenta } from '../ui/folhas';
import { painelDoSol, painelDosAndares } from './paineis';
import type { Sessao } from './sessao';
import type { Visao } from './visao';

/** How far the knob travels from the middle of its pad, in points. */
const CURSO = 38;

export function comandosDe(sessao: Sessao, botaoDaAlavanca: HTMLElement) {
  let dedoNaAlavanca: number | null = null;

  function inclinar(x: number, y: number) {
    const escala = Math.max(CURSO, Math.hypot(x, y));
    botaoDaAlavanca.style.transform = `translate(${(x / escala) * CURSO}px, ${(y / escala) * CURSO}px)`;
    sessao.passeio?.conduzir({ x: x / escala, y: y / escala });
  }

  function joystickMove(e: PointerEvent) {
    if (e.pointerId !== dedoNaAlavanca) return;
    const { left, top, width, height } = (e.currentTarget as HTMLElement).getBoundingClientRect();
    inclinar(e.clientX - left - width / 2, e.clientY - top - height / 2);
  }

  return {
    modoDesenhoD: (modo: Visao['modo']) => sessao.mudar({ modo }),
    filtroVistaD: (filtro: Visao['filtro']) => sessao.mudar({ filtro }),
    vistaProntaD: (vista: Visao['vista']) => sessao.verDe(vista),
    ferramentaVistaD: (ferramenta: Sessao['ferramenta']) => sessao.usar(ferramenta),
    corteVistaD(campo: 'corte' | 'eixo' | 'percentual' | 'inverter', valor: string | number | boolean) {
      if (campo === 'percentual') sessao.mudar({ percentual: limitar(Number(valor) || 0, 0, 100) }, campo);
      else sessao.mudar({ [campo]: valor });
    },
    toggleTelhado3D() {
      if (desenho().andares.some(({ telhados, forros }) => telhados.length + forros.length > 0))
        sessao.mudar({ telhado: !sessao.visao.telhado });
      else avisar('Este projeto ainda não tem telhado. Na planta, use Construir › Telhado.');
    },
    abrirSolP() {
      if (!sessao.visao.sol) sessao.mudar({ sol: true });
      abrirFolhaDaFerramenta('Sol', () => painelDoSol(sessao));
    },
    salvarImagem3DP: () => postar({ tipo: 'imagem3d', nome: pagina.PARTIDA.nome, img: sessao.fotografar() }),
    alternarComodosQ: () => sessao.mudar({ comodos: !sessao.visao.comodos }),
    abrirAndaresQ: () => abrirFolhaDaFerramenta('Andares', () => painelDosAndares(sessao)),
    desfazerVisao3D: () => sessao.desfazer(),
    togglePasseio3D: () => sessao.alternarPasseio(),
    toggleGrid3D: () => sessao.mudar({ grade: !sessao.visao.grade }),
    verComoCamera3D: () => sessao.verComoCamera(),
    focarObjeto3D: () => sessao.focar(),
    soltarGizmo3D: () => selecionar([]),
    sairPov3D: () => sessao.voltarParaFora(),
    alternarAberturaPorta3D: () =>
      alterar((andar) => {
        const porta = sessao.objeto?.livre && achar(andar, { lista: 'portas', uid: sessao.objeto.uid });
        if (porta) porta.flip = !porta.flip;
      }),
    passeioOlharPraCasa: () => sessao.passeio?.olharPraCasa(),
    joystickStart(e: PointerEvent) {
      dedoNaAlavanca = e.pointerId;
      (e.currentTarget as HTMLElement).setPointerCapture(e.pointerId);
      joystickMove(e);
    },
    joystickMove,
    joystickEnd(e: PointerEvent) {
      if (e.pointerId !== dedoNaAlavanca) return;
      dedoNaAlavanca = null;
      inclinar(0, 0);
    },
  };
}

export type Comandos = ReturnType<typeof comandosDe>;
