import { expect, test } from 'vitest';
import { iniciais } from '@/ui/textos/nomes';
import { membrosDa, nomesDaEquipe } from './equipe';

test("the order's technician heads the team, and is named once", () => {
  const equipe = ['Zud Evir', 'Zozo da Vavi'].map((usuario_nome, i) => ({ id: i + 1, usuario_nome, funcao: null }));
  const membros = membrosDa({ tecnico_nome: 'Ana Ruziv' }, equipe);
  expect(nomesDaEquipe(membros)).toBe('Ana, Zud e Zozo');
  expect(membros.map(({ usuario_nome }) => iniciais(usuario_nome))).toEqual(['AR', 'ZE', 'ZD']);
  expect(membrosDa({ tecnico_nome: 'Zud Evir' }, equipe)).toEqual(equipe);
});
