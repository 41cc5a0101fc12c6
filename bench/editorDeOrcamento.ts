/** A keystroke in a quote of 200 lines must cost at most 3 times one in a quote of 5. */
import type { Page } from '@playwright/test';
import type { Armazem } from '@service/base/armazem';
import { EMPRESA_DEMO } from '@service/demo';
import { conferirRazao, mediana } from './apoio/medida';
import { comApp } from './apoio/navegador';

function semear(armazem: Armazem) {
  for (const linhas of [5, 200]) {
    const orcamento = { cliente_nome: `Obra de ${linhas} linhas`, status: 'enviado', criado_em: armazem.agora() };
    const { id: orcamento_id } = armazem.gravar(EMPRESA_DEMO, 'orcamentos', { ...orcamento, numero: `${linhas}-2026` });
    for (let ordem = 0; ordem < linhas; ordem++)
      armazem.gravar(EMPRESA_DEMO, 'orcamento_itens', {
        orcamento_id,
        ordem,
        tipo: 'servico',
        descricao: `Ponto ${ordem}`,
        quantidade: 1,
        preco_unit: 80,
        total: 80,
      });
  }
}

/** From the key's input until the page is laid out again. */
async function medirTeclas(page: Page, linhas: number) {
  await page.getByRole('tab', { name: 'Orçamentos' }).click();
  await page.getByRole('button', { name: `Obra de ${linhas} linhas` }).click();
  await page.getByRole('button', { name: 'Editar orçamento' }).click();
  await page.getByLabel('Preço de Ponto 1', { exact: true }).click();
  await page.waitForTimeout(2000);
  const tempos = await page.evaluateHandle(() => {
    const medidos: number[] = [];
    let inicio = 0;
    addEventListener(
      'input',
      () => {
        inicio = performance.now();
      },
      true,
    );
    addEventListener('input', () => {
      document.body.getBoundingClientRect();
      medidos.push(performance.now() - inicio);
    });
    return medidos;
  });
  for (let vez = 0; vez < 20; vez++) {
    await page.keyboard.press('7', { delay: 60 });
    await page.keyboard.press('Backspace', { delay: 60 });
  }
  return mediana(await tempos.jsonValue());
}

await comApp(semear, async (page) => {
  const curto = await medirTeclas(page, 5);
  await page.getByRole('button', { name: 'Salvar', exact: true }).click();
  await page.getByRole('button', { name: 'Editar orçamento' }).waitFor();
  await page.getByRole('button', { name: 'Voltar' }).last().click();
  conferirRazao(
    'a keystroke in a quote of 200 lines',
    await medirTeclas(page, 200),
    { nome: 'one of 5', ms: curto },
    3,
  );
});
