/** The usual keys, for a tablet with a keyboard and for the browser. */
import { atualizarFerramenta, ferramentaAtiva, largarFerramenta } from '../ferramentas/ferramenta';
import { redo, undo } from '../nucleo/estado';
import { salvar } from '../nucleo/salvar';
import { selecionar } from '../nucleo/selecao';
import { colarCopia, copiarSelecao } from '../paineis/mais';
import { excluirSelecao } from '../paineis/propriedades';
import { fecharFolhas } from '../ui/folhas';

/**
 * One press goes back one layer. An open sheet takes the whole press; otherwise work under way is
 * reset with the tool kept in hand, or an idle tool is put down. The selection is emptied in both
 * of these cases.
 */
function recuar() {
  if (fecharFolhas()) return;
  if (ferramentaAtiva().emCurso?.()) ferramentaAtiva().reiniciar?.();
  else largarFerramenta();
  selecionar([]);
  atualizarFerramenta();
}

/**
 * Names are matched as whole strings: `ctrl+` before `shift+`, then the key in lower case.
 */
const TECLAS = new Map<string, () => unknown>([
  ['escape', recuar],
  ['delete', excluirSelecao],
  ['ctrl+z', undo],
  ['ctrl+shift+z', redo],
  ['ctrl+y', redo],
  ['ctrl+s', salvar],
  ['ctrl+c', copiarSelecao],
  ['ctrl+v', colarCopia],
]);

export function instalarTeclado() {
  addEventListener('keydown', (e) => {
    if (e.target instanceof Element && e.target.closest('input, textarea, select, #pv')) return;
    // Ctrl+Shift+Z arrives as the key "Z" and becomes `ctrl+shift+z`. Meta counts as Ctrl.
    const fazer = TECLAS.get(
      `${e.ctrlKey || e.metaKey ? 'ctrl+' : ''}${e.shiftKey ? 'shift+' : ''}${e.key.toLowerCase()}`,
    );
    if (!fazer) return;
    e.preventDefault();
    fazer();
  });
}
