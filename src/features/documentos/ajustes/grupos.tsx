import type { ReactNode } from 'react';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { soDigitos } from '@/ui/textos/mascaras';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import type { Documento } from '../documento';
import {
  Amostras,
  CORES_DE_MARCA,
  ControlesDoRodape,
  DICA_DO_RODAPE,
  type Edicao,
  Interruptores,
  opcoes,
} from '../layout/controles';
import { type ChaveDeTipo, oculto, PDF_LAYOUT_DEFAULT } from '../layout/layout';
import { semDadoParaConferir, semTaxasParaSimular } from '../orcamento/avisos';
import type { ConfigDoOrcamento, InterruptorDoOrcamento } from './config';

/** What the rows read and change: the layout, its blocks, and the quote's own settings. */
export type Ajustes = Edicao & {
  documento: Documento;
  alternarBloco: (bloco: string) => void;
  salvarConfig: (mudanca: Partial<ConfigDoOrcamento>) => void;
};
type Linhas = (ajustes: Ajustes) => ReactNode;
export type Grupo = {
  icone: NomeIcone;
  titulo: string;
  descricao: string;
  tituloAberto?: string;
  secoes?: Record<string, Linhas>;
  linhas?: Linhas;
};

const CORES_DE_DESTAQUE = [
  '#00B7C2',
  '#3b82f6',
  '#10b981',
  '#f97316',
  '#ef4444',
  '#8b5cf6',
  '#f59e0b',
  '#0b6b7a',
  '#1e293b',
];
const FONTES = opcoes({ sans: 'Roboto', modern: 'Montserrat', elegant: 'Playfair', serif: 'Lora', mono: 'Courier' });

const doLayout = (a: Ajustes, linhas: Parameters<typeof Interruptores>[0]['linhas']) => (
  <Interruptores layout={a.layout} mudar={a.mudar} linhas={linhas} />
);

const doBloco = (a: Ajustes, bloco: string, titulo: string, dica: string) => (
  <LinhaDeInterruptor
    titulo={titulo}
    dica={dica}
    valor={!oculto(a.layout, bloco)}
    aoMudar={() => a.alternarBloco(bloco)}
  />
);

const doOrcamento = (a: Ajustes, chave: InterruptorDoOrcamento, titulo: string, dica: string) => (
  <LinhaDeInterruptor
    titulo={titulo}
    dica={dica}
    valor={Boolean(a.documento.config[chave])}
    aoMudar={(valor) => a.salvarConfig({ [chave]: valor })}
  />
);

const nomeEDica = (titulo: string, dica: string) => (
  <>
    <Texto peso="semibold">{titulo}</Texto>
    <Texto tipo="legenda">{dica}</Texto>
  </>
);

type Tamanho = { chave: ChaveDeTipo<number>; titulo: string; dica: string; minimo: number; maximo: number };

function tamanho(a: Ajustes, { chave, titulo, dica, minimo, maximo }: Tamanho) {
  const atual = Number(a.layout[chave] ?? PDF_LAYOUT_DEFAULT[chave]);
  const somar = (passo: number) => a.mudar({ [chave]: Math.min(maximo, Math.max(minimo, atual + passo)) });
  return (
    <Linha>
      <Coluna flex gap={0}>
        {nomeEDica(titulo, dica)}
      </Coluna>
      <BotaoDeIcone icone="minus" rotulo={`Diminuir: ${titulo}`} onPress={() => somar(-1)} />
      <Texto peso="bold" anuncia>
        {atual}
      </Texto>
      <BotaoDeIcone icone="plus" rotulo={`Aumentar: ${titulo}`} onPress={() => somar(1)} />
    </Linha>
  );
}

const fonte = (a: Ajustes, chave: `pdf_font_family_${'titulo' | 'corpo'}`, rotulo: string, dica: string) => (
  <GrupoDeChips rotulo={rotulo} dica={dica}>
    {FONTES.map(({ key, label }) => (
      <Chip
        key={key}
        label={label}
        selected={key === (a.layout[chave] ?? 'sans')}
        onPress={() => a.mudar({ [chave]: key })}
      />
    ))}
  </GrupoDeChips>
);

function detalhesNoLink({ documento: { config }, salvarConfig }: Ajustes) {
  const [materiais, servicos] = [config.online_detalhes_produtos, config.online_detalhes_servicos].map(
    (ligado) => config.online_ver_detalhes && ligado,
  );
  const setDetalhesModo = (modo: string) =>
    salvarConfig({
      online_ver_detalhes: modo !== 'nenhum',
      online_detalhes_produtos: modo === 'ambos' || modo === 'mat',
      online_detalhes_servicos: modo === 'ambos' || modo === 'serv',
    });
  return (
    <Coluna gap="xs">
      {nomeEDica('Botão "Ver detalhes" no link', 'Onde o cliente pode abrir a ficha do item')}
      <Segmentos
        opcoes={opcoes({ ambos: 'Ambos', mat: 'Materiais', serv: 'Serviços', nenhum: 'Nenhum' })}
        valor={materiais ? (servicos ? 'ambos' : 'mat') : servicos ? 'serv' : 'nenhum'}
        aoMudar={setDetalhesModo}
      />
    </Coluna>
  );
}

function camposDoBanner({ layout, mudar }: Ajustes) {
  const texto = (chave: `banner_${'titulo' | 'subtitulo' | 'certificacoes' | 'imagem_url'}`, label: string) => (
    <Input
      label={label}
      value={layout[chave] ?? ''}
      autoCapitalize={chave === 'banner_imagem_url' ? 'none' : 'sentences'}
      onChangeText={(valor) => mudar({ [chave]: valor || null })}
    />
  );
  const numero = (chave: `banner_${'anos' | 'servicos'}`, label: string) => (
    <Input
      label={label}
      helper="Vazio não aparece no link"
      dica="—"
      keyboardType="number-pad"
      value={String(layout[chave] ?? '')}
      onChangeText={(valor) => mudar({ [chave]: Number(soDigitos(valor)) || null })}
    />
  );
  return (
    <>
      <Segmentos
        rotulo="Formato"
        opcoes={opcoes({ faixa: 'Credibilidade', imagem: 'Imagem' })}
        valor={layout.banner_modo ?? ''}
        aoMudar={(banner_modo) => mudar({ banner_modo })}
      />
      {layout.banner_modo === 'faixa' ? (
        <>
          {texto('banner_titulo', 'Título')}
          {texto('banner_subtitulo', 'Subtítulo')}
          {texto('banner_certificacoes', 'Certificações')}
          {numero('banner_anos', 'Anos de mercado')}
          {numero('banner_servicos', 'Serviços realizados')}
        </>
      ) : (
        <>
          <Texto tipo="legenda">Largura recomendada 1200px. Substitui a faixa por completo.</Texto>
          {texto('banner_imagem_url', 'Endereço da imagem')}
        </>
      )}
    </>
  );
}

const aparencia: Grupo = {
  icone: 'palette-outline',
  titulo: 'Aparência',
  descricao: 'Logo, tipografia e cores',
  secoes: {
    'Cabeçalho e logo': (a) => (
      <>
        {doLayout(a, { pdf_show_logo: ['Mostrar logo', 'Exibe a logo da empresa'] })}
        {doOrcamento(a, 'usar_slogan_empresa', 'Slogan no cabeçalho', 'Vale para o PDF e para o orçamento online')}
        <Segmentos
          rotulo="Posição do logo"
          opcoes={opcoes({ left: 'Esq', center: '▪ Centro', right: 'Dir ▶' })}
          valor={a.layout.pdf_logo_posicao ?? 'left'}
          aoMudar={(pdf_logo_posicao) => a.mudar({ pdf_logo_posicao })}
        />
        {doLayout(a, {
          pdf_header_mostrar_cnpj: ['CNPJ no cabeçalho', 'Exibe o CNPJ no topo'],
          pdf_header_mostrar_endereco: ['Endereço no cabeçalho', 'Exibe o endereço'],
          pdf_header_mostrar_whatsapp: ['WhatsApp no cabeçalho', 'Exibe o número'],
          pdf_header_mostrar_email: ['E-mail no cabeçalho', 'Exibe o e-mail'],
          pdf_header_mostrar_instagram: ['Instagram', 'Exibe o @'],
          pdf_header_mostrar_facebook: ['Facebook', 'Exibe o Facebook'],
          pdf_header_mostrar_youtube: ['YouTube', 'Exibe o canal'],
        })}
      </>
    ),
    Tipografia: (a) => (
      <>
        {tamanho(a, {
          chave: 'pdf_font_size_empresa',
          titulo: 'Nome da empresa',
          dica: 'Tamanho no cabeçalho',
          minimo: 10,
          maximo: 32,
        })}
        {tamanho(a, {
          chave: 'pdf_font_size_titulo',
          titulo: 'Títulos de seção',
          dica: 'Serviços, Materiais…',
          minimo: 8,
          maximo: 22,
        })}
        {tamanho(a, {
          chave: 'pdf_font_size_item',
          titulo: 'Texto dos itens',
          dica: 'Linhas da tabela',
          minimo: 7,
          maximo: 18,
        })}
        {tamanho(a, {
          chave: 'pdf_font_size_preco',
          titulo: 'Preços e totais',
          dica: 'Valores e subtotais',
          minimo: 7,
          maximo: 18,
        })}
        {fonte(a, 'pdf_font_family_titulo', 'Fonte dos títulos', 'Nome empresa, seções, cabeçalhos')}
        {fonte(a, 'pdf_font_family_corpo', 'Fonte dos textos', 'Itens, descrições, rodapé')}
      </>
    ),
    'Cor de marca': (a) => (
      <Amostras
        rotulo="Cor de marca"
        cores={CORES_DE_MARCA}
        valor={a.layout.cor_primaria}
        aoMudar={(cor_primaria) => a.mudar({ cor_primaria })}
      />
    ),
    'Cor de destaque': (a) => (
      <Amostras
        rotulo="Cor de destaque"
        cores={CORES_DE_DESTAQUE}
        valor={a.layout.pdf_cor_destaque}
        aoMudar={(pdf_cor_destaque) => a.mudar({ pdf_cor_destaque })}
      />
    ),
  },
};

const conteudo: Grupo = {
  icone: 'clipboard-text-outline',
  titulo: 'Conteúdo',
  descricao: 'Cliente, serviços e materiais',
  secoes: {
    'Dados do cliente': (a) => (
      <>
        {doLayout(a, { pdf_mostrar_documento_cliente: ['Doc. do cliente', 'Exibe CPF/CNPJ'] })}
        {doBloco(a, 'cliente', 'Mostrar o bloco', 'Desligado, esconde a seção inteira do cliente')}
        {doLayout(a, {
          pdf_mostrar_endereco_cliente: ['Endereço do cliente', 'Exibe o endereço'],
          pdf_mostrar_email_cliente: ['E-mail do cliente', 'Exibe o e-mail'],
        })}
      </>
    ),
    'Tabela de itens': (a) =>
      doLayout(a, {
        pdf_mostrar_numero_item: ['Número do item (#)', 'Coluna de numeração — só no PDF'],
        pdf_mostrar_preco_unitario: ['Composição do preço', 'Linha "2 un × R$ 100,00" abaixo do nome'],
        pdf_show_internal_notes: ['Notas internas', 'Inclui anotações internas'],
      }),
    Serviços: (a) =>
      doLayout(a, {
        pdf_servico_mostrar_preco: ['Preço por serviço', 'Valor de cada serviço na lista'],
        pdf_servico_mostrar_subtotal: ['Subtotal de serviços', 'Soma dos serviços ao fim da seção'],
        pdf_servico_mostrar_detalhes: ['Detalhes do serviço', 'Exibe observações e duração'],
      }),
    Materiais: (a) =>
      doLayout(a, {
        pdf_produto_mostrar_lista: ['Lista de materiais', 'Exibe a seção de materiais'],
        pdf_produto_mostrar_preco: ['Preço por material', 'Valor de cada material na lista'],
        pdf_produto_mostrar_subtotal: ['Subtotal de materiais', 'Soma dos materiais ao fim da seção'],
        pdf_produto_mostrar_detalhes: ['Detalhes do material', 'Exibe observações dos itens'],
      }),
    'Dados de pagamento / PIX': (a) => (
      <>
        {doLayout(a, {
          pdf_show_dados_pagamento: ['Dados bancários', 'Banco, agência, conta e chave PIX'],
          pdf_show_qrcode_pix: ['Pagamento por PIX', 'QR Code e botão de copia e cola'],
        })}
        {!a.documento.conta?.chave_pix && (
          <Aviso texto="Nenhuma conta bancária selecionada neste orçamento. Vá em Editar orçamento → Condições comerciais → Conta." />
        )}
      </>
    ),
  },
};

const secoes: Grupo = {
  icone: 'file-document-outline',
  titulo: 'Seções do PDF',
  descricao: 'Mostrar ou ocultar blocos',
  secoes: {
    'Seções do PDF': (a) => (
      <>
        {doBloco(a, 'faixa_orcamento', 'Faixa do orçamento', 'Número e data do orçamento')}
        {doBloco(a, 'condicoes_garantia', 'Condições e garantia', 'Pagamento, prazo e garantia')}
        {doBloco(a, 'anotacoes', 'Anotações', 'Observações e notas do orçamento')}
        {doBloco(a, 'actions', 'Convite ao link', 'Parágrafo com o endereço da versão online')}
        {doBloco(a, 'clausulas', 'Cláusulas contratuais', 'Bloco de cláusulas acima da assinatura')}
        {doLayout(a, {
          pdf_modo_formal: [
            'PDF formal (documento)',
            'Esconde botões e projeto, e encaminha o cliente ao link por QR Code',
          ],
        })}
      </>
    ),
  },
};

const rodape: Grupo = {
  icone: 'pin-outline',
  titulo: 'Rodapé',
  descricao: 'Dados da empresa e numeração de página',
  tituloAberto: 'Rodapé e assinatura',
  linhas: (a) => (
    <>
      {doBloco(a, 'footer_assinatura', 'Bloco de assinatura', 'Linhas de assinatura ao fim do PDF')}
      {doOrcamento(
        a,
        'usar_assinatura_vendedor',
        'Assinatura do vendedor',
        'Usa a imagem cadastrada em Dados da empresa',
      )}
      <Coluna gap={0}>{nomeEDica('Modo do rodapé', DICA_DO_RODAPE)}</Coluna>
      <ControlesDoRodape layout={a.layout} mudar={a.mudar} />
      <Texto tipo="legenda">
        A numeração de página ("Página X de Y") aparece em todas as páginas, independente do modo escolhido acima — é
        usada pra contagem de folhas do documento.
      </Texto>
    </>
  ),
};

const compartilhamento: Grupo = {
  icone: 'link-variant',
  titulo: 'Compartilhamento',
  descricao: 'Aprovação online e página pública',
  secoes: {
    'Aprovação online': (a) => (
      <>
        {doOrcamento(a, 'aprovacao_online', 'Aprovação online', 'Cliente aprova pelo link público')}
        {Boolean(a.documento.config.verificacao_identidade) && semDadoParaConferir(a.documento) && (
          <Aviso
            tom="aviso"
            titulo="Sem dado para conferir"
            texto="Este cliente não tem CPF/CNPJ nem telefone no cadastro, então a pergunta não aparece e o cliente aprova direto. Preencha um dos dois em Clientes para a conferência valer."
          />
        )}
        {Boolean(a.documento.config.simulador_parcelamento) && semTaxasParaSimular(a.documento) && (
          <Aviso
            tom="aviso"
            titulo="Sem taxas para simular"
            texto="O link vai mostrar só as condições de pagamento de sempre. Cadastre suas taxas em Taxas de cartão e salve o orçamento uma vez — as taxas ficam congeladas nele, para um reajuste não mudar orçamento já enviado."
          />
        )}
        {detalhesNoLink(a)}
        {doOrcamento(a, 'assinatura_digital', 'Exigir assinatura no link', 'Cliente precisa assinar para aprovar')}
        {doOrcamento(a, 'notif_email_aprovacao', 'Notificação por e-mail', 'Avisar quando aprovado')}
        {doOrcamento(a, 'gerar_pedido_auto', 'Gerar OS ao aprovar', 'Criar OS automaticamente')}
        {doOrcamento(
          a,
          'verificacao_identidade',
          'Confirmar identidade',
          'Pede final do telefone ou início do CPF antes de aprovar',
        )}
        {doOrcamento(
          a,
          'simulador_parcelamento',
          'Simulador de parcelamento',
          'Cliente escolhe em quantas vezes pagar, com suas taxas de cartão',
        )}
      </>
    ),
    'Página pública': (a) => (
      <>
        {doOrcamento(a, 'link_pdf_download', 'Download do PDF', 'Permitir baixar o PDF pelo link')}
        {doOrcamento(a, 'link_whatsapp', 'Botão "Falar no WhatsApp"', 'Chamada no fim da página pública')}
      </>
    ),
    'Banner de apresentação': (a) => (
      <>
        <LinhaDeInterruptor
          titulo="Exibir banner"
          dica="Aparece depois dos itens, antes de aprovar"
          valor={Boolean(a.layout.banner_ativo)}
          aoMudar={(banner_ativo) => a.mudar({ banner_ativo })}
        />
        {a.layout.banner_ativo ? camposDoBanner(a) : null}
      </>
    ),
  },
};

export const GRUPOS = [aparencia, conteudo, secoes, rodape, compartilhamento];
