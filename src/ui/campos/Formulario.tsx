import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import { Keyboard, KeyboardAvoidingView, ScrollView, type ScrollViewProps, TextInput, View } from 'react-native';

type Props = Omit<ScrollViewProps, 'ref'> & {
  ref?: Ref<ScrollView | null>;
  /** Stays in sight beneath the form, above the keyboard. */
  rodape?: ReactNode;
};

/** Complaints often stand above the button that was pressed, out of sight: `irAoTopo` brings the first fields back. */
export function useRolagem() {
  const rolagem = useRef<ScrollView | null>(null);
  return { rolagem, irAoTopo: () => rolagem.current?.scrollTo({ y: 0 }) };
}

/**
 * A scrolling form. When the keyboard opens, the focused field moves to the top: what follows it, such as the button
 * that sends the form, stays in sight.
 */
export function Formulario({ ref, rodape, children, ...rolagem }: Props) {
  const lista = useRef<ScrollView>(null);
  const conteudo = useRef<View>(null);
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => lista.current);

  useEffect(() => {
    const ouvinte = Keyboard.addListener('keyboardDidShow', () => {
      // One moment later the form has its new height.
      setTimeout(() => {
        const campo = TextInput.State.currentlyFocusedInput();
        if (conteudo.current) campo?.measureLayout(conteudo.current, (_x, y) => lista.current?.scrollTo({ y: y - 24 }));
      }, 100);
    });
    return () => ouvinte.remove();
  }, []);

  return (
    <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
      <ScrollView ref={lista} keyboardShouldPersistTaps="handled" showsVerticalScrollIndicator={false} {...rolagem}>
        <View ref={conteudo} style={{ flexGrow: 1 }}>
          {children}
        </View>
      </ScrollView>
      {rodape}
    </KeyboardAvoidingView>
  );
}
