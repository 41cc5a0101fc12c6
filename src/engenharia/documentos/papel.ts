import { linha, naCamada, retangulo, texto } from './itens';

/** Width and height in millimetres: A4 stands, the others lie. */
export const formatos = {
  a4: [210, 297],
  a3: [420, 297],
  a2: [594, 420],
  a1: [841, 594],
  a0: [1189, 841],
} as const;
export type Papel = keyof typeof formatos;

/** A paper's width and height in points, as a printer is told. */
export const emPontos = (papel: Papel) =>
  formatos[papel].map((mm) => Math.round((mm * 72) / 25.4)) as [largura: number, altura: number];

export type Medidas = ReturnType<typeof medidas>;

/** The measures, in millimetres, of the sheet whose sides are given in points, in either order. */
export function medidas(pageW: number, pageH: number) {
  const serve = (mm: number, pontos: number) => Math.abs(mm - (pontos * 25.4) / 72) < 1.2;
  const papel = (Object.keys(formatos) as Papel[]).find(
    (nome) =>
      serve(Math.max(...formatos[nome]), Math.max(pageW, pageH)) &&
      serve(Math.min(...formatos[nome]), Math.min(pageW, pageH)),
  );
  if (!papel) throw new Error('Escolha um formato técnico A0 a A4');
  const [Wm, Hm]: readonly [number, number] = formatos[papel];
  const [fw, fh] = [Wm - 30, Hm - 20];
  return {
    papel,
    Wm,
    Hm,
    /** the margin on the binding side, and the three others */
    mE: 20,
    m: 10,
    /** the frame */
    fw,
    fh,
    /** the title block */
    col: 180,
    rodape: 92,
    /** what is left for the content */
    areaW: fw - 8,
    areaH: fh - 100,
    linha: papel === 'a0' || papel === 'a1' ? 1 : 0.7,
  };
}

/** The frame with its centring marks and the labels of its zones. */
export function itensMoldura({ Wm, Hm, mE, m, fw, fh, linha: peso }: Medidas) {
  const zonas = (lado: number) => {
    const quantas = Math.max(1, Math.round(lado / 50));
    return Array.from({ length: quantas }, (_, i) => ((i + 0.5) * lado) / quantas);
  };
  return naCamada('MOLDURA', [
    retangulo(mE, m, fw, fh, peso),
    linha([Wm / 2, 5], [Wm / 2, 20], 0.7),
    linha([Wm / 2, Hm - 5], [Wm / 2, Hm - 20], 0.7),
    linha([10, Hm / 2], [30, Hm / 2], 0.7),
    linha([Wm - 5, Hm / 2], [Wm - 20, Hm / 2], 0.7),
    ...zonas(fw).flatMap((x, i) => [m - 2, Hm - 3].map((y) => texto(mE + x - 1, y, String(i + 1), 2.5))),
    ...zonas(fh).flatMap((y, j) => [mE - 4, Wm - 7].map((x) => texto(x, m + y, String.fromCharCode(65 + j), 2.5))),
  ]);
}
