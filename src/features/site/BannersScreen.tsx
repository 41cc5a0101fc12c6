/*
 * Lists the company's banners and lets the user switch them on or off, delete them, or open the
 * form for one. A single state value decides between list and form, so both live in the same route
 * and closing the form returns to a freshly read list. Switching and deleting go through the local
 * database and then read the list again, rather than patching what is on screen.
 */
import { useCallback, useState } from 'react';
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { radius, spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { type Banner, excluirBanner, ligarBanner, listarBanners } from './banners/banners';
import { EditorDoBanner } from './banners/EditorDoBanner';

/** The pictures from which the site's home page chooses: their list, or the form of one. */
export function BannersScreen() {
  const carga = useCarga(listarBanners);
  const { recarregar } = carga;
  // Undefined shows the list, an empty object opens the form for a new banner, and a full banner
  // opens it for editing. The empty object works because it is truthy.
  const [aberto, setAberto] = useState<Partial<Banner>>();
  const abrirNovo = () => setAberto({});
  const abrirEdicao = (banner: Banner) => setAberto(banner);
  // The form asks for a stable function, hence the useCallback. Leaving without saving passes
  // through here too, so the list is read again in either case.
  const fechar = useCallback(() => {
    setAberto(undefined);
    void recarregar();
  }, [recarregar]);

  // The new state is the opposite of the row's: ativo 1 asks for false, and 0 or any other value
  // asks for true. A falsy answer from ligarBanner means the change was not made, so the user is
  // told to sync and the list is left as it was.
  const alternar = useAcao(async ({ id, ativo }: Banner) => {
    if (await ligarBanner(await getDb(), id, ativo !== 1)) await recarregar();
    else alertar('Ainda não sincronizado', 'Sincronize antes de ligar ou desligar este banner.');
  });

  // A refusal in the dialog returns before the database is touched. The reload comes after the
  // delete has finished, otherwise the removed banner could still be read back.
  const excluir = useAcao(async ({ id, nome }: Banner) => {
    const texto = `"${nome}" será removido, e também sai das páginas onde estiver sendo usado.`;
    if (!(await confirmar('Excluir banner', texto, { sim: 'Excluir', destrutivo: true }))) return;
    await excluirBanner(await getDb(), id);
    await recarregar();
  });

  // This return has to stay below all the hooks, because React needs the same hooks in the same
  // order on each render, whether the form or the list is showing.
  if (aberto) return <EditorDoBanner banner={aberto} aoFechar={fechar} />;

  // The dot and the bin are buttons beside the pressable middle, not inside it, so touching them
  // does not open the form. The dot's label names what a touch will do, not the present state: a
  // banner with ativo 1 reads as Desligar.
  const linha = (banner: Banner) => (
    <Cartao key={banner.id} rente>
      <Linha gap={0}>
        <BotaoDeIcone
          icone="circle"
          tamanho={14}
          cor={banner.ativo === 1 ? 'sucesso' : 'apagado'}
          rotulo={`${banner.ativo === 1 ? 'Desligar' : 'Ligar'} ${banner.nome}`}
          onPress={() => alternar.executar(banner)}
        />
        <Toque onPress={() => abrirEdicao(banner)} style={estilos.meio}>
          <ImagemAutenticada source={{ uri: banner.imagem }} contentFit="cover" style={estilos.miniatura} />
          <Coluna flex gap={0}>
            <Texto tipo="destaque" linhas={1}>
              {banner.nome}
            </Texto>
            <Texto tipo="legenda" linhas={2}>
              {juntar([banner.imagem_mobile ? 'Com arte de celular' : 'Sem arte de celular', banner.link])}
            </Texto>
          </Coluna>
        </Toque>
        <BotaoDeIcone
          icone="trash-can-outline"
          cor="perigo"
          rotulo={`Excluir ${banner.nome}`}
          onPress={() => excluir.executar(banner)}
        />
      </Linha>
    </Cartao>
  );

  // The subtitle counts the banners once there is at least one. While loading, and for an empty
  // list, the optional chain gives undefined or 0, and both fall to the general text.
  return (
    <Tela
      titulo="Banners"
      subtitulo={carga.dados?.length ? `${carga.dados.length} no acervo` : 'Artes da página inicial'}
      barra="marca"
      menu
    >
      <Pagina>
        <Nota faixa="marca">
          <Texto>
            Este é o acervo das suas artes. Quais entram na página inicial, em que ordem e de quanto em quanto tempo
            trocam é escolhido no <Trecho peso="bold">Editor do site</Trecho>, no computador.
          </Texto>
        </Nota>
        <Button title="Novo banner" icone="plus" onPress={abrirNovo} />
        <Carga carga={carga}>
          {(banners) =>
            banners.length > 0 ? (
              banners.map(linha)
            ) : (
              <EmptyState iconName="image-outline" title="Nenhum banner ainda." />
            )
          }
        </Carga>
      </Pagina>
    </Tela>
  );
}

/**
 * The middle takes the width left over by the two icon buttons, and its vertical padding makes the
 * touch area taller than the 40-point thumbnail.
 */
const estilos = StyleSheet.create({
  meio: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.md },
  miniatura: { width: 64, height: 40, borderRadius: radius.sm },
});
