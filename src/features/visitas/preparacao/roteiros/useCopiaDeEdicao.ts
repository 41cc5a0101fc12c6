import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { vigiarConta } from '@/core/session/conta';
import { emFila } from '@/core/umaVez';
import { useEstavel } from '@/ui/tela/useEstavel';
import { type EdicaoRoteiro, guardarEdicaoRoteiro, lerEdicaoRoteiro } from './edicao';

const PAUSA_MS = 300;

/** The procedure that is being typed, kept on the phone at every pause and whenever the editor is left. */
export function useCopiaDeEdicao(osId: number, queixar: (texto: string) => void) {
  const [copia, setCopia] = useState<EdicaoRoteiro | null>(null);
  const [lida, setLida] = useState(false);
  const porGravar = useRef<{ copia: EdicaoRoteiro; relogio: ReturnType<typeof setTimeout> }>(null);
  const [{ mesma }] = useState(vigiarConta);
  // One after the other, so that what is stored never goes back to an older text.
  const [gravar] = useState(() =>
    emFila(async (qual: EdicaoRoteiro, anterior?: boolean) => {
      if (mesma()) await guardarEdicaoRoteiro(await getDb(), osId, qual, anterior);
    }),
  );

  const gravarJa = useEstavel(async () => {
    const pendente = porGravar.current;
    if (!pendente) return;
    porGravar.current = null;
    clearTimeout(pendente.relogio);
    await gravar(pendente.copia).catch(() => queixar('A cópia local não pôde ser salva. Mantenha o editor aberto.'));
  });

  useEffect(() => {
    getDb()
      .then((bd) => lerEdicaoRoteiro(bd, osId))
      .then(setCopia, () => queixar('Não foi possível recuperar o rascunho local.'))
      .finally(() => setLida(true));
    const ouvinte = AppState.addEventListener('change', gravarJa);
    return () => {
      ouvinte.remove();
      void gravarJa();
    };
  }, [osId, queixar, gravarJa]);

  function editar(nova: EdicaoRoteiro) {
    clearTimeout(porGravar.current?.relogio);
    porGravar.current = { copia: nova, relogio: setTimeout(gravarJa, PAUSA_MS) };
    setCopia(nova);
  }

  /** Opens another copy; the one that was open becomes the previous one first. */
  async function trocar(nova: EdicaoRoteiro) {
    await gravarJa();
    if (copia)
      await gravar(copia, true).catch(() => {
        throw new Error('A cópia anterior não pôde ser guardada. Seu texto foi mantido.');
      });
    editar(nova);
    await gravarJa();
  }

  const lerAnterior = async () => lerEdicaoRoteiro(await getDb(), osId, true);
  return { copia, lida, editar, trocar, gravarJa, lerAnterior };
}
