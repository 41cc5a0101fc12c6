/** With 5,000 orders on the phone one opens within 100 ms of the tap; a report with 40 photos stays under 20 MB. */
import fs from 'node:fs';
import { abrirDoMenu } from '../e2e/apoio';
import { clienteNaLista } from '../e2e/gestos/clientes';
import { conferirTamanho, conferirTempo, mediana } from './apoio/medida';
import { comApp, medirToque } from './apoio/navegador';
import { encherServico } from './apoio/volume';

const ABERTURAS = 7;
const FOTOS = 40;

/** As large as a camera's, with shapes and grain, so that it compresses no better than a photo. */
const FOTO = `(() => {
  const tela = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 });
  const pincel = tela.getContext('2d');
  for (let i = 0; i < 120000; i++) {
    const lado = i < 600 ? 700 : 3 + (i % 14);
    pincel.fillStyle = 'hsla(' + Math.random() * 360 + ',35%,' + (20 + Math.random() * 60) + '%,' + (i < 600 ? 1 : 0.4) + ')';
    pincel.fillRect(Math.random() * 4300 - 300, Math.random() * 3300 - 300, lado, lado);
  }
  return tela.toDataURL('image/jpeg', 0.9).split(',')[1];
})()`;

await comApp(
  (armazem) =>
    encherServico(armazem, 'os', 5000, (n) => ({
      numero: `OS-${n + 1000}-2025`,
      titulo: `Serviço ${n}`,
      status: n % 3 ? 'concluida' : 'aberta',
      cliente_nome: `Cliente ${n}`,
      data_prevista: `2025-0${1 + (n % 9)}-1${n % 10}`,
    })),
  async (page) => {
    const botao = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
    const tempos: number[] = [];
    for (let i = 0; i < ABERTURAS; i++) {
      // An order is left for the operations centre; the clients' pages wait where they were.
      if (i > 0) await botao('Voltar').click();
      await abrirDoMenu(page, 'Clientes');
      if (i === 0) await clienteNaLista(page, 'Ana Beatriz Moura').click();
      await page.waitForTimeout(1000);
      tempos.push(await medirToque(page, () => botao(/OS.?\d{4}/).click(), '[aria-label="Mais ações da OS"]'));
    }
    conferirTempo('opening one of 5,000 orders', mediana(tempos), 100);

    const buffer = Buffer.from(await page.evaluate<string>(FOTO), 'base64');
    await page.getByRole('tab', { name: 'Execução' }).click();
    await botao('Foto').click();
    for (let n = 1; n <= FOTOS; n++) {
      const seletor = page.waitForEvent('filechooser');
      await botao('Galeria').click();
      await (await seletor).setFiles({ name: 'foto.jpg', mimeType: 'image/jpeg', buffer });
      await page.getByText(new RegExp(`^${n} fotos?$`)).waitFor();
    }
    await botao('Voltar').click();
    await botao('Mais ações da OS').click();
    await botao('Documento da OS').click();
    await botao('Compartilhar').waitFor({ timeout: 120_000 });
    const baixando = page.waitForEvent('download');
    await botao('Compartilhar').click();
    const html = fs.readFileSync(await (await baixando).path(), 'utf8');
    if (html.split('data:image/jpeg').length <= FOTOS) throw new Error('The report lacks photos.');
    conferirTamanho(`a report with ${FOTOS} photos`, html.length, 20);
  },
);
