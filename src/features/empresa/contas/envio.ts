import type { Banco } from '@/core/db/banco';
import type { Registro } from '@/core/db/linhas';
import { exigirLista, naoExiste } from '@/core/session/api';
import { idDoAparelho } from '@/core/sync/envio/lote';
import { sobreAtual } from '@/core/sync/envio/sobreAtual';
import { concluir } from '@/core/sync/envio/tentativas';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import { lembrarSemNome } from '@/core/sync/nomes/semNome';
import type { Trabalho } from '@/core/sync/trabalho';
import { contaJaCriada } from './jaCriada';
import { abrirFormulario, type DadosDaConta } from './regras';

async function lerContas(api: Trabalho['api']): Promise<Registro[]> {
  return exigirLista((await api.get<Registro[]>('/contas-bancarias')).data);
}

const ehPadrao = ({ padrao }: Registro) => Boolean(Number(padrao));

/** While the new default account waited, all others here were without the mark, also one that a colleague had chosen. */
const marcarPadrao = (bd: Banco, contas: readonly Registro[]) =>
  bd.runAsync(
    `UPDATE contas_bancarias SET padrao = id = ?
     WHERE id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'contas_bancarias')`,
    [Number(contas.find(ehPadrao)?.id ?? 0)],
  );

/** The service takes an account whole. Gives what it got. */
export async function enviarSobreAtual(
  api: Trabalho['api'],
  id: number,
  dados: DadosDaConta,
  mudados?: readonly string[],
): Promise<DadosDaConta> {
  const atual = (await lerContas(api)).find((conta) => Number(conta.id) === id);
  const doServico = atual && { ...abrirFormulario(atual), padrao: ehPadrao(atual) };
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
    const contas = repetida && typeof _depois_de === 'number' ? await lerContas(api) : [];
    const { id: nome } =
      contaJaCriada(contas, dados, Number(_depois_de)) ??
      (await api.post<{ id?: number } | null>('/contas-bancarias', { ...dados, client_uuid })).data ??
      {};
    if (nome) await concluir(bd, entrada, {}, nome);
    else await lembrarSemNome(bd, 'contas_bancarias', id, dados);
    if (dados.padrao && contas.some(({ id }) => id === nome)) await marcarPadrao(bd, contas);
  } else if (operacao === 'delete')
    await api.delete(caminho).catch((erro: unknown) => {
      if (!naoExiste(erro)) throw erro;
    });
  else if (Object.keys(dados).every((chave) => chave === 'id' || chave === 'padrao') && dados.padrao === true)
    await api.post(`${caminho}/padrao`);
  else await enviarSobreAtual(api, id, dados as DadosDaConta, Array.isArray(_mudados) ? _mudados : undefined);
};
