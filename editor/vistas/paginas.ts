/** The project's views as pages of its technical sheets. */
import type { Elemento, Equipamento, NomeDeLista, Vista } from '@/engenharia/desenho';
import { DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import type { PaginaDeDesenho } from '@/engenharia/documentos/entrada';
import { svgItens } from '@/engenharia/documentos/itens';
import { alturaDe } from '../biblioteca/biblioteca';
import { plantaEmCinza } from '../emissao/paginas';
import { maquete } from '../maquete/maquete';
import { KINDS } from '../maquete/pecas';
import { caixaDe, cantos } from '../modelo/plano';
import { desenho } from '../nucleo/estado';
import { caixaDoAndar } from '../planta/pintura';
import { elevacaoDe } from './elevacao';

export const TITULOS: Record<Vista['tipo'], string> = {
  planta: 'Planta baixa',
  teto: 'Planta de teto',
  corte: 'Corte',
  fachada: 'Fachada',
  interna: 'Vista interna',
};
const MARGEM_CM = 40;

export const ehPlanta = ({ tipo }: Pick<Vista, 'tipo'>) => tipo === 'planta' || tipo === 'teto';
const andarDa = (vista: Vista) => desenho().andares.find(({ uid }, i) => (vista.andar ? uid === vista.andar : i === 0));
export const nomeDaVista = (vista: Vista) => String(vista.nome || TITULOS[vista.tipo] || 'Vista');

interface VistaPronta {
  larguraCm: number;
  alturaCm: number;
  imagem(): string;
  /** of what is drawn as lines */
  svg?(): string;
}

function plantaDa(vista: Vista): VistaPronta | string {
  const andar = andarDa(vista);
  const { faixa } = vista;
  if (!andar || !faixa) return 'O andar desta vista foi excluído';
  const deTeto = vista.tipo === 'teto';
  const [de, ate] = [deTeto ? faixa.corte : faixa.fundo - faixa.profundidade, faixa.topo];
  const aceitar = (lista: NomeDeLista, e: Elemento) => {
    const equipamento = lista === 'equipamentos' ? (e as Equipamento) : undefined;
    const { categorias = DocumentacaoH.templates[vista.template].categorias } = vista;
    if (!DocumentacaoH.aceitar(vista, { kind: KINDS[lista], uid: e.uid }, equipamento)) return false;
    if (equipamento) return alturaDe(equipamento, andar) >= de && alturaDe(equipamento, andar) <= ate;
    // A course goes with the equipment that it serves.
    if (lista === 'cabos' || lista === 'condutos') return categorias.includes(lista === 'cabos' ? 'cftv' : 'eletrica');
    return !deTeto || lista !== 'bancadas';
  };
  const desenhado = caixaDoAndar(andar, { aceitar });
  const caixa = vista.crop ?? (desenhado && caixaDe(cantos(desenhado), MARGEM_CM));
  if (!caixa) return 'Nada desenhado aparece nesta vista';
  const imagem = () => plantaEmCinza(andar, caixa, vista.escala, { aceitar });
  return { larguraCm: caixa.x1 - caixa.x0, alturaCm: caixa.y1 - caixa.y0, imagem };
}

/** The view with its measures, or what keeps it from being drawn. */
export function prepararVista(vista: Vista): VistaPronta | string {
  const erro = DocumentacaoH.validar(vista);
  if (erro) return erro;
  if (ehPlanta(vista)) return plantaDa(vista);
  if (vista.tipo === 'interna' && !andarDa(vista)) return 'O andar desta vista foi excluído';
  const { W, H, itens, ...medidas } = elevacaoDe(vista, maquete());
  const svg = () => svgItens(itens(), W, H);
  return { ...medidas, svg, imagem: () => `data:image/svg+xml,${encodeURIComponent(svg())}` };
}

/** Each at its exact scale. Throws a sentence for the user about a view that cannot be drawn. */
export const paginasDasVistas = (): PaginaDeDesenho[] =>
  (desenho().vistas ?? [])
    .filter(({ oculto }) => !oculto)
    .map((vista) => {
      const nome = nomeDaVista(vista);
      const pronta = prepararVista(vista);
      if (typeof pronta === 'string') throw new Error(`Vista ${nome}: ${pronta}.`);
      const { larguraCm, alturaCm, imagem } = pronta;
      const tituloH = TITULOS[vista.tipo].toUpperCase();
      return { nome, img: imagem(), escala: vista.escala, larguraCm, alturaCm, estritaH: true, tituloH };
    });
