/** The electrical installation: conduits, circuits, boards and generation. */
import { registrarSecao, registrarTipo } from '../elementos/tipos';
import { registrarFerramenta } from '../ferramentas/ferramenta';
import { registrarMateriais } from '../materiais/lista';
import { ouvir } from '../nucleo/eventos';
import { registrarAcao } from '../paineis/mais';
import { instalacao } from './atual';
import { CONDUTO, CONDUTOS } from './condutos';
import { materiaisEletricos } from './materiais';
import { secaoDoComodo, secaoDoPonto, secaoDoQuadro } from './propriedades';
import { quadroDeCargas } from './quadroDeCargas';
import { secaoSolar, sistemaSolar } from './solar';

export function instalarEletrica() {
  registrarTipo(CONDUTOS);
  registrarFerramenta(CONDUTO);
  for (const secao of [secaoDoPonto, secaoDoQuadro, secaoSolar]) registrarSecao('equipamentos', secao);
  registrarSecao('comodos', secaoDoComodo);
  registrarMateriais((desenho) => materiaisEletricos(desenho, instalacao()));
  // As soon as the plan stands, so that the first tap on the materials does not wait for the calculation.
  const parar = ouvir('quadro', () => {
    parar();
    setTimeout(instalacao);
  });
  registrarAcao(
    {
      secao: 'Projeto',
      texto: 'Quadro de cargas',
      nota: 'Circuitos, fios e disjuntores',
      icone: 'M13 2L5 14h6l-1 8 9-13h-6z',
      fazer: quadroDeCargas.abrir,
    },
    {
      secao: 'Projeto',
      texto: 'Sistema fotovoltaico',
      nota: 'Módulos, inversores e strings',
      icone: 'M5 4h14l3 12H2zM3.5 10h17M10 4l-1 12M14 4l1 12M12 16v4M8 20h8',
      fazer: sistemaSolar.abrir,
    },
  );
}
