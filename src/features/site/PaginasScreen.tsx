/*
 * Lists the site's text pages and the templates for new ones, and swaps to an editor when a page
 * is opened. Pages come from the service, and creating one also needs it. The creation returns the
 * new list, which is put into the query's data directly, and the new page, which is opened at
 * once. The page held in state decides between list and editor, and the query is marked inactive
 * while the editor is showing.
 */
import { useCallback, useState } from 'react';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { EditorDaPagina } from './paginas/EditorDaPagina';
import { buscarPaginas, criarPagina, estaPublicada, faltaRevisar, type PaginaSite } from './paginas/paginas';
import { PrecisaDeInternet } from './pecas';

/** The site's text pages: their list, or the editor of one. */
export function PaginasScreen() {
  // The setter itself serves as the opening function: a page opens the editor, and undefined goes
  // back to the list.
  const [aberta, abrir] = useState<PaginaSite>();
  // The dependency list can be empty because React keeps a state setter the same for the life of
  // the component.
  const fechar = useCallback(() => abrir(undefined), []);
  // Closing the editor turns ativa back to true. The hook stays mounted all along, since the
  // editor is returned by this same component.
  const consulta = useConsulta(buscarPaginas, { ativa: !aberta });
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  // Before the first answer dados is missing, so both lists start empty and the code below can map
  // and count them freely.
  const { paginas = [], modelos = [] } = consulta.dados ?? {};

  // Takes a template's slug, or undefined for a blank page. The template cards and the dashed
  // button all run this action, but only the button shows its progress.
  const criar = useAcao(
    async (modelo: string | undefined) => {
      // The current list goes in and the list to show comes back, so no second fetch is made. It
      // is stored before the editor opens, which means the new page is already in the list on
      // return. If no new page comes back, the list is still updated and the editor stays closed.
      const { lista, nova } = await criarPagina(paginas, modelo);
      consulta.mudar(() => lista);
      if (nova) abrir(nova);
    },
    { titulo: 'Sem conexão', mensagem: 'As páginas são salvas no servidor — tente de novo com internet.' },
  );

  // The key ties the editor's state to one page, so a different id starts a fresh editor instead
  // of keeping the earlier page's fields.
  if (aberta) return <EditorDaPagina key={aberta.id} pagina={aberta} aoFechar={fechar} />;

  // Built on each render but shown only when the query has neither an error nor a first load
  // pending. The empty text needs both lists to be empty: with no pages and two templates the sum
  // is 2, and the templates speak for themselves.
  const lista = (
    <>
      <Texto cor="secundario">Aparecem como link no rodapé do seu site e no rodapé das propostas que você envia.</Texto>
      {paginas.map((pagina) => (
        <LinhaDaPagina key={pagina.id} pagina={pagina} onPress={() => abrir(pagina)} />
      ))}
      {modelos.length > 0 && <Texto tipo="rotulo">Começar de um modelo</Texto>}
      {modelos.map(({ slug, titulo, desc }) => (
        <Cartao key={slug} onPress={() => criar.executar(slug)}>
          <Linha gap="md">
            <Ico name="file-plus-outline" size={22} color="marca" />
            <Coluna flex gap={2}>
              <Texto tipo="destaque">{titulo}</Texto>
              <Texto tipo="legenda">{desc}</Texto>
            </Coluna>
          </Linha>
        </Cartao>
      ))}
      <Button
        title="+ Criar página em branco"
        variant="outline"
        style={{ borderStyle: 'dashed' }}
        loading={criar.ocupada}
        onPress={() => criar.executar(undefined)}
      />
      {paginas.length + modelos.length === 0 && (
        <Texto cor="secundario" centro>
          Nenhuma página ainda.
        </Texto>
      )}
    </>
  );

  // The loading view stands outside the scrolling page, while the error stays inside it, so
  // pulling down can retry as well as the panel's button.
  return (
    <Tela titulo="Páginas" subtitulo="Política, termos e quem somos" barra="marca" menu>
      {consulta.estado === 'carregando' ? (
        <Loading fullscreen />
      ) : (
        <Pagina refreshControl={refreshControl}>
          {consulta.erro ? <PrecisaDeInternet aoTentar={consulta.recarregar} /> : lista}
        </Pagina>
      )}
    </Tela>
  );
}

/**
 * The dot and the second line follow the same test, so a green dot comes with an address and a
 * grey one with the draft text. The unreviewed mark is separate and can appear on a published page
 * too.
 */
const LinhaDaPagina = ({ pagina, onPress }: { pagina: PaginaSite; onPress: () => void }) => (
  <Cartao onPress={onPress}>
    <Linha gap="md">
      <Ico name="circle" size={10} color={estaPublicada(pagina) ? 'sucesso' : 'apagado'} />
      <Coluna flex gap={0}>
        <Texto tipo="destaque">
          {pagina.titulo}
          {faltaRevisar(pagina) && <Trecho cor="aviso">{'  não revisada'}</Trecho>}
        </Texto>
        <Texto tipo="legenda" linhas={1}>
          {estaPublicada(pagina) ? pagina.url : 'Rascunho — ninguém vê ainda'}
        </Texto>
      </Coluna>
      <Ico name="chevron-right" size={22} color="apagado" />
    </Linha>
  </Cartao>
);
