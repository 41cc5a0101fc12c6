/*
 * Serves two lists of card fees, one for the company and one for each account, through the same
 * pair of handlers. `servir` takes the path, the settings key and the write permission, and the
 * two routes differ in nothing else. A PUT replaces the stored list whole once every entry has
 * passed the check.
 */
import type { Conta } from '@service/base/contas';
import { ehAdministrador, exigir } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { ehObjeto } from '@service/sync/envio';

const ehTaxa = (valor: unknown) => typeof valor === 'number' && valor >= 0 && valor <= 100;
/**
 * The debit fee is required even where the credit list is empty. A single fee of 100.5 makes the
 * whole PUT fail.
 */
const ehMaquina = (m: unknown) =>
  ehObjeto(m) && typeof m.nome === 'string' && Array.isArray(m.credito) && [m.debito, ...m.credito].every(ehTaxa);

/** Card fees: the tables that administrators publish, which travel with each pull, and each user's own. */
export const rotasDeTaxas: Rotas = ({ app, armazem }) => {
  const servir = (caminho: string, chave: (conta: Conta) => string, podeGravar: (conta: Conta) => boolean) => {
    app.get(caminho, (c) => {
      const conta = c.get('conta');
      return c.json({ ok: true, taxas: armazem.lerAjuste(conta.empresa, chave(conta)) ?? [] });
    });
    app.put(caminho, async (c) => {
      const conta = c.get('conta');
      exigir(podeGravar(conta));
      const { taxas } = await c.req.json<{ taxas?: unknown }>();
      if (!Array.isArray(taxas) || !taxas.every(ehMaquina))
        throw new ErroDoServico(422, 'Cada taxa deve ficar entre 0 e 100%.');
      armazem.gravarAjuste(conta.empresa, chave(conta), taxas);
      return c.json({ ok: true });
    });
  };
  servir('/api/app/taxas-cartao', () => 'taxas_cartao', ehAdministrador);
  servir(
    '/api/app/taxas-cartao/minhas',
    ({ id }) => `taxas_cartao:${id}`,
    () => true,
  );
};
