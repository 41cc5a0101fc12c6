import type { Equipamento } from '@/features/equipamentos/equipamentos';
import { direta, escolher } from './cena';

export const equipamentos = {
  novoEquipamento: direta(async (c) => {
    const { clienteNoServico, fichaDe, salvarEquipamento } = c.app.equipamentos;
    const cliente = await escolher(c, 'clientes');
    const noServico = cliente && (await clienteNoServico(c.bd, cliente.id));
    if (!noServico) return;
    const destino = { clienteId: cliente.id, cliente: noServico, chave: crypto.randomUUID() };
    await salvarEquipamento(c.bd, destino, { ...fichaDe(), modelo: c.digitar() }, fichaDe());
  }),
  corrigirEquipamento: direta(async (c) => {
    const { clienteNoServico, fichaDe, salvarEquipamento } = c.app.equipamentos;
    const equipamento = (await escolher(c, 'equipamentos_instalados', 'id > 0')) as unknown as Equipamento | undefined;
    const cliente = equipamento && (await clienteNoServico(c.bd, equipamento.id_cliente));
    if (!cliente) return;
    await c.demorar();
    const aoAbrir = fichaDe(equipamento);
    const campo = c.b % 2 ? 'numero_serie' : 'local_instalacao';
    c.esquecer(aoAbrir[campo]);
    const destino = { clienteId: equipamento.id_cliente, cliente, id: equipamento.id, chave: '' };
    await salvarEquipamento(c.bd, destino, { ...aoAbrir, [campo]: c.digitar() }, aoAbrir);
  }),
};
