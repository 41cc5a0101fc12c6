/*
 * Holds what the help screens share: a centred column, two ways of going back, and small display
 * parts such as the article list. The list's rows open an article by its slug, so screens pass
 * data and need no press handler of their own.
 */
import { StyleSheet } from 'react-native';
import { type Destino, useNavegacao } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { SEM_CONEXAO } from './regras';

/** A column that stays readable on a wide screen. */
export const coluna = (maxWidth: number) => ({ flexGrow: 1, width: '100%', maxWidth, alignSelf: 'center' }) as const;

/** Back, or home where there is no way back. */
export function useVoltar() {
  const navegacao = useNavegacao();
  // The history is asked at the moment of the press, not at render, so the answer fits where the
  // user is by then.
  return () => (navegacao.canGoBack() ? navegacao.goBack() : navegacao.navigate('Home'));
}

/** One level up, whatever the way in. The page that is left goes out of the history, or "back" would run in a circle. */
export function useSubir(...acima: Destino) {
  const navegacao = useNavegacao();
  return useEstavel(() => {
    // Going back has to come first, because it removes the page being left; after navigate it
    // would remove the destination instead. With no history, as when the app opened on this page,
    // only navigate runs.
    if (navegacao.canGoBack()) navegacao.goBack();
    navegacao.navigate(...acima);
  });
}

export const SemConexao = ({ aoTentar }: { aoTentar: () => void }) => (
  <EmptyState iconName="wifi-off" title={SEM_CONEXAO} actionLabel="Tentar de novo" onAction={aoTentar} />
);

export const Titulo = ({ texto }: { texto: string }) => (
  <Texto role="heading" tipo="titulo" style={{ marginTop: spacing.sm }}>
    {texto}
  </Texto>
);

/**
 * The text doubles as the key, so the texts of one call must differ.
 */
export const Medidas = ({ textos }: { textos: string[] }) => (
  <Linha quebra gap="xs">
    {textos.map((texto) => (
      <Badge key={texto} tom="neutro" label={texto} />
    ))}
  </Linha>
);

/**
 * Kept to the fields a row draws, so the most-read entries, which carry no summary, fit as well as
 * full ones.
 */
type Entrada = { slug: string; titulo: string; resumo?: string | null };

/**
 * Without comResumo the rows get null and show the title alone, even if the entries hold a
 * summary. The slug is the key and must be unique within the list.
 */
export function ListaDeArtigos({ artigos, comResumo }: { artigos: readonly Entrada[]; comResumo?: boolean }) {
  return (
    <Cartao rente style={{ paddingVertical: spacing.xs }}>
      {artigos.map(({ slug, titulo, resumo }) => (
        <LinhaArtigo key={slug} slug={slug} titulo={titulo} resumo={comResumo ? resumo : null} />
      ))}
    </Cartao>
  );
}

function LinhaArtigo({ slug, titulo, resumo }: Entrada) {
  const { navigate } = useNavegacao();
  return (
    <Toque onPress={() => navigate('AjudaArtigo', { slug })} style={estilos.linha}>
      <Ico name="file-document-outline" size={20} color="acento" />
      <Coluna flex gap={2}>
        <Texto tipo="destaque">{titulo}</Texto>
        {resumo ? (
          <Texto cor="secundario" linhas={2}>
            {resumo}
          </Texto>
        ) : null}
      </Coluna>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
});
