import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Keyboard, KeyboardAvoidingView, ScrollView, type ScrollViewProps, TextInput, View } from 'react-native';
import { emOrdem, formularios, type Percurso, PercursoDoFormulario } from './percurso';

/** Room for the field that a `Queixa` stands beneath. */
const ACIMA_DO_ERRO = 96;

type Props = Omit<ScrollViewProps, 'ref'> & {
  ref?: Ref<ScrollView | null>;
  /** Stays in sight beneath the form, above the keyboard. */
  rodape?: ReactNode;
};

/**
 * Complaints often stand above the button that was pressed, out of sight: `irAoTopo` brings the first fields back. It
 * jumps, as browsers end a glide too early when the complaint appears above them meanwhile.
 */
export function useRolagem() {
  const rolagem = useRef<ScrollView | null>(null);
  return { rolagem, irAoTopo: () => rolagem.current?.scrollTo({ y: 0, animated: false }) };
}

/**
 * A scrolling form. When the keyboard opens, the focused field moves to the top: what follows it, such as the button
 * that sends the form, stays in sight. Enter goes to the next field, and `irAoPrimeiroErro` to the first faulty one.
 */
export function Formulario({ ref, rodape, children, ...rolagem }: Props) {
  const lista = useRef<ScrollView>(null);
  const conteudo = useRef<View>(null);
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => lista.current);

  const [percurso] = useState((): Percurso => {
    const campos: Percurso['campos'] = new Set();
    const ordenados = async () => (conteudo.current ? emOrdem(campos, conteudo.current) : []);
    return {
      campos,
      async avancar(atual) {
        const todos = (await ordenados()).map(({ campo }) => campo);
        const seguinte = todos.slice(todos.indexOf(atual) + 1).find(({ entrada }) => entrada);
        if (seguinte) seguinte.entrada?.focus();
        else atual.entrada?.blur();
      },
      async mostrarErro() {
        const primeiro = (await ordenados()).find(({ campo }) => campo.comErro);
        if (primeiro) lista.current?.scrollTo({ y: Math.max(0, primeiro.y - ACIMA_DO_ERRO) });
      },
    };
  });
  useEffect(() => {
    formularios.add(percurso);
    return () => void formularios.delete(percurso);
  }, [percurso]);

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
        <View ref={conteudo} collapsable={false} style={{ flexGrow: 1 }}>
          <PercursoDoFormulario value={percurso}>{children}</PercursoDoFormulario>
        </View>
      </ScrollView>
      {rodape}
    </KeyboardAvoidingView>
  );
}
