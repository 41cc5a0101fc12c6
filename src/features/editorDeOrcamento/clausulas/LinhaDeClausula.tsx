import type { ReactNode } from 'react';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { Moldura } from '../pecas/Moldura';
import type { Clausula } from './modelos';

type Props = { clausula: Clausula; inteira: boolean; aoAlternar: () => void; children: ReactNode };

/** A clause of a bank: a tap shows all of its text. Beneath it stands what can be done with it. */
export const LinhaDeClausula = ({ clausula, inteira, aoAlternar, children }: Props) => (
  <Moldura>
    <Toque aria-expanded={inteira} onPress={aoAlternar}>
      <Texto tipo="destaque">{clausula.titulo}</Texto>
      <Texto cor="secundario" linhas={inteira ? undefined : 2}>
        {clausula.texto}
      </Texto>
    </Toque>
    {children}
  </Moldura>
);
