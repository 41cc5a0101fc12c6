import { rumoDoVeiculo, temCoordenada } from '@/core/distancias';
import type { MarcaDoGuia, PosicaoDoGuia } from '@/platform/guia/tipos';
import { IMAGEM_DO_VEICULO, noMapa, VeiculoEscada } from '../marcadores';

const INTERVALO_MS = 1000;

/** The van on the guidance's map, moved at most once a second. */
export function criarVeiculo(marcar: (marca: MarcaDoGuia) => Promise<boolean>, aoDesenhar: (feito: boolean) => void) {
  let recebida: PosicaoDoGuia | undefined;
  let desenhado: (ReturnType<typeof noMapa> & { rumo: number; em: number }) | undefined;

  function mover(posicao: PosicaoDoGuia) {
    recebida = posicao;
    if (!temCoordenada(posicao) || (desenhado && Date.now() - desenhado.em < INTERVALO_MS)) return;
    const { lat, lng } = posicao;
    const rumo = rumoDoVeiculo(posicao.rumo, noMapa(posicao), desenhado);
    desenhado = { ...noMapa(posicao), rumo, em: Date.now() };
    marcar({ id: 'veiculo_equipe', lat, lng, rumo, imagem: IMAGEM_DO_VEICULO, desenho: VeiculoEscada() }).then(
      aoDesenhar,
      (erro: Error) => {
        aoDesenhar(false);
        console.warn('Não foi possível desenhar o veículo da navegação:', erro.message);
      },
    );
  }

  return {
    mover,
    temPosicao: () => recebida !== undefined,
    redesenhar() {
      desenhado = undefined;
      if (recebida) mover(recebida);
    },
  };
}
