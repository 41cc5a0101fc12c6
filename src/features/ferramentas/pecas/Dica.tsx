import type { ReactNode } from 'react';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';

/** Advice beside a result; `children` is its text. */
export const Dica = ({ children }: { children: ReactNode }) => (
  <Nota>
    <Texto>{children}</Texto>
  </Nota>
);
