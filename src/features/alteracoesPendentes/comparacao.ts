import type { Banco } from '@/core/db/banco';
import { temColuna } from '@/core/db/esquema';
import { citar } from '@/core/db/linhas';
import type { ConflitoDeEdicao } from '@/core/sync/espera/conflitos';
import { REGISTROS } from '@/registros/todos';
import { valorLegivel } from './valores';

/** One choice between the user's version and the service's; it holds for all of its fields. */
export type Pergunta = {
  campos: readonly string[];
  linhas: readonly { nome: string; base: string; local: string; atual: string }[];
};

const REFERENCIAS: Readonly<Record<string, string>> = {
  cliente_id: 'clientes',
  orcamento_id: 'orcamentos',
  os_id: 'os',
  tecnico_id: 'tecnicos',
  vendedor_id: 'usuarios',
};

/** What people call the record that a field of the service names. */
async function nomeReferido(bd: Banco, tabela: string, id: unknown): Promise<string> {
  if (!id) return valorLegivel('', null);
  const nome = temColuna(tabela, 'numero') && tabela !== 'clientes' ? 'numero' : 'nome';
  const chave = temColuna(tabela, 'server_id') ? 'coalesce(server_id, id)' : 'id';
  const linha = await bd.getFirstAsync<{ nome: string }>(
    `SELECT ${nome} AS nome FROM ${citar(tabela)} WHERE ${chave} = ? LIMIT 1`,
    [Number(id)],
  );
  return linha?.nome ?? `nº ${id}`;
}

/** Says nothing to people beside the other fields of its choice. */
const soParaOSistema = (campo: string) => campo in REFERENCIAS || campo === 'latitude' || campo === 'longitude';

/** The choices that settle a conflict, in the order of its fields. */
export async function perguntasDoConflito(bd: Banco, { entidade, campos }: ConflitoDeEdicao): Promise<Pergunta[]> {
  const grupos = REGISTROS[entidade]?.juntos ?? [];
  const juntos = new Map<unknown, string[]>();
  for (const campo of Object.keys(campos)) {
    const grupo = grupos.find((outros) => outros.includes(campo)) ?? campo;
    juntos.set(grupo, [...(juntos.get(grupo) ?? []), campo]);
  }
  const perguntas: Pergunta[] = [];
  for (const doGrupo of juntos.values()) {
    const visiveis = doGrupo.filter((campo) => !soParaOSistema(campo));
    const linhas = [];
    for (const campo of visiveis.length > 0 ? visiveis : doGrupo) {
      const { nome = campo, base, local, atual } = campos[campo] ?? {};
      const tabela = REFERENCIAS[campo];
      const ler = async (valor: unknown) => (tabela ? nomeReferido(bd, tabela, valor) : valorLegivel(campo, valor));
      linhas.push({ nome, base: await ler(base), local: await ler(local), atual: await ler(atual) });
    }
    perguntas.push({ campos: doGrupo, linhas });
  }
  return perguntas;
}
