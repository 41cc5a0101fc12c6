/*
 * Keeps deleted projects for 30 days in a table of their own, from which they can be listed or
 * restored. No timer clears it: listing and restoring both go through `naLixeira`, which first
 * purges what has expired. A project keeps its id on the way in and out, so its photos still find
 * it.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { criarAlcance } from '@service/base/direitos';

const LIXEIRA = 'projetos_lixeira';
const DIAS_NA_LIXEIRA = 30;
const DIA_MS = 86_400_000;

/**
 * Rounds up, so a project deleted 29.5 days ago still shows 1 day; at 30 full days it reaches 0
 * and is purged.
 */
const diasRestantes = ({ excluido_em }: Registro) =>
  Math.ceil(DIAS_NA_LIXEIRA - (Date.now() - Date.parse(String(excluido_em))) / DIA_MS);

/** Phones learn of a deletion; the project itself waits here under its id. */
export const moverParaLixeira = (armazem: Armazem, { empresa }: Conta, projeto: Registro) =>
  armazem.transacao(() => {
    // Copy and removal share a transaction, so a failure can't leave the project in both tables or
    // in neither.
    armazem.gravar(empresa, LIXEIRA, { ...projeto, excluido_em: new Date().toISOString() });
    armazem.excluir(empresa, 'projetos_2d', projeto.id);
  });

/** What the user may restore. Projects whose time is over go for good, with their photos. */
function naLixeira(armazem: Armazem, conta: Conta): Registro[] {
  const { empresa } = conta;
  // The purge covers the whole company, whoever asks; the user's own reach is applied only to what
  // is returned.
  for (const { id } of armazem.listar(empresa, LIXEIRA).filter((projeto) => diasRestantes(projeto) <= 0)) {
    for (const foto of armazem.listar(empresa, 'projeto_equip_fotos')) {
      if (foto.projeto_id !== id) continue;
      // The stored file hangs on the photo's path, so it goes before the row that holds that path.
      armazem.db.prepare('DELETE FROM arquivos WHERE caminho = ?').run(foto.path);
      armazem.excluir(empresa, 'projeto_equip_fotos', foto.id);
    }
    armazem.excluir(empresa, LIXEIRA, id);
  }
  const alcance = criarAlcance(armazem, conta);
  // Rows in the trash are judged by the rules of the live table they came from.
  return armazem.listar(empresa, LIXEIRA).filter((projeto) => alcance.ve('projetos_2d', projeto));
}

/**
 * ISO dates sort as text, so this puts the latest deletion first.
 */
export const listarLixeira = (armazem: Armazem, conta: Conta) =>
  naLixeira(armazem, conta)
    .sort((a, b) => String(b.excluido_em).localeCompare(String(a.excluido_em)))
    .map((projeto) => {
      const { id, nome, cliente_nome = null } = projeto;
      return { id, nome, cliente_nome, dias_restantes: diasRestantes(projeto) };
    });

/** False when the trash does not hold the project. */
export function restaurar(armazem: Armazem, conta: Conta, id: number): boolean {
  // An expired project, or one this user may not see, is not found here either.
  const guardado = naLixeira(armazem, conta).find((projeto) => projeto.id === id);
  if (!guardado) return false;
  const { excluido_em: _excluido, ...projeto } = guardado;
  armazem.transacao(() => {
    armazem.gravar(conta.empresa, 'projetos_2d', { ...projeto, atualizado_em: armazem.agora() });
    armazem.excluir(conta.empresa, LIXEIRA, id);
  });
  return true;
}
