import type { ReactNode } from 'react';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';

/** A text beneath its label; without one, nothing. */
export const Bloco = ({ rotulo, children }: { rotulo: string; children: ReactNode }) =>
  children ? (
    <Coluna gap="xs">
      <Texto tipo="rotulo">{rotulo}</Texto>
      {typeof children === 'string' ? <Texto>{children}</Texto> : children}
    </Coluna>
  ) : null;
