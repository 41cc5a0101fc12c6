/*
 * Lists the banners and the articles for their operators, with buttons to create, edit, delete
 * and, for banners, reorder. Editing and creating change nothing here: they pass a record to
 * aoEditar, where an id of 0 marks a new one. Moving and deleting go straight to the service and
 * then call recarregar, since the lists are drawn from the conteudo prop and hold no copy to
 * update.
 */
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link } from '@/ui/widgets/Toque';
import {
  type ArtigoEditavel,
  type BannerEditavel,
  COLECAO_PADRAO,
  type Conteudo,
  erroDe,
  excluirConteudo,
  moverBanner,
} from './conteudo';
import { ImagemDoBanner } from './Foto';

/**
 * Labels for the situacao of a banner. A missing or unlisted one is shown as a dash.
 */
const SITUACOES: Readonly<Record<string, string>> = {
  no_ar: 'No ar',
  agendado: 'Agendado',
  expirado: 'Expirado',
  desligado: 'Desligado',
};

type Props<Registro> = { conteudo: Conteudo; aoEditar: (registro: Registro) => void; recarregar: () => Promise<void> };

function Acoes({
  lista,
  id,
  aoEditar,
  recarregar,
}: {
  /**
   * Selects both the wording of the question and the service path used by excluirConteudo.
   */
  lista: 'banners' | 'artigos';
  id: number;
  aoEditar: () => void;
  recarregar: () => unknown;
}) {
  // The order matters: nothing is deleted before the user confirms, and the list is read again
  // only after the deletion succeeded. A failed deletion skips the reload and is reported through
  // erroDe.
  const excluir = useAcao(
    async () => {
      const pergunta = lista === 'banners' ? 'Excluir este banner?' : 'Excluir este artigo?';
      if (!(await confirmar('Confirmar', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
      await excluirConteudo(lista, id);
      await recarregar();
    },
    { mensagem: erroDe },
  );
  return (
    <Linha gap="lg">
      <Link icone="pencil-outline" texto="Editar" onPress={aoEditar} />
      <Link icone="trash-can-outline" texto="Excluir" cor="perigo" onPress={excluir.executar} />
    </Linha>
  );
}

export function ListaDeBanners({ conteudo: { banners, telas }, aoEditar, recarregar }: Props<BannerEditavel>) {
  // Reloads after a successful move, because the numbers and arrows below follow the order of the
  // list as it was read.
  const mover = useAcao((id: number, direcao: 'subir' | 'descer') => moverBanner(id, direcao).then(recarregar), {
    titulo: 'Não moveu',
    mensagem: erroDe,
  });
  // Screens are shown by label and other kinds by their raw value. With telas { vendas: 'Vendas'
  // }, the screen 'vendas' gives 'tela: Vendas'; a key that is not in the map is shown as it is.
  const destinoDe = ({ destino_tipo: tipo, destino_valor: valor }: BannerEditavel) =>
    tipo === 'nenhum' ? 'sem toque' : `${tipo}: ${(tipo === 'tela' && telas[valor ?? '']) || valor}`;
  // Starts at the end of the carousel: with three banners posicao is 4, the last place that
  // FormularioDoBanner offers to a new one.
  const novo: BannerEditavel = {
    id: 0,
    titulo: '',
    imagem: '',
    imagem_url: '',
    destino_tipo: 'nenhum',
    destino_valor: '',
    posicao: banners.length + 1,
    ativo: true,
    inicio_em: '',
    fim_em: '',
  };
  // The position shown is the place in the list, not banner.posicao. Editing passes that same
  // number on, so the form opens on the position the user has just seen. The first banner can't go
  // up nor the last down, and a lone banner has both arrows disabled.
  return (
    <>
      <Texto tipo="legenda">Sem nenhum banner ativo, o carrossel não aparece no dashboard.</Texto>
      {banners.map((banner, i) => (
        <Cartao key={banner.id} style={{ gap: 8 }}>
          <ImagemDoBanner url={banner.imagem_url} />
          <Coluna gap={0}>
            <Texto tipo="destaque">{banner.titulo}</Texto>
            <Texto tipo="legenda">
              {SITUACOES[banner.situacao ?? ''] ?? '—'} · posição {i + 1} de {banners.length} · {destinoDe(banner)}
            </Texto>
          </Coluna>
          <Linha quebra entre gap={0}>
            <Linha gap={0}>
              <BotaoDeIcone
                icone="arrow-up"
                rotulo="Subir posição"
                disabled={i === 0}
                onPress={() => mover.executar(banner.id, 'subir')}
              />
              <BotaoDeIcone
                icone="arrow-down"
                rotulo="Descer posição"
                disabled={i === banners.length - 1}
                onPress={() => mover.executar(banner.id, 'descer')}
              />
            </Linha>
            <Acoes
              lista="banners"
              id={banner.id}
              aoEditar={() => aoEditar({ ...banner, posicao: i + 1 })}
              recarregar={recarregar}
            />
          </Linha>
        </Cartao>
      ))}
      <Button title="Novo banner" icone="plus" onPress={() => aoEditar(novo)} />
    </>
  );
}

export function ListaDeArtigos({ conteudo: { artigos }, aoEditar, recarregar }: Props<ArtigoEditavel>) {
  // Starts as a draft, so saving it does not publish it until the user turns that on. With five
  // articles its ordem is 5.
  const novo: ArtigoEditavel = {
    id: 0,
    titulo: '',
    resumo: '',
    slug: '',
    capa: '',
    capa_url: '',
    colecao: COLECAO_PADRAO,
    publicado: false,
    ordem: artigos.length,
    blocos: [],
  };
  // The block count covers the top level alone: a section with four blocks inside counts as one.
  return (
    <>
      <Texto tipo="legenda">A central de ajuda é pública e também abre pela web em /central-de-ajuda.</Texto>
      {artigos.map((artigo) => (
        <Cartao key={artigo.id} faixa={artigo.publicado ? 'sucesso' : 'neutro'} style={{ gap: 2 }}>
          <Texto tipo="destaque">{artigo.titulo}</Texto>
          <Texto tipo="legenda">
            {artigo.publicado ? 'Publicado' : 'Rascunho'} · {artigo.blocos?.length ?? 0} blocos
          </Texto>
          <Acoes lista="artigos" id={artigo.id} aoEditar={() => aoEditar(artigo)} recarregar={recarregar} />
        </Cartao>
      ))}
      <Button title="Novo artigo" icone="plus" onPress={() => aoEditar(novo)} />
    </>
  );
}
