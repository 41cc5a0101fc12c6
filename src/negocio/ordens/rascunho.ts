import { useState } from 'react';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { ehRegistro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { vigiarConta } from '@/core/session/conta';
import { useEstavel } from '@/ui/tela/useEstavel';

// What a technician has typed and not saved yet. It outlives the screen and the app, and goes with the account's data.

export type Rascunho<Valor> = { chave: string; guardado: Valor | null };

/** Of a form about an order or, with `sobre`, about a visit. */
export async function lerRascunho<Valor>(
  bd: Banco,
  formulario: string,
  id: number,
  sobre: 'atendimento' | 'visita' = 'atendimento',
): Promise<Rascunho<Valor>> {
  const chave = `${sobre}_rascunho:${formulario}:${id}`;
  const guardado = lerJson(await configGet(bd, chave));
  return { chave, guardado: ehRegistro(guardado) ? (guardado as Valor) : null };
}

/** A form's values, written down at each change for as long as they hold something worth keeping. */
export function useRascunho<Valor>(
  { chave, guardado }: Rascunho<Valor>,
  vazio: (anterior?: Valor) => Valor,
  preenchido: (valor: Valor) => boolean,
) {
  const [valor, setValor] = useState<Valor>(() => ({ ...vazio(), ...guardado }));
  const [ultimo] = useState({ valor, conta: vigiarConta() });

  async function anotar(novo: Valor) {
    const bd = await getDb();
    if (!ultimo.conta.mesma()) return;
    await (preenchido(novo) ? configSet(bd, chave, JSON.stringify(novo)) : configApagar(bd, chave));
  }

  const mudar = useEstavel((campos: Partial<Valor>) => {
    ultimo.valor = { ...ultimo.valor, ...campos };
    setValor(ultimo.valor);
    anotar(ultimo.valor).catch(() => undefined); // the text stays on the screen, and the next change tries again
  });

  /** The answer and the end of its draft are one change, so that a restart never offers it a second time. */
  async function entregar(guardar: (tx: Banco) => Promise<unknown>) {
    await (await getDb()).transacao(async (tx) => {
      await guardar(tx);
      await configApagar(tx, chave);
    });
    ultimo.valor = vazio(ultimo.valor);
    setValor(ultimo.valor);
    anotar(ultimo.valor).catch(() => undefined); // a key hit meanwhile has noted the answer once more
  }

  return { valor, mudar, entregar };
}
