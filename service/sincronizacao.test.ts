import { afterEach, beforeEach, expect, it } from 'vitest';
import { SENHA_DEMO, semearDemo } from './demo';
import { criarServico, type Servico } from './servidor';

type Corpo = Record<string, unknown>;
type Pedido = { entity: string; entity_id: number; operation: string; data: Corpo };

let servico: Servico;
beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
});
afterEach(() => servico.fechar());

/** A phone as far as the service sees it: a signed-in user and numbered changes. */
async function telefone(email: string, aparelho = email) {
  const pedir = async (metodo: string, caminho: string, corpo?: unknown, token = '') => {
    const resposta = await fetch(`${servico.endereco}/api/app${caminho}`, {
      method: metodo,
      headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
      body: corpo === undefined ? null : JSON.stringify(corpo),
    });
    return { status: resposta.status, ...(await resposta.json()) };
  };
  const { token } = await pedir('POST', '/login', { login: email, senha: SENHA_DEMO });
  let fila = 0;
  const item = (pedido: Pedido) => {
    fila += 1;
    const { entity, entity_id } = pedido;
    return {
      ...pedido,
      queue_id: fila,
      temp_id: `${entity}_${fila}`,
      op_id: `${aparelho}:${entity}:${entity_id}:${fila}`,
    };
  };
  return {
    item,
    puxar: (query = '') => pedir('GET', `/sync${query}`, undefined, token),
    enviar: (...itens: unknown[]) => pedir('POST', '/push', itens, token),
    mudar: (...pedidos: Pedido[]) => pedir('POST', '/push', pedidos.map(item), token),
  };
}
const mudanca = (entity: string, entity_id: number, operation: string, data: Corpo = {}): Pedido => ({
  entity,
  entity_id,
  operation,
  data,
});

it('ties records together that a phone made offline, also when the first answer is lost', async () => {
  const { item, enviar, puxar } = await telefone('marina@demo.com.br');
  const itens = [
    mudanca('clientes', -1, 'create', { nome: 'Iara Lopes', sync_chave: 'cliente-1' }),
    mudanca('orcamentos', -5, 'create', { numero: 'RASCUNHO-X', cliente_id: -1, cliente_local_id: -1 }),
    mudanca('orcamento_pacotes', -6, 'create', { orcamento_id: -5, nome: 'Completa', ordem: 1 }),
    mudanca('orcamentos', -5, 'update', {
      id: -5,
      numero: 'RASCUNHO-X',
      itens: [
        { local_id: -7, descricao: 'Câmera', quantidade: 2, preco_unitario: 10, pacote_id: null, pacote_local_id: -6 },
      ],
    }),
  ].map(item);
  const primeira = await enviar(...itens);
  expect(primeira).toMatchObject({ synced: [1, 2, 3, 4], erros: [] });
  expect(await enviar(...itens)).toEqual(primeira);

  const real = (temp: string) => primeira.id_map.find((m: Corpo) => m.temp_id === temp);
  const { numero, real_id } = real('orcamentos_2');
  const pulled = await puxar();
  expect(pulled.orcamentos).toContainEqual(
    expect.objectContaining({ id: real_id, numero, cliente_id: real('clientes_1').real_id }),
  );
  expect(numero).not.toContain('RASCUNHO');
  expect(pulled.orcamento_itens.filter((i: Corpo) => i.orcamento_id === real_id)).toEqual([
    expect.objectContaining({
      id: real('orcamentos_4').filhos[0].real_id,
      preco_unit: 10,
      pacote_id: real('orcamento_pacotes_3').real_id,
    }),
  ]);
});
