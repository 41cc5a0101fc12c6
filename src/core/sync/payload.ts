import type { Banco } from '../db/banco';
import { citar } from '../db/linhas';
import { ehRegistro, type Registro } from './ganchos';
import { PRIMEIRO_ID_DAQUI, REGRAS, temColuna } from './regras';

type Chave = {
  tabela: string;
  /** Key that carries the local id while the service does not know the record. Without one, the change waits. */
  marcador?: string;
  /** The key itself is empty meanwhile. */
  vazia?: true;
  /** Key in which a known record's id is repeated. */
  copia?: string;
  /** Without its marker the key may name a record of another table. */
  soMarcada?: true;
};

const CLIENTE: Chave = { tabela: 'clientes', marcador: 'cliente_local_id' };
const ITEM: Chave = { tabela: 'catalogo', marcador: 'catalogo_local_id', copia: 'catalogo_server_id' };
const ORCAMENTO: Chave = { tabela: 'orcamentos', marcador: 'orcamento_local_id' };
const CATEGORIA: Chave = { tabela: 'catalogo_categorias' };
const USUARIO: Chave = { tabela: 'usuarios' };

/** The keys under which queued changes name other records. */
const CHAVES: Readonly<Record<string, Chave>> = {
  cliente_id: CLIENTE,
  id_cliente: CLIENTE,
  catalogo_id: ITEM,
  id_item_catalogo: ITEM,
  id_orcamento: ORCAMENTO,
  orcamento_id: ORCAMENTO,
  pacote_id: { tabela: 'orcamento_pacotes', marcador: 'pacote_local_id', vazia: true },
  orcamento_item_id: { tabela: 'orcamento_itens', marcador: 'orcamento_item_id' },
  kit_id: { tabela: 'kits', marcador: 'kit_local_id' },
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
};

/** How the service knows a row: by this id; not yet, but its creation is on the way; or not, and something is in the way. */
type Nome = number | 'a caminho' | 'parado';

/** Undefined when this phone has neither the row nor its creation. */
async function nomeDe(tx: Banco, tabela: string, id: number): Promise<Nome | undefined> {
  const comNome = temColuna(tabela, 'server_id');
  if (!comNome && id > 0) return id;
  const linha = await tx.getFirstAsync<{ existe: number; nome: number | null; recusada: number | null }>(
    `SELECT count(*) AS existe, ${comNome ? 'max(server_id)' : 'NULL'} AS nome,
       (SELECT max(coalesce(falha_permanente, 0)) FROM sync_queue
          WHERE entidade = $tabela AND entidade_id = $id AND operacao = 'create') AS recusada
     FROM ${citar(tabela)} WHERE id = $id`,
    { $tabela: tabela, $id: id },
  );
  if (linha?.nome) return linha.nome;
  if (linha?.recusada === 0) return 'a caminho';
  if (linha?.recusada === 1) return 'parado';
  if (!linha?.existe) return undefined;
  // Earlier versions of the app stored pulled rows by the service's id alone.
  return id > 0 && id < PRIMEIRO_ID_DAQUI ? id : 'parado';
}

/** The rows that this one points at now, by table: an item may have been exchanged since its change was queued. */
async function referenciasAtuais(tx: Banco, entidade: string, id: unknown): Promise<Readonly<Record<string, number>>> {
  const { atuais = [], refs = {} } = REGRAS[entidade] ?? {};
  if (atuais.length === 0 || !id) return {};
  const linha = await tx.getFirstAsync<Record<string, number | null>>(
    `SELECT ${atuais.map(citar)} FROM ${citar(entidade)} WHERE id = ?`,
    [Number(id)],
  );
  return Object.fromEntries(atuais.flatMap((coluna) => (linha?.[coluna] ? [[refs[coluna], linha[coluna]]] : [])));
}

/** The keys of a payload that name records; a marker that came alone stands for its key. */
function chavesDe(dados: Registro): string[] {
  const presentes = Object.keys(CHAVES).filter((chave) => {
    const { marcador = '', soMarcada } = CHAVES[chave] ?? {};
    return chave in dados && (!soMarcada || dados[marcador]);
  });
  const sozinha = (chave: string) => {
    const marcador = CHAVES[chave]?.marcador;
    return marcador && dados[marcador] && !presentes.some((outra) => CHAVES[outra]?.marcador === marcador);
  };
  return [...presentes, ...['id_orcamento', 'kit_id'].filter(sozinha)];
}

/** The change with the service's ids in place of this phone's, or null while it has to wait for one. */
async function comReferencias(tx: Banco, entidade: string, id: unknown, dados: Registro): Promise<Registro | null> {
  const atuais = await referenciasAtuais(tx, entidade, id);
  const saida: Record<string, unknown> = { ...dados };
  for (const chave of chavesDe(dados)) {
    const { tabela = '', marcador, vazia, copia } = CHAVES[chave] ?? {};
    const local = Number(atuais[tabela] ?? ((marcador && dados[marcador]) || dados[chave]));
    const nome = local ? await nomeDe(tx, tabela, local) : undefined;
    if (nome === 'parado' || (nome === 'a caminho' && !marcador)) return null;
    if (typeof nome === 'number') {
      if (marcador) delete saida[marcador];
      saida[chave] = nome;
      if (copia) saida[copia] = nome;
    } else if (nome === 'a caminho' && marcador) {
      saida[marcador] = local;
      if (vazia) saida[chave] = null;
    } else if (local < 0 && !marcador) saida[chave] = null; // the record is gone
  }
  return saida;
}

/** The values that an edit started from, with the ids that the service knows. */
async function baseComReferencias(tx: Banco, base: Registro, oficial: boolean): Promise<Registro> {
  const saida: Record<string, unknown> = { ...base };
  for (const chave of chavesDe(base)) {
    if (oficial && chave === 'cliente_id') continue;
    const nome = await nomeDe(tx, CHAVES[chave]?.tabela ?? '', Number(base[chave]));
    if (typeof nome === 'number') saida[chave] = nome;
  }
  return saida;
}

/** Names the record that a change is about, by the service's id or, meanwhile, by its marker. */
function comIdentidade(entidade: string, dados: Registro, id: number, nome: Nome): Registro | null {
  const { chaves = ['id'], marcador } = REGRAS[entidade] ?? {};
  const { [marcador ?? '']: _marca, ...semMarca } = dados;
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

export function lerPayload(texto: string): Registro {
  try {
    const dados: unknown = JSON.parse(texto);
    return ehRegistro(dados) ? dados : {};
  } catch {
    return {};
  }
}

/** A change that can never be sent, with the reason for the user. */
export class ErroDaAlteracao extends Error {}

/** A receipt goes by its number too, which the service may have changed since. */
async function comNumeroDoRecibo(tx: Banco, id: number, dados: Registro): Promise<Registro> {
  const recibo = await tx.getFirstAsync<{ numero: string }>('SELECT numero FROM recibos WHERE id = ?', [id]);
  if (!recibo) throw new ErroDaAlteracao('Recibo local não encontrado; operação preservada.');
  return { ...dados, numero: recibo.numero };
}

/** Records inside a change name others too: a quote's items, an item's parts. */
async function comListas(tx: Banco, dados: Registro): Promise<Registro | null> {
  const saida: Record<string, unknown> = { ...dados };
  for (const [chave, tabela] of [
    ['itens', 'orcamento_itens'],
    ['composicao', ''],
  ] as const) {
    const lista = dados[chave];
    if (!Array.isArray(lista)) continue;
    const itens: unknown[] = [];
    for (const item of lista) {
      const dentro = ehRegistro(item) ? await comReferencias(tx, tabela, item.local_id, item) : item;
      const completo = ehRegistro(dentro) ? await comListas(tx, dentro) : dentro;
      if (completo === null) return null;
      itens.push(completo);
    }
    saida[chave] = itens;
  }
  return saida;
}

export type Entrada = {
  id: number;
  entidade: string;
  entidade_id: number;
  operacao: 'create' | 'update' | 'delete';
  payload: string;
};

/**
 * What the service receives for a queued change: its ids in place of this phone's, or markers for records that it is
 * about to learn of. Null while the change has to wait.
 */
export async function resolverPayload(tx: Banco, entrada: Entrada): Promise<Registro | null> {
  const { entidade, entidade_id: id, operacao } = entrada;
  let dados: Registro | null = lerPayload(entrada.payload);
  if (operacao !== 'create' && entidade in REGRAS) {
    if (entidade === 'recibos') dados = await comNumeroDoRecibo(tx, id, dados);
    const nome = await nomeDe(tx, entidade, id);
    if (nome !== undefined) dados = comIdentidade(entidade, dados, id, nome);
  }
  dados = dados && (await comReferencias(tx, entidade, id, dados));
  dados = dados && (await comListas(tx, dados));
  if (!dados) return null;
  const { _base, _os_base, _os_base_cliente_oficial: oficial, orcamento_local_id: orcamento, ...demais } = dados;
  return {
    ...demais,
    // A quote's own changes carry its local id in the key itself.
    ...(orcamento !== undefined && !entidade.startsWith('orcamento') && { orcamento_local_id: orcamento }),
    ...(ehRegistro(_base) && { _base: await baseComReferencias(tx, _base, false) }),
    ...(ehRegistro(_os_base) && { _os_base: await baseComReferencias(tx, _os_base, Boolean(oficial)) }),
  };
}

function trocarReferencias(valor: unknown, tabela: string, de: number, para: number, marcadores: boolean): unknown {
  if (Array.isArray(valor)) return valor.map((item) => trocarReferencias(item, tabela, de, para, marcadores));
  if (!ehRegistro(valor)) return valor;
  const nomeia = (chave: string) =>
    CHAVES[chave]?.tabela === tabela ||
    (marcadores && Object.values(CHAVES).some((outra) => outra.tabela === tabela && outra.marcador === chave));
  return Object.fromEntries(
    Object.entries(valor).map(([chave, atual]) => [
      chave,
      nomeia(chave) && Number(atual) === de ? para : trocarReferencias(atual, tabela, de, para, marcadores),
    ]),
  );
}

/** Queued changes that name a record by its local id name it anew: by the service's id, or by another local one. */
export async function reapontarPayloads(
  tx: Banco,
  tabela: string,
  de: number,
  para: { servico: number } | { local: number },
): Promise<void> {
  const entradas = await tx.getAllAsync<{ id: number; payload: string }>(
    'SELECT id, payload FROM sync_queue WHERE instr(payload, ?) AND json_valid(payload)',
    [String(de)],
  );
  for (const { id, payload } of entradas) {
    const dados = lerPayload(payload);
    // A marker always holds a local id.
    const novos =
      'local' in para
        ? trocarReferencias(dados, tabela, de, para.local, true)
        : trocarReferencias(dados, tabela, de, para.servico, false);
    const texto = JSON.stringify(novos);
    if (texto !== payload) await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [texto, id]);
  }
}
