import { agoraISO } from '../../../core/datas';
import type { Banco } from '../../../core/db/banco';
import { epocaAtual, pararSeSessaoMudou } from '../../../core/session/sessao';
import type { Contato } from '../../../platform/contatos.tipos';
import { criarCliente } from '../clientes';

export const comNome = ({ nome }: Contato) => nome.trim() !== '';

/** What a contact gives a client: its numbers stay as the phone keeps them. */
export const mapearContato = ({ id, nome, telefones, emails }: Contato) => ({
  id,
  nome: nome.trim(),
  celular: telefones[0]?.numero,
  telefone: telefones[1]?.numero,
  email: emails[0],
});

export type ContatoDaAgenda = ReturnType<typeof mapearContato>;

/**
 * Makes clients of the contacts, but for those whose name or first number a client already has. Each one is saved by
 * itself: what stands when the import breaks off is complete. It ends with the session.
 */
export async function importarContatos(
  bd: Banco,
  contatos: readonly Contato[],
  aoAvancar: (posicao: number) => void,
): Promise<{ importados: number; ignorados: number }> {
  const epoca = epocaAtual();
  const inicio = agoraISO();
  let importados = 0;
  for (const [i, contato] of contatos.entries()) {
    aoAvancar(i + 1);
    const { nome, celular = null, telefone = null, email = null } = mapearContato(contato);
    await bd.transacao(async (tx) => {
      pararSeSessaoMudou(epoca);
      const conhecido = await tx.getFirstAsync(
        'SELECT 1 FROM clientes WHERE _deleted = 0 AND (nome = ? OR celular = ?) LIMIT 1',
        [nome, celular],
      );
      if (conhecido) return;
      const cliente = { nome, tipo: 'pf', email, telefone, celular, status: 'ativo' };
      await criarCliente(tx, { ...cliente, criado_em: inicio, atualizado_em: inicio }, cliente);
      importados += 1;
    });
  }
  return { importados, ignorados: contatos.length - importados };
}
