import { semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import type { Memoria } from '@tests/node/memoria';
import { ligarTelefone } from '@tests/node/telefone';
import { AxiosError } from 'axios';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { diaCivilISO, somarDias } from '@/core/datas';
import type { Registro } from '@/core/db/linhas';
import type { FotoOs } from './registros';

let servico: Servico;
beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
});
afterEach(() => servico.fechar());

const PASTA = 'file:///documentos/atendimentos/1/1/fotos/';

/** A phone that has the service's order 1, and one that the service refused. */
async function aparelho() {
  const telefone = await ligarTelefone(servico.endereco);
  const [{ preencherGanchos }, { ganchosDasFotos }, envio, offline, arquivos, registros] = await Promise.all([
    import('@/core/sync/ganchos'),
    import('./ganchos'),
    import('./envio'),
    import('./offline'),
    import('./arquivos'),
    import('./registros'),
  ]);
  preencherGanchos(ganchosDasFotos);
  const { bd, inserir, memoria } = telefone;
  await inserir(bd, 'os', { id: 1, server_id: 1, data_prevista: '2000-01-01' });
  await inserir(bd, 'os', { id: 2 });
  return {
    ...telefone,
    ...envio,
    ...offline,
    ...arquivos,
    ...registros,
    fotos: () => bd.getAllAsync<FotoOs>('SELECT * FROM os_fotos ORDER BY id'),
    async fotografar(mais: Registro = {}) {
      const id = await inserir(bd, 'os_fotos', { os_id: 1, _dirty: 1, legenda: '', ...mais });
      const uri = `${PASTA}foto-${String(id).padStart(4, '0')}.jpg`;
      memoria.arquivos.set(uri, Buffer.from(`foto ${id}`));
      await bd.runAsync('UPDATE os_fotos SET uri = ? WHERE id = ?', [uri, id]);
      return { id, uri };
    },
  };
}

type Aparelho = Awaited<ReturnType<typeof aparelho>>;

/** Does something at the moment in which the app reads the next photo, to send it. */
function aoLerFoto({ arquivos }: Memoria, fazer: () => unknown) {
  const ler = vi.spyOn(arquivos, 'get').mockImplementation((uri) => {
    ler.mockRestore();
    fazer();
    return arquivos.get(uri);
  });
}

const noServico = () => servico.armazem.listar(1, 'os_fotos');

test('photos of a refused order do not block those of another', async () => {
  const { fotografar, enviarFotosOsPendentes, fotos } = await aparelho();
  for (let i = 0; i < 25; i++) await fotografar({ os_id: 2 });
  const { id } = await fotografar();
  await enviarFotosOsPendentes();
  expect(noServico()).toHaveLength(1);
  expect((await fotos()).filter(({ enviada }) => enviada === 1).map((foto) => foto.id)).toEqual([id]);
  expect((await fotos()).filter(({ sync_erro }) => sync_erro)).toEqual([]);
});

test('photos that the service refuses let the others pass and each get another turn', async () => {
  const { fotografar, enviarFotosOsPendentes, fotos } = await aparelho();
  for (let i = 0; i < 25; i++) await fotografar();
  servico.falhas.preparar({ caminho: '/foto', tipo: 'recusar', corpo: { message: 'Foto ilegível.' }, vezes: 20 });
  await enviarFotosOsPendentes();
  expect((await fotos()).filter(({ sync_erro }) => sync_erro === 'Foto ilegível.')).toHaveLength(20);
  await fotografar();
  await enviarFotosOsPendentes();
  expect((await fotos()).slice(20).every(({ enviada }) => enviada === 1)).toBe(true);
  await enviarFotosOsPendentes();
  expect(noServico()).toHaveLength(26);
});

test('where the line is too slow for photos, they do not keep the text waiting', async () => {
  const { memoria, fotografar, enviarFotosOsPendentes, fotos } = await aparelho();
  for (let i = 0; i < 3; i++) await fotografar();
  aoLerFoto(memoria, () => {
    throw new AxiosError('timeout of 15000ms exceeded', 'ECONNABORTED');
  });
  await enviarFotosOsPendentes();
  expect(noServico()).toEqual([]);
  await enviarFotosOsPendentes();
  expect((await fotos()).map(({ enviada }) => enviada)).toEqual([1, 1, 1]);
});

test('after a lost answer the photo is there once, with the caption written meanwhile, and can be deleted', async () => {
  const telefone = await aparelho();
  const { bd, memoria, fotografar, enviarFotosOsPendentes, editarLegendaFoto, excluirFotoLocal, fotos } = telefone;
  const { id } = await fotografar();
  servico.falhas.preparar({ caminho: '/foto', tipo: 'perder' });
  await enviarFotosOsPendentes();
  expect(await fotos()).toEqual([expect.objectContaining({ enviada: 0, sync_erro: 'Alteração pendente de envio.' })]);

  aoLerFoto(memoria, () => editarLegendaFoto(bd, id, 'Quadro antigo'));
  await enviarFotosOsPendentes();
  expect(await fotos()).toEqual([expect.objectContaining({ enviada: 1, _dirty: 1 })]);
  await enviarFotosOsPendentes();
  expect(noServico()).toEqual([expect.objectContaining({ legenda: 'Quadro antigo' })]);
  expect(await fotos()).toEqual([expect.objectContaining({ _dirty: 0 })]);

  await excluirFotoLocal(bd, id);
  await enviarFotosOsPendentes();
  expect(noServico()).toEqual([]);
});

test('an order made without signal arrives once with its photo, though every first answer is lost', async () => {
  const { bd, criar, fotografar, fullSync, fotos } = await aparelho();
  await bd.runAsync('DELETE FROM os');
  const ordens = servico.armazem.listar(1, 'os').length;
  const os = await criar('os', { titulo: 'Portão', numero: 'OS-LOCAL-1', status: 'aberta' });
  await fotografar({ os_id: os });
  servico.falhas.preparar({ caminho: '/push', tipo: 'perder' });
  servico.falhas.preparar({ caminho: '/foto', tipo: 'perder' });
  for (let i = 0; i < 4; i++) await fullSync().catch(() => undefined);
  expect(servico.armazem.listar(1, 'os')).toHaveLength(ordens + 1);
  expect(noServico()).toEqual([expect.objectContaining({ os_id: ordens + 1 })]);
  expect(await fotos()).toEqual([expect.objectContaining({ os_id: os, enviada: 1, _dirty: 0 })]);
});

test('a photo deleted before its upload was answered is deleted by its key, and one never sent without asking', async () => {
  const { bd, memoria, fotografar, enviarFotosOsPendentes, excluirFotoLocal, fotos } = await aparelho();
  const { id } = await fotografar();
  servico.falhas.preparar({ caminho: '/foto', tipo: 'perder' });
  await enviarFotosOsPendentes();
  const nunca = await fotografar({ os_id: 2 });
  for (const foto of [id, nunca.id]) await excluirFotoLocal(bd, foto);
  await enviarFotosOsPendentes();
  expect(noServico()).toEqual([]);
  expect(await fotos()).toEqual([expect.objectContaining({ id, exclusao_confirmada: 1, _dirty: 0 })]);
  expect(memoria.arquivos.has(nunca.uri)).toBe(false);
});

test.each([
  ['gets a caption', (t: Aparelho, id: number) => t.editarLegendaFoto(t.bd, id, 'Quadro')],
  ['is deleted too', (t: Aparelho, id: number) => t.excluirFotoLocal(t.bd, id)],
])('a photo that a colleague deleted and that %s here leaves nothing waiting', async (_o_que, mudar) => {
  const t = await aparelho();
  const { id } = await t.fotografar();
  await t.fullSync();
  await mudar(t, id);
  servico.armazem.excluir(1, 'os_fotos', Number(noServico()[0]?.id));
  await t.pull();
  servico.falhas.preparar({ caminho: '/foto/', tipo: 'recusar', status: 404, corpo: { message: 'Não existe.' } });
  await t.fullSync();
  expect([await t.fotos(), await t.getPendingCount()]).toEqual([[], 0]);
});

test('signing out while a photo is being fetched leaves no photo and no file', async () => {
  const { bd, fotografar, encerrarSessao, enviarFotosOsPendentes, prepararFotosOsOffline, memoria, fotos } =
    await aparelho();
  await fotografar();
  await enviarFotosOsPendentes();
  // As if it came from somebody else, and due today.
  await bd.runAsync('UPDATE os SET data_prevista = ?', [diaCivilISO()]);
  await bd.runAsync('UPDATE os_fotos SET uri = uri_remota');
  const { fetch } = globalThis;
  const baixar = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...pedido) => {
    const resposta = await fetch(...pedido);
    await encerrarSessao({ apagarDados: true, avisarServidor: false });
    return resposta;
  });
  await prepararFotosOsOffline();
  expect(baixar).toHaveBeenCalledOnce();
  baixar.mockRestore();
  expect(await fotos()).toEqual([]);
  expect([...memoria.arquivos.keys()]).toEqual([]);
});

test('a run ends with its session: what it has not sent stays for the next one', async () => {
  const { memoria, fotografar, encerrarSessao, enviarFotosOsPendentes, fotos } = await aparelho();
  for (let i = 0; i < 3; i++) await fotografar();
  let saida: Promise<void> | undefined;
  aoLerFoto(memoria, () => {
    saida = encerrarSessao({ apagarDados: false, avisarServidor: false });
  });
  await enviarFotosOsPendentes();
  await saida;
  expect(noServico()).toHaveLength(1);
  expect((await fotos()).map(({ enviada, sync_erro }) => [enviada, sync_erro])).toEqual(Array(3).fill([0, null]));
});

test('the photos of the next days are kept on the phone, within the limits of a run', async () => {
  const { bd, prepararFotosOsOffline, fotos, memoria } = await aparelho();
  const MIB = 1024 * 1024;
  const guardar = servico.armazem.db.prepare("INSERT INTO arquivos VALUES (?, 'image/jpeg', ?)");
  const receber = async (nome: string, mib: number, os: number) => {
    guardar.run(`os_fotos/1/${nome}.jpg`, Buffer.alloc(mib * MIB));
    const endereco = `${servico.endereco}/storage/os_fotos/1/${nome}.jpg`;
    await bd.runAsync(
      'INSERT INTO os_fotos (os_id, server_id, enviada, uri, uri_remota) VALUES ($os, 1, 1, $uri, $uri)',
      {
        $os: os,
        $uri: endereco,
      },
    );
  };
  // SQLite's own local time is another on Windows, which doesn't know the zone by its name.
  const emDias = (dias: number) => `'${somarDias(diaCivilISO(), dias)}'`;
  await bd.execAsync(`UPDATE os SET data_prevista = ${emDias(7)} WHERE id = 1;
    UPDATE os SET data_prevista = ${emDias(8)} WHERE id = 2`);
  await receber('grande', 9, 1);
  for (const nome of ['a', 'b', 'c']) await receber(nome, 7, 1);
  await receber('depois', 1, 2);
  await bd.runAsync('UPDATE os_fotos SET cache_tentar_depois = 1e15'); // from a day when the phone's clock was wrong
  await prepararFotosOsOffline();
  const copias = async () => (await fotos()).map(({ cache_bytes }) => cache_bytes / MIB);
  expect(await copias()).toEqual([0, 7, 7, 0, 0]);
  expect(memoria.arquivos.size).toBe(2);

  // 80 MiB are taken: the copies of orders that are not due any more make room.
  await bd.execAsync(`UPDATE os SET data_prevista = '2000-01-01';
    UPDATE os_fotos SET cache_bytes = 73 * ${MIB} WHERE cache_bytes > 0 AND uri_remota LIKE '%/a.jpg'`);
  await prepararFotosOsOffline();
  expect(await copias()).toEqual([0, 0, 7, 0, 0]);
  expect(memoria.arquivos.size).toBe(1);
});

test('a copy is kept only when its photo could be recorded', async () => {
  const { guardarFotoAtendimento, memoria } = await aparelho();
  const origem = 'file:///camera/IMG_1.PNG?x=1';
  memoria.arquivos.set(origem, Buffer.from('foto'));
  const foto = { uri: origem, empresaId: 1, usuarioId: 1, osId: 1, chave: 'chave-da-foto' };
  const falhar = () => Promise.reject(new Error('Atendimento indisponível neste aparelho.'));
  await expect(guardarFotoAtendimento(foto, falhar)).rejects.toThrow('Atendimento indisponível');
  const guardar = (mudanca: object, contaValida?: () => boolean) =>
    guardarFotoAtendimento({ ...foto, ...mudanca }, async (copia) => copia, contaValida);
  await expect(guardar({}, () => false)).rejects.toThrow('A conta mudou');
  await expect(guardar({ chave: 'curta' })).rejects.toThrow('Não foi possível identificar a foto');
  await expect(guardar({ uri: 'https://foto' })).rejects.toThrow('Não foi possível identificar a foto');
  expect([...memoria.arquivos.keys()]).toEqual([origem]);
  expect(await guardar({})).toBe(`${PASTA}chave-da-foto.png`);
  await expect(guardar({})).rejects.toThrow('já possui um arquivo salvo');
  expect(memoria.arquivos.size).toBe(2);
});

test('photos taken here stay on the phone, but for the oldest of very many that the service has', async () => {
  const { bd, prepararFotosOsOffline, fotografar, enviarFotosOsPendentes, fotos, memoria } = await aparelho();
  for (let n = 0; n < 2; n++) await fotografar();
  await enviarFotosOsPendentes();
  await fotografar({ os_id: 2 });
  await prepararFotosOsOffline();
  expect(memoria.arquivos.size).toBe(3);

  await bd.execAsync(`WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1999)
    INSERT INTO os_fotos (os_id, enviada, uri, uri_remota) SELECT 2, 1, 'file:///' || i, 'https://s/' || i FROM n`);
  await prepararFotosOsOffline();
  const [antiga, ...outras] = await fotos();
  expect(antiga?.uri).toBe(antiga?.uri_remota);
  expect(outras.every(({ uri, cache_bytes }) => uri.startsWith('file:') && cache_bytes === 0)).toBe(true);
  expect(memoria.arquivos.size).toBe(2);
});
