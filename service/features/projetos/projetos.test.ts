/*
 * Tests the technical versions and the rule-based assistant through real HTTP requests. Each test
 * gets its own service filled with the demo data, and logs in before it starts. The cases
 * therefore lean on the seeded projects, their names and their revision 1.
 */
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import { afterEach, beforeEach, expect, it } from 'vitest';

let servico: Servico;
let token = '';

/**
 * A body makes it a POST, its absence a GET. The status is merged with the answer's fields, so one
 * assertion can check both.
 */
async function pedir(caminho: string, corpo?: unknown) {
  const resposta = await fetch(`${servico.endereco}/api/app${caminho}`, {
    method: corpo ? 'POST' : 'GET',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
    body: corpo ? JSON.stringify(corpo) : null,
  });
  return { status: resposta.status, ...(await resposta.json()) };
}

const projeto = (nome: string) => servico.armazem.listar(1, 'projetos_2d').find((p) => String(p.nome).startsWith(nome));

beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
  // The parentheses are needed, or the line would be read as a block. The login itself goes out
  // with an empty token.
  ({ token } = await pedir('/login', { login: 'marina@demo.com.br', senha: SENHA_DEMO }));
});
afterEach(() => servico.fechar());

it('refuses a version of another revision or with blockers, and keeps an issued one as it was', async () => {
  const casa = projeto('Residência');
  const padaria = projeto('Pão');
  const versoes = `/projetos/${casa?.id}/tecnico/versoes`;
  // The seeded revision is 1, so 0 is refused with 409. The bakery passes that check and fails
  // later, for lack of circuits.
  expect(await pedir(versoes, { base_revisao: 0 })).toMatchObject({ status: 409 });
  expect(await pedir(`/projetos/${padaria?.id}/tecnico/versoes`, { base_revisao: 1 })).toMatchObject({
    status: 422,
    erro: expect.stringContaining('Nenhum circuito dimensionado'),
  });
  // The second picture is no base64 image, so it must be left out of the document.
  const plantas = [{ img: 'data:image/png;base64,AA==' }, { img: '"><script>' }];
  expect(await pedir(versoes, { base_revisao: 1, plantas })).toMatchObject({ ok: true, numero: 1 });
  // Replaces the drawing after the issue: the shower can still appear below only if the version
  // kept its own copy.
  await pedir(`/projetos/${casa?.id}`, { ...casa, base_revisao: 1, dados: { v: 1 } });
  const { html } = await pedir(`${versoes}/1/pacote?formato=json`);
  expect([html.includes('Chuveiro da suíte'), html.includes('<script>')]).toEqual([true, false]);
});

// Expected are the lists of the created things in order, or the uid of a removed one; undefined
// means that no operations came back.
it.each([
  ['sala 4x3', 'paredes paredes paredes paredes comodos'],
  ['Loja de 2,5 por 3 com câmera', 'paredes paredes paredes paredes comodos equipamentos'],
  ['uma tomada na cozinha', 'equipamentos'],
  ['tire as câmeras', 'cam'],
  ['bom dia', undefined],
])('answers “%s” by rule', async (pedido, esperado) => {
  const ambientes = [
    {
      nome: 'Cozinha',
      contorno: [
        [0, 0],
        [300, 0],
        [300, 300],
      ],
      centro: { x: 200, y: 100 },
    },
  ];
  // No positions are needed, because the removal names no room and so skips the test of what lies
  // inside it.
  const equipamentos = [
    { uid: 'cam', tipo: 'camera' },
    { uid: 'luz', tipo: 'lampada' },
  ];
  const resumo = { ambientes, andar: { paredes: [], equipamentos } };
  const { ops } = await pedir(`/projetos/${projeto('Residência')?.id}/ia/desenhar`, { pedido, resumo });
  expect(ops?.map(({ op, lista, uid }: Record<string, string>) => (op === 'remover' ? uid : lista)).join(' ')).toBe(
    esperado,
  );
});
