import { ehArquivoLocal } from '@/core/arquivoLocal';
import type { Banco } from '@/core/db/banco';
import { PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { REGISTROS_POR_COMANDO } from '@/core/sync/chegada/aplicar';
import type { ContextoFotos, Ganchos } from '@/core/sync/ganchos';
import { ehId, type FotoOs } from './registros';

export async function capturarContextoFotosPull(bd: Banco): Promise<ContextoFotos> {
  const linhas = await bd.getAllAsync<{ id: number; revision: number; pendente: number }>(
    'SELECT id, revision, _dirty = 1 OR coalesce(enviada, 0) = 0 AS pendente FROM os_fotos',
  );
  return new Map(linhas.map(({ id, revision, pendente }) => [id, { revision, pendente: pendente === 1 }]));
}

type Recebida = { id: number; osId: number; uri: string; dados: Registro };

function ler(valor: unknown): Recebida | null {
  const dados = ehRegistro(valor) ? valor : {};
  const { id, os_id: osId, uri } = dados;
  const valida = ehId(id) && ehId(osId) && typeof uri === 'string' && uri.startsWith('/storage/');
  return valida ? { id, osId, uri, dados } : null;
}

const CATEGORIAS: readonly unknown[] = ['antes', 'durante', 'depois'];
const CHAVE_DE_ENVIO = /^[\da-f-]{36}$/i;

const COLUNAS = [
  'id',
  'os_id',
  'server_id',
  'uri',
  'uri_remota',
  'categoria',
  'legenda',
  'enviada',
  'criado_em',
  'cache_bytes',
  'sync_erro',
];

/** Rows travel as lists of values: SQLite reads them faster than objects. */
const GRAVAR = `INSERT INTO os_fotos (${COLUNAS}) SELECT ${COLUNAS.map((_, indice) => `value ->> ${indice}`)}
  FROM json_each(?) WHERE true
  ON CONFLICT (id) DO UPDATE SET ${COLUNAS.slice(1).map((coluna) => `${coluna} = excluded.${coluna}`)}`;

/** The row of a photo as the service has it now. A file stays when it was made here or is still a copy of that photo. */
function comoNoServico(
  id: number,
  osLocal: number,
  endereco: string,
  dados: Registro,
  linha?: FotoOs,
): Registro & { uri: string } {
  const tiradaAqui = linha && ehArquivoLocal(linha.uri) && linha.cache_bytes === 0;
  const fica = linha && (tiradaAqui || linha.uri_remota === endereco);
  return {
    id: linha?.id ?? id,
    os_id: osLocal,
    server_id: dados.id,
    uri: fica ? linha.uri : endereco,
    uri_remota: endereco,
    categoria: CATEGORIAS.includes(dados.categoria) ? dados.categoria : 'durante',
    legenda: dados.legenda ?? '',
    enviada: 1,
    criado_em: linha?.criado_em ?? dados.criado_em,
    cache_bytes: fica ? linha.cache_bytes : 0,
  };
}

/**
 * Takes over the service's photos and drops those that it has no more. What waits to be sent stays, and so does what
 * changed since the pull's request left (`contexto`).
 */
export const aplicarFotosOsPull: Ganchos['aplicarFotosOsPull'] = async (
  bd,
  fotos,
  osCompletas,
  mapaOs,
  resolverEndereco,
  contexto,
) => {
  if (!Array.isArray(fotos)) return [];
  return bd.transacao(async (tx) => {
    const linhas = await tx.getAllAsync<FotoOs>('SELECT * FROM os_fotos');
    const porId = new Map(linhas.map((linha) => [linha.server_id, linha]));
    const porChave = new Map(linhas.map((linha) => [`${linha.os_id}:${linha.upload_uuid}`, linha]));
    const ocupados = new Set(linhas.map(({ id }) => id));
    let novoId = Math.max(PRIMEIRO_ID_DAQUI - 1, ...ocupados);
    const parada = ({ id, server_id, revision, _dirty, _deleted, enviada, exclusao_confirmada }: FotoOs) => {
      const antes = contexto.get(id);
      // One that the service never named cannot be missing from its list.
      const resolvida = _deleted === 1 ? exclusao_confirmada === 1 : enviada === 1 && server_id !== null;
      return resolvida && _dirty === 0 && antes?.pendente === false && antes.revision === revision;
    };

    const recebidas = fotos.map(ler);
    const vistas = new Set<number | null>();
    const gravar: unknown[][] = [];
    const soltas: string[] = [];
    for (const recebida of recebidas) {
      const osLocal = recebida && mapaOs.get(recebida.osId);
      if (!osLocal) continue;
      const { id, dados } = recebida;
      vistas.add(id);
      const endereco = resolverEndereco(recebida.uri) ?? '';
      const linha = porId.get(id);
      const enviadaAqui =
        !linha && CHAVE_DE_ENVIO.test(String(dados.client_uuid)) && porChave.get(`${osLocal}:${dados.client_uuid}`);
      if (enviadaAqui) {
        // Its upload had arrived; only the answer was lost.
        const confirmacao = 'UPDATE os_fotos SET server_id = ?, enviada = 1, uri_remota = ? WHERE id = ?';
        await tx.runAsync(confirmacao, [id, endereco, enviadaAqui.id]);
      } else if (!linha || (parada(linha) && linha._deleted === 0)) {
        if (!linha && ocupados.has(id)) novoId += 1;
        const nova = comoNoServico(ocupados.has(id) ? novoId : id, osLocal, endereco, dados, linha);
        if (linha && linha.uri !== nova.uri) soltas.push(linha.uri);
        gravar.push(COLUNAS.map((coluna) => nova[coluna]));
      }
    }
    for (let inicio = 0; inicio < gravar.length; inicio += REGISTROS_POR_COMANDO)
      await tx.runAsync(GRAVAR, [JSON.stringify(gravar.slice(inicio, inicio + REGISTROS_POR_COMANDO))]);

    // An entry that could not be read may be any photo.
    if (!recebidas.includes(null) && Array.isArray(osCompletas)) {
      const completas = new Set(osCompletas.map((id) => mapaOs.get(id)));
      const sumidas = linhas.filter(
        (linha) => completas.has(linha.os_id) && parada(linha) && !vistas.has(linha.server_id),
      );
      const ids = JSON.stringify(sumidas.map(({ id }) => id));
      await tx.runAsync('DELETE FROM os_fotos WHERE id IN (SELECT value FROM json_each(?))', [ids]);
      soltas.push(...sumidas.map(({ uri }) => uri));
    }
    return soltas;
  });
};
