import type { Banco } from '@/core/db/banco';
import { alertar } from '@/platform/alertas';
import { semOs } from '@/registros/numeros';
import type { Navegacao } from '@/ui/navegacao/rotas';
import { acionarGarantia, botoesDaOs, buscarMudancas } from '../acionamento';
import { type NovaGarantia, registrarGarantia } from '../registro';
import type { ProximaEtapa } from './etapas';

/** Registers the warranty and takes the next step; tells the user what came of it. A refusal is thrown. */
export async function confirmar(
  bd: Banco,
  navegador: Pick<Navegacao, 'navigate'>,
  registro: NovaGarantia,
  { etapa, prioridade, data_prevista, descricao }: ProximaEtapa,
): Promise<{ garantiaId: number; osId?: number }> {
  const { id: garantiaId, noServico } = await registrarGarantia(bd, registro);
  let osId: number | undefined;
  if (etapa === 'os') {
    const pedido = { prioridade, data_prevista, descricao };
    // Only the service opens the order, so it must know the warranty.
    const os = noServico ? await acionarGarantia(garantiaId, pedido).catch(() => undefined) : undefined;
    osId = os?.ok ? os.os_id : undefined;
    if (osId) {
      const texto = `Garantia registrada e OS ${semOs(os?.os_numero)} criada com sucesso!`;
      alertar('Pronto!', texto, botoesDaOs(navegador, osId));
    } else alertar('Garantia registrada!', 'Não foi possível criar a OS agora. Tente pelo menu OS.');
  } else if (etapa === 'concluido') alertar('Pronto!', 'Garantia registrada, com a conclusão do serviço anotada.');
  else alertar('Garantia registrada!', 'A garantia está ativa.');
  if (noServico) void buscarMudancas();
  return { garantiaId, osId };
}
