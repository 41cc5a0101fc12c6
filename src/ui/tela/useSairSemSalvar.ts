import { CommonActions, useNavigation, usePreventRemove, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useRef } from 'react';
import { confirmar } from '@/ui/folhas/confirmar';
import { useEstavel } from './useEstavel';

type Pergunta = { titulo?: string; texto?: string; sair?: string; ficar?: string };

/** Whether unsaved input may go. */
export const podeDescartar = ({
  titulo = 'Descartar alterações?',
  texto = 'Os dados preenchidos serão perdidos.',
  sair = 'Descartar',
  ficar = 'Continuar editando',
}: Pergunta = {}) => confirmar(titulo, texto, { sim: sair, nao: ficar, destrutivo: true });

/** What closes a sheet by the back key, a tap beside it or its cross, all easily hit by mistake: `alterado`, it asks first. */
export const fecharComPergunta = (alterado: boolean, fechar: () => void) => async () => {
  if (!alterado || (await podeDescartar())) fechar();
};

/**
 * While a form is `alterado`, whatever would close its screen (the arrow, the back key, a navigation) asks first. A
 * function in place of the texts asks in its own way, and resolves to whether the screen may go.
 *
 *   const { liberar } = useSairSemSalvar(alterado);
 *   await salvar(); liberar(); navigation.goBack();
 */
export function useSairSemSalvar(alterado: boolean, pergunta?: Pergunta | (() => Promise<boolean>)) {
  const navigation = useNavigation();
  const liberado = useRef(false);
  const perguntando = useRef(false);

  usePreventRemove(alterado, async ({ data }) => {
    if (liberado.current) return navigation.dispatch(data.action);
    if (perguntando.current) return;
    perguntando.current = true;
    try {
      const sai = await (typeof pergunta === 'function' ? pergunta() : podeDescartar(pergunta));
      // A save that ended beneath the question has closed the screen already.
      if (sai && !liberado.current) navigation.dispatch(data.action);
    } finally {
      perguntando.current = false;
    }
  });

  /** From now on the screen goes without a question, as after a save. */
  const liberar = useCallback(() => {
    liberado.current = true;
  }, []);
  return { liberar };
}

/**
 * The same for a form that the menu opens. Such a page stays when another takes its place, so the question comes then:
 * a no leads back to the form, a yes takes away what was typed. Pages `deIdaEVolta` lead back by themselves.
 */
export function useDeixarSemSalvar(
  alterado: boolean,
  descartar: () => void,
  { deIdaEVolta = [], ...pergunta }: Pergunta & { deIdaEVolta?: readonly string[] } = {},
) {
  const navigation = useNavigation();
  const { name } = useRoute();
  const perguntar = useEstavel(async (aberta: string | undefined) => {
    if (!alterado || (aberta && deIdaEVolta.includes(aberta))) return;
    if (await podeDescartar(pergunta)) descartar();
    else navigation.dispatch(CommonActions.navigate(name));
  });
  useEffect(() => {
    let pagina = navigation;
    while (pagina.getState()?.type !== 'drawer') {
      const acima = pagina.getParent();
      if (!acima) return;
      pagina = acima;
    }
    return pagina.addListener('blur', () => {
      const { routes, index } = pagina.getState() ?? { routes: [], index: 0 };
      void perguntar(routes[index]?.name);
    });
  }, [navigation, perguntar]);
}
