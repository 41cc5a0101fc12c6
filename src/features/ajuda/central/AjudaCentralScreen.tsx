/*
 * Loads the help articles and collections and shows them as a landing page with a search box. The
 * outer screen owns the request and hands the loaded object to an inner component, which owns only
 * the search text. Matches are worked out again from that text on each render, and whether they
 * are null, empty or filled decides between the landing content, a no-match message and a result
 * list. Tapping a collection card opens the collection's own screen by its key.
 */
import { useState } from 'react';
import { BannersCarousel } from '@/features/inicio/banners/BannersCarousel';
import { COR_BOTAO } from '@/features/inicio/banners/destinos';
import { Input } from '@/ui/campos/Input';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useConsulta } from '@/ui/tela/useConsulta';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, iconeOu } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import type { Colecao } from '../formatos';
import { buscarAjuda } from './artigos';
import { coluna, ListaDeArtigos, SemConexao, Titulo, useVoltar } from './pecas';
import { pesquisar } from './regras';

/**
 * Content is mounted only once there is data, so the inner component never has to handle a missing
 * list. The conditions are tested one by one, not as a single choice: if data is held while the
 * state is 'falhou', the connection message and the content appear together.
 */
export function AjudaCentralScreen() {
  const { dados, estado, recarregar } = useConsulta(buscarAjuda);
  return (
    <Tela titulo="Central de ajuda" voltar={useVoltar()} acento={COR_BOTAO}>
      {estado === 'carregando' && <Loading fullscreen />}
      {estado === 'falhou' && <SemConexao aoTentar={recarregar} />}
      {dados && <Central {...dados} />}
    </Tela>
  );
}

/**
 * The props are typed from what buscarAjuda resolves to, so the compiler checks this component
 * against a changed shape there.
 */
function Central({ artigos, colecoes, mais_lidos }: Awaited<ReturnType<typeof buscarAjuda>>) {
  const [busca, setBusca] = useState('');
  // Null means there is no word to look for, an empty array means that no article holds the words
  // typed, and the conditions below depend on that difference. Typing only spaces gives null, so
  // the banners and collections stay; a word found nowhere gives [] and the message replaces them.
  // pesquisar stops at 8 results.
  const achados = pesquisar(artigos, busca);
  return (
    <Pagina contentContainerStyle={coluna(960)}>
      <Texto role="heading" tipo="numero">
        Qual a sua dúvida?
      </Texto>
      <Input
        aria-label="Pesquisar artigos"
        placeholder="Pesquisar artigos…"
        returnKeyType="search"
        autoCorrect={false}
        value={busca}
        onChangeText={setBusca}
        leftIcon={<Ico name="magnify" size={20} color="secundario" />}
        rightIcon={busca ? <BotaoDeIcone icone="close" rotulo="Limpar pesquisa" onPress={() => setBusca('')} /> : null}
      />
      {achados?.length === 0 && (
        <EmptyState iconName="magnify" title="Nenhum artigo encontrado. Tente outra palavra." />
      )}
      {achados?.length ? <ListaDeArtigos artigos={achados} comResumo /> : null}
      {!achados && <BannersCarousel />}
      {!achados && artigos.length === 0 && (
        <EmptyState iconName="book-outline" title="Em breve, novos guias por aqui." />
      )}
      {!achados && artigos.length > 0 && (
        <>
          {mais_lidos.length > 0 && (
            <>
              <Titulo texto="Artigos mais lidos" />
              <ListaDeArtigos artigos={mais_lidos} />
            </>
          )}
          <Titulo texto="Coleções" />
          <Linha quebra gap="md" style={{ alignItems: 'stretch' }}>
            {colecoes.map((colecao) => (
              <CartaoDaColecao key={colecao.chave} {...colecao} />
            ))}
          </Linha>
        </>
      )}
    </Pagina>
  );
}

function CartaoDaColecao({ chave, titulo, descricao, icone, total }: Colecao) {
  const { navigate } = useNavegacao();
  // Worded once for both the card's label and the line at its foot, so the two cannot disagree.
  const quantos = plural(total, 'artigo');
  return (
    <Cartao
      rotulo={`${titulo}, ${quantos}`}
      onPress={() => navigate('AjudaColecao', { colecao: chave })}
      style={{ flexGrow: 1, flexBasis: 140 }}
    >
      <Avatar quadrado tom="acento" icone={iconeOu(icone, 'book-outline')} />
      <Coluna gap={2} style={{ flexGrow: 1 }}>
        <Texto tipo="destaque">{titulo}</Texto>
        <Texto tipo="legenda" linhas={4}>
          {descricao}
        </Texto>
      </Coluna>
      <Texto tipo="legenda" peso="bold" cor="acento">
        {quantos}
      </Texto>
    </Cartao>
  );
}
