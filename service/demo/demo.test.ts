import { abrirArmazem } from '@service/base/armazem';
import { EMPRESA_DEMO, semearDemo } from '@service/demo';
import { TABELAS } from '@service/sync/tabelas';
import { expect, it } from 'vitest';
import { COLUNAS } from '@/core/db/esquema';
import { validateCNPJ, validateCPF } from '@/ui/textos/mascaras';

it('fills the tables that phones have, with records that belong together', () => {
  const armazem = abrirArmazem();
  semearDemo(armazem);
  const listar = (tabela: string) => armazem.listar(EMPRESA_DEMO, tabela);
  const problemas: string[] = [];
  for (const [tabela, { pai, referencias, busca }] of Object.entries(TABELAS))
    for (const registro of listar(tabela)) {
      const estranhos = Object.keys(registro).filter(
        (campo) => !campo.startsWith('_') && campo !== busca && !COLUNAS.get(tabela)?.has(campo),
      );
      // What a user may do lies in the access record of each phone.
      if (tabela !== 'usuarios') problemas.push(...estranhos.map((campo) => `${tabela}.${campo}`));
      for (const [coluna, outra] of Object.entries({ ...referencias, ...(pai && { [pai.coluna]: pai.tabela }) }))
        if (registro[coluna] && !armazem.ler(EMPRESA_DEMO, outra, Number(registro[coluna])))
          problemas.push(`${tabela} ${registro.id}: ${coluna}`);
    }
  expect([...new Set(problemas)]).toEqual([]);
  for (const { tipo, cpf_cnpj } of listar('clientes'))
    expect((tipo === 'pj' ? validateCNPJ : validateCPF)(String(cpf_cnpj))).toBeTruthy();
});
