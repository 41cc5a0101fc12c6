import type { Armazem } from '@service/base/armazem';
import { EMPRESA_DEMO } from '@service/demo';
import type { Banco } from '@/core/db/banco';
import { inserir, type Registro } from '@/core/db/linhas';

/** Gives the demo company records of a table until it has so many. */
export const encherServico = (armazem: Armazem, tabela: string, total: number, registro: (n: number) => Registro) =>
  armazem.transacao(() => {
    for (let n = armazem.listar(EMPRESA_DEMO, tabela).length; n < total; n++)
      armazem.gravar(EMPRESA_DEMO, tabela, registro(n));
  });

/** Adds so many rows to a phone's database. */
export const encherBanco = (bd: Banco, tabela: string, quantas: number, registro: (n: number) => Registro) =>
  bd.transacao(async (tx) => {
    for (let n = 0; n < quantas; n++) await inserir(tx, tabela, registro(n));
  });
