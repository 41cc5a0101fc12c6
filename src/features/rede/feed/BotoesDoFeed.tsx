/*
 * Draws the buttons at the end of the feed's bar and the account menu that the last of them opens.
 * Most buttons go straight to a screen, while the menu is a transparent window over the feed whose
 * visibility is the one piece of state kept here. Whether the feed shows saved posts belongs to
 * the parent: this code reads the flag and calls back to switch it.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppStore } from '@/core/session/estado';
import { Janela } from '@/ui/folhas/Janela';
import { Veu } from '@/ui/folhas/Veu';
import { useAbrir } from '@/ui/navegacao/abrir';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { useElevado } from '@/ui/tema/cores';
import { radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

type Props = { salvos: boolean; toggleFavoritos: () => void };

/** The right end of the feed's bar, with the menu of the user's own account. */
export function BotoesDoFeed({ salvos, toggleFavoritos }: Props) {
  const tema = useTheme();
  const elevado = useElevado();
  const abrir = useAbrir();
  const { top } = useSafeAreaInsets();
  // Below 390 the search button keeps only its lens, to save room: a 375 screen shows no word, a
  // 393 one does. Its spoken label stays in both cases.
  const { width } = useWindowDimensions();
  // May be undefined when no user is loaded; the profile entry then closes the menu and opens
  // nothing.
  const userId = useAppStore(({ user }) => user?.id);
  const [menu, setMenu] = useState(false);
  // Each entry is icon, text and action. The icon is also the row's key, so no two entries may
  // share one. The third entry changes with salvos, offering the view that is not on show.
  const entradas: [NomeIcone, string, () => unknown][] = [
    ['account-outline', 'Ver meu perfil', () => userId && abrir('PerfilUsuario', { userId })],
    ['pencil-outline', 'Editar perfil', () => abrir('PerfilEditar')],
    salvos ? ['earth', 'Ver todos os posts', toggleFavoritos] : ['bookmark-outline', 'Posts salvos', toggleFavoritos],
    ['account-cancel-outline', 'Usuários bloqueados', () => abrir('Bloqueados')],
  ];
  const botao = (icone: NomeIcone, rotulo: string, onPress: () => void) => (
    <BotaoDaBarra icone={icone} rotulo={rotulo} onPress={onPress} style={estilos.botao} />
  );
  return (
    <>
      <Toque
        rotulo="Pesquisar na Rede"
        onPress={() => abrir('RedeBusca')}
        style={[estilos.busca, { backgroundColor: tema.bgMuted }]}
      >
        <Ico name="magnify" size={20} color="secundario" />
        {width >= 390 && (
          <Texto tipo="legenda" style={{ marginRight: 5 }}>
            Pesquisar
          </Texto>
        )}
      </Toque>
      {botao('account-plus-outline', 'Descobrir pessoas', () => abrir('Descobrir'))}
      {botao('message-text-outline', 'Mensagens', () => abrir('ChatList'))}
      <BellButton escopo="rede" />
      {botao('account-circle-outline', 'Minha conta na Rede', () => setMenu(true))}
      <Janela
        visible={menu}
        transparent
        animationType="fade"
        statusBarTranslucent
        onRequestClose={() => setMenu(false)}
      >
        <Veu onPress={() => setMenu(false)} style={{ backgroundColor: tema.bgOverlay }} />
        <View role="menu" style={[estilos.menu, elevado, { top: top + 56 }]}>
          {entradas.map(([icone, texto, acao]) => (
            <Toque
              key={icone}
              role="menuitem"
              style={estilos.entrada}
              onPress={() => {
                // Closes the menu first, so that its window does not lie over the screen the
                // action opens.
                setMenu(false);
                // Here menu is the value from the render that drew this row, so the line above
                // does not change it and the first tap passes. During the fade the rows are drawn
                // with menu false, and a second tap does nothing more.
                if (menu) acao();
              }}
            >
              <Ico name={icone} size={20} color="secundario" />
              <Texto tipo="destaque">{texto}</Texto>
            </Toque>
          ))}
        </View>
      </Janela>
    </>
  );
}

/**
 * The menu is placed from the right edge here, while its top is set inline because it depends on
 * the safe area: an inset of 24 puts it at 80.
 */
const estilos = StyleSheet.create({
  botao: { minWidth: 36, paddingHorizontal: 0 },
  busca: { flexDirection: 'row', alignItems: 'center', gap: 2, padding: 7, marginRight: 4, borderRadius: radius.full },
  menu: { position: 'absolute', right: spacing.md, paddingVertical: 6, borderRadius: radius.lg, ...shadow.lg },
  entrada: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, height: 46, paddingHorizontal: spacing.lg },
});
