import { memo, useState } from 'react';
import { FlatList, Pressable, RefreshControl, StyleSheet, Text, View } from 'react-native';
import { fullSync } from '@/core/sync/sincronizar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { corTexto, fontSize, fontWeight, palette, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Ico } from '@/ui/widgets/Ico';
import { timeAgo, typeInfo } from './aspecto';
import type { Notificacao } from './notificacoes';

type Props = {
  lista: readonly Notificacao[];
  naFolha?: boolean;
  /** What an empty list says. */
  vazia?: { titulo: string; texto: string };
  /** Left free beneath the last row. */
  rodape: number;
  onPress: (notificacao: Notificacao) => void;
  recarregar: () => Promise<void>;
};

const EM_DIA = { titulo: 'Tudo em dia!', texto: 'Nenhuma notificação no momento.' };

export function Lista({ lista, naFolha, vazia = EM_DIA, rodape, onPress, recarregar }: Props) {
  const [atualizando, setAtualizando] = useState(false);
  const atualizar = async () => {
    setAtualizando(true);
    await fullSync().catch(() => undefined);
    await recarregar();
    setAtualizando(false);
  };
  return (
    <FlatList
      data={lista}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <Cartao notificacao={item} naFolha={naFolha} onPress={onPress} />}
      refreshControl={
        <RefreshControl
          refreshing={atualizando}
          onRefresh={atualizar}
          colors={[palette.brand]}
          tintColor={palette.brand}
        />
      }
      contentContainerStyle={{ flexGrow: 1, paddingBottom: rodape }}
      ListEmptyComponent={<EmptyState iconName="bell-check-outline" title={vazia.titulo} description={vazia.texto} />}
    />
  );
}

type PropsDoCartao = Pick<Props, 'naFolha' | 'onPress'> & { notificacao: Notificacao };

const Cartao = memo(function Cartao({ notificacao, naFolha, onPress }: PropsDoCartao) {
  const tema = useTheme();
  const escuro = useEscuro();
  const { tipo, titulo, corpo, lida, criado_em } = notificacao;
  const { icone, cor } = typeInfo(tipo, naFolha);
  const quando = timeAgo(criado_em);
  return (
    <Pressable
      role="button"
      aria-label={juntar([!lida && 'Não lida', titulo, corpo, quando], '. ')}
      onPress={() => onPress(notificacao)}
      style={({ pressed }) => [
        estilos.linha,
        { borderBottomColor: tema.border, backgroundColor: lida ? tema.bgCard : `${cor}${escuro ? '24' : '14'}` },
        pressed && { opacity: 0.7 },
      ]}
    >
      {!lida && <View style={[estilos.barra, { backgroundColor: cor }]} />}
      <View style={[estilos.icone, { backgroundColor: `${cor}26` }]}>
        <Ico name={icone} size={20} color={corTexto(cor, escuro)} />
      </View>
      <View style={estilos.textos}>
        <View style={estilos.topo}>
          <Text numberOfLines={1} style={[estilos.titulo, { color: tema.text }, !lida && estilos.forte]}>
            {titulo}
          </Text>
          <Text style={[estilos.quando, { color: tema.textSecond }]}>{quando}</Text>
        </View>
        <Text numberOfLines={2} style={[estilos.corpo, { color: tema.textSecond }]}>
          {corpo}
        </Text>
      </View>
      <View style={[estilos.ponto, !lida && { backgroundColor: cor }]} />
    </Pressable>
  );
});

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
  icone: { width: 38, height: 38, borderRadius: radius.md, alignItems: 'center', justifyContent: 'center' },
  textos: { flex: 1, gap: 2 },
  topo: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.sm },
  titulo: { flex: 1, fontSize: fontSize.md, fontWeight: fontWeight.medium },
  forte: { fontWeight: fontWeight.bold },
  quando: { fontSize: fontSize.xs },
  corpo: { fontSize: fontSize.base, lineHeight: 19 },
  ponto: { width: 8, height: 8, borderRadius: 4, alignSelf: 'center' },
});
