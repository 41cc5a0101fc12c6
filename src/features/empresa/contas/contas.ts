import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, ehRegistro, inserir, type Registro } from '@/core/db/linhas';
import { foiRecusado, naoExiste } from '@/core/session/api';
import { ajustarCreatePendente } from '@/core/sync/envio/criacoes';
import { enviarOuEnfileirar } from '@/core/sync/envio/envioDireto';
import { sobreAtual } from '@/core/sync/envio/sobreAtual';
import { naVez, vigiarEnvios } from '@/core/sync/envio/vez';
import { desistirDeCriacaoPendente, pedirTudo } from '@/core/sync/espera/falhas';
import { confirmarRegistroEnviado, idAtual, nomear } from '@/core/sync/nomes/identidade';
import { lerPayload, reapontarPayloads } from '@/core/sync/nomes/referencias';
import { lembrarSemNome, reconhecerSemNome } from '@/core/sync/nomes/semNome';
import { type Trabalho, trabalhoDaSessao } from '@/core/sync/trabalho';
import { novaChave } from '@/platform/chave';
import { semRede } from '@/platform/rede';
import { enviarSobreAtual } from './envio';
import { type ContaBancaria, type DadosDaConta, TEXTOS_DA_CONTA } from './regras';

// A wrong PIX key sends money to a stranger. So a row changes only once the service has taken the change or the queue
// holds it, and each change removes the waiting ones that would undo it.

const TABELA = 'contas_bancarias';
const CAMINHO = '/contas-bancarias';
const NA_FILA = `sync_queue WHERE entidade = '${TABELA}'`;

export async function dbListContas(bd: Banco): Promise<ContaBancaria[]> {
  const linhas = await bd.getAllAsync<Omit<ContaBancaria, 'padrao'> & { padrao: number | null }>(
    `SELECT id, padrao, ${TEXTOS_DA_CONTA} FROM contas_bancarias WHERE coalesce(_deleted, 0) = 0
     ORDER BY padrao DESC, id < 0, abs(id)`,
  );
  return linhas.map((linha) => ({ ...linha, padrao: Boolean(linha.padrao) }));
}

const paraLinha = (conta: Registro) => ({
  ...Object.fromEntries(TEXTOS_DA_CONTA.map((campo) => [campo, conta[campo] || null])),
  padrao: Number(conta.padrao) ? 1 : 0,
});

/** Makes this the only default account, also in what waits to be sent. */
async function dbSetPadrao(tx: Banco, id: number) {
  await tx.runAsync('UPDATE contas_bancarias SET padrao = id = $id, _dirty = 1 WHERE padrao OR id = $id', { $id: id });
  await tx.runAsync(
    `DELETE FROM ${NA_FILA} AND operacao = 'update' AND payload ->> 'tipo_conta' IS NULL AND payload ->> 'padrao'`,
  );
  await tx.runAsync(
    `UPDATE sync_queue SET payload = json_set(payload, '$.padrao', json(iif(entidade_id = ?, 'true', 'false')))
     WHERE entidade = '${TABELA}' AND operacao <> 'delete'`,
    [id],
  );
}

async function dbSaveConta(
  tx: Banco,
  dados: DadosDaConta,
  existente?: number,
  escolhePadrao = dados.padrao,
): Promise<number> {
  const linha = { ...paraLinha(dados), atualizado_em: agoraISO(), _dirty: 1 };
  const id = existente ?? (await inserir(tx, TABELA, { ...linha, criado_em: linha.atualizado_em }));
  if (existente) await atualizar(tx, TABELA, id, linha);
  if (escolhePadrao) await dbSetPadrao(tx, id);
  return id;
}

const dbDeleteConta = (tx: Banco, id: number) => atualizar(tx, TABELA, id, { _deleted: 1, _dirty: 1 });

const retirarEdicoes = (tx: Banco, id: number) =>
  tx.runAsync(`DELETE FROM ${NA_FILA} AND entidade_id = ? AND operacao = 'update'`, [id]);

const podeEsperar = (erro: unknown) => !foiRecusado(erro);

/** A change of an account that exists on this phone. */
type Mudanca = {
  enviar: (trabalho: Trabalho, id: number) => Promise<unknown>;
  gravar: (tx: Banco, id: number) => Promise<unknown>;
  enfileirar: (tx: Banco, id: number) => Promise<unknown>;
};

async function mudarConta(idNaTela: number, { enviar, gravar, enfileirar }: Mudanca): Promise<void> {
  const { bd } = await trabalhoDaSessao();
  // Until the service has named the account, its changes can only follow its creation.
  const soNaFila = (tx: Banco, semNome: number) => gravar(tx, semNome).then(() => enfileirar(tx, semNome));
  const id =
    idNaTela > 0
      ? idNaTela
      : await naVez(TABELA, () =>
          bd.transacao(async (tx) => {
            const atual = await idAtual(tx, TABELA, idNaTela);
            if (atual < 0) await soNaFila(tx, atual);
            return atual;
          }),
        );
  if (id < 0) return;
  await enviarOuEnfileirar({
    entidade: TABELA,
    podeEsperar,
    enviar: (trabalho) => enviar(trabalho, id),
    gravar: (tx) => gravar(tx, id),
    aoAceitar: (tx) => confirmarRegistroEnviado(tx, TABELA, id),
    enfileirar: (tx) => enfileirar(tx, id),
  });
}

/** Queues a new account. One whose call may have reached the service can no longer be altered or withdrawn. */
async function enfileirarNovaConta(tx: Banco, dados: DadosDaConta, client_uuid: string, podeTerChegado: boolean) {
  const id = await dbSaveConta(tx, dados);
  const ultima = await tx.getFirstAsync<{ id: number }>('SELECT max(0, max(id)) AS id FROM contas_bancarias');
  await enqueueSync(tx, TABELA, id, 'create', { ...dados, id, client_uuid, _depois_de: ultima?.id });
  if (podeTerChegado)
    await tx.runAsync(`UPDATE sync_queue SET enviado = 1 WHERE entidade = '${TABELA}' AND entidade_id = ?`, [id]);
}

export async function criarConta(dados: DadosDaConta): Promise<void> {
  const client_uuid = novaChave();
  let isolado = false;
  await enviarOuEnfileirar({
    entidade: TABELA,
    podeEsperar,
    async enviar({ api }) {
      isolado = await semRede();
      return (await api.post<{ id?: number } | null>(CAMINHO, { ...dados, client_uuid })).data?.id;
    },
    async aoAceitar(tx, nome) {
      const id = await dbSaveConta(tx, dados);
      if (!nome) await lembrarSemNome(tx, TABELA, id, dados);
      const final = nome ? await nomear(tx, TABELA, id, Number(nome)) : id;
      // A pull may have brought it already, and that row has just lost the mark to this one.
      if (dados.padrao) await dbSetPadrao(tx, final);
      await confirmarRegistroEnviado(tx, TABELA, final);
    },
    enfileirar: (tx) => enfileirarNovaConta(tx, dados, client_uuid, !isolado),
  });
}

/** Puts values into the account's creation where that has not left yet, else behind it, with what only its sending needs. */
async function deixarNaFila(tx: Banco, id: number, valores: Registro, doEnvio?: Registro) {
  const criacao = await tx.getFirstAsync(`SELECT 1 FROM ${NA_FILA} AND entidade_id = ? AND operacao = 'create'`, [id]);
  if (!criacao || !(await ajustarCreatePendente(tx, TABELA, id, valores)))
    await enqueueSync(tx, TABELA, id, 'update', { ...valores, ...doEnvio, id });
}

/** What the waiting edits of an account changed: the next one takes their place. */
async function mudadosNaFila(bd: Banco, id: number): Promise<string[]> {
  const edicoes = await bd.getAllAsync<{ payload: string }>(
    `SELECT payload FROM ${NA_FILA} AND entidade_id = ? AND operacao = 'update'`,
    [id],
  );
  return edicoes.flatMap(({ payload }) => {
    const { _mudados, ...campos } = lerPayload(payload);
    return Array.isArray(_mudados) ? _mudados : Object.keys(campos);
  });
}

export async function editarConta(conta: number, dados: DadosDaConta, aoAbrir: DadosDaConta): Promise<void> {
  const meus = Object.keys(soMudados(TABELA, dados, aoAbrir));
  if (meus.length === 0) return;
  const sobreALinha = async (bd: Banco, id: number) => ({
    dados: sobreAtual(
      (await dbListContas(bd)).find((outra) => outra.id === id),
      dados,
      meus,
    ),
    mudados: [...new Set([...meus, ...(await mudadosNaFila(bd, id))])],
  });
  let enviada: DadosDaConta | undefined;
  let aEnviar: Awaited<ReturnType<typeof sobreALinha>> | undefined;
  await mudarConta(conta, {
    async enviar(trabalho, id) {
      const minha = await sobreALinha(trabalho.bd, id);
      enviada = await enviarSobreAtual(trabalho.api, id, minha.dados, minha.mudados);
    },
    async gravar(tx, id) {
      aEnviar = await sobreALinha(tx, id);
      await retirarEdicoes(tx, id);
      const dela = enviada ?? aEnviar.dados;
      // Without an answer, this phone may not know yet that a colleague has chosen another default account.
      await dbSaveConta(tx, dela, id, dela.padrao && (Boolean(enviada) || aEnviar.mudados.includes('padrao')));
    },
    enfileirar: (tx, id) => deixarNaFila(tx, id, aEnviar?.dados ?? dados, { _mudados: aEnviar?.mudados }),
  });
}

export const definirPadrao = (conta: number) =>
  mudarConta(conta, {
    enviar: ({ api }, id) => api.post(`${CAMINHO}/${id}/padrao`),
    gravar: dbSetPadrao,
    enfileirar: (tx, id) => deixarNaFila(tx, id, { padrao: true }),
  });

export const excluirConta = (conta: number) =>
  mudarConta(conta, {
    enviar: ({ api }, id) =>
      api.delete(`${CAMINHO}/${id}`).catch((erro: unknown) => {
        if (!naoExiste(erro)) throw erro;
      }),
    async gravar(tx, id) {
      // The service may still have another default one, and would not tell of it again.
      if (await tx.getFirstAsync('SELECT 1 FROM contas_bancarias WHERE id = ? AND padrao', [id])) await pedirTudo(tx);
      await retirarEdicoes(tx, id);
      await dbDeleteConta(tx, id);
    },
    async enfileirar(tx, id) {
      if ((await desistirDeCriacaoPendente(tx, TABELA, id)) !== 'cancelado')
        return enqueueSync(tx, TABELA, id, 'delete', { id });
      await esquecerNosOrcamentos(tx, id);
      await confirmarRegistroEnviado(tx, TABELA, id);
    },
  });

/** Quotes must not wait for an account that will never reach the service. */
async function esquecerNosOrcamentos(tx: Banco, id: number) {
  await tx.runAsync('UPDATE orcamentos SET conta_bancaria_id = NULL WHERE conta_bancaria_id = ?', [id]);
  await reapontarPayloads(tx, TABELA, id, null);
}

/** Makes the phone's accounts those of the service, but for the ones with a waiting change. */
export async function atualizarContas(): Promise<void> {
  const { bd, api } = await trabalhoDaSessao();
  const cruzou = vigiarEnvios(TABELA);
  const { data } = await api.get<unknown>(CAMINHO);
  if (!Array.isArray(data)) return;
  const contas = data.filter(ehRegistro);
  await bd.transacao(async (tx) => {
    if (cruzou()) return;
    await reconhecerSemNome(tx, TABELA, contas);
    const fila = await tx.getAllAsync<{ id: number; padrao: number | null }>(
      `SELECT entidade_id AS id, payload ->> 'padrao' AND coalesce(instr(payload ->> '_mudados', '"padrao"'), 1) AS padrao
       FROM ${NA_FILA}`,
    );
    const outraPadrao = fila.some(({ padrao }) => padrao);
    await tx.runAsync(`DELETE FROM contas_bancarias WHERE id > 0 AND id NOT IN (SELECT entidade_id FROM ${NA_FILA})`);
    for (const conta of contas)
      if (!fila.some(({ id }) => id === Number(conta.id)))
        await inserir(tx, TABELA, { id: conta.id, ...paraLinha(outraPadrao ? { ...conta, padrao: 0 } : conta) });
      else if (!outraPadrao) await atualizar(tx, TABELA, Number(conta.id), { padrao: paraLinha(conta).padrao });
  });
}
