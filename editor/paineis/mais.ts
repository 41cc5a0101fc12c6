/** "Mais Ações", and the copies that its first button pastes. */
import type { ListasDoAndar, Ponto } from '@/engenharia/desenho';
import { colar, recortar } from '../elementos/edicao';
import { caixaDos, resolver } from '../elementos/tipos';
import { largarFerramenta } from '../ferramentas/ferramenta';
import { centroDe, emPassos } from '../modelo/plano';
import { alterar, andarAtual, estaBloqueado } from '../nucleo/estado';
import { type Alvo, selecao, selecionar } from '../nucleo/selecao';
import { centroDaVista, emCm } from '../planta/vista';
import { avisar } from '../ui/avisos';
import { secao } from '../ui/campos';
import { desativado, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';

const SECOES = ['Projeto', 'Exportar', 'Importar', 'IVRENA', 'Desenho'] as const;

export interface Acao {
  secao: (typeof SECOES)[number];
  texto: string;
  nota?: string;
  icone: string;
  /** It changes the drawing, so it is disabled while read-only. */
  edita?: boolean;
  fazer(): void;
}
const acoes: Acao[] = [];

export function registrarAcao(...novas: Acao[]) {
  acoes.push(...novas);
}

let copiado: { recorte: ListasDoAndar; centro: Ponto; andar: string } | null = null;

function colarRecorte(recorte: ListasDoAndar, deslocamento: Ponto) {
  let novos: Alvo[] = [];
  if (!alterar((andar, ST) => (novos = colar(ST, andar, recorte, deslocamento)))) return;
  largarFerramenta();
  selecionar(novos);
}

export function duplicarSelecao() {
  const passo = Math.max(20, emPassos(emCm(32), 10));
  colarRecorte(recortar(andarAtual(), selecao()), { x: passo, y: passo });
}

export function copiarSelecao() {
  const andar = andarAtual();
  if (selecao().length === 0) return;
  const centro = centroDe(caixaDos(andar, resolver(andar, selecao()), emCm(1)));
  copiado = { recorte: recortar(andar, selecao()), centro, andar: andar.uid };
  avisar('Copiado. Para colar, abra ⋯ neste ou em outro andar.');
}

/** On another floor a copy lands at the same place; on its own floor, in the middle of the screen. */
export function colarCopia() {
  if (!copiado) return;
  const destino = copiado.andar === andarAtual().uid ? centroDaVista() : copiado.centro;
  const ate = (eixo: 'x' | 'y', de: Ponto) => emPassos(destino[eixo] - de[eixo], 5) || 0;
  colarRecorte(copiado.recorte, { x: ate('x', copiado.centro), y: ate('y', copiado.centro) });
}

function botaoDaAcao({ texto, nota, icone: contorno, edita, fazer }: Omit<Acao, 'secao'>, atributos = {}) {
  const onclick = () => {
    maisAcoes.fechar();
    fazer();
  };
  return h(
    'button.au',
    { ...desativado(Boolean(edita) && estaBloqueado()), onclick, ...atributos },
    icone(contorno),
    h('span', null, texto, nota && h('small', null, nota)),
  );
}

export const maisAcoes = criarFolha({
  id: 'sh-mais',
  titulo: 'Mais Ações',
  corpo: () => [
    botaoDaAcao(
      { texto: 'Colar', icone: ICONES.colar, fazer: colarCopia },
      { id: 'btn-colar', hidden: !copiado, ...desativado(!copiado || estaBloqueado()) },
    ),
    SECOES.map((nome) => {
      const daSecao = acoes.filter((acao) => acao.secao === nome);
      return daSecao.length > 0 && [secao(nome), daSecao.map((acao) => botaoDaAcao(acao))];
    }),
  ],
});
