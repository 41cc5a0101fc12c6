/*
 * Checks the phone's copies of approvals against a test database: which stored texts count as a
 * copy, which go beyond the limit, and what each kind of cleaning removes.
 */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { configGet, configSet } from '@/core/db/config';
import { inserir } from '@/core/db/linhas';
import * as c from './copias';

const ANA = { nome_completo: 'Ana', assinatura_img: null, data: '01/02/2026' };

// The third is valid JSON without the fields, and in the last the name is a number, so neither
// yields a name or a signature.
test.each(['', 'não é JSON', '[1]', '{"nome_completo":7,"assinatura_img":null}'])('%j is no copy', (guardado) => {
  expect(c.desserializar(guardado)).toBeNull();
});

test('beyond the limit an unreadable copy goes first, then the oldest', async () => {
  const bd = await novoBanco();
  // Written directly, so nothing is pruned yet. The times fall as the ids rise: copy 299, saved at
  // 701, is the oldest of these.
  for (let id = 1; id < c.LIMITE_COPIAS; id++) await configSet(bd, c.chaveAprovacao(id), c.serializar(ANA, 1000 - id));
  await configSet(bd, c.chaveAprovacao(900), 'quebrada');
  // An approval without name or signature is not stored, and no pruning follows: the 300 copies
  // stay.
  await c.salvarAprovacaoLocal(bd, 901, { ...ANA, nome_completo: '' });
  expect(await configGet(bd, c.chaveAprovacao(900))).toBe('quebrada');
  await c.salvarAprovacaoLocal(bd, 902, ANA);
  expect(await configGet(bd, c.chaveAprovacao(900))).toBeNull();
  // The unreadable copy went with 902. This one makes 301 again, so now 299 goes and 298 stays.
  await c.salvarAprovacaoLocal(bd, 903, ANA);
  const restam = await Promise.all([298, 299, 902, 903].map((id) => c.lerAprovacaoLocal(bd, id)));
  expect(restam).toEqual([ANA, null, ANA, ANA]);
});

test('a pull takes the copies of quotes that are no longer approved, the end of a session all of them', async () => {
  const bd = await novoBanco();
  for (const [i, status] of ['APROVADO', 'aceito', 'enviado', null].entries())
    await inserir(bd, 'orcamentos', { server_id: i + 1, status });
  for (const id of [1, 2, 3, 4, 5]) await c.salvarAprovacaoLocal(bd, id, ANA);
  // With LIKE, the "_" of the prefix would match this hyphen too, so the key must outlive both
  // cleanings.
  await configSet(bd, 'orcamento-aprovacao:3', 'de outra coisa');
  const chaves = async () =>
    (
      await bd.getAllAsync<{ chave: string }>("SELECT chave FROM app_config WHERE chave LIKE '%aprovacao%' ORDER BY 1")
    ).map(({ chave }) => chave);
  await c.sanearAprovacoesLocais(bd);
  // Copies 3 and 4 go, their quotes being sent or without status. Copy 5 has no quote on the
  // phone, so nothing says that it is no longer approved.
  expect(await chaves()).toEqual(['orcamento-aprovacao:3', ...[1, 2, 5].map(c.chaveAprovacao)]);
  await c.limparAprovacoesLocais(bd);
  expect(await chaves()).toEqual(['orcamento-aprovacao:3']);
});
