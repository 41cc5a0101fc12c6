import type { Andar, Percurso } from '@/engenharia/desenho';
import { alturaDe } from '../biblioteca/biblioteca';
import { novoUid } from '../modelo/documento';
import { CABOS, tipoDeCabo } from '../modelo/percursos';
import { alterar } from '../nucleo/estado';
import { linha } from '../planta/cena';
import type { Encaixe } from '../planta/encaixe';
import { ICONES } from '../ui/icones';
import { segmentos } from './entradas';
import { ferramentaPorPontos } from './porPontos';

/** A course along the ceiling through these points, with the drops to the equipment at its ends. */
export function novoPercurso(andar: Andar, pontos: Encaixe[]): Percurso {
  const [ancA = null, ancB = null] = [pontos[0]?.equipamento, pontos.at(-1)?.equipamento];
  const descidas = andar.equipamentos
    .filter(({ uid }) => uid === ancA || uid === ancB)
    .reduce((total, e) => total + Math.abs(andar.altura - alturaDe(e, andar)), 0);
  return { uid: novoUid(), pontos: pontos.map(({ p }) => p), ancA, ancB, extra: descidas / 100 };
}

let tipo = 'utp';

const criar = (pontos: Encaixe[]) => alterar((andar) => andar.cabos.push({ ...novoPercurso(andar, pontos), tipo }));

export const CABO = ferramentaPorPontos({
  id: 'cabo',
  nome: 'Cabo',
  icone: ICONES.cabo,
  grupo: 'cabos',
  dicas: [
    'Toque no equipamento de onde o cabo sai',
    'Toque nas curvas do caminho e, por fim, no equipamento de destino',
  ],
  encaixe: { equipamentos: true },
  dinc() {
    const opcoes = Object.entries(CABOS).map(([chave, { curto, cor }]) => [chave, curto, cor] as const);
    return segmentos('Tipo de cabo', tipo, opcoes, (escolhido) => (tipo = escolhido));
  },
  aoPonto: (pontos) => pontos.length > 1 && Boolean(pontos.at(-1)?.equipamento) && criar(pontos),
  aoConfirmar: criar,
  previa: (cena, pontos) => linha(cena, pontos, { ...tipoDeCabo(tipo), peso: 2.5 }),
});
