import { ScrollView, StyleSheet, View } from 'react-native';
import { garantiaVigente } from '@/registros/status/garantias';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Button } from '@/ui/widgets/Button';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import type { Garantia, ItemDaGarantia } from '../garantias';
import { diaCurto, progressoGarantia } from '../regras';
import { ehServico, prazoDe, SeloDaGarantia } from './estado';

type Props = {
  garantia: Garantia;
  onClose: () => void;
  aoAbrir: (tabela: 'os' | 'orcamentos', id: number) => void;
  aoGerarCertificado: () => void;
  gerando: boolean;
  aoAcionar: () => void;
  acionando: boolean;
};

/** One warranty: what it covers, for how long, and what can be done with it. */
export function DetalheDaGarantia({ garantia, onClose, aoAbrir, ...acoes }: Props) {
  const { dias, vencida } = prazoDe(garantia.data_fim);
  const { id_orcamento, id_os, observacoes, itens } = garantia;
  // The certificate bears the service's number, and the service opens the order.
  const chegou = garantia.id > 0;
  const resta = vencida ? 'Vencida' : dias !== null && `${dias} ${dias === 1 ? 'dia restante' : 'dias restantes'}`;
  const periodo = `${diaCurto(garantia.data_inicio, true)} → ${diaCurto(garantia.data_fim, true)}`;
  return (
    <Folha visible onClose={onClose}>
      <CabecalhoDaFolha
        titulo={garantia.cliente_nome || '—'}
        subtitulo={juntar([periodo, resta], '  ·  ')}
        aoFechar={onClose}
      >
        <View style={estilos.selo}>
          <SeloDaGarantia garantia={garantia} />
        </View>
      </CabecalhoDaFolha>
      <ScrollView style={estilos.rolagem} contentContainerStyle={estilos.conteudo}>
        <Grupo titulo="Serviços" garantia={garantia} itens={itens.filter(ehServico)} />
        <Grupo titulo="Materiais" garantia={garantia} itens={itens.filter((item) => !ehServico(item))} />
        {itens.length === 0 && (
          <Texto cor="secundario" centro style={estilos.vazio}>
            Nenhum item com garantia cadastrado.
          </Texto>
        )}
        {observacoes ? (
          <View style={estilos.grupo}>
            <Texto tipo="rotulo">OBSERVAÇÕES</Texto>
            <Texto>{observacoes}</Texto>
          </View>
        ) : null}
      </ScrollView>
      {!chegou && (
        <Texto tipo="legenda">
          Esta garantia ainda não chegou ao servidor. O certificado e o acionamento ficam disponíveis depois da
          sincronização.
        </Texto>
      )}
      <View style={estilos.acoes}>
        {id_orcamento ? (
          <Acao title="Ver Orçamento" variant="secondary" onPress={() => aoAbrir('orcamentos', id_orcamento)} />
        ) : null}
        {id_os ? <Acao title="Ver OS" variant="secondary" onPress={() => aoAbrir('os', id_os)} /> : null}
        <Acao
          title="Certificado"
          variant="outline"
          disabled={!chegou}
          loading={acoes.gerando}
          onPress={acoes.aoGerarCertificado}
        />
        {garantiaVigente(garantia.status) && !vencida && (
          <Acao title="Acionar" disabled={!chegou} loading={acoes.acionando} onPress={acoes.aoAcionar} />
        )}
      </View>
    </Folha>
  );
}

const Acao = (props: Parameters<typeof Button>[0]) => <Button {...props} style={estilos.acao} />;

type PropsDoGrupo = { titulo: string; garantia: Garantia; itens: readonly ItemDaGarantia[] };

function Grupo({ titulo, garantia, itens }: PropsDoGrupo) {
  if (itens.length === 0) return null;
  return (
    <View style={estilos.grupo}>
      <Texto tipo="rotulo">{titulo}</Texto>
      {itens.map((item) => (
        <Item key={item.id} item={item} inicio={garantia.data_inicio} />
      ))}
    </View>
  );
}

function Item({ item, inicio }: { item: ItemDaGarantia; inicio: string | null }) {
  const tema = useTheme();
  const { dias, vencida, cor } = prazoDe(item.data_fim);
  const progresso = progressoGarantia(inicio, item.data_fim);
  return (
    <View style={[estilos.item, { backgroundColor: tema.bgMuted }]}>
      <View style={estilos.linha}>
        <TextoCortado peso="semibold" flex linhas={2}>
          {item.descricao}
        </TextoCortado>
        <Texto peso="extrabold" cor={cor}>
          {item.meses}m
        </Texto>
      </View>
      <Progresso rotulo="Tempo de garantia decorrido" parte={progresso} cor={cor} />
      {item.data_fim ? (
        <Texto tipo="legenda">
          Vence: {diaCurto(item.data_fim, true)}
          {!vencida && ` (${dias}d)`}
        </Texto>
      ) : null}
    </View>
  );
}

const estilos = StyleSheet.create({
  selo: { marginTop: spacing.xs },
  rolagem: { flexShrink: 1, marginVertical: spacing.md },
  conteudo: { gap: spacing.lg },
  grupo: { gap: spacing.sm },
  item: { gap: spacing.sm, padding: spacing.md, borderRadius: radius.md },
  linha: { flexDirection: 'row', gap: spacing.sm },
  vazio: { paddingVertical: spacing.lg },
  acoes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.md },
  acao: { flexGrow: 1, flexBasis: '45%' },
});
