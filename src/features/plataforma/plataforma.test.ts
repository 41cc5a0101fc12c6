import { lerAcesso, lerEmpresa, mudarAcesso } from '@service/base/contas';
import { EMPRESA_DEMO, SENHA_DEMO } from '@service/demo';
import { OPERADOR_DEMO } from '@service/demo/operador';
import { indicacoes } from '@service/features/afiliado/programa';
import { registrarDenuncia } from '@service/features/rede/denuncias';
import { visiveis } from '@service/features/rede/posts';
import type { Servico } from '@service/servidor';
import { ligarAparelho } from '@tests/node/aparelho';
import { abrirServico } from '@tests/node/servico';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { fraseDaFalha } from '@/core/session/recusa';

const { alertar } = vi.hoisted(() => ({ alertar: vi.fn() }));
vi.mock('@/platform/alertas', () => ({ alertar }));
vi.mock('@/platform/documentos', () => ({ podeCompartilhar: async () => false }));

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});
afterEach(async () => {
  vi.restoreAllMocks();
  alertar.mockClear();
});

async function entrar(email: string = OPERADOR_DEMO.email, lembrar = true) {
  const memoria = ligarAparelho(servico.endereco);
  const { api } = await import('@/core/session/api');
  const { useAppStore } = await import('@/core/session/estado');
  const { iniciarSimulacao } = await import('./empresas/simulacao');
  const { user } = await (await import('@/core/session/login')).login(email, SENHA_DEMO, lembrar);
  await (await import('@/core/acesso/entrada')).prepararBancoParaEntrada(user);
  useAppStore.getState().setUser(user);
  const bd = await (await import('@/core/db/conexao')).getDb();
  const clientes = async () => (await bd.getAllAsync('SELECT id FROM clientes')).length;
  return { api, bd, memoria, clientes, iniciarSimulacao, estado: useAppStore.getState };
}

const sessoesDoCliente = () => servico.armazem.db.prepare('SELECT 1 FROM sessoes WHERE usuario = 1').all().length;

describe('a simulated login', () => {
  async function simulando(lembrar: boolean) {
    const aparelho = await entrar(OPERADOR_DEMO.email, lembrar);
    expect(await aparelho.iniciarSimulacao(EMPRESA_DEMO)).toBe(true);
    await vi.waitFor(async () => expect(await aparelho.clientes()).toBeGreaterThan(0), 20_000);
    return aparelho;
  }

  test.each([true, false])('ends in the session as it was (remembered: %s), without the customer', async (lembrar) => {
    const { api, estado, memoria, clientes, iniciarSimulacao } = await simulando(lembrar);
    const { simulacaoEmCurso, sairDaSimulacao } = await import('@/app/simulacao');
    expect(await simulacaoEmCurso(JSON.parse(memoria.segredos.get('auth_user') ?? ''))).toBe(true);
    await expect(api.get('/dev/dashboard')).rejects.toMatchObject({ response: { status: 403 } });
    expect(await iniciarSimulacao(901)).toBe(false);

    await sairDaSimulacao();
    expect(estado()).toMatchObject({ user: { id: OPERADOR_DEMO.id }, simulandoEmpresa: null });
    expect([...memoria.segredos.keys()]).toEqual(lembrar ? ['auth_token', 'auth_user'] : []);
    expect([await clientes(), sessoesDoCliente()]).toEqual([0, 0]);
    await api.get('/dev/dashboard');
  });

  test("says nothing in the customer's name and leaves no trace, but corrects her company", async () => {
    const { armazem } = servico;
    const marina = await entrar('marina@demo.com.br');
    armazem.gravar(0, 'ia_tickets', {
      usuario_id: 1,
      status: 'respondido',
      mensagem_usuario: 'Oi?',
      resposta_dev: 'Oi',
    });
    const naoLidas = async () => [
      (await marina.api.get('/chat/conversas')).data.conversas,
      (await marina.api.get('/ia/resumo-conversa')).data,
    ];
    const antes = await naoLidas();
    const { conversa_id } = antes[0].find(({ nao_lidas }: { nao_lidas: number }) => nao_lidas > 0);
    const vistoEm = '2025-01-01T12:00:00.000Z';
    mudarAcesso(armazem, 1, { vistoEm });

    const { api } = await simulando(true);
    await api.get(`/chat/${conversa_id}/mensagens`);
    expect((await api.get('/ia/respostas-pendentes')).data.respostas).toHaveLength(1);
    for (const caminho of [`/chat/${conversa_id}/mensagens/texto`, '/feed', '/feed/1/comentarios', '/ia/chat'])
      await expect(api.post(caminho, { corpo: 'Oi' }).catch(fraseDaFalha)).resolves.toBe('Simulação: apenas consulta.');
    const { salvarEmpresa } = await import('@/features/empresa/dados/empresa');
    await salvarEmpresa({ telefone: '(51) 3333-4444' });

    expect(lerEmpresa(armazem, EMPRESA_DEMO).telefone).toBe('(51) 3333-4444');
    expect(lerAcesso(armazem, 1).vistoEm).toBe(vistoEm);
    expect(await naoLidas()).toEqual(antes);
  });

  test('that the service ends leaves no data behind', async () => {
    const { api, estado, clientes } = await simulando(true);
    servico.armazem.db.exec('DELETE FROM sessoes');
    await expect(api.get('/empresa')).rejects.toThrow();
    await vi.waitFor(() => expect(estado().user).toBeNull());
    expect(await clientes()).toBe(0);
  });

  test.each(['an unsent change', 'a failing count'])('is refused with %s', async (caso) => {
    const { bd, estado, memoria, clientes, iniciarSimulacao } = await entrar();
    await bd.runAsync("INSERT INTO clientes (id, nome) VALUES (-1, 'Ana')");
    if (caso === 'a failing count') await bd.runAsync('DROP TABLE sync_queue');
    else {
      await (await import('@/core/db/fila')).enqueueSync(bd, 'clientes', -1, 'create', { nome: 'Ana' });
      const { api } = await import('@/core/session/api');
      api.interceptors.request.use((pedido) =>
        pedido.url === '/push' ? Promise.reject(new Error('sem sinal')) : pedido,
      );
    }
    expect(await iniciarSimulacao(EMPRESA_DEMO)).toBe(false);
    expect(alertar).toHaveBeenCalledWith('Alterações não enviadas', expect.any(String));
    expect(estado()).toMatchObject({ user: { id: OPERADOR_DEMO.id }, simulandoEmpresa: null });
    expect([...memoria.segredos.keys()]).toEqual(['auth_token', 'auth_user']);
    expect([await clientes(), sessoesDoCliente()]).toEqual([1, 0]);
  });

  test.each([
    [[1], true],
    [[2], true],
    [[3], true],
    [[4], true],
    [[4, 5], false],
  ])('whose writes %j to the vault fail leaves no session of the customer', async (falham, continua) => {
    const { estado, memoria, iniciarSimulacao } = await entrar();
    const antes = [...memoria.segredos];
    const gravar = memoria.segredos.set.bind(memoria.segredos);
    let vez = 0;
    vi.spyOn(memoria.segredos, 'set').mockImplementation((chave, valor) => {
      if (falham.includes(++vez)) throw new Error('cofre');
      return gravar(chave, valor);
    });
    expect(await iniciarSimulacao(EMPRESA_DEMO)).toBe(false);
    expect(alertar).toHaveBeenCalledWith('Erro', 'cofre');
    expect([estado().user?.id, estado().simulandoEmpresa]).toEqual([continua ? OPERADOR_DEMO.id : undefined, null]);
    expect([...memoria.segredos]).toEqual(continua ? antes : []);
    expect(sessoesDoCliente()).toBe(0);
  });

  test.each([1, 2])('whose emptying of the phone fails %i times leaves no session of the customer', async (vezes) => {
    const { estado, memoria, iniciarSimulacao } = await entrar();
    const antes = [...memoria.segredos];
    const esvaziar = vi.spyOn(await import('@/core/acesso/entrada'), 'esquecerConta');
    for (let vez = 0; vez < vezes; vez++) esvaziar.mockRejectedValueOnce(new Error('disco'));
    expect(await iniciarSimulacao(EMPRESA_DEMO)).toBe(false);
    expect(alertar).toHaveBeenCalledWith('Erro', 'disco');
    expect([estado().user?.id, estado().simulandoEmpresa]).toEqual([vezes === 1 ? OPERADOR_DEMO.id : undefined, null]);
    expect([...memoria.segredos]).toEqual(vezes === 1 ? antes : []);
    expect(sessoesDoCliente()).toBe(0);
  });
});

test('a forced sign-out and a block shut a user out; unblocked, she enters', async () => {
  const marina = await entrar('marina@demo.com.br');
  const { api } = await entrar();
  await api.post('/dev/usuarios/1/force-logout');
  await expect(marina.api.get('/empresa')).rejects.toThrow();
  await vi.waitFor(() => expect(marina.estado().user).toBeNull());
  await api.post(`/dev/empresas/${EMPRESA_DEMO}/bloquear`);
  await expect(entrar('marina@demo.com.br')).rejects.toMatchObject({ response: { status: 403 } });
  await api.post(`/dev/empresas/${EMPRESA_DEMO}/desbloquear`);
  await entrar('marina@demo.com.br');
});

test("the operator's decisions reach the users, who cannot make them", async () => {
  const { armazem } = servico;
  const marina = await entrar('marina@demo.com.br');
  const { api } = await entrar();
  const noticias = async () => JSON.stringify((await marina.api.get('/novidades')).data);
  const { id } = (await api.post('/dev/anuncios', { titulo: 'Parada no domingo', publicado: false })).data;
  expect(await noticias()).not.toContain('Parada no domingo');
  await api.post(`/dev/anuncios/${id}/toggle`);
  expect(await noticias()).toContain('Parada no domingo');

  const post = armazem.gravar(0, 'rede_posts', { autor_id: 2 }).id;
  const aparece = () => visiveis(armazem, 1, 'rede_posts', 'post').some((outro) => outro.id === post);
  registrarDenuncia(armazem, 3, { tipo: 'post', alvo_id: post, autor_id: 2, resumo: '' }, 'Spam');
  await api.post(`/dev/moderacao/post/${post}/ocultar`);
  expect(aparece()).toBe(false);
  await api.post(`/dev/moderacao/post/${post}/restaurar`);
  expect(aparece()).toBe(true);

  expect((await api.get('/afiliado/status')).data.afiliado).toBe(false);
  await api.post('/dev/empresas/900/afiliado/promover');
  expect((await api.get('/afiliado/status')).data.afiliado).toBe(true);

  for (const caminho of ['/dev/anuncios', '/dev/comissoes-afiliado/marcar-pago-lote', '/perfil-social/1/selo'])
    await expect(marina.api.post(caminho, {})).rejects.toMatchObject({ response: { status: 403 } });
});

test('the console tells of the demo what is so', async () => {
  const { armazem } = servico;
  const { api } = await entrar();
  const { items } = (await api.get('/dev/empresas')).data;
  for (const { nome, created_at, ultimo_visto } of items)
    expect([nome, !ultimo_visto || ultimo_visto >= created_at]).toEqual([nome, true]);
  for (const { empresa_nome, data_signup } of indicacoes(armazem)) {
    const empresa = items.find(({ nome }: { nome: string }) => nome === empresa_nome);
    if (empresa) expect([empresa_nome, data_signup]).toEqual([empresa_nome, empresa.created_at]);
  }
  const marina = await entrar('marina@demo.com.br');
  await (await import('@/core/sync/chegada/pull')).pull(true);
  const { orcEsperando } = await (await import('@/features/inicio/cards/extras')).carregarExtrasCards(marina.bd);
  const { por_plataforma } = (await api.get('/dev/stats')).data.usuarios;
  expect(por_plataforma.map((uma: { device_platform: string }) => uma.device_platform)).toEqual(['android', 'ios']);
  const { insights } = (await api.get('/dev/insights')).data;
  expect(insights).toContainEqual(expect.objectContaining({ titulo: `${orcEsperando.qtd} orçamentos em espera` }));
  const cicero = await entrar('cicero@demo.com.br');
  expect((await cicero.api.get('/afiliado/status')).data.afiliado).toBe(false);
  await expect(cicero.api.get('/afiliado/dashboard')).rejects.toMatchObject({ response: { status: 403 } });
});

test.each([
  ['/dev/afiliado-tiers', 'items'],
  ['/dev/config', 'configs'],
  ['/afiliado/indicacoes', 'indicacoes'],
  ['/afiliado/ranking', 'ranking'],
])('%s without its list is no answer, not an empty list', async (caminho, lista) => {
  await entrar();
  servico.falhas.preparar({ caminho, tipo: 'recusar', status: 200, corpo: { ok: true, [lista]: null } });
  const { buscarTiers } = await import('./afiliados/afiliados');
  const { buscarConfigs } = await import('./config/config');
  const { buscarIndicacoes, buscarRanking } = await import('./afiliados/programa');
  const buscar = { items: buscarTiers, configs: buscarConfigs, indicacoes: buscarIndicacoes, ranking: buscarRanking };
  await expect(buscar[lista as keyof typeof buscar]()).rejects.toThrow('O servidor não respondeu.');
});

test('the export keeps its mark for spreadsheets, and a refused one tells why', async () => {
  const { memoria } = await entrar();
  await (await import('./painel/painel')).exportarEmpresas();
  expect([...memoria.arquivos.values()].map(String)).toEqual([expect.stringMatching(/^\ufeff"ID";[\s\S]*Soluções/)]);
  await entrar('marina@demo.com.br');
  await expect((await import('./painel/painel')).exportarEmpresas()).rejects.toMatchObject({
    response: { data: { message: 'Você não tem permissão para esta ação.' } },
  });
});
