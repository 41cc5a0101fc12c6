import type { Banco } from '@/core/db/banco';
import { configGet, configSet, sqlIdNaChave } from '@/core/db/config';
import { lerRegistro } from '@/core/json';
import { SQL_APROVADOS } from '@/registros/status/orcamentos';

// Copies of the clients' approvals, by the quote's id at the service: documents show the signature without signal too.

export type Aprovacao = {
  nome_completo: string | null;
  /** A PNG, as a data address or bare base64. */
  assinatura_img: string | null;
  data: string | null;
  email?: string | null;
  ip?: string | null;
};

type ServerId = number | null | undefined;

export const PREFIXO_APROVACAO = 'orcamento_aprovacao:';
/** Signatures are long texts. */
export const LIMITE_COPIAS = 300;

/** Not LIKE, for which "_" is any character. */
const EH_COPIA = `substr(chave, 1, ${PREFIXO_APROVACAO.length}) = '${PREFIXO_APROVACAO}'`;

export const chaveAprovacao = (serverId: number) => `${PREFIXO_APROVACAO}${serverId}`;

export const temConteudo = (aprovacao: Partial<Aprovacao> | null | undefined) =>
  Boolean(aprovacao?.nome_completo || aprovacao?.assinatura_img);

export const serializar = (
  { nome_completo = null, assinatura_img = null, data = null }: Partial<Aprovacao>,
  salvo_em = Date.now(),
) => JSON.stringify({ nome_completo, assinatura_img, data, salvo_em });

export function desserializar(guardado: string | null | undefined): Aprovacao | null {
  const dados = lerRegistro(guardado);
  const texto = (campo: string) => (typeof dados[campo] === 'string' ? dados[campo] : null);
  const copia = { nome_completo: texto('nome_completo'), assinatura_img: texto('assinatura_img'), data: texto('data') };
  return temConteudo(copia) ? copia : null;
}

type Guardada = { chave: string; valor: string | null };

/** The oldest copies beyond the limit; one that cannot be read is the oldest of all. */
export function chavesAPodar(copias: readonly Guardada[], limite = LIMITE_COPIAS): string[] {
  if (copias.length <= limite) return [];
  return copias
    .map(({ chave, valor }) => ({ chave, em: Number(lerRegistro(valor).salvo_em) || 0 }))
    .sort((a, b) => b.em - a.em)
    .slice(limite)
    .map(({ chave }) => chave);
}

const apagar = (bd: Banco, chave: string) => bd.runAsync('DELETE FROM app_config WHERE chave = ?', [chave]);

/** Like `salvarAprovacaoLocal`, but it fails: for a transaction that must not do without the copy. */
export async function gravarAprovacaoLocal(bd: Banco, serverId: ServerId, aprovacao: Aprovacao): Promise<void> {
  if (!serverId || !temConteudo(aprovacao)) return;
  await configSet(bd, chaveAprovacao(serverId), serializar(aprovacao));
  // Only their times are read: the pictures stay in the database.
  const copias = await bd.getAllAsync<Guardada>(
    `SELECT chave, CASE WHEN json_valid(valor) THEN json_object('salvo_em', valor ->> 'salvo_em') END AS valor
     FROM app_config WHERE ${EH_COPIA} ORDER BY rowid DESC`,
  );
  for (const chave of chavesAPodar(copias)) await apagar(bd, chave);
}

/** A copy is a convenience: nothing fails for the lack of one. */
const semFalhar = (trabalho: Promise<unknown>) =>
  trabalho.then(
    () => undefined,
    () => undefined,
  );

export const salvarAprovacaoLocal = (bd: Banco, serverId: ServerId, aprovacao: Aprovacao) =>
  semFalhar(gravarAprovacaoLocal(bd, serverId, aprovacao));

export const lerAprovacaoLocal = async (bd: Banco, serverId: ServerId) =>
  serverId ? configGet(bd, chaveAprovacao(serverId)).then(desserializar, () => null) : null;

export async function apagarAprovacaoLocal(bd: Banco, serverId: ServerId): Promise<void> {
  if (serverId) await semFalhar(apagar(bd, chaveAprovacao(serverId)));
}

export const limparAprovacoesLocais = (bd: Banco) => semFalhar(bd.runAsync(`DELETE FROM app_config WHERE ${EH_COPIA}`));

export const sqlSaneamento = () =>
  `DELETE FROM app_config WHERE ${EH_COPIA} AND ${sqlIdNaChave(PREFIXO_APROVACAO)} IN (
     SELECT server_id FROM orcamentos
     WHERE server_id IS NOT NULL AND lower(coalesce(status, '')) NOT IN ${SQL_APROVADOS})`;

/** After a pull: the copies of quotes that are no longer approved go. */
export const sanearAprovacoesLocais = (bd: Banco) => semFalhar(bd.runAsync(sqlSaneamento()));

export type RespostaDoServidor = { status: 'ok'; data: Aprovacao | null } | { status: 'negado' | 'sem_rede' };

type Fontes = {
  doServidor(): Promise<RespostaDoServidor>;
  /** An approval signed on this phone that still waits to be sent. */
  naFila(): Promise<Aprovacao | null>;
  noAparelho(): Promise<Aprovacao | null>;
  salvar(aprovacao: Aprovacao): Promise<unknown>;
  apagar(): Promise<unknown>;
};

/**
 * The approval to show. Only an answer of the service may be remembered (`cachear`), or take away what a screen shows
 * (`aplicarNulo`).
 */
export async function resolverAprovacao(fontes: Fontes) {
  const resposta = await fontes.doServidor();
  if (resposta.status === 'sem_rede')
    return { data: (await fontes.naFila()) ?? (await fontes.noAparelho()), cachear: false, aplicarNulo: false };
  const doServidor = resposta.status === 'ok' ? resposta.data : null;
  await (doServidor && temConteudo(doServidor) ? fontes.salvar(doServidor) : fontes.apagar());
  return { data: doServidor ?? (await fontes.naFila()), cachear: true, aplicarNulo: true };
}
