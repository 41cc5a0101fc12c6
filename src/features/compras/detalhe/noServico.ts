import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { idEmDia } from '../servico';

/** The order's id at the service, for something that the service does with it; where there is none, the user is told. */
export async function exigirNoServico(id: number) {
  const remoto = await idEmDia(await getDb(), id);
  if (!remoto)
    alertar(
      'Sincronize primeiro',
      'Este pedido ainda não foi sincronizado com o servidor. Conecte-se à internet e tente novamente.',
    );
  return remoto;
}
