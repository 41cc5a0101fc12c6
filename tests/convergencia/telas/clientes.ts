import { recortar } from '@/core/db/linhas';
import { arquivarCliente, criarCliente, salvarCliente } from '@/features/clientes/clientes';
import { enderecoDoCliente } from '@/registros/endereco';
import { type Cena, escolher } from './cena';

export const clientes = {
  async novoCliente({ bd, a, digitar }: Cena) {
    await criarCliente(bd, { nome: digitar(), tipo: 'pf', celular: `31 9${a}`, celular_whatsapp: 1 });
  },
  async editarCliente(c: Cena) {
    const antes = await escolher(c, 'clientes');
    if (!antes) return;
    await c.demorar();
    const campo = ['email', 'celular', 'endereco', 'observacoes'][c.b % 4] as string;
    c.esquecer(antes[campo]);
    const formulario = recortar({ ...antes, [campo]: c.digitar() }, [
      ...['email', 'telefone', 'celular', 'celular_whatsapp', 'whatsapp_numero', 'observacoes'],
      ...['cep', ...enderecoDoCliente.lista],
    ]);
    await salvarCliente(c.bd, antes.id, { antes, cliente: formulario, enviado: formulario });
  },
  async excluirCliente(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    if (!cliente) return;
    c.esquecer(...Object.values(cliente));
    await arquivarCliente(c.bd, cliente.id);
  },
};
