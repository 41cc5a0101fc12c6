import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Armazem, Registro } from '@service/base/armazem';
import { servirArquivo } from '@service/base/arquivos';
import { resumo as resumir } from '@service/base/contas';
import { enviarEmail } from '@service/base/correio';
import { dia } from '@service/base/dias';
import { ehEncerrado } from '@service/base/estados';
import { conferirCorpos, type Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { avisarProprietario, notificar } from '@service/features/notificacoes/rotas';
import type { Context } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import { html } from 'hono/html';
import { fmt } from '@/ui/textos/formatos';
import { lerApresentacao, rodape } from './apresentacao';
import { aprovarOrcamento, estaAprovado } from './aprovacao';
import { conferirIdentidade, perguntaDeIdentidade } from './identidade';
import { type Aberto, abrirLink, PAGINA_DO_CLIENTE } from './link';
import { type Escolha, formulario, resumo, somas } from './paginas';
import { opcoesDeParcelas } from './parcelas';
import { type Conteudo, lerAjustes, lerConteudo } from './valores';
import { contarAbertura, contarLeitura, descreverAparelho, ipParcial } from './visitas';

// The page on which the client reads a quote, chooses and approves.

const ASSINATURA = /^data:image\/png;base64,[\w+/=]+$/;

const ehPrevia = (c: Context) => c.req.query('preview') === '1';
const ipDe = (c: Context) =>
  ipParcial((c.env as { incoming?: IncomingMessage } | undefined)?.incoming?.socket.remoteAddress);

/** Stands for all that the client is asked to pay: he approves only what he has seen. */
const seloDe = ({ itens, versoes, somar }: Conteudo) =>
  resumir(
    JSON.stringify([
      itens.map(({ id, descricao, quantidade, total, pacote_id }) => [id, descricao, quantidade, total, pacote_id]),
      [undefined, ...versoes].map((versao) => somar(versao?.id).total),
    ]),
  );

function impedimento({ status, validade, total }: Registro) {
  if (ehEncerrado(String(status))) return 'Este orçamento foi encerrado.';
  if (status === 'rascunho' && !Number(total)) return 'Este orçamento ainda não está pronto.';
  const venceu = status === 'expirado' || (validade && String(validade).slice(0, 10) < dia(0));
  return venceu ? 'A validade deste orçamento terminou.' : undefined;
}

function lerEscolha(campos: FormData, { itens, versoes }: Conteudo): Escolha {
  const marcadas = campos.getAll('oferta').map(Number);
  return {
    versao: versoes.find(({ id }) => id === Number(campos.get('versao')))?.id,
    ofertas: itens.filter(({ id, opcional }) => opcional && marcadas.includes(id)).map(({ id }) => id),
    nome: String(campos.get('nome') ?? '')
      .trim()
      .slice(0, 120),
    parcelas: Number(campos.get('parcelas')),
  };
}

const vendedorDe = (orcamento: Registro) => Number(orcamento.usuario_criador_id ?? orcamento._criador);

/** The seller, and the owner too: often it is she who books the work. */
function avisarEmpresa(armazem: Armazem, { empresa, orcamento }: Aberto, tipo: string, titulo: string, corpo: string) {
  const vendedor = vendedorDe(orcamento);
  const aviso = { tipo, titulo, corpo, dados: { orcamento_id: orcamento.id } };
  if (vendedor) notificar(armazem, empresa, vendedor, aviso);
  avisarProprietario(armazem, empresa, vendedor, aviso);
}

function avisarAprovacao(armazem: Armazem, aberto: Aberto, { somar }: Conteudo, escolha: Escolha) {
  const { empresa, orcamento } = aberto;
  const ajustes = lerAjustes(armazem, empresa, orcamento);
  const opcoes = opcoesDeParcelas(ajustes, somar(escolha.versao, escolha.ofertas));
  const cartao = opcoes.find(({ vezes }) => vezes === escolha.parcelas);
  const assunto = 'Orçamento aprovado';
  const texto = `${escolha.nome} aprovou o orçamento ${orcamento.numero}${cartao ? `, no cartão em ${cartao.rotulo}` : ''}.`;
  avisarEmpresa(armazem, aberto, 'orcamento_aprovado', assunto, texto);
  const para = armazem.ler(empresa, 'usuarios', vendedorDe(orcamento))?.email;
  if (ajustes.notif_email_aprovacao && para) enviarEmail(armazem, { para: String(para), assunto, texto });
}

/** Takes the chosen offers into the quote, and gives it with its new sums. One without a price only asks for it. */
function aceitarOfertas(armazem: Armazem, aberto: Aberto, conteudo: Conteudo, { ofertas, nome }: Escolha): Registro {
  const { empresa, orcamento } = aberto;
  const aceitas: number[] = [];
  let mudou = false;
  for (const item of conteudo.itens.filter(({ opcional }) => opcional)) {
    const marcada = ofertas.includes(item.id);
    const aceito = marcada && !item.opcional_sob_consulta;
    if (aceito) aceitas.push(item.id);
    else if (marcada)
      avisarEmpresa(
        armazem,
        aberto,
        'orcamento_oferta',
        'Pedido de preço',
        `${nome} quer o preço de ${item.descricao}.`,
      );
    if (aceito === Boolean(item.aceito)) continue;
    mudou = true;
    armazem.gravar(empresa, 'orcamento_itens', {
      ...item,
      aceito: Number(aceito),
      aceito_em: aceito ? armazem.agora() : null,
    });
  }
  return mudou ? { total_original: orcamento.total, ...orcamento, ...conteudo.somar(undefined, aceitas) } : orcamento;
}

export const rotasDoCliente: Rotas = ({ app, armazem }) => {
  const endereco = `${PAGINA_DO_CLIENTE}/:chave` as const;
  const semLink = (c: Context) =>
    c.html(pagina('Link indisponível', html`<p>Peça um novo link a quem enviou o orçamento.</p>`), 404);

  function mostrar(aberto: Aberto, tentativa?: { escolha: Escolha; queixa: string }) {
    const { orcamento } = aberto;
    const conteudo = lerConteudo(armazem, aberto.empresa, orcamento);
    const apresentacao = lerApresentacao(armazem, aberto.empresa, orcamento);
    const titulo = `Orçamento ${orcamento.numero}`;
    if (estaAprovado(orcamento)) {
      const aprovado = resumo(orcamento, conteudo, apresentacao, conteudo.versao ? [conteudo.versao] : []);
      return pagina(
        titulo,
        html`<p role="status"><b>Orçamento aprovado. Obrigado!</b></p>${aprovado}${rodape(apresentacao, orcamento)}`,
        apresentacao.empresa,
      );
    }
    const motivo = impedimento(orcamento);
    if (motivo)
      return pagina(
        titulo,
        html`<p>${motivo} Fale com ${apresentacao.empresa.nome} para receber um novo.</p>`,
        apresentacao.empresa,
      );
    const ofertas = conteudo.itens.filter(({ aceito }) => aceito).map(({ id }) => id);
    const inicio = { apresentacao, selo: seloDe(conteudo), pergunta: perguntaDeIdentidade(armazem, aberto)?.pergunta };
    const escolha = { versao: conteudo.versao?.id, ofertas, nome: '' };
    return pagina(titulo, formulario(orcamento, conteudo, { ...inicio, escolha, ...tentativa }), apresentacao.empresa);
  }

  conferirCorpos(app, `${PAGINA_DO_CLIENTE}/*`, 1);

  app.get(endereco, (c) => {
    const aberto = abrirLink(armazem, c.req.param('chave'));
    if (!aberto) return semLink(c);
    if (!ehPrevia(c) && !estaAprovado(aberto.orcamento)) {
      const visitante = getCookie(c, 'visitante') ?? randomUUID();
      setCookie(c, 'visitante', visitante, {
        path: PAGINA_DO_CLIENTE,
        httpOnly: true,
        sameSite: 'Lax',
        maxAge: 7_776_000,
      });
      const aparelho = { ...descreverAparelho(c.req.header('user-agent') ?? ''), ip_parcial: ipDe(c) };
      armazem.transacao(() => contarAbertura(armazem, aberto, visitante, aparelho));
    }
    c.header('cache-control', 'no-store');
    return c.html(mostrar(aberto));
  });

  /** Pictures of projects are for the company's own users. This link stands for one of them. */
  app.get(`${endereco}/planta`, (c) => {
    const aberto = abrirLink(armazem, c.req.param('chave'));
    const planta = aberto && lerApresentacao(armazem, aberto.empresa, aberto.orcamento).planta;
    return planta ? servirArquivo(armazem, c, planta) : c.body(null, 404);
  });

  app.post(`${endereco}/leitura`, async (c) => {
    const segundos = Number(await c.req.text());
    const aberto = abrirLink(armazem, c.req.param('chave'));
    if (aberto && !ehPrevia(c))
      armazem.transacao(() => contarLeitura(armazem, aberto, getCookie(c, 'visitante') ?? '', segundos));
    return c.body(null, 204);
  });

  app.post(`${endereco}/somas`, async (c) => {
    const campos = await c.req.formData();
    const aberto = abrirLink(armazem, c.req.param('chave'));
    if (!aberto) return c.body(null, 404);
    const conteudo = lerConteudo(armazem, aberto.empresa, aberto.orcamento);
    return c.html(
      somas(conteudo, lerEscolha(campos, conteudo), lerApresentacao(armazem, aberto.empresa, aberto.orcamento)),
    );
  });

  app.post(endereco, async (c) => {
    const campos = await c.req.formData();
    const aberto = abrirLink(armazem, c.req.param('chave'));
    if (!aberto) return semLink(c);
    const { empresa, orcamento } = aberto;
    if (estaAprovado(orcamento) || impedimento(orcamento)) return c.html(mostrar(aberto));
    const conteudo = lerConteudo(armazem, empresa, orcamento);
    const escolha = lerEscolha(campos, conteudo);
    const assinatura_img = ASSINATURA.exec(String(campos.get('assinatura')))?.[0] ?? null;
    const queixa =
      (ehPrevia(c) && 'Esta é uma pré-visualização: só o cliente aprova por aqui.') ||
      (campos.get('selo') !== seloDe(conteudo) &&
        'O orçamento acabou de ser alterado. Confira de novo antes de aprovar.') ||
      (conteudo.versoes.length > 0 && !escolha.versao && 'Escolha uma versão.') ||
      (!escolha.nome && 'Informe o seu nome.') ||
      conferirIdentidade(armazem, aberto, campos.get('identidade')) ||
      (lerAjustes(armazem, empresa, orcamento).assinatura_digital &&
        !assinatura_img &&
        'Assine no quadro para aprovar.');
    if (queixa) return c.html(mostrar(aberto, { escolha, queixa }), 422);

    armazem.transacao(() => {
      const aprovacao = { nome_completo: escolha.nome, assinatura_img, data: fmt.date(dia(0)), ip: ipDe(c) };
      const comOfertas = aceitarOfertas(armazem, aberto, conteudo, escolha);
      aprovarOrcamento(armazem, empresa, comOfertas, escolha.versao ?? null, aprovacao);
      avisarAprovacao(armazem, aberto, conteudo, escolha);
    });
    return c.redirect(c.req.path, 303);
  });
};
