/** Technical versions: a project's drawing, revision and memorials, frozen as they were issued. */

import { calcularInstalacao } from '@editor/eletrica/calculo';
import { abrirDesenho } from '@editor/modelo/documento';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import type { Desenho } from '@/engenharia/desenho';
import { comNomeDoProjeto } from '@/engenharia/documentos/memorial/comNome';
import { MemorialEletrico } from '@/engenharia/documentos/memorialEletrico';
import { PdfProjeto } from '@/engenharia/documentos/pdfProjeto';
import { blocosPdf } from '@/engenharia/motores/solar/documentos';

const TABELA = 'projeto_versoes';
/**
 * The text goes unescaped into an src attribute, so the whole of it must match; the permitted
 * characters include no quote or angle bracket.
 */
const IMAGEM = /^data:image\/(png|jpeg);base64,[\w+/=]+$/;

type Planta = { nome?: unknown; img?: unknown } | null;
type Emissao = { nome: string; clienteNome: string; situacao: string; plantas: Planta[] };

/** The version's document. The calculation is the service's own; only the plans' pictures come from the phone. */
function emitir(desenho: Desenho, { situacao, plantas, ...cabecalho }: Emissao) {
  const { resultado } = calcularInstalacao(desenho);
  const { protocolo } = desenho;
  const { folha, memorial } = comNomeDoProjeto(resultado, desenho, cabecalho.nome);
  // Checked before any HTML is built, so a drawing with open points stores nothing and the user
  // gets the full list of what is missing.
  const { bloqueios } = MemorialEletrico.prontidaoEmissao(resultado, folha, memorial);
  if (bloqueios.length > 0) throw new ErroDoServico(422, `Falta para emitir: ${bloqueios.join('; ')}.`);
  // The first picture that passes becomes the main one and the others become extra blocks. If the
  // first sent is rejected, the second takes its place; with none left, `img` is undefined.
  const [primeira, ...outras] = plantas.filter((planta) => IMAGEM.test(String(planta?.img)));
  const andares = outras.map((planta) => ({
    titulo: `Planta — ${planta?.nome}`,
    html: `<img class="planta" src="${planta?.img}" alt="">`,
    mm: 150,
  }));
  return PdfProjeto.montarPdfProjetoHtml({
    ...cabecalho,
    img: primeira ? String(primeira.img) : undefined,
    documento: { texto: situacao },
    eletrica: resultado,
    blocosExtras: [...andares, ...blocosPdf(resultado.solar, resultado, folha, protocolo)],
    memoriais: {
      descritivo: MemorialEletrico.descritivoHtml(resultado, folha, memorial),
      calculo: MemorialEletrico.calculoHtml(resultado, folha),
    },
  });
}

export const rotasDeVersoes: Rotas = ({ app, armazem }) => {
  // Newest first, as ids grow with each issue.
  const versoesDe = (empresa: number, projeto: number) =>
    armazem
      .listar(empresa, TABELA)
      .filter(({ projeto_id }) => projeto_id === projeto)
      .sort((a, b) => b.id - a.id);

  app.get('/api/app/projetos/:id/tecnico', (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    // The drawing and the document are taken out, so the list stays small; the document is fetched
    // by the last route.
    return c.json({ ok: true, versoes: versoesDe(conta.empresa, id).map(({ dados, html, ...versao }) => versao) });
  });

  app.post('/api/app/projetos/:id/tecnico/versoes', async (c) => {
    const conta = c.get('conta');
    const { base_revisao, descricao, plantas } = await c.req.json();
    const { id, nome, cliente_nome, dados, revisao } = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    // A strict comparison, so a missing or textual revision is refused too. It ensures that the
    // user issues the same drawing that the service holds.
    if (base_revisao !== revisao)
      throw new ErroDoServico(409, 'O projeto mudou em outro aparelho. Sincronize e confira antes de emitir.');
    // From here to the write there is no await, so another request in this process can't slip in
    // and take the same number.
    const anteriores = versoesDe(conta.empresa, id);
    // Also what a request meets that is sent again after a lost answer.
    const igual = anteriores.find((versao) => versao.revisao === revisao);
    if (igual) throw new ErroDoServico(409, `Este desenho já foi emitido como versão ${igual.numero}.`);
    // Counts within the project: after three issued versions the next is 4. This holds as long as
    // versions are not deleted.
    const numero = anteriores.length + 1;
    // The stored drawing may be JSON text or an object already, and both are accepted. If `emitir`
    // throws, no version is written and the number stays free.
    const html = emitir(abrirDesenho(typeof dados === 'string' ? JSON.parse(dados) : dados).desenho, {
      nome: String(nome),
      clienteNome: String(cliente_nome ?? ''),
      situacao: `Versão técnica ${numero} · revisão ${revisao} · emitida por ${conta.usuario.nome}`,
      plantas: Array.isArray(plantas) ? plantas : [],
    });
    const versao = { projeto_id: id, numero, revisao, descricao: String(descricao ?? ''), autor: conta.usuario.nome };
    // Drawing and finished HTML are stored with the version, so later edits to the project don't
    // reach it.
    armazem.gravar(conta.empresa, TABELA, { ...versao, criado_em: armazem.agora(), dados, html });
    return c.json({ ok: true, numero });
  });

  app.get('/api/app/projetos/:id/tecnico/versoes/:numero/pacote', (c) => {
    const conta = c.get('conta');
    const { id, nome } = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    // The number in the path is text and the stored one is not, hence the conversion; anything
    // that is no number matches nothing and gives the 404.
    const versao = versoesDe(conta.empresa, id).find(({ numero }) => numero === Number(c.req.param('numero')));
    if (!versao) throw new ErroDoServico(404, 'Versão não encontrada.');
    // The name is the project's present one, so after a renaming it can differ from the name
    // inside the document.
    return c.json({ ok: true, html: versao.html, nome: `${nome} v${versao.numero}` });
  });
};
