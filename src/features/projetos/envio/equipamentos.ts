import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { sqlIdNoServico } from '@/core/db/ids';
import { atualizar, ehRegistro, type Registro, recortar, reservarId } from '@/core/db/linhas';
import { naoExiste } from '@/core/session/api';
import { naLixeira } from '@/core/sync/chegada/lixeiraDeProjetos';
import { pedirMudancas } from '@/core/sync/chegada/pull';
import { chaveDe, enviarLinhas, imagem, type Linha } from '@/core/sync/envio/enviarLinhas';
import { enviarArquivo, pararSeSemSessao } from '@/core/sync/envio/envios';
import { naVez } from '@/core/sync/envio/vez';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { receberFichas } from '@/core/sync/nomes/fichasSemResposta';
import { nomear, trocarIdLocal } from '@/core/sync/nomes/identidade';
import type { Trabalho } from '@/core/sync/trabalho';
import { CAMPOS_DA_FICHA } from '@/engenharia/protocolo';
import { existe } from '@/platform/arquivos';
import { letrasAoAcaso } from '../projetos';

type Resposta = { ok?: boolean; foto?: { id: number; url: string }; equipamento?: { id: number } };

/** The service takes none of a project in its trash: those wait, in case somebody restores it. */
const FOTOS_A_ENVIAR = `
  SELECT f.*, ${sqlIdNoServico('p')} AS projeto FROM projeto_equip_fotos f JOIN projetos_2d p ON p.id = f.projeto_id
  WHERE f._dirty = 1 AND f.server_id IS NULL AND f.uri <> '' AND projeto IS NOT NULL AND NOT ${naLixeira('p')}`;

async function enviarFoto(trabalho: Trabalho, { id, uri, tipo, chave, projeto, equip_uid }: Linha): Promise<void> {
  const { bd } = trabalho;
  const estavel = chave || `foto-${id}-${Date.now()}-${letrasAoAcaso(6)}`;
  if (!chave) await atualizar(bd, 'projeto_equip_fotos', id, { chave: estavel });
  const caminho = `/projetos/${projeto}/equipamentos/${encodeURIComponent(String(equip_uid))}/fotos`;
  const { ok, foto } = await enviarArquivo<Resposta>(trabalho, caminho, imagem(uri), { tipo, chave: estavel });
  if (!ok || !foto) return;
  await bd.transacao(async (tx) => {
    // After a lost answer, the same photo may have been downloaded meanwhile.
    await tx.runAsync('DELETE FROM projeto_equip_fotos WHERE server_id = ?', [foto.id]);
    await atualizar(tx, 'projeto_equip_fotos', id, { server_id: foto.id, path: foto.url, _dirty: 0 });
  });
}

/** All photos that this phone has of the project go to the one that takes its place: the old one's end with its time in the trash. */
export const repetirFotos = (tx: Banco, projeto: number) =>
  tx.runAsync(
    "UPDATE projeto_equip_fotos SET server_id = NULL, path = NULL, chave = NULL, _dirty = 1 WHERE projeto_id = ? AND uri <> ''",
    [projeto],
  );

export const enviarFotosDeEquipamentos = (trabalho: Trabalho) =>
  enviarLinhas(trabalho, FOTOS_A_ENVIAR, (foto) => enviarFoto(trabalho, foto), { maximo: 20 });

const FICHA_DO_CLIENTE = [...CAMPOS_DA_FICHA, 'tipo', 'tecnico_nome', 'status', 'id_os', 'id_orcamento'];

export const camposDaFicha = (ficha: Registro) => recortar(ficha, FICHA_DO_CLIENTE);

/**
 * The service takes a record whole: just before, what its user left alone becomes what a colleague made of it. Gives those
 * that can go now; one that is changed meanwhile has not been compared.
 */
async function renovarFichas(trabalho: Trabalho, consulta: string): Promise<readonly number[]> {
  const fichas = await trabalho.bd.getAllAsync<{ id: number; antes: string | null }>(consulta);
  if (fichas.some(({ antes }) => antes !== null)) {
    const { equipamentos_instalados: recebidas } = (await pedirMudancas(trabalho)).resposta;
    if (Array.isArray(recebidas)) await receberFichas(trabalho.bd, recebidas.filter(ehRegistro));
  }
  return fichas.map(({ id }) => id);
}

/**
 * The record that the service names for this place may be the one that the user has chosen for another place, and not
 * sent yet: there it is a new one.
 */
async function separarEscolhida(tx: Banco, nome: number, { id, equip_uid, projeto_local }: Linha) {
  const escolhida = await tx.getFirstAsync(
    `SELECT 1 FROM equipamentos_instalados
     WHERE id = ? AND id <> ? AND _dirty = 1 AND equip_uid IS NOT NULL AND (equip_uid, projeto_local) IS NOT (?, ?)`,
    [nome, id, equip_uid ?? null, projeto_local ?? null],
  );
  if (!escolhida) return;
  const nova = await reservarId(tx, 'equipamentos_instalados');
  await trocarIdLocal(tx, 'equipamentos_instalados', nome, nova);
  await atualizar(tx, 'equipamentos_instalados', nova, { antes: null });
}

/** The service has the record as it was sent; one that was changed meanwhile goes again. */
async function confirmarFicha(bd: Banco, ficha: Linha, { ok, equipamento }: Resposta, projeto?: unknown) {
  const nome = ok && equipamento?.id;
  if (!nome) return;
  await bd.transacao(async (tx) => {
    const atual = await tx.getFirstAsync<Linha>('SELECT * FROM equipamentos_instalados WHERE id = ?', [ficha.id]);
    await separarEscolhida(tx, nome, ficha);
    const id = await nomear(tx, 'equipamentos_instalados', ficha.id, nome);
    const editada = [...CAMPOS_DA_FICHA, 'equip_uid'].some((campo) => atual?.[campo] !== ficha[campo]);
    await atualizar(tx, 'equipamentos_instalados', id, {
      // A copy that a pull has brought holds older values.
      ...(atual && recortar(atual, [...CAMPOS_DA_FICHA, 'equip_uid'])),
      ...(projeto && atual?.equip_uid ? { id_projeto: projeto } : {}),
      antes: editada ? camposDaFicha(ficha) : null,
      _dirty: editada ? 1 : 0,
    });
  });
}

const FICHAS_A_ENVIAR = `
  SELECT e.*, coalesce(e.id_projeto, ${sqlIdNoServico('p')}) AS projeto
  FROM equipamentos_instalados e LEFT JOIN projetos_2d p ON p.id = e.projeto_local
  WHERE e._dirty = 1 AND e.equip_uid IS NOT NULL AND projeto IS NOT NULL`;

/** Where the project is gone, the next pull tells what becomes of its record: an earlier attempt may have arrived. */
async function enviarFicha({ api, bd }: Trabalho, { id }: Linha): Promise<void> {
  // The answer to the one before may have given this id to the record of another place.
  const ficha = await bd.getFirstAsync<Linha>(`${FICHAS_A_ENVIAR} AND e.id = ?`, [id]);
  if (!ficha) return;
  // Without an answer it must go to the same project again, also if the row becomes a copy of that. What was sent of a new
  // one tells which of the service's it is.
  await bd.runAsync(
    `UPDATE equipamentos_instalados SET id_projeto = ?, antes = CASE WHEN id < 0 THEN ? ELSE antes END
     WHERE id = ? AND equip_uid IS NOT NULL`,
    [ficha.projeto ?? null, JSON.stringify(recortar(ficha, CAMPOS_DA_FICHA)), id],
  );
  const { data } = await api.post<Resposta>(
    `/projetos/${ficha.projeto}/equipamentos/${encodeURIComponent(String(ficha.equip_uid))}/ficha`,
    { id: id > 0 ? id : null, ...recortar(ficha, CAMPOS_DA_FICHA) },
    { leOk: true },
  );
  await confirmarFicha(bd, ficha, data, ficha.projeto);
}

/** Without news of them, they wait for the next push. */
const enviarFichas = (trabalho: Trabalho, consulta: string, enviar: (ficha: Linha) => Promise<void>) =>
  naVez('equipamentos_instalados', () =>
    renovarFichas(trabalho, consulta).then(
      (prontas) => enviarLinhas(trabalho, consulta, async (ficha) => prontas.includes(ficha.id) && enviar(ficha)),
      pararSeSemSessao,
    ),
  );

export const enviarFichasDeEquipamentos = (trabalho: Trabalho) =>
  enviarFichas(trabalho, FICHAS_A_ENVIAR, (ficha) => enviarFicha(trabalho, ficha));

/**
 * Sends all photos and records of one project. Fails when one gets no answer; what the service does not take, or whose
 * file is gone, holds nothing up.
 */
export async function enviarPartesDoProjeto(trabalho: Trabalho, id: number): Promise<void> {
  const { bd } = trabalho;
  const enviar = (linha: Linha, como: typeof enviarFoto) =>
    como(trabalho, linha).catch((erro) => {
      pararSeSemSessao(erro);
      if (isAxiosError(erro) && !erro.response) throw erro;
    });
  for (const foto of await bd.getAllAsync<Linha>(`${FOTOS_A_ENVIAR} AND p.id = ? ORDER BY f.id`, [id]))
    if (await existe(String(foto.uri))) await enviar(foto, enviarFoto);
  await naVez('equipamentos_instalados', async () => {
    await renovarFichas(trabalho, FICHAS_A_ENVIAR);
    for (const ficha of await bd.getAllAsync<Linha>(`${FICHAS_A_ENVIAR} AND p.id = ?`, [id]))
      await enviar(ficha, enviarFicha);
  });
}

/** What was installed stays the client's when its project is gone, or will never reach the service. */
const SOLTAR_FICHAS = `UPDATE equipamentos_instalados SET equip_uid = NULL, projeto_local = NULL
  WHERE _dirty = 1 AND equip_uid IS NOT NULL AND id_projeto IS NULL AND NOT EXISTS (
    SELECT 1 FROM projetos_2d p WHERE p.id = projeto_local AND CASE
      WHEN ${sqlIdNoServico('p')} IS NOT NULL THEN NOT ${naLixeira('p')}
      ELSE p._deleted = 0 AND p.id IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'projetos_2d') END)`;

const CLIENTE_EXCLUIDO =
  'EXISTS (SELECT 1 FROM clientes c WHERE c.id = id_cliente AND c._deleted = 1 AND c._dirty = 0)';

/** Nobody will take those whose client is deleted, too. */
const esquecerFichas = (bd: Banco, quais: string, ...valores: number[]) =>
  bd.transacao(async (tx) => {
    const esquecidas = await tx.getAllAsync<{ id: number }>(
      `DELETE FROM equipamentos_instalados WHERE _dirty = 1 AND equip_uid IS NULL AND ${quais} RETURNING id`,
      valores,
    );
    if (esquecidas.some(({ id }) => id > 0)) await pedirTudo(tx); // they come back as the service has them
  });

async function enviarFichaDoCliente({ api, bd }: Trabalho, ficha: Linha): Promise<void> {
  const nova = ficha.id < 0;
  const { data } = await api.post<Resposta>(
    `/clientes/${ficha.cliente}/equipamentos${nova ? '' : `/${ficha.id}`}`,
    {
      ...Object.fromEntries(Object.entries(camposDaFicha(ficha)).filter(([, valor]) => valor)),
      ...(nova && { sync_chave: await chaveDe(bd, 'equipamentos_instalados', ficha.id) }),
    },
    { leOk: true },
  );
  await confirmarFicha(bd, ficha, data);
}

/** A record that left its project before it was sent is the client's alone. The service replaces it as a whole. */
export async function enviarFichasSemProjeto(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  await bd.runAsync(SOLTAR_FICHAS);
  await esquecerFichas(bd, CLIENTE_EXCLUIDO);
  const consulta = `
    SELECT e.*, CASE WHEN c.id IS NULL THEN e.id_cliente ELSE c.server_id END AS cliente, c.id IS NULL AS desconhecido
    FROM equipamentos_instalados e LEFT JOIN clientes c ON c.id = e.id_cliente
    WHERE e._dirty = 1 AND e.equip_uid IS NULL AND cliente > 0`;
  await enviarFichas(trabalho, consulta, (ficha) =>
    enviarFichaDoCliente(trabalho, ficha).catch((erro) => {
      // The client was deleted before this phone knew of him.
      if (ficha.desconhecido && naoExiste(erro)) return esquecerFichas(bd, 'id = ?', ficha.id);
      throw erro;
    }),
  );
}
