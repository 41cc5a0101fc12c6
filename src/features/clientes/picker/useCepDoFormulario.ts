/*
 * Runs one postal-code lookup at a time and reports its progress for display. Each call first
 * cancels the lookup before it, then starts a new one only for eight digits; `cancelar` holds that
 * clean-up, which unmounting also runs.
 */
import { useEffect, useRef, useState } from 'react';
import { consultarCep, type EnderecoDoCep } from '../endereco/consultas';

const LIMITE_MS = 6000;
const AVISO_MS = 3000;

type Situacao = { status: 'loading' | 'ok' | 'err'; mensagem: string } | null;

const NAO_ENCONTRADO = 'CEP não encontrado. Preencha manualmente.';
const SEM_CONEXAO = 'Não foi possível buscar o CEP. Verifique sua conexão.';

/** Looks up complete postal codes, and tells how it goes. Only the answer for the newest one counts. */
export function useCepDoFormulario(aoAchar: (endereco: EnderecoDoCep) => void) {
  const [situacao, setSituacao] = useState<Situacao>(null);
  const cancelar = useRef<() => void>(undefined);
  useEffect(() => () => cancelar.current?.(), []);

  const buscarCEP = async (digitos: string) => {
    cancelar.current?.();
    if (digitos.length !== 8) return setSituacao((antes) => (antes?.status === 'err' ? antes : null));
    const controle = new AbortController();
    // A cancelled lookup can also end as undefined, so this flag keeps it from being told as a
    // lost connection. The time limit leaves it true, so that failure is told.
    let atual = true;
    // A list, so that `cancelar` also stops the clock of the success message added later.
    const relogios = [setTimeout(() => controle.abort(), LIMITE_MS)];
    cancelar.current = () => {
      atual = false;
      controle.abort();
      for (const relogio of relogios) clearTimeout(relogio);
    };
    setSituacao({ status: 'loading', mensagem: '⏳ Buscando endereço...' });
    // A failure is told beneath the field.
    const endereco = await consultarCep(digitos, controle.signal).catch(() => undefined);
    if (!atual) return;
    if (!endereco) return setSituacao({ status: 'err', mensagem: endereco === null ? NAO_ENCONTRADO : SEM_CONEXAO });
    aoAchar(endereco);
    setSituacao({ status: 'ok', mensagem: 'Endereço preenchido automaticamente' });
    relogios.push(setTimeout(() => setSituacao(null), AVISO_MS));
  };
  return { situacao, buscarCEP };
}
