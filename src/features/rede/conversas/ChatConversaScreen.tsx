import { useRef, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { alertar } from '@/platform/alertas';
import type { Parametros, PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { usePaginas } from '@/ui/tela/usePaginas';
import { palette, spacing } from '@/ui/tema/tema';
import { Avatar } from '@/ui/widgets/Avatar';
import { EM_SILENCIO } from '../constantes';
import { BarraDeEscrita } from './BarraDeEscrita';
import { BuscaNaConversa } from './BuscaNaConversa';
import { apagarMensagem, buscarMensagens, buscarNovas, juntarNovas, type Mensagem } from './chat';
import { MensagemBubble } from './MensagemBubble';
import { useNovidades } from './useNovidades';

/** What comes in moves nobody who reads older messages; at the newest, it shows. */
const LUGAR_DO_LEITOR = { minIndexForVisible: 0, autoscrollToTopThreshold: 80 };

/** The key keeps what was typed for one person from reaching another. */
export const ChatConversaScreen = ({ route }: PropsTela<'ChatConversa'>) => (
  <Conversa key={route.params.conversaId} {...route.params} />
);

function Conversa({ conversaId, outroNome, outroFoto }: Parametros['ChatConversa']) {
  const mensagens = usePaginas((antesDe?: number) => buscarMensagens(conversaId, antesDe), { chave: ({ id }) => id });
  const lista = useRef<FlatList<Mensagem>>(null);
  const [alvo, setAlvo] = useState<Mensagem | null>(null);
  const [buscando, setBuscando] = useState(false);

  const atualizar = useEstavel(async () => {
    if (mensagens.itens.length === 0) return mensagens.recarregar();
    // Without signal the conversation stays as it is, until the next time.
    const novas = await buscarNovas(conversaId, mensagens.itens).catch(() => []);
    mensagens.mudarItens((itens) => juntarNovas(itens, novas));
  });
  useNovidades(atualizar);

  const acrescentar = useEstavel((nova: Mensagem) => {
    mensagens.mudarItens((itens) => [nova, ...itens.filter(({ id }) => id !== nova.id)]);
    lista.current?.scrollToOffset({ offset: 0 });
  });

  const apagar = useAcao(
    async (id: number) => {
      await apagarMensagem(id);
      mensagens.mudarItens((itens) =>
        itens.map((msg) => (msg.id === id ? { ...msg, excluida: true, corpo: null, anexo_url: null } : msg)),
      );
    },
    { ...EM_SILENCIO, porLinha: (id) => id },
  );

  const rolarAte = useEstavel((id: number) => {
    const index = mensagens.itens.findIndex((msg) => msg.id === id);
    if (index >= 0) lista.current?.scrollToIndex({ index, viewPosition: 0.5 });
  });

  const irPara = useEstavel((id: number) => {
    if (!mensagens.itens.some((msg) => msg.id === id))
      return alertar(
        'Mensagem antiga',
        'Role a conversa para cima para carregar as mensagens anteriores e tente de novo.',
      );
    setBuscando(false);
    // The list first takes the room that the search leaves.
    setTimeout(() => rolarAte(id), 120);
  });

  return (
    <Tela
      titulo={outroNome}
      voltar
      antesDoTitulo={<Avatar name={outroNome} uri={outroFoto} size={34} />}
      acoes={
        <BotaoDaBarra
          icone="magnify"
          rotulo="Buscar na conversa"
          cor={buscando ? 'marca' : undefined}
          onPress={() => setBuscando(!buscando)}
        />
      }
    >
      {buscando && <BuscaNaConversa conversaId={conversaId} outroNome={outroNome} aoEscolher={irPara} />}
      <View style={estilos.area}>
        <Carga carga={mensagens}>
          {({ itens }) => (
            <FlatList
              ref={lista}
              inverted
              data={itens}
              keyExtractor={({ id }) => String(id)}
              renderItem={({ item }) => (
                <MensagemBubble
                  msg={item}
                  nomeOutro={outroNome}
                  onResponder={setAlvo}
                  onDelete={apagar.executar}
                  onIrPara={irPara}
                />
              )}
              onEndReached={mensagens.carregarMais}
              onEndReachedThreshold={0.3}
              maintainVisibleContentPosition={LUGAR_DO_LEITOR}
              onScrollToIndexFailed={() => undefined}
              ListFooterComponent={mensagens.carregandoMais ? <ActivityIndicator color={palette.brand} /> : null}
              keyboardShouldPersistTaps="handled"
              contentContainerStyle={estilos.mensagens}
            />
          )}
        </Carga>
      </View>
      <BarraDeEscrita
        conversaId={conversaId}
        outroNome={outroNome}
        alvo={alvo}
        setAlvo={setAlvo}
        aoEnviar={acrescentar}
      />
    </Tela>
  );
}

const estilos = StyleSheet.create({
  area: { flex: 1 },
  mensagens: { gap: 6, padding: spacing.md },
});
