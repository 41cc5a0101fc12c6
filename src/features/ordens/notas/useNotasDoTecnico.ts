import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { getDb } from '@/core/db/conexao';
import type { Ordem } from '@/negocio/ordens/registros';
import { alertar } from '@/platform/alertas';
import { salvarEdicaoOs } from '@/sync-rules/salvarEdicaoOs';
import { useEstavel } from '@/ui/tela/useEstavel';
import { podeDescartar, useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { exigirOs } from '../linhas';
import { falhaAoSalvar } from '../useOrdem';

const PAUSA_MS = 800;
const AVISO_MS = 2000;

/** The technician's notes, saved after each pause in the typing and at once when the screen or the app is left. */
export function useNotasDoTecnico(os: Ordem) {
  const guardadas = os.notas_tecnico ?? '';
  const [texto, setTexto] = useState(guardadas);
  const [situacao, setSituacao] = useState<'salvando' | 'salvo' | 'recusado'>();
  const notas = useRef({ digitadas: guardadas, salvas: guardadas }).current;
  const fila = useRef(Promise.resolve(true));
  const espera = useRef<ReturnType<typeof setTimeout>>(undefined);

  const gravar = useEstavel(async () => {
    const { digitadas, salvas } = notas;
    try {
      await salvarEdicaoOs(await getDb(), os.id, { notas_tecnico: salvas }, { notas_tecnico: digitadas });
      notas.salvas = digitadas;
      if (notas.digitadas === digitadas) setSituacao('salvo');
      return true;
    } catch (erro) {
      setSituacao('recusado');
      alertar('Notas preservadas na tela', falhaAoSalvar(erro));
      return false;
    }
  });
  /** One save after the other: each starts from what the one before stored. */
  const salvar = useEstavel(() => {
    clearTimeout(espera.current);
    espera.current = undefined;
    fila.current = fila.current.then(gravar);
    return fila.current;
  });

  // What a colleague wrote shows as long as nothing typed here waits. Read in turn with the saves: the screen's own
  // copy may be from before the last one.
  useEffect(() => {
    if (guardadas === notas.salvas) return;
    const acompanhar = async () => {
      const atuais = (await exigirOs(await getDb(), os.id)).notas_tecnico ?? '';
      if (notas.digitadas !== notas.salvas) return;
      Object.assign(notas, { digitadas: atuais, salvas: atuais });
      setTexto(atuais);
    };
    fila.current = fila.current.then(acompanhar).then(
      () => true,
      () => false,
    );
  }, [guardadas, notas, os.id]);

  useEffect(() => {
    if (situacao !== 'salvo') return;
    const aviso = setTimeout(() => setSituacao(undefined), AVISO_MS);
    return () => clearTimeout(aviso);
  }, [situacao]);

  useEffect(() => {
    const adiantar = () => void (espera.current && salvar());
    const ouvinte = AppState.addEventListener('change', adiantar);
    return () => {
      ouvinte.remove();
      adiantar();
    };
  }, [salvar]);

  useSairSemSalvar(situacao === 'salvando' || situacao === 'recusado', () =>
    situacao === 'recusado' ? podeDescartar({ texto: 'As últimas notas não foram salvas.' }) : salvar(),
  );

  const digitar = (novo: string) => {
    notas.digitadas = novo;
    setTexto(novo);
    setSituacao('salvando');
    clearTimeout(espera.current);
    espera.current = setTimeout(salvar, PAUSA_MS);
  };
  return { texto, situacao, digitar };
}
