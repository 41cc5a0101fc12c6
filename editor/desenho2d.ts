/** The plan itself: walls and rooms, equipment and cables, notes. */
import { JANELAS, PORTAS } from './elementos/aberturas';
import { COTAS, TEXTOS } from './elementos/anotacoes';
import { CABOS } from './elementos/cabos';
import { COBERTURA, secaoDaCamera } from './elementos/cameras';
import { COMODOS, MEDIDAS_DOS_COMODOS, NOMES_DOS_COMODOS } from './elementos/comodos';
import { EQUIPAMENTOS } from './elementos/equipamentos';
import { PAREDES } from './elementos/paredes';
import { registrarSecao, registrarTipo } from './elementos/tipos';
import { JANELA, PORTA } from './ferramentas/aberturas';
import { COTA, TEXTO } from './ferramentas/anotacoes';
import { CABO } from './ferramentas/cabo';
import { COMODO } from './ferramentas/comodo';
import { EQUIPAMENTO } from './ferramentas/equipamento';
import { registrarFerramenta } from './ferramentas/ferramenta';
import { CERCA, PAREDE, PAREDE_CURVA } from './ferramentas/paredes';
import { SELECIONAR } from './ferramentas/selecionar';
import { ajustesDeCota, camadas, precisaoDoDesenho } from './paineis/ajustes';
import { abrirFichas, secaoDoEquipamento } from './paineis/equipamento';
import { registrarAcao } from './paineis/mais';
import { registrarPintor } from './planta/pintura';
import { ICONES } from './ui/icones';

/**
 * Importing a descriptor such as CABOS or TEXTOS only builds it; it enters the registry here. A
 * new element, painter, section or tool therefore needs its own entry in this function.
 */
export function instalarDesenho2D() {
  registrarTipo(COMODOS);
  registrarTipo(PAREDES);
  registrarTipo(PORTAS);
  registrarTipo(JANELAS);
  registrarTipo(EQUIPAMENTOS);
  registrarTipo(CABOS);
  registrarTipo(COTAS);
  registrarTipo(TEXTOS);
  // Painters draw what belongs to no single stored element. Their `ordem` of 20, 55 and 75 sets
  // them among the elements, whose own runs from 10 for rooms to 91 for texts: cones lie over
  // floors, and room names over cables.
  registrarPintor(COBERTURA);
  registrarPintor(MEDIDAS_DOS_COMODOS);
  registrarPintor(NOMES_DOS_COMODOS);
  // Both sections hang on the same list, so each gets every kind of equipment; the camera's
  // answers null for anything else.
  registrarSecao('equipamentos', secaoDaCamera);
  registrarSecao('equipamentos', secaoDoEquipamento, { noFim: true });
  registrarFerramenta(SELECIONAR, COMODO, PAREDE, PAREDE_CURVA, PORTA, JANELA, CERCA, EQUIPAMENTO, CABO, COTA, TEXTO);
  // The `abrir` functions are handed over bare, not called through their panel, so they must not
  // count on `this` being that panel.
  registrarAcao(
    {
      secao: 'Projeto',
      texto: 'Fichas dos equipamentos',
      nota: 'Modelo, série e garantia do que foi instalado',
      icone: ICONES.ficha,
      fazer: abrirFichas,
    },
    { secao: 'Desenho', texto: 'Camadas de exibição', icone: ICONES.camadas, fazer: camadas.abrir },
    {
      secao: 'Desenho',
      texto: 'Precisão do desenho',
      nota: 'Encaixes, grade e norte',
      icone: ICONES.ima,
      fazer: precisaoDoDesenho.abrir,
    },
    { secao: 'Desenho', texto: 'Ajustes de cota', icone: ICONES.cota, fazer: ajustesDeCota.abrir },
  );
}
