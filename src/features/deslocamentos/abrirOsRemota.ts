import { getDb } from '@/core/db/conexao';
import { osPorIdRemoto } from '@/core/sync/nomes/localizar';
import type { Perguntar } from '@/ui/folhas/controleDialogo';

/** Opens the order that the service knows by this id; on the phone it may have another, or not be there yet. */
export async function abrirOsRemota(id: number, abrirOs: (osLocalId: number) => void, perguntar: Perguntar) {
  const os = await osPorIdRemoto(await getDb(), Number(id));
  if (os) return abrirOs(os.id);
  await perguntar({
    titulo: 'Atendimento não disponível no aparelho',
    mensagem: 'Aguarde a atualização para abrir a OS.',
  });
}
