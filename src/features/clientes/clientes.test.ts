import type { Servico } from '@service/servidor';
import { novoBanco } from '@tests/node/bancoDeTeste';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { Registro } from '@/core/db/linhas';
import { usuariosAtivos } from '@/negocio/operacao/equipe';
import { enderecoDoCliente } from '@/registros/endereco';
import { type Cliente, enqueueClienteDelete, enqueueClienteUpdate } from './clientes';
import type { DadosDoCliente } from './formulario';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

/** A phone whose user works with clients as the forms do. */
async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const [clientes, formulario, novoCliente, importar, pendencias] = await Promise.all([
    import('./clientes'),
    import('./formulario'),
    import('./picker/novoCliente'),
    import('./contatos/importar'),
    import('@/features/alteracoesPendentes/alteracoes'),
  ]);
  const abrir = async (id: number) => {
    const antes = await clientes.buscarCliente(t.bd, id);
    if (!antes) throw new Error(`No client ${id}.`);
    const aberto = formulario.abrirFormulario(antes);
    return async (mudancas: Partial<DadosDoCliente> = {}) => {
      const dados = { ...aberto, ...mudancas };
      await clientes.salvarCliente(t.bd, id, {
        antes: formulario.baseDaEdicao(antes),
        cliente: formulario.paraGuardar(dados, await usuariosAtivos(t.bd), antes),
        enviado: formulario.paraEnviar(dados),
      });
    };
  };
  return {
    ...t,
    ...clientes,
    ...novoCliente,
    ...importar,
    /** Opens the edit form; what it gives back saves it. */
    abrir,
    editar: async (id: number, mudancas?: Partial<DadosDoCliente>) => (await abrir(id))(mudancas),
    async cadastrar(mudancas: Partial<DadosDoCliente>) {
      const dados = { ...formulario.CLIENTE_NOVO, ...mudancas };
      return clientes.criarCliente(t.bd, formulario.paraGuardar(dados, []), formulario.paraEnviar(dados));
    },
    cliente: async (id: number) => (await clientes.buscarCliente(t.bd, id)) as Cliente,
    fila: async () =>
      (await t.ler<{ entidade_id: number; operacao: string; payload: string }>('SELECT * FROM sync_queue')).map(
        ({ entidade_id, operacao, payload }) => ({ entidade_id, operacao, dados: JSON.parse(payload) as Registro }),
      ),
    pendencias: () => pendencias.getPendencias(t.bd),
  };
}

const noServico = (id: number) => servico.armazem.ler(1, 'clientes', id);

test('clients made without signal count down from -1 and arrive once, with their WhatsApp number', async () => {
  const t = await ligar();
  const celular = '(31) 99888-7766';
  expect(await t.cadastrar({ nome: ' Zélia Prado ', celular, tags: ['parceiro', 'vip'] })).toBe(-1);
  const [criacao, ...outras] = await t.fila();
  expect(outras).toEqual([]);
  expect(criacao).toMatchObject({ entidade_id: -1, operacao: 'create' });
  expect(criacao?.dados).toMatchObject({ nome: 'Zélia Prado', whatsapp_numero: null, tags: '["parceiro","vip"]' });
  expect(criacao?.dados.sync_chave).toMatch(/^cliente-\d+-[0-9a-z]+$/);
  expect(await t.cliente(-1)).toMatchObject({ whatsapp_numero: celular, status: 'ativo', cidade: null });
  expect(await t.cadastrar({ tipo: 'pj', nome: 'Padaria Prado Ltda', whatsapp: false, celular })).toBe(-2);

  servico.falhas.preparar({ caminho: '/push', tipo: 'perder' });
  await t.fullSync().catch(() => undefined);
  await t.fullSync();
  const { server_id } = await t.cliente(-1);
  expect(noServico(Number(server_id))).toMatchObject({ nome: 'Zélia Prado', whatsapp_numero: celular });
  expect(await t.cliente(-2)).toMatchObject({ razao_social: 'Padaria Prado Ltda', whatsapp_numero: null });
  expect(servico.armazem.listar(1, 'clientes').filter(({ nome }) => String(nome).includes('Prado'))).toHaveLength(2);
});

const ENDERECO = ['cep', ...enderecoDoCliente.lista, 'endereco_id'];
const TELEFONES = ['telefone', 'celular', 'celular_whatsapp', 'whatsapp_numero'];

test.each<[string, number, Partial<DadosDoCliente>, string[]]>([
  ['nothing', 1, {}, []],
  ['the city', 1, { cidade: 'Sabará' }, ENDERECO],
  ['the mobile number', 1, { celular: '(31) 3333-4444' }, TELEFONES],
  ['a company’s name', 19, { nome: 'Padaria Pão da Vila Ltda' }, ['razao_social', 'nome', 'tipo']],
  ['notes and tags', 1, { observacoes: 'Portão azul', tags: [] }, ['observacoes', 'tags']],
])('an edit of %s sends that, with the values before', async (_caso, id, mudancas, campos) => {
  const t = await ligar();
  await t.pull();
  const antes = await t.cliente(id);
  await t.editar(id, mudancas);
  const [edicao, ...outras] = await t.fila();
  expect(outras).toEqual([]);
  const { _base, id: no, server_id, ...enviados } = edicao?.dados ?? {};
  expect(Object.keys(enviados).sort()).toEqual([...campos].sort());
  if (campos.length > 0) {
    expect(_base).toEqual(Object.fromEntries(campos.map((campo) => [campo, antes[campo as keyof Cliente]])));
    expect([no, server_id]).toEqual([id, id]);
  }
  expect(await t.ler(`SELECT _dirty FROM clientes WHERE id = ${id}`)).toEqual([{ _dirty: campos.length > 0 ? 1 : 0 }]);
});

test('the service corrects what open work repeats of a client', async () => {
  const t = await ligar();
  await t.pull();
  const { nome, celular } = await t.cliente(1);
  const ordem = (status: string, cliente_nome: unknown) =>
    servico.armazem.gravar(1, 'os', { status, cliente_id: 1, cliente_nome, cliente_telefone: celular }).id;
  const ids = [ordem('aberta', nome), ordem('aberta', 'Seu Zé'), ordem('concluida', nome)];
  await t.editar(1, { nome: 'Ana Prado', celular: '(31) 90000-0002' });
  await t.fullSync();
  const ordens = await t.ler(`SELECT cliente_nome, cliente_telefone FROM os WHERE server_id IN (${ids}) ORDER BY id`);
  expect(ordens.map((os) => Object.values(os as object))).toEqual([
    ['Ana Prado', '(31) 90000-0002'],
    ['Seu Zé', '(31) 90000-0002'],
    [nome, celular],
  ]);
});

test('two people’s edits of different fields meet; of the same field, the second one is asked', async () => {
  const marina = await ligar();
  const rafael = await ligar('rafael@demo.com.br');
  for (const t of [marina, rafael]) await t.pull();
  const salvarDepois = await rafael.abrir(2);
  await marina.editar(1, { email: 'ana@nova.com.br', observacoes: 'Ligar cedo' });
  await marina.editar(2, { observacoes: 'Tem cachorro' });
  await rafael.editar(1, { nascimento: '1980-05-02', observacoes: 'Ligar tarde' });
  await marina.fullSync();
  await rafael.fullSync();

  // A form that was open while the other's edit arrived does not put the old values back.
  await salvarDepois({ email: 'antonio@novo.com.br' });
  expect(await rafael.cliente(2)).toMatchObject({ email: 'antonio@novo.com.br', observacoes: 'Tem cachorro' });

  const [recusada] = (await rafael.pendencias()).falhas;
  expect(recusada?.perguntas.map(({ linhas: [linha] }) => [linha?.local, linha?.atual])).toEqual([
    ['Ligar tarde', 'Ligar cedo'],
  ]);
  await rafael.fullSync();
  await marina.fullSync();
  expect(noServico(1)).toMatchObject({ email: 'ana@nova.com.br', observacoes: 'Ligar cedo' });
  expect(await marina.cliente(2)).toMatchObject({ email: 'antonio@novo.com.br', observacoes: 'Tem cachorro' });
});

test('a client made in the picker and corrected before it was ever sent arrives corrected', async () => {
  const t = await ligar();
  const escolhido = await t.salvarNovoCliente(t.bd, {
    ...t.novoCliente(' Iara Mendes '),
    cpf_cnpj: '529.982.247-25',
    telefone: '(31) 3222-1100',
    estado: 'mg',
  });
  expect(escolhido).toEqual({
    id: -1,
    nome: 'Iara Mendes',
    tipo: 'pf',
    documento: '52998224725',
    telefone: '3132221100',
    estado: 'MG',
  });
  await t.editar(-1, { telefone: '(31) 3222-1199' });
  await t.fullSync();
  expect((await t.pendencias()).falhas).toEqual([]);
  expect(noServico(Number((await t.cliente(-1)).server_id))).toMatchObject({
    nome: 'Iara Mendes',
    telefone: '(31) 3222-1199',
    whatsapp_numero: '(31) 3222-1199',
  });
});

const contato = (nome: string, ...numeros: string[]) => ({
  id: nome,
  nome,
  emails: [],
  telefones: numeros.map((numero) => ({ numero })),
});

test('an address book comes in once: known names and numbers are left out', async () => {
  const t = await ligar();
  const agenda = [
    contato('Ana', '31 99999-0001', '31 3222-0001'),
    contato('Ana da padaria', '31 99999-0001'),
    contato(' Ana ', '31 98888-0000'),
    contato('Beto'),
  ];
  expect(await t.importarContatos(t.bd, agenda, () => undefined)).toEqual({ importados: 2, ignorados: 2 });
  expect(await t.importarContatos(t.bd, agenda, () => undefined)).toEqual({ importados: 0, ignorados: 4 });
  expect(await t.ler('SELECT id, nome, celular, telefone, celular_whatsapp FROM clientes ORDER BY id DESC')).toEqual([
    { id: -1, nome: 'Ana', celular: '31 99999-0001', telefone: '31 3222-0001', celular_whatsapp: 1 },
    { id: -2, nome: 'Beto', celular: null, telefone: null, celular_whatsapp: 1 },
  ]);
  await t.arquivarCliente(t.bd, -2);
  expect(await t.importarContatos(t.bd, agenda, () => undefined)).toEqual({ importados: 1, ignorados: 3 });
});

test('what an interrupted import has saved stands, and the next one brings the rest', async () => {
  const t = await ligar();
  const agenda = Array.from({ length: 120 }, (_, i) => contato(`Contato ${i % 110}`));
  const interrompida = t.importarContatos(t.bd, agenda, (posicao) => {
    if (posicao === 70) throw new Error('disk full');
  });
  await expect(interrompida).rejects.toThrow('disk full');
  expect(await t.importarContatos(t.bd, agenda, () => undefined)).toEqual({ importados: 60, ignorados: 60 });
  expect(await t.fila()).toHaveLength(110);
});

test('an import ends with the session', async () => {
  const t = await ligar();
  const agenda = ['Ana', 'Beto', 'Caio'].map((nome) => contato(nome));
  const importacao = t.importarContatos(t.bd, agenda, (posicao) => {
    if (posicao === 2) void t.encerrarSessao({ apagarDados: true, avisarServidor: false });
  });
  await expect(importacao).rejects.toThrow('SESSAO_ENCERRADA');
  await expect.poll(() => t.estado().user).toBeNull();
  expect(await t.ler('SELECT nome FROM clientes')).toEqual([]);
});

test('edits of a client carry the changed fields, their former values and who the client is', async () => {
  const bd = await novoBanco();
  await bd.execAsync("INSERT INTO clientes (id, server_id, nome) VALUES (4, 70, 'Ana'), (-1, NULL, 'Bia')");
  const base = { id: 4, nome: 'Ana', telefone: '1', celular: '2' };
  await enqueueClienteUpdate(bd, 4, base, base);
  await enqueueClienteUpdate(bd, 4, { ...base, telefone: '3' }, base);
  await enqueueClienteUpdate(bd, -1, { id: -1, nome: 'Bia B.' });
  await enqueueClienteDelete(bd, 4);
  await enqueueClienteDelete(bd, -1);
  const fila = await bd.getAllAsync<Record<'operacao' | 'payload', string>>('SELECT * FROM sync_queue ORDER BY id');
  expect(fila.map(({ operacao, payload }) => [operacao, JSON.parse(payload)])).toEqual([
    ['update', { telefone: '3', celular: '2', _base: { telefone: '1', celular: '2' }, id: 70, server_id: 70 }],
    ['update', { id: -1, nome: 'Bia B.', id_local: true }],
    ['delete', { id: 70, server_id: 70 }],
    ['delete', { id_local: true }],
  ]);
  await expect(enqueueClienteDelete(bd, 99)).rejects.toThrow('Cliente local não encontrado.');
});

test("a postal code is looked up at the company's service, or where a setting says", async () => {
  await ligar();
  const { consultarCep } = await import('./endereco/consultas');
  expect(await consultarCep('30130000')).toMatchObject({ localidade: 'Belo Horizonte', uf: 'MG' });
  expect(await consultarCep('00000000')).toBeNull();

  vi.stubEnv('EXPO_PUBLIC_CEP_URL', 'https://cep.example');
  vi.stubGlobal('fetch', async (endereco: string) =>
    Response.json(endereco === 'https://cep.example/ws/30130000/json/' ? { logradouro: 'Rua Azul' } : { erro: true }),
  );
  onTestFinished(() => {
    vi.unstubAllEnvs();
    vi.unstubAllGlobals();
  });
  vi.resetModules();
  const outro = await import('./endereco/consultas');
  expect(await outro.consultarCep('30130000')).toEqual({ logradouro: 'Rua Azul' });
  expect(await outro.consultarCep('00000000')).toBeNull();
});
