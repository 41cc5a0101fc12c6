import { semearDemo } from '@service/demo';
import { criarServico } from '@service/servidor';
import { onTestFinished } from 'vitest';

/** A service with the demo company, for the running test. */
export async function abrirServico() {
  const servico = await criarServico({ semear: semearDemo });
  onTestFinished(servico.fechar);
  return servico;
}
