/** Each main list of a large company must open about as fast as with 30 records, the first time after a start. */
import type { Page } from '@playwright/test';
import { EMPRESA_GRANDE, EMPRESA_PEQUENA, encherEmpresa, type Tamanho } from './apoio/empresa';
import { conferirRazao, mediana } from './apoio/medida';
import { comApp, medirToque } from './apoio/navegador';

const VEZES = 5;
const PAUSA_MS = 700;

/** What is tapped in the menu, or else among the screen's own tabs, and what only a row of the list shows. */
const LISTAS = [
  { nome: 'clients', entrada: 'Clientes', linha: /Belo Horizonte/ },
  { nome: 'catalogue', entrada: 'Produtos/Serviços', linha: /Peça \d/ },
  { nome: 'quotes', entrada: 'Orçamentos', linha: /Proposta \d/ },
  { nome: 'agenda', entrada: 'Agenda', linha: /Atendimentos · [1-9]/ },
  { nome: 'receipts', entrada: 'Recibos', linha: /Ref: Parcela/ },
  { nome: 'operations centre', entrada: 'Central de operações', linha: '[aria-label$="Sobre este grupo"]' },
  { nome: 'its orders', aba: 'Atendimentos', linha: '[aria-label="Buscar ordem de serviço"]' },
];

/** One start, and then each list in turn: none has been read before. */
async function abrirTodas(page: Page) {
  await page.reload();
  await page.getByRole('button', { name: 'Personalizar painel' }).waitFor();
  const tempos: number[] = [];
  for (const { entrada, aba, linha } of LISTAS) {
    if (entrada) await page.getByRole('tab', { name: 'Menu' }).click();
    await page.waitForTimeout(PAUSA_MS);
    const alvo = page.getByRole(entrada ? 'button' : 'tab', { name: entrada ?? aba, exact: true }).last();
    tempos.push(await medirToque(page, () => alvo.click(), linha));
  }
  await page.getByRole('tab', { name: 'Início' }).click(); // where the next start begins
  await page.waitForTimeout(PAUSA_MS);
  return tempos;
}

const comEmpresa = <T>(tamanho: Tamanho, medir: (page: Page) => Promise<T>) =>
  comApp((armazem) => encherEmpresa(armazem, tamanho), medir);

// The two phones take turns, so that a busy moment of the machine meets both.
const poucos: number[][] = [];
const muitos: number[][] = [];
await comEmpresa(EMPRESA_PEQUENA, (pequena) =>
  comEmpresa(EMPRESA_GRANDE, async (grande) => {
    for (let vez = 0; vez < VEZES; vez++) {
      poucos.push(await abrirTodas(pequena));
      muitos.push(await abrirTodas(grande));
    }
  }),
);
for (const [i, { nome }] of LISTAS.entries()) {
  const tipico = (vezes: number[][]) => mediana(vezes.map((tempos) => tempos[i] ?? Number.NaN));
  conferirRazao(nome, tipico(muitos), { nome: 'with 30 records', ms: tipico(poucos) }, 2);
}
