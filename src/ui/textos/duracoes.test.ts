import { expect, test } from 'vitest';
import { duracaoCurta, duracaoDaVisita, duracaoEspacada, duracaoOS, duracaoPrevista, fmtMin } from './duracoes';

test.each<[(valor: never) => string, unknown[], string[]]>([
  [duracaoCurta, [45, 480, 65], ['45min', '8h', '1h05']],
  [duracaoDaVisita, [null, 'x', 59, 60, 125], ['', '', '59 min', '1h', '2h05']],
  [fmtMin, [45, 59.6, 75, -3], ['45 min', '1h00', '1h15', '0 min']],
  [duracaoEspacada, [0, 45, 120, 125], ['', '45 min', '2 h', '2 h 5 min']],
  [duracaoOS, [0.004, null, 0.01, '0.5', 1.5, 2], ['< 1 min', '< 1 min', '1 min', '30 min', '1h 30min', '2h 00min']],
  [
    duracaoPrevista,
    [0, null, 45, 60, 90, 120],
    ['', '', '45 min previstos', '1 hora previstas', '1 hora e 30 min previstas', '2 horas previstas'],
  ],
])('%o', (escrever, valores, textos) => expect(valores.map((valor) => escrever(valor as never))).toEqual(textos));
