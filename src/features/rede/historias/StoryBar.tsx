import { type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getErrorMessage, resolveMediaUrl } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { alertar } from '@/platform/alertas';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useContorno } from '@/ui/tema/cores';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { primeiroNome } from '@/ui/textos/nomes';
import { Avatar } from '@/ui/widgets/Avatar';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque, type ToqueProps } from '@/ui/widgets/Toque';
import { VEU_DE_FOTO } from '../constantes';
import { buscarGrupos, publicarVideo } from './grupos';

const SEM_CAMERA = { texto: 'Precisamos de acesso à câmera para tirar a foto do story.' };

/** The user's own circle, then one for each person who has stories. A change of `refreshTrigger` asks again. */
export function StoryBar({ refreshTrigger }: { refreshTrigger: number }) {
  const tema = useTheme();
  const abrir = useAbrir();
  const eu = useAppStore(({ user }) => user?.id);
  const { dados = [], estado, recarregar } = useConsulta(buscarGrupos);
  useEffect(() => {
    if (refreshTrigger > 0) void recarregar();
  }, [refreshTrigger, recarregar]);
  const [progresso, setProgresso] = useState<number>();

  const processarMidiaEscolhida = useAcao(
    async (origem: 'camera' | 'galeria') => {
      const semPermissao = origem === 'camera' ? SEM_CAMERA : undefined;
      const midia = await escolherImagem({ origem, semPermissao, videos: true, qualidade: 0.85 });
      if (!midia) return;
      if (!midia.video) return abrir('ImageEditor', { uri: midia.uri, modo: 'story' });
      setProgresso(0);
      await publicarVideo(midia.uri, setProgresso).finally(() => setProgresso(undefined));
      await recarregar();
    },
    { titulo: 'Não foi possível publicar o story', mensagem: getErrorMessage },
  );
  const abrirCamera = () => processarMidiaEscolhida.executar('camera');
  const abrirGaleria = () => processarMidiaEscolhida.executar('galeria');
  const publicarStory = () =>
    alertar('Novo story', 'Escolha a origem da mídia', [
      { texto: 'Câmera', aoPressionar: abrirCamera },
      { texto: 'Galeria', aoPressionar: abrirGaleria },
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  const meu = dados.find(({ user_id }) => user_id === eu);
  const outros = dados.filter((grupo) => grupo !== meu);
  const grupos = meu ? [meu, ...outros] : outros;
  const abrirGrupo = (indexInicial: number) => abrir('StoryViewer', { grupos, indexInicial });
  const enviando = progresso !== undefined;

  return (
    <View style={[estilos.faixa, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      {estado !== 'carregando' && (
        <Fileira>
          <View>
            <Circulo
              legenda={enviando ? 'Enviando...' : meu ? 'Seu story' : 'Adicionar'}
              novo={meu?.todos_vistos === false}
              disabled={enviando}
              onPress={meu ? () => abrirGrupo(0) : publicarStory}
            >
              <Avatar name="Eu" uri={resolveMediaUrl(meu?.foto_url)} size={54} tom="marca" />
              {enviando && (
                <View style={estilos.veu}>
                  <ActivityIndicator size="small" color={palette.white} />
                  <Texto tamanho="xs" peso="bold" cor="branco">{`${progresso}%`}</Texto>
                </View>
              )}
            </Circulo>
            {!enviando && (
              <BotaoDeIcone
                icone="plus"
                rotulo="Novo story"
                cor="branco"
                tamanho={16}
                hitSlop={6}
                onPress={publicarStory}
                style={[estilos.mais, { backgroundColor: tema.brand, borderColor: tema.bgCard }]}
              />
            )}
          </View>
          {outros.map((grupo) => (
            <Circulo
              key={grupo.user_id}
              legenda={primeiroNome(grupo.user_nome)}
              rotulo={`Stories de ${grupo.user_nome}`}
              novo={!grupo.todos_vistos}
              onPress={() => abrirGrupo(grupos.indexOf(grupo))}
            >
              <Avatar name={grupo.user_nome} uri={resolveMediaUrl(grupo.foto_url)} size={54} />
            </Circulo>
          ))}
        </Fileira>
      )}
    </View>
  );
}

function Circulo({
  legenda,
  novo,
  children,
  ...toque
}: ToqueProps & { legenda: string; novo: boolean; children: ReactNode }) {
  const contorno = useContorno();
  return (
    <Toque {...toque} style={estilos.item}>
      <View style={[estilos.anel, { borderColor: novo ? palette.brand : contorno }]}>{children}</View>
      <Texto tamanho="xs" cor={novo ? 'texto' : 'secundario'} linhas={1}>
        {legenda}
      </Texto>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  // As high before the answer as after it: the feed does not jump.
  faixa: {
    minHeight: 104,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  item: { width: 66, alignItems: 'center', gap: spacing.xs },
  anel: { padding: 3, borderWidth: 2, borderRadius: radius.full, overflow: 'hidden' },
  veu: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', backgroundColor: VEU_DE_FOTO },
  mais: { position: 'absolute', top: 42, right: 0, width: 24, height: 24, borderWidth: 2, borderRadius: radius.full },
});
