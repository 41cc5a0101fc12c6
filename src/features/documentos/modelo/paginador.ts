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
 * on row by row under its repeated heading. What closes the document takes the block before it along.
 */
export const PAGINADOR = `
function paginar() {
  const PAGE_H = 1000;
  const corpo = document.body;
  const rodape = document.getElementById('pdf-footer-fixo');
  const blocos = [...corpo.children].filter((bloco) => bloco.tagName !== 'SCRIPT' && bloco !== rodape);

  function recipienteDivisivel(bloco) {
    const tabela = bloco.querySelector('table');
    if (tabela && tabela.tBodies[0].rows.length > 1) return tabela.tBodies[0];
    let maior = bloco;
    for (const outro of bloco.querySelectorAll('div')) if (outro.childElementCount > maior.childElementCount) maior = outro;
    return maior.childElementCount > 1 ? maior : null;
  }

  const medidas = blocos.map((bloco) => {
    const altura = bloco.getBoundingClientRect().height;
    const recipiente = altura > PAGE_H && recipienteDivisivel(bloco);
    const linhas = recipiente ? [...recipiente.children] : [];
    return { bloco, altura, recipiente, linhas, caixas: linhas.map((linha) => linha.getBoundingClientRect()) };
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

  function dividirPorLinhas({ bloco, altura, recipiente, linhas, caixas }) {
    const moldura = altura - (caixas[linhas.length - 1].bottom - caixas[0].top);
    const alturaDe = (de, ate) => moldura + caixas[ate - 1].bottom - caixas[de].top;
    bloco.remove();
    recipiente.replaceChildren();
    recipiente.dataset.linhas = '';
    for (let de = 0, ate; de < linhas.length; de = ate) {
      ate = de + 1;
      if (usado > 0 && (de > 0 || usado + alturaDe(de, ate) > PAGE_H)) addPage();
      while (ate < linhas.length && usado + alturaDe(de, ate + 1) <= PAGE_H) ate++;
      const pedaco = bloco.cloneNode(true);
      (pedaco.querySelector('[data-linhas]') || pedaco).append(...linhas.slice(de, ate));
      colocar(pedaco, alturaDe(de, ate));
    }
  }

  addPage();
  for (const medida of medidas) {
    if (medida.recipiente) dividirPorLinhas(medida);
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
