/*
 * Turns an article's content blocks into components, choosing by the kind of each block. A section
 * passes its own blocks back to the same list component, so nested content follows the same path.
 * Paragraphs and notices share one inline renderer for bold and links. A picture without an
 * address, a video without an id and an unknown kind draw nothing, and the blocks around them
 * still appear.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { abrirDestino } from '@/features/inicio/banners/abrirDestino';
import { COR_BOTAO, pedacosInline } from '@/features/inicio/banners/destinos';
import { abrirLink } from '@/platform/abrirLink';
import { VideoIncorporado } from '@/platform/video';
import { useNavegacao } from '@/ui/navegacao/rotas';
import type { Cor } from '@/ui/tema/cores';
import { palette, radius, useEscuro } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Nota } from '@/ui/widgets/Cartao';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { type Bloco, idDoVideo } from '../formatos';
import { doSiteDeVideos } from './regras';

/**
 * An undefined list counts as empty, so a section that arrives without blocks can still be folded
 * open.
 */
export const Blocos = ({ blocos = [] }: { blocos?: readonly Bloco[] }) =>
  // biome-ignore lint/suspicious/noArrayIndexKey: a block is known by its place
  blocos.map((bloco, i) => <BlocoView key={i} bloco={bloco} />);

function BlocoView({ bloco }: { bloco: Bloco }) {
  const navegacao = useNavegacao();
  switch (bloco.tipo) {
    // Only level 3 gets the smaller size; a heading without a level is drawn large, in line with
    // agrupar, which takes a missing level as 2.
    case 'titulo':
      return (
        <Texto role="heading" tipo="titulo" tamanho={bloco.nivel === 3 ? 'lg' : '2xl'}>
          {bloco.texto}
        </Texto>
      );
    case 'paragrafo':
      return <Rico texto={bloco.texto} cor="secundario" />;
    case 'imagem':
      return bloco.url ? <ImagemAuto url={bloco.url} legenda={bloco.legenda} /> : null;
    case 'video': {
      const id = idDoVideo(bloco.youtube);
      return id ? (
        <View style={estilos.video}>
          <VideoIncorporado
            endereco={`https://www.youtube-nocookie.com/embed/${id}`}
            base={`https://${APP_CONFIG.domain}`}
            aceita={doSiteDeVideos}
          />
        </View>
      ) : null;
    }
    case 'botao':
      return (
        <Button
          title={bloco.texto}
          onPress={() => abrirDestino(navegacao, bloco.destino_tipo, bloco.destino_valor)}
          style={{ backgroundColor: COR_BOTAO }}
        />
      );
    // Any tone other than 'alerta' counts as information. The tone is also written as a word, so
    // it does not depend on colour alone. collapsable={false} asks Android to keep the view in the
    // native tree, where a view used only for layout may be dropped, and the live region with it.
    case 'aviso': {
      const cor = bloco.tom === 'alerta' ? palette.orange : 'marca';
      return (
        <Nota faixa={cor}>
          <Coluna gap={2} role="alert" aria-live="polite" collapsable={false}>
            <Texto tipo="rotulo" cor={cor}>
              {bloco.tom === 'alerta' ? 'Atenção' : 'Informação'}
            </Texto>
            <Rico texto={bloco.texto} cor="texto" />
          </Coluna>
        </Nota>
      );
    }
    // Compared with true, so a section that says nothing about it starts closed.
    case 'secao':
      return (
        <Dobra titulo={bloco.titulo} abertaNoInicio={bloco.aberta === true}>
          <Blocos blocos={bloco.blocos} />
        </Dobra>
      );
    default:
      return null; // a kind that a later version will know
  }
}

/**
 * The order of the two spreads matters: a piece that is both bold and a link keeps the bold weight
 * from the first but takes the link colour from the second. Swapped, it would lose the colour that
 * marks it as a link.
 */
function Rico({ texto, cor }: { texto: string; cor: Cor }) {
  const doLink = useEscuro() ? palette.brand : COR_BOTAO;
  return (
    <Texto cor={cor} tamanho="lg" style={estilos.corrido}>
      {pedacosInline(texto ?? '').map(({ t, b, href }, i) => (
        <Trecho
          // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never move
          key={i}
          {...(b && { peso: 'bold', cor: 'texto' })}
          {...(href && { role: 'link', cor: doLink, exata: true, style: estilos.link, onPress: () => abrirLink(href) })}
        >
          {t}
        </Trecho>
      ))}
    </Texto>
  );
}

function ImagemAuto({ url, legenda }: { url: string; legenda?: string }) {
  // A 16:9 box holds the place until the picture reports its size, then takes the real shape: 800
  // by 600 gives about 1.33. A width or height of 0 is ignored, since dividing by it would give no
  // usable ratio.
  const [aspectRatio, setProporcao] = useState(16 / 9);
  return (
    <Coluna gap="xs">
      <Image
        source={{ uri: url }}
        accessibilityLabel={legenda}
        contentFit="contain"
        onLoad={({ source }) => source.width > 0 && source.height > 0 && setProporcao(source.width / source.height)}
        style={{ width: '100%', aspectRatio, borderRadius: radius.md }}
      />
      {legenda ? (
        <Texto tipo="legenda" centro>
          {legenda}
        </Texto>
      ) : null}
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  corrido: { lineHeight: 25 },
  link: { textDecorationLine: 'underline' },
  video: { aspectRatio: 16 / 9, borderRadius: radius.md, overflow: 'hidden', backgroundColor: palette.black },
});
