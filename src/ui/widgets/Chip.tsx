import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { type Cor, useContorno, useTom } from '@/ui/tema/cores';
import { radius, useEscuro, useTheme } from '@/ui/tema/tema';
import { Coluna, Linha } from './Arranjo';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';
import { Toque } from './Toque';

type Props = {
  label: string;
  selected: boolean;
  onPress: () => void;
  /** One of a group, chosen by itself, or the door to more choices. */
  role?: 'radio' | 'checkbox' | 'button';
  onLongPress?: () => void;
  icone?: NomeIcone;
  /** In the icon's place: a small `Avatar`. */
  sinal?: ReactNode;
  /** While it is chosen. */
  cor?: Cor;
  disabled?: boolean;
  /** For a gloved hand: taller, and it fills its share of the line. */
  grande?: boolean;
};

/** A small choice: a filter above a list, an option of a form. */
export function Chip({ label, selected, role = 'radio', icone, sinal, cor, grande, ...toque }: Props) {
  const tema = useTheme();
  const tom = useTom(cor);
  const solto = { backgroundColor: useEscuro() ? tema.bgMuted : tema.bgCard, borderColor: useContorno() };
  const letra = selected ? tom.texto : 'texto';
  return (
    <Toque
      {...toque}
      role={role}
      aria-checked={role === 'button' ? undefined : selected}
      style={[
        estilos.chip,
        grande && estilos.grande,
        selected ? { backgroundColor: tom.fundo, borderColor: tom.texto } : solto,
      ]}
    >
      {sinal}
      {icone && <Ico name={icone} size={16} color={letra} />}
      <Texto cor={letra} peso={selected ? 'bold' : 'medium'} style={{ flexShrink: 1 }}>
        {label}
      </Texto>
    </Toque>
  );
}

type PropsDoGrupo = { rotulo?: string; dica?: string; children: ReactNode };

/** Chips that belong together, in as many lines as they need. */
export const GrupoDeChips = ({ rotulo, dica, children }: PropsDoGrupo) => (
  <Coluna role="group" aria-label={rotulo}>
    {rotulo ? <Texto tipo="rotulo">{rotulo}</Texto> : null}
    {dica ? <Texto cor="secundario">{dica}</Texto> : null}
    <Linha quebra>{children}</Linha>
  </Coluna>
);

const estilos = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 36,
    maxWidth: '100%',
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  grande: { flexGrow: 1, justifyContent: 'center', minHeight: 46, borderRadius: radius.md },
});
