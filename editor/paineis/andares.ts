import type { Andar } from '@/engenharia/desenho';
import { plural } from '@/ui/textos/formatos';
import { colar, recortar } from '../elementos/edicao';
import { todosDoAndar } from '../elementos/tipos';
import { LISTAS, novoAndar } from '../modelo/documento';
import { emMetrosQuadrados } from '../modelo/medidas';
import { ambientesDoAndar } from '../modelo/paredes';
import { alterar, andarAtual, desenho, estaBloqueado, irParaAndar } from '../nucleo/estado';
import { confirmar } from '../ui/avisos';
import { botao, botaoExcluir, campoNumero, campoTexto, ladoALado, secao } from '../ui/campos';
import { desativado, h, pressionado } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';

const DA_CONSTRUCAO = new Set(['paredes', 'comodos', 'eixos']);

/** On top of the others; `igual` starts it with the walls and rooms of the current floor. */
function acrescentar(igual: boolean) {
  const novo = { ...novoAndar(`${desenho().andares.length}º andar`), altura: andarAtual().altura };
  alterar((atual, ST) => {
    ST.andares.push(novo);
    const construcao = todosDoAndar(atual).filter(({ lista }) => DA_CONSTRUCAO.has(lista));
    if (igual) colar(ST, novo, recortar(atual, construcao), { x: 0, y: 0 });
  });
  irParaAndar(novo.uid);
}

async function excluir({ uid, nome }: Andar, objetos: number) {
  const texto = `“${nome}” e ${plural(objetos, 'objeto desenhado nele saem', 'objetos desenhados nele saem')} do projeto.`;
  if (objetos > 0 && !(await confirmar({ titulo: 'Excluir andar?', texto, sim: 'Excluir', perigo: true }))) return;
  alterar((_, ST) => {
    ST.andares = ST.andares.filter((andar) => andar.uid !== uid);
  });
  irParaAndar(andarAtual().uid);
}

function linhaDoAndar(andar: Andar, i: number, todos: Andar[]) {
  const atual = andar === andarAtual();
  const area = ambientesDoAndar(andar).comodos.reduce((total, comodo) => total + comodo.area, 0);
  const resumo = `${emMetrosQuadrados(area)} · ${plural(andar.equipamentos.length, 'item', 'itens')}`;
  const ir = () => {
    irParaAndar(andar.uid);
    andares.fechar();
  };
  const mover = (passo: number, verbo: string, contorno: string) => {
    const onclick = () => {
      irParaAndar(andarAtual().uid);
      alterar((_, ST) => ST.andares.splice(i + passo, 0, ...ST.andares.splice(i, 1)));
    };
    return h(
      'button',
      { 'aria-label': `${verbo} ${andar.nome}`, ...desativado(!todos[i + passo]), onclick },
      icone(contorno),
    );
  };
  return h(
    'div.andar',
    { class: atual && 'on' },
    h('button.au', { ...pressionado(atual), onclick: ir }, h('span', null, andar.nome, h('small', null, resumo))),
    todos.length > 1 && !estaBloqueado() && [mover(1, 'Subir', ICONES.acima), mover(-1, 'Descer', ICONES.abaixo)],
  );
}

export const andares = criarFolha({
  id: 'sh-andares',
  idDoCorpo: 'andares-bd',
  titulo: 'Andares',
  corpo() {
    const todos = desenho().andares;
    const atual = andarAtual();
    const objetos = LISTAS.reduce((total, lista) => total + atual[lista].length, 0);
    return [
      h('div', null, todos.map(linhaDoAndar).reverse()),
      ladoALado(
        botao('Novo andar', () => acrescentar(false), { edita: true }),
        botao('Repetir paredes', () => acrescentar(true), { edita: true, desligado: atual.paredes.length === 0 }),
      ),
      secao('Este andar'),
      ladoALado(
        campoTexto('Nome', atual.nome, (nome) => (atual.nome = nome || atual.nome)),
        campoNumero('Pé-direito (cm)', atual.altura, (cm) => (atual.altura = cm), { min: 100, max: 3000 }),
      ),
      todos.length > 1 && botaoExcluir('Excluir este andar', () => void excluir(atual, objetos)),
    ];
  },
});
