/** Doors and windows are put into a wall with a tap, or slid into place. */
import type { Abertura, Andar, Ponto } from '@/engenharia/desenho';
import { LARGURAS, MODELOS_DE_PORTA } from '../elementos/aberturas';
import { novoUid } from '../modelo/documento';
import { esbarra, porAberturaEm } from '../modelo/editarParedes';
import { ambienteEm, espessuraDe, paredeProxima } from '../modelo/paredes';
import { comprimentoDoArco, direcao, emPassos, somar } from '../modelo/plano';
import { alterar, andarAtual } from '../nucleo/estado';
import { precisao } from '../nucleo/exibicao';
import { emCm } from '../planta/vista';
import { avisar } from '../ui/avisos';
import { ICONES } from '../ui/icones';
import { emCentimetros, segmentos } from './entradas';
import { arrastoDeEdicao, type Ferramenta, usarFerramenta } from './ferramenta';

type Lista = 'portas' | 'janelas';
const novas: Record<Lista, Pick<Abertura, 'largura' | 'modelo'>> = {
  portas: { largura: 80, modelo: 'giro' },
  janelas: { largura: 120 },
};

/** Adds the opening, or tells why not. */
function por(andar: Andar, lista: Lista, p: Ponto): string | null {
  const perto = paredeProxima(andar.paredes, p, emCm(36));
  if (!perto) return 'Toque sobre uma parede.';
  const { parede, t, rumo, lado, noEixo } = perto;
  const total = comprimentoDoArco(parede);
  const abertura: Abertura = { uid: novoUid(), parede: parede.uid, pos: t, ...novas[lista] };
  if (abertura.largura > total) return 'Esta parede é curta demais para essa largura.';
  porAberturaEm(abertura, parede, emPassos(t * total, precisao.passo));
  if (esbarra(andar, abertura, parede)) return 'Já existe uma abertura neste trecho da parede.';
  // An outer door opens into the house; an inner one, to the side that was touched.
  const [naEsquerda, naDireita] = [90, -90].map((giro) =>
    Boolean(ambienteEm(andar, somar(noEixo, direcao(rumo + giro), espessuraDe(parede) + 5))),
  );
  if (lista === 'portas') abertura.flip = naEsquerda === naDireita ? lado < 0 : naDireita;
  andar[lista].push(abertura);
  return null;
}

const colocar = (lista: Lista): Pick<Ferramenta, 'grupo' | 'tocar' | 'arrastar'> => ({
  grupo: 'planta',
  tocar: (p) =>
    alterar((andar) => {
      const recusa = por(andar, lista, p);
      if (recusa) avisar(recusa);
    }),
  arrastar: (inicio) =>
    paredeProxima(andarAtual().paredes, inicio, emCm(24)) && arrastoDeEdicao((andar, p) => por(andar, lista, p)),
});

const larguras = (lista: Lista) =>
  emCentimetros('Largura', novas[lista].largura, LARGURAS[lista], (largura) => (novas[lista].largura = largura));

export const PORTA: Ferramenta = {
  ...colocar('portas'),
  id: 'porta',
  nome: 'Porta',
  icone: ICONES.porta,
  dica: () =>
    andarAtual().portas.length > 0
      ? 'Outra porta: toque na parede · para virar uma, use Selecionar'
      : 'Toque na parede onde fica a porta',
  botaoDaDica() {
    const { portas, janelas } = andarAtual();
    return portas.length > 0 && janelas.length === 0
      ? { texto: 'Pôr janela', fazer: () => usarFerramenta('janela') }
      : null;
  },
  dinc: () => [
    segmentos('Modelo', novas.portas.modelo, MODELOS_DE_PORTA, (modelo) => (novas.portas.modelo = modelo)),
    larguras('portas'),
  ],
};

export const JANELA: Ferramenta = {
  ...colocar('janelas'),
  id: 'janela',
  nome: 'Janela',
  icone: ICONES.janela,
  dica: () =>
    andarAtual().janelas.length > 0
      ? 'Outra janela: toque na parede · ou toque em Concluir'
      : 'Toque na parede onde fica a janela',
  dinc: () => larguras('janelas'),
};
