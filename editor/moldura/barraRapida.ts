/** The bar above the selection, and the two handles under it. */
import { caixaDos, visivel } from '../elementos/tipos';
import {
  alternarVarios,
  girarComODedo,
  girarSelecao,
  moverSelecao,
  selecionados,
  selecionadosLivres,
  selecionandoVarios,
} from '../ferramentas/selecionar';
import { limitar, seTocam } from '../modelo/plano';
import { andarAtual, estaBloqueado } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { copiarSelecao, duplicarSelecao } from '../paineis/mais';
import { abrirPropriedades, excluirSelecao } from '../paineis/propriedades';
import { dedoNaPlanta, receberGestos } from '../planta/gestos';
import { areaLivre, emCm, paraTela } from '../planta/vista';
import { type Atributos, h, mostrarEm, naPagina, pressionado } from '../ui/dom';
import { ICONES, icone } from '../ui/icones';

const comIcone = (nome: string, contorno: string, fazer: () => unknown, outros: Atributos = {}) =>
  h('button', { 'aria-label': nome, title: nome, onclick: () => void fazer(), ...outros }, icone(contorno));

function conteudo() {
  const achados = selecionados();
  const livres = selecionadosLivres();
  const [unico] = achados.length === 1 ? livres : [];
  const proprias = unico?.tipo.acoes?.(unico.e, andarAtual()) ?? [];
  return [
    achados.length > 1 && h('span.qt-count', null, achados.length),
    h('button.qt-txt', { onclick: abrirPropriedades }, estaBloqueado() ? 'Detalhes' : 'Editar'),
    proprias.map(({ texto, icone: contorno, fazer }) =>
      contorno ? comIcone(texto, contorno, fazer) : h('button.qt-txt', { onclick: () => void fazer() }, texto),
    ),
    !estaBloqueado() && [
      h('span.qt-sep'),
      comIcone('Duplicar', ICONES.duplicar, duplicarSelecao),
      // A door means nothing away from its wall.
      achados.some(({ tipo }) => tipo.transformar) && comIcone('Copiar', ICONES.copiar, copiarSelecao),
      comIcone('Selecionar vários', ICONES.varios, alternarVarios, pressionado(selecionandoVarios())),
      livres.length > 0 && comIcone('Excluir', ICONES.lixeira, excluirSelecao),
    ],
  ];
}

export function instalarBarraRapida() {
  const barra = naPagina(h('div#qt-bar', { hidden: true, role: 'toolbar', 'aria-label': 'Seleção' }));
  const girar = h('button#qt-rotate', { 'aria-label': 'Girar' }, '↻');
  const mover = h('button#qt-move', { 'aria-label': 'Mover' }, '✥');
  const alcas = naPagina(h('div#qt-handles', { hidden: true }, girar, mover));
  receberGestos(girar, () => ({ tocar: () => girarSelecao(90), arrastar: girarComODedo }));
  receberGestos(mover, () => ({ arrastar: moverSelecao }));

  ouvir('quadro', () => {
    const achados = selecionados().filter(visivel);
    // Not hidden but unseen: a handle that is under a finger must keep getting its events.
    for (const el of [barra, alcas]) el.style.opacity = dedoNaPlanta() ? '0' : '';
    if (dedoNaPlanta()) return;
    barra.hidden = achados.length === 0 || document.body.classList.contains('com-folha');
    // While taps add to the selection, a handle would lie over the next object and turn all of them.
    alcas.hidden = barra.hidden || selecionandoVarios() || selecionadosLivres().length === 0;
    if (barra.hidden) return;

    const andar = andarAtual();
    const px = emCm(1);
    const area = areaLivre();
    const caixa = caixaDos(andar, achados, px);
    const pegas = achados.length === 1 ? achados.flatMap(({ tipo, e }) => tipo.alcas?.(e, andar, px) ?? []) : [];
    const alturas = [caixa.y0, caixa.y1, ...pegas.map(({ p }) => p.y)];
    const [de, ate] = [
      paraTela({ x: caixa.x0, y: Math.min(...alturas) }),
      paraTela({ x: caixa.x1, y: Math.max(...alturas) }),
    ];
    if (!seTocam({ x0: de.x, y0: de.y, x1: ate.x, y1: ate.y }, { ...area, y0: 0 })) {
      for (const el of [barra, alcas]) el.hidden = true;
      return;
    }
    mostrarEm(barra, conteudo());
    girar.hidden = !achados.some(({ tipo }) => tipo.transformar);
    const centrar = (el: HTMLElement, top: number) => {
      const meia = el.offsetWidth / 2 + 4;
      Object.assign(el.style, { left: `${limitar((de.x + ate.x) / 2, meia, area.x1 - meia)}px`, top: `${top}px` });
    };
    const base = limitar(de.y - 20, 48 + barra.offsetHeight, area.y1 - 56);
    centrar(barra, base);
    centrar(alcas, limitar(ate.y + 20, base + 8, area.y1 - 44));
  });
}
