import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';
import type { Ordem } from '@/negocio/ordens/registros';
import type { FotoOs } from '../fotos/registros';
import type { Relatorio } from './montar';

test("the owner's report holds the photos that the technician took, and without signal the screen says how many it lacks", async () => {
  const servico = await abrirServico();
  const ligar = async (email: string) => {
    const telefone = await ligarTelefone(servico.endereco, email);
    const [{ preencherGanchos }, { ganchosDasFotos }] = await Promise.all([
      import('@/core/sync/ganchos'),
      import('../fotos/ganchos'),
    ]);
    preencherGanchos(ganchosDasFotos);
    await telefone.fullSync();
    return telefone;
  };

  const tecnico = await ligar('cicero@demo.com.br');
  const [os] = await tecnico.ler<Ordem>('SELECT * FROM os WHERE server_id IS NOT NULL ORDER BY id DESC LIMIT 1');
  for (const nome of ['quadro', 'telhado']) {
    const uri = `file:///documentos/${nome}.jpg`;
    tecnico.memoria.arquivos.set(uri, Buffer.from(nome));
    await tecnico.inserir(tecnico.bd, 'os_fotos', { os_id: os?.id, uri, legenda: '', enviada: 0, _dirty: 1 });
  }
  await tecnico.fullSync();

  const dono = await ligar('marina@demo.com.br');
  const prontos = new Map<string, Relatorio>();
  const relatorio = async () => {
    const { montarRelatorio } = await import('./montar');
    const [copia] = await dono.ler<Ordem>(`SELECT * FROM os WHERE server_id = ${os?.server_id}`);
    return montarRelatorio(dono.bd, copia as Ordem, 'Sol Forte', prontos);
  };
  const embutida = (nome: string) => `src="data:image/jpeg;base64,${btoa(nome)}"`;
  const completo = await relatorio();
  expect(completo.html).toContain(embutida('quadro'));
  expect(completo.html).toContain(embutida('telhado'));
  expect(completo.faltam).toBe(0);
  await dono.bd.runAsync('UPDATE os_fotos SET enviada = 1 - enviada');
  expect(await relatorio(), 'nothing to tell').toBe(completo);
  // As when a synchronisation brings it while the report is shown.
  await dono.bd.runAsync(
    `INSERT INTO os_itens (os_id, descricao) SELECT id, 'Cabo que veio depois' FROM os WHERE server_id = ${os?.server_id}`,
  );
  expect((await relatorio()).html).toMatch(/Cabo que veio depois.+R\$/s);

  // The phone keeps one of them, and the file of the other is gone.
  const [foto] = await dono.ler<FotoOs>(`SELECT * FROM os_fotos WHERE uri_remota IS NOT NULL ORDER BY id DESC LIMIT 1`);
  dono.memoria.arquivos.set('file:///documentos/copia.jpg', Buffer.from('copia'));
  await dono.bd.runAsync(`UPDATE os_fotos SET uri = 'file:///documentos/perdida.jpg' WHERE os_id = ${foto?.os_id}`);
  expect((await relatorio()).faltam).toBe(0);
  await dono.bd.runAsync(`UPDATE os_fotos SET uri = 'file:///documentos/copia.jpg' WHERE id = ${foto?.id}`);
  await servico.fechar();
  const semSinal = await relatorio();
  expect(semSinal.html).toContain(embutida('copia'));
  expect(semSinal.faltam).toBe(1);
});
