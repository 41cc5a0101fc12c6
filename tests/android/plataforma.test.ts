import { publicarVersao } from '@service/features/atualizacao/rotas';
import { expect, test, vi } from 'vitest';
import { diaCivilISO, somarDias } from '@/core/datas';
import { abrirServico } from '../node/servico';
import { entrar, instalar } from './apoio';

test('a certificate is printed, shared under its own name, and leaves with the account', async () => {
  const android = await instalar(await abrirServico());
  await entrar(android);
  const [garantia] = android.ler<{ id: number; cliente_nome: string }>(
    "SELECT * FROM garantias WHERE status = 'ativa'",
  );
  await android.abrir(['Main'], 'GarantiasLista', { abrir: garantia?.id });
  await android.tocar('Certificado');

  const [{ uri = '', tipo } = {}] = android.compartilhados;
  expect([uri, tipo]).toEqual([expect.stringMatching(/\/Garantia_\w+\.pdf$/), 'application/pdf']);
  expect(android.disco.ler(uri).toString()).toContain(garantia?.cliente_nome);
  expect(android.falhas()).toEqual([]);

  await android.modulo<typeof import('@/core/db/conexao')>('src/core/db/conexao.ts').clearAllData();
  expect(android.disco.todos().filter((arquivo) => arquivo.endsWith('.pdf'))).toEqual([]);
});

test('an update is downloaded whole and handed to the installer; a failed download leaves nothing', async () => {
  const servico = await abrirServico();
  const pacote = Buffer.from([0x50, 0x4b, 0xff, 0x00, 0xfe]);
  await publicarVersao(servico.armazem, { build: 2, versao: '1.1.0', itens: [] }, new File([pacote], 'app.apk'));
  const android = await instalar(servico);
  await entrar(android);
  const pacotes = () => android.disco.todos().filter((arquivo) => arquivo.includes('.apk'));

  servico.falhas.preparar({ caminho: '/storage/', tipo: 'recusar', status: 503 });
  await android.tocar('Menu');
  await android.tocar('Nova atualização disponível');
  await android.tocar('Baixar atualização');
  expect(android.textos()).toContain('O servidor não entregou o arquivo.');
  expect(pacotes()).toEqual([]);

  await android.tocar('Tentar baixar de novo');
  expect(pacotes().map(android.disco.ler)).toEqual([pacote]);
  expect(android.atividades).toMatchObject([{ data: expect.stringMatching(/^content:.*-2\.apk$/) }]);
  expect(android.falhas()).toEqual([]);
});

test('a reminder reaches Android with its time and channel, and can be taken back', async () => {
  const android = await instalar(await abrirServico());
  await entrar(android);
  const lembretes = android.modulo<typeof import('@/features/notificacoes/lembretes')>(
    'src/features/notificacoes/lembretes.ts',
  );
  const notificacoes = android.modulo<typeof import('@/platform/notificacoes')>('src/platform/notificacoes.ts');

  const dia = somarDias(diaCivilISO(), 10);
  const id = (await lembretes.scheduleAgendamentoNotif('0007', dia, 'manha', '24h')) ?? '';
  const { content, trigger } = android.lembretes.get(id) ?? {};
  expect(content).toMatchObject({ body: 'Orçamento #0007' });
  expect(diaCivilISO(new Date(trigger.timestamp))).toBe(somarDias(dia, -1));
  expect(android.canais).toContain(trigger.channelId);
  expect(await notificacoes.agendadas()).toContainEqual({ id, dados: { tipo: 'agendamento', orcamento: '0007' } });

  await notificacoes.cancelar(id);
  expect(android.lembretes.has(id)).toBe(false);
  expect(android.falhas()).toEqual([]);
});

test('a quantity typed with a point, faster than the field is drawn, is saved as it was meant', async () => {
  const android = await instalar(await abrirServico());
  await entrar(android);
  const [os] = android.ler<{ id: number }>("SELECT id FROM os WHERE status = 'em_andamento'");
  await android.abrir(['Main', 'OS'], 'OSItens', { id: os?.id });
  await android.tocar('＋ Adicionar');
  await android.digitar('Descrição do item', 'Cabo');
  await android.digitar('QTDE', '2.5', { depressa: true });
  await android.tocar('＋ Adicionar item');
  expect(android.ler('SELECT descricao, quantidade FROM os_itens ORDER BY id DESC LIMIT 1')).toEqual([
    { descricao: 'Cabo', quantidade: 2.5 },
  ]);
  expect(android.falhas()).toEqual([]);
});

test('a batch that is too large for a slow line is halved until it passes', async () => {
  const servico = await abrirServico();
  const android = await instalar(servico);
  await entrar(android);
  const { getDb } = android.modulo<typeof import('@/core/db/conexao')>('src/core/db/conexao.ts');
  const { enqueueSync } = android.modulo<typeof import('@/core/db/fila')>('src/core/db/fila.ts');
  const { push } = android.modulo<typeof import('@/core/sync/envio/push')>('src/core/sync/envio/push.ts');
  const [{ id = 0 } = {}] = android.ler<{ id: number }>('SELECT id FROM clientes');
  const bd = await getDb();
  for (let i = 1; i <= 20; i++) await enqueueSync(bd, 'clientes', id, 'update', { observacoes: 'x'.repeat(500 + i) });

  android.linha.maximo = 5000;
  for (let i = 0; i < 8; i++) await push();
  expect(android.ler('SELECT * FROM sync_queue')).toEqual([]);
  expect(servico.armazem.ler(1, 'clientes', id)?.observacoes).toHaveLength(520);
});

test('a change saved just before the phone is pocketed leaves at once', async () => {
  const servico = await abrirServico();
  const android = await instalar(servico);
  await entrar(android);
  const { getDb } = android.modulo<typeof import('@/core/db/conexao')>('src/core/db/conexao.ts');
  const { enqueueSync } = android.modulo<typeof import('@/core/db/fila')>('src/core/db/fila.ts');
  const nome = () => servico.armazem.ler(1, 'clientes', 1)?.observacoes;

  await enqueueSync(await getDb(), 'clientes', 1, 'update', { observacoes: 'Portão azul' });
  await android.guardarNoBolso();
  await expect.poll(nome).toBe('Portão azul');
  await enqueueSync(await getDb(), 'clientes', 1, 'update', { observacoes: 'Portão verde' });
  await expect.poll(nome).toBe('Portão verde');
});

test('messages and questions that come while the app is behind another wait for its return, one after the other', async () => {
  const android = await instalar(await abrirServico());
  const { alertar } = android.modulo<typeof import('@/platform/alertas')>('src/platform/alertas.ts');
  const { confirmar } = android.modulo<typeof import('@/ui/folhas/confirmar')>('src/ui/folhas/confirmar.ts');

  await android.guardarNoBolso();
  alertar('Trajeto encerrado');
  const resposta = confirmar('Chegou?', '', { sim: 'Cheguei' });
  await android.tirarDoBolso();
  expect(await resposta).toBe(false);
  expect(android.alertas).toEqual(['Trajeto encerrado', 'Chegou?']);
});

test('a photo survives the end of the app behind its camera', async () => {
  const servico = await abrirServico();
  const antes = await instalar(servico);
  await entrar(antes);
  const [{ id = 0 } = {}] = antes.ler<{ id: number }>('SELECT id FROM os');
  await antes.abrir(['Main', 'OS'], 'OSPhotos', { id });
  antes.memoria.encerraAtras = true;
  await antes.tocar('Câmera');
  antes.desligar();
  antes.memoria.encerraAtras = false;
  // Where only the screen was ended, the picker keeps the picture, and gives it to one start.
  antes.memoria.daCamera = { canceled: false, assets: [{ ...antes.disco.novaFoto('ImagePicker'), type: 'image' }] };
  (await instalar(servico, antes.memoria)).desligar();

  const android = await instalar(servico, antes.memoria);
  const fotos = () => android.ler(`SELECT * FROM os_fotos WHERE os_id = ${id}`).length;
  await android.abrir(['Main', 'OS'], 'OSPhotos', { id });
  const quantas = fotos();
  for (const mais of [1, 2]) {
    await android.tocar('Câmera');
    await android.tocar('Usar esta foto');
    await expect.poll(fotos).toBe(quantas + mais);
  }

  // Only the screen was ended: the app lives on, and another one stands in its place.
  android.memoria.encerraAtras = true;
  await android.tocar('Câmera');
  android.memoria.encerraAtras = false;
  await android.abrir(['Main', 'OS'], 'OSList', {});
  await android.abrir(['Main', 'OS'], 'OSPhotos', { id });
  await android.tocar('Câmera');
  await android.tocar('Usar esta foto');
  await expect.poll(fotos).toBe(quantas + 3);

  // The phone was full when the photo came.
  const cheio = vi.spyOn(android.disco.nativo.FileSystemFile.prototype, 'copy').mockRejectedValue(new Error('ENOSPC'));
  await android.tocar('Câmera');
  await expect.poll(() => android.alertas).toEqual(['Erro']);
  cheio.mockRestore();
  await android.tocar('Câmera');
  await android.tocar('Usar esta foto');
  await expect.poll(fotos).toBe(quantas + 4);
  expect(android.falhas()).toEqual([]);
});

test("an order's closing note outlives the app until it is recorded", async () => {
  const servico = await abrirServico();
  const os_id = servico.armazem.listar(1, 'os').find(({ status }) => status === 'em_andamento')?.id;
  const antes = await instalar(servico);
  await entrar(antes);
  const [os] = antes.ler<{ id: number }>(`SELECT id FROM os WHERE server_id = ${os_id}`);
  await antes.abrir(['Main', 'OS'], 'OSDetail', { id: os?.id });
  await antes.tocar('Finalizar');
  await antes.digitar('Observação final', 'Falta o relé');
  antes.desligar();

  const android = await instalar(servico, antes.memoria);
  await android.abrir(['Main', 'OS'], 'OSDetail', { id: os?.id });
  await android.tocar('Finalizar');
  await android.tocar('Parcial');
  await android.tocar('FINALIZAR ATENDIMENTO');
  expect(android.ler(`SELECT notas_tecnico FROM os WHERE id = ${os?.id}`)).toEqual([
    { notas_tecnico: expect.stringMatching(/Falta o relé$/) },
  ]);
  expect(android.ler("SELECT * FROM app_config WHERE chave LIKE 'atendimento_rascunho:%'")).toEqual([]);
  expect(android.falhas()).toEqual([]);
});

test("an order's report with 60 photos is shown and printed; one that is too large says so", async () => {
  const android = await instalar(await abrirServico());
  await entrar(android);
  const { getDb } = android.modulo<typeof import('@/core/db/conexao')>('src/core/db/conexao.ts');
  const { guardarFoto } = android.modulo<typeof import('@/features/ordens/fotos/fotos')>(
    'src/features/ordens/fotos/fotos.ts',
  );
  const [{ id = 0 } = {}] = android.ler<{ id: number }>('SELECT id FROM os');
  async function compartilharCom(fotos: number) {
    for (let i = 0; i < fotos; i++) {
      const { uri } = android.disco.novaFoto('ImagePicker');
      await guardarFoto(await getDb(), { id: 1, empresa_id: 1 }, id, uri, 'depois');
    }
    await android.abrir(['Main', 'OS'], 'OSPDF', { id });
    await android.tocar('Compartilhar');
  }
  await compartilharCom(60);
  expect(
    android.disco
      .ler(android.compartilhados[0]?.uri ?? '')
      .toString()
      .match(/<img/g),
  ).toHaveLength(60);
  await compartilharCom(90);
  expect(android.textos()).toContain('Documento grande demais');
  expect(android.compartilhados).toHaveLength(1);
  expect(android.falhas()).toEqual([]);
});

test('an editor whose page Android has ended starts again from the stored drawing', async () => {
  const android = await instalar(await abrirServico());
  await entrar(android);
  const { getDb } = android.modulo<typeof import('@/core/db/conexao')>('src/core/db/conexao.ts');
  const [{ id = 0 } = {}] = android.ler<{ id: number }>('SELECT id FROM projetos_2d');
  await android.abrir(['Main', 'Projetos'], 'Projeto2dViewer', { id });
  await (await getDb()).runAsync(`UPDATE projetos_2d SET dados = json_set(dados, '$.marca', 'a última parede')`);
  expect(android.pagina()).not.toContain('a última parede');
  await android.encerrarPagina();
  expect(android.pagina()).toContain('a última parede');
  expect(android.falhas()).toEqual([]);
});

test('a map goes where it was sent before it was ready; a sheet focuses its field once it is shown', async () => {
  const android = await instalar(await abrirServico());
  await entrar(android);
  await android.abrir([], 'LocalizacaoEquipe', {});
  expect(android.comandos).toEqual([]);
  await android.aprontarMapas();
  expect(android.comandos).toEqual(['fitToCoordinates']);

  const [item] = android.ler<{ os_id: number }>(
    "SELECT * FROM os_itens WHERE tipo = 'material' AND quantidade_utilizada IS NULL",
  );
  await android.abrir(['Main', 'OS'], 'OSItens', { id: item?.os_id });
  await android.tocar('Registrar quantidade usada');
  await expect.poll(() => android.comandos).toContain('focus');
  expect(android.falhas()).toEqual([]);
});

test('a file sent in a chat keeps its name, and a cancelled download ends', async () => {
  const servico = await abrirServico();
  const android = await instalar(servico);
  await entrar(android);
  const { enviarAnexo } = android.modulo<typeof import('@/features/rede/conversas/chat')>(
    'src/features/rede/conversas/chat.ts',
  );
  const { uri } = android.disco.novaFoto('DocumentPicker');
  const { anexo_nome } = await enviarAnexo(3, { uri, nome: 'Orçamento 100%.pdf', tipo: 'application/pdf' }, null);
  expect(anexo_nome).toBe('Orçamento 100%.pdf');

  const { baixar } = android.modulo<typeof import('@/platform/arquivos')>('src/platform/arquivos.ts');
  const corte = new AbortController();
  const download = baixar(`${servico.endereco}/`, 'file:///data/cache/pagina', { sinal: corte.signal });
  corte.abort();
  await expect(download).rejects.toThrow();
});

test("a screen reader tells the time, the client and the state of each of a technician's visits", async () => {
  const android = await instalar(await abrirServico());
  await entrar(android, 'cicero@demo.com.br');
  const visitas = android.ler<{ janela_inicio: string; cliente_nome: string }>(
    `SELECT janela_inicio, cliente_nome FROM agenda_visitas JOIN tecnicos ON tecnicos.id = tecnico_id
     WHERE usuario_id = 3 AND data = '${diaCivilISO()}' AND agenda_visitas.status <> 'cancelado'`,
  );
  expect(visitas).not.toEqual([]);
  const estados = {
    Agenda: /Encerrado|Em atendimento|Precisa de atenção|Confirmado|A confirmar/,
    MinhaJornada: /Em atendimento|A caminho|Próxima|chegada|encerrada/,
  };
  for (const [tela, estado] of Object.entries(estados)) {
    await android.abrir(['Main'], tela, {});
    const ouvidas = android.ouvir().filter((frase) => estado.test(frase));
    for (const { janela_inicio, cliente_nome } of visitas)
      expect(
        ouvidas.filter((frase) => frase.includes(janela_inicio.slice(0, 5)) && frase.includes(cliente_nome)),
        `${cliente_nome} in ${tela}: ${ouvidas.join('\n')}`,
      ).toHaveLength(1);
  }
});
