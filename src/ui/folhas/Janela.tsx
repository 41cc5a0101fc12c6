import { createContext, useContext, useState } from 'react';
import { Modal, type ModalProps } from 'react-native';

const Mostrada = createContext<boolean | undefined>(undefined);

/** Whether the window that stands over the screen is shown yet; undefined outside of one. */
export const useJanelaMostrada = () => useContext(Mostrada);

/** A window over the screen. Its fields know when they can have the keyboard. */
export function Janela({ visible = true, children, ...janela }: Omit<ModalProps, 'onShow'>) {
  const [mostrada, setMostrada] = useState(false);
  if (mostrada && !visible) setMostrada(false);
  return (
    <Modal {...janela} visible={visible} onShow={() => setMostrada(true)}>
      <Mostrada value={mostrada}>{children}</Mostrada>
    </Modal>
  );
}
