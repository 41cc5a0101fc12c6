import { ehRegistro } from '@/core/db/linhas';
import { naoExiste } from '@/core/session/api';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import { idDoAparelho } from '@/core/sync/lote';
import { lembrarSemNome } from '@/core/sync/semNome';
import { sobreAtual } from '@/core/sync/sobreAtual';
import { concluir } from '@/core/sync/tentativas';
import type { Trabalho } from '@/core/sync/trabalho';
import { contaJaCriada } from './jaCriada';
import { abrirFormulario, type DadosDaConta } from './regras';

/** The service takes an account whole. Gives what it got. */
export async function enviarSobreAtual(
  api: Trabalho['api'],
  id: number,
  dados: DadosDaConta,
  mudados?: readonly string[],
): Promise<DadosDaConta> {
  const { data } = await api.get<unknown>('/contas-bancarias');
  const atual = Array.isArray(data) ? data.filter(ehRegistro).find((conta) => Number(conta.id) === id) : undefined;
  const doServico = atual && { ...abrirFormulario(atual), padrao: Boolean(Number(atual.padrao)) };
  const inteira = sobreAtual(doServico, dados, mudados);
  await api.put(`/contas-bancarias/${id}`, inteira);
  return inteira;
}

export const enviarConta: EnvioDeAlteracao = async (
  { bd, api },
  entrada,
  { _depois_de, _mudados, ...dados },
  repetida,
) => {
  const { id: alteracao, entidade_id: id, operacao } = entrada;
  const caminho = `/contas-bancarias/${id}`;
  if (operacao === 'create') {
    // A creation that a screen has already tried keeps the key with which it left then.
    const client_uuid = dados.client_uuid ?? `${await idDoAparelho(bd)}:contas_bancarias:${alteracao}`;
    const criada = repetida && typeof _depois_de === 'number' && (await contaJaCriada(api, dados, _depois_de));
    const nome =
      criada || (await api.post<{ id?: number } | null>('/contas-bancarias', { ...dados, client_uuid })).data?.id;
    if (nome) await concluir(bd, entrada, {}, nome);
    else await lembrarSemNome(bd, 'contas_bancarias', id, dados);
  } else if (operacao === 'delete')
    await api.delete(caminho).catch((erro: unknown) => {
      if (!naoExiste(erro)) throw erro;
    });
  else if (Object.keys(dados).every((chave) => chave === 'id' || chave === 'padrao') && dados.padrao === true)
    await api.post(`${caminho}/padrao`);
  else await enviarSobreAtual(api, id, dados as DadosDaConta, Array.isArray(_mudados) ? _mudados : undefined);
};
