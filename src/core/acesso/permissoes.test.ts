import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { lerDireitos, podeVerCompras, respostasDeAcesso, sugerirModulosPorCargo } from './permissoes';

const RESTRITO = {
  permissoes: ['os'],
  escopos: { os: 'assigned' },
  proprietario: 0,
  ver_valores: 0,
  ver_deslocamento_equipe: 0,
};
const PROPRIETARIO = { ...RESTRITO, permissoes: [], proprietario: 1, ver_valores: 1, ver_deslocamento_equipe: 1 };

test.each([
  // user's row, access record → may use os, may use recibos, sees values, scope of os, scope of recibos
  ['nothing known yet', null, null, [false, false, true, 'all', 'all']],
  ['owner', { permissoes: ['os'] }, PROPRIETARIO, [true, true, true, 'all', 'all']],
  ['restricted user, whatever the row says', { is_admin: 1 }, RESTRITO, [true, false, false, 'assigned', 'all']],
  [
    'unreadable lists in the record',
    null,
    { ...RESTRITO, permissoes: '{', escopos: '[' },
    [false, false, false, 'all', 'all'],
  ],
  ['no record: administrator', { is_admin: 1, permissoes: ['os'] }, null, [true, true, true, 'all', 'all']],
  ['no record: a list', { permissoes: ['os', 7] }, null, [true, false, true, 'all', 'all']],
  ['no record: an empty list', { permissoes: [] }, null, [true, true, true, 'all', 'all']],
  ['no record: an unreadable list', { permissoes: 'os' }, null, [true, true, true, 'all', 'all']],
])('%s', async (_caso, usuario, acesso, respostas) => {
  const bd = await novoBanco();
  if (usuario) await inserir(bd, 'usuarios', { id: 7, nome: 'Cícero', ...usuario });
  if (acesso) await inserir(bd, 'meu_acesso', { id: 1, ...acesso });
  const { temAcesso, podeVerValores, escopoDe } = respostasDeAcesso(await lerDireitos(bd, 7));
  expect([temAcesso('os'), temAcesso('recibos'), podeVerValores, escopoDe('os'), escopoDe('recibos')]).toEqual(
    respostas,
  );
});

test('platform operators are known by their role, or by their access when it is set', () => {
  const pode = (usuario: { papel?: string; acesso_plataforma?: string }) =>
    respostasDeAcesso({ usuario, acesso: null }).podePlataforma('painel_dev');
  expect(pode({ papel: 'desenvolvedor' })).toBe(true);
  expect(pode({ papel: 'desenvolvedor', acesso_plataforma: 'suporte' })).toBe(false);
  expect(pode({ papel: 'administrador' })).toBe(false);
});

test.each([
  [{ is_admin: 1 }, true],
  [{ papel: 'gerente' }, true],
  [{ papel: 'vendedor', permissoes: '["compras"]' }, true],
  [{ papel: 'vendedor', permissoes: '[]' }, false],
])('purchases: %o', (usuario, pode) => {
  expect(podeVerCompras(usuario)).toBe(pode);
});

test.each([
  ['Técnico', ['os']],
  ['  Vendedora ', ['orcamentos', 'clientes', 'catalogo']],
  ['TÉCNICO AVALIADOR', ['orcamentos', 'os', 'clientes', 'catalogo']],
  ['gerente', []],
  [' ', []],
])('job title "%s"', (cargo, modulos) => {
  expect(sugerirModulosPorCargo(cargo)).toEqual(modulos);
});
