import { randomUUID } from 'node:crypto';
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { aposConcluir } from '@service/features/ordens/conclusao';
import { criarServico, type Servico } from '@service/servidor';
import { afterEach, beforeEach, expect, it } from 'vitest';

type Corpo = Record<string, unknown>;

let servico: Servico;
beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
});
afterEach(() => servico.fechar());

async function entrar(login: string) {
  let token = '';
  const pedir = async (metodo: string, caminho: string, corpo?: Corpo | FormData) => {
    const json = corpo && !(corpo instanceof FormData);
    const resposta = await fetch(`${servico.endereco}/api/app${caminho}`, {
      method: metodo,
      headers: { authorization: `Bearer ${token}`, ...(json && { 'content-type': 'application/json' }) },
      body: json ? JSON.stringify(corpo) : (corpo ?? null),
    });
    return { http: resposta.status, ...(await resposta.json()) };
  };
  ({ token } = await pedir('POST', '/login', { login, senha: SENHA_DEMO }));
  return pedir;
}

const formulario = (campos: Record<string, string | File>) => {
  const dados = new FormData();
  for (const [nome, valor] of Object.entries(campos)) dados.append(nome, valor);
  return dados;
};
const imagem = () => new File(['foto'], 'foto.jpg', { type: 'image/jpeg' });
const todos = (tabela: string) => servico.armazem.listar(1, tabela);

it('keeps one record of what is sent twice under one key', async () => {
  const pedir = await entrar('marina@demo.com.br');
  const client_uuid = randomUUID();
  const lancamento = { tipo: 'despesa', descricao: 'Café', valor: 12, data: '2030-01-02' };
  const compra = { itens: [{ nome: 'Cabo', quantidade: 2, valor_unitario: 10 }], enviar_para_aprovacao: true };
  const casos: [string, string, () => Corpo | FormData][] = [
    ['os_fotos', '/os/1/foto', () => formulario({ foto: imagem(), client_uuid, categoria: 'antes' })],
    ['banco_fotos', '/banco-fotos', () => formulario({ foto: imagem(), client_uuid })],
    ['orcamento_fotos', '/orcamentos/1/fotos/upload', () => formulario({ foto: imagem(), client_uuid })],
    ['lancamentos', '/lancamentos', () => ({ ...lancamento, client_uuid })],
    ['pedidos_compra', '/compras', () => ({ ...compra, client_uuid })],
    ['projetos_2d', '/projetos', () => ({ nome: 'Casa', dados: { v: 1 }, chave_criacao: client_uuid })],
  ];
  for (const [tabela, caminho, corpo] of casos) {
    const antes = todos(tabela).length;
    const primeira = await pedir('POST', caminho, corpo());
    expect(primeira, tabela).toMatchObject({ http: 200, ok: true });
    expect(await pedir('POST', caminho, corpo())).toEqual(primeira);
    expect(todos(tabela)).toHaveLength(antes + 1);
  }
  const { os, os_fotos } = await pedir('GET', '/sync');
  expect(os_fotos).toEqual([
    expect.objectContaining({ os_id: 1, client_uuid, uri: expect.stringMatching(/^.storage/) }),
  ]);
  expect(os).toHaveLength(todos('os').length);
});

it('keeps both drawings when two people change one project', async () => {
  const pedir = await entrar('marina@demo.com.br');
  const desenhar = (id: number, traco: string, base_revisao: number) =>
    pedir('POST', `/projetos/${id}`, { nome: 'Casa', dados: { traco }, base_revisao });
  const { id, revisao } = await pedir('POST', '/projetos', { nome: 'Casa', dados: {} });
  const meu = await desenhar(id, 'meu', revisao);
  expect(await desenhar(id, 'meu', revisao)).toEqual(meu);
  const seu = await desenhar(id, 'seu', revisao);
  expect(seu).toMatchObject({ ok: true, conflito: true });
  expect(await desenhar(id, 'seu', revisao)).toEqual(seu);
  expect(
    todos('projetos_2d')
      .slice(-2)
      .map(({ dados }) => dados),
  ).toEqual([{ traco: 'meu' }, { traco: 'seu' }]);
  expect(await pedir('POST', '/projetos/999', { nome: 'Casa' })).toMatchObject({ http: 404 });
});

it('takes a purchase from the request to the stock and the payment, by those who may', async () => {
  const comprador = await entrar('helena@demo.com.br');
  const tecnico = await entrar('cicero@demo.com.br');
  const item = servico.armazem.ler(1, 'catalogo', 1);
  const itens = [{ nome: 'Câmera', quantidade: 3, valor_unitario: 100, id_item_catalogo: 1 }];
  const { id } = await comprador('POST', '/compras', { itens, enviar_para_aprovacao: true });
  const mudar = (pedir: typeof comprador, acao: string, corpo: Corpo) => pedir('POST', `/compras/${id}/${acao}`, corpo);
  expect(await mudar(comprador, 'status', { status: 'recebido' })).toMatchObject({ http: 422 });
  expect(await mudar(tecnico, 'aprovar', { fornecedor: 'X' })).toMatchObject({ http: 403 });
  await mudar(comprador, 'aprovar', { fornecedor: 'Solar Sul' });
  for (let vez = 0; vez < 2; vez++) await mudar(comprador, 'status', { status: 'recebido' });
  for (let vez = 0; vez < 2; vez++) await mudar(comprador, 'pagamento', { valor: 300, data: '2030-01-02' });
  expect(servico.armazem.ler(1, 'catalogo', 1)?.estoque_atual).toBe(Number(item?.estoque_atual) + 3);
  expect(todos('lancamentos').filter(({ categoria }) => categoria === 'Compras')).toHaveLength(1);
  expect(servico.armazem.ler(1, 'pedidos_compra', id)).toMatchObject({ status: 'pago', total: 300 });
});

it('what a quote was served from the stock leaves it once, with its order, and is served to nobody else', async () => {
  const pedir = await entrar('helena@demo.com.br');
  const { armazem } = servico;
  armazem.gravar(1, 'catalogo', { id: 900, tipo: 'produto', descricao: 'Câmera', estoque_atual: 13 });
  const os = armazem.gravar(1, 'os', { orcamento_id: 901, status: 'aberta' });
  armazem.gravar(1, 'os_itens', { os_id: os.id, catalogo_id: 900, quantidade: 8 });
  const itens = [{ nome: 'Câmera', quantidade: 8, id_item_catalogo: 900 }];
  const atender = async (id_orcamento: number) => {
    const { id } = await pedir('POST', '/compras', { itens, id_orcamento, enviar_para_aprovacao: true });
    return (await pedir('POST', `/compras/${id}/atender-estoque`, {})).http;
  };
  expect([await atender(901), await atender(902)]).toEqual([200, 422]);
  aposConcluir(armazem, 1, { ...os, status: 'concluida' });
  expect(armazem.ler(1, 'catalogo', 900)?.estoque_atual).toBe(5);
});

it('hands out each receipt number once', async () => {
  const pedir = await entrar('marina@demo.com.br');
  const reservar = (quantidade: number) => pedir('POST', '/recibos/reservar-numeros', { quantidade });
  const [a, b] = [await reservar(100), await reservar(100)];
  expect(a.fim - a.inicio).toBe(99);
  expect(b.inicio).toBe(a.fim + 1);
  const numeros = todos('recibos').map(({ numero }) => numero);
  expect(numeros).not.toContain(`REC-${String(a.inicio).padStart(4, '0')}/${a.ano}`);
  expect(await reservar(-5)).toMatchObject({ http: 422 });
});

it('the company’s own record, images and layouts reach the phones', async () => {
  const pedir = await entrar('marina@demo.com.br');
  const vendedor = await entrar('rafael@demo.com.br');
  const { last_sync } = await pedir('GET', '/sync');
  expect(await vendedor('PUT', '/empresa', { slogan: 'Meu' })).toMatchObject({ http: 403 });
  await pedir('PUT', '/empresa', { slogan: 'Sempre perto' });
  const { logo_url } = await pedir('POST', '/empresa/logo', formulario({ logo: imagem() }));
  await vendedor('PUT', '/empresa/pdf-layout-config', { cor: '#111', orcamento_id: 1, salvar_como_modelo: false });
  const depois = await pedir('GET', `/sync?since=${last_sync}`);
  expect(depois.empresa).toMatchObject({ slogan: 'Sempre perto', logo_url, tipo_pessoa: 'pj', endereco: '' });
  expect(depois.pdf_layout.overrides).toEqual({ 1: { cor: '#111' } });
  expect(await pedir('GET', `/sync?since=${depois.last_sync}`)).not.toHaveProperty('empresa');
});

it('deletes a photo only through its own order', async () => {
  const pedir = await entrar('cicero@demo.com.br');
  const minhas: number[] = (await pedir('GET', '/sync')).os.map(({ id }: Corpo) => id);
  const alheia = todos('os').find(({ id }) => !minhas.includes(id));
  const { id } = servico.armazem.gravar(1, 'os_fotos', { os_id: alheia?.id });
  expect(await pedir('DELETE', `/os/${minhas[0]}/foto/${id}`)).toMatchObject({ http: 404 });
  expect(servico.armazem.ler(1, 'os_fotos', id)).toBeDefined();
});

it('serves an uploaded page where it can reach nothing of the app', async () => {
  const pedir = await entrar('marina@demo.com.br');
  const foto = new File(['<script>alert(1)</script>'], 'foto.html', { type: 'text/html' });
  const { url } = await pedir('POST', '/banco-fotos', formulario({ foto }));
  expect((await fetch(servico.endereco + url)).headers.get('content-security-policy')).toBe('sandbox');
});

it.each([
  ['/compras', 'erro'],
  ['/compras/9999/atender-estoque', 'erro'],
  ['/lancamentos', 'message'],
])('refuses %s with its sentence under `%s` alone', async (caminho, chave) => {
  const pedir = await entrar('marina@demo.com.br');
  expect(Object.keys(await pedir('POST', caminho, {}))).toEqual(['http', 'ok', chave]);
});
