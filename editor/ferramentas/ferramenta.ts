/** The tools of the toolbar, and which one is in hand. */
import type { Andar, Ponto } from '@/engenharia/desenho';
import { comecarGesto, estaBloqueado } from '../nucleo/estado';
import { emitir, ouvir } from '../nucleo/eventos';
import { selecionar } from '../nucleo/selecao';
import type { Cena } from '../planta/cena';
import { avisar } from '../ui/avisos';
import type { Filho } from '../ui/dom';
import { ICONES } from '../ui/icones';

/** The toolbar's buttons, in their order. A group of one tool is that tool; an empty one does not show. */
export const GRUPOS = {
  selecionar: { nome: 'Selecionar', icone: ICONES.selecionar },
  planta: { nome: 'Planta', icone: ICONES.planta },
  equipamento: { nome: 'Equipar', icone: ICONES.camera },
  cabos: { nome: 'Cabos', icone: ICONES.cabo },
  tresD: { nome: '3D', icone: ICONES.cubo },
  anotar: { nome: 'Anotar', icone: ICONES.cota },
  estrutura: { nome: 'Construir', icone: ICONES.estrutura },
  vistas: { nome: 'Vistas', icone: ICONES.vistas },
};
export type Grupo = keyof typeof GRUPOS;

/** One finger's way over the plan. A second finger cancels it. */
export interface Arrasto {
  mover(p: Ponto): void;
  soltar(): void;
  cancelar(): void;
}

/** A drag that changes the floor, and ends as one step of the history. */
export function arrastoDeEdicao(mudar: (andar: Andar, p: Ponto) => void): Arrasto | null {
  const gesto = comecarGesto();
  return (
    gesto && {
      mover: (p) => gesto.mostrar((andar) => mudar(andar, p)),
      soltar: gesto.concluir,
      cancelar: gesto.cancelar,
    }
  );
}

export interface Botao {
  texto: string;
  fazer(): void;
}

/** Points are of the plan. After a change of its own state a tool calls `atualizarFerramenta`. */
export interface Ferramenta {
  id: string;
  nome: string;
  icone: string;
  grupo: Grupo;
  /** It changes nothing, so it works in read-only mode too. */
  soLeitura?: boolean;
  /** Its button does this, in place of taking the tool in hand. */
  acionar?(): void;
  dica?(): string;
  botaoDaDica?(): Botao | null;
  /** the content of the two input bars: typed measures, and choices */
  din?(): Filho;
  dinc?(): Filho;
  /** The typed measures stay out of the way until the strip's button asks for them. */
  dinRecolhido?: boolean;
  /** the body of its options sheet */
  opcoes?(): Filho;
  /** With something under way, the strip offers to confirm it and to cancel it. */
  emCurso?(): boolean;
  confirmar?(): void;
  /** Forgets what is under way: on cancel, undo, another floor or another tool. */
  reiniciar?(): void;
  tocar?(p: Ponto): void;
  /** Nothing pans the plan. */
  arrastar?(inicio: Ponto): Arrasto | null;
  /** a finger that rests */
  segurar?(inicio: Ponto): Arrasto | null;
  /** a mouse that moves with no button down */
  apontar?(p: Ponto): void;
  pintar?(cena: Cena): void;
}

const registradas = new Map<string, Ferramenta>();
let ativa = 'selecionar';

export function registrarFerramenta(...ferramentas: Ferramenta[]) {
  for (const ferramenta of ferramentas) registradas.set(ferramenta.id, ferramenta);
}

export const ferramentasDo = (grupo: Grupo) => [...registradas.values()].filter((f) => f.grupo === grupo);
export const ferramentaAtiva = () => registradas.get(ativa) as Ferramenta;
export const atualizarFerramenta = () => emitir('ferramenta');

/** Says so when the project is read-only. */
export function podeEditar(): boolean {
  if (estaBloqueado()) avisar('Somente leitura. Toque em “Editar projeto” para alterar o desenho.');
  return !estaBloqueado();
}

export function usarFerramenta(id: string) {
  const nova = registradas.get(id);
  if (!nova || (!nova.soLeitura && !podeEditar())) return;
  ferramentaAtiva().reiniciar?.();
  ativa = id;
  if (id !== 'selecionar') selecionar([]);
  atualizarFerramenta();
}

export const largarFerramenta = () => usarFerramenta('selecionar');

ouvir(['historico', 'andar'], () => {
  registradas.get(ativa)?.reiniciar?.();
  atualizarFerramenta();
});
