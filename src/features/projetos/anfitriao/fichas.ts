/** What is installed where the drawing shows an equipment. The same rows are the client's installed equipment. */
import type { Banco } from '@/core/db/banco';
import { idNoServico } from '@/core/db/ids';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { formularioSobreAtual } from '@/core/sync/envio/sobreAtual';
import { idAtual } from '@/core/sync/nomes/identidade';
import { CAMPOS_DA_FICHA, type Ficha } from '@/engenharia/protocolo';
import { camposDaFicha } from '../envio/equipamentos';
import { buscarProjeto } from '../projetos';

const TABELA = 'equipamentos_instalados';
const VIVAS = `SELECT * FROM ${TABELA} WHERE status IS NOT 'removido'`;

type Guardada = Ficha & { id: number };

async function clienteDo(bd: Banco, projeto: number): Promise<number | null> {
  const linha = await bd.getFirstAsync<{ cliente: number | null }>(
    `SELECT coalesce(id_cliente, (SELECT id FROM clientes WHERE server_id = id_cliente_remoto), id_cliente_remoto) AS cliente
     FROM projetos_2d WHERE id = ?`,
    [projeto],
  );
  return linha?.cliente ?? null;
}

export const listarFichas = async (bd: Banco, projeto: number) =>
  bd.getAllAsync<Guardada>(`${VIVAS} AND equip_uid IS NOT NULL AND (projeto_local = ? OR id_projeto = ?)`, [
    projeto,
    idNoServico(await buscarProjeto(bd, projeto)),
  ]);

const fichaDe = async (bd: Banco, projeto: number, uid: string) =>
  (await listarFichas(bd, projeto)).find(({ equip_uid }) => equip_uid === uid) ?? null;

/** The equipment's record; without one, the client's records that it may take. */
export async function abrirFicha(bd: Banco, projeto: number, uid: string) {
  const cliente = await clienteDo(bd, projeto);
  if (!cliente) return { uid, semCliente: true, ficha: null, disponiveis: [] };
  const ficha = await fichaDe(bd, projeto, uid);
  const livres = `${VIVAS} AND id_cliente = ? AND equip_uid IS NULL ORDER BY modelo LIMIT 200`;
  return { uid, semCliente: false, ficha, disponiveis: ficha ? [] : await bd.getAllAsync<Guardada>(livres, [cliente]) };
}

type Aberta = Partial<Awaited<ReturnType<typeof abrirFicha>>>;

/** @param aberta What the page was given: whatever still equals it is not its user's change. */
export const salvarFicha = (bd: Banco, projeto: number, uid: string, dados: Ficha, aberta: Aberta = {}) =>
  bd.transacao(async (tx) => {
    const recusa = (erro: string) => ({ uid, ok: false, erro });
    const cliente = await clienteDo(tx, projeto);
    if (!cliente) return recusa('Este projeto não tem cliente.');
    const textos = Object.fromEntries(
      CAMPOS_DA_FICHA.map((campo) => [campo, String(dados[campo] ?? '').trim() || null]),
    );
    if (!textos.modelo) return recusa('Informe o modelo.');

    const atual = await fichaDe(tx, projeto, uid);
    // The page may still hold the id that the record had before its push.
    const escolhida = Number(dados.id) && (await idAtual(tx, TABELA, Number(dados.id)));
    const alvo = escolhida || atual?.id;
    const linha = alvo ? await tx.getFirstAsync<Registro>(`${VIVAS} AND id = ?`, [alvo]) : { status: 'ativo' };
    if (!linha) return recusa('Este equipamento não existe mais. Abra a ficha de novo.');
    if (atual && atual.id !== alvo)
      await atualizar(tx, TABELA, atual.id, { equip_uid: null, id_projeto: null, projeto_local: null });

    const id_projeto = idNoServico(await buscarProjeto(tx, projeto));
    const antes = linha._dirty ? linha.antes : camposDaFicha(linha);
    const aoAbrir = [aberta.ficha, ...(aberta.disponiveis ?? [])].find((ficha) => ficha && ficha.id === dados.id);
    const mudados = aoAbrir ? formularioSobreAtual(linha, textos, aoAbrir) : textos;
    const campos = { ...mudados, equip_uid: uid, id_projeto, projeto_local: projeto, antes, _dirty: 1 };
    if (alvo) await atualizar(tx, TABELA, alvo, campos);
    else await inserir(tx, TABELA, { ...campos, id_cliente: cliente, status: 'ativo' });
    return { uid, ok: true, pendente: true };
  });
