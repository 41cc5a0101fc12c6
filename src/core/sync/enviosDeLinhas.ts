import type { Banco } from '@/core/db/banco';
import { configCriar, configGet, configSet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { demorouDemais, foiRecusado, naoExiste, SERVER_URL } from '@/core/session/api';
import { prefixoDeDescartado } from './anotacoes';
import { CAMPOS_DA_FICHA } from './desenhos';
import { enviarArquivo, pararSeSemSessao } from './envios';
import { pedirTudo } from './falhas';
import { nomear } from './identidade';
import { idDoAparelho } from './lote';
import type { Trabalho } from './trabalho';

// Rows that reach the service without a queue entry: their own columns tell what is still to be sent.

type Linha = Readonly<Record<string, string | number | null>> & { id: number };
type Resposta = {
  ok?: boolean;
  id?: number;
  server_id?: number;
  path?: string;
  url?: string;
  foto_url?: string;
  foto?: { id: number; url: string };
  equipamento?: { id: number };
};

/** File name and type of an image, by the extension of its address. */
function imagem(uri: unknown, nome?: unknown) {
  const extensao = String(uri).split('.').pop()?.toLowerCase() ?? 'jpg';
  const tipo = extensao === 'png' ? 'image/png' : 'image/jpeg';
  return { campo: 'foto', uri: String(uri), nome: String(nome || `foto.${extensao}`), tipo };
}

const NESTE_APARELHO = `coalesce(uri, '') <> '' AND uri NOT LIKE 'http%' AND uri NOT LIKE '/storage/%'`;

/** Where the last run over the rows of a query ended: the next one goes on from there. */
const ultimas = new Map<string, number>();

/**
 * Sends the rows that the query finds, so many in each push. One that fails stays as it is and goes again once the
 * others had their turn.
 */
async function enviarLinhas(
  { bd }: Trabalho,
  consulta: string,
  enviar: (linha: Linha) => Promise<unknown>,
  { maximo = -1, aoRecusar }: { maximo?: number; aoRecusar?: (linha: Linha) => Promise<unknown> } = {},
): Promise<void> {
  const linhas = await bd.getAllAsync<Linha>(`SELECT * FROM (${consulta}) ORDER BY id <= ?, id LIMIT ?`, [
    ultimas.get(consulta) ?? 0,
    maximo,
  ]);
  for (const linha of linhas) {
    try {
      await enviar(linha);
    } catch (erro) {
      pararSeSemSessao(erro);
      if (foiRecusado(erro)) await aoRecusar?.(linha);
      if (demorouDemais(erro)) return; // what people typed comes after the files
    }
  }
  ultimas.set(consulta, linhas.at(-1)?.id ?? 0);
}

/** A key that stays the same however often the row is sent: a lost answer then doubles nothing. */
const chaveDe = async (bd: Banco, tabela: string, id: number) => `${await idDoAparelho(bd)}:${tabela}:${id}`;

/** The company's bank of photos. */
export async function enviarBancoDeFotos(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `SELECT * FROM banco_fotos WHERE _dirty = 1 AND server_id IS NULL AND ${NESTE_APARELHO}`;
  await enviarLinhas(
    trabalho,
    consulta,
    async ({ id, uri, nome }) => {
      const client_uuid = await chaveDe(bd, 'banco_fotos', id);
      const { ok, server_id, path, url } = await enviarArquivo<Resposta>(trabalho, '/banco-fotos', imagem(uri, nome), {
        client_uuid,
      });
      if (!ok || !server_id) return;
      await bd.transacao(async (tx) => {
        await nomear(tx, 'banco_fotos', id, server_id);
        await atualizar(tx, 'banco_fotos', id, { path, uri: SERVER_URL + url, uri_local: uri, _dirty: 0 });
        await tx.runAsync('UPDATE orcamento_fotos SET banco_servidor_id = ? WHERE banco_local_id = ?', [server_id, id]);
      });
    },
    { maximo: 20 },
  );
}

const LEGENDA = ['titulo', 'descricao', 'data_foto'];
const legendaDe = (foto: Linha) => JSON.stringify(LEGENDA.map((campo) => foto[campo] || null));

/** The photo has a name now: what was written about it, and the service lacks, follows as a change. */
async function enviarLegenda(tx: Banco, foto: Linha, nomes: Registro): Promise<void> {
  const legenda = recortar(foto, LEGENDA);
  await atualizar(tx, 'orcamento_fotos', foto.id, { ...legenda, _dirty: 1 });
  await enqueueSync(tx, 'orcamento_fotos', foto.id, 'update', { ...nomes, ...legenda });
}

/** Photos taken for quotes, once their quote is known to the service. */
async function enviarFotosDosOrcamentos(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `
    SELECT f.*, o.server_id AS orcamento FROM orcamento_fotos f JOIN orcamentos o ON o.id = f.orcamento_id
    WHERE coalesce(enviada, 0) = 0 AND banco_local_id IS NULL AND ${NESTE_APARELHO} AND o.server_id IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async (foto) => {
      const { id, uri, uri_local, orcamento, titulo, descricao, data_foto } = foto;
      // The service answers a repeated upload without reading it: it may have the caption of any attempt.
      const tentativa = `legenda_enviada:${id}`;
      await configCriar(bd, tentativa, legendaDe(foto));
      if ((await configGet(bd, tentativa)) !== legendaDe(foto)) await configSet(bd, tentativa, 'várias');
      const { ok, id: nome } = await enviarArquivo<Resposta>(
        trabalho,
        `/orcamentos/${orcamento}/fotos/upload`,
        imagem(uri),
        {
          client_uuid: await chaveDe(bd, 'orcamento_fotos', id),
          titulo,
          descricao,
          data_foto,
        },
      );
      if (!ok || !nome) return;
      await bd.transacao(async (tx) => {
        const atual = await tx.getFirstAsync<Linha>('SELECT * FROM orcamento_fotos WHERE id = ?', [id]);
        const nomes = { id: nome, id_orcamento: orcamento };
        const enviada = await configGet(tx, tentativa);
        await tx.runAsync('DELETE FROM app_config WHERE chave = ?', [tentativa]);
        if (!atual) return enqueueSync(tx, 'orcamento_fotos', id, 'delete', nomes); // deleted during the upload
        await nomear(tx, 'orcamento_fotos', id, nome);
        await atualizar(tx, 'orcamento_fotos', id, { enviada: 1, uri_local: uri_local ?? uri, _dirty: 0 });
        if (legendaDe(atual) !== enviada) await enviarLegenda(tx, atual, nomes);
      });
    },
    { maximo: 20 },
  );
}

/** Photos of quotes that the bank already has are only linked. */
async function ligarFotosDoBanco(trabalho: Trabalho): Promise<void> {
  const { api, bd } = trabalho;
  const consulta = `
    SELECT f.id, o.server_id AS orcamento, coalesce(f.banco_servidor_id, b.server_id) AS foto
    FROM orcamento_fotos f JOIN orcamentos o ON o.id = f.orcamento_id LEFT JOIN banco_fotos b ON b.id = f.banco_local_id
    WHERE f._dirty = 1 AND coalesce(f.enviada, 0) = 0 AND f.banco_local_id IS NOT NULL
      AND o.server_id IS NOT NULL AND coalesce(f.banco_servidor_id, b.server_id) IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async ({ id, orcamento, foto }) => {
      const { data } = await api.post<Resposta>(`/orcamentos/${orcamento}/fotos/banco`, { id_foto: foto });
      if (!data.ok) return;
      await bd.transacao(async (tx) => {
        const atual = await tx.getFirstAsync<Linha>('SELECT * FROM orcamento_fotos WHERE id = ?', [id]);
        if (atual && data.id) await nomear(tx, 'orcamento_fotos', id, data.id);
        await atualizar(tx, 'orcamento_fotos', id, { enviada: 1, banco_servidor_id: foto, _dirty: 0 });
        if (!data.id) return;
        const nomes = { id: data.id, id_orcamento: orcamento };
        if (!atual) return enqueueSync(tx, 'orcamento_fotos', id, 'delete', nomes); // deleted meanwhile
        // The link carries nothing of what was written about the photo.
        if (LEGENDA.some((campo) => atual[campo])) await enviarLegenda(tx, atual, nomes);
      });
    },
    { maximo: 20 },
  );
}

/** The service's id of a project row, as SQL. */
const projetoRemoto = (projeto: string) =>
  `coalesce(${projeto}.server_id, CASE WHEN ${projeto}.id BETWEEN 1 AND ${PRIMEIRO_ID_DAQUI - 1} THEN ${projeto}.id END)`;

async function enviarFotosDeEquipamentos(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `
    SELECT f.*, ${projetoRemoto('p')} AS projeto FROM projeto_equip_fotos f JOIN projetos_2d p ON p.id = f.projeto_id
    WHERE f._dirty = 1 AND f.server_id IS NULL AND f.uri <> '' AND projeto IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async ({ id, uri, tipo, chave, projeto, equip_uid }) => {
      const estavel = chave || `foto-${id}-${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
      if (!chave) await atualizar(bd, 'projeto_equip_fotos', id, { chave: estavel });
      const caminho = `/projetos/${projeto}/equipamentos/${encodeURIComponent(String(equip_uid))}/fotos`;
      const { ok, foto } = await enviarArquivo<Resposta>(trabalho, caminho, imagem(uri), { tipo, chave: estavel });
      if (!ok || !foto) return;
      await bd.transacao(async (tx) => {
        // After a lost answer, the same photo may have been downloaded meanwhile.
        await tx.runAsync('DELETE FROM projeto_equip_fotos WHERE server_id = ?', [foto.id]);
        await atualizar(tx, 'projeto_equip_fotos', id, { server_id: foto.id, path: foto.url, _dirty: 0 });
      });
    },
    { maximo: 20 },
  );
}

/** The service has the record as it was sent; one that was changed meanwhile goes again. */
async function confirmarFicha(bd: Banco, ficha: Linha, { ok, equipamento }: Resposta, projeto?: unknown) {
  const nome = ok && equipamento?.id;
  if (!nome) return;
  await bd.transacao(async (tx) => {
    const atual = await tx.getFirstAsync<Linha>('SELECT * FROM equipamentos_instalados WHERE id = ?', [ficha.id]);
    const id = await nomear(tx, 'equipamentos_instalados', ficha.id, nome);
    const editada = [...CAMPOS_DA_FICHA, 'equip_uid'].some((campo) => atual?.[campo] !== ficha[campo]);
    await atualizar(tx, 'equipamentos_instalados', id, {
      // A copy that a pull has brought holds older values.
      ...(atual && recortar(atual, [...CAMPOS_DA_FICHA, 'equip_uid'])),
      ...(projeto && atual?.equip_uid ? { id_projeto: projeto } : {}),
      _dirty: editada ? 1 : 0,
    });
  });
}

async function enviarFichasDeEquipamentos(trabalho: Trabalho): Promise<void> {
  const { api, bd } = trabalho;
  const consulta = `
    SELECT e.*, coalesce(e.id_projeto, ${projetoRemoto('p')}) AS projeto
    FROM equipamentos_instalados e LEFT JOIN projetos_2d p ON p.id = e.projeto_local
    WHERE e._dirty = 1 AND e.equip_uid IS NOT NULL AND projeto IS NOT NULL`;
  await enviarLinhas(trabalho, consulta, async (ficha) => {
    // Without an answer it must go to the same project again, also if the row becomes a copy of that.
    await bd.runAsync('UPDATE equipamentos_instalados SET id_projeto = ? WHERE id = ? AND equip_uid IS NOT NULL', [
      ficha.projeto ?? null,
      ficha.id,
    ]);
    try {
      const { data } = await api.post<Resposta>(
        `/projetos/${ficha.projeto}/equipamentos/${encodeURIComponent(String(ficha.equip_uid))}/ficha`,
        { id: ficha.id > 0 ? ficha.id : null, ...recortar(ficha, CAMPOS_DA_FICHA) },
      );
      await confirmarFicha(bd, ficha, data, ficha.projeto);
    } catch (erro) {
      if (!naoExiste(erro)) throw erro;
      // The project was deleted: the record follows its row, which goes or is created anew.
      await atualizar(bd, 'equipamentos_instalados', ficha.id, { id_projeto: null });
    }
  });
}

/** What was installed stays the client's when its project is gone, or will never reach the service. */
const SOLTAR_FICHAS = `UPDATE equipamentos_instalados SET equip_uid = NULL, projeto_local = NULL
  WHERE _dirty = 1 AND equip_uid IS NOT NULL AND id_projeto IS NULL AND NOT EXISTS (
    SELECT 1 FROM projetos_2d p WHERE p.id = projeto_local AND p._deleted = 0
      AND NOT EXISTS (SELECT 1 FROM app_config WHERE chave = '${prefixoDeDescartado('projetos_2d')}' || p.id))`;

/** Nobody will take it once its client is deleted, too. */
const ESQUECER_FICHAS = `DELETE FROM equipamentos_instalados WHERE _dirty = 1 AND equip_uid IS NULL
  AND EXISTS (SELECT 1 FROM clientes c WHERE c.id = id_cliente AND c._deleted = 1 AND c._dirty = 0) RETURNING id`;

const FICHA_DO_CLIENTE = [...CAMPOS_DA_FICHA, 'tipo', 'tecnico_nome', 'status', 'id_os', 'id_orcamento'];

/** A record that left its project before it was sent is the client's alone. The service replaces it as a whole. */
async function enviarFichasSemProjeto(trabalho: Trabalho): Promise<void> {
  const { api, bd } = trabalho;
  await bd.runAsync(SOLTAR_FICHAS);
  await bd.transacao(async (tx) => {
    const esquecidas = await tx.getAllAsync<{ id: number }>(ESQUECER_FICHAS);
    if (esquecidas.some(({ id }) => id > 0)) await pedirTudo(tx); // they come back as the service has them
  });
  const consulta = `
    SELECT e.*, CASE WHEN c.id IS NULL THEN e.id_cliente ELSE c.server_id END AS cliente
    FROM equipamentos_instalados e LEFT JOIN clientes c ON c.id = e.id_cliente
    WHERE e._dirty = 1 AND e.equip_uid IS NULL AND cliente > 0`;
  await enviarLinhas(trabalho, consulta, async (ficha) => {
    const nova = ficha.id < 0;
    const { data } = await api.post<Resposta>(`/clientes/${ficha.cliente}/equipamentos${nova ? '' : `/${ficha.id}`}`, {
      ...Object.fromEntries(Object.entries(recortar(ficha, FICHA_DO_CLIENTE)).filter(([, valor]) => valor)),
      ...(nova && { sync_chave: await chaveDe(bd, 'equipamentos_instalados', ficha.id) }),
    });
    await confirmarFicha(bd, ficha, data);
  });
}

const LANCAMENTO = ['tipo', 'categoria', 'descricao', 'valor', 'data', 'forma_pagamento', 'observacoes'];

async function enviarLancamentos(trabalho: Trabalho): Promise<void> {
  const { api, bd } = trabalho;
  const consulta = 'SELECT * FROM lancamentos WHERE _dirty = 1 AND _deleted = 0 AND server_id IS NULL';
  await enviarLinhas(
    trabalho,
    consulta,
    async (lancamento) => {
      const { data } = await api.post<Resposta>('/lancamentos', {
        ...recortar(lancamento, LANCAMENTO),
        client_uuid: await chaveDe(bd, 'lancamentos', lancamento.id),
      });
      if (!data.ok || !data.id) return;
      const { id: nome } = data;
      await bd.transacao(async (tx) => {
        await nomear(tx, 'lancamentos', lancamento.id, nome);
        await atualizar(tx, 'lancamentos', lancamento.id, { _dirty: 0 });
      });
    },
    { maximo: 50 },
  );
}

/** Photos of catalogue items that the service did not know when they were taken. */
export async function _processarFotosCatalogoPendentes(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const consulta = `
    SELECT f.*, c.server_id AS item FROM catalogo_fotos_pendentes f JOIN catalogo c ON c.id = f.catalogo_id
    WHERE f.tentativas < 5 AND c.server_id IS NOT NULL`;
  await enviarLinhas(
    trabalho,
    consulta,
    async ({ id, uri, item, catalogo_id }) => {
      const foto = { campo: 'foto', uri: String(uri), nome: 'foto.jpg', tipo: 'image/jpeg' };
      const { foto_url } = await enviarArquivo<Resposta>(trabalho, `/catalogo/${item}/foto`, foto);
      await bd.transacao(async (tx) => {
        await atualizar(tx, 'catalogo', Number(catalogo_id), { imagem_url: foto_url });
        await tx.runAsync('DELETE FROM catalogo_fotos_pendentes WHERE id = ?', [id]);
      });
    },
    {
      aoRecusar: ({ id }) =>
        bd.runAsync('UPDATE catalogo_fotos_pendentes SET tentativas = tentativas + 1 WHERE id = ?', [id]),
    },
  );
}

/** What quotes, projects and the cash book still have to send. */
export async function enviarLinhasSemFila(trabalho: Trabalho): Promise<void> {
  await enviarFotosDosOrcamentos(trabalho);
  await ligarFotosDoBanco(trabalho);
  await enviarFotosDeEquipamentos(trabalho);
  await enviarFichasSemProjeto(trabalho);
  await enviarFichasDeEquipamentos(trabalho);
  await enviarLancamentos(trabalho);
}

/** Quotes drawn from a project that had no name yet point at it as soon as the service has given one. */
export async function backfillProjeto2dLinks({ bd }: Trabalho): Promise<void> {
  await bd.transacao(async (tx) => {
    const prontos = await tx.getAllAsync<{ id: number; numero: string; projeto: number }>(
      `SELECT o.id, o.numero, p.server_id AS projeto FROM orcamentos o JOIN projetos_2d p ON p.id = o.projeto_2d_local_pendente
       WHERE o.projeto_2d_id IS NULL AND o._dirty = 0 AND p.server_id IS NOT NULL`,
    );
    for (const { id, numero, projeto } of prontos) {
      await atualizar(tx, 'orcamentos', id, { projeto_2d_id: projeto, projeto_2d_local_pendente: null, _dirty: 1 });
      await enqueueSync(tx, 'orcamentos', id, 'update', { id, numero, projeto_2d_id: projeto });
    }
  });
}
