import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { AppState } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { aoSincronizar } from '@/core/sync/eventos';
import { alertar } from '@/platform/alertas';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { podeDescartar, useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { rotuloDaConta } from '../textos';
import { contarFalha } from './contexto';
import type { Editor, Perda } from './editor';

const PERGUNTAS: Record<Perda, { titulo: string; texto: string }> = {
  rascunho: {
    titulo: 'Descartar rascunho?',
    texto: 'O orçamento ainda não foi salvo. Se sair agora, o rascunho será descartado.',
  },
  itens: {
    titulo: 'Sair sem salvar?',
    texto:
      'Você editou um item (ex.: fornecedor, marca, catálogo) mas ainda não tocou em "Salvar". Se sair agora, essa edição será perdida.',
  },
  campos: {
    titulo: 'Sair sem salvar?',
    texto: 'Você alterou o orçamento mas ainda não tocou em "Salvar". Se sair agora, essas alterações serão perdidas.',
  },
};

function useSaida(editor: Editor) {
  const navegacao = useNavegacao();
  const { liberar } = useSairSemSalvar(true, async () => {
    const perda = editor.perda();
    if (perda && !(await podeDescartar({ ...PERGUNTAS[perda], sair: 'Sair sem salvar' }))) return false;
    await editor.sair().catch((erro) => contarFalha(erro, { fixa: 'Não foi possível desfazer as alterações.' }));
    const { routeNames } = navegacao.getState();
    if (perda !== 'rascunho' || !routeNames.includes('OrcamentosList')) return true;
    // What lies beneath may show the draft that is gone.
    liberar();
    navegacao.reset({ routes: [{ name: 'OrcamentosList' }] });
    return false;
  });
}

/** Ties an open quote to the life of its screen: other screens, synchronisations, the background, leaving. */
export function useVida(editor: Editor) {
  useSaida(editor);

  useEffect(() => {
    const fundo = AppState.addEventListener('change', (estado) => estado !== 'active' && void editor.guardarCopia());
    const texto = 'Recuperamos o que você estava digitando e ainda não tinha salvo. Confira e toque em "Salvar".';
    const aviso = editor.recuperado ? setTimeout(() => alertar('Orçamento recuperado', texto), 400) : undefined;
    return () => {
      fundo.remove();
      clearTimeout(aviso);
      void editor.guardarCopia();
    };
  }, [editor]);

  useFocusEffect(
    useCallback(() => {
      const { pendingContaBancaria: conta, setPendingContaBancaria } = useAppStore.getState();
      if (conta) {
        editor.mudar({ contaBancariaId: conta.id, contaBancariaLabel: rotuloDaConta(conta) });
        setPendingContaBancaria(null);
      }
      const reler = () => void editor.reler().catch(() => undefined); // what is shown stays
      reler();
      return aoSincronizar(reler);
    }, [editor]),
  );
}
