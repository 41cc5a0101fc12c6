import { useEffect } from 'react';
import { FlatList } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Loading } from '@/ui/tela/Loading';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { usePaginas } from '@/ui/tela/usePaginas';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { Vazio } from '../listas/Vazio';
import { CartaoPublico } from './CartaoPublico';
import { buscarPostsPublicos, type Cursor } from './postsPublicos';

async function buscarPagina(antes?: Cursor) {
  const { posts, proximo } = await buscarPostsPublicos(antes);
  return { itens: posts, proxima: proximo };
}

export function ComunidadePublicaScreen({ navigation }: PropsTela<'ComunidadePublica'>) {
  // Loaded once: who comes back from signing up finds the place where he stopped reading.
  const posts = usePaginas(buscarPagina, { chave: ({ id }) => String(id), ativa: false });
  const { recarregar } = posts;
  useEffect(() => void recarregar(), [recarregar]);
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const entrar = () => navigation.popTo('Login');

  return (
    <Tela
      titulo="BrovelaBook"
      voltar
      acoes={<BotaoDaBarra rotulo="Entrar" onPress={entrar} />}
      rodape={<Button title="Criar minha conta grátis" onPress={() => navigation.navigate('CadastroRapido')} />}
    >
      {posts.estado === 'carregando' ? (
        <Loading />
      ) : (
        <FlatList
          data={posts.itens}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => <CartaoPublico post={item} aoEntrar={entrar} />}
          ListHeaderComponent={
            <Coluna gap="xs">
              <Texto tipo="titulo">Dicas e fotos de quem vive de instalação, CFTV e elétrica</Texto>
              <Texto cor="secundario">
                Leia à vontade, sem cadastro. Para publicar, comentar ou curtir, entre na sua conta.
              </Texto>
            </Coluna>
          }
          ListEmptyComponent={
            posts.erro ? (
              <Vazio
                icone="cloud-alert-outline"
                texto="Não conseguimos carregar agora. Verifique a conexão e tente de novo."
              />
            ) : (
              <Vazio icone="post-outline" texto="Ainda não há publicações públicas." />
            )
          }
          ListFooterComponent={
            posts.temMais ? (
              <Button
                title="Ver publicações mais antigas"
                variant="secondary"
                loading={posts.carregandoMais}
                onPress={posts.carregarMais}
              />
            ) : null
          }
          refreshControl={refreshControl}
          contentContainerStyle={estiloDeLista}
        />
      )}
    </Tela>
  );
}
