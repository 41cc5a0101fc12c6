import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { atualizar, ehRegistro, recortar } from '@/core/db/linhas';
import { emFila } from '@/core/umaVez';
import { revisaoEnviada } from '../envio/versoes';
import { buscarProjeto, enfileirarProjeto, inserirProjeto, type Projeto } from '../projetos';
import { type Aberto, textoDoDesenho } from './abertura';
import { normalizarRefsCatalogo } from './catalogo';

/**
 * One page's hold on its project. A pull may replace or delete the row while the page keeps its drawing, so this
 * remembers the revision that the drawing stems from.
 */
export function comecarEdicao(bd: Banco, aberto: Aberto) {
  const { id } = aberto.projeto;
  let { projeto, texto, marca } = aberto;
  let revisao = projeto.revisao ?? 0;

  /** The row as it is now, and the revision of the page's drawing: the loaded one, or that of our own last push. */
  async function conferir(tx: Banco) {
    const linha = await buscarProjeto(tx, id);
    const enviada = await revisaoEnviada(tx, id);
    if (enviada.marca !== marca) ({ marca, revisao } = enviada);
    if (!linha) return { existe: false, superado: false };
    projeto = linha;
    const daLinha = linha.revisao ?? 0;
    if (daLinha !== revisao && (await textoDoDesenho(tx, id)) === texto) revisao = daLinha;
    return { existe: true, superado: daLinha !== revisao };
  }

  return {
    /** The project as it stands, or as it last stood. */
    async projeto(): Promise<Projeto> {
      projeto = (await buscarProjeto(bd, id)) ?? projeto;
      return projeto;
    },

    /** Whether a pull has brought a newer drawing than the page's. */
    superado: async () => (await bd.transacao(conferir)).superado,

    /**
     * Saves in the order of the calls. Over a colleague's newer drawing, the row takes the page's revision back, so that
     * the service keeps both; a project that a colleague deleted starts anew.
     */
    salvar: emFila(async (desenho: unknown): Promise<'salvo' | 'recriado'> => {
      if (!ehRegistro(desenho)) throw new Error('Desenho inválido');
      await normalizarRefsCatalogo(bd, desenho);
      const dados = JSON.stringify(desenho);
      const existia = await bd.transacao(async (tx) => {
        const { existe } = await conferir(tx);
        const campos = { dados, atualizado_em: agoraISO(), revisao: existe ? revisao : 0, _dirty: 1 };
        if (existe) await atualizar(tx, 'projetos_2d', id, campos);
        else {
          const identidade = recortar(projeto, [
            'id',
            'nome',
            'id_cliente',
            'id_cliente_remoto',
            'cliente_nome',
            'status',
          ]);
          await inserirProjeto(tx, { ...identidade, ...campos, criado_em: campos.atualizado_em });
        }
        await enfileirarProjeto(tx, id, existe ? 'update' : 'create');
        return existe;
      });
      texto = dados;
      if (existia) return 'salvo';
      revisao = 0;
      return 'recriado';
    }),
  };
}
