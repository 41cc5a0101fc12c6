/*
 * Lays out a message box with an icon at the left and title, text and children stacked beside it,
 * all tinted by a single `tom`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from './Arranjo';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';

/**
 * Tones without an entry, such as the default "info", fall back to "information-outline" in
 * `Aviso`.
 */
const ICONES: Record<string, NomeIcone> = {
  perigo: 'alert-circle-outline',
  aviso: 'alert-outline',
  sucesso: 'check-circle-outline',
};

type Props = {
  tom?: Cor;
  titulo?: string;
  texto?: string;
  /**
   * Takes precedence over the icon that belongs to the tone.
   */
  icone?: NomeIcone;
  /** Beneath the text: a `Link`, a list. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A tinted message within a page, which a screen reader announces. */
export function Aviso({ tom = 'info', titulo, texto, icone, children, style }: Props) {
  const cores = useTom(tom);
  // Only "perigo" gets the alert role; the other tones rely on the polite live region. An empty
  // title or text takes no room, and the caller's `style` comes last, so it can override the tint.
  return (
    <Linha
      topo
      role={tom === 'perigo' ? 'alert' : undefined}
      aria-live="polite"
      style={[estilos.aviso, { backgroundColor: cores.fundo, borderColor: cores.borda }, style]}
    >
      <Ico name={icone ?? ICONES[tom] ?? 'information-outline'} size={20} color={cores.texto} />
      <Coluna flex gap={2}>
        {titulo ? (
          <Texto cor={tom} peso="bold">
            {titulo}
          </Texto>
        ) : null}
        {texto ? <Texto>{texto}</Texto> : null}
        {children}
      </Coluna>
    </Linha>
  );
}

const estilos = StyleSheet.create({ aviso: { padding: spacing.md, borderWidth: 1, borderRadius: radius.md } });
