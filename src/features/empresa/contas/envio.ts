import { naoExiste } from '@/core/session/api';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import { nomear } from '@/core/sync/identidade';
import { idDoAparelho } from '@/core/sync/lote';
import { lembrarSemNome } from '@/core/sync/semNome';
import { contaJaCriada } from './jaCriada';

export const enviarConta: EnvioDeAlteracao = async (
  { bd, api },
  { id: alteracao, entidade_id: id, operacao },
  { _depois_de, ...dados },
  repetida,
) => {
  const caminho = `/contas-bancarias/${id}`;
  if (operacao === 'create') {
    // A creation that a screen has already tried keeps the key with which it left then.
    const client_uuid = dados.client_uuid ?? `${await idDoAparelho(bd)}:contas_bancarias:${alteracao}`;
    const criada = repetida && typeof _depois_de === 'number' && (await contaJaCriada(api, dados, _depois_de));
    const nome =
      criada || (await api.post<{ id?: number } | null>('/contas-bancarias', { ...dados, client_uuid })).data?.id;
    if (nome) await bd.transacao((tx) => nomear(tx, 'contas_bancarias', id, Number(nome)));
    else await lembrarSemNome(bd, 'contas_bancarias', id, dados);
  } else if (operacao === 'delete')
    await api.delete(caminho).catch((erro: unknown) => {
      if (!naoExiste(erro)) throw erro;
    });
  else if (Object.keys(dados).every((chave) => chave === 'id' || chave === 'padrao') && dados.padrao === true)
    await api.post(`${caminho}/padrao`);
  else await api.put(caminho, { ...dados, id });
};
