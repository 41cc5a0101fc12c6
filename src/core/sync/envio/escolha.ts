// Which queued changes the next batch takes, and what each of them says.
import type { Banco } from '@/core/db/banco';
import { novaSyncChave } from '@/core/db/fila';
import { type Registro, recortar } from '@/core/db/linhas';
import { separar } from '@/core/sync/espera/falhas';
import { confirmarRegistroEnviado, LINHA_DE_ORIGEM } from '@/core/sync/nomes/identidade';
import { deixaPassar, lerPayload } from '@/core/sync/nomes/referencias';
import { REGISTROS } from '@/registros/todos';
import { semTextosDe } from './mensagens';
import { type Entrada, ErroDaAlteracao, mudancaDeOrigem, resolverPayload, soApagaAqui } from './payload';

/** A queued change; `origem` is the row in which it was made. */
export type DoLote = Entrada & { origem: number; sem_resposta: number };

/** A change that leaves now, with what the service receives for it. */
export type Escolhida = { entrada: DoLote; dados: Registro };

export const marcar = (bd: Banco, quais: readonly Escolhida[], marcas: string) =>
  bd.runAsync(`UPDATE sync_queue SET ${marcas} WHERE id IN (SELECT value FROM json_each(?))`, [
    JSON.stringify(quais.map(({ entrada }) => entrada.id)),
  ]);

/** Gives creations queued without one the key that keeps them from being made twice. */
async function garantirChave(tx: Banco, entrada: DoLote): Promise<DoLote> {
  const tipo = REGISTROS[entrada.entidade]?.identidade?.chaveDeCriacao;
  const dados: Record<string, unknown> = { ...lerPayload(entrada.payload) };
  if (entrada.operacao !== 'create' || !tipo || dados.sync_chave) return entrada;
  dados.sync_chave = novaSyncChave(tipo);
  // Older versions of the app sent the stock itself, which somebody has to look at.
  if (entrada.entidade === 'catalogo_movimentacoes' && ('estoque_antes' in dados || 'estoque_depois' in dados))
    dados.legado_requer_revisao = true;
  const payload = JSON.stringify(dados);
  await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [payload, entrada.id]);
  return { ...entrada, payload };
}

export const EDICOES_DA_LINHA = `SELECT id, payload, falha_permanente FROM sync_queue f
  WHERE entidade = ? AND entidade_id = ? AND operacao = 'update' AND ${LINHA_DE_ORIGEM} = ?`;

/** An edit with the values of a later one, in the fields that both change. */
export function renovar(dados: Registro, novos: Registro): Registro {
  const campos = Object.keys(dados).filter((campo) => campo in novos && !campo.startsWith('_'));
  return { ...semTextosDe(novos, dados), ...recortar(novos, campos) };
}

/**
 * The answer that got lost may have refused this edit and confirmed later ones, which the service will not apply again.
 * It goes with their values, or it would undo them. Null while the user holds one of those back: its values may neither
 * be sent nor undone.
 */
async function comPosteriores(tx: Banco, entrada: DoLote): Promise<Entrada | null> {
  if (entrada.operacao !== 'update') return entrada;
  const posteriores = await tx.getAllAsync<{ payload: string; falha_permanente: number | null }>(
    `${EDICOES_DA_LINHA} AND id > ? AND enviado = 1 ORDER BY id`,
    [entrada.entidade, entrada.entidade_id, entrada.origem, entrada.id],
  );
  if (posteriores.some(({ falha_permanente }) => falha_permanente)) return null;
  const dados = posteriores.map(({ payload }) => lerPayload(payload)).reduce(renovar, lerPayload(entrada.payload));
  return { ...entrada, payload: JSON.stringify(dados) };
}

/** Records, as `table:id`. */
type Registros = Set<string>;

type Fila = {
  /** Of these a change waits, and with it all that come after it. */
  esperando: Registros;
  /** Of these more than edits wait. A creation passes by edits: they are what waits for it. */
  travados: Registros;
  /** Of these an edit has left before, and its answer may have got lost. */
  jaSairam: Registros;
};

const registroDe = ({ entidade, entidade_id }: Entrada) => `${entidade}:${entidade_id}`;

/** A change as it can leave now; null while it has to wait. */
async function preparar(tx: Banco, original: DoLote, fila: Fila): Promise<Escolhida | null> {
  const registro = registroDe(original);
  const entrada = await garantirChave(tx, original);
  const aFrente = entrada.operacao === 'create' ? fila.travados : fila.esperando;
  if (aFrente.has(registro)) return null;
  const atual = fila.jaSairam.has(registro) ? await comPosteriores(tx, entrada) : entrada;
  const dados = atual && (await resolverPayload({ tx, esperando: fila.esperando }, atual));
  return dados && { entrada, dados };
}

/**
 * Later changes of its record wait with a change, unless it holds nothing that they would miss. While its user has yet to
 * decide about the change from which it follows, an arrival must still reach the office.
 */
async function esperar(tx: Banco, entrada: DoLote, { esperando, travados }: Fila): Promise<void> {
  const dados = lerPayload(entrada.payload);
  if (deixaPassar(dados) || (await mudancaDeOrigem(tx, dados))?.parada) return;
  esperando.add(registroDe(entrada));
  if (entrada.operacao !== 'update') travados.add(registroDe(entrada));
}

/** A change that can never be sent leaves the queue where nobody misses it, else it is left to the user. */
async function desistir(tx: Banco, entrada: DoLote, motivo: string): Promise<void> {
  if (!(await soApagaAqui(tx, entrada))) {
    await separar(tx, entrada.id, motivo);
    return;
  }
  await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [entrada.id]);
  await confirmarRegistroEnviado(tx, entrada.entidade, entrada.entidade_id);
}

/** The kinds that never travel in a batch, as a list in SQL. */
const SOZINHAS = Object.keys(REGISTROS)
  .filter((nome) => REGISTROS[nome]?.sozinha)
  .map((nome) => `'${nome}'`)
  .join();

const PAGINA = 200;

// A creation of the catalogue comes first, as everything may name it; a service order sends one change at a time.
const ESPERANDO_ENVIO = `
  SELECT id, entidade, entidade_id, operacao, payload, sem_resposta, ${LINHA_DE_ORIGEM} AS origem FROM sync_queue f
  WHERE coalesce(falha_permanente, 0) = 0 AND entidade NOT IN (${SOZINHAS})
    AND (entidade <> 'os' OR id = (SELECT min(id) FROM sync_queue WHERE entidade = 'os' AND entidade_id = f.entidade_id))
  ORDER BY NOT (entidade = 'catalogo' AND operacao = 'create'), id LIMIT ${PAGINA} OFFSET ?`;

/** Chooses what can be sent now. From here on the changes count as sent: nobody may alter or withdraw them. */
export async function escolher(tx: Banco, maximo: number): Promise<Escolhida[]> {
  const saidas = await tx.getAllAsync<{ registro: string }>(
    "SELECT DISTINCT entidade || ':' || entidade_id AS registro FROM sync_queue WHERE operacao = 'update' AND enviado = 1",
  );
  const jaSairam = new Set(saidas.map(({ registro }) => registro));
  const fila: Fila = { esperando: new Set(), travados: new Set(), jaSairam };
  const escolhidas: Escolhida[] = [];
  let ficaram = 0; // of those that were looked at; the others are no longer in the list
  let pagina: DoLote[];
  do {
    pagina = await tx.getAllAsync<DoLote>(ESPERANDO_ENVIO, [ficaram]);
    for (const entrada of pagina) {
      try {
        const escolhida = await preparar(tx, entrada, fila);
        if (escolhida) escolhidas.push(escolhida);
        else await esperar(tx, entrada, fila);
        ficaram += 1;
      } catch (erro) {
        if (!(erro instanceof ErroDaAlteracao)) throw erro;
        await desistir(tx, entrada, erro.message);
      }
      if (escolhidas.length === maximo) break;
    }
  } while (pagina.length === PAGINA && escolhidas.length < maximo);
  await marcar(tx, escolhidas, 'enviado = 1, sem_resposta = 1');
  return escolhidas;
}
