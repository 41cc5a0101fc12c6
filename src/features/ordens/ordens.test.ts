import { EMPRESA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';
import { diaCivilISO, somarDias } from '@/core/datas';
import { somarMeses } from '@/features/garantias/regras';
import type { Tarefa } from '@/negocio/ordens/registros';
import type { Edicao, NovaOs } from './formulario/formulario';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

const CICERO = { id: 3, nome: 'Cícero Batista' };
const ASSINATURA = 'data:image/png;base64,AA==';

const noServico = (titulo = 'Trocar o disjuntor') => {
  const [os, repetida] = servico.armazem.listar(EMPRESA_DEMO, 'os').filter((outra) => outra.titulo === titulo);
  if (!os || repetida) throw new Error('The service does not hold this order exactly once.');
  return os;
};
const partes = (tabela: string) => servico.armazem.filhos(EMPRESA_DEMO, tabela, [noServico().id]);
const mudarNoServico = (campos: object) => servico.armazem.gravar(EMPRESA_DEMO, 'os', { ...noServico(), ...campos });

/** A synchronised phone with one new order of Cícero's, which has not left yet. */
async function ligar(email = 'cicero@demo.com.br', dados: Partial<NovaOs> | null = {}) {
  const telefone = await ligarTelefone(servico.endereco, email);
  const t = {
    ...telefone,
    ...(await import('./linhas')),
    ...(await import('@/negocio/ordens/regras')),
    ...(await import('./apontamentos')),
    ...(await import('./situacao')),
    ...(await import('./servico')),
    ...(await import('./equipe/equipe')),
    ...(await import('./checklist/tarefas')),
    ...(await import('./itens/itens')),
    ...(await import('./notas/comentarios')),
    ...(await import('./equipamentos/equipamentos')),
    ...(await import('./assinatura/assinar')),
    ...(await import('./fechamento/fechamento')),
    ...(await import('./formulario/formulario')),
    ...(await import('./formulario/salvar')),
    ...(await import('./detalhe/ficha')),
  };
  await t.fullSync();
  const nova = {
    ...t.NOVA_OS,
    titulo: 'Trocar o disjuntor',
    cliente_nome: 'Ana',
    tecnico: { id: 1, nome: CICERO.nome },
  };
  const id = dados ? await t.criarOs(t.bd, { ...nova, ...dados }, EMPRESA_DEMO) : noServico().id;
  const os = () => t.exigirOs(t.bd, id);
  return {
    ...t,
    id,
    os,
    ficha: async () => t.lerFicha(t.bd, await os()),
    /** Until the queue is empty: each push takes one change of an order. */
    async enviarTudo() {
      for (let vez = 0; vez < 12 && (await t.ler('SELECT 1 FROM sync_queue')).length > 0; vez++) await t.fullSync();
      await t.fullSync();
      expect(await t.ler('SELECT entidade, erro_msg FROM sync_queue')).toEqual([]);
    },
    async editar(mudancas: Partial<Edicao>, quem = { autor: CICERO, gerencia: false, finaliza: true }) {
      const carregada = await os();
      const inicial = t.abrirEdicao(carregada);
      return t.salvarOs(t.bd, id, { carregada, inicial, dados: { ...inicial, ...mudancas } }, quem);
    },
  };
}

const primeiro = <T>([um]: T[]) => um as T;

test('a whole job done without signal reaches the service once, with its hours', async () => {
  const t = await ligar();
  const { bd, id } = t;
  const haMinutos = (minutos: number) =>
    bd.runAsync('UPDATE os_apontamentos SET inicio = ? WHERE os_id = ? AND fim IS NULL', [
      new Date(Date.now() - minutos * 60_000).toISOString(),
      id,
    ]);

  const toques = await Promise.all(
    [1, 2].map(() => t.iniciarApontamento(bd, id, 'deslocamento', CICERO, { lat: -19.9, lng: -43.9 })),
  );
  expect(toques.filter(Boolean)).toHaveLength(1);
  await haMinutos(30);
  await t.encerrarApontamento(bd, Number(toques.find(Boolean)), { posicao: { lat: -19.8, lng: -43.8 } });
  await t.iniciarTrabalho(bd, id, CICERO);
  await haMinutos(90);
  await t.aplicarStatus(bd, id, 'pausada');
  await t.iniciarTrabalho(bd, id, CICERO);
  await haMinutos(15);
  await t.aplicarModelo(bd, id, 'outros');
  await t.aplicarModelo(bd, id, 'outros');
  expect(await t.registrarFechamento(bd, id, { resultado: 'concluido', nota: 'Cedo demais' }, true)).toBe(3);
  for (const tarefa of await t.listarTarefas(bd, id)) await t.alternarTarefa(bd, tarefa);
  await t.adicionarItem(bd, id, { tipo: 'material', descricao: 'Cabo', quantidade: '10', unidade: 'm', preco: '2.5' });
  const cabo = primeiro(await t.listarItens(bd, id));
  await t.alternarExecutado(bd, cabo);
  expect(await t.listarItens(bd, id)).toMatchObject([{ quantidade_utilizada: 10, origem: 'contratado' }]);
  await t.salvarUtilizada(bd, cabo.id, '12,5');
  await t.salvarEquipamento(bd, id, t.abrirEquipamento({ numero_serie: 'SN-1', garantia_meses: 12 }));
  await t.comentar(bd, id, ' Portão azul ', CICERO);
  await t.salvarAssinatura(bd, id, { imagem: ASSINATURA, nome: ' Rui, porteiro ', noFechamento: true }, true);
  expect(await t.os()).toMatchObject({ status: 'em_andamento' });
  await t.registrarFechamento(bd, id, { resultado: 'concluido', nota: 'Pronto' }, true);
  await t.registrarPagamento(bd, id, { valor: '1.234,56', forma: 'boleto' });
  await t.enviarTudo();

  expect(noServico()).toMatchObject({
    status: 'concluida',
    resultado_atendimento: 'concluido',
    valor_recebido: 1234.56,
    assinado_por: 'Rui, porteiro',
  });
  expect(noServico().notas_tecnico).toMatch(/^\[\d\d\/\d\d, \d\d:\d\d\] Pronto$/);
  expect(partes('os_apontamentos').map(({ horas_calc }) => horas_calc)).toEqual([0.5, 1.5, 0.25]);
  expect(partes('os_checklist').map(({ concluido }) => concluido)).toEqual([1, 1, 1, 1]);
  expect(partes('os_itens')).toMatchObject([
    { total: 25, executado: 1, quantidade_utilizada: 12.5, origem: 'adicional' },
  ]);
  expect(partes('os_equipamentos')).toMatchObject([{ numero_serie: 'SN-1', garantia_meses: 12 }]);
  expect(partes('os_notas')).toMatchObject([{ texto: 'Portão azul', autor_id: 3 }]);
  expect(t.abrirPagamento(await t.os())).toEqual({ valor: '1.234,56', forma: 'boleto' });
  const semPagamento = { ...(await t.os()), valor: 100, valor_recebido: null };
  const propostos = [90, 0].map((valor_final) => t.abrirPagamento({ ...semPagamento, valor_final }).valor);
  expect(propostos).toEqual(['90,00', '100,00']);
});

test('a concluded order takes what it used out of the stock, once', async () => {
  const t = await ligar();
  await t.enviarTudo();
  const { armazem } = servico;
  const cabo = armazem.gravar(EMPRESA_DEMO, 'catalogo', { tipo: 'produto', descricao: 'Cabo', estoque_atual: 50 });
  const linha = { os_id: noServico().id, catalogo_id: cabo.id, quantidade: 10, quantidade_utilizada: 12 };
  armazem.gravar(EMPRESA_DEMO, 'os_itens', linha);
  for (const status of ['concluida', 'em_andamento', 'concluida'] as const) {
    await t.aplicarStatus(t.bd, t.id, status);
    await t.enviarTudo();
  }
  expect(armazem.ler(EMPRESA_DEMO, 'catalogo', cabo.id)).toMatchObject({ estoque_atual: 38 });
});

test('work that was begun and paused without signal does not open an order again that was signed meanwhile', async () => {
  const t = await ligar();
  await t.enviarTudo();
  await t.iniciarTrabalho(t.bd, t.id, CICERO);
  await t.aplicarStatus(t.bd, t.id, 'pausada');
  mudarNoServico({ status: 'concluida' });
  await t.enviarTudo();
  expect([noServico().status, (await t.os()).status]).toEqual(['concluida', 'concluida']);
  expect(partes('os_apontamentos')).toHaveLength(1);

  // Who opens a closed order again means it, also while the office bills it.
  mudarNoServico({ status: 'faturada' });
  await t.aplicarStatus(t.bd, t.id, 'em_andamento');
  await t.enviarTudo();
  expect(noServico().status).toBe('em_andamento');

  // Who chooses it in the edit form is asked, as about its other fields.
  await t.editar({ status: 'pausada' });
  mudarNoServico({ status: 'concluida' });
  await t.fullSync();
  expect(await t.getFalhasPermanentes()).toHaveLength(1);
});

test("a colleague's travel is not this phone's; cancelling the order ends it as no arrival", async () => {
  const tecnico = await ligar();
  await tecnico.iniciarApontamento(tecnico.bd, tecnico.id, 'deslocamento', CICERO);
  await tecnico.enviarTudo();
  expect((await tecnico.ficha()).minhaViagem).toBeDefined();

  const gerente = await ligar('helena@demo.com.br', null);
  expect(await gerente.ficha()).toMatchObject({ minhaViagem: undefined, trechos: [{ fim: null }] });
  await gerente.aplicarStatus(gerente.bd, gerente.id, 'cancelada');
  const fechos = await gerente.ler<{ payload: string }>(
    "SELECT payload FROM sync_queue WHERE entidade = 'os_apontamentos'",
  );
  expect(fechos.map(({ payload }) => JSON.parse(payload))).toMatchObject([{ sem_chegada: true, lat_fim: null }]);
  await gerente.enviarTudo();
  await tecnico.fullSync();
  expect((await tecnico.ficha()).minhaViagem).toBeUndefined();
});

test("the closing note goes beneath a colleague's, and without the right to finish only the result is kept", async () => {
  const t = await ligar();
  await t.enviarTudo();
  mudarNoServico({ notas_tecnico: 'Da Helena' });
  await t.fullSync();
  await t.registrarFechamento(t.bd, t.id, { resultado: 'concluido', nota: ' Do Cícero ' }, false);
  await t.enviarTudo();
  expect(noServico()).toMatchObject({ status: 'aberta', resultado_atendimento: 'concluido' });
  expect(noServico().notas_tecnico).toMatch(/^Da Helena\n\n\[.+\] Do Cícero$/);
});

test('a pendency pauses the order until it is resolved, for the screen and for queries alike', async () => {
  const t = await ligar();
  const ativa = async () => [
    t.pendenciaAtiva((await t.os()).pendencia_motivo, await t.listarPendencias(t.bd, t.id)),
    (await t.ler(`SELECT 1 FROM os o WHERE id = ${t.id} AND ${t.sqlPendenciaAtiva('o')}`)).length > 0,
  ];
  await t.atualizar(t.bd, 'os', t.id, { pendencia_motivo: ' ' });
  expect(await ativa()).toEqual([false, true]);
  await t.registrarPendencia(t.bd, t.id, { motivo: 'cliente', falta: ' ', retorno: true });
  expect(await ativa()).toEqual([true, true]);
  expect(await t.avisoDeEspera(t.bd, await t.os(), 'concluida')).toBe('O cliente espera outra visita.');
  await t.resolverPendencia(t.bd, primeiro(await t.listarPendencias(t.bd, t.id)));
  expect(await ativa()).toEqual([false, false]);
  expect(await t.avisoDeEspera(t.bd, await t.os(), 'concluida')).toBe(false);
  await t.enviarTudo();
  expect(noServico()).toMatchObject({ status: 'pausada', pendencia_motivo: 'cliente' });
  expect(partes('os_pendencias')).toMatchObject([{ descricao: 'Aguardando o cliente', status: 'resolvida' }]);
});

test.each([
  [{ status: 'em_andamento' }, true, { status: 'concluida', assinatura_img: ASSINATURA }, false],
  [{ status: 'em_andamento' }, false, { status: 'em_andamento', assinatura_img: ASSINATURA }, true],
  [{ status: 'faturada' }, true, { status: 'faturada', assinatura_img: ASSINATURA }, true],
  [{ status: 'pausada', pendencia_motivo: 'material', retorno_necessario: 1 }, true, { status: 'pausada' }, true],
  [{ assinado_em: '2025-01-01 10:00', assinado_por: 'Bia' }, true, { assinado_por: 'Bia', assinatura_img: null }, true],
])('signing an order with %j, with the right to finish: %s', async (antes, podeFinalizar, depois, relogioCorre) => {
  const t = await ligar();
  await t.iniciarTrabalho(t.bd, t.id, CICERO);
  await t.atualizar(t.bd, 'os', t.id, antes);
  await t.salvarAssinatura(t.bd, t.id, { imagem: ASSINATURA }, podeFinalizar);
  expect(await t.os()).toMatchObject(depois);
  expect(primeiro((await t.ficha()).trechos).fim === null).toBe(relogioCorre);
});

test('neither a signature nor the closing sheet concludes an order before somebody has come back as promised', async () => {
  const t = await ligar();
  const { agendarOsLocal } = await import('@/features/visitas/agendarOs');
  const { registrarResultadoLocal } = await import('@/features/visitas/registros');
  const agendar = (dia: string) => agendarOsLocal(t.bd, t.id, dia, '08:00', 60, 1, CICERO.nome, true);
  const finalizar = async () => {
    await t.registrarFechamento(t.bd, t.id, { resultado: 'concluido', nota: '' }, true);
    return (await t.os()).status;
  };
  const visita = await agendar(diaCivilISO());
  const proxima = { proxima_acao: 'Trocar a fonte', responsavel_nome: 'Cícero' };
  await registrarResultadoLocal(t.bd, { id: visita }, { registro_id: 'r', resultado: 'retorno', ...proxima });
  expect(await t.salvarAssinatura(t.bd, t.id, { imagem: ASSINATURA }, true)).toBe('falta_voltar');
  expect(await finalizar()).toBe('aberta');

  const volta = await agendar(somarDias(diaCivilISO(), 1));
  expect(await finalizar(), 'booked, and still to come').toBe('aberta');
  await registrarResultadoLocal(t.bd, { id: volta }, { registro_id: 's', resultado: 'realizado' });
  expect(await finalizar()).toBe('concluida');
  await t.enviarTudo();
  expect(noServico()).toMatchObject({ status: 'concluida', retorno_necessario: 0 });
  expect(partes('os_pendencias')).toMatchObject([{ status: 'resolvida' }]);
});

test('an order that waits for somebody to come back stays open when its client confirms by the public link', async () => {
  const os = { titulo: 'Portão', status: 'aberta', retorno_necessario: 1, _chave_conclusao: 'k' };
  const { id } = servico.armazem.gravar(EMPRESA_DEMO, 'os', os);
  const body = new URLSearchParams({ nome: 'Ana' });
  await fetch(`${servico.endereco}/os/${id}/conclusao?chave=k`, { method: 'POST', body });
  expect(servico.armazem.ler(EMPRESA_DEMO, 'os', id)).toMatchObject({ status: 'aberta', assinado_por: 'Ana' });
});

test('the edit form saves only what changed, checks who may change the status, and stops the clock of a closed order', async () => {
  const t = await ligar('cicero@demo.com.br', { tecnico: null });
  await t.enviarTudo();
  await t.atualizar(t.bd, 'os', t.id, {
    cliente_id: 1,
    cliente_nome: null,
    tipo: null,
    data_prevista: '2030-01-02T08:00:00',
  });
  await t.editar({ titulo: ' Trocar o disjuntor ' });
  await expect(t.editar({ status: 'em_andamento' })).rejects.toThrow('Você não está atribuído');
  expect(await t.editar({ status: 'faturada' }, { autor: CICERO, gerencia: true, finaliza: false })).toBe(false);
  expect(await t.ler('SELECT * FROM sync_queue')).toEqual([]);

  await t.iniciarApontamento(t.bd, t.id, 'trabalho', CICERO);
  await t.editar({ status: 'faturada', duracao_prevista_min: '90' });
  await t.enviarTudo();
  expect(noServico()).toMatchObject({ status: 'faturada', duracao_prevista_min: 90 });
  expect(partes('os_apontamentos')).toMatchObject([{ fim: expect.any(String) }]);
});

test('the first member answers for the order; what was removed stays removed through a pull', async () => {
  const t = await ligar('helena@demo.com.br', { tecnico: null });
  const { bd, id } = t;
  await expect(t._addTecnico(bd, id, { id: 2, nome: 'Rafael' })).rejects.toThrow('não possui um profissional');
  await Promise.all([1, 2].map(() => t._addTecnico(bd, id, CICERO)));
  await t.adicionarTarefa(bd, id, 'Fotografar');
  await t.enviarTudo();
  expect(partes('os_tecnicos')).toMatchObject([{ usuario_id: 3, funcao: 'responsavel' }]);
  expect(await t.listarCandidatos(bd, await t.os())).not.toContainEqual(CICERO);

  await t.tirarDaEquipe(bd, primeiro(await t.listarEquipe(bd, id)));
  await t.removerFilho(bd, 'os_checklist', primeiro(await t.listarTarefas(bd, id)).id);
  mudarNoServico({ descricao: 'Mudou' });
  await t.pull(true);
  expect(await t.ficha()).toMatchObject({ equipe: [], tarefas: [] });
  await t.enviarTudo();
  expect([...partes('os_tecnicos'), ...partes('os_checklist')]).toEqual([]);
});

test('who goes along to a visit may start the work on its order', async () => {
  const t = await ligar('marina@demo.com.br', { tecnico: null });
  const { agendarOsLocal } = await import('@/features/visitas/agendarOs');
  const podeIniciar = () => t.estaAtribuido(t.bd, t.id, CICERO.id);
  expect(await podeIniciar()).toBe(false);
  await agendarOsLocal(t.bd, t.id, diaCivilISO(), '08:00', 60, 2, 'Tainá', true, false, [1]);
  expect(await podeIniciar()).toBe(true);
});

test('a template that two people applied without signal fills the list once; ticks and typed tasks stay', async () => {
  const t = await ligar('helena@demo.com.br');
  const { bd, id } = t;
  await t.enviarTudo();
  await t.aplicarModelo(bd, id, 'outros');
  await t.adicionarTarefa(bd, id, 'Testar o resultado');
  const tarefa = async (texto: string) => (await t.listarTarefas(bd, id)).find(({ item }) => item === texto) as Tarefa;
  await t.alternarTarefa(bd, await tarefa('Executar o serviço'));
  servico.falhas.preparar({ caminho: '/', tipo: 'cair', vezes: 99 });
  await t.push();
  servico.falhas.limpar();

  const doColega = { os_id: noServico().id, obrigatorio: 1, ordem: 0 };
  for (const [item, concluido] of Object.entries({ 'Executar o serviço': 0, 'Testar o resultado': 1, Extra: 0 }))
    servico.armazem.gravar(EMPRESA_DEMO, 'os_checklist', { ...doColega, item, concluido });
  await t.enviarTudo();
  const lista = [
    ['Executar o serviço', 1],
    ['Testar o resultado', 1],
    ['Extra', 0],
    ['Confirmar a necessidade com o cliente', 0],
    ['Registrar a execução', 0],
    ['Testar o resultado', 0],
  ];
  expect(partes('os_checklist').map(({ item, concluido }) => [item, concluido])).toEqual(lista);
  const aqui = (await t.listarTarefas(bd, id)).map(({ item, concluido }) => [item, concluido]);
  expect(aqui.sort()).toEqual(lista.sort());
});

test('the client confirms by the link and rates; the plain address asks for his telephone and shows nothing', async () => {
  const t = await ligar('cicero@demo.com.br', { cliente_telefone: '(31) 99999-1234' });
  await t.enviarTudo();
  const enviar = (endereco: string, campos: Record<string, string>) =>
    fetch(endereco, { method: 'POST', body: new URLSearchParams(campos) });
  const link = await t.gerarLinkDeConclusao(noServico().id);
  const simples = link.replace(/\?.*/, '');
  expect(await (await fetch(link)).text()).toContain('Trocar o disjuntor');
  expect(await (await fetch(simples)).text()).not.toContain('Trocar o disjuntor');
  expect((await enviar(simples, { nome: 'Intruso', telefone: '31900000000' })).status).toBe(422);
  await enviar(simples, { nome: 'Ana Lima', telefone: '31999991234' });
  await enviar(link, { nome: 'Outra' });
  await t.fullSync();
  await enviar(t.linkDeAvaliacao(String((await t.os()).avaliacao_hash)), { nota: '4', comentario: 'Bom' });
  await t.fullSync();
  expect(await t.os()).toMatchObject({ status: 'concluida', assinado_por: 'Ana Lima', avaliacao_nota: 4 });
  await expect(t.buscarResultado(noServico().id)).rejects.toMatchObject({ response: { status: 403 } });
});

test.each(['on the phone', 'by the link'])(
  'an order that its client confirms %s has its day, its commission and one warranty, also for a late piece',
  async (onde) => {
    const { armazem } = servico;
    const cicero = armazem.ler(EMPRESA_DEMO, 'usuarios', CICERO.id);
    armazem.gravar(EMPRESA_DEMO, 'usuarios', { ...cicero, comissao_instalacao_pct: 10 });
    const t = await ligar('cicero@demo.com.br', { valor: '500' });
    const instalar = (numero_serie: string, garantia_meses: number | null) =>
      t.salvarEquipamento(t.bd, t.id, t.abrirEquipamento({ tipo: 'camera', numero_serie, garantia_meses }));
    const daOs = (tabela: string) =>
      armazem.listar(EMPRESA_DEMO, tabela).filter(({ id_os }) => id_os === noServico().id);
    await instalar('A', 12);
    await instalar('B', null);
    await t.enviarTudo();
    expect(daOs('garantias')).toEqual([]);
    const visitas = [-1, 2].map(
      (daquiA) =>
        armazem.gravar(EMPRESA_DEMO, 'agenda_visitas', {
          origem_tipo: 'os',
          origem_id: noServico().id,
          status: 'agendado',
          data: somarDias(diaCivilISO(), daquiA),
        }).id,
    );

    if (onde === 'on the phone') await t.salvarAssinatura(t.bd, t.id, { imagem: ASSINATURA }, true);
    else
      await fetch(await t.gerarLinkDeConclusao(noServico().id), {
        method: 'POST',
        body: new URLSearchParams({ nome: 'Ana' }),
      });
    await t.enviarTudo();
    await t.fullSync();
    const { assinado_em } = await t.os();
    expect(assinado_em).toBeTruthy();
    expect(noServico()).toMatchObject({ assinado_em, data_conclusao: assinado_em });
    expect(daOs('comissoes')).toMatchObject([{ valor_comissao: 50 }]);
    // The visit that was due is over, though nobody checked in; a later one is for people to decide.
    expect(visitas.map((id) => armazem.ler(EMPRESA_DEMO, 'agenda_visitas', id)?.status)).toEqual([
      'concluido',
      'agendado',
    ]);
    expect(daOs('garantias')).toMatchObject([{ status: 'ativa', data_fim: somarMeses(new Date(), 12) }]);

    await instalar('C', 24);
    await t.enviarTudo();
    expect(daOs('garantias')).toMatchObject([{ data_fim: somarMeses(new Date(), 24) }]);
    const cobertas = armazem.filhos(EMPRESA_DEMO, 'garantia_itens', [primeiro(daOs('garantias')).id]);
    expect(cobertas.map(({ descricao }) => descricao)).toEqual(['Câmera · SN: A', 'Câmera · SN: C']);
  },
);
