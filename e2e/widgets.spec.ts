/*
 * Drives the widget gallery in a real browser, finding controls by role, label or visible text as
 * a user would, then waiting for the page to show the outcome. Before a test runs, the gallery is
 * opened and its Carga region awaited, so the steps can assume a rendered page. Within a test the
 * steps build on one another: what one leaves in a field or dialog is the starting point of the
 * next. Most checks retry until they hold; a fixed pause or a single immediate reading appears
 * where retrying would hide the behaviour under test.
 */
import { botao, digitar, expect, responder, test } from './apoio';

test.beforeEach(async ({ page }) => {
  await page.goto('/?galeria');
  await page.getByRole('region', { name: 'Carga' }).waitFor(); // a busy machine takes its time
});

test('an amount is typed in cents and handed out as a decimal', async ({ page }) => {
  const valor = page.getByLabel('Valor', { exact: true });
  const secao = page.getByRole('region', { name: 'Data e dinheiro' });
  await valor.focus();
  // The rows are one continuous typing session, so their order matters. Digits enter from the
  // right as cents: 1, 5, 0, 0 make 1500 cents, shown as 15,00 and stored as 15; Backspace drops
  // the last digit, back to 150 cents. A lone zero is stored but leaves the field looking empty.
  for (const [tecla, mostrado, guardado] of [
    ['0', '', '0'],
    ['1', '0,01', '0.01'],
    ['5', '0,15', '0.15'],
    ['0', '1,50', '1.5'],
    ['0', '15,00', '15'],
    ['Backspace', '1,50', '1.5'],
  ] as const) {
    await page.keyboard.press(tecla);
    await expect(valor).toHaveValue(mostrado);
    // Without the exact match, the first row's "Guardado: 0" would also be found inside "Guardado:
    // 0.01".
    await expect(secao.getByText(`Guardado: ${guardado}`, { exact: true })).toBeVisible();
  }
  await page.getByRole('button', { name: 'Preencher' }).click();
  await expect(valor).toHaveValue('1.234.567,80');
  await page.getByRole('button', { name: 'Limpar' }).click();
  await expect(valor).toHaveValue('');
});

test('a date is checked once complete, and half a date survives its own echo', async ({ page }) => {
  const dia = page.getByLabel('Nascimento');
  const secao = page.getByRole('region', { name: 'Data e dinheiro' });
  // Only digits are typed; the field puts in the slashes. April has 30 days, so the eighth digit
  // completes a date that does not exist.
  await dia.pressSequentially('31042025');
  await expect(dia).toHaveValue('31/04/2025');
  await expect(secao.getByText('Data inválida')).toBeVisible();
  // Seven digits are an unfinished date, not a wrong one: the message goes, while the text typed
  // so far must stay.
  await dia.press('Backspace');
  await expect(secao.getByText('Data inválida')).toBeHidden();
  await expect(dia).toHaveValue('31/04/202');

  await page.getByRole('button', { name: 'Preencher' }).click();
  await expect(dia).toHaveValue('29/02/2024');
  await expect(secao.getByText('Guardado: 2024-02-29')).toBeVisible();
  // The caret is moved to the end first, so that Backspace takes the last digit of the year and
  // not one from the middle.
  await dia.press('End');
  await dia.press('Backspace');
  await expect(dia).toHaveValue('29/02/202');
  // The half date withdraws the stored value, and the field must still keep its nine characters
  // when that change comes back to it.
  await expect(secao.getByText('Guardado: 2024-02-29')).toBeHidden();
});

test('the calendar turns its months and hands out the distance in days', async ({ page }) => {
  // Fixes what the page reads as now, while its timers go on running. At 15:00 UTC it is 31
  // January in Brazil too, which makes the 30th a past day.
  await page.clock.setFixedTime('2025-01-31T15:00:00Z');
  const abrir = page.getByRole('button', { name: 'Data da visita' });
  // The exact name matters: "2 de fevereiro de 2025" is also the ending of the names for the 12th
  // and the 22nd.
  const dia = (nome: string) => page.getByRole('button', { name: nome, exact: true });
  await abrir.click();
  await expect(dia('30 de janeiro de 2025')).toBeDisabled();
  await dia('31 de janeiro de 2025').click();
  await expect(page.getByText('Distância: 1')).toBeVisible();

  await abrir.click();
  await dia('Mês anterior').click();
  await expect(page.getByText('Dezembro 2024')).toBeVisible();
  // From December, two steps forward cross the new year and reach February. Starting on a 31st is
  // the hard case, since a step that kept the day would ask for 31 February and roll over into
  // March.
  await dia('Próximo mês').click();
  await dia('Próximo mês').click();
  await expect(page.getByText('Fevereiro 2025')).toBeVisible();
  await dia('2 de fevereiro de 2025').click();
  await expect(page.getByText('Distância: 2')).toBeVisible();
  await expect(abrir).toContainText('2 de fevereiro de 2025');
});

test('a question with many answers takes one, and a tap outside cancels it', async ({ page }) => {
  const resposta = page.getByRole('region', { name: 'Perguntas' }).getByRole('status');
  const perguntar = page.getByRole('button', { name: 'Perguntar' });
  await perguntar.click();
  await page.getByRole('button', { name: 'Sair e guardar no aparelho' }).click();
  await expect(resposta).toHaveText('Sair e guardar no aparelho');
  await perguntar.click();
  await page.getByRole('heading', { name: 'Sair da conta?' }).waitFor();
  // Until the sheet has risen, a tap outside is taken for the second one of a hasty opening.
  await page.waitForTimeout(350);
  // A click by coordinates waits for no element, so the heading and the pause before it are what
  // guarantee that the sheet is there to be cancelled.
  await page.mouse.click(200, 50);
  await expect(resposta).toHaveText('Cancelar');
});

test('what could not be loaded says so and can be tried again', async ({ page }) => {
  const carga = page.getByRole('region', { name: 'Carga' });
  await expect(carga.getByText('O serviço está em manutenção.')).toBeVisible();
  await carga.getByRole('button', { name: 'Tentar de novo' }).click();
  await expect(carga.getByText('Disjuntor 20 A')).toBeVisible();
});

test('only the newest answer is shown, and never content of another subject', async ({ page }) => {
  const carga = page.getByRole('region', { name: 'Carga' });
  const escolher = (nome: string) => carga.getByRole('button', { name: nome, exact: true }).click();
  const daSemana = carga.getByText('Visitas de Ana: semana');
  await expect(daSemana).toBeVisible();
  // The week already on screen stays while the year of the same person is being fetched.
  await escolher('ano');
  await expect(daSemana).toBeVisible();
  await escolher('semana');
  // Leaves time for the overtaken answer for "ano" to arrive. Checked at once, the week would
  // still be visible and prove nothing.
  await page.waitForTimeout(1000);
  await expect(daSemana).toBeVisible();

  await escolher('ano');
  await escolher('Bruno');
  // Reads the page once, without retrying. A waiting check would also pass if Ana's visits
  // lingered under Bruno's name for a moment before going.
  expect(await daSemana.isVisible()).toBe(false);
  await expect(carga.getByText('Visitas de Bruno: ano')).toBeVisible();
});

test('a signature and a shrunk photo reach a document', async ({ page }) => {
  const secao = page.getByRole('region', { name: 'Documentos' });
  const quadro = (n: number) => secao.locator('iframe').nth(n).contentFrame();
  const prancheta = quadro(0);
  const ampla = quadro(1);
  const previa = quadro(2);
  // Gives the image's own pixel size, not its size on the page. Reading can fail while the preview
  // reloads; the text returned then equals no expected size, so the poll simply tries again.
  const medidas = (nome: string) =>
    previa
      .getByAltText(nome)
      .evaluate((imagem: HTMLImageElement) => [imagem.naturalWidth, imagem.naturalHeight])
      .catch(() => 'loading anew');
  const riscar = (onde: typeof ampla) =>
    onde
      .locator('canvas')
      .dragTo(onde.locator('canvas'), { sourcePosition: { x: 40, y: 40 }, targetPosition: { x: 200, y: 90 } });

  // A click without a drag draws no stroke, and saving the untouched wide pad must not put a
  // signature into the preview either.
  await prancheta.locator('canvas').click();
  await ampla.getByRole('button', { name: 'Salvar' }).click();
  await expect(previa.getByAltText('Assinatura')).toBeHidden();
  // This pad hands over its drawing as soon as the stroke ends, whereas the wide one below needs
  // Salvar.
  await riscar(prancheta);
  await expect.poll(() => medidas('Assinatura')).toEqual([360, 160]);
  await prancheta.getByRole('button', { name: 'Limpar' }).click();
  await expect(previa.getByAltText('Assinatura')).toBeHidden();
  await riscar(ampla);
  await ampla.getByRole('button', { name: 'Salvar' }).click();
  await expect(previa.getByAltText('Assinatura')).toBeVisible();

  const foto = await page.evaluate(() =>
    Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 }).toDataURL('image/jpeg'),
  );
  // Listening starts before the click, because a chooser that opened first would be missed.
  const escolha = page.waitForEvent('filechooser');
  await secao.getByRole('button', { name: 'Escolher foto' }).click();
  const buffer = Buffer.from(foto.replace(/^.*,/, ''), 'base64');
  await (await escolha).setFiles({ name: 'telhado.jpg', mimeType: 'image/jpeg', buffer });
  // 4000 by 3000 shrinks to 640 by 480: both sides times 0.16, so the 4:3 shape is kept.
  await expect.poll(() => medidas('Foto')).toEqual([640, 480]);
});

test('pages merge, and a hasty double tap asks once and tells the failure', async ({ page }) => {
  // Both clicks happen inside one call in the page, with none of Playwright's waiting between
  // them, so the second comes before a button disabled by a later redraw could stop it.
  const duasVezes = (nome: string) =>
    botao(page, nome).evaluate((elemento: HTMLElement) => [elemento.click(), elemento.click()]);
  await expect(page.getByText('Linhas: 1, 2', { exact: true })).toBeVisible();
  // Only row 3 may be added. A page fetched twice and appended twice would read "1, 2, 3, 3" and
  // fail the exact match.
  await duasVezes('Carregar mais');
  await expect(page.getByText('Linhas: 1, 2, 3', { exact: true })).toBeVisible();
  await botao(page, 'Carregar mais').click();
  await expect(page.getByText('Linhas: 1, 2, 3, 4', { exact: true })).toBeVisible();
  await expect(botao(page, 'Carregar mais')).toBeDisabled();

  await duasVezes('Excluir tudo');
  await expect(page.getByRole('alertdialog')).toHaveCount(1);
  // Nothing is at work while the question waits.
  await expect(page.locator('[aria-label="Excluir tudo"]')).toHaveAttribute('aria-busy', 'false');
  const excluir = page.getByRole('alertdialog').getByRole('button', { name: 'Excluir' });
  await excluir.dispatchEvent('click', { detail: 2 }); // where the second tap of a double one may fall
  await excluir.dblclick();
  await expect(page.getByRole('alertdialog', { name: 'Erro' })).toContainText('Nada foi excluído.');
  await responder(page, 'Erro', 'OK');
  await expect(botao(page, 'Excluir tudo')).toBeEnabled();
});

test('a changed form asks before it is left, unless it was saved', async ({ page }) => {
  const nota = page.getByLabel('Nota', { exact: true });
  await botao(page, 'Escrever nota').click();
  await nota.fill('Trocar o disjuntor');
  await botao(page, 'Deixar a nota').click();
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await expect(nota).toHaveValue('Trocar o disjuntor');
  await botao(page, 'Deixar a nota').click();
  await responder(page, 'Descartar alterações?', 'Descartar');
  await expect(nota).toBeHidden();

  await botao(page, 'Escrever nota').click();
  await nota.fill('Levar escada');
  await botao(page, 'Guardar nota').click();
  await expect(nota).toBeHidden();
});

test('a form leads: Enter goes to the next field, and a refusal to the faulty one', async ({ page }) => {
  const tela = page.getByRole('region', { name: 'Tela', exact: true });
  await tela.getByLabel('Obra').press('Enter');
  await expect(tela.getByLabel('Rua')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(tela.getByLabel('Andar')).toBeFocused();

  // Puts the top of the section in view so that Portaria starts at least partly off screen;
  // otherwise seeing the message later would not show that the form had moved to it.
  await tela.evaluate((secao) => secao.scrollIntoView());
  await expect(tela.getByLabel('Portaria')).not.toBeInViewport({ ratio: 1 });
  await tela.getByRole('button', { name: 'Conferir' }).click();
  await expect(tela.getByText('Falta o contato.')).toBeInViewport();
  await digitar(tela, 'Portaria', 'Seu Jorge');
  await expect(tela.getByText('Falta o contato.')).toBeHidden();
});

test('the space bar ticks a box and turns a switch, once each', async ({ page }) => {
  const caixa = page.getByRole('checkbox', { name: /^Lembrar o cliente/ });
  const interruptor = page.getByRole('switch', { name: 'Lembrete ligado' }); // of the same reminder
  await expect(interruptor).toBeChecked();
  await caixa.press('Space');
  // Box and switch show the same reminder. A key press handled twice would turn it off and on
  // again, and this check would fail.
  await expect(interruptor).not.toBeChecked();
  await interruptor.press('Space');
  await expect(caixa).toBeChecked();
});
