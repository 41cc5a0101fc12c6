import { StyleSheet } from 'react-native';
import { useTom } from '@/ui/tema/cores';
import { radius, shadow, spacing } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque, type ToqueProps } from '@/ui/widgets/Toque';

type Props = Omit<ToqueProps, 'children' | 'style'> & {
  rotulo: string;
  icone?: NomeIcone;
  /** Writes `rotulo` out beside the icon. */
  comTexto?: boolean;
};

/** A screen's main action, for the `flutuante` of `Tela`. */
export const Fab = ({ icone = 'plus', comTexto, ...toque }: Props) => (
  <Toque {...toque} style={[estilos.botao, { backgroundColor: useTom().cheio }]}>
    <Ico name={icone} size={24} color="branco" />
    {comTexto && (
      <Texto tipo="destaque" peso="bold" cor="branco">
        {toque.rotulo}
      </Texto>
    )}
  </Toque>
);

const estilos = StyleSheet.create({
  botao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 56,
    paddingHorizontal: spacing.lg,
    borderRadius: radius.full,
    ...shadow.md,
  },
});
