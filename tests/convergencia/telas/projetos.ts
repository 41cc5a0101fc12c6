import { abrirProjeto } from '@/features/projetos/anfitriao/abertura';
import { salvarPadraoMaterial } from '@/features/projetos/anfitriao/catalogo';
import { comecarEdicao } from '@/features/projetos/anfitriao/edicao';
import { abrirFicha, salvarFicha } from '@/features/projetos/anfitriao/fichas';
import { gerarOrcamento } from '@/features/projetos/anfitriao/orcamento';
import { buscarProjeto, criarProjeto, excluirProjeto } from '@/features/projetos/projetos';
import { type Cena, escolher, fotografar, umDe } from './cena';

/** What people wrote on a stored drawing. */
const textosDoDesenho = (dados: unknown): string[] => JSON.parse(String(dados ?? '{}')).textos ?? [];

export const projetos = {
  async novoProjeto(c: Cena) {
    const cliente = c.b % 2 ? await escolher(c, 'clientes') : undefined;
    await criarProjeto(c.bd, c.digitar(), cliente ? { id: cliente.id, nome: String(cliente.nome) } : null);
  },
  async desenhar(c: Cena) {
    const linha = await escolher(c, 'projetos_2d');
    const aberto = linha && (await abrirProjeto(c.bd, linha.id));
    if (typeof aberto !== 'object') return;
    const item = await escolher(c, 'catalogo');
    const edicao = comecarEdicao(c.bd, aberto);
    await c.demorar();
    await edicao.salvar({
      ...aberto.desenho,
      textos: [...textosDoDesenho(aberto.texto), c.digitar()],
      equipamentos: [{ id_item_local: item?.id }],
    });
  },
  async orcarProjeto(c: Cena) {
    const projeto = await buscarProjeto(c.bd, (await escolher(c, 'projetos_2d'))?.id ?? 0);
    if (projeto) await gerarOrcamento(c.bd, projeto, 1, [{ nome: c.digitar(), qtd: 2, un: 'm' }]);
  },
  async excluirProjeto(c: Cena) {
    const linha = await escolher(c, 'projetos_2d');
    if (!linha) return;
    c.esquecer(linha.nome, ...textosDoDesenho(linha.dados));
    await excluirProjeto(c.bd, linha.id);
  },
  /** The check knows a photo by its equipment. */
  async fotografarEquipamento(c: Cena) {
    const projeto = await escolher(c, 'projetos_2d');
    if (projeto) await c.app.addFoto(c.bd, projeto.id, c.anexar(projeto.nome), 'antes', await fotografar(c));
  },
  async preencherFicha(c: Cena) {
    const projeto = await escolher(c, 'projetos_2d');
    if (!projeto) return;
    const uid = `e${c.b % 2}`;
    const aberta = await abrirFicha(c.bd, projeto.id, uid);
    if (aberta.semCliente) return;
    await c.demorar();
    const antes = aberta.ficha ?? umDe(aberta.disponiveis, c.b);
    c.esquecer(antes?.modelo);
    const modelo = c.anexar(projeto.nome);
    if (!(await salvarFicha(c.bd, projeto.id, uid, { ...antes, modelo }, aberta)).ok) c.esquecer(modelo);
  },
  async escolherProdutoPadrao(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (item) await salvarPadraoMaterial(c.bd, { chave: `cabo${c.b % 2}`, catalogoIdLocal: item.id });
  },
};
