import type { Banco } from '@/core/db/banco';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { REGISTROS } from '@/registros/todos';

// Where queued changes name records, and how they do it.

type Chave = {
  tabela: string;
  /** Key that carries the local id while the service does not know the record. Without one, the change waits. */
  marcador?: string;
  /** The kinds of changes in which the service reads the marker, when not in all. */
  marcadorEm?: RegExp;
  /** The key itself is empty meanwhile. */
  vazia?: true;
  /** Key in which a known record's id is repeated. */
  copia?: string;
  /** Without its marker the key may name a record of another table. */
  soMarcada?: true;
  /** Queued alone until the record has a name, it lets the later changes of its own record pass. */
  avulsa?: true;
};

const CLIENTE: Chave = { tabela: 'clientes', marcador: 'cliente_local_id' };
const ITEM: Chave = { tabela: 'catalogo', marcador: 'catalogo_local_id', copia: 'catalogo_server_id' };
const ORCAMENTO: Chave = {
  tabela: 'orcamentos',
  marcador: 'orcamento_local_id',
  marcadorEm: /^(orcamento|recibos$)/,
};
const CATEGORIA: Chave = { tabela: 'catalogo_categorias' };
const USUARIO: Chave = { tabela: 'usuarios' };

/** The keys under which queued changes name other records. */
export const CHAVES: Readonly<Record<string, Chave>> = {
  cliente_id: CLIENTE,
  id_cliente: CLIENTE,
  catalogo_id: ITEM,
  id_item_catalogo: ITEM,
  id_orcamento: ORCAMENTO,
  orcamento_id: ORCAMENTO,
  orcamento_server_id: { tabela: 'orcamentos' },
  pacote_id: { tabela: 'orcamento_pacotes', marcador: 'pacote_local_id', vazia: true },
  orcamento_item_id: { tabela: 'orcamento_itens' },
  kit_id: { tabela: 'kits', marcador: 'kit_local_id', vazia: true },
  origem_id: { tabela: 'os', marcador: 'origem_os_local_id', soMarcada: true },
  os_id: { tabela: 'os' },
  id_os: { tabela: 'os' },
  agenda_visita_id: { tabela: 'agenda_visitas', marcador: 'agenda_visita_id' },
  retorno_de_visita_id: { tabela: 'agenda_visitas', marcador: 'retorno_de_visita_id' },
  membro_id: { tabela: 'equipe_membros' },
  categoria_id: CATEGORIA,
  categoria_server_id: CATEGORIA,
  id_pai: CATEGORIA,
  conta_bancaria_id: { tabela: 'contas_bancarias' },
  garantia_id: { tabela: 'garantias' },
  usuario_id: USUARIO,
  vendedor_id: USUARIO,
  usuario_criador_id: { ...USUARIO, avulsa: true },
};

/** The keys of a payload that name records; a marker that came alone stands for its key. */
export function chavesDe(dados: Registro): string[] {
  const presentes = Object.keys(CHAVES).filter((chave) => {
    const { marcador = '', soMarcada } = CHAVES[chave] ?? {};
    return chave in dados && (!soMarcada || dados[marcador]);
  });
  const sozinha = (chave: string) => {
    const marcador = CHAVES[chave]?.marcador;
    return marcador && dados[marcador] && !presentes.some((outra) => CHAVES[outra]?.marcador === marcador);
  };
  return [...presentes, ...['id_orcamento', 'kit_id', 'origem_id'].filter(sozinha)];
}

/** Whether a change that has to wait holds nothing that its record's later changes would miss. */
export const deixaPassar = (dados: Registro) =>
  Object.keys(dados).every((chave) => chave === 'id' || CHAVES[chave]?.avulsa);

export const lerPayload = (texto: string): Registro => lerRegistro(texto);

/** How the service knows a record: by this id; not yet, but its creation is on the way; or something is in the way. */
export type Nome = number | 'a caminho' | 'parado';

/** Names the record that a change is about, by the service's id or, meanwhile, by its marker. */
export function comIdentidade(entidade: string, dados: Registro, id: number, nome: Nome): Registro | null {
  const { chaves = ['id'], marcador } = REGISTROS[entidade]?.identidade ?? {};
  // Where `id` is the marker, it stays also beside the service's id.
  const { [marcador && marcador !== 'id' ? marcador : '']: _marca, ...semMarca } = dados;
  if (typeof nome === 'number') return { ...semMarca, ...Object.fromEntries(chaves.map((chave) => [chave, nome])) };
  if (nome === 'parado' || !marcador) return null;
  const { id: _id, ...semId } = semMarca;
  return { ...semId, [marcador]: marcador === 'id_local' ? true : id };
}

/** The record is known from now on, but its row is gone: its queued changes take the name themselves. */
export async function nomearNaFila(tx: Banco, entidade: string, id: number, idDoServico: number): Promise<void> {
  const entradas = await tx.getAllAsync<{ id: number; payload: string }>(
    "SELECT id, payload FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao <> 'create'",
    [entidade, id],
  );
  for (const entrada of entradas) {
    const dados = comIdentidade(entidade, lerPayload(entrada.payload), id, idDoServico);
    await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [JSON.stringify(dados), entrada.id]);
  }
}

/** What names another record from now on, or none: by the ids that it had until now. */
type Trocas = ReadonlyMap<number, number | null>;

function trocarReferencias(valor: unknown, tabela: string, trocas: Trocas, marcadores: boolean): unknown {
  if (Array.isArray(valor)) return valor.map((item) => trocarReferencias(item, tabela, trocas, marcadores));
  if (!ehRegistro(valor)) return valor;
  const nomeia = (chave: string) =>
    CHAVES[chave]?.tabela === tabela ||
    (marcadores && Object.values(CHAVES).some((outra) => outra.tabela === tabela && outra.marcador === chave));
  return Object.fromEntries(
    Object.entries(valor).map(([chave, atual]) => [
      chave,
      nomeia(chave) && trocas.has(Number(atual))
        ? trocas.get(Number(atual))
        : trocarReferencias(atual, tabela, trocas, marcadores),
    ]),
  );
}

/** The queued changes that hold one of these numbers as a value. */
const comValor = (tx: Banco, ids: readonly number[]) =>
  tx.getAllAsync<{ id: number; payload: string }>(
    `SELECT id, payload FROM sync_queue WHERE json_valid(payload) AND EXISTS (
       SELECT 1 FROM json_tree(payload) WHERE CAST(atom AS TEXT) IN (SELECT CAST(value AS TEXT) FROM json_each(?)))`,
    [JSON.stringify(ids)],
  );

/** The queued changes that name a record by its local id. */
export async function quemNomeia(tx: Banco, tabela: string, id: number): Promise<number[]> {
  const entradas = await comValor(tx, [id]);
  const nomeia = (dados: Registro) =>
    JSON.stringify(trocarReferencias(dados, tabela, new Map([[id, null]]), true)) !== JSON.stringify(dados);
  return entradas.filter(({ payload }) => nomeia(lerPayload(payload))).map((entrada) => entrada.id);
}

async function trocarNaFila(tx: Banco, tabela: string, trocas: Trocas, marcadores: boolean): Promise<void> {
  for (const { id, payload } of await comValor(tx, [...trocas.keys()])) {
    const texto = JSON.stringify(trocarReferencias(lerPayload(payload), tabela, trocas, marcadores));
    if (texto !== payload) await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [texto, id]);
  }
}

/** Queued changes that name a record by its local id name another one, or none. */
export const reapontarPayloads = (tx: Banco, tabela: string, de: number, para: number | null) =>
  trocarNaFila(tx, tabela, new Map([[de, para]]), true);

/** Queued changes name these records by the service's ids from now on. Their markers always hold local ones. */
export const nomearNosPayloads = (tx: Banco, tabela: string, nomes: ReadonlyMap<number, number>) =>
  trocarNaFila(tx, tabela, nomes, false);
