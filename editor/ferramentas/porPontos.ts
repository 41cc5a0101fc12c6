/** Tools that draw from point to point: by taps, by drags, or by typed lengths and angles. */
import { lerNumero } from '@/core/numeros';
import type { Ponto } from '@/engenharia/desenho';
import { caixaDe, direcao, distancia, entre, limpo, rumo, somar } from '../modelo/plano';
import { andarAtual } from '../nucleo/estado';
import { bolinha, type Cena, CORES, cotado, destacarMedida, linha } from '../planta/cena';
import { type Encaixe, encaixar, type OpcoesDeEncaixe } from '../planta/encaixe';
import { centroDaVista, emCm, revelar } from '../planta/vista';
import { avisar } from '../ui/avisos';
import { botaoDeAplicar, lerMetros, medidaDigitada, segmentos } from './entradas';
import { atualizarFerramenta, type Ferramenta } from './ferramenta';

interface Modelo
  extends Pick<Ferramenta, 'id' | 'nome' | 'icone' | 'grupo' | 'dinc' | 'dinRecolhido' | 'opcoes' | 'botaoDaDica'> {
  /** the hint before the first point, before the second…; the last one stays */
  dicas: string[];
  encaixe?: OpcoesDeEncaixe;
  /** From this point on (counted from 0) the finger is taken as it is, and nothing is typed. */
  livreDesde?: number;
  /** Called with all points after each new one; true ends the line. */
  aoPonto(pontos: Encaixe[]): boolean;
  /** Called when the user ends a line of two points or more. */
  aoConfirmar?(pontos: Encaixe[]): void;
  /** Paints the line so far; the last point may be the finger's. */
  previa?(cena: Cena, pontos: Ponto[]): void;
}

/** Typed angles count as on paper: from the right, anticlockwise. */
const SETAS = [
  [0, '→'],
  [270, '↓'],
  [180, '←'],
  [90, '↑'],
  [null, '∠'],
] as const;

export function ferramentaPorPontos(modelo: Modelo): Ferramenta {
  let pontos: Encaixe[] = [];
  let dedo: Encaixe | null = null;
  const digitado = { metros: '', angulo: '0' };
  /** null while the angle is typed */
  let seta: number | null = 0;

  const livre = () => pontos.length >= (modelo.livreDesde ?? Infinity);
  const mirar = (p: Ponto): Encaixe =>
    livre() ? { p: limpo(p) } : encaixar(andarAtual(), p, { ...modelo.encaixe, de: pontos.at(-1)?.p });

  function reiniciar() {
    pontos = [];
    dedo = null;
  }

  function confirmar() {
    if (pontos.length >= 2) modelo.aoConfirmar?.(pontos);
    reiniciar();
    atualizarFerramenta();
  }

  function marcar(ponto: Encaixe) {
    dedo = null;
    pontos.push(ponto);
    if (modelo.aoPonto(pontos)) reiniciar();
    atualizarFerramenta();
  }

  const noUltimo = (p: Ponto, alcance: number) => pontos.slice(-1).some((ultimo) => distancia(ultimo.p, p) < alcance);

  function aplicarDigitado() {
    const cm = lerMetros(digitado.metros);
    const angulo = lerNumero(digitado.angulo);
    if (cm === null) return;
    if (angulo === null) return avisar('Digite o ângulo em graus, ou toque numa seta.');
    if (pontos.length === 0) marcar(mirar(somar(centroDaVista(), direcao(-angulo), -cm / 2)));
    const de = pontos.at(-1)?.p;
    if (!de) return;
    const p = limpo(somar(de, direcao(-angulo), cm));
    marcar({ p });
    revelar(caixaDe([de, p]));
  }

  return {
    dinRecolhido: true,
    ...modelo,
    dica: () => modelo.dicas[Math.min(pontos.length, modelo.dicas.length - 1)] ?? '',
    emCurso: () => pontos.length > 0,
    reiniciar,
    confirmar,
    din: () =>
      !livre() && [
        medidaDigitada('Medida (m)', digitado.metros, (texto) => (digitado.metros = texto), aplicarDigitado),
        segmentos('Direção', seta, SETAS, (nova) => {
          seta = nova;
          if (nova !== null) digitado.angulo = String(nova);
        }),
        seta === null &&
          medidaDigitada('Ângulo (°)', digitado.angulo, (texto) => (digitado.angulo = texto), aplicarDigitado),
        botaoDeAplicar('Traçar', aplicarDigitado),
      ],
    tocar(p) {
      const ponto = mirar(p);
      if (!livre() && (noUltimo(p, emCm(12)) || noUltimo(ponto.p, 1))) confirmar();
      else marcar(ponto);
    },
    arrastar(inicio) {
      const comecou = pontos.length === 0;
      if (comecou) marcar(mirar(inicio));
      const cancelar = () => {
        dedo = null;
        if (comecou) reiniciar();
        atualizarFerramenta();
      };
      return {
        mover: (p) => (dedo = mirar(p)),
        soltar: () => (dedo && !noUltimo(dedo.p, 1) ? marcar(dedo) : cancelar()),
        cancelar,
      };
    },
    apontar: (p) => (dedo = mirar(p)),
    pintar(cena) {
      const todos = [...pontos, ...(dedo ? [dedo] : [])].map(({ p }) => p);
      const de = pontos.at(-1)?.p;
      if (modelo.previa) modelo.previa(cena, todos);
      else linha(cena, todos, { cor: CORES.marca, peso: 2.5 });
      // Where the typed measure would lead.
      const metros = lerNumero(digitado.metros);
      const angulo = lerNumero(digitado.angulo);
      if (de && !dedo && !livre() && metros && angulo !== null) {
        linha(cena, [de, somar(de, direcao(-angulo), metros * 100)], { cor: CORES.marca, peso: 1.5, dash: [5, 5] });
      }
      if (de) bolinha(cena, de, 6, CORES.papel, CORES.marcaEscura);
      if (de && dedo && !livre())
        destacarMedida(cena, cotado(distancia(de, dedo.p)), entre(de, dedo.p), rumo(de, dedo.p));
    },
  };
}
