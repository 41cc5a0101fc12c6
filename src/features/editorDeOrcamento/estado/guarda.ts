// When the recovery copy is written, and whether one is given back.
import type { Banco } from '@/core/db/banco';
import { epocaAtual } from '@/core/session/sessao';
import { ehAprovado } from '@/registros/status/orcamentos';
import { apagarCopia, type Copia, gravarCopia, lerCopia, moverCopia, orcamentosComCopia } from '../copias';
import { aplicarCopia, type Formulario, type Orcamento, temDigitado } from '../formulario';
import { juntarFormularios } from './juntar';
import { seguirId } from './orcamento';

const PAUSA_MS = 1500;

/** What was typed at a row that has merged into another one since goes on with that one. */
export async function seguirOrcamentos(bd: Banco, usuarioId: number): Promise<void> {
  for (const id of await orcamentosComCopia(usuarioId)) {
    const atual = await seguirId(bd, 'orcamentos', id);
    if (atual && atual !== id) await moverCopia(usuarioId, id, atual);
  }
}

/** The form that was left unsaved, over what others have changed since. A copy that no longer fits is deleted. */
export async function recuperar(usuarioId: number, orcamento: Orcamento, carregado: Formulario) {
  const copia = await lerCopia<Partial<Formulario>>(usuarioId, orcamento.id);
  if (!copia) return null;
  const digitado = aplicarCopia(copia.form, carregado);
  const form = copia.inicio ? juntarFormularios(aplicarCopia(copia.inicio, carregado), digitado, carregado) : digitado;
  // The answer to a draft's creation changes the row's time too.
  const mudouDaqui = copia.inicio || copia.adiantou || (copia.novo && orcamento.status === 'rascunho');
  const serve = mudouDaqui || (copia.base ?? null) === orcamento.atualizado_em;
  if (serve && !ehAprovado(orcamento.status) && (!copia.novo || temDigitado(form))) return form;
  await apagarCopia(usuarioId, orcamento.id);
  return null;
}

/** @param atual The quote's id with what is to be kept of it; without a copy, nothing is. */
export function criarGuarda(
  usuarioId: number,
  atual: () => { id: number; copia: Omit<Copia<Formulario>, 'v' | 'em'> | null },
) {
  let espera: ReturnType<typeof setTimeout> | undefined;
  let encerrada = false;
  const epoca = epocaAtual();

  async function gravar() {
    clearTimeout(espera);
    // A session's end decides for itself what stays on the phone.
    if (encerrada || epoca !== epocaAtual()) return;
    const { id, copia } = atual();
    await (copia ? gravarCopia(usuarioId, id, copia) : apagarCopia(usuarioId, id));
  }

  return {
    gravar,
    /** After a pause in the typing. */
    agendar() {
      clearTimeout(espera);
      if (!encerrada) espera = setTimeout(gravar, PAUSA_MS);
    },
    async encerrarCopia() {
      encerrada = true;
      clearTimeout(espera);
      await apagarCopia(usuarioId, atual().id);
    },
  };
}
