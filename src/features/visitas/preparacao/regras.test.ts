import { getRandomValues } from 'node:crypto';
import vm from 'node:vm';
import { expect, test } from 'vitest';
import { regrasDeVisitaDaPagina } from '../../../../scripts/motores-pagina.mjs';
import { DiagnosticoRegras } from './diagnostico/regras';
import { RoteiroRegras } from './roteiros/regras';

const TENSAO = { chave: 'alimentacao', resultado: 'conforme', valor: '12,5' };
const DIAGNOSTICO = {
  versao_catalogo: 2,
  processo: 'corretiva',
  perfil: 'cftv',
  estado: 'em_teste',
  relato: ' Sem imagem ',
  testes: [TENSAO],
};
const noTeste = (mais: object) => ({ testes: [{ ...TENSAO, ...mais }] });

test('a diagnosis keeps only what belongs to it, and passes again unchanged', () => {
  const roteiro = { roteiro_id: '7', roteiro_hash: 'a'.repeat(64) };
  const limpo = DiagnosticoRegras.normalizar({ ...DIAGNOSTICO, ...roteiro, ...noTeste({ foto_id: '3' }), alheio: 1 });
  expect(limpo).toMatchObject({
    relato: 'Sem imagem',
    roteiro_id: 7,
    testes: [{ valor: '12.5', unidade: 'V', foto_id: 3 }],
  });
  expect(limpo).not.toHaveProperty('alheio');
  expect(DiagnosticoRegras.normalizar(limpo)).toEqual(limpo);
  expect(DiagnosticoRegras.normalizar({ ...DIAGNOSTICO, versao_catalogo: undefined })).not.toHaveProperty('processo');
});

test.each([
  [{ versao_catalogo: 3, perfil: '' }, 'Versão de diagnóstico não suportada'],
  [{ perfil: 'toString' }, 'Selecione o perfil'],
  [{ versao_catalogo: undefined, estado: 'escalado' }, 'Este diagnóstico exige o catálogo atualizado.'],
  [{ testes: [], relato: '' }, 'Informe os testes'],
  [{ testes: [TENSAO, TENSAO] }, 'Teste inválido ou repetido.'],
  [noTeste({ valor: '1,5,2' }), 'Use uma medida numérica válida no teste Alimentação.'],
  [noTeste({ chave: 'imagem' }), 'no teste Imagem e gravação.'],
  [{ versao_catalogo: undefined, ...noTeste({ resultado: 'impossivel' }) }, 'Este resultado exige'],
  [noTeste({ resultado: 'nao_testado' }), 'antes de registrar a medida'],
  [noTeste({ valor_antes: '123456789' }), 'Medida anterior inválida'],
  [noTeste({ resultado: 'nao_aplica', valor: '', valor_antes: '1' }), 'somente em um teste realizado'],
  [noTeste({ resultado: 'impossivel', valor: '' }), 'Informe por que'],
  [noTeste({ foto_id: '03' }), 'Foto do teste inválida.'],
  [{ relato: 5 }, 'Texto inválido.'],
  [{ relato: ' ', processo: '' }, 'Descreva o problema'],
  [{ estado: 'resolvido' }, 'Para registrar como resolvido'],
  [{ estado: 'resolvido', conclusao: 'Feito' }, 'Revise todos os testes'],
  [{ roteiro_id: 1, roteiro_hash: 'A'.repeat(64) }, 'Identifique a revisão'],
  [{ roteiro_hash: 'a' }, 'Identifique o roteiro.'],
  [{ ativo_id: true }, 'Selecione um ativo válido'],
  [{ estado: 'retorno', motivo: 'Peça' }, 'Informe o motivo e a próxima ação'],
])('a diagnosis with %j is refused', (mais, queixa) => {
  expect(() => DiagnosticoRegras.normalizar({ ...DIAGNOSTICO, ...mais })).toThrow(queixa);
});

const ROTEIRO = { ...RoteiroRegras.inicial('cftv'), nome: 'Câmera' };

test.each([
  [{ processo: '', nome: '' }, 'Selecione perfil'],
  [{ nome: ' ' }, 'Informe o nome'],
  [{ etapas: ROTEIRO.etapas.slice(1) }, 'Revise as etapas'],
  [{ etapas: ROTEIRO.etapas.map(() => ROTEIRO.etapas[0]) }, 'Etapa inválida ou repetida.'],
  [{ modelos: '\n'.repeat(40) }, 'Use até 40 modelos'],
  [{ excluidos: ['x'.repeat(101)] }, 'Texto acima do limite de 100 caracteres.'],
  [{ fonte_url: 'http://exemplo.com' }, 'HTTPS válida'],
  [{ fonte_url: 'https://' }, 'HTTPS válida'],
  [{ documento_id: '0' }, 'Documento inválido.'],
])('a procedure is refused (%#)', (mais, queixa) => {
  expect(() => RoteiroRegras.normalizar({ ...ROTEIRO, ...mais })).toThrow(queixa);
});

test('a procedure applies by maker and model, whatever their case', () => {
  const digitado = { fabricante: 'Visora', modelos: 'B1\r\n\nB2\nB1', excluidos: 'b2', documento_id: '12' };
  const roteiro = RoteiroRegras.normalizar({ ...ROTEIRO, ...digitado, fonte_url: 'https://exemplo.com/a?b' });
  expect(roteiro).toMatchObject({ modelos: ['B1', 'B2'], documento_id: 12 });
  const aplica = (marca: string, modelo?: string, processo = 'corretiva') =>
    RoteiroRegras.aplica(roteiro, { marca, modelo }, 'cftv', processo);
  expect(aplica(' VISORA ', 'b1')).toBe(true);
  expect([
    aplica('Visora', 'B2'),
    aplica('Visora'),
    aplica('Outra', 'B1'),
    aplica('Visora', 'B1', 'vistoria'),
  ]).not.toContain(true);
});

test('both rule sets run as plain scripts', async () => {
  const pagina = vm.createContext({ DIAGNOSTICO, ROTEIRO });
  const rodar = (codigo: string) => vm.runInContext(codigo, pagina);
  for (const { codigo } of await regrasDeVisitaDaPagina()) rodar(codigo);
  expect(rodar('DiagnosticoRegras.normalizar(DIAGNOSTICO)')).toEqual(DiagnosticoRegras.normalizar(DIAGNOSTICO));
  expect(rodar('RoteiroRegras.normalizar(ROTEIRO)')).toEqual(ROTEIRO);
  expect(() => rodar('RoteiroRegras.uuid()')).toThrow('Gerador seguro indisponível');
  pagina.crypto = { getRandomValues: (bytes: Uint8Array<ArrayBuffer>) => getRandomValues(bytes) };
  expect(rodar('RoteiroRegras.uuid()')).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
});
