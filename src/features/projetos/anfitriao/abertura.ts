/** Reading a project for the editor. */
import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { idNoServico } from '@/core/db/ids';
import { atualizar, ehRegistro, type Registro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { api } from '@/core/session/api';
import type { PadroesDeMaterial } from '@/engenharia/protocolo';
import { revisaoEnviada } from '../envio/versoes';
import { buscarProjeto, DESENHO_VAZIO, inserirProjeto, type Projeto } from '../projetos';
import { lerPadroes, normalizarRefsCatalogo } from './catalogo';
import { equipamentosComFoto } from './fotos';

/** What a page starts from. */
export type Aberto = {
  projeto: Projeto;
  desenho: Registro;
  /** The drawing as the row holds it. */
  texto: string | null;
  /** Of the last push before it was read. */
  marca: string | null;
  padroes: PadroesDeMaterial;
  fotos: string[];
};

export const textoDoDesenho = async (bd: Banco, id: number) =>
  (await bd.getFirstAsync<{ dados: string | null }>('SELECT dados FROM projetos_2d WHERE id = ?', [id]))?.dados ?? null;

/** In one go, so that the drawing and its revision belong together. */
const ler = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    const projeto = await buscarProjeto(tx, id);
    if (!projeto) return null;
    const texto = await textoDoDesenho(tx, id);
    const { marca } = await revisaoEnviada(tx, id);
    return { projeto, texto, marca, desenho: lerJson(texto || DESENHO_VAZIO) };
  });

/** The service's copy takes the place of a missing row or of a clean one. */
async function baixarProjeto(bd: Banco, id: number, remoto: number): Promise<void> {
  const { data } = await api.get<{ ok?: boolean; projeto?: Registro }>(`/projetos/${remoto}`);
  if (!data.ok || !data.projeto) return;
  const { nome, id_cliente, cliente_nome, status, dados, atualizado_em, revisao } = data.projeto;
  await bd.transacao(async (tx) => {
    const cliente = await tx.getFirstAsync<{ id: number }>('SELECT id FROM clientes WHERE server_id = ?', [
      Number(id_cliente),
    ]);
    const campos = {
      server_id: remoto,
      nome,
      id_cliente: cliente?.id,
      id_cliente_remoto: id_cliente,
      cliente_nome,
      status: status || 'rascunho',
      dados: dados ?? DESENHO_VAZIO,
      atualizado_em: atualizado_em ?? agoraISO(),
      revisao: Number(revisao) || 0,
    };
    const presente = await buscarProjeto(tx, id);
    if (!presente) await inserirProjeto(tx, { id, ...campos });
    else if (!presente._dirty) await atualizar(tx, 'projetos_2d', id, campos);
  });
}

/** The service's id may be asked for a project that has another one here. */
async function idLocal(bd: Banco, id: number) {
  const linha = await bd.getFirstAsync<{ id: number }>(
    'SELECT id FROM projetos_2d WHERE id = $id OR server_id = $id ORDER BY id = $id DESC LIMIT 1',
    { $id: id },
  );
  return linha?.id ?? id;
}

/** A damaged drawing never reaches the page, which would save over it. */
export async function abrirProjeto(bd: Banco, pedido: number): Promise<Aberto | 'danificado' | 'indisponivel'> {
  const id = await idLocal(bd, pedido);
  let lido = await ler(bd, id);
  const remoto = idNoServico(lido?.projeto ?? { id, server_id: null });
  // A pull sends only what changed at the service: it would never mend a damaged copy.
  if (remoto && !ehRegistro(lido?.desenho) && !lido?.projeto._dirty) {
    await baixarProjeto(bd, id, remoto).catch(() => undefined); // the screen tells what is missing
    lido = await ler(bd, id);
  }
  if (!lido) return 'indisponivel';
  const { desenho } = lido;
  if (!ehRegistro(desenho)) return 'danificado';
  await normalizarRefsCatalogo(bd, desenho);
  // One can draw without either.
  const padroes = await lerPadroes(bd).catch(() => ({}));
  const fotos = await equipamentosComFoto(bd, id).catch(() => []);
  return { ...lido, desenho, padroes, fotos };
}
