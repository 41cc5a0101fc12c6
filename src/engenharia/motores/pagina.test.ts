/*
 * Runs the engine scripts made for a web page in a separate VM context and compares their answers
 * with the modules imported here. Both sides get the same `casa` and `ambiente`, and most answers
 * are compared as JSON text, so key order counts too.
 */
import vm from 'node:vm';
import { expect, it } from 'vitest';
import { motoresDaPagina } from '../../../scripts/motores-pagina.mjs';
import { ambiente, casa } from './casaDeTeste';
import { MotorEletrico } from './motorEletrico';
import { PerfisDistribuidora } from './perfisDistribuidora';
import { SolarFV } from './solarFV';

it('answers in a web page exactly as in the app', async () => {
  const [perfis, eletrico, solar] = await motoresDaPagina();
  const pagina = vm.createContext({ casa, ambiente });
  const naPagina = (codigo = '') => vm.runInContext(codigo, pagina);
  naPagina(perfis?.codigo);
  naPagina(eletrico?.codigo);
  // The solar script has not run yet: the calculation must still answer, with an inactive plant.
  expect(naPagina('MotorEletrico.calcular(casa(), ambiente).solar')).toMatchObject({ ativo: false });
  naPagina(solar?.codigo);

  for (const [nome, motor] of Object.entries({ PerfisDistribuidora, MotorEletrico, SolarFV })) {
    expect(naPagina(`JSON.stringify([Object.keys(${nome}), ${nome}])`)).toBe(
      JSON.stringify([Object.keys(motor), motor]),
    );
  }
  expect(naPagina('MotorEletrico.perfis === PerfisDistribuidora')).toBe(true);

  const resultado = MotorEletrico.calcular(casa(), ambiente);
  expect(resultado.solar.ativo).toBe(true);
  // Undeclared, `el` becomes a global of the context, which the next expression reads.
  expect(naPagina('JSON.stringify(el = MotorEletrico.calcular(casa(), ambiente))')).toBe(JSON.stringify(resultado));
  expect(naPagina('JSON.stringify(SolarFV.blocosPdf(el.solar, el))')).toBe(
    JSON.stringify(SolarFV.blocosPdf(resultado.solar, resultado)),
  );
});
