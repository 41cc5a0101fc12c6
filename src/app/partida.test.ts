import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const REGISTRO = /^(aoLimparDados|aoEnviarAutomaticamente|registrarPreferencias|preencherGanchos\w*|definirTarefa)\(/m;

test('no module registers something that would be missed until its first use', () => {
  const partida = readFileSync('src/app/partida.ts', 'utf8');
  const esquecidos = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((arquivo) => /(?<!\.test)\.tsx?$/.test(arquivo) && REGISTRO.test(readFileSync(`src/${arquivo}`, 'utf8')))
    .filter(
      (arquivo) => arquivo !== 'app/partida.ts' && !partida.includes(`import '@/${arquivo.replace(/\.tsx?$/, '')}'`),
    );
  expect(esquecidos, "register it in the feature's aoIniciar").toEqual([]);
});
