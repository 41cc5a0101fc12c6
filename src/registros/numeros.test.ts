import { expect, test } from 'vitest';
import { comOs, comOsUmaVez, nomeDaOs, numeroOS, semOs, semOsRepetido } from './numeros';

test.each<[(numero: never) => string, unknown[], string[]]>([
  [numeroOS, ['OS-0012-2025', 'os 7', 'OS - 7', 123, null], ['OS #0012-2025', 'OS #7', 'OS #7', 'OS #123', 'OS #']],
  [nomeDaOs, ['OS-0012-2025', 7], ['OS 0012-2025', 'OS 7']],
  [semOs, ['OS #-0007-2025'], ['0007-2025']],
  [comOs, [15, null, 'OS-0007-2025', 'OSCAR'], ['OS 15', 'OS', 'OS-0007-2025', 'OS OSCAR']],
  [semOsRepetido, ['OS OS-0042 · Ana', 'OS 42', null], ['OS-0042 · Ana', 'OS 42', '']],
  [comOsUmaVez, ['OS OS-0042 · Ana', 'OS 42'], ['OS 0042 · Ana', 'OS 42']],
])('%o', (escrever, numeros, textos) => expect(numeros.map((numero) => escrever(numero as never))).toEqual(textos));
