import { abrirProjeto } from '@/features/projetos/anfitriao/abertura';
import { comecarEdicao } from '@/features/projetos/anfitriao/edicao';
import { gerarOrcamento } from '@/features/projetos/anfitriao/orcamento';
import { buscarProjeto, criarProjeto, excluirProjeto } from '@/features/projetos/projetos';
import { type Cena, escolher } from './cena';

/** What people wrote on a stored drawing. */
const textosDoDesenho = (dados: unknown): string[] => JSON.parse(String(dados ?? '{}')).textos ?? [];

export const projetos = {
  async novoProjeto(c: Cena) {
    const cliente = c.b % 2 ? await escolher(c, 'clientes') : undefined;
    await criarProjeto(c.bd, 'Planta', cliente ? { id: cliente.id, nome: String(cliente.nome) } : null);
  },
  async desenhar(c: Cena) {
    const linha = await escolher(c, 'projetos_2d');
    const aberto = linha && (await abrirProjeto(c.bd, linha.id));
    if (typeof aberto !== 'object') return;
    const item = await escolher(c, 'catalogo');
    await comecarEdicao(c.bd, aberto).salvar({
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
    c.esquecer(...textosDoDesenho(linha.dados));
    await excluirProjeto(c.bd, linha.id);
  },
};
