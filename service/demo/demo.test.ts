/*
 * Checks the seeded demo against the app's own table definitions, and then checks how it ages. The
 * first test reads back what `semearDemo` stored and compares fields, references, order states and
 * documents. The second moves a fake clock forward and lets `adiantarDemo` bring the agenda along.
 */
import { abrirArmazem } from '@service/base/armazem';
import { lerEmpresa } from '@service/base/contas';
import { dia } from '@service/base/dias';
import { EMPRESA_DEMO, semearDemo } from '@service/demo';
import { TABELAS } from '@service/sync/tabelas';
import { expect, it, onTestFinished, vi } from 'vitest';
import { COLUNAS } from '@/core/db/esquema';
import { EMPRESA_VAZIA } from '@/features/empresa/dados/registro';
import { validateCNPJ, validateCPF } from '@/ui/textos/mascaras';
import { adiantarDemo } from './calendario';

it('fills the tables that phones have, with records that belong together', () => {
  const armazem = abrirArmazem();
  semearDemo(armazem);
  const listar = (tabela: string) => armazem.listar(EMPRESA_DEMO, tabela);
  // Problems are gathered instead of failing at the first one, so a single run names them
  // together; the Set at the end folds repeats from records of the same table.
  const problemas: string[] = [];
  for (const [tabela, { pai, referencias, busca }] of Object.entries(TABELAS))
    for (const registro of listar(tabela)) {
      const estranhos = Object.keys(registro).filter(
        (campo) => !campo.startsWith('_') && campo !== busca && !COLUNAS.get(tabela)?.has(campo),
      );
      // What a user may do lies in the access record of each phone.
      if (tabela !== 'usuarios') problemas.push(...estranhos.map((campo) => `${tabela}.${campo}`));
      // The parent counts as one more reference. An empty reference is allowed, but a filled one
      // must lead to a stored record.
      for (const [coluna, outra] of Object.entries({ ...referencias, ...(pai && { [pai.coluna]: pai.tabela }) }))
        if (registro[coluna] && !armazem.ler(EMPRESA_DEMO, outra, Number(registro[coluna])))
          problemas.push(`${tabela} ${registro.id}: ${coluna}`);
    }
  const trabalhadas = new Set(
    listar('os_apontamentos').flatMap(({ tipo, os_id }) => (tipo === 'trabalho' ? [os_id] : [])),
  );
  // Works both ways: an order with work time must be under way or finished, and one without must
  // be neither.
  for (const { id, numero, status } of listar('os'))
    if (trabalhadas.has(id) !== ['em_andamento', 'concluida'].includes(String(status)))
      problemas.push(`${numero}: ${status}`);
  // Besides what people type, a company that signs up has only these.
  const proprios = Object.keys(lerEmpresa(armazem, EMPRESA_DEMO)).filter((campo) => !(campo in EMPRESA_VAZIA));
  expect(proprios.sort()).toEqual(['endereco', 'id', 'nome']);
  expect([...new Set(problemas)]).toEqual([]);
  for (const { tipo, cpf_cnpj } of listar('clientes'))
    expect((tipo === 'pj' ? validateCNPJ : validateCPF)(String(cpf_cnpj))).toBeTruthy();
});

it('has the same day of work at a later start, and leaves alone what people have changed', () => {
  // Only `Date` is faked, so real timers keep running. 15:00 UTC is the same calendar day in
  // Brazil.
  vi.useFakeTimers({ now: new Date('2030-01-30T15:00:00Z'), toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const armazem = abrirArmazem();
  armazem.transacao(() => semearDemo(armazem));
  // `dia(0)` is worked out on each call, so "today" follows the fake clock.
  const deHoje = (desde?: string) =>
    armazem.listar(EMPRESA_DEMO, 'agenda_visitas', desde).filter(({ data }) => data === dia(0));
  const [mexida, ...outras] = deHoje();
  armazem.gravar(EMPRESA_DEMO, 'agenda_visitas', { ...mexida, titulo: 'Combinada com o cliente' });
  // Without other visits today, the comparisons below would pass on empty lists.
  expect(outras).not.toEqual([]);

  for (const hoje of ['2030-02-02', '2030-03-17']) {
    const ultimaBusca = armazem.agora();
    vi.setSystemTime(new Date(`${hoje}T15:00:00Z`));
    adiantarDemo(armazem);
    // The same ids must come back, so visits are moved and not created anew; the edited one stays
    // on its first date.
    expect(deHoje(ultimaBusca).map(({ id }) => id)).toEqual(outras.map(({ id }) => id));
    expect(armazem.ler(EMPRESA_DEMO, 'agenda_visitas', mexida?.id ?? 0)?.data).toBe('2030-01-30');
  }
});
