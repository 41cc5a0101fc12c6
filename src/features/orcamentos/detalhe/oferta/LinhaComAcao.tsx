import { StyleSheet } from 'react-native';
import { type Cor, useContorno } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

type Props = { titulo: string; detalhe: string; acao?: string; cor?: Cor; onPress: () => void };

/** A product or an offer, with the word for what a tap does to it. */
export const LinhaComAcao = ({ titulo, detalhe, acao, cor = 'acento', onPress }: Props) => (
  <Toque onPress={onPress} style={[estilos.linha, { borderColor: useContorno() }]}>
    <Coluna flex gap={0}>
      <Texto tipo="destaque" linhas={2}>
        {titulo}
      </Texto>
      <Texto tipo="legenda">{detalhe}</Texto>
    </Coluna>
    {acao ? (
      <Texto cor={cor} peso="bold">
        {acao}
      </Texto>
    ) : null}
  </Toque>
);

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
