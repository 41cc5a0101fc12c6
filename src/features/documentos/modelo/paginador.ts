// The preview shows the document as a column of A4 sheets. The printed file gets its pages from the print engine.

export const estiloDaPrevia = (papel: string, corDoNumero: string) => `
html{background:#94a3b8}
body.pdf-preview-mode{box-sizing:content-box;width:718px;margin:0 auto;padding:30px 38px}
body.pdf-pages-built{margin:0;padding:0;background:#94a3b8}
#pdf-pages-root{display:flex;flex-direction:column;align-items:center;gap:16px;padding:16px 0}
.pdf-page{position:relative;flex:none;width:794px;min-height:1120px;padding-bottom:60px;background:${papel};border-radius:2px;box-shadow:0 2px 12px #0f172a40;overflow-x:clip}
.pdf-page-inner{padding:30px 38px}.pdf-page .na-tela{position:absolute;bottom:20px}
.pdf-page-num{position:absolute;bottom:6px;right:16px;font:700 9px Arial,Helvetica,sans-serif;color:${corDoNumero}}`;

/**
 * All heights are read while the document still flows at a sheet's width; from then on it is arithmetic, and the page
 * is laid out only once more. A block that fits a sheet stays whole; a taller one begins where there is room and goes
 * on part by part, or a table row by row, under its repeated heading. What closes the document takes the block before it
 * along.
 */
export const PAGINADOR = `
function paginar() {
  // While the frame is hidden, nothing in it has a height.
  if (!document.body.offsetHeight) return void requestAnimationFrame(paginar);
  const PAGE_H = 1000;
  const corpo = document.body;
  const rodape = document.getElementById('pdf-footer-fixo');
  const blocos = [...corpo.children].filter((bloco) => bloco.tagName !== 'SCRIPT' && bloco !== rodape);

  const caixaDe = (no) => no.getBoundingClientRect();
  const empilhados = (no) =>
    [...no.childNodes].every((filho) => filho.nodeType === 1 || !filho.textContent.trim()) &&
    [...no.children].every((filho, i, todos) => i === 0 || caixaDe(filho).top >= caixaDe(todos[i - 1]).bottom - 1);

  function partesDe(no, dentro) {
    const divisivel = no.childElementCount > 0 && (dentro.length === 0 || caixaDe(no).height > PAGE_H);
    if (divisivel && empilhados(no)) return [...no.children].flatMap((filho) => partesDe(filho, [...dentro, no]));
    return [{ no, dentro, caixa: caixaDe(no), titulo: getComputedStyle(no).breakAfter === 'avoid' }];
  }

  const medidas = blocos.map((bloco) => {
    const altura = caixaDe(bloco).height;
    const tabela = bloco.querySelector('table');
    const corpo = tabela && tabela.tBodies[0].rows.length > 1 ? tabela.tBodies[0] : null;
    const linhas = altura <= PAGE_H ? [] : corpo ? [...corpo.rows].map((no) => ({ no, caixa: caixaDe(no) })) : partesDe(bloco, []);
    return { bloco, altura, corpo, linhas };
  });
  if (rodape) rodape.remove();
  if (blocos.length === 0) return;
  medidas.reduceRight((fecho, medida) => {
    const total = medida.altura + fecho;
    medida.comFecho = total > PAGE_H ? medida.altura : total;
    return medida.bloco.classList.contains('junto') ? total : 0;
  }, 0);

  const criar = (classe, pai) => pai.appendChild(Object.assign(document.createElement('div'), { className: classe }));
  const coluna = Object.assign(document.createElement('div'), { id: 'pdf-pages-root' });
  let area, usado;
  function addPage() {
    area = criar('pdf-page-inner', criar('pdf-page', coluna));
    usado = 0;
  }
  function colocar(bloco, altura, comFecho = altura) {
    if (usado > 0 && usado + comFecho > PAGE_H) addPage();
    area.append(bloco);
    usado += altura;
  }

  function pedacoDe({ bloco, corpo }, linhas) {
    if (corpo) {
      const pedaco = bloco.cloneNode(true);
      pedaco.querySelector('[data-linhas]').append(...linhas.map(({ no }) => no));
      return pedaco;
    }
    const copias = new Map();
    for (const { no, dentro } of linhas)
      [...dentro, no].reduce((pai, atual) => {
        if (!copias.has(atual)) copias.set(atual, atual === no ? no : atual.cloneNode(false));
        if (pai) pai.append(copias.get(atual));
        return copias.get(atual);
      }, null);
    return copias.get(bloco);
  }

  function dividir(medida) {
    const { bloco, altura, corpo, linhas } = medida;
    const moldura = altura - (linhas[linhas.length - 1].caixa.bottom - linhas[0].caixa.top);
    // A table is copied with what stands above its rows.
    const titulo = !corpo && linhas[0].titulo ? linhas[0] : null;
    const repetido = titulo ? linhas[1].caixa.top - titulo.caixa.top : 0;
    const alturaDe = (de, ate) => moldura + (de > 0 ? repetido : 0) + linhas[ate - 1].caixa.bottom - linhas[de].caixa.top;
    const ateOTexto = (ate) => {
      while (ate < linhas.length && linhas[ate - 1].titulo) ate++;
      return ate;
    };
    bloco.remove();
    if (corpo) {
      corpo.replaceChildren();
      corpo.dataset.linhas = '';
    }
    for (let de = 0, ate; de < linhas.length; de = ate) {
      ate = ateOTexto(de + 1);
      if (usado > 0 && (de > 0 || usado + alturaDe(de, ate) > PAGE_H)) addPage();
      for (let mais; ate < linhas.length && usado + alturaDe(de, (mais = ateOTexto(ate + 1))) <= PAGE_H; ) ate = mais;
      const partes = linhas.slice(de, ate);
      if (titulo && de > 0) partes.unshift({ ...titulo, no: titulo.no.cloneNode(true) });
      colocar(pedacoDe(medida, partes), alturaDe(de, ate));
    }
  }

  addPage();
  for (const medida of medidas) {
    if (medida.linhas.length > 1) dividir(medida);
    else colocar(medida.bloco, medida.altura, medida.comFecho);
  }
  if (rodape) rodape.removeAttribute('id');
  [...coluna.children].forEach((folha, i, folhas) => {
    if (rodape) folha.append(rodape.cloneNode(true));
    criar('pdf-page-num', folha).textContent = 'Página ' + (i + 1) + ' de ' + folhas.length;
  });
  corpo.classList.replace('pdf-preview-mode', 'pdf-pages-built');
  corpo.append(coluna);
}
addEventListener('load', paginar);`;
