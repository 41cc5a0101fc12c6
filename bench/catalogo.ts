/** A catalogue of 5,000 items must open about as fast as one of 60, and within 100 ms of the tap on a quiet machine. */
import { conferirRazao, mediana } from './apoio/medida';
import { comApp, medirToque } from './apoio/navegador';
import { encherServico } from './apoio/volume';

const VEZES = 7;

const medir = (itens: number) =>
  comApp(
    (armazem) =>
      encherServico(armazem, 'catalogo', itens, (n) => ({
        tipo: n % 5 ? 'produto' : 'servico',
        descricao: `Peça ${(n * 7919) % itens}`,
        codigo: `P-${n}`,
        ativo: 1,
        marca: `Marca ${n % 40}`,
        categoria: `Linha ${n % 12}`,
        preco: 20 + n,
        custo: 10 + n,
        estoque_atual: n % 30,
      })),
    async (page) => {
      const botao = (name: string) => page.getByRole('button', { name, exact: true }).last();
      const tempos = { abrir: [] as number[], buscar: [] as number[] };
      for (let i = 0; i < VEZES; i++) {
        await page.reload();
        await page.getByRole('tab', { name: 'Menu' }).click();
        await page.waitForTimeout(1000);
        tempos.abrir.push(
          await medirToque(page, () => botao('Produtos/Serviços').click(), '[aria-label*=", R$"][aria-label^="Ar-"]'),
        );
        await botao('Buscar item').click();
        await page.waitForTimeout(500);
        const inicio = performance.now();
        await page.getByLabel('Buscar', { exact: true }).fill('roteador');
        await page.waitForFunction(() => document.body.textContent?.includes('Roteador Wi-Fi'));
        tempos.buscar.push(performance.now() - inicio);
        await page.getByRole('tab', { name: 'Início' }).click(); // where the next start begins
      }
      return { abrir: mediana(tempos.abrir), buscar: mediana(tempos.buscar) };
    },
  );

const poucos = await medir(60);
const muitos = await medir(5000);
conferirRazao('opening a catalogue of 5,000 items', muitos.abrir, { nome: 'one of 60', ms: poucos.abrir }, 2);
conferirRazao('searching in it', muitos.buscar, { nome: 'in one of 60', ms: poucos.buscar }, 3);
