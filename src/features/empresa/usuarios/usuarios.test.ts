import { DA_GESTAO, MODULOS } from '@service/base/direitos';
import { SENHA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import { parsePermissoes } from '@/core/acesso/permissoes';
import { senhaSegura } from '@/ui/campos/senhaSegura';
import { primeirasLetras } from '@/ui/textos/nomes';
import { abrirFormulario, type DadosDoUsuario, iniciais, NOVO_USUARIO, queixaDoNovo } from './regras';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const usuarios = await import('./usuarios');
  await t.pull();
  const editar = async (id: number, mudancas: Partial<DadosDoUsuario>, comAcesso = true) => {
    const usuario = await usuarios.buscarUsuario(t.bd, id);
    if (!usuario) throw new Error(`No user ${id}.`);
    const aoAbrir = abrirFormulario(usuario);
    await usuarios.salvarUsuario(t.bd, id, { ...aoAbrir, ...mudancas }, aoAbrir, comAcesso);
  };
  /** As on the screen, which leaves the keys alone that it does not show. */
  const trocarModulos = async (id: number, saem: readonly string[], entram: readonly string[]) => {
    const chaves = parsePermissoes((await usuarios.buscarUsuario(t.bd, id))?.permissoes);
    await editar(id, { modulos: [...chaves.filter((chave) => !saem.includes(chave)), ...entram] });
  };
  const teos = async () => (await usuarios.listarUsuarios(t.bd)).filter(({ email }) => email === TEO.email);
  return { ...t, ...usuarios, editar, trocarModulos, teos, segredos: await import('@/platform/segredos') };
}

const TEO = {
  ...NOVO_USUARIO,
  nome: ' Téo ',
  email: 'teo@demo.com.br',
  telefone: '3199',
  comissao: '12,5',
  senha: SENHA_DEMO,
};
const SEGREDO = 'usuario_senha_pendente.-1';

test('a colleague made offline appears once, also after a lost answer, and signs in', async () => {
  const t = await ligar('helena@demo.com.br');
  await t.criarUsuario(t.bd, TEO, 1);
  expect(JSON.stringify([await t.ler('SELECT * FROM sync_queue'), await t.teos()])).not.toContain(SENHA_DEMO);
  servico.falhas.preparar({ caminho: '/push', tipo: 'perder', vezes: 2 });
  await t.fullSync();
  expect(await t.teos()).toHaveLength(1);
  await t.fullSync();
  await t.editar(-1, { cargo: 'Auxiliar' });
  await t.fullSync();
  const noServico = servico.armazem.listar(1, 'usuarios').find(({ email }) => email === TEO.email);
  expect(await t.teos()).toMatchObject([
    { id: noServico?.id, nome: 'Téo', telefone: '3199', comissao_venda_pct: 12.5, cargo: 'Auxiliar', ativo: 1 },
  ]);
  expect(await t.segredos.lerSegredo(SEGREDO)).toBeNull();
  const teo = await ligar(TEO.email);
  expect(await teo.ler('SELECT id FROM clientes')).not.toEqual([]);
});

test('a creation never leaves without its password, nor does a password outlive a failed creation', async () => {
  const t = await ligar();
  await t.criarUsuario(t.bd, TEO, 1);
  await t.segredos.apagarSegredo(SEGREDO);
  await t.push();
  expect(await t.ler('SELECT erro_msg FROM sync_queue WHERE falha_permanente')).toEqual([
    { erro_msg: expect.stringContaining('neste aparelho') },
  ]);

  await t.bd.execAsync(
    "CREATE TRIGGER cheio BEFORE INSERT ON sync_queue BEGIN SELECT RAISE(ABORT, 'disco cheio'); END",
  );
  await expect(t.criarUsuario(t.bd, TEO, 1)).rejects.toThrow('disco cheio');
  expect(await t.segredos.lerSegredo('usuario_senha_pendente.-2')).toBeNull();
  expect(await t.teos()).toHaveLength(1);
});

test('a password that the phone could not forget once it was sent is forgotten later', async () => {
  const t = await ligar();
  await t.criarUsuario(t.bd, TEO, 1);
  const apagar = vi.spyOn(t.memoria.segredos, 'delete').mockImplementation(() => {
    throw new Error('cofre fechado');
  });
  await t.push();
  apagar.mockRestore();
  expect(await t.ler('SELECT id FROM sync_queue')).toEqual([]);
  expect(await t.segredos.lerSegredo(SEGREDO)).toBe(TEO.senha);
  await t.push();
  expect(await t.segredos.lerSegredo(SEGREDO)).toBeNull();
});

test('a colleague can work on service orders as soon as he may open them; a weak first password is refused', async () => {
  const t = await ligar();
  const vinculados = async () => {
    await t.fullSync();
    return (await t.ler<{ nome: string }>('SELECT nome FROM tecnicos WHERE usuario_id IS NOT NULL')).map((x) => x.nome);
  };
  await t.criarUsuario(t.bd, TEO, 1);
  expect(await vinculados()).toEqual(['Cícero Batista', 'Téo']);
  for (const modulos of [['os', 'orcamentos'], ['orcamentos'], ['os']]) {
    await t.editar(2, { modulos });
    expect(await vinculados()).toEqual(['Cícero Batista', 'Téo', 'Rafael Nogueira']);
  }
  const senha = '12345678';
  expect([TEO.senha, senha].map(senhaSegura)).toEqual([true, false]); // the form has warned of it
  await t.criarUsuario(t.bd, { ...TEO, email: 'outro@demo.com.br', senha }, 1);
  await t.push();
  expect(await t.ler('SELECT erro_msg FROM sync_queue')).toEqual([
    { erro_msg: expect.stringContaining('letras e números') },
  ]);
});

test('whoever is limited to a module can do its work', async () => {
  const t = await ligar();
  await t.editar(3, { modulos: ['os'] });
  await t.editar(2, { modulos: ['orcamentos', 'relatorios'] });
  await t.push();
  const cicero = await ligar('cicero@demo.com.br');
  for (const tabela of ['agenda_visitas', 'projetos_2d', 'garantias'])
    expect(await cicero.ler(`SELECT id FROM ${tabela}`), tabela).not.toEqual([]);
  expect(await cicero.ler('SELECT DISTINCT id_usuario FROM comissoes')).toEqual([{ id_usuario: 3 }]);
  const { lerDireitos, respostasDeAcesso } = await import('@/core/acesso/permissoes');
  const dele = respostasDeAcesso(await lerDireitos(cicero.bd, 3));
  expect([dele.temAcesso('os_finalizar'), dele.podeVerValores]).toEqual([true, false]);
  const rafael = await ligar('rafael@demo.com.br');
  const seus = respostasDeAcesso(await lerDireitos(rafael.bd, 2));
  expect([seus.temAcesso('orcamento_aprovar'), seus.podeVerValores, seus.temAcesso('financeiro')]).toEqual([
    true,
    true,
    true,
  ]);
});

test('whoever is left with receipts alone has no orders or visits; what he changed there waits for him to decide', async () => {
  const cicero = await ligar('cicero@demo.com.br');
  const noAparelho = () =>
    Promise.all([
      cicero.ler<{ id: number }>('SELECT id FROM os ORDER BY id'),
      cicero.ler<{ id: number }>('SELECT id FROM agenda_visitas WHERE _deleted = 0 ORDER BY id'),
    ]);
  const antes = await noAparelho();
  const [[os], [visita]] = antes;
  if (!os || !visita) throw new Error('He has no work.');
  await cicero.criar('os_notas', { os_id: os.id, texto: 'Sem sinal' });
  await cicero.mudar('agenda_visitas', visita.id, { titulo: 'Sem sinal' });

  const t = await ligar();
  await t.trocarModulos(3, ['os', 'clientes'], ['recibos']);
  await t.push();
  await cicero.fullSync();
  expect(await noAparelho()).toEqual([[os], [visita]]);
  const recusadas = await cicero.getFalhasPermanentes();
  expect(recusadas.map(({ entidade, erro_msg }) => [entidade, erro_msg])).toEqual([
    ['agenda_visitas', expect.stringContaining('permissão')],
    ['os_notas', expect.stringContaining('permissão')],
  ]);
  for (const { id } of recusadas) await cicero.descartarFalhaPermanente(cicero.bd, id);
  await cicero.fullSync();
  expect(await noAparelho()).toEqual([[], []]);

  await t.trocarModulos(3, [], ['os']);
  await t.push();
  await cicero.fullSync();
  expect(await noAparelho()).toEqual(antes);
});

test('whoever has no module ticked may use them all, whatever else his list holds', async () => {
  const t = await ligar();
  await t.editar(2, { modulos: ['agenda', 'comissoes'] });
  await t.push();
  const rafael = await ligar('rafael@demo.com.br');
  expect(await rafael.ler('SELECT id FROM recibos')).not.toEqual([]);
});

test('an administrator has no list of modules; a collaborator keeps the keys that the screen does not show', async () => {
  const t = await ligar();
  await t.editar(2, { papel: 'administrador', venda: '' });
  await t.editar(4, { venda: '7,5' });
  await t.trocarModulos(4, ['rede'], []);
  await t.definirAtivo(t.bd, 4, 0);
  expect(await t.buscarUsuario(t.bd, 2)).toMatchObject({
    is_admin: 1,
    permissoes: null,
    comissao_perc: 0,
    comissao_venda_pct: null,
  });
  await t.push();
  expect(servico.armazem.ler(1, 'usuarios', 4)).toMatchObject({
    papel: 'gerente',
    comissao_venda_pct: 7.5,
    ativo: 0,
    permissoes: [...MODULOS.filter((modulo) => modulo !== 'rede'), ...DA_GESTAO],
  });
});

test('a save without the right to change access leaves level and modules alone', async () => {
  const t = await ligar('cicero@demo.com.br');
  await t.editar(3, { telefone: '3198', papel: 'administrador' }, false);
  expect(await t.buscarUsuario(t.bd, 3)).toMatchObject({
    telefone: '3198',
    papel: 'tecnico',
    is_admin: 0,
    permissoes: expect.stringContaining('os'),
  });
});

test.each([
  [{ nome: ' ', email: '' }, 'Informe o nome'],
  [{ email: ' ' }, 'Informe o e-mail'],
  [{ senha: '12345', confirmacao: '12345' }, 'Senha precisa ter ao menos 6 caracteres'],
  [{ confirmacao: 'outra' }, 'As senhas não coincidem'],
  [{ senha: '123456', confirmacao: '123456' }, null],
])('a new user with %o', (dados, queixa) => expect(queixaDoNovo({ ...TEO, ...dados })).toBe(queixa));

test('initials', () => {
  expect([iniciais(' Ana  da Silva', 2), iniciais('joão', 2), iniciais('joão', 1)]).toEqual(['AD', 'JO', 'J']);
  expect(
    ['🔧 Zé “Faísca”', 'Maria - Padaria', '(síndico)', '9 de Julho', '李 伟', '🔧 🔩'].map((nome) => iniciais(nome, 1)),
  ).toEqual(['ZF', 'MP', 'S', '9D', '李伟', '🔧🔩']);
  expect([primeirasLetras('“Zé”', 2), primeirasLetras('🔧'), primeirasLetras(' ')]).toEqual(['ZÉ', '🔧', '?']);
});
