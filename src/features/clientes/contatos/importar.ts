import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { epocaAtual, pararSeSessaoMudou } from '@/core/session/sessao';
import type { Contato } from '@/platform/contatos.tipos';
import { type Cliente, criarCliente } from '../clientes';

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

/** Contacts that are saved together. A transaction of its own for each one would take minutes over a full address book. */
const POR_VEZ = 50;

/**
 * Makes clients of the contacts, but for those whose name or first number a client already has. What stands when the
 * import breaks off is complete, and importing again brings the rest. It ends with the session.
 */
export async function importarContatos(
  bd: Banco,
  contatos: readonly Contato[],
  aoAvancar: (posicao: number) => void,
): Promise<{ importados: number; ignorados: number }> {
  const epoca = epocaAtual();
  const inicio = agoraISO();
  let importados = 0;
  for (let primeiro = 0; primeiro < contatos.length; primeiro += POR_VEZ)
    await bd.transacao(async (tx) => {
      const clientes = await tx.getAllAsync<Pick<Cliente, 'nome' | 'celular'>>(
        'SELECT nome, celular FROM clientes WHERE _deleted = 0',
      );
      const nomes = new Set(clientes.map(({ nome }) => nome));
      const celulares = new Set(clientes.map(({ celular }) => celular));
      for (const [i, contato] of contatos.slice(primeiro, primeiro + POR_VEZ).entries()) {
        aoAvancar(primeiro + i + 1);
        pararSeSessaoMudou(epoca);
        const { nome, celular = null, telefone = null, email = null } = mapearContato(contato);
        if (nomes.has(nome) || (celular && celulares.has(celular))) continue;
        const cliente = { nome, tipo: 'pf', email, telefone, celular, status: 'ativo' };
        await criarCliente(tx, { ...cliente, criado_em: inicio, atualizado_em: inicio }, cliente);
        nomes.add(nome);
        celulares.add(celular);
        importados += 1;
      }
    });
  return { importados, ignorados: contatos.length - importados };
}
