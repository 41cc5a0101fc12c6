import { numeroDefinitivo } from '@/registros/numeros';
import { html, type Parte } from '@/ui/documentos/documento';
import { imagem } from '@/ui/documentos/seguro';
import { juntar, pontuar } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import { type Interruptor, type Layout, ligado } from '../layout/layout';
import type { Template } from '../templates';
import { div, icon, juntos, statusPill, tingido } from './textos';
import type { Cliente, Empresa, Orcamento } from './tipos';

export const PICOTE = html`<div class="ticket-dash"></div>`;

/** What the layout lets a header show of the company; empty for the rest. */
export function dadosDoCabecalho(empresa: Empresa, layout?: Layout) {
  const se = (chave: Interruptor, valor?: string | null) => (ligado(layout, chave) && valor) || '';
  return {
    logo: ligado(layout, 'pdf_show_logo') ? imagem(empresa.logo_url, html`class="logo" alt="Logo"`) : '',
    cnpj: se('pdf_header_mostrar_cnpj', empresa.cnpj),
    email: se('pdf_header_mostrar_email', empresa.email),
    fone: se('pdf_header_mostrar_whatsapp', empresa.telefone),
    endereco: se('pdf_header_mostrar_endereco', empresa.endereco),
    instagram: se('pdf_header_mostrar_instagram', empresa.instagram),
    facebook: se('pdf_header_mostrar_facebook', empresa.facebook),
    youtube: se('pdf_header_mostrar_youtube', empresa.youtube),
  };
}

const apos = (antes: string, valor: string) => valor && antes + valor;
const linhas = (...valores: Parte[]) => juntos(valores.map((valor) => div('fino', valor)));
const comIcone = (nome: Parameters<typeof icon>[0], valor: string) => valor && html`${icon(nome, '#475569')}${valor}`;

export function blockHeader(template: Template, empresa: Empresa, data: string, layout?: Layout, showSlogan = false) {
  const { logo, cnpj, email, fone, endereco, instagram, facebook, youtube } = dadosDoCabecalho(empresa, layout);
  const nome = juntos(div('pdf-empresa', empresa.nome), div('slogan', showSlogan && empresa.slogan));
  const registro = apos('CNPJ: ', cnpj);
  const identidade = (...mais: Parte[]) => div('cresce identidade', nome, linhas(...mais));
  const pilula = div('pilula', data);

  switch (template) {
    case 'compact':
      return juntos(
        div(
          'cabecalho',
          logo,
          nome,
          linhas(apos('CNPJ ', cnpj), comIcone('phone', fone) || comIcone('email', email)),
          div('fino claro', data),
        ),
        PICOTE,
      );
    case 'clean':
      return tingido(
        'cabecalho lado',
        layout,
        '#0f172a',
        logo,
        identidade(juntar([registro, apos('• ', email), apos('• ', fone)], ' '), endereco),
        div('data', data),
      );
    case 'moderno': {
      const contatos = linhas(
        comIcone('email', email),
        comIcone('phone', fone),
        comIcone('instagram', instagram),
        comIcone('facebook', facebook),
      );
      return div('cabecalho lado', logo, identidade(registro, endereco), div('contatos', pilula, contatos));
    }
    case 'catalogo': {
      const contatos = div('contatos', pilula, linhas(apos('E: ', email), apos('T: ', fone), apos('IG: ', instagram)));
      return div('cabecalho lado pdf-cor-bg', logo, identidade(juntar([registro, endereco])), contatos);
    }
    case 'elite':
      return div(
        'cabecalho lado elite-card',
        logo,
        identidade(juntar([registro, apos('T: ', fone), apos('E: ', email)])),
        div('data', div('elite-label', 'Data'), data),
      );
    case 'classic': {
      const contatos = linhas(fone, email, instagram, comIcone('facebook', facebook), comIcone('youtube', youtube));
      const quem = identidade(registro, endereco);
      const coluna = div('contatos', pilula, contatos);
      if (layout?.pdf_logo_posicao === 'center')
        return div(
          'cabecalho lado ao-centro',
          html`<div class="contatos">${contatos}</div>`,
          div('cresce', logo, quem),
          div('contatos', pilula),
        );
      if (layout?.pdf_logo_posicao === 'right') return div('cabecalho lado a-direita', coluna, quem, logo);
      return div('cabecalho lado', logo, quem, coluna);
    }
  }
}

export function blockFaixa(template: Template, orcamento: Orcamento, layout?: Layout) {
  const selo = (sobreFaixa?: boolean) => statusPill(orcamento.status || 'rascunho', sobreFaixa);
  const n = numeroDefinitivo(orcamento.numero);
  const assunto = orcamento.referencia ?? '';
  const padrao = (sobreFaixa: boolean) =>
    juntos(div('numero', juntar(['Orçamento', n], ' '), selo(sobreFaixa)), div('assunto', assunto));

  switch (template) {
    case 'compact':
      return div(
        'faixa',
        div('numero', juntar(['ORÇAMENTO', n], ' Nº ')),
        div('assunto', selo(), apos(' · ', assunto)),
      );
    case 'catalogo':
      return tingido(
        'faixa',
        layout,
        '#f97316',
        div('numero', 'Proposta Comercial'),
        tingido('assunto', layout, '#c2410c', n && html`<b>Nº ${n}</b> `, selo(), apos(' • ', assunto)),
      );
    case 'elite':
      return div('faixa', div('elite-label', 'Proposta Comercial'), padrao(true));
    case 'clean':
      return tingido('faixa', layout, '#eef2f7', padrao(false));
    default:
      return tingido('faixa cheia', layout, template === 'moderno' ? '#0f172a' : '#334155', padrao(true));
  }
}

/** Where the work is done; without such a place, where the client lives. */
function enderecoDoCliente(cliente: Cliente, o: Orcamento) {
  const rua = juntar([o.atend_rua, o.atend_numero && `nº ${o.atend_numero}`], ', ');
  const cidade = juntar([o.atend_bairro, o.atend_cidade], ' / ');
  const [endereco, ...regiao] = (['endereco', 'bairro', 'cidade', 'estado'] as const).map(
    (campo) => o[`cliente_${campo}_snapshot`] || cliente[campo],
  );
  // The quote's own copy names no number. The client's belongs to it only while he lives in that street.
  const casa = endereco === cliente.endereco ? [cliente.numero, cliente.complemento] : [];
  return (
    juntar([o.atend_cep && `CEP: ${o.atend_cep}`, rua, o.atend_complemento, cidade, o.atend_estado], ' • ') ||
    juntar([endereco, ...casa, ...regiao], ', ')
  );
}

export function blockCliente(template: Template, registro: Cliente | null | undefined, o: Orcamento, layout?: Layout) {
  const cliente = registro ?? {};
  const nome = o.cliente_nome_snapshot || cliente.nome || o.cliente_nome || 'Não informado';
  const numero = ligado(layout, 'pdf_mostrar_documento_cliente') && (o.cliente_doc_snapshot || cliente.cpf_cnpj);
  const documento = numero ? `${soDigitos(numero).length > 11 ? 'CNPJ' : 'CPF'}: ${pontuar(numero, 'cpfCnpj')}` : '';
  const email = ligado(layout, 'pdf_mostrar_email_cliente') && (o.cliente_email_snapshot || cliente.email);
  const telefone = pontuar(o.cliente_telefone_snapshot || cliente.celular || cliente.telefone, 'phone');
  const contatos = juntar([telefone, email], ' • ');
  const endereco = ligado(layout, 'pdf_mostrar_endereco_cliente') ? enderecoDoCliente(cliente, o) : '';
  const quem = (rotulo: string, classe = 'rotulo') => juntos(div(classe, rotulo), div('nome', nome));
  const emLinha = (separador: string) => linhas(juntar([documento, contatos], separador), endereco);

  switch (template) {
    case 'compact':
      return juntos(div('cliente', div('', html`Cliente: <b>${nome}</b>`), emLinha(' • ')), PICOTE);
    case 'clean':
      return div('cliente', quem('Cliente'), emLinha(' • '));
    case 'moderno':
      return div('cliente caixa', quem('Cliente'), linhas(documento, contatos, endereco));
    case 'catalogo':
      return tingido(
        'cliente lado',
        layout,
        '#c2410c',
        div('cresce', quem('Cliente'), linhas(documento)),
        div('contatos', div('fino strong', contatos), linhas(endereco)),
      );
    case 'elite':
      return div('cliente elite-card', quem('Contratante', 'elite-label'), emLinha(' · '));
    case 'classic':
      return div(
        'cliente',
        div('', html`<span class="small muted">Cliente:</span> <span class="nome strong">${nome}</span>`),
        ...[documento, contatos, endereco].map((linha) => div('small', linha)),
      );
  }
}
