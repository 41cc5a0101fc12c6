/*
 * Shows one collection: a header and a card for each of its articles. It loads the same full
 * listing as the central screen and picks out its part by the key in the route, so there is no
 * request of its own per collection. The header is drawn at once with fallbacks and fills in when
 * the data arrives.
 */
import { COR_BOTAO } from '@/features/inicio/banners/destinos';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { plural } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { iconeOu } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { buscarAjuda } from './artigos';
import { coluna, Medidas, SemConexao, useSubir } from './pecas';
import { medidasDe } from './regras';

export function AjudaColecaoScreen({ navigation, route }: PropsTela<'AjudaColecao'>) {
  const chave = route.params?.colecao;
  const { dados, estado, erro, recarregar } = useConsulta(buscarAjuda);
  // A key that matches no collection leaves this undefined, and the header then shows 'Coleção'
  // and the book icon without a description.
  const colecao = dados?.colecoes.find((uma) => uma.chave === chave);
  // Filtered by the key itself, not through the collection found above, and an empty list until
  // the data arrives so that it can be mapped at once.
  const artigos = dados?.artigos.filter((artigo) => artigo.colecao === chave) ?? [];
  // One function serves both the arrow and useBotaoVoltar, so both lead to the central screen even
  // when the visitor came in from elsewhere.
  const subir = useSubir('AjudaCentral');
  useBotaoVoltar(subir);
  // The key on Pagina remounts it when the route changes to another collection, so its scroll
  // position does not carry over. An error hides the cards and the empty message alike, or a
  // failed request could read as a collection without articles.
  return (
    <Tela titulo="Todas as coleções" voltar={subir} rotuloDoBotao="Voltar para todas as coleções" acento={COR_BOTAO}>
      <Pagina key={chave} contentContainerStyle={coluna(720)}>
        <Coluna>
          <Avatar quadrado size={52} tom="acento" icone={iconeOu(colecao?.icone, 'book-outline')} />
          <Texto role="heading" tipo="numero">
            {colecao?.titulo ?? 'Coleção'}
          </Texto>
          {colecao && <Texto cor="secundario">{colecao.descricao}</Texto>}
          {dados && <Medidas textos={[plural(artigos.length, 'artigo')]} />}
        </Coluna>
        {estado === 'carregando' && <Loading />}
        {erro !== undefined && <SemConexao aoTentar={recarregar} />}
        {dados && erro === undefined && artigos.length === 0 && (
          <EmptyState title="Nenhum artigo nesta coleção por enquanto." />
        )}
        {erro === undefined &&
          artigos.map((artigo) => (
            <Cartao
              key={artigo.slug}
              rotulo={artigo.titulo}
              onPress={() => navigation.navigate('AjudaArtigo', { slug: artigo.slug })}
            >
              <Coluna gap="xs">
                <Texto tipo="titulo">{artigo.titulo}</Texto>
                <Texto cor="secundario" linhas={3}>
                  {artigo.resumo}
                </Texto>
              </Coluna>
              <Medidas textos={medidasDe(artigo)} />
            </Cartao>
          ))}
      </Pagina>
    </Tela>
  );
}
