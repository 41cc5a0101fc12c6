/*
 * Shows a row of tabs and reports which one was pressed, keeping no selection of its own. The
 * caller holds `valor` and has to change it in `aoMudar`, or the highlight stays where it was.
 * Each tab compares its key with `valor`, and from that follow its colours, its underline and what
 * a screen reader is told.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { rolagemLateral } from '@/platform/rolagemLateral';
import { useTom } from '@/ui/tema/cores';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Badge } from './Badge';
import { Ico, type NomeIcone } from './Ico';
import { Texto, Trecho } from './Texto';
import { ALVO, Toque } from './Toque';

/**
 * `key` is also React's key for the tab, so it must be unique within `opcoes`.
 */
export type PropsDeEscolha<K> = {
  /** A tab's `marca` follows its label, in green. */
  opcoes: readonly { key: K; label: string; icone?: NomeIcone; contagem?: number; marca?: string }[];
  /**
   * With null, undefined or a key that no option has, no tab is highlighted.
   */
  valor: K | null | undefined;
  /**
   * Also called when the tab that is already active is pressed.
   */
  aoMudar: (key: K) => void;
};

/**
 * `justas` moves them closer, and `empilhadas` puts each icon above its label, where that lets all of them fit a narrow
 * phone. Children follow the last one.
 */
type Props<K> = PropsDeEscolha<K> & { justas?: boolean; empilhadas?: boolean; children?: ReactNode };

/** The pages of one screen, beneath its bar; they scroll sideways when they do not fit. */
export function Abas<K extends string | number>({ opcoes, valor, aoMudar, justas, empilhadas, children }: Props<K>) {
  const tema = useTheme();
  const acento = useTom();
  return (
    <View style={[estilos.faixa, { backgroundColor: tema.bgCard, borderBottomColor: tema.border }]}>
      <ScrollView
        ref={rolagemLateral}
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={estilos.abas}
      >
        {opcoes.map(({ key, label, icone, contagem, marca }) => {
          const ativa = key === valor;
          const cor = ativa ? 'acento' : 'secundario';
          // The order of styles matters: `empilhada` comes after `justas`, so its side padding of
          // 5 wins when both are set. The underline keeps its width and merely turns transparent
          // on inactive tabs, so that nothing shifts on a change. A `contagem` of 0 shows no
          // badge, just like an absent one.
          return (
            <Toque
              key={key}
              role="tab"
              aria-selected={ativa}
              onPress={() => aoMudar(key)}
              style={[
                estilos.aba,
                justas && { paddingHorizontal: spacing.xs },
                empilhadas && estilos.empilhada,
                { borderBottomColor: ativa ? acento.cor : 'transparent' },
              ]}
            >
              {icone && <Ico name={icone} size={18} color={cor} />}
              <Texto cor={cor} peso="bold" tamanho={empilhadas ? 'xs' : undefined}>
                {label}
                {marca ? <Trecho cor="sucesso">{marca}</Trecho> : null}
              </Texto>
              {contagem ? <Badge size="sm" tom={ativa ? 'acento' : 'neutro'} label={String(contagem)} /> : null}
            </Toque>
          );
        })}
        {children}
      </ScrollView>
    </View>
  );
}

/**
 * `flexGrow` on both the content and the tabs lets a few tabs share the full width; when they need
 * more than that, the content outgrows the view and scrolls.
 */
const estilos = StyleSheet.create({
  faixa: { borderBottomWidth: StyleSheet.hairlineWidth },
  abas: { flexGrow: 1, paddingHorizontal: spacing.xs },
  aba: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: ALVO,
    minHeight: 46,
    paddingHorizontal: spacing.md,
    borderBottomWidth: 3,
  },
  empilhada: { flexDirection: 'column', gap: 0, paddingHorizontal: 5, paddingTop: 6, paddingBottom: 2 },
});
