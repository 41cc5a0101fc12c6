import { ehAprovado, ehEncerrado, encerradoNaAgenda, osEncerrada } from '@service/base/estados';
import type { Dados } from '@service/sync/envio';
import type { Regra } from '@service/sync/regra';

/** Phones send the number that was typed; without one, they take the client's mobile or landline number. */
function whatsappDe({ celular_whatsapp, whatsapp_numero, celular, telefone }: Dados) {
  const semWhatsapp = [0, false, '0'].includes(celular_whatsapp as number);
  return semWhatsapp ? null : whatsapp_numero || celular || telefone || null;
}

/** What repeats a client's name or telephone, until it is settled. */
const REPETEM: readonly (readonly [tabela: string, acabou: (status: unknown) => boolean])[] = [
  ['os', osEncerrada],
  ['agenda_visitas', encerradoNaAgenda],
  ['orcamentos', (status) => ehAprovado(status) || ehEncerrado(status)],
];
const COPIAS = [
  ['cliente_nome', 'nome'],
  ['cliente_nome', 'nome_fantasia'],
  ['cliente_telefone', 'celular'],
  ['cliente_telefone', 'telefone'],
] as const;

export const clientes: Regra = {
  completar({ armazem, empresa }, novo) {
    const vendedor = armazem.ler(empresa, 'usuarios', Number(novo.vendedor_id));
    return { vendedor_nome: vendedor?.nome ?? null, whatsapp_numero: whatsappDe(novo) };
  },
  /** What open work says as the client's record said it, it says as the record does now. */
  depois({ armazem, empresa }, cliente, { antes }): undefined {
    const mudadas = COPIAS.filter(([, de]) => antes?.[de] && cliente[de] && antes[de] !== cliente[de]);
    if (mudadas.length === 0) return;
    for (const [tabela, acabou] of REPETEM)
      for (const registro of armazem.listar(empresa, tabela)) {
        if (registro.cliente_id !== cliente.id || acabou(registro.status)) continue;
        const suas = mudadas.filter(([copia, de]) => registro[copia] === antes?.[de]);
        const novos = Object.fromEntries(suas.map(([copia, de]) => [copia, cliente[de]]));
        if (suas.length > 0) armazem.gravar(empresa, tabela, { ...registro, ...novos });
      }
  },
  /** No WhatsApp number, before an edit, stands for one of the client's present numbers: the older ones may be gone. */
  comparar(campos, registro) {
    if (!('whatsapp_numero' in campos)) return campos;
    const { whatsapp_numero } = campos;
    return { ...campos, whatsapp_numero: whatsappDe({ ...(registro ?? campos), whatsapp_numero }) };
  },
};
