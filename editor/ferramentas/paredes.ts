/** Straight walls, bent walls and fences. */
import type { Parede, Ponto } from '@/engenharia/desenho';
import { novoUid } from '../modelo/documento';
import { acrescentarParede } from '../modelo/editarParedes';
import { ESPESSURA } from '../modelo/paredes';
import { curvaPor, distancia, pontosDoArco, segmento } from '../modelo/plano';
import { alterar } from '../nucleo/estado';
import { type Cena, linha } from '../planta/cena';
import type { Encaixe } from '../planta/encaixe';
import { campoNumero, dica } from '../ui/campos';
import { ICONES } from '../ui/icones';
import { emCentimetros } from './entradas';
import { atualizarFerramenta } from './ferramenta';
import { ferramentaPorPontos } from './porPontos';

/** What the next wall is like. */
export const novaParede = { esp: ESPESSURA };

const escolhas = () => emCentimetros('Espessura', novaParede.esp, [10, 15, 20, 25], (esp) => (novaParede.esp = esp));

export function opcoesDaParede() {
  const mudar = (esp: number) => {
    novaParede.esp = esp;
    atualizarFerramenta();
  };
  return [
    campoNumero('Espessura da parede (cm)', novaParede.esp, mudar, { min: 2, max: 200, livre: true }),
    dica('Vale para as próximas paredes. A ferramenta Parede mede pelo eixo; a ferramenta Cômodo, por dentro.'),
  ];
}

export const previaDaParede = (cena: Cena, pontos: Ponto[], fechado = false) =>
  linha(cena, pontos, { cor: 'rgba(0, 183, 194, 0.55)', peso: novaParede.esp / cena.px, fechado });

/** Each stretch enters the drawing at once; coming back to the first point closes the line. */
const emCadeia = (modelo: () => Partial<Parede>) => (pontos: Encaixe[]) => {
  const primeiro = pontos[0];
  const a = pontos.at(-2);
  const b = pontos.at(-1);
  if (!primeiro || !a || !b) return false;
  alterar((andar) => acrescentarParede(andar, a.p, b.p, modelo()));
  return distancia(primeiro.p, b.p) < 1;
};

const SEGUINTE = 'Toque no próximo canto, ou digite a medida, escolha a seta e Traçar · Confirmar termina';

export const PAREDE = ferramentaPorPontos({
  id: 'parede',
  dinRecolhido: false,
  nome: 'Parede',
  icone: ICONES.parede,
  grupo: 'planta',
  dicas: ['Toque onde a parede começa · ela mede pelo eixo; para medidas internas, use Cômodo', SEGUINTE],
  dinc: escolhas,
  opcoes: opcoesDaParede,
  aoPonto: emCadeia(() => novaParede),
  previa: (cena, pontos) => previaDaParede(cena, pontos.slice(-2)),
});

export const CERCA = ferramentaPorPontos({
  id: 'cerca',
  dinRecolhido: false,
  nome: 'Cerca',
  icone: ICONES.cerca,
  grupo: 'planta',
  dicas: ['Toque onde a cerca começa, ou arraste para traçar', SEGUINTE],
  aoPonto: emCadeia(() => ({ cerca: true, esp: 5, altura: 180 })),
});

export const arcoPor = (a: Ponto, b: Ponto, meio?: Ponto) => ({
  ...segmento(a, b),
  curva: meio ? curvaPor(a, b, meio) : 0,
});

export const PAREDE_CURVA = ferramentaPorPontos({
  id: 'parede-curva',
  nome: 'Parede curva',
  icone: ICONES.curva,
  grupo: 'planta',
  dicas: ['Toque onde a curva começa', 'Toque onde a curva termina', 'Toque ou arraste até onde a curva deve chegar'],
  livreDesde: 2,
  dinc: escolhas,
  opcoes: opcoesDaParede,
  aoPonto([a, b, meio]) {
    if (!a || !b || !meio) return false;
    alterar((andar) => andar.paredes.push({ uid: novoUid(), ...arcoPor(a.p, b.p, meio.p), ...novaParede }));
    return true;
  },
  aoConfirmar([a, b]) {
    if (!a || !b) return;
    alterar((andar) =>
      andar.paredes.push({ uid: novoUid(), ...segmento(a.p, b.p), curva: Math.PI / 2, ...novaParede }),
    );
  },
  previa: (cena, [a, b, meio]) => a && b && previaDaParede(cena, pontosDoArco(arcoPor(a, b, meio))),
});
