import { listaDe } from '@service/sync/envio';
import type { Regra } from '@service/sync/regra';

/** A warranty arrives with its items, and its quote tells from then on that it has one. */
export const garantias: Regra = {
  completar: (_envio, { status }) => ({ status: status ?? 'ativa' }),
  depois(envio, garantia, { dados, antes }) {
    if (antes) return undefined;
    const { armazem, empresa } = envio;
    for (const item of listaDe(dados.itens) ?? [])
      armazem.gravar(empresa, 'garantia_itens', {
        ...envio.traduzir('garantia_itens', item),
        garantia_id: garantia.id,
      });
    const orcamento = armazem.ler(empresa, 'orcamentos', Number(garantia.id_orcamento));
    if (orcamento)
      armazem.gravar(empresa, 'orcamentos', { ...orcamento, garantia_configurada: 1, garantia_id: garantia.id });
    return undefined;
  },
};
