/** The descriptive memorial, section by section, and whether the project is ready to be issued. */

import { comNomeDoProjeto } from '@/engenharia/documentos/memorial/comNome';
import type { SecaoMesclada } from '@/engenharia/documentos/memorial/descritivo';
import { MemorialEletrico } from '@/engenharia/documentos/memorialEletrico';
import { instalacao } from '../eletrica/atual';
import { quadroDeCargas } from '../eletrica/quadroDeCargas';
import { alterar, desenho } from '../nucleo/estado';
import { pagina } from '../nucleo/ponte';
import { botao, campoTexto, dica, ladoALado, secao } from '../ui/campos';
import { h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { abrirDadosFolha } from './carimbo';

/**
 * Shows whether the project can be issued and lets the user rewrite the descriptive memorial
 * section by section. The calculated installation, the drawing and the project's name are joined
 * here, and the readiness check and the merged sections both start from that result. An edit is
 * stored in the drawing under the section's id, next to the automatic text of that moment.
 */
export const dadosDosMemoriais = () => comNomeDoProjeto(instalacao().resultado, desenho(), pagina.PARTIDA.nome);

export function prontidao() {
  const { folha, memorial } = dadosDosMemoriais();
  return MemorialEletrico.prontidaoEmissao(instalacao().resultado, folha, memorial);
}

/**
 * What blocks the issue comes as alerts and the warnings as a bulleted hint. The shortcuts to the
 * load table and the title block appear only while the project is not ready.
 */
export function mostrarProntidao() {
  const { bloqueios, avisos, pronto } = prontidao();
  return h(
    'div',
    null,
    h('p', { class: pronto ? 'ok' : 'nok' }, pronto ? 'Pronto para emitir' : 'Falta para emitir'),
    bloqueios.map((texto) => h('div.alerta.grave', null, texto)),
    avisos.length > 0 && dica(avisos.map((texto) => h('div', null, `• ${texto}`))),
    !pronto && ladoALado(botao('Quadro de cargas', quadroDeCargas.abrir), botao('Dados do carimbo', abrirDadosFolha)),
  );
}

/** An empty text, or the automatic one, is no edit. */
function editar({ id, auto }: SecaoMesclada, texto: string) {
  const ST = desenho();
  // The automatic text is built again from the current data, because `auto` dates from when the
  // sheet was drawn. It is used only if the section is no longer found.
  const base =
    MemorialEletrico.descritivoSecoes(instalacao().resultado, ST.folha).find((s) => s.id === id)?.texto ?? auto;
  const secoes = { ...ST.memorial?.secoes, [id]: { texto, base } };
  if (!texto || texto === auto) delete secoes[id];
  ST.memorial = { ...ST.memorial, secoes };
}

function daSecao(s: SecaoMesclada) {
  // Estimates the height at 38 characters a row plus one row per line of text, up to 10: a single
  // line of 100 characters gives 3 + 1 = 4.
  const linhas = Math.min(10, Math.ceil(s.texto.length / 38) + s.texto.split('\n').length);
  // Both buttons save through `editar`. An empty text removes the edit, while saving the user's
  // own text again keeps the words and renews the `base` stored with them.
  const trocar = (rotulo: string, texto: string) =>
    botao(rotulo, () => alterar(() => editar(s, texto)), { edita: true });
  return h(
    'div.dobra',
    { role: 'group', 'aria-label': s.titulo },
    campoTexto(s.titulo, s.texto, (texto) => editar(s, texto), { linhas }),
    s.desatualizado && [
      h('div.alerta.grave', null, 'Desatualizada: os dados mudaram depois da sua edição.'),
      dica(`Texto automático de agora: ${s.auto}`),
    ],
    s.editado && ladoALado(trocar('Usar o automático', ''), s.desatualizado && trocar('Manter o meu', s.texto)),
  );
}

export const memoriais = criarFolha({
  id: 'sh-memoriais',
  titulo: 'Memoriais',
  corpo() {
    const { folha, memorial } = dadosDosMemoriais();
    return [
      mostrarProntidao(),
      secao('Memorial descritivo'),
      MemorialEletrico.descritivoMesclado(instalacao().resultado, folha, memorial).map(daSecao),
      dica(
        'O memorial de cálculo sai do quadro de cargas, sem edição. Os dois entram no PDF e podem ser exportados como texto.',
      ),
    ];
  },
});
