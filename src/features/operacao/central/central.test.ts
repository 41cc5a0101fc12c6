import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { ligarTelefoneSemServico } from '@tests/node/telefoneSemServico';
import { afterEach, expect, test, vi } from 'vitest';
import { diaCivilISO } from '@/core/datas';
import { inserir, type Registro } from '@/core/db/linhas';

afterEach(() => vi.useRealTimers());

const gestor = {
  usuarioId: 1,
  escopoAgenda: 'all',
  escopoOs: 'all',
  podeOs: true,
  gerenciaOs: true,
  podeVerValores: true,
};

/** Wednesday, 12 March 2025, at ten. */
async function comDados(tabelas: Record<string, Registro[]>) {
  const { bd } = await ligarTelefoneSemServico();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 12, 10) });
  for (const [tabela, linhas] of Object.entries(tabelas))
    for (const linha of linhas) {
      if (!tabela.startsWith('atendimento_')) await inserir(bd, tabela, linha);
      else
        await bd.runAsync(
          `INSERT INTO ${tabela} (${Object.keys(linha)}) VALUES (${Object.keys(linha).map(() => '?')})`,
          Object.values(linha) as string[],
        );
    }
  return { bd, ...(await import('./central')), ...(await import('./fechamento')), ...(await import('./fila')) };
}

const visita = (id: number, data: string, mais: Registro) => ({
  id,
  data,
  titulo: `V${id}`,
  origem_tipo: 'manual',
  status: 'agendado',
  local: 'Rua A',
  tecnico_id: 1,
  janela_inicio: '08:00',
  ...mais,
});
const tecnicos = ['Ana Lima', 'Beto Reis', 'Caio Luz'].map((nome, i) => ({ id: i + 1, nome, ativo: 1 }));
const copia = (os_local_id: number, atendimento_interacoes: unknown[]) => ({
  os_local_id,
  atualizado_em: '',
  conteudo: JSON.stringify({ atendimento_interacoes }),
});

test('the queue tells what waits, most pressing first', async () => {
  const os = (id: number, mais: Registro) => ({ id, server_id: id, titulo: `O${id}`, status: 'aberta', ...mais });
  const t = await comDados({
    tecnicos,
    os: [
      os(1, { criado_em: '2025-03-08T09:00:00' }),
      os(2, { criado_em: '2025-03-07T09:00:00' }),
      os(3, { criado_em: new Date(2025, 2, 12, 9).toISOString(), prioridade: 'urgente' }),
      os(4, { retorno_necessario: 1, pendencia_obs: 'cabo' }),
      os(5, { data_prevista: '2025-03-14' }),
      os(6, { data_prevista: '2025-03-14' }),
    ],
    os_pendencias: [{ os_id: 6, status: 'aberta', motivo: 'material', descricao: 'fonte' }],
    agenda_visitas: [
      visita(1, '2025-03-11', { check_in_em: new Date(2025, 2, 11, 8, 5).toISOString() }),
      visita(2, '2025-03-11', { janela_inicio: null }),
      visita(3, '2025-03-12', { tecnico_id: 9 }),
      ...[14, 15].map((dia) =>
        visita(dia, `2025-03-${dia}`, { origem_tipo: 'os', origem_id: 6, confirmado_cliente_em: 'x' }),
      ),
    ],
    atendimento_cache: [
      { ...copia(1, []), conteudo: '{' },
      copia(2, [
        null,
        { origem: 'cliente', status: 'recebida', tipo: 'garantia' },
        { origem: 'cliente', status: 'aceita' },
      ]),
    ],
  });
  const grupos = t.gruposDaFila(await t.carregarCentral(t.bd, gestor));
  const linhas = grupos.flatMap(({ titulo, data }) =>
    data.map(({ nome, detalhe, alerta }) => `${titulo}: ${nome} ${t.detalheCurto(detalhe)}${alerta ? '!' : ''}`),
  );
  expect(linhas).toEqual([
    'Solicitações do cliente: O2 Análise de garantia!',
    'Atendimentos abertos: V1 11/03 08:05 · Ana Lima!',
    expect.stringMatching(/^Impedimentos: O6 .+ · Ana Lima · 14\/03 08:00!$/),
    'A planejar: O3 Urgente · Entrou hoje!',
    'A planejar: O2 Na fila há 5 dias!',
    'A planejar: O1 Na fila há 4 dias',
    'Sem responsável: O5 OS com data e sem técnico',
    'Aguardando retorno: O4 Faltou: cabo',
    'Atrasadas: V2 11/03 · Ana Lima!',
    'Atrasadas: V3 hoje, 08:00 · técnico!',
  ]);
});

test("a team shows its busiest member; the company's day off is everybody's", async () => {
  const t = await comDados({
    equipes: [{ id: 1, nome: 'Norte', responsavel_id: 2 }],
    tecnicos: tecnicos.map((um) => ({ ...um, usuario_id: um.id, equipe_id: um.id < 3 ? 1 : null })),
    agenda_dias_nao_uteis: [{ data: '2025-03-12' }],
    agenda_visitas: [
      visita(1, '2025-03-12', { status: 'a_caminho', janela_inicio: '18:30', duracao_prevista_min: 90 }),
    ],
  });
  const central = await t.carregarCentral(t.bd, gestor);
  expect(central.linhas).toMatchObject([
    { nome: 'Norte', respId: 2, estado: { rotulo: 'A caminho' }, divergentes: ['Beto: folga'] },
    { nome: 'Caio', cor: '#c2410c', estado: { rotulo: 'Folga' } },
  ]);
  const { blocosDe } = await import('./linhaDoTempo');
  const pontas = central.linhas.map((linha) => blocosDe(central, linha).map((b) => b.esquerda + b.largura));
  expect(pontas).toEqual([[100], []]);
  const doBeto = await t.carregarCentral(t.bd, { ...gestor, usuarioId: 2, escopoAgenda: 'own' });
  expect(doBeto.linhas).toMatchObject([{ membros: [{ id: 2 }], divergentes: [] }]);
});

test("a colleague's day off, marked on one phone, is known on another", async () => {
  const servico = await abrirServico();
  const hoje = diaCivilISO();
  const t = await ligarTelefone(servico.endereco);
  await t.fullSync();
  const { listarMembros, marcarDisponib } = await import('@/features/agenda/gestao/membros');
  const valdir = (await listarMembros(t.bd)).find(({ nome }) => nome === 'Valdir Moreira');
  await marcarDisponib(t.bd, valdir?.id ?? 0, hoje, 'folga');
  await t.fullSync();

  const { bd, fullSync } = await ligarTelefone(servico.endereco);
  await fullSync();
  const { carregarCentral } = await import('./central');
  const { checarConflitoAgenda } = await import('@/negocio/agenda/conflito');
  const { proximosHorarios } = await import('@/negocio/agenda/horariosLivres');
  expect((await carregarCentral(bd, gestor)).equipe).toContainEqual(
    expect.objectContaining({ nome: 'Valdir Moreira', estado: 'Indisponível hoje' }),
  );
  const quem = { id: valdir?.tecnico_id, nome: valdir?.nome };
  expect(await checarConflitoAgenda(bd, quem, hoje, '20:00')).toMatchObject({ fonte: 'folga' });
  expect((await proximosHorarios(bd, 30, quem.id, hoje, 1))[0]?.data).not.toBe(hoje);
});

test('closure counts the visits of the right order, and a broken record hides only itself', async () => {
  const feita = { origem_tipo: 'os', status: 'concluido', resultado_visita_json: '{"resultado":"realizado"}' };
  const diagnostico = (client_uuid: string, dados_json: string) => ({ tipo: 'diagnostico', client_uuid, dados_json });
  const t = await comDados({
    tecnicos: [{ id: 1, nome: 'Ana', usuario_id: 1 }],
    os: [{ id: 7 }, { id: 8, server_id: 7 }],
    os_tecnicos: [{ os_id: 8, usuario_id: 1 }],
    os_equipamentos: [{ id: 3, os_id: 8, server_id: 40 }],
    agenda_visitas: [
      visita(1, '2025-03-01', { ...feita, origem_id: 7 }),
      visita(2, '2025-03-01', { ...feita, origem_id: 7, resultado_visita_json: '{' }),
      visita(3, '2025-03-01', { origem_tipo: 'os', origem_id: 7, origem_os_local_id: 7 }),
      visita(4, '2025-03-01', { ...feita, origem_id: 7, status: 'em_execucao' }), // an arrival came in after the result
    ],
    atendimento_pendentes: [
      { uuid: 'a', os_local_id: 8, criado_em: '', payload: '{"tipo":"diagnostico","equipamento_local_id":3}' },
    ],
    atendimento_cache: [
      copia(8, [
        diagnostico('x', '{'),
        diagnostico('b', '{"equipamento_id":41,"estado":"aberto"}'),
        diagnostico('a', '{"equipamento_id":40,"estado":"resolvido"}'),
      ]),
    ],
  });
  const linhas = await t.lerFechamento(t.bd, { ...gestor, podeVerValores: false });
  expect(linhas).toMatchObject([
    { id: 8, visitas_realizadas: 2, visitas_abertas: 0, diagnosticos_pendentes: 1 },
    { id: 7, visitas_realizadas: 0, visitas_abertas: 1 },
  ]);
  expect(linhas[0]).not.toHaveProperty('valor_final');
  expect(await t.lerFechamento(t.bd, { ...gestor, escopoOs: 'assigned' })).toMatchObject([{ id: 8 }]);
  expect(await t.lerFechamento(t.bd, { ...gestor, escopoOs: 'team' })).toEqual([]);
});

test('an order has received what was registered on it or what its paid receipts say, whichever is more; a deposit counts once', async () => {
  const t = await comDados({
    orcamentos: [{ id: -5, server_id: 50 }, { id: 60 }, { id: 70 }],
    os: [
      { id: 1 },
      { id: 2, valor_recebido: 80 },
      { id: 3, valor_recebido: 0 },
      { id: 4, orcamento_id: 50 },
      { id: 5, orcamento_id: 60 },
      { id: 6, id_orcamento: 60, valor_recebido: 500 },
      ...[7, 8, 9].map((id) => ({ id, orcamento_id: 70, status: id === 7 ? 'cancelada' : 'concluida' })),
    ],
    recibos: [
      { id_os: 1, valor: 60.5 },
      { id_os: 1, valor: 40, status_recibo: 'recebido' },
      { id_os: 1, valor: 7, status_recibo: 'em_atraso' },
      { id_os: 1, valor: 9, _deleted: 1 },
      { id_os: 2, valor: 100 },
      { id_orcamento: -5, valor: 30 },
      { id_orcamento: -5, id_os: 4, valor: 70 },
      { id_orcamento: 60, valor: 300 },
      { id_orcamento: 70, valor: 300 },
    ],
  });
  const linhas = (await t.lerFechamento(t.bd, gestor)).filter(({ status }) => status !== 'cancelada');
  expect(linhas.map(({ id, valor_recebido }) => [id, valor_recebido])).toEqual([
    [9, 0],
    [8, 300],
    [6, 500],
    [5, 0],
    [4, 100],
    [3, 0],
    [2, 100],
    [1, 100.5],
  ]);
});

test('the last authorised orders serve without signal, until the service refuses', async () => {
  const servico = await abrirServico();
  let t = await ligarTelefone(servico.endereco);
  await t.fullSync();
  async function depoisDePerguntar(usuarioId = 1) {
    const [{ renovarAutoria }, { lerFechamento }] = [await import('./autoria'), await import('./fechamento')];
    await renovarAutoria(t.bd, usuarioId);
    return (await lerFechamento(t.bd, { ...gestor, usuarioId, escopoOs: 'own' })).length;
  }
  const responder = (resposta: () => Response) =>
    ligarTelefone(servico.endereco, undefined, t.memoria, async () => resposta());
  const semRede = () => responder(() => expect.fail('no signal'));

  expect(await depoisDePerguntar(2), 'asked for a user who has left').toBe(0);
  const todas = servico.armazem.listar(1, 'os').length;
  expect(await depoisDePerguntar()).toBe(todas);
  t = await semRede();
  expect(await depoisDePerguntar()).toBe(todas);
  t = await responder(() => Response.json({}, { status: 403 }));
  expect(await depoisDePerguntar()).toBe(0);
  t = await semRede();
  expect(await depoisDePerguntar()).toBe(0);
});
