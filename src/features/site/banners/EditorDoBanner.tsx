/*
 * The form for creating or editing one banner. The fields start from the banner received, and the
 * two pictures are sent as soon as they are chosen, leaving just their addresses in the form.
 * Saving checks the required fields, then creates or edits in the local database depending on
 * whether there is an id, and closes when that succeeds. Back, on the phone or in the title bar,
 * closes without saving.
 */
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useContorno } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { escolherArte, type TipoDeArte } from './arte';
import { type Banner, criarBanner, editarBanner } from './banners';

/**
 * An empty object is enough to start a new banner, since each field is optional.
 */
type Props = {
  /** Without an id, a new one. */
  banner: Partial<Banner>;
  /** A stable function. */
  aoFechar: () => void;
};

/**
 * The title and the subtitle read the banner received, not the fields, so typing a name does not
 * change the heading.
 */
export function EditorDoBanner({ banner, aoFechar }: Props) {
  // Missing and null values become empty strings, so the text inputs stay controlled and the
  // checks below can test for emptiness alone.
  const { dados, aoAbrir, campo, mudar } = useFormulario({
    nome: banner.nome ?? '',
    link: banner.link ?? '',
    imagem: banner.imagem ?? '',
    imagem_mobile: banner.imagem_mobile ?? '',
  });
  // The phone's back button would otherwise leave the whole route; here it returns to the list of
  // banners.
  useBotaoVoltar(aoFechar);

  // Both pictures share this action, told apart by its argument. It changes the form and not the
  // database, so a new picture still has to be saved.
  const enviarArte = useAcao(
    async (qual: TipoDeArte) => {
      const url = await escolherArte(qual);
      // Without an address the form keeps the picture it had. With one, a single field changes:
      // "desktop" writes imagem and "mobile" writes imagem_mobile.
      if (url) mudar(qual === 'desktop' ? { imagem: url } : { imagem_mobile: url });
    },
    {
      // Tracks progress by kind of picture, so that sending the phone's version puts the spinner
      // in that frame and not in both.
      porLinha: (qual) => qual,
      titulo: 'Sem conexão',
      mensagem:
        'A arte do banner é enviada para o servidor, então precisa de internet. Tente de novo quando estiver conectado.',
    },
  );
  // Produces the two props that differ by kind, ready to be spread into each picture card.
  const arte = (qual: TipoDeArte) => ({
    enviando: enviarArte.ocupadaEm(qual),
    onPress: () => enviarArte.executar(qual),
  });

  // Closing is the last step, so a failed check, a refused edit or a thrown error leaves the form
  // open with what was typed.
  const salvar = useAcao(
    async () => {
      // A name made of spaces counts as missing. The checks stop at the first problem, so an
      // untouched new form complains about the name and not yet about the picture.
      if (!dados.nome.trim()) return alertar('Falta o nome', 'Dê um nome ao banner para achá-lo depois.');
      if (!dados.imagem) return alertar('Falta a arte', 'Escolha a imagem para computador.');
      // The id decides between creating and editing. An edit receives the current fields together
      // with aoAbrir from the form, and a falsy result is reported as a banner that has not been
      // synced yet.
      if (!banner.id) await criarBanner(await getDb(), dados);
      else if (!(await editarBanner(await getDb(), banner.id, dados, aoAbrir)))
        return alertar(
          'Ainda não sincronizado',
          'Este banner foi criado agora e ainda não subiu. Sincronize antes de editá-lo.',
        );
      aoFechar();
    },
    { mensagem: 'Não foi possível salvar o banner.' },
  );

  // The phone picture is optional and has no check on saving, unlike the one for computers. The
  // link may stay blank too, and its keyboard does not capitalise, since addresses are usually
  // typed in lower case.
  return (
    <Tela
      titulo={banner.nome ?? 'Novo banner'}
      subtitulo={banner.id ? 'Editando' : 'Arte da página inicial'}
      barra="marca"
      voltar={aoFechar}
    >
      <Pagina>
        <Input {...campo('nome', 'Nome')} maxLength={120} helper="Só você vê. Serve para achar o banner depois." />
        <Arte
          titulo="Arte para computador"
          dica="Imagem larga, algo perto de 1920 × 600."
          uri={dados.imagem}
          {...arte('desktop')}
        />
        <Arte
          titulo="Arte para celular (opcional)"
          dica="Algo perto de 800 × 1000. Sem ela, o celular usa a arte larga encolhida — e o texto de dentro fica ilegível."
          uri={dados.imagem_mobile}
          {...arte('mobile')}
        />
        <Input
          {...campo('link', 'Link do destino')}
          maxLength={400}
          autoCapitalize="none"
          helper="Para onde vai quem tocar no banner. Em branco, ele não é clicável."
        />
        <Button
          title={banner.id ? 'Salvar alterações' : 'Criar banner'}
          size="lg"
          loading={salvar.ocupada}
          onPress={salvar.executar}
        />
      </Pagina>
    </Tela>
  );
}

/**
 * An empty uri means no picture has been chosen.
 */
type PropsDaArte = { titulo: string; dica: string; uri: string; enviando: boolean; onPress: () => void };

/**
 * The whole frame is the button, both for the first choice and for a replacement. While sending,
 * the spinner takes the place of the picture and the invitation, and the hint below stays.
 */
function Arte({ titulo, dica, uri, enviando, onPress }: PropsDaArte) {
  const borderColor = useContorno();
  // Used for the visible words and for the accessibility label, which adds the card's title so
  // that the two frames can be told apart when read aloud.
  const convite = uri ? 'Trocar arte' : 'Escolher da galeria';
  return (
    <Cartao titulo={titulo}>
      <Toque rotulo={`${titulo}: ${convite}`} onPress={onPress} style={[estilos.moldura, { borderColor }]}>
        {enviando ? (
          <Loading />
        ) : (
          <>
            {uri ? (
              <ImagemAutenticada source={{ uri }} contentFit="contain" style={estilos.imagem} />
            ) : (
              <Ico name="image-plus" size={32} color="marca" />
            )}
            <Texto cor="marca" peso="bold">
              {convite}
            </Texto>
          </>
        )}
      </Toque>
      <Texto tipo="legenda">{dica}</Texto>
    </Cartao>
  );
}

/**
 * The minimum height keeps an empty frame easy to touch. A chosen picture is 120 high by itself,
 * so the frame grows past the minimum to fit the invitation and the padding.
 */
const estilos = StyleSheet.create({
  moldura: {
    minHeight: 120,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.md,
  },
  imagem: { width: '100%', height: 120 },
});
