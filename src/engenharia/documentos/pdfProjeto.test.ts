/*
 * Checks the project's PDF from the electrical blocks up to the whole document, using the
 * calculation of a small test house as input. Most tests reduce the HTML to its visible text and
 * compare pieces of it, while some look into the markup for sizes, headings or circuit numbers.
 * Tests of the technical sheets share a helper that cuts the document into its sheets. The
 * memorial tests also follow an edited section from its stored base text to the issue check.
 */
import { describe, expect, it } from 'vitest';
import { esc } from '@/ui/documentos/documento';
import { blocosEletrica } from './eletrica/blocos';
import type { EntradaDoPdf, FolhaDoPdf } from './entrada';
import { comNomeDoProjeto } from './memorial/comNome';
import { MemorialEletrico } from './memorialEletrico';
import { PdfProjeto } from './pdfProjeto';
import { calculoDaCasa } from './projetoDeTeste';

const { montarPdfProjetoHtml, fotosHtml, buildDiagramaUnifilarHtml } = PdfProjeto;
/** What a reader sees, with "|" between the pieces. */
const lido = (html: string) => html.replace(/<style>[\s\S]*?<\/style>/g, '').replace(/(<[^>]*>)+/g, '|');
/**
 * Finds tags without attributes and on a single line, which is how the headings counted below are
 * written.
 */
const titulos = (html: string, tag: string) =>
  Array.from(html.matchAll(new RegExp(`<${tag}>(.*?)</${tag}>`, 'g')), ([, texto]) => texto);

describe('electrical blocks', () => {
  it('come board by board', () => {
    const blocos = blocosEletrica({
      ...calculoDaCasa(),
      fiacaoNumerada: [
        {
          n: 1,
          cond: [
            { t: 'fase', c: 1, s: '2.5' },
            { t: 'neutro', c: 1 },
          ],
        },
      ],
    });
    // The order matters as much as the names: the test below picks blocks by their position in
    // this list, such as the wiring legend at index 9.
    expect(blocos.map(({ titulo }) => titulo.replace(' — ', ' ')).join('; ')).toBe(
      'Situação do cálculo; Quadro de cargas QD; Quadro de demanda QD; Diagrama unifilar QD; Diagrama multifilar QD; Quadro executivo QD; Alimentador QM → QD; Quadro geral QM; Regras e fontes do cálculo; Legenda de fiação',
    );
    // The gaps skip the status at index 0 and the demand table at index 2.
    const [, cargas, , unifilar, multifilar, executivo] = blocos.map(({ html }) => html);
    // Worked through: 6000 / 220 = 27,3, with the load halved into 3000 on R and 3000 on S, and
    // 27,3 ≤ 32 ≤ 41,0.
    expect(lido(cargas ?? '')).toContain(
      '|3|Chuveiro|F+F+T|B1|220|6000|R+S|3000|3000|1,00|1,00|27,3|27,3|6|41,0|5|32|0,64|',
    );
    expect(cargas).toContain('Método B1, cobre/PVC 70 °C, FCT 1,00 (30 °C).');
    // The label ends after 20 visible characters, with the ampersand counted as one. Cutting after
    // escaping would count `&amp;` as five.
    expect(unifilar).toMatch(/height="190".*>Luz da sala &amp; varand \(60 W\)</);
    expect(multifilar).toContain('height="126"');
    expect(executivo).toContain('height="200"');
    expect(lido(blocos[9]?.html ?? '')).toBe('|1|2,5|1|');
    expect(blocosEletrica(null)).toEqual([]);
  });

  // The patterns pick the circuit numbers out of the drawings by their font weight or size, so a
  // change of type style there must be carried over here.
  it.each([
    ['Diagrama unifilar', 80, /(?<=font-weight="\w+">)\d+(?=<)/g],
    ['Diagrama multifilar', 80, /(?<=font-weight="\w+">)\d+(?=<)/g],
    ['Quadro executivo', 200, /(?<=font-size="7"[^>]*>)\d+(?=<)/g],
  ])('%s: a long one is drawn in pictures that each fit a page, with every circuit once', (nome, tomadas, numeros) => {
    const blocos = blocosEletrica(calculoDaCasa({ tomadas }));
    const html = blocos.find(({ titulo }) => titulo.startsWith(nome))?.html ?? '';
    const alturas = Array.from(html.matchAll(/<svg[^>]* height="(\d+)"/g), ([, altura]) => Number(altura));
    // Each picture's own height is tested, since a picture taller than the page could not be kept
    // whole.
    expect(Math.max(...alturas)).toBeLessThan(1000);
    // The house has three circuits of its own, so 80 extra ones must give exactly 1 to 83 in
    // order. A circuit lost or drawn twice where the pictures are split breaks the sequence.
    expect(html.match(numeros)?.map(Number)).toEqual(Array.from({ length: tomadas + 3 }, (_, i) => i + 1));
  });

  it('name the methods and cables that were used', () => {
    // Only circuit 3 is changed, so the caption has to join its method and cable to those the
    // other circuits still use.
    const [, cargas] = blocosEletrica(
      calculoDaCasa({ circuitos: { 3: { metodo: 'D', material: 'aluminio', isolacao: 'epr' } } }),
    );
    expect(cargas?.html).toContain('Métodos B1 e D, cobre/PVC 70 °C e alumínio/EPR/XLPE 90 °C, FCT');
  });
});

describe('the report', () => {
  it('writes its tables, then the memorials', () => {
    // The input mixes the edge cases of the report: a fractional quantity, a room without a floor
    // finish, a table whose only cell is 0 and a table without rows.
    const texto = lido(
      montarPdfProjetoHtml({
        folha: { empresa: 'Volt', paginas: [] },
        rows: [
          { qtd: 2.5, nome: 'Cabo', un: 'm' },
          { qtd: 3, nome: 'Tomada', un: 'un' },
        ],
        areas: [
          { nome: 'Sala', area: 12, perimetro: 14 },
          { nome: 'Banho', area: 3.5, perimetro: 8, piso: 'Cerâmica' },
        ],
        tabelas: [
          ['Portas', ['Qtd'], [[0]]],
          ['Janelas', ['Qtd'], []],
        ],
        memoriais: { descritivo: '<p>$& D</p>', calculo: '<p>C</p>' },
      }),
    );
    // A quantity in metres shows its unit, while one counted in pieces shows a multiplication
    // sign.
    expect(texto).toContain('|2,5 m|Cabo|m|3 ×|Tomada|un|Quadro de Áreas|Ambiente|');
    // The areas add up to 12 + 3,5 = 15,50, the cell with 0 survives and the table without rows is
    // gone. `$&` would turn into the matched text if the memorial were put in by a string
    // replacement, so it must come out unchanged.
    expect(texto).toMatch(
      /\|Sala\|12,00\|14,00\|—\|.*\|Total\|15,50\|Portas\|Qtd\|0\|Gerado pelo .* \d\d\/\d\d\/\d{4}\|\$& D\|C\|$/,
    );
  });

  // Both forms of the document are built from the same input: a page in `paginas` selects the
  // sheets, an empty list the report.
  it.each([false, true])('lets no text of the project become markup (sheets: %s)', (folhas) => {
    // Would close an attribute and its tag, then open a new element, wherever it was written
    // without escaping.
    const x = '"><script>';
    const html = montarPdfProjetoHtml({
      nome: x,
      clienteNome: x,
      img: x,
      pageW: 1191,
      pageH: 842,
      documento: { texto: x },
      folha: { notas: x, paginas: folhas ? [{ nome: x, img: x, tituloH: x }] : [] },
      rows: [{ qtd: 1, nome: x, un: x }],
      legendaEquip: [{ nums: [1], icone: x, nome: x }],
      legendaCabos: [{ nome: x, cor: x }],
      diagramaUnifilar: {
        nodes: [
          { uid: 'a', nome: x, icone: x, hub: true },
          { uid: 'b', nome: x },
        ],
        edges: [{ de: 'a', para: 'b', cor: x }],
      },
      eletrica: {
        ...calculoDaCasa({ circuitos: { 1: { desc: x } } }),
        fiacaoNumerada: [{ n: x, cond: [{ t: 'fase', cor: x, c: x }] }],
      },
      fotosHtml: fotosHtml([{ uid: 'a', nome: x }], { a: [x] }),
    });
    expect(html).toContain('<body><div class="doc-situacao">"&gt;&lt;script&gt;</div>');
    expect(html).not.toMatch(/<script/i);
  });

  // 'constructor' is a name that plain objects inherit, so looking it up in `fotos` finds a
  // function rather than nothing. Neither that nor an empty list may count as photos.
  it('has no photo section without photos', () =>
    expect(fotosHtml([{ uid: 'a' }, { uid: 'constructor' }], { a: [] })).toBe(''));

  it('hangs each device under the nearest hub', () => {
    const nodes = ['nvr', 'switch1', 'switch2', 'switch3', 'switch4', 'cam1', 'cam2', 'cam3'].map((uid) => ({
      uid,
      nome: uid,
      tipo: uid.replace(/\d/, ''),
      hub: !uid.startsWith('cam'),
    }));
    // The wiring holds the awkward cases: cam1 is joined to two hubs, some pairs name the device
    // first and others the hub, switch3 and switch4 know only each other, and `nada` is no node at
    // all.
    const edges = 'cam1-nvr cam1-switch1 switch1-cam2 switch2-cam3 nvr-switch1 nvr-switch2 switch3-switch4 cam3-nada'
      .split(' ')
      .map((par) => {
        const [de = '', para = ''] = par.split('-');
        return { de, para };
      });
    const html = buildDiagramaUnifilarHtml(nodes, edges, esc, 206);
    const caixas = Array.from(
      html.matchAll(/left:([\d.]+)px;top:(\d+)px.*?nowrap">(\w+)/g),
      ([, x, y, nome]) => `${nome} ${x},${y}`,
    );
    // Levels lie 84 apart, and a hub is centred over what hangs from it: switch1 at (0 + 142) / 2
    // = 71, then nvr at (71 + 284) / 2 = 177.5. Although cam1 is also wired to nvr, it appears
    // once, under switch1.
    expect(caixas).toEqual([
      'nvr 177.5,0',
      'switch1 71,84',
      'switch2 284,84',
      'cam1 0,168',
      'cam2 142,168',
      'cam3 284,168',
    ]);
    // The drawing is wider than the 206 it was given, so it is scaled down to half size.
    expect(html).toMatch(/height:147px.*scale\(0\.5\)/);
    expect(lido(html)).toContain('Equipamentos sem rede associada|switch3|switch4|');
  });
});

describe('technical sheets', () => {
  const terreo = { nome: 'Térreo', img: 'data:,', larguraCm: 3820, alturaCm: 1650 };
  // Unless a test says otherwise, this is an A3 sheet with one view at 1:100. What precedes the
  // first sheet is thrown away, so index 0 is the sheet with the view.
  const folhas = (entrada: EntradaDoPdf, folha: FolhaDoPdf = {}) =>
    montarPdfProjetoHtml({ pageW: 1191, pageH: 842, ...entrada, folha: { escala: 100, paginas: [terreo], ...folha } })
      .split('<section class="folha">')
      .slice(1);

  it('draw a view at its true size, or say that they do not', () => {
    const [exata = '', ...outras] = folhas({ nome: 'Casa', clienteNome: 'Ana' });
    // At 1:100, 3820 cm become 382 mm, exactly the 390 - 8 that an A3 frame leaves for content.
    // One sheet must be enough.
    expect([exata.includes('width:382.0mm;height:165.0mm'), outras]).toEqual([true, []]);
    expect(lido(exata)).toMatch(
      /PLANTA BAIXA — TÉRREO\|escala 1:100\|.*\|PROJETO\|Casa\|.*\|PROPRIETÁRIO\|Ana\|.*\|01\/01\|/,
    );
    // At 1:75 the view would need about 509 mm, so it is shrunk and its label gives up the scale.
    // With `estritaH` the same misfit is an error.
    expect(folhas({}, { escala: 75 })[0]).toContain('escala Sem escala (ajustada)');
    expect(() => folhas({}, { paginas: [{ ...terreo, escala: 75, estritaH: true }] })).toThrow(
      'A vista Térreo não cabe na folha em 1:75.',
    );
  });

  it('refuse a load table on A4', () => {
    expect(() => folhas({ pageW: 595, pageH: 842, eletrica: calculoDaCasa() })).toThrow(
      'O quadro de cargas precisa de A3',
    );
  });

  // Fourteen lines still fit beside the view on its own sheet; the fifteenth moves the whole
  // block, heading included, to a second one.
  it.each([
    [14, [1]],
    [15, [0, 1]],
  ])('place %s lines of notes', (linhas, porFolha) => {
    expect(
      folhas({}, { notas: Array(linhas).fill('nota').join('\n') }).map((folha) => titulos(folha, 'h3').length),
    ).toEqual(porFolha);
  });

  it('put the status under the load table, and leave the rules to the memorial', () => {
    // The first sheet holds the view and is skipped, which is why the total below is
    // `outras.length + 2`.
    const [, primeira = '', ...outras] = folhas({ eletrica: calculoDaCasa(), memoriais: { calculo: '<p></p>' } });
    expect(titulos(primeira, 'h3').slice(0, 2)).toEqual(['Quadro de cargas — QD', 'Situação do cálculo']);
    expect(outras.join()).not.toContain('Regras e fontes');
    // The written zero holds only while the set has fewer than ten sheets.
    expect(outras.at(-1)).toContain(`0${outras.length + 2}/0${outras.length + 2}`);
  });

  it('split a long table without losing a circuit, and shrink a tall diagram', () => {
    const todas = folhas({ eletrica: calculoDaCasa({ tomadas: 21 }) });
    // Takes each piece from its heading to the closing note, so a piece without that note would
    // not be found.
    const pedacos = todas.flatMap((folha) => /<h3>Quadro de cargas.*?comprimento estimado\./.exec(folha) ?? []);
    // Only the later pieces are marked as continued, and they must repeat the column headings.
    expect(pedacos.map((pedaco) => pedaco.includes('(continuação)') && pedaco.includes('>Circ.<'))).toEqual([
      false,
      true,
      true,
    ]);
    expect(
      pedacos
        .join()
        .match(/(?<=<tr><td class="q">)\d+/g)
        ?.map(Number),
    ).toEqual(Array.from({ length: 24 }, (_, i) => i + 1));
    // A drawing scaled by 0.668 to 158 mm is about 236.5 mm tall at full size, more than the 177
    // mm an A3 sheet leaves for content.
    expect(todas.join()).toMatch(
      /Diagrama unifilar — QD<\/h3><div style="height:158mm[^>]*><div style="transform:scale\(0\.668\)/,
    );
  });

  it('share out the warnings of a large board, which under each piece would run into the title block', () => {
    const eletrica = calculoDaCasa({ tomadas: 200 });
    const avisos = folhas({ eletrica }).flatMap((folha) => folha.match(/(?<=class="nota">Circuito )\d+/g) ?? []);
    const comAviso = eletrica.quadros.flatMap(({ linhas }) => linhas.filter(({ aviso }) => aviso).map(({ id }) => id));
    // Guards the comparison after it: with few or no warnings, equal lists would prove little.
    expect(comAviso.length).toBeGreaterThan(150);
    expect(avisos).toEqual(comAviso);
  });

  it('never start a block under a top block where the sheet would cut it off', () => {
    const blocosExtras = [
      { titulo: 'Largo', html: `<table>${'<tr><td></td></tr>'.repeat(15)}</table>`, mm: 0, largo: true },
      { titulo: 'Alto', html: '', mm: 120 },
    ];
    // The first sheet has the view and no heading. The tall block then gets a sheet of its own
    // instead of the space left under the wide table.
    expect(folhas({ blocosExtras }).map((folha) => titulos(folha, 'h3'))).toEqual([[], ['Largo'], ['Alto']]);
  });
});

describe('memorials', () => {
  const { calculoHtml, descritivoSecoes, descritivoHtml, prontidaoEmissao } = MemorialEletrico;
  // The name carries angle brackets so that the calculation memorial is also seen to escape it.
  const folha = { projeto: 'Casa <A>', endereco: 'Rua 1', proprietario: 'Ana' };

  it('show how each circuit was calculated', () => {
    const texto = lido(calculoHtml(calculoDaCasa({ solar: true }), folha));
    // The expected lines are full sums: 1,45 × 32 = 46,40, and 6,60 × 5,00 × 30 = 990, of which
    // 20% losses leave 792.
    for (const trecho of [
      '|Casa &lt;A&gt;|',
      '|Tipo de aterramento|TN-S|',
      'Ib = S / (V) = 6000 / (220) = 27,27 A.',
      '27,27 ≤ 32 ≤ 41,00 (atende). I2 = 1,45 × In = 46,40 A',
      'fase 6 mm², neutro — mm², PE 6 mm²',
      '= 6,60 × 5,00 × 30, com 20,0% de perdas = 792 kWh/mês',
    ])
      expect(texto).toContain(trecho);
    // Missing values must not leak into the sentences as words, nor may the application's name
    // that the report prints.
    expect(texto).not.toMatch(/undefined|null|NaN|Brovela/);
  });

  it.each([
    [{}, 8, false],
    [{ solar: true }, 18, false],
    [{ solar: true, semCircuitos: true }, 10, false],
    [{ semCircuitos: true }, 8, true],
  ])('describe %j', (casa, secoes, vazio) => {
    expect(descritivoSecoes(calculoDaCasa(casa))).toHaveLength(secoes);
    const { bloqueios } = prontidaoEmissao(calculoDaCasa(casa));
    // A house without circuits is blocked for that reason only if it has no solar part either.
    expect(bloqueios.includes('Nenhum circuito dimensionado')).toBe(vazio);
    // No sheet data and no edits are passed, so these two come last, with no outdated section
    // after them.
    expect(bloqueios.slice(-2)).toEqual(['Informe o endereço da obra', 'Informe o proprietário']);
  });

  it('keep an edit, and flag it once its data change', () => {
    const [antes, depois] = [calculoDaCasa(), calculoDaCasa({ tomadas: 1 })];
    // `base` is the generated text that the user started from. An edit counts as outdated once the
    // text generated now differs from it.
    const base = descritivoSecoes(antes, folha).find(({ id }) => id === 'circuitos')?.texto ?? '';
    // 'extinta' matches no section. Its base could never agree with anything, yet it must neither
    // be printed nor block the issue.
    const edicoes = { secoes: { circuitos: { texto: 'Meu\ntexto', base }, extinta: { texto: 'x', base: 'y' } } };
    expect(lido(descritivoHtml(antes, folha, edicoes))).toContain('|4. Quadros e circuitos|Meu|texto|5. ');
    expect(prontidaoEmissao(antes, folha, edicoes)).toMatchObject({
      pronto: true,
      avisos: expect.arrayContaining(['Carimbo sem responsável técnico']),
    });
    expect(lido(descritivoHtml(depois, folha, edicoes))).toContain('|texto|Texto editado antes da última mudança');
    // One more outlet alters the generated text of the circuits section. The edit is still
    // printed, with a notice, and is the sole blocker.
    expect(prontidaoEmissao(depois, folha, edicoes)).toMatchObject({
      pronto: false,
      bloqueios: [expect.stringMatching(/^Revise as seções/)],
    });
  });

  it("take the project's name where none was typed, which dates no edit", () => {
    const el = calculoDaCasa();
    // Generated before any name is known, so this base would no longer match once the name enters
    // the text.
    const base = descritivoSecoes(el)[0]?.texto ?? '';
    const { folha, memorial } = comNomeDoProjeto(
      el,
      { memorial: { secoes: { objeto: { texto: 'Meu', base } } } },
      'Loja',
    );
    expect(lido(calculoHtml(el, folha))).toContain('|Loja|');
    expect(lido(descritivoHtml(el, folha))).toContain('do projeto Loja.');
    // Nothing stands between the edited text and the next heading, so the base was brought along
    // with the new name and no notice appears.
    expect(lido(descritivoHtml(el, folha, memorial))).toContain('|1. Objeto|Meu|2. ');
    // A name typed on the sheet wins over the project's own.
    expect(comNomeDoProjeto(el, { folha: { projeto: 'Casa' } }, 'Loja').folha?.projeto).toBe('Casa');
  });
});
