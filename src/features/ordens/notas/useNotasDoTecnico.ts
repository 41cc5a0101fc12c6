import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { salvarEdicaoOs } from '@/negocio/ordens/edicao';
import { type Rascunho, useRascunho } from '@/negocio/ordens/rascunho';
import type { Ordem } from '@/negocio/ordens/registros';
import { alertar } from '@/platform/alertas';
import { useEstavel } from '@/ui/tela/useEstavel';
import { podeDescartar, useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { exigirOs } from '../linhas';
import { falhaAoSalvar } from '../useOrdem';

const PAUSA_MS = 800;
const AVISO_MS = 2000;

export type Notas = { digitadas: string; salvas: string };

/**
 * The technician's notes, saved after each pause in the typing and at once when the screen or the app is left. What a
 * phone that goes off had not saved yet is saved when they are opened again.
 */
export function useNotasDoTecnico(os: Ordem, rascunho: Rascunho<Notas>) {
  const guardadas = os.notas_tecnico ?? '';
  const { valor, mudar } = useRascunho<Notas>(
    rascunho,
    () => ({ digitadas: guardadas, salvas: guardadas }),
    ({ digitadas, salvas }) => digitadas !== salvas,
  );
  const [situacao, setSituacao] = useState<'salvando' | 'salvo' | 'recusado'>();
  const notas = useRef({ ...valor }).current;
  const anotar = useEstavel((novas: Partial<Notas>) => mudar(Object.assign(notas, novas)));
  const fila = useRef(Promise.resolve(true));
  const espera = useRef<ReturnType<typeof setTimeout>>(undefined);

  const gravar = useEstavel(async (calado: boolean) => {
    const { digitadas, salvas } = notas;
    try {
      await salvarEdicaoOs(await getDb(), os.id, { notas_tecnico: salvas }, { notas_tecnico: digitadas });
      anotar({ salvas: digitadas });
      if (notas.digitadas === digitadas) setSituacao('salvo');
      return true;
    } catch (erro) {
      setSituacao('recusado');
      if (!calado) alertar('Notas preservadas na tela', falhaAoSalvar(erro));
      return false;
    }
  });
  /** One save after the other: each starts from what the one before stored. */
  const salvar = useEstavel(({ calado = false } = {}) => {
    clearTimeout(espera.current);
    espera.current = undefined;
    fila.current = fila.current.then(() => gravar(calado));
    return fila.current;
  });

  // What a colleague wrote shows as long as nothing typed here waits. Read in turn with the saves: the screen's own
  // copy may be from before the last one.
  useEffect(() => {
    if (guardadas === notas.salvas) return;
    const acompanhar = async () => {
      const atuais = (await exigirOs(await getDb(), os.id)).notas_tecnico ?? '';
      if (notas.digitadas !== notas.salvas) return;
      anotar({ digitadas: atuais, salvas: atuais });
    };
    fila.current = fila.current.then(acompanhar).then(
      () => true,
      () => false,
    );
  }, [guardadas, notas, os.id, anotar]);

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

  const retomar = useEstavel(() => {
    if (notas.digitadas === notas.salvas) return;
    if (notas.digitadas === guardadas) anotar({ salvas: guardadas });
    else void salvar();
  });
  useEffect(retomar, [retomar]);

  useSairSemSalvar(situacao === 'salvando' || situacao === 'recusado', async () => {
    const recusadas = situacao === 'recusado';
    // What stood in the way may have been decided since.
    if (await salvar({ calado: recusadas })) return true;
    if (!recusadas) return false;
    const descartadas = await podeDescartar({ texto: 'As últimas notas não foram salvas.' });
    if (descartadas) anotar({ digitadas: notas.salvas });
    return descartadas;
  });

  const digitar = (novo: string) => {
    anotar({ digitadas: novo });
    setSituacao('salvando');
    clearTimeout(espera.current);
    espera.current = setTimeout(() => salvar(), PAUSA_MS);
  };
  return { texto: valor.digitadas, situacao, digitar };
}
