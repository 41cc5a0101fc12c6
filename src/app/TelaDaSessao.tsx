import { DrawerStatusContext } from '@react-navigation/drawer';
import { DrawerActions, useIsFocused } from '@react-navigation/native';
import { Fragment, type ReactNode, useContext, useState } from 'react';
import { useAppStore } from '@/core/session/estado';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { SeFalhar } from '@/ui/tela/SeFalhar';
import { Tela } from '@/ui/tela/Tela';

type Props = { children: ReactNode };

/** In the place of a screen that failed. */
function TelaQueFalhou({ tentar }: { tentar: () => void }) {
  const { canGoBack, dispatch } = useNavegacao();
  const voltar = canGoBack();
  const comMenu = useContext(DrawerStatusContext) !== undefined;
  const abrirMenu = () => dispatch(DrawerActions.openDrawer());
  return (
    <Tela
      titulo="Tela indisponível"
      voltar={voltar}
      menu={comMenu && !voltar}
      acoes={comMenu && voltar && <BotaoDaBarra icone="menu" rotulo="Menu" onPress={abrirMenu} />}
    >
      <EmptyState
        iconName="alert-circle-outline"
        title="Não foi possível mostrar esta tela"
        description="O resto do aplicativo continua funcionando."
        actionLabel="Tentar de novo"
        onAction={tentar}
      />
    </Tela>
  );
}

/** Around every screen: what fails in it stays in it. */
export const layoutDaTela = ({ children }: Props) => (
  <SeFalhar mostrar={(tentar) => <TelaQueFalhou tentar={tentar} />}>{children}</SeFalhar>
);

function TelaDaSessao({ children }: Props) {
  const empresa = useAppStore((estado) => estado.simulandoEmpresa);
  const emFoco = useIsFocused();
  // One that nobody looks at waits: it would ask the service in the customer's name.
  const [vista, setVista] = useState(empresa);
  if (emFoco && vista !== empresa) setVista(empresa);
  return vista === empresa && <Fragment key={empresa}>{layoutDaTela({ children })}</Fragment>;
}

/**
 * A simulated login changes the session under the open screens. They stay open, and start afresh: what they had read
 * for one user must be neither shown to the other nor saved under their name.
 */
export const layoutDaSessao = ({ children }: Props) => <TelaDaSessao>{children}</TelaDaSessao>;
