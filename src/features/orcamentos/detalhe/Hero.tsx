import { PixelRatio, StyleSheet, View } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { ehAprovado } from '@/registros/status/orcamentos';
import { useAbrir } from '@/ui/navegacao/abrir';
import { comOpacidade, tomDe } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { linkTelefone } from '@/ui/textos/links';
import { iniciais } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { Andamento } from './Andamento';
import { COR_DO_WHATSAPP, HERO } from './cores';
import type { DetalheOrcamento, Vista } from './detalhe';
import { statusCfg } from './detalhe';
import type { Acoes } from './useAcoes';
import { VisitasDoLink } from './VisitasDoLink';

type Props = { detalhe: DetalheOrcamento; vista: Vista; versao: string | null | undefined; acoes: Acoes };

/** For whom, how much, and what comes next. */
export function Hero({ detalhe, vista, versao, acoes }: Props) {
  const abrir = useAbrir();
  const { orcamento, projeto } = detalhe;
  const aprovado = ehAprovado(orcamento.status);
  const desconto = vista.desconto > 0 && `${fmt.brl(vista.desconto)} de desconto`;
  return (
    <View style={estilos.cartao}>
      <View style={{ height: 4, backgroundColor: statusCfg(orcamento.status).cor }} />
      <Coluna gap="lg" style={estilos.conteudo}>
        {orcamento.link_gerado_em && !aprovado ? (
          <VisitasDoLink orcamento={orcamento} visitas={detalhe.visitas} />
        ) : null}
        <Cliente detalhe={detalhe} aoConversar={acoes.enviarWhatsApp} />
        <Coluna gap={2}>
          <Linha quebra style={{ rowGap: 0 }}>
            <Texto tipo="rotulo" cor={HERO.apagado} exata>
              TOTAL DO ORÇAMENTO
            </Texto>
            {versao ? (
              <Texto tipo="legenda" peso="bold" cor={HERO.realce} exata linhas={1} style={estilos.versao}>
                {versao}
              </Texto>
            ) : null}
          </Linha>
          <Texto tipo="numero" tamanho="5xl" cor={HERO.texto} exata linhas={1} adjustsFontSizeToFit>
            {fmt.brl(vista.total)}
          </Texto>
          {vista.itens.length > 0 && (
            <Texto cor={HERO.apagado} exata>
              {juntar([plural(vista.itens.length, 'item', 'itens'), desconto], '  ·  ')}
            </Texto>
          )}
        </Coluna>
        <Andamento detalhe={detalhe} acoes={acoes} />
        <Linha quebra topo>
          <Ficha rotulo="Válido até" valor={orcamento.validade && fmt.date(orcamento.validade)} />
          <Ficha rotulo="Emissão" valor={fmt.date(orcamento.data_emissao || orcamento.criado_em)} />
          <Ficha rotulo="Prazo exec." valor={orcamento.prazo_execucao} />
          <Ficha rotulo="Categoria" valor={orcamento.categoria} cor={HERO.realce} />
        </Linha>
        {aprovado && orcamento.garantia_configurada ? (
          <Atalho
            icone="shield-check-outline"
            texto="Garantia configurada — Ver painel de garantias →"
            onPress={() => abrir('Garantias')}
          />
        ) : null}
        {projeto && (
          <Atalho
            icone="floor-plan"
            texto={`Orçamento do projeto ${projeto.nome ?? ''}`}
            dica="Toque para abrir o projeto →"
            onPress={() =>
              abrir('Projeto2dViewer', {
                id: projeto.id,
                nome: projeto.nome ?? undefined,
                fromOrcamentoDetail: true,
                orcamentoId: orcamento.id,
              })
            }
          />
        )}
      </Coluna>
    </View>
  );
}

function Cliente({ detalhe, aoConversar }: { detalhe: DetalheOrcamento; aoConversar: () => void }) {
  const { orcamento, cliente, telefone } = detalhe;
  const { cliente_nome, cliente_bairro_snapshot: bairro, cliente_cidade_snapshot: cidade } = orcamento;
  if (!cliente_nome) return null;
  const lugar = juntar([
    bairro || cliente?.bairro,
    cidade || cliente?.cidade,
    orcamento.cliente_estado_snapshot || cliente?.estado,
  ]);
  return (
    <Linha quebra>
      <Linha gap="md" style={estilos.pessoa}>
        <Avatar letras={iniciais(cliente_nome)} bg={comOpacidade(statusCfg(orcamento.status).cor, 0.45)} />
        <Coluna flex gap={0}>
          <Texto tamanho="lg" peso="bold" cor={HERO.texto} exata>
            {cliente_nome}
          </Texto>
          {bairro || cidade || cliente?.cidade ? (
            <Linha gap={2}>
              <Ico name="map-marker-outline" size={14} color={HERO.apagado} />
              <Texto tipo="legenda" cor={HERO.apagado} exata linhas={1} flex>
                {lugar}
              </Texto>
            </Linha>
          ) : null}
        </Coluna>
      </Linha>
      {telefone && (
        <Linha style={{ marginLeft: 'auto' }}>
          <BotaoDeIcone
            icone="phone-outline"
            rotulo="Ligar para o cliente"
            cor={HERO.texto}
            onPress={() => abrirLink(linkTelefone(telefone))}
            style={estilos.redondo}
          />
          <BotaoDeIcone
            icone="whatsapp"
            rotulo="Enviar mensagem no WhatsApp"
            cor={COR_DO_WHATSAPP}
            onPress={aoConversar}
            style={estilos.redondo}
          />
        </Linha>
      )}
    </Linha>
  );
}

const Ficha = ({ rotulo, valor, cor = HERO.texto }: { rotulo: string; valor: string | null; cor?: string }) =>
  valor ? (
    <View style={[estilos.superficie, estilos.ficha, { minWidth: 100 * PixelRatio.getFontScale() }]}>
      <Texto tamanho="xs" cor={HERO.apagado} exata>
        {rotulo}
      </Texto>
      <Texto peso="semibold" cor={cor} exata>
        {valor}
      </Texto>
    </View>
  ) : null;

type PropsDoAtalho = { icone: NomeIcone; texto: string; dica?: string; onPress: () => void };

const Atalho = ({ icone, texto, dica, onPress }: PropsDoAtalho) => (
  <Toque onPress={onPress} style={[estilos.superficie, estilos.atalho]}>
    <Ico name={icone} size={20} color={tomDe('marca', true).texto} />
    <Coluna flex gap={0}>
      <Texto peso="semibold" cor={HERO.texto} exata>
        {texto}
      </Texto>
      {dica ? (
        <Texto tipo="legenda" cor={HERO.apagado} exata>
          {dica}
        </Texto>
      ) : null}
    </Coluna>
  </Toque>
);

const estilos = StyleSheet.create({
  versao: { flexGrow: 1, flexShrink: 1, textAlign: 'right' },
  cartao: {
    backgroundColor: HERO.tinta,
    borderColor: HERO.linha,
    borderWidth: 1,
    borderRadius: radius.xl,
    overflow: 'hidden',
  },
  conteudo: { padding: spacing.lg },
  // On a narrow phone the buttons go beneath the name.
  pessoa: { flexGrow: 1, flexShrink: 1, flexBasis: 180 },
  redondo: { borderRadius: radius.full, borderWidth: 1, borderColor: HERO.linha, backgroundColor: HERO.superficie },
  superficie: {
    backgroundColor: HERO.superficie,
    borderRadius: radius.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  ficha: { flexGrow: 1, flexBasis: '40%' },
  atalho: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 44 },
});
