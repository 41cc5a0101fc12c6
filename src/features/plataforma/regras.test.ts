import { expect, test } from 'vitest';
import { type Comissao, loteDe, seloDaComissao } from './afiliados/comissoes';
import { agrupar } from './config/config';
import { iniciais, timeAgo } from './formatos';
import { medidor, taxaDeErro } from './monitor/monitor';
import { cpuCor, diskCor, type Saude, statusGlobal } from './saude/saude';

const AGORA = new Date(2025, 2, 31, 12).getTime();

test.each([
  ['empresas', 1, 'Agora'],
  ['empresas', 59, '59min atrás'],
  ['empresas', 45 * 1440, '45d atrás'],
  ['usuarios', 59, '59min'],
  ['usuarios', 60, '1h atrás'],
  ['usuarios', 30 * 1440, '01/03/25'],
  ['suporte', 1, 'Há 1 min'],
  ['tickets', 1440, 'Há 1d'],
  ['config', -5, 'Agora há pouco'],
  ['config', 30 * 1440, '01/03/25, 12:00'],
] as const)('%s words %i minutes as "%s"', (tela, minutos, texto) => {
  expect(timeAgo(tela, new Date(AGORA - minutos * 60_000).toISOString(), AGORA)).toBe(texto);
});

test('initials', () => expect(['Zeder', ' Ana  Zeder Ruziv', null].map(iniciais)).toEqual(['ZE', 'AZ', '']));

test('rates and gauges round halves up', () => {
  expect([taxaDeErro(3, 2000), taxaDeErro(1003, 20_000), taxaDeErro(0, 0)]).toEqual(['0.2', '5.0', '0.0']);
  expect([medidor(5, 16), medidor(0, 0)]).toEqual(['███░░░░░', '░░░░░░░░']);
});

test.each([
  [74, 1.49, true, 'sucesso', 'sucesso', 'ok'],
  [75, 2.99, true, 'aviso', 'aviso', 'ok'],
  [85, 0, true, 'aviso', 'sucesso', 'atencao'],
  [90, 0, true, 'perigo', 'sucesso', 'atencao'],
  [10, 3, true, 'sucesso', 'perigo', 'atencao'],
  [10, 0, false, 'sucesso', 'sucesso', 'critico'],
])('disk %d, load %d, database up: %s', (uso_pct, load_1, ok, ...esperado) => {
  const saude: Saude = {
    checado_em: '',
    response_ms: 1,
    db: { ok },
    agendador: null,
    redis: { ok: true },
    fila: { failed: null },
    disco: { uso_pct, free_human: '', total_human: '' },
    cpu: { disponivel: false, load_1, load_5: 4, load_15: 4 },
    ram: { php_mb: 1, php_peak_mb: 1, sistema: { uso_pct: 89, livre_mb: 1, total_mb: 9 } },
    app: { env: 'local', debug: true, empresas: 1, usuarios: 1 },
  };
  expect([diskCor(uso_pct), cpuCor(load_1), statusGlobal(saude)]).toEqual(esperado);
});

test('settings are grouped by the beginning of their keys', () => {
  const chaves = ['x_feature_a', 'manutencao_texto', 'app_nome', 'modo_manutencao'];
  const grupos = agrupar(chaves.map((chave) => ({ chave, valor: null, tipo: 'string' })));
  expect(grupos.map(({ titulo, configs }) => [titulo, ...configs.map(({ chave }) => chave)])).toEqual([
    ['App', 'app_nome'],
    ['Manutenção', 'manutencao_texto', 'modo_manutencao'],
    ['Outros', 'x_feature_a'],
  ]);
});

test('a batch holds only the marked commissions that are listed and may be paid', () => {
  const comissao = (id: number, outros: Partial<Comissao>): Comissao => ({
    id,
    afiliado_nome: '',
    empresa_indicada_nome: '',
    mes_do_ciclo: 1,
    mes_referencia: '',
    valor_comissao: 10,
    status: 'pendente',
    ...outros,
  });
  const emEspera = comissao(4, { disponivel_em: '2999-04-07T00:00:00Z' });
  const listadas = [
    comissao(1, { disponivel_em: `${new Date().toISOString().slice(0, 10)}T23:59:59Z` }),
    comissao(2, { valor_comissao: '20.75' }),
    comissao(3, { suspeita_fraude: 1 }),
    emEspera,
    comissao(5, { status: 'outra' }),
    comissao(6, {}),
  ];
  expect(loteDe(listadas, [1, 2, 3, 4, 5, 99])).toEqual({ ids: [1, 2], total: 30.75 });
  expect(seloDaComissao(emEspera).label).toBe('Em espera até 07/04');
});
