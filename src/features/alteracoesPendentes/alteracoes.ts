import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { mesmoValor } from '@/core/db/diferencas';
import { temColuna } from '@/core/db/esquema';
import { sqlIdNoServico } from '@/core/db/ids';
import { citar, ehRegistro, type Registro } from '@/core/db/linhas';
import { useAppStore } from '@/core/session/estado';
import { naLixeira } from '@/core/sync/chegada/lixeiraDeProjetos';
import { type ConflitoDeEdicao, copiasDeEdicao, lerConflitoOs } from '@/core/sync/espera/conflitos';
import { DESDE_O_INICIO } from '@/core/sync/espera/falhas';
import { CHAVES, chavesDe, lerPayload } from '@/core/sync/nomes/referencias';
import { getPendingCount, haAlgoNaoEnviado } from '@/core/sync/sincronizar';
import { type Pergunta, perguntasDoConflito } from './comparacao';
import { linhasTravadas } from './travadas';
import { nomeDoCampo, valorLegivel } from './valores';

/** A change in the queue, told so that its author recognises it. */
export type Alteracao = {
  id: number;
  entidade: string;
  operacao: string;
  criado_em: string | null;
  /** Why it was set aside. */
  erro_msg: string | null;
  /** Why it had been set aside before it was sent again. */
  erro_msg_anterior: string | null;
  /** What people call the record. */
  nome: string;
  /** Field by field, for an edit. */
  mudancas: readonly string[];
  /** It waits for the user's decision about another change. */
  presa: boolean;
  conflito: ConflitoDeEdicao | null;
  perguntas: readonly Pergunta[];
};

type Entrada = Omit<Alteracao, 'nome' | 'mudancas' | 'presa' | 'conflito' | 'perguntas'> & {
  entidade_id: number;
  payload: string;
  falha_permanente: number | null;
};

const NOMES = ['titulo', 'nome', 'descricao', 'item', 'texto', 'cliente_nome'];

/** The rows that the changes are about, by kind and id. */
async function registrosDe(bd: Banco, entradas: readonly Entrada[]): Promise<ReadonlyMap<string, Registro>> {
  const registros = new Map<string, Registro>();
  for (const entidade of new Set(entradas.map((entrada) => entrada.entidade))) {
    const colunas = ['id', 'numero', ...NOMES].filter((coluna) => temColuna(entidade, coluna));
    if (!colunas.includes('id')) continue;
    const ids = entradas.flatMap((entrada) => (entrada.entidade === entidade ? [entrada.entidade_id] : []));
    const linhas = await bd.getAllAsync<Registro>(
      `SELECT ${colunas} FROM ${citar(entidade)} WHERE id IN (SELECT value FROM json_each(?))`,
      [JSON.stringify(ids)],
    );
    for (const linha of linhas) registros.set(`${entidade}:${linha.id}`, linha);
  }
  return registros;
}

function nomeDoRegistro(entidade: string, registro: Registro): string {
  // A client's number is that of the house.
  const numero = entidade === 'clientes' ? null : registro.numero;
  const nome = NOMES.map((coluna) => registro[coluna]).find(Boolean);
  return [numero, nome].filter(Boolean).join(' · ');
}

const SEM_INTERESSE = /^_|^id$|_id$|^id_|^(sync_chave|server_id|id_local|latitude|longitude|force)$/;

function mudancasDe({ entidade, operacao }: Entrada, payload: Registro): string[] {
  if (operacao !== 'update') return [];
  const base = payload._os_base ?? payload._base;
  return Object.entries(payload).flatMap(([campo, valor]) => {
    if (SEM_INTERESSE.test(campo) || ehRegistro(valor) || Array.isArray(valor)) return [];
    const conhecido = ehRegistro(base) && campo in base;
    if (conhecido && mesmoValor(base[campo], valor)) return []; // it only goes along
    const antes = conhecido ? `${valorLegivel(campo, base[campo])} → ` : '';
    return [`${nomeDoCampo(entidade, campo)}: ${antes}${valorLegivel(campo, valor)}`];
  });
}

/** Finds the changes that nothing will send before the user has settled a refused one. */
function criarPresas(entradas: readonly Entrada[]) {
  const chave = (entidade: string, id: unknown) => `${entidade}:${id}`;
  const recusadas = entradas.filter(({ falha_permanente }) => falha_permanente === 1);
  const registros = (quais: readonly Entrada[]) => new Set(quais.map((e) => chave(e.entidade, e.entidade_id)));
  const desconhecidos = registros(recusadas.filter(({ operacao }) => operacao === 'create'));
  // An order's changes go one after the other.
  const ordens = registros(recusadas.filter(({ entidade }) => entidade === 'os'));
  const ids = new Set<unknown>(recusadas.map(({ id }) => id));
  return ({ entidade, entidade_id }: Entrada, payload: Registro): boolean => {
    const este = chave(entidade, entidade_id);
    const citados = chavesDe(payload).map((campo) => chave(CHAVES[campo]?.tabela ?? '', payload[campo]));
    return (
      ids.has(payload._segue) || ordens.has(este) || [este, ...citados].some((registro) => desconhecidos.has(registro))
    );
  };
}

async function pendenciasDaFila(bd: Banco): Promise<{ esperando: Alteracao[]; falhas: Alteracao[] }> {
  const entradas = await bd.getAllAsync<Entrada>(
    `SELECT id, entidade, entidade_id, operacao, criado_em, payload, falha_permanente, erro_msg, erro_msg_anterior
     FROM sync_queue ORDER BY id DESC`,
  );
  const registros = await registrosDe(bd, entradas);
  const presa = criarPresas(entradas);
  const esperando: Alteracao[] = [];
  const falhas: Alteracao[] = [];
  for (const entrada of entradas) {
    const payload = lerPayload(entrada.payload);
    const { entidade, entidade_id, falha_permanente } = entrada;
    const conflito = falha_permanente ? lerConflitoOs(entrada.erro_msg) : null;
    (falha_permanente ? falhas : esperando).push({
      ...entrada,
      nome: nomeDoRegistro(entidade, { ...payload, ...registros.get(`${entidade}:${entidade_id}`) }),
      mudancas: mudancasDe(entrada, payload),
      presa: !falha_permanente && presa(entrada, payload),
      conflito,
      perguntas: conflito ? await perguntasDoConflito(bd, conflito) : [],
    });
  }
  return { esperando, falhas };
}

/** The orders whose photos the last attempt did not bring to the service, each with their number. */
async function lerFotosParadas(bd: Banco): Promise<string[]> {
  const ordens = await bd.getAllAsync<{ os: string; fotos: number }>(
    `SELECT coalesce(o.numero, o.titulo, 'OS') AS os, count(*) AS fotos FROM os_fotos f JOIN os o ON o.id = f.os_id
     WHERE f.sync_erro IS NOT NULL GROUP BY o.id`,
  );
  return ordens.map(({ os, fotos }) => `${os} (${fotos})`);
}

/** The unsent photos of each project, which no count of changes includes, and what holds them up. */
const lerFotosDeProjetos = (bd: Banco) =>
  bd.getAllAsync<{ projeto: string; fotos: number; parado: 'na lixeira' | 'descartado' | null }>(
    `SELECT coalesce(p.nome, 'Projeto') AS projeto, count(*) AS fotos,
       CASE WHEN ${naLixeira('p')} THEN 'na lixeira'
         WHEN ${sqlIdNoServico('p')} IS NULL
           AND p.id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'projetos_2d') THEN 'descartado' END AS parado
     FROM projeto_equip_fotos f JOIN projetos_2d p ON p.id = f.projeto_id WHERE f._dirty = 1 GROUP BY p.id`,
  );

/** Everything that the pending-changes screen shows. */
export async function getPendencias(bd: Banco) {
  const ultima = await configGet(bd, 'last_sync');
  return {
    ultimaAtualizacao: ultima === DESDE_O_INICIO ? useAppStore.getState().lastSyncAt : ultima,
    total: await getPendingCount(),
    ...(await pendenciasDaFila(bd)),
    fotosParadas: await lerFotosParadas(bd),
    fotosDeProjetos: await lerFotosDeProjetos(bd),
    travadas: await linhasTravadas(bd),
    copias: await copiasDeEdicao(bd),
    tudoEnviado: !(await haAlgoNaoEnviado()),
  };
}

export type Pendencias = Awaited<ReturnType<typeof getPendencias>>;
