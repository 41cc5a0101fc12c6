import { createContext, useContext, useLayoutEffect, useState } from 'react';
import { Modal, type ModalProps, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ouvirVoltarNaJanela } from '@/platform/historico';
import { SeFalhar } from '@/ui/tela/SeFalhar';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useElevado } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';

const Mostrada = createContext<boolean | undefined>(undefined);

/** Whether the window that stands over the screen is shown yet; undefined outside of one. */
export const useJanelaMostrada = () => useContext(Mostrada);

type Props = Omit<ModalProps, 'onShow' | 'onRequestClose'> & { onRequestClose?: () => void };

/** A window over the screen. Its fields know when they can have the keyboard, and what fails in it stays in it. */
export function Janela({ visible = true, children, ...janela }: Props) {
  const [mostrada, setMostrada] = useState(false);
  if (mostrada && !visible) setMostrada(false);
  // From its first moment: while it still rises, a quick "back" must not close what lies beneath it.
  const voltar = useEstavel(() => janela.onRequestClose?.());
  useLayoutEffect(() => (visible ? ouvirVoltarNaJanela(voltar) : undefined), [visible, voltar]);
  return (
    <Modal {...janela} visible={visible} onShow={() => setMostrada(true)}>
      <Mostrada value={mostrada}>
        <SeFalhar mostrar={(tentar) => <JanelaQueFalhou tentar={tentar} fechar={janela.onRequestClose} />}>
          {children}
        </SeFalhar>
      </Mostrada>
    </Modal>
  );
}

type PropsDaFalha = { tentar: () => void; fechar?: () => void };

function JanelaQueFalhou({ tentar, fechar }: PropsDaFalha) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[estilos.fundo, { backgroundColor: useTheme().bgOverlay }]}>
      <View
        role="alert"
        aria-live="polite"
        style={[estilos.caixa, useElevado(), { paddingBottom: bottom + spacing.xl }]}
      >
        <Texto tipo="titulo">Não foi possível mostrar esta janela</Texto>
        <Linha quebra>
          <Button title="Tentar de novo" onPress={tentar} />
          {fechar && <Button title="Fechar" variant="secondary" onPress={fechar} />}
        </Linha>
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  fundo: { flex: 1, justifyContent: 'flex-end' },
  caixa: { gap: spacing.lg, padding: spacing.xl, borderTopLeftRadius: radius.xxl, borderTopRightRadius: radius.xxl },
});
