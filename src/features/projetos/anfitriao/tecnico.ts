/** A project's technical versions are the service's: the host only relays what the page asks. */
import type { Banco } from '@/core/db/banco';
import { idNoServico } from '@/core/db/ids';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { fullSync } from '@/core/sync/sincronizar';
import { alertar } from '@/platform/alertas';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { buscarProjeto, type Projeto } from '../projetos';
import { nomeSeguro } from './exportacoes';

const SEM_REDE = {
  ok: false,
  offline: true,
  erro: 'Esta ação precisa de internet e do projeto sincronizado. O desenho e os rascunhos continuam funcionando neste aparelho.',
};

/** Anything else could lead the user's token to another address of the service. */
const SEGMENTOS = /^[\w-]+(\/[\w-]+)*$/;

type Pedido = { metodo?: string; rota?: string; corpo?: Registro; sincronizar?: boolean };

/** The answer for the page, whatever happens. */
export async function runTecnico(
  bd: Banco,
  id: number,
  { metodo, rota, corpo, sincronizar }: Pedido,
): Promise<Registro> {
  if (rota && !SEGMENTOS.test(rota)) return { ok: false, erro: 'Pedido inválido.' };
  try {
    if (
      sincronizar &&
      (await fullSync().then(
        () => false,
        () => true,
      ))
    )
      return SEM_REDE;
    const projeto = await buscarProjeto(bd, id);
    const remoto = idNoServico(projeto);
    if (!remoto || (sincronizar && projeto?._dirty)) return SEM_REDE;
    const caminho = `/projetos/${remoto}/tecnico${rota ? `/${rota}` : ''}`;
    const enviado = { ...corpo, ...(sincronizar && { base_revisao: projeto?.revisao }) };
    const { data } = await (metodo === 'GET'
      ? api.get<Registro>(caminho, { timeout: 30_000 })
      : api.post<Registro>(caminho, enviado, { timeout: 180_000 }));
    return data;
  } catch (erro) {
    const { corpo: recusa } = lerRecusa(erro);
    return ehRegistro(recusa) ? recusa : SEM_REDE;
  }
}

export async function runTecnicoPacote(projeto: Projeto, numero: number): Promise<void> {
  const avisar = () => alertar('Sem conexão', 'Exportar uma versão técnica precisa de internet.');
  const remoto = idNoServico(projeto);
  if (!remoto) return avisar();
  try {
    const { data } = await api.get<{ html?: string; nome?: string }>(
      `/projetos/${remoto}/tecnico/versoes/${numero}/pacote`,
      { params: { formato: 'json' }, timeout: 60_000 },
    );
    if (!data.html) return avisar();
    await compartilharPdf(data.html, { nome: `${nomeSeguro(data.nome ?? 'Projeto')}.pdf` });
  } catch {
    avisar();
  }
}
