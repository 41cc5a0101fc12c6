import type { Armazem, Registro } from '@service/base/armazem';
import { encerrarVisitasDaOs } from '@service/features/agenda/visitaDaOs';
import { baixarEstoque } from '@service/features/catalogo/estoque';
import { gerarComissoes } from '@service/features/contratos/comissoes';
import { gerarGarantia } from '@service/features/garantias/daOs';

/** What an order leaves behind once it is concluded, on a phone or by its client. Of an open one, nothing. */
export function aposConcluir(armazem: Armazem, empresa: number, os: Registro) {
  encerrarVisitasDaOs(armazem, empresa, os);
  gerarComissoes(armazem, empresa, os);
  gerarGarantia(armazem, empresa, os);
  baixarEstoque(armazem, empresa, os);
}
