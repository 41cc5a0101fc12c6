import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';

type Props = { titulo: string; rotuloDeFechar?: string; onClose: () => void; rodape?: ReactNode; children: ReactNode };

/** An open sheet of the day's route: its title beside "Fechar", what scrolls, and what stays beneath. */
export const FolhaDaRota = ({ titulo, rotuloDeFechar, onClose, rodape, children }: Props) => (
  <Folha visible onClose={onClose}>
    <Linha>
      <Texto tipo="titulo" role="heading" flex>
        {titulo}
      </Texto>
      <Link texto="Fechar" rotulo={rotuloDeFechar} onPress={onClose} />
    </Linha>
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={{ gap: spacing.md, paddingVertical: spacing.md }}
    >
      {children}
    </ScrollView>
    {rodape}
  </Folha>
);
