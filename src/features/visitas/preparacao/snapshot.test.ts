import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import { guardarDiagnostico, prepararDiagnosticoEnvio } from './diagnostico/fila';
import { lerRespostas } from './respostas';
import { RoteiroRegras } from './roteiros/regras';
import { aplicarAtendimentoPull, lerConteudo, lerRoteirosPreparados } from './snapshot';
import type { SnapshotAtendimento } from './tipos';

const ROTEIRO = {
  id: 5,
  hash: 'a'.repeat(64),
  status: 'publicado',
  revisao: 1,
  responsavel: 'Ana',
  conteudo: RoteiroRegras.inicial('outro'),
};
const registro = (id_os: number) => ({ id: id_os, id_os, numero: '', ativo_id: 1, em: '', dados: {} });
const DIAGNOSTICO = {
  versao_catalogo: 2,
  processo: 'corretiva',
  perfil: 'outro',
  estado: 'em_teste',
  relato: 'Não liga',
  testes: [{ chave: 'funcionamento', resultado: 'conforme', foto_id: 2 }],
};
let bd: Banco;

/** The orders 1 and 2 of this phone are 10 and 20 for the service. */
const aplicar = (dia: number, mais: SnapshotAtendimento = {}) =>
  aplicarAtendimentoPull(
    bd,
    {
      atendimento_snapshot_em: `2030-01-0${dia}T00:00:00Z`,
      atendimento_os_ids: [10, 20, 30],
      atendimento_interacoes: [],
      biblioteca_atendimento: [],
      roteiros_disponiveis: true,
      roteiros_publicados: [ROTEIRO],
      continuidade_ativos: [
        { id_os: 10, ativos: [{ id: 1 }, { id: 2, status: 'removido' }], historico: [registro(10), registro(20)] },
      ],
      ...mais,
    },
    new Map([
      [10, 1],
      [20, 2],
    ]),
  );
const guardadas = () =>
  bd.getAllAsync('SELECT os_local_id AS os, substr(atualizado_em, 10, 1) AS dia FROM atendimento_cache');

beforeEach(async () => {
  bd = await novoBanco();
  for (const id of [1, 2]) await inserir(bd, 'os', { id, server_id: id * 10 });
  await inserir(bd, 'os_equipamentos', { id: 1, os_id: 1 });
  for (const id of [1, 2, 3]) await inserir(bd, 'os_fotos', { id, os_id: 1 });
  await aplicar(2, { atendimento_autorizados_ids: [10, 20] });
});

test('what is no longer authorised leaves the phone, and an older answer does not bring it back', async () => {
  await aplicar(3, { atendimento_autorizados_ids: [10], atendimento_os_ids: undefined });
  await aplicar(1, { atendimento_autorizados_ids: [10, 20], roteiros_publicados: [] });
  expect(await guardadas()).toEqual([{ os: 1, dia: '3' }]);
  const conteudo = await lerConteudo(bd, 1);
  expect(conteudo.continuidade_ativos?.[0]?.historico).toEqual([registro(10)]);
  expect(await lerRoteirosPreparados(bd, conteudo)).toEqual([ROTEIRO]);

  await aplicar(4, { atendimento_autorizados_ids: [] });
  expect([await guardadas(), await lerRoteirosPreparados(bd, conteudo)]).toEqual([[], []]);
});

test('what a newer answer had brought leaves with the next list, though that says the same', async () => {
  await aplicar(4);
  for (const dia of [3, 5]) await aplicar(dia, { atendimento_autorizados_ids: [10], atendimento_os_ids: undefined });
  expect(await guardadas()).toEqual([{ os: 1, dia: '5' }]);
});

test('what was kept of an order leaves the phone with it', async () => {
  await bd.execAsync('DELETE FROM os WHERE id = 2');
  await aplicar(3, { atendimento_os_ids: undefined });
  expect(await guardadas()).toEqual([{ os: 1, dia: '2' }]);
});

test('a null among the records, or in place of a history, costs no other order its visit', async () => {
  const faltam = JSON.parse(`{
    "atendimento_interacoes": [null, { "id_os": 10, "origem": "equipe" }],
    "biblioteca_atendimento": [null],
    "continuidade_ativos": [null, { "id_os": 10, "ativos": [], "historico": null }, { "id_os": 20, "historico": [null] }]
  }`);
  await aplicar(3, faltam);
  expect(await guardadas()).toEqual([1, 2].map((os) => ({ os, dia: '3' })));
  expect((await lerConteudo(bd, 1)).continuidade_ativos).toEqual([{ id_os: 10, ativos: [], historico: [] }]);
});

test.each([
  [1, undefined, {}, [], 'Selecione um equipamento desta OS.'],
  [1, 1, { roteiro_id: 5, roteiro_hash: 'b'.repeat(64) }, [], 'roteiro publicado aplicável'],
  [1, 1, { ativo_id: 2 }, [], 'Atualize os ativos do cliente'],
  [1, 1, {}, [11, 12, 13, 14, 15, 16, 17, 18, 19, 20], 'Selecione até 10 fotos válidas.'],
  [2, 1, {}, [], 'Equipamento não pertence a esta OS.'],
  [1, 1, {}, [9], 'Foto não pertence a esta OS.'],
])('a diagnosis that points elsewhere is refused (%#)', async (os, equipamento, mais, fotos, queixa) => {
  await expect(guardarDiagnostico(bd, os, 'u', equipamento, { ...DIAGNOSTICO, ...mais }, fotos)).rejects.toThrow(
    queixa,
  );
  expect(await lerRespostas(bd, os)).toEqual([]);
});

test('a diagnosis waits for its references, leaves out a deleted photo, and then never changes', async () => {
  await guardarDiagnostico(
    bd,
    1,
    'u',
    1,
    { ...DIAGNOSTICO, ativo_id: 1, roteiro_id: 5, roteiro_hash: ROTEIRO.hash },
    [1, 2, 3],
  );
  const [resposta] = await lerRespostas(bd, 1);
  const preparar = (osServidor = 10) =>
    prepararDiagnosticoEnvio(bd, 1, JSON.parse(String(resposta?.payload)), osServidor);
  await expect(preparar()).rejects.toThrow('equipamento aguarda sincronização');
  await bd.execAsync('UPDATE os_equipamentos SET server_id = 100');
  await expect(preparar()).rejects.toThrow('foto vinculada aguarda sincronização');
  await bd.execAsync(
    'UPDATE os_fotos SET server_id = id * 100 WHERE id < 3; UPDATE os_fotos SET _deleted = 1 WHERE id = 3',
  );
  const envio = await preparar();
  expect(envio).toMatchObject({ equipamento_id: 100, evidencias: [100, 200], testes: [{ foto_id: 200 }] });
  expect(JSON.stringify(envio)).not.toMatch(/_loca/);

  await bd.execAsync('DELETE FROM os_fotos');
  expect(await preparar()).toEqual(envio);
  await expect(preparar(11)).rejects.toThrow('precisam de conferência');

  const interacao = { id: 1, id_os: 10, tipo: 'diagnostico', status: 'registrada', client_uuid: 'u' };
  await aplicar(3, {
    atendimento_interacoes: [
      { ...interacao, origem: 'cliente' },
      { ...interacao, id_os: 20, origem: 'equipe' },
    ],
  });
  expect(await lerRespostas(bd, 1)).toHaveLength(1);
  await aplicar(3, { atendimento_interacoes: [{ ...interacao, origem: 'equipe' }] });
  expect(await lerRespostas(bd, 1)).toEqual([]);
  expect(await bd.getAllAsync("SELECT * FROM app_config WHERE chave LIKE 'atendimento_vinculos:%'")).toEqual([]);
});
