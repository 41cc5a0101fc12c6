import { aoLimparDados } from '@/core/db/conexao';
import type { Registro } from '@/core/db/linhas';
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

aoLimparDados(async (bd) => {
  const criacoes = await bd.getAllAsync<{ entidade_id: number }>(
    "SELECT entidade_id FROM sync_queue WHERE entidade = 'usuarios' AND operacao = 'create'",
  );
  for (const { entidade_id } of criacoes) await apagarSenhaPendente(entidade_id);
});
