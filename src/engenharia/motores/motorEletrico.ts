import { piorEstado, ROT_ESTADO } from './alertas';
import { previsaoAmbiente, tipoAmbiente } from './eletrico/ambientes';
import { dimensionarFio, quedaTensao } from './eletrico/calculadoras';
import { calcular, VERSAO } from './eletrico/calcular';
import {
  capacidade,
  dimensionar,
  disjuntorPara,
  fatorAgrupamento,
  fatorTemperatura,
  queda,
  resistencia,
  secaoNeutro,
  secPE,
} from './eletrico/circuito';
import { config } from './eletrico/config';
import { CAT_DEMANDA, catPonto, demandaCat } from './eletrico/demanda';
import {
  fdValido,
  fpPonto,
  leituraPonto,
  ligacaoDoCircuito,
  numPotencia,
  potPonto,
  tensaoPonto,
} from './eletrico/pontos';
import { DISJUNTORES, LIGACOES, LIMITE_QUEDA, METODOS, ROT_METODOS, SECOES } from './eletrico/tabelas';
import { caminhoMaisLongo, quadros } from './eletrico/trajeto';
import { PerfisDistribuidora } from './perfisDistribuidora';

/**
 * Low-voltage installations by NBR 5410: sizing tables, single circuits and whole projects. Currents in A, sections
 * as text in mm², lengths in m, temperatures in °C. "Nothing" is always null, and no operation throws on bad data.
 */
export const MotorEletrico = Object.freeze({
  VERSAO,
  SECOES,
  METODOS,
  ROT_METODOS,
  DISJUNTORES,
  BROVELAS: LIGACOES,
  CAT_DEMANDA,
  ROT_ESTADO,
  LIMITE_QUEDA,
  secaoNeutro,
  previsaoAmbiente,
  tipoAmbiente,
  capacidade,
  fatorTemperatura,
  fatorAgrupamento,
  resistencia,
  queda,
  disjuntorPara,
  dimensionar,
  secPE,
  fdValido,
  numPotencia,
  potPonto,
  leituraPonto,
  catPonto,
  fpPonto,
  tensaoPonto,
  brovelaCircuito: ligacaoDoCircuito,
  demandaCat,
  config,
  quadros,
  caminhoMaisLongo,
  piorEstado,
  calcular,
  dimensionarFio,
  quedaTensao,
  perfis: PerfisDistribuidora,
});
