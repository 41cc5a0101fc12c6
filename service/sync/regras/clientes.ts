import type { Regra } from '../regra';

export const clientes: Regra = {
  completar({ armazem, empresa }, novo) {
    const vendedor = armazem.ler(empresa, 'usuarios', Number(novo.vendedor_id));
    const numero = novo.whatsapp_numero || novo.celular || novo.telefone || null;
    const semWhatsapp = [0, false, '0'].includes(novo.celular_whatsapp as number);
    return { vendedor_nome: vendedor?.nome ?? null, whatsapp_numero: semWhatsapp ? null : numero };
  },
};
