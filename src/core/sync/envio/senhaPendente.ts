import type { Banco } from '@/core/db/banco';
import { aoLimparDados } from '@/core/db/conexao';
import { configApagar, configSet } from '@/core/db/config';
import type { Registro } from '@/core/db/linhas';
import { separar } from '@/core/sync/espera/falhas';
import { apagarSegredo, gravarSegredo, lerSegredo } from '@/platform/segredos';
import type { Entrada } from './payload';

// The first password of a colleague created here. It never enters the database: it joins the creation as that is sent.

const chave = (usuario: number) => `usuario_senha_pendente.${usuario}`;

export const guardarSenhaPendente = (usuario: number, senha: string) => gravarSegredo(chave(usuario), senha);
export const apagarSenhaPendente = (usuario: number) => apagarSegredo(chave(usuario));

export async function comSenhaPendente(entrada: Entrada, dados: Registro): Promise<Registro> {
  if (entrada.entidade !== 'usuarios' || entrada.operacao !== 'create') return dados;
  const senha = await lerSegredo(chave(entrada.entidade_id));
  return senha ? { ...dados, senha } : dados;
}

/** A colleague is never created without his password: such a creation is left to the user. */
export async function separarUsuariosSemSenha(bd: Banco): Promise<void> {
  const criacoes = await bd.getAllAsync<{ id: number; entidade_id: number }>(
    `SELECT id, entidade_id FROM sync_queue
     WHERE entidade = 'usuarios' AND operacao = 'create' AND coalesce(falha_permanente, 0) = 0`,
  );
  for (const { id, entidade_id } of criacoes)
    if (!(await lerSegredo(chave(entidade_id))))
      await separar(bd, id, 'A senha inicial não está mais neste aparelho. Descarte e crie o usuário de novo.');
}

const ENVIADA = 'senha_enviada:';

/**
 * The service has these colleagues: their passwords go. This is noted with what takes their creations from the queue, as
 * the app may end before the phone's secure store has forgotten them.
 */
export async function marcarSenhasEnviadas(tx: Banco, entradas: readonly Entrada[]): Promise<void> {
  for (const { entidade, entidade_id, operacao } of entradas)
    if (entidade === 'usuarios' && operacao === 'create') await configSet(tx, `${ENVIADA}${entidade_id}`, '');
}

export async function apagarSenhasEnviadas(bd: Banco): Promise<void> {
  const enviadas = await bd.getAllAsync<{ chave: string }>(
    `SELECT chave FROM app_config WHERE chave GLOB '${ENVIADA}*'`,
  );
  for (const { chave } of enviadas) {
    await apagarSenhaPendente(Number(chave.slice(ENVIADA.length)));
    await configApagar(bd, chave);
  }
}

aoLimparDados(async (bd) => {
  await apagarSenhasEnviadas(bd);
  const criacoes = await bd.getAllAsync<{ entidade_id: number }>(
    "SELECT entidade_id FROM sync_queue WHERE entidade = 'usuarios' AND operacao = 'create'",
  );
  for (const { entidade_id } of criacoes) await apagarSenhaPendente(entidade_id);
});
