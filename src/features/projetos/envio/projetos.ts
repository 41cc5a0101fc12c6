import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { enqueueSync, scheduleAutoPush } from '@/core/db/fila';
import { idNoServico } from '@/core/db/ids';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { naoExiste } from '@/core/session/api';
import { esconderProjetos, esvaziarLixeira } from '@/core/sync/chegada/lixeiraDeProjetos';
import { type Entrada, ErroDaAlteracao, nomeDe } from '@/core/sync/envio/payload';
import { comIds, concluir, enviarContando, pedir } from '@/core/sync/envio/tentativas';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { nomear } from '@/core/sync/nomes/identidade';
import type { Trabalho } from '@/core/sync/trabalho';
import { semRede } from '@/platform/rede';
import { DESENHO_VAZIO, letrasAoAcaso } from '../projetos';
import { vinculosDoDesenho } from '../vinculos';
import { enviarPartesDoProjeto, repetirFotos } from './equipamentos';
import {
  anotarRevisaoEnviada,
  anotarSemResposta,
  resumoDaVersao,
  type VersaoDoProjeto,
  versaoSemResposta,
} from './versoes';

type Projeto = {
  id: number;
  server_id: number | null;
  nome: string | null;
  id_cliente: number | null;
  id_cliente_remoto: number | null;
  status: string | null;
  dados: string | null;
  revisao: number | null;
  chave_criacao: string | null;
  atualizado_em: string | null;
  _deleted: number;
};

/** The stable key of a creation, stored before its first attempt. */
async function chaveDoProjeto(bd: Banco, { id, chave_criacao }: Projeto): Promise<string> {
  if (chave_criacao) return chave_criacao;
  const nova = `proj-${id}-${Date.now()}-${letrasAoAcaso(6)}`;
  await atualizar(bd, 'projetos_2d', id, { chave_criacao: nova });
  return nova;
}

/**
 * On another phone, a local id would name another product. False while an item is on its way to the service; one that
 * will never arrive there keeps only its name.
 */
async function nomearProdutos(tx: Banco, desenho: unknown): Promise<boolean> {
  for (const vinculo of vinculosDoDesenho(desenho)) {
    if (!vinculo.id_item_local) continue;
    const nome = await nomeDe({ tx, esperando: new Set(), sozinha: true }, 'catalogo', Number(vinculo.id_item_local));
    if (nome === 'parado') return false;
    if (typeof nome === 'number') vinculo.id_item = nome;
    delete vinculo.id_item_local;
  }
  return true;
}

/**
 * The row is the service's project `servico` from now on, with this revision. After a lost answer, a pull may have
 * brought that project as a row of its own: false, and nothing changes, while what was drawn in that one is unsent.
 */
async function assumirProjeto(tx: Banco, id: number, servico: number, revisao: number): Promise<boolean> {
  const copia = await tx.getFirstAsync<{ _dirty: number }>(
    'SELECT _dirty FROM projetos_2d WHERE server_id = ? AND id <> ?',
    [servico, id],
  );
  if (copia?._dirty) return false;
  if (copia) await pedirTudo(tx);
  await nomear(tx, 'projetos_2d', id, servico);
  await tx.runAsync('UPDATE projetos_2d SET revisao = ? WHERE id = ?', [revisao, id]);
  await anotarRevisaoEnviada(tx, id, servico, revisao);
  return true;
}

const ESPERAM_O_PROJETO = `SELECT 1 FROM projeto_equip_fotos WHERE _dirty = 1 AND projeto_id = $id
  UNION ALL SELECT 1 FROM equipamentos_instalados WHERE _dirty = 1 AND projeto_local = $id LIMIT 1`;

/** Tells whether the service may still lack the row's drawing: it answers a repeated creation without reading it. */
async function criarNoServico(trabalho: Trabalho, entrada: Entrada, projeto: Projeto, conteudo: Registro) {
  const { bd } = trabalho;
  const chave_criacao = await chaveDoProjeto(bd, projeto);
  const tentativa = `projeto_criacao:${chave_criacao}`;
  const versao = `${projeto.atualizado_em}:${projeto.dados?.length}`;
  const primeira = await configGet(bd, tentativa);
  if (!primeira) await configSet(bd, tentativa, versao);
  // Kept apart from the queue's entry, which a save replaces.
  const saida = `${tentativa}:saiu`;
  const saiuAntes = await configGet(bd, saida);
  if (!(await semRede())) await configSet(bd, saida, '1');
  const mudou = primeira !== null && primeira !== versao;
  const criado = await pedir(
    trabalho,
    '/projetos',
    { ...conteudo, nome: projeto.nome ?? 'Projeto', chave_criacao },
    true,
  );
  return bd.transacao(async (tx) => {
    // Later revisions are a colleague's, who drew on after a lost answer.
    const revisao = Number(criado.revisao ?? 0);
    if (!(await assumirProjeto(tx, projeto.id, Number(criado.id), primeira ? Math.min(revisao, 1) : revisao)))
      return false;
    await tx.runAsync('DELETE FROM app_config WHERE chave IN (?, ?)', [tentativa, saida]);
    // What happened to it at the service meanwhile has passed this row by.
    if (saiuAntes) await pedirTudo(tx);
    if (!mudou) await concluir(tx, entrada);
    if (await tx.getFirstAsync(ESPERAM_O_PROJETO, { $id: projeto.id })) scheduleAutoPush();
    return mudou;
  });
}

/**
 * A version whose answer was lost may have arrived, and the next one would then meet it as a colleague's. If the service
 * holds it, the row goes on from its revision. Gives that, the version's summary, and what the service made of the version.
 */
async function reconhecerEnvio({ api, bd }: Trabalho, id: number, remoto: number) {
  const resumo = await versaoSemResposta(bd, id);
  if (!resumo) return undefined;
  type Resposta = { projeto?: VersaoDoProjeto & Registro } | null;
  const projeto = (await api.get<Resposta>(`/projetos/${remoto}`)).data?.projeto;
  if (!projeto || resumoDaVersao(projeto) !== resumo) return undefined;
  const revisao = Number(projeto.revisao) || 0;
  await bd.transacao(async (tx) => {
    await atualizar(tx, 'projetos_2d', id, { revisao });
    await anotarRevisaoEnviada(tx, id, remoto, revisao);
    await anotarSemResposta(tx, id, null);
  });
  return { revisao, resumo, feito: recortar(projeto, ['dados', 'cliente_nome']) };
}

/** The service has the version already, and pulls may have passed it by. What was drawn here since then stays. */
const concluirChegada = (bd: Banco, entrada: Entrada, feito: Registro) =>
  bd.transacao(async (tx) => {
    await concluir(tx, entrada);
    const { entidade_id: id } = entrada;
    const intocado = await tx.getFirstAsync('SELECT 1 FROM projetos_2d WHERE id = ? AND _dirty = 0', [id]);
    if (intocado) await atualizar(tx, 'projetos_2d', id, feito);
  });

const paraLixeira = (trabalho: Trabalho, remoto: unknown) =>
  pedir(trabalho, `/projetos/${remoto}/delete`, undefined).catch((erro) => {
    if (!naoExiste(erro)) throw erro;
  });

/** Photos and records go first: in the trash, the service takes none. Photos that it did not take wait here, with a hidden row. */
async function excluirDoServico(trabalho: Trabalho, id: number, remoto: number | null): Promise<void> {
  if (remoto) {
    await enviarPartesDoProjeto(trabalho, id);
    await paraLixeira(trabalho, remoto);
  }
  const { bd } = trabalho;
  await bd.transacao(async (tx) => {
    await tx.runAsync("DELETE FROM sync_queue WHERE entidade = 'projetos_2d' AND entidade_id = ?", [id]);
    if (remoto) await esconderProjetos(tx, 'id = $id', { $id: id });
    else await tx.runAsync('DELETE FROM projetos_2d WHERE id = ?', [id]);
  });
  await esvaziarLixeira(bd);
}

async function enviarProjeto(trabalho: Trabalho, entrada: Entrada): Promise<void> {
  const { bd } = trabalho;
  const { entidade_id: id } = entrada;
  const projeto = await bd.getFirstAsync<Projeto>('SELECT * FROM projetos_2d WHERE id = ?', [id]);
  const server_id = projeto?.server_id ?? null;
  const remoto = entrada.operacao === 'create' ? server_id : idNoServico({ id, server_id });

  if (entrada.operacao === 'delete') return excluirDoServico(trabalho, id, remoto);
  if (!projeto) return concluir(bd, entrada);

  const cliente = await comIds(bd, entrada, { id_cliente: projeto.id_cliente });
  if (!cliente) return;
  const dados = lerJson(projeto.dados || DESENHO_VAZIO);
  if (dados === null) throw new ErroDaAlteracao('Desenho local inválido — não enviado');
  if (!(await nomearProdutos(bd, dados))) return;
  const conteudo = {
    dados,
    status: projeto.status ?? 'rascunho',
    id_cliente: cliente.id_cliente ?? projeto.id_cliente_remoto,
  };

  if (!remoto) {
    if (await criarNoServico(trabalho, entrada, projeto, conteudo)) await enviarProjeto(trabalho, entrada);
    return;
  }
  try {
    const versao = { ...conteudo, nome: projeto.nome };
    const resumo = resumoDaVersao(versao);
    const chegada = await reconhecerEnvio(trabalho, id, remoto);
    if (chegada?.resumo === resumo) return await concluirChegada(bd, entrada, chegada.feito);
    const base_revisao = chegada?.revisao ?? projeto.revisao ?? 0;
    await anotarSemResposta(bd, id, resumo);
    const salvo = await pedir(trabalho, `/projetos/${remoto}`, { ...versao, base_revisao });
    const copia = salvo.conflito ? Number(salvo.copia_id) : 0;
    // Deleted here, changed by a colleague: both versions go to the trash.
    if (copia && projeto._deleted) await paraLixeira(trabalho, copia);
    await bd.transacao(async (tx) => {
      await anotarSemResposta(tx, id, null);
      if (!copia || projeto._deleted) {
        const revisao = Number(salvo.revisao ?? base_revisao);
        await anotarRevisaoEnviada(tx, id, remoto, revisao);
        return concluir(tx, entrada, { revisao });
      }
      // Somebody else changed the project: this version is one of its own from now on, and the other one comes again.
      if (!(await assumirProjeto(tx, id, copia, 0))) return;
      await concluir(tx, entrada, { nome: `${projeto.nome ?? ''} (conflito)` });
      await pedirTudo(tx);
    });
  } catch (erro) {
    if (!naoExiste(erro)) throw erro;
    // Deleted at the service, but still being drawn here: the next push creates it anew.
    await bd.transacao(async (tx) => {
      await atualizar(tx, 'projetos_2d', id, { server_id: null, chave_criacao: null, revisao: 0 });
      await anotarRevisaoEnviada(tx, id, 0, 0);
      await anotarSemResposta(tx, id, null);
      await tx.runAsync("UPDATE sync_queue SET operacao = 'create' WHERE id = ?", [entrada.id]);
      await repetirFotos(tx, id);
    });
  }
}

export const enviarProjetos = (trabalho: Trabalho) =>
  enviarContando(trabalho, 'projetos_2d', (entrada) => enviarProjeto(trabalho, entrada));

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
