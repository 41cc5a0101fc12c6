/*
 * Shows every notification on a screen of its own, with a count of the unread and an action that
 * marks them all. The handlers only write to the database and set no state here; count and rows
 * both come from what `useNotificacoes` delivers.
 */
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Tela } from '@/ui/tela/Tela';
import { spacing, useTheme } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Texto } from '@/ui/widgets/Texto';
import { Lista } from './Lista';
import { marcarLida, marcarTodasLidas, type Notificacao, naoLidas } from './notificacoes';
import { useNotificacoes } from './useNotificacoes';

/**
 * Stands outside the component so that it stays the same function between renders and the memoised
 * rows need not redraw.
 */
const ler = async (notificacao: Notificacao) => marcarLida(await getDb(), notificacao);
const lerTodas = async () => marcarTodasLidas(await getDb(), true);

/** All notifications and news, newest first. */
export function NotificacoesScreen() {
  const tema = useTheme();
  const carga = useNotificacoes();
  // Data not yet there counts as an empty list, so neither the count nor the action shows before
  // something unread is known.
  const n = naoLidas(carga.dados ?? []).length;
  return (
    <Tela
      titulo="Notificações"
      menu
      aba="Menu"
      acoes={n > 0 && <BotaoDaBarra rotulo="Todas lidas" onPress={lerTodas} />}
    >
      {n > 0 && (
        <Texto tipo="legenda" peso="semibold" style={[estilos.contagem, { backgroundColor: tema.bgMuted }]}>
          {plural(n, 'não lida', 'não lidas')}
        </Texto>
      )}
      <Carga carga={carga}>
        {(lista) => <Lista lista={lista} rodape={spacing.xxl} onPress={ler} recarregar={carga.recarregar} />}
      </Carga>
    </Tela>
  );
}

const estilos = StyleSheet.create({
  contagem: { paddingHorizontal: spacing.lg, paddingVertical: spacing.sm },
});
