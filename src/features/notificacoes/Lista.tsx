/*
 * Draws notifications as a scrolling list that can be pulled to reload, for the full screen and
 * for the sheet alike. The rows come in through props and a press goes back out with its
 * notification; nothing here marks anything as read. Whether a row looks unread depends on `lida`
 * alone, so it changes once the owner passes in new data.
 */
import { memo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Avatar } from '@/ui/widgets/Avatar';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { timeAgo, typeInfo } from './aspecto';
import type { Notificacao } from './notificacoes';

type Props = {
  lista: readonly Notificacao[];
  /**
   * Handed on to `typeInfo`, which tells more kinds apart in the sheet: `pedido_site` is a cart
   * there and a bell in the full list.
   */
  naFolha?: boolean;
  /** What an empty list says. */
  vazia?: { titulo: string; texto: string };
  /** Left free beneath the last row. */
  rodape: number;
  /**
   * Best kept the same function between renders, because a new one makes every memoised row on
   * display draw again.
   */
  onPress: (notificacao: Notificacao) => void;
  recarregar: () => Promise<void>;
};

const EM_DIA = { titulo: 'Tudo em dia!', texto: 'Nenhuma notificação no momento.' };

/**
 * The content grows to at least the list's own height, so the empty state has the whole area to
 * stand in and not just a strip at the top.
 */
export function Lista({ lista, naFolha, vazia = EM_DIA, rodape, onPress, recarregar }: Props) {
  const { refreshControl } = useAtualizar(recarregar);
  return (
    <FlatList
      data={lista}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <LinhaDaNotificacao notificacao={item} naFolha={naFolha} onPress={onPress} />}
      refreshControl={refreshControl}
      contentContainerStyle={{ flexGrow: 1, paddingBottom: rodape }}
      ListEmptyComponent={<EmptyState iconName="bell-check-outline" title={vazia.titulo} description={vazia.texto} />}
    />
  );
}

type PropsDaLinha = Pick<Props, 'naFolha' | 'onPress'> & { notificacao: Notificacao };

/**
 * Memoised, so a row is drawn again only when its props or the theme change. The age is worked out
 * while drawing, so "há 5min" stands until then.
 */
const LinhaDaNotificacao = memo(function LinhaDaNotificacao({ notificacao, naFolha, onPress }: PropsDaLinha) {
  const tema = useTheme();
  const escuro = useEscuro();
  const { tipo, titulo, corpo, lida, criado_em } = notificacao;
  // `cor` has to be a six-digit hex colour, because an unread row appends two digits of opacity to
  // it: `#0891b2` becomes `#0891b224`, about 14%, when `escuro` holds, and `#0891b214`, about 8%,
  // otherwise.
  const { icone, cor } = typeInfo(tipo, naFolha);
  const quando = timeAgo(criado_em);
  return (
    <Toque
      rotulo={juntar([!lida && 'Não lida', titulo, corpo, quando], '. ')}
      onPress={() => onPress(notificacao)}
      style={[
        estilos.linha,
        { borderBottomColor: tema.border, backgroundColor: lida ? tema.bgCard : `${cor}${escuro ? '24' : '14'}` },
      ]}
    >
      {!lida && <View style={[estilos.barra, { backgroundColor: cor }]} />}
      <Avatar quadrado icone={icone} tom={cor} size={38} />
      <View style={estilos.textos}>
        <View style={estilos.topo}>
          <Texto tamanho="md" peso={lida ? 'medium' : 'bold'} flex linhas={1}>
            {titulo}
          </Texto>
          <Texto tamanho="xs" cor="secundario">
            {quando}
          </Texto>
        </View>
        <Texto cor="secundario" linhas={2}>
          {corpo}
        </Texto>
      </View>
      <View style={[estilos.ponto, !lida && { backgroundColor: cor }]} />
    </Toque>
  );
});

/**
 * The dot keeps its 8 points of width when it has no colour, and the bar is positioned absolutely,
 * so the texts do not shift when a row becomes read.
 */
const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 72,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.lg,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  barra: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 4 },
  textos: { flex: 1, gap: 2 },
  topo: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.sm },
  ponto: { width: 8, height: 8, borderRadius: 4, alignSelf: 'center' },
});
