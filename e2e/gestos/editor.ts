/** The project editor's page on its own, with the least that a host must do for it. */
import { test as base, expect, type Page } from '@playwright/test';
import type { Desenho, Ponto } from '@/engenharia/desenho';
import type { CopiaDeRecuperacao, MensagemDaPagina, PadroesDeMaterial } from '@/engenharia/protocolo';

/** Fails on any error in the page's console. */
export const test = base.extend({
  page: async ({ page }, usar) => {
    const erros: string[] = [];
    page.on('pageerror', (erro) => erros.push(String(erro.stack)));
    page.on('console', (linha) => linha.type() === 'error' && erros.push(linha.text()));
    await usar(page);
    expect(erros).toEqual([]);
  },
});

const PRODUTOS = [
  { id: 71, id_local: 71, nome: 'Câmera IP 2 MP bullet' },
  { id: null, id_local: -4, nome: 'Cabo Cat5e azul' },
];

/** What outlives the page, as the phone would keep it. */
export interface Guardado {
  desenho?: unknown;
  bloqueado?: boolean;
  padroes?: PadroesDeMaterial;
  copia?: CopiaDeRecuperacao | null;
}

let construida: Promise<string> | undefined;

export async function abrirEditor(page: Page, guardado: Guardado = {}) {
  const { biblioteca3D, paginaDoEditor } = await import('../../scripts/editor-pagina.mjs');
  const mensagens: MensagemDaPagina[] = [];
  const chamar = (nome: string, ...argumentos: unknown[]) =>
    page.evaluate(`globalThis.${nome}?.(...${JSON.stringify(argumentos)})`);

  async function responder(mensagem: MensagemDaPagina) {
    mensagens.push(mensagem);
    if (mensagem.tipo === 'save') {
      guardado.desenho = mensagem.dados;
      await chamar('saveOk', '10:30', mensagem.ver);
    } else if (mensagem.tipo === 'recuperacao') {
      if (mensagem.op === 'gravar') guardado.copia = mensagem.registro;
      if (mensagem.op === 'limpar' && guardado.copia?.token === mensagem.token) guardado.copia = null;
      await chamar('recuperacaoResposta', { ...mensagem, registro: mensagem.op === 'ler' ? guardado.copia : null });
    } else if (mensagem.tipo === 'prodSearch' || mensagem.tipo === 'bomProdSearch') {
      await chamar(mensagem.tipo.replace('Search', 'Result'), mensagem.reqId, PRODUTOS);
    } else if (mensagem.tipo === 'need3d') {
      for (const script of await biblioteca3D()) await page.addScriptTag({ content: script });
      await chamar('open3D');
    }
  }

  const ponte = `ponte${Date.now()}`;
  // An answer may find the page closed.
  await page.exposeFunction(ponte, (texto: string) => responder(JSON.parse(texto)).catch(() => {}));
  const { desenho = { v: 1 }, bloqueado = false, padroes = {} } = guardado;
  const partida: Record<string, unknown> = {
    FOTOS: [],
    ST: desenho,
    NOME: 'Casa',
    BLOQUEADO: bloqueado,
    PADROES: padroes,
  };
  construida ??= paginaDoEditor();
  const html = (await construida)
    .replace('<body>', `<body><script>self.ReactNativeWebView = { postMessage: ${ponte} }</script>`)
    .replace(/__EDITOR_(\w+?)__/g, (_, nome) => JSON.stringify(partida[nome]));
  await page.goto('about:blank');
  await page.setContent(html);

  /** Where a point of the plan is, once the view has come to rest. */
  const naTela = (x: number, y: number) =>
    page.evaluate<Ponto>(`new Promise((pronto) => {
      let antes;
      const ver = () => {
        const p = paraTela({ x: ${x}, y: ${y} });
        if (antes?.x === p.x && antes.y === p.y) return pronto(p);
        antes = p;
        requestAnimationFrame(() => requestAnimationFrame(ver));
      };
      ver();
    })`);

  return {
    mensagens,
    chamar,
    naTela,
    /** The texts on the plan, which is a picture, and where on the screen they stand. */
    escritos: () =>
      page.evaluate<(Ponto & { texto: string })[]>(`new Promise((pronto) => {
        const textos = [];
        const papel = CanvasRenderingContext2D.prototype;
        const { fillText } = papel;
        papel.fillText = function (texto, ...lugar) {
          const { x, y } = new DOMPoint(...lugar).matrixTransform(this.getTransform());
          textos.push({ texto, x: x / devicePixelRatio, y: y / devicePixelRatio });
          fillText.call(this, texto, ...lugar);
        };
        draw();
        requestAnimationFrame(() => requestAnimationFrame(() => {
          papel.fillText = fillText;
          pronto(textos);
        }));
      })`),
    desenho: () => page.evaluate<Desenho>('JSON.parse(JSON.stringify(ST))'),
    ultima: <T extends MensagemDaPagina['tipo']>(tipo: T) =>
      mensagens.findLast((mensagem): mensagem is MensagemDaPagina & { tipo: T } => mensagem.tipo === tipo),
    async tocar(x: number, y: number) {
      const p = await naTela(x, y);
      await page.mouse.click(p.x, p.y);
    },
    async arrastar(de: [number, number], para: [number, number]) {
      const [a, b] = [await naTela(...de), await naTela(...para)];
      await page.mouse.move(a.x, a.y);
      await page.mouse.down();
      await page.mouse.move(b.x, b.y, { steps: 6 });
      await page.mouse.up();
    },
    /** Takes a tool in hand: the toolbar's button, then the one in its group's sheet, if it has one. */
    async usar(grupo: string, ferramenta?: string) {
      await page.locator('#toolbar').getByRole('button', { name: grupo }).click();
      if (ferramenta && (await page.locator('#sh-grupo-ferr.on').count()) > 0)
        await page.locator('#sh-grupo-ferr').getByRole('button', { name: ferramenta, exact: true }).click();
      await page.locator('#sh-grupo-ferr').waitFor({ state: 'hidden' });
    },
  };
}
