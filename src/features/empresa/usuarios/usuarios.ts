import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro, reservarId } from '@/core/db/linhas';
import { numOuNull } from '@/core/numeros';
import { apagarSenhaPendente, guardarSenhaPendente } from '@/core/sync/envio/senhaPendente';
import { idAtual } from '@/core/sync/nomes/identidade';
import { type DadosDoUsuario, ehNivelAdmin, type NovoUsuario, type Usuario } from './regras';

const USUARIOS = 'SELECT u.*, c.nome AS cargo_nome FROM usuarios u LEFT JOIN cargos c ON c.id = u.cargo_id';

/** After a lost answer, a pull may bring a colleague before the row made here is known to be him. */
const JA_CHEGOU = `u.id < 0 AND EXISTS (SELECT 1 FROM usuarios o WHERE o.id > 0 AND lower(o.email) = lower(u.email))`;

export const listarUsuarios = (bd: Banco) =>
  bd.getAllAsync<Usuario>(`${USUARIOS} WHERE NOT (${JA_CHEGOU}) ORDER BY u.nome`);

export const buscarUsuario = async (bd: Banco, id: number) =>
  bd.getFirstAsync<Usuario>(`${USUARIOS} WHERE u.id = ?`, [await idAtual(bd, 'usuarios', id)]);

const mudar = (bd: Banco, idNaTela: number, linha: Registro, enviado: Registro) =>
  bd.transacao(async (tx) => {
    const id = await idAtual(tx, 'usuarios', idNaTela);
    await atualizar(tx, 'usuarios', id, linha);
    await enqueueSync(tx, 'usuarios', id, 'update', { id, ...enviado });
  });

export const definirAtivo = (bd: Banco, id: number, ativo: 0 | 1) => mudar(bd, id, { ativo }, { ativo });

function paraEnviar(dados: DadosDoUsuario, comAcesso: boolean) {
  const is_admin = ehNivelAdmin(dados.papel);
  return {
    nome: dados.nome.trim(),
    cargo: dados.cargo.trim(),
    telefone: dados.telefone.trim(),
    comissao_venda_pct: numOuNull(dados.venda) || null,
    comissao_instalacao_pct: numOuNull(dados.instalacao) || null,
    ...(comAcesso && { papel: dados.papel || null, is_admin, permissoes: is_admin ? [] : dados.modulos }),
  };
}

/** Without `comAcesso`, the level and the modules stay as they are. */
export async function salvarUsuario(
  bd: Banco,
  id: number,
  dados: DadosDoUsuario,
  aoAbrir: DadosDoUsuario,
  comAcesso: boolean,
) {
  const enviado = soMudados('usuarios', paraEnviar(dados, comAcesso), paraEnviar(aoAbrir, comAcesso));
  if (Object.keys(enviado).length === 0) return;
  const semVazios = Object.entries(enviado).map(([campo, valor]) => [campo, String(valor ?? '') ? valor : null]);
  const linha = {
    ...Object.fromEntries(semVazios),
    ...('comissao_venda_pct' in enviado && { comissao_perc: enviado.comissao_venda_pct ?? 0 }),
  };
  await mudar(bd, id, linha, enviado);
}

/** The password never enters the database. It is in the secure store before the creation can leave. */
export async function criarUsuario(bd: Banco, dados: NovoUsuario, empresa_id: number): Promise<void> {
  const enviado = {
    nome: dados.nome.trim(),
    email: dados.email.trim(),
    cargo: dados.cargo.trim(),
    papel: dados.papel || null,
    is_admin: ehNivelAdmin(dados.papel) ? 1 : 0,
    telefone: dados.telefone.trim(),
    comissao_venda_pct: numOuNull(dados.comissao) || null,
  };
  const id = await reservarId(bd, 'usuarios');
  await guardarSenhaPendente(id, dados.senha);
  try {
    await bd.transacao(async (tx) => {
      await inserir(tx, 'usuarios', {
        ...enviado,
        id,
        empresa_id,
        ativo: 1,
        cargo: enviado.cargo || null,
        telefone: enviado.telefone || null,
        comissao_perc: enviado.comissao_venda_pct ?? 0,
      });
      await enqueueSync(tx, 'usuarios', id, 'create', enviado);
    });
  } catch (erro) {
    await apagarSenhaPendente(id);
    throw erro;
  }
}
