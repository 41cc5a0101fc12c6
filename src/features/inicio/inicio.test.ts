import { dia } from '@service/base/dias';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import { diaCivilISO } from '@/core/datas';
import { inserir } from '@/core/db/linhas';
import { mesAnterior } from './regras';

vi.stubEnv('TZ', 'America/Sao_Paulo'); // the phone's day is the service's, also late in the evening

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

const em = (dias: number) => diaCivilISO(new Date(Date.now() + dias * 86_400_000));

test('the figures count what is open, and nothing that was billed, renewed, refused or deleted', async () => {
  const { bd } = await ligarTelefone(servico.endereco);
  const { loadDash } = await import('./numeros');
  const { carregarExtrasCards, EXTRAS_VAZIOS } = await import('./cards/extras');
  expect(await carregarExtrasCards(bd)).toEqual(EXTRAS_VAZIOS);

  const linhas = {
    os: [
      { numero: 'tarde', status: 'aberta', data_prevista: `${em(0)}T23:30:00-03:00` },
      { numero: 'meio-dia', status: 'aberta', data_prevista: em(0), hora_prevista: '12:00' },
      { numero: 'cedo', status: 'em_andamento', data_prevista: em(0), hora_prevista: '08:00', cliente_nome: 'Ana' },
      { numero: 'atrasada', status: 'aberta', data_prevista: em(-1) },
      { numero: 'sem data', status: 'aberta', data_prevista: '' },
      ...[-7, 0].map((dias) => ({ server_id: 70 + dias, status: 'faturada', data_prevista: em(dias) })),
    ],
    orcamentos: [
      { status: 'enviado', validade: em(-1), total: 300 },
      { status: 'rascunho', validade_dias: 5, criado_em: em(-9) },
      { status: 'enviado', validade: em(14), validade_dias: 5, criado_em: em(-9), total: 200 },
      ...['aceito', 'recusado'].map((status) => ({ status, validade: em(-1) })),
    ],
    recibos: [
      { valor: 100, data_emissao: em(0), status_recibo: null },
      { valor: 20, data_emissao: em(0), _deleted: 1 },
      { valor: 70, data_emissao: `${mesAnterior(em(0).slice(0, 7))}-10`, data_pagamento: em(0) },
      { valor: 5, data_emissao: em(-40), status_recibo: 'a_receber' },
      { valor: 3, data_emissao: em(0), status_recibo: 'em_atraso' },
    ],
    agenda_compromissos: ['pendente', 'concluido'].map((status) => ({ titulo: 'Visita técnica', data: em(0), status })),
    tecnicos: [{ id: 9, nome: 'Marina', usuario_id: 1 }],
    agenda_visitas: [
      { origem_tipo: 'avaliacao' },
      { origem_tipo: 'os', tecnico_id: 8 },
      { origem_tipo: 'os', tecnico_id: 8, auxiliares_json: [9] },
      { origem_tipo: 'os', tecnico_id: 9, origem_id: 70 },
    ].map((visita) => ({ titulo: 'Visita', data: em(0), ...visita })),
    contrato_visitas: [{ contrato_id: 1, data_prevista: em(0), status: 'pendente' }],
    garantias: [-1, 0, 30, 31].map((dias) => ({ data_fim: em(dias) })),
  };
  for (const [tabela, registros] of Object.entries(linhas))
    for (const registro of registros) await inserir(bd, tabela, registro);

  expect(await loadDash()).toMatchObject({
    faturamentoMes: 100,
    faturamentoMesAnterior: 70,
    kpiOrcVencidos: 2,
    kpiOSAndamento: 1,
    kpiOSAtrasada: 1,
    hojeOS: [{ numero: 'cedo' }, { numero: 'meio-dia' }, { numero: 'tarde', cliente_nome: '—' }],
    pvGarantias: 2,
    pvPedidoSite: null,
  });
  await bd.execAsync('DROP TABLE catalogo');
  expect(await carregarExtrasCards(bd)).toMatchObject({
    proximaVisita: { titulo: 'Ana', dataPrevista: `${em(0)} 08:00` },
    visitasHoje: 3,
    agendaHoje: 4, // an appointment, a first look at a job, a contract's visit and a colleague's job that she goes along to
    orcEsperando: { qtd: 2, valor: 500 },
    aReceber: { qtd: 2, valor: 8, vencidos: 1, itens: [{ valor: 3 }, { valor: 5 }] },
    garantias: { qtd: 2 },
    semDados: ['produtos'],
  });
});

test('without signal an account gets its own last pending work; a refusal is no lack of signal', async () => {
  const t = await ligarTelefone(servico.endereco);
  const { carregarPendencias } = await import('./pendencias/pendencias');
  const falhar = (falha: { tipo: 'cair' } | { tipo: 'recusar'; status: number }) =>
    servico.falhas.preparar({ caminho: '/dashboard/pendencias', ...falha });
  servico.armazem.gravar(1, 'os', { status: 'aberta', data_prevista: dia(-3) });

  const fresca = await carregarPendencias();
  expect(fresca.items?.atraso?.quantidade).toBeGreaterThan(0);
  for (let n = 0; n < 20; n++) await carregarPendencias(`/atraso?page=1&q=${n}`);
  falhar({ tipo: 'cair' });
  expect(await carregarPendencias()).toEqual({ ...fresca, offline: true });
  falhar({ tipo: 'cair' });
  expect((await carregarPendencias('/atraso?page=1&q=18')).offline).toBe(true);
  falhar({ tipo: 'cair' });
  await expect(carregarPendencias('/atraso?page=1&q=0')).rejects.toThrow();
  falhar({ tipo: 'recusar', status: 500 });
  await expect(carregarPendencias()).rejects.toThrow();

  const { user, setUser } = t.estado();
  setUser(user && { ...user, id: 2 });
  falhar({ tipo: 'cair' });
  await expect(carregarPendencias()).rejects.toThrow();
});

test('a listed record that the phone lacks is pulled first', async () => {
  const t = await ligarTelefone(servico.endereco);
  const { idLocalDaPendencia } = await import('./pendencias/pendencias');
  const { id } = servico.armazem.gravar(1, 'os', { status: 'aberta', numero: 'OS-NOVA' });
  const local = await idLocalDaPendencia(t.bd, 'os', id, t.pull);
  expect(await t.ler(`SELECT numero FROM os WHERE id = ${local}`)).toEqual([{ numero: 'OS-NOVA' }]);
  expect(await idLocalDaPendencia(t.bd, 'os', id + 1, t.pull)).toBeNull();
  await expect(idLocalDaPendencia(t.bd, 'os; --', id, t.pull)).rejects.toThrow('Registro inválido.');
});
