/*
 * Pieces shared by the site's screens: copying a text to the clipboard, a tappable address built
 * on that, and the notice for a screen that could not load.
 */
import * as Clipboard from 'expo-clipboard';
import { alertar } from '@/platform/alertas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useAcao } from '@/ui/tela/useAcao';
import { Linha } from '@/ui/widgets/Arranjo';
import { Nota } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

/**
 * Gives back just the function that runs the action. The caller supplies both the text to copy and
 * the words of the alert.
 */
export const useCopiar = () =>
  useAcao(async (texto: string, aviso: string) => {
    // Awaited first, so "Copiado" is not announced when the clipboard call fails.
    await Clipboard.setStringAsync(texto);
    alertar('Copiado', aviso);
  }).executar;

export function EnderecoCopiavel({ url, aviso }: { url: string; aviso: string }) {
  const copiar = useCopiar();
  return (
    <Toque onPress={() => copiar(url, aviso)}>
      <Nota faixa="marca">
        <Linha>
          <Ico name="link-variant" color="secundario" />
          <Texto linhas={1} flex>
            {url}
          </Texto>
          <Texto cor="marca" peso="bold">
            Copiar
          </Texto>
        </Linha>
      </Nota>
    </Toque>
  );
}

export const PrecisaDeInternet = ({ aoTentar }: { aoTentar: () => void }) => (
  <EmptyState
    iconName="wifi-off"
    title="Não foi possível carregar. Esta tela precisa de internet."
    actionLabel="Tentar de novo"
    onAction={aoTentar}
  />
);
