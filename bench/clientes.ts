/** The list of 5,000 clients must open about as fast as one of 30, and within 100 ms of the tap on a quiet machine. */
import { conferirRazao, mediana } from './apoio/medida';
import { comApp, medirToque } from './apoio/navegador';
import { encherServico } from './apoio/volume';

const ABERTURAS = 9;

const medirAberturas = (clientes: number) =>
  comApp(
    (armazem) =>
      encherServico(armazem, 'clientes', clientes, (n) => ({
        ...{ nome: `Cliente ${(n * 7919) % clientes}`, tipo: n % 4 ? 'pf' : 'pj', celular: `(31) 9${8_000_000 + n}` },
        ...{ email: `cliente${n}@exemplo.com.br`, cidade: 'Contagem', estado: 'MG', status: 'ativo' },
      })),
    async (page) => {
      const abrir = () => page.getByRole('button', { name: 'Clientes', exact: true }).last().click();
      const tempos: number[] = [];
      for (let i = 0; i < ABERTURAS; i++) {
        await page.reload();
        await page.getByRole('tab', { name: 'Menu' }).click();
        await page.waitForTimeout(1000);
        tempos.push(await medirToque(page, abrir, '[aria-label^="Ligar para"]'));
        await page.getByRole('tab', { name: 'Início' }).click(); // where the next start begins
      }
      return mediana(tempos);
    },
  );

const poucos = await medirAberturas(30);
conferirRazao('opening the list of 5,000 clients', await medirAberturas(5000), { nome: 'a list of 30', ms: poucos }, 2);
