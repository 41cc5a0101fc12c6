/** Dimensions and texts. */
import type { Cota, Ponto, Segmento, Texto } from '@/engenharia/desenho';
import { MotorParedes } from '@/engenharia/geometria/motorParedes';
import { pontasDe } from '../modelo/paredes';
import {
  distancia,
  entre,
  menos,
  numaVolta,
  ponta1,
  produtoEscalar,
  radianos,
  retangulo,
  rumo,
  somar,
} from '../modelo/plano';
import { desenho } from '../nucleo/estado';
import { bolinha, type Cena, CORES, cotado, escrever, fonte, linha } from '../planta/cena';
import { campoLista, campoNumero, campoTexto, emGrade, informacoes } from '../ui/campos';
import { ICONES } from '../ui/icones';
import { alcasDoSegmento, levarSegmento } from './comuns';
import type { TipoDeElemento } from './tipos';

type Medida = Omit<Cota, 'uid'>;
/**
 * Without a stored offset the line runs through the measured points themselves.
 */
const linhaDe = (cota: Medida) => MotorParedes.cota(...pontasDe(cota), cota.afast ?? 0);

/** The offset that takes a dimension's line through p. */
export const afastamentoAte = (s: Segmento, p: Ponto) => Math.round(produtoEscalar(menos(p, ponta1(s)), linhaDe(s).n));

/**
 * Takes a dimension without uid, so one that is not in the drawing's list can be painted too.
 */
export function pintarCota(cena: Cena, cota: Medida) {
  const { px } = cena;
  const { a, b, ea, eb, n, d, m } = linhaDe(cota);
  const cor = CORES.marcaEscura;
  const terminal = desenho().ajustesCota?.terminal;
  linha(cena, [a, b], { cor });
  // `paraDentro` points from each end towards the other, so both arrows have their tips on the
  // ends and their bases 9 pixels inside.
  for (const [p, origem, paraDentro] of [
    [a, ea, 1],
    [b, eb, -1],
  ] as const) {
    // Steps along the line and across it are given in pixels and turned into centimetres, so the
    // end marks keep their size on screen at any zoom.
    const perto = (aoLongo: number, deLado: number) => somar(somar(p, d, aoLongo * px), n, deLado * px);
    // The extension line runs 5 pixels past the dimension line, on the side to which that is
    // offset. With an offset of 0 the sign is 0 and nothing sticks out.
    linha(cena, [origem, perto(0, Math.sign(cota.afast ?? 0) * 5)], { cor, peso: 0.6 });
    if (terminal === 'ponto') bolinha(cena, p, 2.5, cor);
    else if (terminal === 'seta') linha(cena, [p, perto(9 * paraDentro, 3), perto(9 * paraDentro, -3)], { fundo: cor });
    else linha(cena, [perto(-4, 4), perto(4, -4)], { cor, peso: 1.8 });
  }
  // `m` is in metres, and `cotado` takes centimetres. A name replaces the measure.
  escrever(cena, cota.nome || cotado(m * 100), entre(a, b), { cor, forte: true, angulo: rumo(a, b), abaixo: -9 });
}

export const COTAS: TipoDeElemento<'cotas'> = {
  lista: 'cotas',
  titulo: 'Cotas',
  icone: ICONES.cota,
  ordem: 90,
  forma: 'linha',
  camada: () => 'anotacoes',
  rotulo: (cota) => `Cota de ${cotado(distancia(...pontasDe(cota)))}`,
  pintar(cena, cotas) {
    for (const cota of cotas) pintarCota(cena, cota);
  },
  contorno: (cota) => [linhaDe(cota).a, linhaDe(cota).b],
  transformar: levarSegmento,
  // Only the part of the drag across the line counts, so the measured points stay. With an offset
  // of 30, a drag of 12 across and 50 along gives 42.
  arrastar: (cota, deslocamento) => (cota.afast = afastamentoAte(cota, somar(linhaDe(cota).a, deslocamento))),
  alcas: (cota) => alcasDoSegmento(cota, { faces: true }),
  propriedades: (cota) => [
    informacoes([['Medida', cotado(distancia(...pontasDe(cota)))]]),
    emGrade(
      campoNumero('Afastamento (cm)', cota.afast ?? 0, (cm) => (cota.afast = cm), { min: -5000, max: 5000 }),
      campoTexto('Texto no lugar da medida', cota.nome, (nome) => (cota.nome = nome)),
    ),
  ],
};

export const TAMANHO_DO_TEXTO = 24;
const ENTRELINHA = 1.25;
const CORES_DE_TEXTO = [
  [CORES.tinta, 'Preto'],
  [CORES.erro, 'Vermelho'],
  ['#1d4ed8', 'Azul'],
  ['#15803d', 'Verde'],
] as const;

/**
 * A size of 0 also falls back to 24, since such a text could not be seen.
 */
const tamanhoDo = (texto: Texto) => texto.tamanho || TAMANHO_DO_TEXTO;

export const TEXTOS: TipoDeElemento<'textos'> = {
  lista: 'textos',
  titulo: 'Textos',
  icone: ICONES.texto,
  ordem: 91,
  forma: 'area',
  camada: () => 'anotacoes',
  rotulo: ({ texto }) => texto.split('\n')[0] || 'Texto',
  solto: () => true,
  pintar({ ctx }, textos) {
    for (const texto of textos) {
      const linhas = texto.texto.split('\n');
      const tamanho = tamanhoDo(texto);
      // Saving and restoring around each text undoes its shift and turn; without that, the next
      // one would start from this one's place.
      ctx.save();
      ctx.translate(texto.x, texto.y);
      ctx.rotate(radianos(texto.rot ?? 0));
      ctx.font = fonte(tamanho);
      ctx.fillStyle = texto.cor ?? CORES.tinta;
      for (const [i, escrita] of linhas.entries()) {
        // The lines are spread evenly about the text's point, and 0.35 of the size lowers each
        // baseline so that the letters, not their feet, are centred. Two lines of size 24 have
        // baselines at −6.6 and 23.4.
        ctx.fillText(escrita, 0, tamanho * (0.35 + (i - (linhas.length - 1) / 2) * ENTRELINHA));
      }
      ctx.restore();
    }
  },
  contorno(texto) {
    const linhas = texto.texto.split('\n');
    // The width is an estimate of 0.6 of the size per letter, so no canvas is needed: 'Luz' at 24
    // takes 43.2 by 30. Counting at least two letters keeps a single one easy to hit.
    const letras = Math.max(2, ...linhas.map(({ length }) => length));
    return retangulo(texto, letras * tamanhoDo(texto) * 0.6, linhas.length * tamanhoDo(texto) * ENTRELINHA, texto.rot);
  },
  transformar(texto, levar, giro) {
    // The angle is brought back into one turn: 350 turned by 20 is stored as 10.
    Object.assign(texto, levar(texto), { rot: numaVolta((texto.rot ?? 0) + giro) });
  },
  // Emptying the field keeps the old text, as an empty one would leave nothing to see on the plan.
  propriedades: (texto) => [
    campoTexto('Texto', texto.texto, (novo) => (texto.texto = novo || texto.texto), { linhas: 3 }),
    emGrade(
      campoNumero('Tamanho (cm)', tamanhoDo(texto), (cm) => (texto.tamanho = cm), { min: 2, max: 500 }),
      campoNumero('Rotação (°)', texto.rot ?? 0, (rot) => (texto.rot = numaVolta(rot)), { max: 360 }),
      campoLista<string>('Cor', texto.cor ?? CORES.tinta, CORES_DE_TEXTO, (cor) => (texto.cor = cor)),
    ),
  ],
};
