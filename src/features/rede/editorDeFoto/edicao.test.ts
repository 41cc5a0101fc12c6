import { expect, test } from 'vitest';
import { adicionar, desfazer, excluir, lugarDoTexto, mover, reescrever, SEM_EDICAO } from './edicao';
import { centroDaLixeira, dentroDaLixeira } from './lixeira';

const texto = (id: number) => ({ alvo: 'texto', item: { id, texto: 'Antes', cor: '#fff', x: 10, y: 20 } }) as const;

test('undoing takes the steps back in reverse, whatever their kind', () => {
  const riscada = adicionar(SEM_EDICAO, { alvo: 'traco', item: { id: 1, cor: '#000', path: 'M0,0 L1,1' } });
  const escrita = adicionar(riscada, texto(1));
  const colada = adicionar(escrita, { alvo: 'imagem', item: { id: 1, uri: 'a.jpg', x: 0, y: 0 } });
  const movida = mover(colada, 'imagem', 1, { x: 0, y: 0 }, { x: 50, y: 60 });
  expect([movida.imagens[0]?.x, movida.textos[0]?.x]).toEqual([50, 10]);

  let atual = movida;
  for (const anterior of [colada, escrita, riscada, SEM_EDICAO, SEM_EDICAO]) {
    atual = desfazer(atual);
    expect(atual).toEqual(anterior);
  }
});

test('a text that comes back from the trash lies on top; new words are no step', () => {
  const duas = reescrever(adicionar(adicionar(SEM_EDICAO, texto(1)), texto(2)), 1, 'Depois');
  expect(desfazer(excluir(duas, 'texto', 1)).textos).toMatchObject([
    { id: 2 },
    { id: 1, texto: 'Depois', x: 10, y: 20 },
  ]);
  expect(excluir(duas, 'texto', 9).historico).toHaveLength(2);
});

test('a new text begins near the middle, and a long one where the screen has room for it', () => {
  const x = (texto: string) => lugarDoTexto(texto, { width: 400, height: 800 }).x;
  expect(['Obra pronta', 'Obra\npronta\nhoje', 'Quadro trocado', 'Instalação concluída com sucesso'].map(x)).toEqual([
    140, 140, 100, 20,
  ]);
});

test('the trash reaches 52 points from its centre', () => {
  const centro = centroDaLixeira({ width: 400, height: 800 });
  const pontos = [
    { x: 252, y: 640 },
    { x: 253, y: 640 },
    { x: 240, y: 680 },
  ];
  expect(pontos.map((ponto) => dentroDaLixeira(ponto, centro))).toEqual([true, false, false]);
});
