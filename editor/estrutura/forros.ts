/*
 * Draws, edits and creates ceilings. A ceiling is stored as a point with a material, a grid and
 * perhaps a height; the room it covers is looked up from that point when needed, so no outline has
 * to be kept up to date when walls move. The tool places one per tapped room or changes the
 * material of the one already there, and stays active for the next room.
 */
import type { Andar, Forro } from '@/engenharia/desenho';
import { levarPonto } from '../elementos/comuns';
import type { TipoDeElemento } from '../elementos/tipos';
import { segmentos } from '../ferramentas/entradas';
import type { Ferramenta } from '../ferramentas/ferramenta';
import { novoUid } from '../modelo/documento';
import { alturaDoForro, gradeDoForro } from '../modelo/estrutura';
import { emMetros, emMetrosQuadrados } from '../modelo/medidas';
import { ambienteEm } from '../modelo/paredes';
import { doPar, limpo, retangulo } from '../modelo/plano';
import { alterar, andarAtual } from '../nucleo/estado';
import { CORES, escrever, linha } from '../planta/cena';
import { avisar } from '../ui/avisos';
import { campoLista, campoNumero, dica, emGrade, informacoes } from '../ui/campos';
import { ICONES } from '../ui/icones';

const TINTA = '#6d28d9';
/** Each material with the usual spacing of its grid. */
const GRADES = { Gesso: [0, 0], PVC: [20, 600], Madeira: [10, 600], Modular: [62.5, 62.5] } as const;
const MATERIAIS = (Object.keys(GRADES) as (keyof typeof GRADES)[]).map((nome) => [nome, nome] as const);

/**
 * Sets both spacings along with the material, so a change of material replaces a grid typed by
 * hand: PVC gives 20 by 600.
 */
const feitoDe = (material: keyof typeof GRADES) => ({ material, px: GRADES[material][0], py: GRADES[material][1] });

const rotulo = (forro: Forro, andar: Andar) => forro.nome || `Forro a ${emMetros(alturaDoForro(forro, andar))}`;

export const FORROS: TipoDeElemento<'forros'> = {
  lista: 'forros',
  titulo: 'Forros',
  icone: ICONES.forro,
  ordem: 19,
  forma: 'area',
  camada: () => 'cobertura',
  rotulo,
  pintar(cena, forros) {
    for (const forro of forros) {
      // The grid is drawn faintly and first, so that the label with its own background stays
      // readable over it.
      for (const pontas of gradeDoForro(forro, cena.andar)) linha(cena, pontas.map(doPar), { cor: `${TINTA}30` });
      escrever(cena, rotulo(forro, cena.andar), forro, { tamanho: 10, cor: TINTA, fundo: CORES.papel });
    }
  },
  // What can be touched is a rectangle about the label, not the room, and it scales with `px`.
  contorno: (forro, _, px) => retangulo(forro, 84 * px, 20 * px),
  transformar: levarPonto,
  propriedades(forro, andar) {
    const ambiente = ambienteEm(andar, forro);
    // The cast is a promise to the compiler alone: a stored material may be some other text, hence
    // the `hasOwn` test before the table is read.
    const material = (forro.material ?? 'Gesso') as keyof typeof GRADES;
    const trocar = (novo: typeof material) => Object.hasOwn(GRADES, novo) && Object.assign(forro, feitoDe(novo));
    return [
      emGrade(
        campoLista('Material', material, MATERIAIS, trocar),
        campoNumero('Altura (cm)', alturaDoForro(forro, andar), (cm) => (forro.altura = cm), { min: 100, max: 3000 }),
        campoNumero('Grade na largura (cm)', forro.px ?? 0, (cm) => (forro.px = cm), { max: 2000 }),
        campoNumero('Grade no compr. (cm)', forro.py ?? 0, (cm) => (forro.py = cm), { max: 2000 }),
      ),
      ambiente
        ? informacoes([
            ['Área', emMetrosQuadrados(ambiente.area)],
            ['Perímetro', emMetros(ambiente.perimetro)],
          ])
        : dica('Arraste este forro para dentro de um cômodo fechado.'),
    ];
  },
};

let material: keyof typeof GRADES = 'Gesso';

export const FORRO: Ferramenta = {
  id: 'forro',
  nome: 'Forro',
  icone: ICONES.forro,
  grupo: 'estrutura',
  dica: () => 'Toque em cada cômodo que recebe forro',
  dinc: () => segmentos('Material', material, MATERIAIS, (novo) => (material = novo)),
  tocar(p) {
    // Looked up before the change begins, so a tap outside the rooms alters nothing.
    const ambiente = ambienteEm(andarAtual(), p);
    if (!ambiente) return avisar('Toque dentro de um cômodo fechado.');
    alterar((andar) => {
      // Rooms are compared by identity, so `ambienteEm` has to give the same object for two points
      // in one room. A ceiling found this way keeps its place, name and height; only material and
      // grid change.
      const antigo = andar.forros.find((forro) => ambienteEm(andar, forro) === ambiente);
      if (antigo) Object.assign(antigo, feitoDe(material));
      else andar.forros.push({ uid: novoUid(), ...limpo(p), ...feitoDe(material) });
    });
  },
};
