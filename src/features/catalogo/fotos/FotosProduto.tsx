import NetInfo from '@react-native-community/netinfo';
import { Image } from 'expo-image';
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedRef } from 'react-native-reanimated';
import Sortable from 'react-native-sortables';
import { getDb } from '@/core/db/conexao';
import { resolveMediaUrl } from '@/core/session/api';
import { umaVez } from '@/core/umaVez';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { escolherImagens } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { criarGaleria, type Foto, type Galeria } from './galeria';

const LADO = 96;

type Props = {
  /** The catalogue item, as the service knows it. */
  serverId: number | null | undefined;
  onCapaChange?: (url: string | null) => void;
  titulo?: string;
};

/** Shows the kept list at once, then the service's, and asks again whenever the signal returns. */
function useGaleria({ serverId, onCapaChange }: Props) {
  const [galeria, setGaleria] = useState<Galeria>();
  const [fotos, setFotos] = useState<readonly Foto[]>([]);
  const [offline, setOffline] = useState(false);
  const avisarCapa = useEstavel((url: string | null) => onCapaChange?.(url));

  useEffect(() => {
    if (!serverId) return;
    let aberta = true;
    let soltarRede: (() => void) | undefined;
    void getDb().then(async (bd) => {
      const nova = criarGaleria(bd, serverId, {
        mostrar: (lista) => aberta && setFotos(lista),
        aoMudarCapa: (url) => aberta && avisarCapa(url),
      });
      await nova.lerGuardadas();
      if (!aberta) return;
      setGaleria(nova);
      const consultar = umaVez(() =>
        nova.consultar().then(
          (respondeu) => aberta && respondeu && setOffline(false),
          () => aberta && setOffline(true),
        ),
      );
      void consultar();
      soltarRede = NetInfo.addEventListener(({ isConnected }) => isConnected && void consultar());
    });
    return () => {
      aberta = false;
      soltarRede?.();
    };
  }, [serverId, avisarCapa]);

  return { galeria, fotos, offline };
}

function Quadro({ foto, posicao, aoRemover }: { foto: Foto; posicao: number; aoRemover: (foto: Foto) => void }) {
  const tema = useTheme();
  const marca = useTom('marca');
  const capa = posicao === 0;
  return (
    <View style={[estilos.quadro, { backgroundColor: tema.bgMuted, borderColor: capa ? marca.cor : tema.border }]}>
      <Image
        source={{ uri: resolveMediaUrl(foto.url) ?? undefined }}
        contentFit="contain"
        accessibilityLabel={`Foto ${posicao + 1}`}
        style={estilos.imagem}
      />
      {capa && (
        <Texto tipo="rotulo" cor="branco" centro style={[estilos.capa, { backgroundColor: marca.cheio }]}>
          CAPA
        </Texto>
      )}
      <BotaoDeIcone
        icone="close"
        rotulo={`Remover foto ${posicao + 1}`}
        cor="branco"
        tamanho={16}
        onPress={() => aoRemover(foto)}
        style={estilos.remover}
      />
    </View>
  );
}

function FotosDoItem(props: Props) {
  const { serverId, titulo = 'Fotos do produto' } = props;
  const { galeria, fotos, offline } = useGaleria(props);
  const marca = useTom('marca');
  const rolagem = useAnimatedRef<Animated.ScrollView>();

  const adicionar = useAcao(async () => {
    if (!galeria) return alertar('Salve o produto primeiro', 'As fotos ficam guardadas junto do produto no servidor.');
    const semPermissao = { texto: 'Permita o acesso às fotos para adicionar imagens do produto.' };
    const escolhidas = await escolherImagens(8, { qualidade: 0.7, semPermissao });
    const falhas = await galeria.adicionar(escolhidas.map(({ uri }) => uri));
    if (falhas > 0)
      alertar(
        'Algumas fotos não subiram',
        `${falhas} de ${escolhidas.length} não foram enviadas. Verifique a conexão e tente de novo.`,
      );
  });
  const remover = useAcao(
    async (foto: Foto) => {
      if (await confirmar('Remover foto', 'Esta foto será apagada do produto.', { sim: 'Remover', destrutivo: true }))
        await galeria?.remover(foto);
    },
    { mensagem: 'Não foi possível remover a foto.', porLinha: ({ id }) => id },
  );
  const ordenar = useAcao((ordem: Foto[]) => galeria?.ordenar(ordem), {
    titulo: 'Ordem não salva',
    mensagem: 'A ordem das fotos é guardada no servidor. Verifique a conexão e arraste de novo.',
  });

  const varias = fotos.length > 1;
  return (
    <Coluna>
      <Linha entre quebra gap={2}>
        <Texto tipo="rotulo">{titulo}</Texto>
        {varias && <Texto tipo="legenda">segure e arraste para ordenar</Texto>}
      </Linha>
      {serverId && !galeria ? (
        <ActivityIndicator color={marca.cor} style={{ height: LADO }} />
      ) : (
        // Inside a sheet, Android hands gestures only to a root of its own.
        <GestureHandlerRootView style={{ height: LADO + 2 * spacing.xs }}>
          <Animated.ScrollView
            ref={rolagem}
            horizontal
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={estilos.faixa}
          >
            {fotos.length > 0 && (
              <Sortable.Grid
                rows={1}
                rowHeight={LADO}
                columnGap={spacing.sm}
                data={[...fotos]}
                keyExtractor={({ id }) => String(id)}
                renderItem={({ item, index }) => <Quadro foto={item} posicao={index} aoRemover={remover.executar} />}
                sortEnabled={varias && !ordenar.ocupada}
                dragActivationDelay={160}
                activeItemScale={1.04}
                activeItemOpacity={0.85}
                scrollableRef={rolagem}
                autoScrollDirection="horizontal"
                onDragEnd={({ data, fromIndex, toIndex }) => fromIndex !== toIndex && void ordenar.executar(data)}
              />
            )}
            <Toque
              rotulo="Adicionar foto"
              disabled={adicionar.ocupada}
              onPress={adicionar.executar}
              style={[estilos.quadro, estilos.adicionar, { backgroundColor: marca.fundo, borderColor: marca.borda }]}
            >
              {adicionar.ocupada ? (
                <ActivityIndicator color={marca.cor} />
              ) : (
                <Ico name="plus" size={26} color="marca" />
              )}
              <Texto tamanho="sm" peso="bold" cor="marca">
                Adicionar
              </Texto>
            </Toque>
          </Animated.ScrollView>
        </GestureHandlerRootView>
      )}
      {offline && (
        <Texto tipo="legenda" cor="aviso">
          {fotos.length > 0
            ? 'Sem conexão: estas são as fotos da última vez que o app conseguiu consultar.'
            : 'Sem conexão: não foi possível consultar as fotos deste produto agora.'}
        </Texto>
      )}
      {varias && <Texto tipo="legenda">A foto de capa aparece na lista de materiais do orçamento online.</Texto>}
    </Coluna>
  );
}

/** The photos of a catalogue item; the first is its cover. Every change needs the network. */
export const FotosProduto = (props: Props) => <FotosDoItem key={props.serverId} {...props} />;

const estilos = StyleSheet.create({
  faixa: { gap: spacing.sm, paddingVertical: spacing.xs },
  quadro: { width: LADO, height: LADO, borderWidth: 2, borderRadius: radius.md, overflow: 'hidden' },
  // The browser would drag the picture itself.
  imagem: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  capa: { position: 'absolute', left: 0, right: 0, bottom: 0, paddingVertical: 2 },
  remover: {
    position: 'absolute',
    top: 3,
    right: 3,
    width: 26,
    height: 26,
    borderRadius: radius.full,
    backgroundColor: 'rgba(2,6,23,.65)',
  },
  adicionar: { alignItems: 'center', justifyContent: 'center', gap: 2, borderStyle: 'dashed' },
});
