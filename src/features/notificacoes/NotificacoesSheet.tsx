/*
 * Fills the draggable sheet with a head, two tabs and a list. One load supplies everything: its
 * notifications are split into system and news, and the unread counts are derived from the two
 * parts at each render. Presses write to the database, and a press on a row may also close the
 * sheet and navigate. In the network's scope there are no tabs and all that was loaded counts as
 * system.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDb } from '@/core/db/conexao';
import type { EscopoNotificacoes } from '@/core/session/estado';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { useCor } from '@/ui/tema/cores';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { abrirDestinoDaNotificacao, enderecoDaRede } from './enderecos';
import { type FolhaAberta, FolhaArrastavel } from './FolhaArrastavel';
import { Lista } from './Lista';
import {
  ehNovidade,
  enderecoDe,
  marcarLida,
  marcarNovidadesLidas,
  marcarRedeLida,
  marcarTodasLidas,
  type Notificacao,
  naoLidas,
} from './notificacoes';
import { useNotificacoes } from './useNotificacoes';

type Props = { visible: boolean; onClose: () => void; escopo?: EscopoNotificacoes };

/** What a bell opens: the user's notifications and the platform's news, or the network's notifications alone. */
export function NotificacoesSheet({ visible, onClose, escopo = 'todas' }: Props) {
  return (
    <FolhaArrastavel visible={visible} onClose={onClose}>
      {(folha) => <Conteudo escopo={escopo} folha={folha} />}
    </FolhaArrastavel>
  );
}

const SEM_NOVIDADES = {
  titulo: 'Nenhuma novidade ainda',
  texto: 'As novidades e melhorias do Brovela App aparecem aqui.',
};

function Conteudo({ escopo, folha }: { escopo: EscopoNotificacoes; folha: FolhaAberta }) {
  // The sheet is as tall as the window but pushed down, so its last rows would lie out of reach.
  // With 120 hidden and an inset of 34, the list leaves 154 plus the usual spacing free.
  const { bottom } = useSafeAreaInsets();
  const navegacao = useNavegacao();
  const carga = useNotificacoes(escopo);
  // Also the list's `key`, so changing tabs mounts a fresh list that starts at the top instead of
  // keeping the other tab's scroll position.
  const [aba, setAba] = useState<'sistema' | 'novidades'>('sistema');

  // Empty in every state but `pronto`, so the counts are zero and the button for marking is absent
  // until the data is there.
  const todas = carga.estado === 'pronto' ? carga.dados : [];
  const daRede = escopo === 'rede';
  const sistema = daRede ? todas : todas.filter((notificacao) => !ehNovidade(notificacao));
  // Empty in the network's scope, where the tabs are not drawn either, so `aba` stays at
  // `sistema`.
  const novidades = daRede ? [] : todas.filter(ehNovidade);
  // Counts the system part only. With three unread there and two unread news, the head shows 3 and
  // the news tab shows 2.
  const n = naoLidas(sistema).length;

  // Marks the notification as read whether or not it leads anywhere. One without an address of the
  // network leaves the sheet open.
  const abrir = async (notificacao: Notificacao) => {
    await marcarLida(await getDb(), notificacao);
    const endereco = enderecoDaRede(enderecoDe(notificacao));
    // Navigation is handed to `fechar` instead of being called here, so it starts after the sheet
    // has slid out and does not happen underneath it.
    if (endereco) folha.fechar(() => abrirDestinoDaNotificacao(navegacao, endereco));
  };
  // The network's scope passes exactly the notifications on display. The other call is reached
  // only from the system tab, since the button is withheld on the news tab.
  const lerTodas = async () => {
    const bd = await getDb();
    await (daRede ? marcarRedeLida(bd, sistema) : marcarTodasLidas(bd, false));
  };
  // Opening the tab is what marks the news as read; no button is needed. The tab changes before
  // the write, so the press shows at once, and nothing is written when no news is unread.
  const verNovidades = async () => {
    setAba('novidades');
    if (naoLidas(novidades).length > 0) await marcarNovidadesLidas(await getDb());
  };
  return (
    <>
      <Topo
        titulo={daRede ? 'Notificações do BrovelaBook' : 'Notificações'}
        n={n}
        lerTodas={aba === 'sistema' && n > 0 ? lerTodas : undefined}
        folha={folha}
      />
      {!daRede && (
        <View role="tablist" style={estilos.abas}>
          <Aba nome="Sistema" n={n} ativa={aba === 'sistema'} onPress={() => setAba('sistema')} />
          <Aba nome="Novidades" n={naoLidas(novidades).length} ativa={aba === 'novidades'} onPress={verNovidades} />
        </View>
      )}
      <Carga carga={carga}>
        {() => (
          <Lista
            key={aba}
            naFolha
            lista={aba === 'sistema' ? sistema : novidades}
            vazia={aba === 'novidades' ? SEM_NOVIDADES : undefined}
            rodape={folha.oculto + bottom + spacing.lg}
            onPress={abrir}
            recarregar={carga.recarregar}
          />
        )}
      </Carga>
    </>
  );
}

/**
 * `lerTodas` may be `undefined` but not left out, so a caller has to decide whether the button
 * appears.
 */
type PropsDoTopo = { titulo: string; n: number; lerTodas: (() => void) | undefined; folha: FolhaAberta };

/**
 * Only the head carries the drag gesture, which leaves vertical movement over the list to its own
 * scrolling. The close button wraps `fechar` in a function of its own, so that nothing passed
 * along with the press can be taken for `depois`.
 */
function Topo({ titulo, n, lerTodas, folha }: PropsDoTopo) {
  const tema = useTheme();
  return (
    <GestureDetector gesture={folha.arrastar}>
      <View>
        <View style={[estilos.alca, { backgroundColor: tema.border }]} />
        <View style={estilos.topo}>
          <View style={estilos.titulos}>
            <Texto tamanho="lg" peso="bold" role="heading" linhas={2} style={estilos.titulo}>
              {titulo}
            </Texto>
            {n > 0 && (
              <Texto tamanho="xs" peso="bold" cor="branco" centro linhas={1} style={estilos.selo}>
                {n > 99 ? '99+' : n}
              </Texto>
            )}
          </View>
          {lerTodas && (
            <Button title="Marcar lidas" size="sm" variant="ghost" onPress={lerTodas} style={estilos.acao} />
          )}
          <Toque rotulo="Fechar" onPress={() => folha.fechar()} style={estilos.fechar}>
            <Ico name="close" size={22} color="secundario" />
          </Toque>
        </View>
      </View>
    </GestureDetector>
  );
}

type PropsDaAba = { nome: string; n: number; ativa: boolean; onPress: () => void };

/**
 * The count is part of the label, as in "Sistema (3)", and vanishes at zero. The line beneath is
 * there for both tabs and changes only its colour, so nothing moves when the choice does.
 */
function Aba({ nome, n, ativa, onPress }: PropsDaAba) {
  const tema = useTheme();
  const marca = useCor('marca');
  return (
    <Toque
      role="tab"
      aria-selected={ativa}
      onPress={onPress}
      style={[estilos.aba, { borderBottomColor: ativa ? marca : tema.border }]}
    >
      <Texto peso="semibold" cor={ativa ? marca : 'secundario'}>
        {n > 0 ? `${nome} (${n})` : nome}
      </Texto>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  alca: { alignSelf: 'center', width: 40, height: 4, borderRadius: radius.full, marginTop: spacing.sm },
  topo: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingLeft: spacing.lg,
    paddingRight: spacing.xs,
  },
  titulos: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  titulo: { flexShrink: 1 },
  selo: {
    flexShrink: 0,
    minWidth: 22,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 11,
    overflow: 'hidden',
    backgroundColor: palette.red,
  },
  acao: { paddingHorizontal: spacing.sm },
  fechar: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  abas: { flexDirection: 'row' },
  aba: { flex: 1, minHeight: 46, alignItems: 'center', justifyContent: 'center', borderBottomWidth: 2 },
});
