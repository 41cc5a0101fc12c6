/** The properties of what is selected. */
import { plural } from '@/ui/textos/formatos';
import { remover } from '../elementos/edicao';
import { caixaDos, resolver, secoesDe, travado } from '../elementos/tipos';
import { alterar, andarAtual } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { publicar } from '../nucleo/ponte';
import { selecao } from '../nucleo/selecao';
import { devolverVista, emCm, revelarPorEnquanto } from '../planta/vista';
import { botaoExcluir, campoMarcar, informacoes } from '../ui/campos';
import { h } from '../ui/dom';
import { closeSheet, criarFolha } from '../ui/folhas';

/**
 * Resolved anew at each call, so the title, the body and the reveal go by the floor and selection
 * of that moment.
 */
const selecionados = () => resolver(andarAtual(), selecao());

export const excluirSelecao = () => alterar((andar) => remover(andar, selecao()));

export const propriedades = criarFolha({
  id: 'sh-props',
  idDoTitulo: 'pr-title',
  idDoCorpo: 'pr-bd',
  aoFechar: devolverVista,
  titulo() {
    const [primeiro, ...outros] = selecionados();
    if (!primeiro) return 'Propriedades';
    // Three selected leave two in `outros` and give `plural(3, 'objeto')`; a single one is named
    // by its own kind.
    return outros.length > 0 ? plural(outros.length + 1, 'objeto') : primeiro.tipo.rotulo(primeiro.e, andarAtual());
  },
  corpo() {
    const achados = selecionados();
    const andar = andarAtual();
    const [unico] = achados.length === 1 ? achados : [];
    const tipos = [...new Set(achados.map(({ tipo }) => tipo))];
    // `every` is true of an empty list, so an empty selection gets no delete button. In a mixed
    // one, a single unlocked element keeps the button.
    const preso = achados.every(travado);
    const travar = (sim: boolean) => {
      for (const { e } of achados) e.travado = sim || undefined;
    };
    // The lock field stays outside the fieldset: a disabled fieldset disables the controls within
    // it, and a locked element could then not be unlocked here.
    return [
      unico
        ? [
            h('fieldset', { disabled: preso }, unico.tipo.propriedades(unico.e, andar)),
            h('div', null, secoesDe(unico, andar)),
          ]
        : informacoes(tipos.map((tipo) => [tipo.titulo, achados.filter((achado) => achado.tipo === tipo).length])),
      campoMarcar(
        'Travado',
        achados.every(({ e }) => e.travado),
        travar,
        { explicacao: 'Não sai do lugar nem é excluído por engano' },
      ),
      !preso && botaoExcluir('Excluir', excluirSelecao),
    ];
  },
});

export function abrirPropriedades() {
  if (selecao().length === 0) return;
  if (!document.body.classList.contains('arvore-fixa-at')) closeSheet('sh-objetos');
  // The sheet opens before the reveal, which measures the area that open sheets leave free.
  propriedades.abrir();
  const caixa = caixaDos(andarAtual(), selecionados(), emCm(1));
  // With nothing to enclose, the box is not finite and the view stays. Otherwise the earlier view
  // is remembered, and `aoFechar` slides back to it unless the plan was moved meanwhile.
  if (Number.isFinite(caixa.x0)) revelarPorEnquanto(caixa);
}

ouvir('selecao', () => (selecao().length === 0 ? propriedades.fechar() : propriedades.atualizar()));
publicar({ fecharPainel: propriedades.fechar });
