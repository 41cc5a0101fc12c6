import { useIsFocused } from '@react-navigation/native';
import { Fragment, type ReactNode, useState } from 'react';
import { useAppStore } from '@/core/session/estado';

type Props = { children: ReactNode };

function TelaDaSessao({ children }: Props) {
  const empresa = useAppStore((estado) => estado.simulandoEmpresa);
  const emFoco = useIsFocused();
  // One that nobody looks at waits: it would ask the service in the customer's name.
  const [vista, setVista] = useState(empresa);
  if (emFoco && vista !== empresa) setVista(empresa);
  return vista === empresa && <Fragment key={empresa}>{children}</Fragment>;
}

/**
 * A simulated login changes the session under the open screens. They stay open, and start afresh: what they had read
 * for one user must be neither shown to the other nor saved under their name.
 */
export const layoutDaSessao = ({ children }: Props) => <TelaDaSessao>{children}</TelaDaSessao>;
