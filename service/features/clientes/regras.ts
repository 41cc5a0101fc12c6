import type { Dados } from '@service/sync/envio';
import type { Regra } from '@service/sync/regra';

/** Phones send the number that was typed; without one, they take the client's mobile or landline number. */
function whatsappDe({ celular_whatsapp, whatsapp_numero, celular, telefone }: Dados) {
  const semWhatsapp = [0, false, '0'].includes(celular_whatsapp as number);
  return semWhatsapp ? null : whatsapp_numero || celular || telefone || null;
}

export const clientes: Regra = {
  completar({ armazem, empresa }, novo) {
    const vendedor = armazem.ler(empresa, 'usuarios', Number(novo.vendedor_id));
    return { vendedor_nome: vendedor?.nome ?? null, whatsapp_numero: whatsappDe(novo) };
  },
  comparar: (campos) => ('whatsapp_numero' in campos ? { ...campos, whatsapp_numero: whatsappDe(campos) } : campos),
};
