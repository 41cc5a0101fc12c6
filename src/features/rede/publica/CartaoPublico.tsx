import { StyleSheet, View } from 'react-native';
import { abrirLink } from '@/platform/abrirLink';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { primeirasLetras } from '@/ui/textos/nomes';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { linhaAutor, type PostPublico, tempoCurto } from './postsPublicos';

/** A post as a visitor sees it: every wish to take part leads to signing in. */
export function CartaoPublico({ post, aoEntrar }: { post: PostPublico; aoEntrar: () => void }) {
  const tema = useTheme();
  const marca = useTom('marca');
  const { autor, youtube_id } = post;
  const foto = post.midias.find(({ tipo }) => tipo === 'imagem');
  return (
    <View role="article" aria-label={`Publicação de ${autor.nome}`}>
      <Cartao>
        <Linha gap="md">
          <Avatar name={autor.nome} uri={autor.foto_url} letras={primeirasLetras(autor.nome)} size={44} />
          <Coluna flex gap={0}>
            <Texto tamanho="md" peso="bold">
              {autor.nome}
            </Texto>
            <Texto tipo="legenda" linhas={2}>
              {juntar([linhaAutor(autor), tempoCurto(post.criado_em)])}
            </Texto>
          </Coluna>
        </Linha>
        {post.corpo ? <Texto tamanho="md">{post.corpo}</Texto> : null}
        {foto && (
          <ImagemAutenticada
            source={{ uri: foto.url }}
            contentFit="cover"
            accessibilityLabel={`Foto publicada por ${autor.nome}`}
            style={[estilos.foto, { backgroundColor: tema.bgMuted }]}
          />
        )}
        {post.poll?.opcoes.map(({ texto, percentual }, indice) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: options come without an id and never change places
          <Linha key={indice} style={[estilos.opcao, { backgroundColor: tema.bgMuted }]}>
            <View style={[estilos.parte, { width: `${percentual}%`, backgroundColor: marca.borda }]} />
            <Texto flex style={[estilos.letras, { minWidth: 0 }]}>
              {texto}
            </Texto>
            <Texto peso="bold" style={estilos.letras}>{`${percentual}%`}</Texto>
          </Linha>
        ))}
        {youtube_id ? (
          <Link
            role="link"
            icone="youtube"
            cor="perigo"
            texto="Assistir o vídeo no YouTube"
            onPress={() => abrirLink(`https://www.youtube.com/watch?v=${encodeURIComponent(youtube_id)}`)}
          />
        ) : null}
        {post.tags.length > 0 && (
          <Texto cor="marca" peso="medium" linhas={1}>
            {post.tags.map((tag) => `#${tag}`).join('  ')}
          </Texto>
        )}
        <Divisa />
        <Linha entre quebra style={{ rowGap: 0 }}>
          <Texto tipo="legenda">{`${post.reacoes} reações · ${post.comentarios} comentários`}</Texto>
          <Link texto="Entrar para curtir" rotulo="Entrar para curtir e comentar" onPress={aoEntrar} />
        </Linha>
      </Cartao>
    </View>
  );
}

const estilos = StyleSheet.create({
  foto: { aspectRatio: 4 / 3, marginHorizontal: -spacing.lg },
  opcao: { borderRadius: radius.md, overflow: 'hidden' },
  parte: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  letras: { paddingHorizontal: spacing.md, paddingVertical: 10 },
});
