import { expect, test } from 'vitest';
import { disponibilidadeMaterial, prontidaoVisita } from './prontidao';
import { auxiliaresDaVisita, rotuloVisita } from './visita';

const item = (quantidade: number, estoque_atual: number | null, quantidade_utilizada = 0, controla_estoque = 1) => ({
  catalogo_id: 1,
  quantidade,
  quantidade_utilizada,
  estoque_atual,
  controla_estoque,
});

test.each([
  ['desconhecido', []],
  ['atendido', [item(2, 0, 2)]],
  ['desconhecido', [item(1, 5), item(1, null)]],
  ['falta', [item(3, 6), item(4, 6), item(1, null)]],
  ['estoque', [item(3, 6), item(4, 6, 1)]],
  ['estoque', [item(9, 0, 0, 0)]],
])('the material is "%s" (%#)', (esperado, itens) => expect(disponibilidadeMaterial(itens)).toBe(esperado));

test('readiness lists what blocks and what warns, in order', () => {
  const pendencias = ['acesso', 'cliente'].map((motivo) => ({ motivo, descricao: motivo, status: 'aberta' }));
  const { rotulo, bloqueios, avisos } = prontidaoVisita({ origem_tipo: 'os', local: ' ' }, null, pendencias);
  expect(rotulo).toBe('Precisa resolver');
  expect(bloqueios.map(({ codigo }) => codigo)).toEqual(['equipe', 'endereco', 'pendencia']);
  expect(avisos.map(({ codigo }) => codigo)).toEqual(['confirmacao', 'dados_os', 'material', 'pendencia', 'duracao']);
  const pronta = { origem_tipo: 'os', tecnico_id: 1, confirmado_cliente_em: 'ontem', duracao_prevista_min: 30 };
  expect(prontidaoVisita(pronta, { endereco: 'Rua A' }, [], 'atendido').estado).toBe('pronta');
  expect(prontidaoVisita({ origem_tipo: 'orcamento' }).estado).toBe('pronta');
});

test('stored JSON that cannot be read counts as none', () => {
  const auxiliares = ['["3",4]', '{', '7', null].map((auxiliares_json) => auxiliaresDaVisita({ auxiliares_json }));
  expect(auxiliares).toEqual([[3, 4], [], [], []]);
  const rotulo = (resultado_visita_json: string) =>
    rotuloVisita({ status: 'cancelado', motivo_codigo: 'outro', resultado_visita_json }, { cancelado: 'Cancelada' });
  expect([rotulo('{"resultado":"impedimento"}'), rotulo('{')]).toEqual(['Não realizada', 'Cancelada']);
});
