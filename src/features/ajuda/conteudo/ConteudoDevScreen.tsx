/*
 * Lists, creates and edits banners and help articles on one screen. A single state value says
 * which item is open: while it is set, a form takes the place of the tabs and lists, and clearing
 * it brings back the tab chosen before, since that choice lives in the same component. One query
 * feeds the lists and the forms, and a finished save runs it again.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { COR_BOTAO } from '@/features/inicio/banners/destinos';
import { alertar } from '@/platform/alertas';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Abas } from '@/ui/widgets/Abas';
import { useVoltar } from '../central/pecas';
import { type ArtigoEditavel, type BannerEditavel, buscarConteudo, erroDe, SEM_CONTEUDO } from './conteudo';
import { FormularioDoArtigo } from './FormularioDoArtigo';
import { FormularioDoBanner } from './FormularioDoBanner';
import { ListaDeArtigos, ListaDeBanners } from './Listas';

const ABAS = [
  { key: 'banners', label: 'Banners do dashboard' },
  { key: 'artigos', label: 'Artigos da ajuda' },
];

/**
 * Exactly one of the two is present. Declaring the other as undefined lets both be destructured
 * together, and testing banner then settles the type of artigo.
 */
type Edicao = { banner: BannerEditavel; artigo?: undefined } | { artigo: ArtigoEditavel; banner?: undefined };

/** Where the platform's operators keep the banners and the help articles. */
export function ConteudoDevScreen() {
  const { dados: conteudo = SEM_CONTEUDO, estado, erro, recarregar } = useConsulta(buscarConteudo);
  // Kept in an effect so that the alert comes once for each new error and not on every render.
  useEffect(() => {
    if (erro !== undefined) alertar('Não foi possível carregar', erroDe(erro));
  }, [erro]);
  const [aba, setAba] = useState('banners');
  const [edicao, setEdicao] = useState<Edicao>();
  const voltar = useVoltar();

  if (edicao) {
    const { banner, artigo } = edicao;
    // Each opening makes a new edicao object and this function keeps the one it was created with,
    // so identity tells two openings apart, even of the same item. If form A is closed while
    // saving and B is opened, B stays; the lists are reloaded either way.
    const aoSalvar = () => {
      // A save that ends late closes no other form than its own.
      setEdicao((atual) => (atual === edicao ? undefined : atual));
      void recarregar();
    };
    // An item without an id counts as new, which gives 'Novo banner' or 'Novo artigo'; with one,
    // the title starts with 'Editar'.
    return (
      <Moldura
        titulo={`${(banner ?? artigo).id ? 'Editar' : 'Novo'} ${banner ? 'banner' : 'artigo'}`}
        fechar={() => setEdicao(undefined)}
      >
        {banner ? (
          <FormularioDoBanner inicial={banner} conteudo={conteudo} aoSalvar={aoSalvar} />
        ) : (
          <FormularioDoArtigo inicial={artigo} conteudo={conteudo} aoSalvar={aoSalvar} />
        )}
      </Moldura>
    );
  }
  return (
    <Tela titulo="Banners e ajuda" voltar={voltar} acento={COR_BOTAO}>
      <Abas opcoes={ABAS} valor={aba} aoMudar={setAba} />
      {estado === 'carregando' ? (
        <Loading fullscreen />
      ) : (
        <Pagina>
          {aba === 'banners' ? (
            <ListaDeBanners conteudo={conteudo} recarregar={recarregar} aoEditar={(banner) => setEdicao({ banner })} />
          ) : (
            <ListaDeArtigos conteudo={conteudo} recarregar={recarregar} aoEditar={(artigo) => setEdicao({ artigo })} />
          )}
        </Pagina>
      )}
    </Tela>
  );
}

/** The arrow and the phone's back key both close the form, without a question. */
function Moldura({ titulo, fechar, children }: { titulo: string; fechar: () => void; children: ReactNode }) {
  // Called here and not in the screen, where it would come after a condition, which hooks do not
  // allow; this way it is in force only while a form is mounted.
  useBotaoVoltar(fechar);
  return (
    <Tela titulo={titulo} voltar={fechar} acento={COR_BOTAO}>
      {children}
    </Tela>
  );
}
