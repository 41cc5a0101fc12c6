import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { PEDIDOS_DE_DESCONTO } from './descontos';
import { somarVisitas } from './visitas';

const VISITANTES = [
  { dispositivo: 'celular', modelo: 'Galaxy A54', navegador: 'Chrome', acessos: 3, segundos_total: 260 },
  { dispositivo: 'computador', navegador: 'Firefox', acessos: 1, segundos_total: 95 },
];

/** A quote that is going round at its client's, and requests for a discount. */
export function semearAcompanhamento({ armazem, gravar, orcamentos }: Demo) {
  const [quente, frio] = orcamentos.filter(({ status }) => status === 'aguardando_aprovacao');
  if (!quente || !frio) return;
  for (const [i, visitante] of VISITANTES.entries())
    gravar('orcamento_visitas', {
      ...visitante,
      orcamento_id: quente.id,
      cidade: 'Belo Horizonte',
      uf: 'MG',
      ip_parcial: `187.${20 + i}.x.x`,
      primeiro_acesso_em: momento(-3, '21:10'),
      ultimo_acesso_em: momento(-i, '01:40'),
    });
  somarVisitas(armazem, { empresa: EMPRESA_DEMO, orcamento: { ...quente, link_gerado_em: quente.atualizado_em } });
  gravar('orcamentos', { ...frio, link_gerado_em: frio.atualizado_em });

  const deRafael = orcamentos.filter(
    ({ status, usuario_criador_id }) => status === 'rascunho' && usuario_criador_id === 2,
  );
  for (const [i, { id }] of deRafael.entries())
    gravar(PEDIDOS_DE_DESCONTO, {
      orcamento_id: id,
      usuario_id: 2,
      desconto_pct_solicitado: 12.5 + i * 2.5,
      created_at: momento(-1 - i, '14:20'),
    });
}
