import { ActivityIndicator, StyleSheet } from 'react-native';
import { alertar } from '@/platform/alertas';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useTom } from '@/ui/tema/cores';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { TEMPLATES_DOCUMENTO } from '../templates';
import {
  Amostras,
  CampoHex,
  CORES_DE_MARCA,
  ControlesDoRodape,
  DICA_DO_RODAPE,
  type Edicao,
  Interruptores,
  opcoes,
} from './controles';
import { oculto, ordemDosBlocos } from './layout';
import { salvarTemplatePadrao } from './loja';
import { usePdfLayoutConfig } from './usePdfLayoutConfig';

const BLOCOS: Record<string, readonly [string, NomeIcone] | undefined> = {
  header: ['Cabeçalho da empresa', 'domain'],
  faixa_orcamento: ['Faixa do orçamento', 'bookmark-outline'],
  cliente: ['Bloco do cliente', 'account-outline'],
  condicoes_garantia: ['Condições e garantia', 'clipboard-text-outline'],
  servicos: ['Tabela de serviços', 'wrench-outline'],
  materiais: ['Tabela de materiais', 'package-variant-closed'],
  totais: ['Totais e resumo', 'cash'],
  anotacoes: ['Anotações internas', 'note-edit-outline'],
  actions: ['Ações (aprovação/WhatsApp)', 'link-variant'],
  footer_assinatura: ['Rodapé e assinatura', 'draw-pen'],
};

const SEM_BASE = 'Este aparelho ainda não recebeu o layout da empresa. Conecte-se uma vez e abra esta tela de novo.';
const RESULTADOS = {
  enviado: ['Configurações salvas!', 'O layout do PDF foi atualizado.'],
  na_fila: [
    'Salvo neste aparelho',
    'Sem conexão agora. O layout já vale para os PDFs gerados aqui e será enviado ao servidor assim que houver internet.',
  ],
  sem_base: ['Nada foi salvo', SEM_BASE],
} as const;

export function PDFLayoutScreen() {
  const { config: layout, loading, saving, update, toggleBlock, save } = usePdfLayoutConfig();
  const edicao: Edicao = { layout, mudar: (mudanca) => update(mudanca) || alertar(...RESULTADOS.sem_base) };
  const { mudar } = edicao;
  const salvar = useAcao(async () => {
    const [titulo, texto] = RESULTADOS[await save()];
    alertar(titulo, texto);
  });
  const tornarPadrao = useAcao(
    async () => {
      await salvarTemplatePadrao(layout.template);
      alertar('Padrão salvo!', `O template "${layout.template}" será usado em novos orçamentos.`);
    },
    { titulo: 'Erro', mensagem: 'Não foi possível salvar. Verifique a conexão.' },
  );
  const pintar = (cor_primaria: string | null) => mudar({ cor_primaria });

  return (
    <Tela
      titulo="Layout PDF"
      subtitulo="Configurações globais dos documentos"
      menu
      acoes={saving && <ActivityIndicator color={palette.brand} />}
      rodape={!loading && <Button title="Salvar configurações" size="lg" loading={saving} onPress={salvar.executar} />}
    >
      {loading ? (
        <Loading fullscreen />
      ) : (
        <Pagina>
          <Cartao titulo="Template padrão">
            <Texto tipo="legenda">
              Define o visual padrão para novos orçamentos. Pode ser alterado por orçamento individualmente.
            </Texto>
            <Linha quebra role="radiogroup" style={estilos.grade}>
              {TEMPLATES_DOCUMENTO.map((template) => (
                <CartaoDoTemplate key={template.key} template={template} {...edicao} />
              ))}
            </Linha>
            <Button
              title="Salvar template selecionado como padrão para novos orçamentos"
              variant="ghost"
              size="sm"
              style={estilos.tracejado}
              loading={tornarPadrao.ocupada}
              onPress={tornarPadrao.executar}
            />
          </Cartao>
          <Cartao titulo="Cor de marca no PDF">
            <Texto tipo="legenda">Aplica sua cor nas faixas do orçamento e nos cabeçalhos das tabelas.</Texto>
            <Amostras
              rotulo="Cor de marca"
              cores={[...CORES_DE_MARCA, '#d97706']}
              valor={layout.cor_primaria}
              aoMudar={pintar}
            />
            <CampoHex rotulo="Cor de marca" cor={layout.cor_primaria} aoMudar={pintar} />
          </Cartao>
          <Cartao titulo="Logo no cabeçalho">
            <Interruptores
              {...edicao}
              linhas={{
                pdf_show_logo: [
                  'Mostrar logo da empresa',
                  'Exibe a logo no topo do PDF. Desative para um visual apenas textual.',
                ],
              }}
            />
            <Segmentos
              opcoes={opcoes({ left: 'Esquerda', center: '▪ Centro', right: 'Direita' })}
              valor={layout.pdf_logo_posicao ?? ''}
              aoMudar={(pdf_logo_posicao) => mudar({ pdf_logo_posicao })}
            />
          </Cartao>
          <Cartao titulo="Rodapé">
            <Texto tipo="legenda">{DICA_DO_RODAPE}.</Texto>
            <ControlesDoRodape {...edicao} />
            <Texto tipo="legenda">
              A numeração de página ("Página X de Y") aparece sempre, independente do modo escolhido acima.
            </Texto>
          </Cartao>
          <Cartao titulo="Informações do cabeçalho">
            <Interruptores
              {...edicao}
              linhas={{
                pdf_header_mostrar_cnpj: ['CNPJ da empresa', 'Exibe o CNPJ no topo do PDF.'],
                pdf_header_mostrar_endereco: ['Endereço', 'Exibe o endereço no cabeçalho.'],
                pdf_header_mostrar_whatsapp: ['WhatsApp', 'Exibe o número de WhatsApp.'],
                pdf_header_mostrar_email: ['E-mail', 'Exibe o e-mail no cabeçalho.'],
                pdf_header_mostrar_instagram: ['Instagram', 'Exibe o @ do Instagram.'],
                pdf_header_mostrar_facebook: ['Facebook', 'Exibe o Facebook.'],
                pdf_header_mostrar_youtube: ['YouTube', 'Exibe o canal YouTube.'],
              }}
            />
          </Cartao>
          <Cartao titulo="Dados do cliente no PDF">
            <Interruptores
              {...edicao}
              linhas={{
                pdf_mostrar_documento_cliente: ['CPF / CNPJ do cliente', 'Exibe o documento no bloco do cliente.'],
                pdf_mostrar_endereco_cliente: ['Endereço do cliente', 'Exibe o endereço no bloco do cliente.'],
                pdf_mostrar_assinatura: [
                  'Assinatura no rodapé',
                  'Exibe nome e cargo configurados em Dados da Empresa.',
                ],
                pdf_show_internal_notes: [
                  'Anotações internas no PDF',
                  'Exibe as anotações internas (visíveis apenas para sua equipe) nos PDFs gerados.',
                ],
              }}
            />
          </Cartao>
          <Cartao titulo="Tabela de itens">
            <Interruptores
              {...edicao}
              linhas={{
                pdf_mostrar_numero_item: [
                  'Mostrar número do item (#)',
                  'Exibe a coluna de numeração (#) nas tabelas de serviços e materiais.',
                ],
                pdf_mostrar_preco_unitario: [
                  'Mostrar preço unitário',
                  'Exibe a coluna de preço unitário. Desative para mostrar apenas o total por item.',
                ],
              }}
            />
          </Cartao>
          <Blocos {...edicao} alternar={toggleBlock} />
        </Pagina>
      )}
    </Tela>
  );
}

function CartaoDoTemplate({ template, layout, mudar }: Edicao & { template: (typeof TEMPLATES_DOCUMENTO)[number] }) {
  const { key, nome, descricao, icone } = template;
  const tema = useTheme();
  const tom = useTom(key === 'classic' || key === 'elite' ? palette.neutral900 : template.cor);
  const atual = layout.template === key;
  const cor = atual ? tom.texto : 'texto';
  return (
    <Toque
      role="radio"
      aria-checked={atual}
      onPress={() => mudar({ template: key })}
      style={[
        estilos.template,
        atual ? { borderColor: tom.texto, backgroundColor: tom.fundo } : { borderColor: tema.border },
      ]}
    >
      <Linha entre>
        <Ico name={icone} size={22} color={cor} />
        {atual && <Ico name="check-circle" size={18} color={cor} />}
      </Linha>
      <Texto peso="bold" cor={cor}>
        {nome}
      </Texto>
      <Texto tipo="legenda" tamanho="xs" linhas={2}>
        {descricao}
      </Texto>
    </Toque>
  );
}

function Blocos({ layout, mudar, alternar }: Edicao & { alternar: (bloco: string) => void }) {
  return (
    <Cartao titulo="Blocos do PDF">
      <Texto tipo="legenda">Controla quais seções aparecem nos PDFs gerados.</Texto>
      {ordemDosBlocos(layout.order).map((bloco) => {
        const [nome, icone] = BLOCOS[bloco] ?? [];
        if (!icone) return null;
        const [escondido, acao] = oculto(layout, bloco) ? [true, 'Mostrar'] : [false, 'Ocultar'];
        return (
          <Linha key={bloco}>
            <Ico name={icone} size={20} color={escondido ? 'apagado' : 'secundario'} />
            <Linha flex quebra gap="xs">
              <Texto cor={escondido ? 'apagado' : 'texto'}>{nome}</Texto>
              <Badge size="sm" label={escondido ? 'OCULTO' : 'VISÍVEL'} tom={escondido ? 'aviso' : 'sucesso'} />
            </Linha>
            <Link texto={acao} rotulo={`${acao}: ${nome}`} onPress={() => alternar(bloco)} />
          </Linha>
        );
      })}
      <Linha quebra>
        <Button
          title="Mostrar tudo"
          variant="secondary"
          size="sm"
          onPress={() => mudar({ hidden: [], pdf_mostrar_assinatura: true })}
        />
        <Button
          title="Ocultar ações e notas"
          variant="secondary"
          size="sm"
          onPress={() => mudar({ hidden: [...new Set([...(layout.hidden ?? []), 'anotacoes', 'actions'])] })}
        />
      </Linha>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  grade: { alignItems: 'stretch' },
  template: {
    flexBasis: '40%',
    flexGrow: 1,
    gap: spacing.xs,
    padding: spacing.md,
    borderRadius: radius.md,
    borderWidth: 1.5,
  },
  tracejado: { borderWidth: 1, borderStyle: 'dashed', borderColor: palette.brand },
});
