import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { inserir, type Registro } from '@/core/db/linhas';
import {
  contarDecisoes,
  desfazerApagamentoLocal,
  desistirDeCriacaoPendente,
  forcarConflitoAgendaNoDb,
  MOTIVO_SEGURADA_SEM_HISTORICO,
  rearmarFalhasPassageiras,
  reenviarFalha,
  segurarAlteracao,
} from './falhas';

let bd: Banco;
beforeEach(async () => {
  bd = await novoBanco();
});

const enfileirar = (mais: Registro = {}) =>
  inserir(bd, 'sync_queue', { entidade: 'agenda_visitas', entidade_id: 5, operacao: 'update', payload: '{}', ...mais });
const recusar = (erro_msg: string, mais: Registro = {}) => enfileirar({ falha_permanente: 1, erro_msg, ...mais });
const esperando = async () =>
  (await bd.getAllAsync<{ id: number }>('SELECT id FROM sync_queue WHERE falha_permanente = 0')).map(({ id }) => id);

test('each push tries passing reasons again, but never what the user holds back; the others ask for a decision', async () => {
  const banco = await recusar('SQLSTATE[40001]: deadlock');
  const cliente = await recusar('Erro. [DEPENDENCIA_CLIENTE] O cliente ainda não chegou.');
  await recusar('Sem permissão.');
  await recusar('[DEPENDENCIA_AGENDA] O agendamento foi recusado.');
  expect(await contarDecisoes(bd)).toBe(2);
  await rearmarFalhasPassageiras(bd);
  expect(await esperando()).toEqual([banco, cliente]);

  await reenviarFalha(bd, await recusar('SQLSTATE[HY000]', { entidade_id: 6 }));
  const segurada = (await esperando()).at(-1) ?? 0;
  await segurarAlteracao(bd, segurada);
  for (let i = 0; i < 3; i++) await rearmarFalhasPassageiras(bd);
  expect(await esperando()).not.toContain(segurada);
  expect(await contarDecisoes(bd)).toBe(2);
  await reenviarFalha(bd, segurada);
  expect(await esperando()).toContain(segurada);
});

test('holding gives a change its earlier refusal back, or says that there was none', async () => {
  const recusada = await recusar('Sem permissão.', { tentativas: 4 });
  const nova = await enfileirar({ tentativas: 2 });
  await reenviarFalha(bd, recusada);
  for (const id of [recusada, nova]) await segurarAlteracao(bd, id);
  expect(await bd.getAllAsync('SELECT erro_msg, tentativas FROM sync_queue ORDER BY id')).toEqual([
    { erro_msg: 'Sem permissão.', tentativas: 4 },
    { erro_msg: MOTIVO_SEGURADA_SEM_HISTORICO, tentativas: 2 },
  ]);
  await expect(segurarAlteracao(bd, nova)).rejects.toThrow('Esta alteração não está esperando envio.');
});

test('a change sent again takes those with it that were refused because of it', async () => {
  const criacao = await recusar('Horário inválido.', { operacao: 'create' });
  const dependentes = [await recusar('[DEPENDENCIA_AGENDA] a'), await recusar('[DEPENDENCIA_AGENDA] b')];
  await recusar('[CONFLITO_AGENDA] ocupado');
  await recusar('[DEPENDENCIA_AGENDA] c', { entidade_id: 6 });
  expect(await reenviarFalha(bd, criacao)).toEqual({ reativadas: 3 });
  expect(await esperando()).toEqual([criacao, ...dependentes]);
  await expect(reenviarFalha(bd, criacao)).rejects.toThrow('Esta alteração não está marcada como recusada.');
});

test('a visit is booked in spite of the occupied slot, with the changes that need it', async () => {
  const visita = await recusar('[CONFLITO_AGENDA] ocupado', { operacao: 'create', payload: '{"titulo":"Visita"}' });
  const dependente = await recusar('[DEPENDENCIA_AGENDA] recusado');
  const outra = await recusar('Sem permissão.');
  await forcarConflitoAgendaNoDb(bd, visita);
  expect(await esperando()).toEqual([visita, dependente]);
  expect(await bd.getAllAsync('SELECT payload FROM sync_queue WHERE falha_permanente = 0')).toEqual([
    { payload: '{"titulo":"Visita","force":true}' },
    { payload: '{}' },
  ]);
  await expect(forcarConflitoAgendaNoDb(bd, outra)).rejects.toThrow('não é um conflito de agenda pendente');
});

test('a record whose deletion was refused shows again; one that left no row comes with the next pull', async () => {
  await inserir(bd, 'clientes', { id: 1, nome: 'Ana', _deleted: 1, _dirty: 1 });
  await recusar('Cliente com orçamentos.', { entidade: 'clientes', entidade_id: 1, operacao: 'delete' });
  await desfazerApagamentoLocal(bd, 'clientes', 1);
  expect(await bd.getAllAsync('SELECT _deleted, _dirty FROM clientes')).toEqual([{ _deleted: 0, _dirty: 0 }]);
  expect(await configGet(bd, 'last_sync')).toBeNull();
  await desfazerApagamentoLocal(bd, 'os_checklist', 8);
  expect(await configGet(bd, 'last_sync')).toBe('1970-01-01T00:00:00Z');

  const aviso = vi.spyOn(console, 'warn').mockReturnValue();
  await bd.execAsync('DROP TABLE clientes');
  await desfazerApagamentoLocal(bd, 'clientes', 1);
  expect(aviso).toHaveBeenCalledOnce();
  aviso.mockRestore();
});

test('a creation is withdrawn only while the service cannot know it', async () => {
  expect(await desistirDeCriacaoPendente(bd, 'agenda_visitas', 5)).toBe('nao_havia');
  const criacao = await enfileirar({ operacao: 'create', enviado: 1 });
  await enfileirar();
  expect(await desistirDeCriacaoPendente(bd, 'agenda_visitas', 5)).toBe('enviado');
  await bd.runAsync('UPDATE sync_queue SET enviado = 0 WHERE id = ?', [criacao]);
  expect(await desistirDeCriacaoPendente(bd, 'agenda_visitas', 5)).toBe('cancelado');
  expect(await esperando()).toEqual([]);
});
