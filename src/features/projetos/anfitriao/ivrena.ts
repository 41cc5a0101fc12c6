/** What the service's assistant does for a drawing. It needs the project there. */
import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import { lerRecusa } from '@/core/session/recusa';
import type { ListasDoAndar } from '@/engenharia/desenho';
import type { OperacaoDeDesenho, SugestaoIA } from '@/engenharia/protocolo';
import { alertar } from '@/platform/alertas';
import type { Origem } from './escolherFoto';
import type { Chamar } from './pagina';

export type Sugestoes = { lista: SugestaoIA[]; resumo: string };

type Resposta<Conteudo> = { ok?: boolean; erro?: string } & Partial<Conteudo>;

function fraseDe(erro: unknown, padrao: string) {
  const { corpo } = lerRecusa(erro);
  return corpo?.mensagem || corpo?.erro || padrao;
}

export const pedirSincronizacao = () =>
  alertar('Sincronize primeiro', 'Este projeto precisa estar sincronizado com o servidor para usar a IA.');

/** Asks where the photo of a floor plan comes from. */
export const handleIaPlanta = () =>
  new Promise<Origem | undefined>((responder) => {
    const desistir = () => responder(undefined);
    alertar(
      'Importar Planta por Foto',
      'A IVRENA vai identificar paredes, portas e cômodos a partir de uma foto. O desenho atual de paredes/portas será substituído — equipamentos e cabos são mantidos.',
      [
        { texto: 'Cancelar', estilo: 'cancelar', aoPressionar: desistir },
        { texto: 'Câmera', aoPressionar: () => responder('camera') },
        { texto: 'Galeria', aoPressionar: () => responder('galeria') },
      ],
      desistir,
    );
  });

export async function runIaPlanta(remoto: number, uri: string, chamar: Chamar): Promise<void> {
  try {
    const lida = await enviarArquivos<Resposta<ListasDoAndar>>(
      `/projetos/${remoto}/ia/analisar-planta`,
      { campo: 'imagem', uri, nome: 'planta.jpg' },
      { timeout: 90_000, leOk: true },
    );
    if (!lida.ok) return alertar('Não foi possível analisar', lida.erro || 'Tente uma foto mais nítida.');
    chamar('applyPlantaIA', lida.paredes ?? [], lida.portas ?? [], lida.janelas ?? [], lida.comodos ?? []);
  } catch (erro) {
    alertar('Erro', fraseDe(erro, 'Sem conexão ou erro ao processar a imagem.'));
  }
}

export async function runIvrenaDesenho(remoto: number | null, pedido: string, resumo: unknown, chamar: Chamar) {
  if (!remoto) return chamar('ivrenaErro', 'Sincronize o projeto antes: a Ivrena precisa dele no servidor.');
  try {
    const { data } = await api.post<Resposta<{ ops: OperacaoDeDesenho[]; resposta: string }>>(
      `/projetos/${remoto}/ia/desenhar`,
      { pedido, resumo },
      { timeout: 120_000, leOk: true },
    );
    if (data.ok) chamar('aplicarOpsIvrena', data.ops ?? [], data.resposta ?? '');
    else chamar('ivrenaErro', data.erro || 'A Ivrena não conseguiu montar o desenho.');
  } catch (erro) {
    chamar('ivrenaErro', fraseDe(erro, 'Sem conexão: a Ivrena precisa de internet.'));
  }
}

/** Changes to the cameras for a better coverage; nothing after a failure, which is told. */
export async function runOtimizar(remoto: number, resumo: unknown): Promise<Sugestoes | undefined> {
  try {
    const { data } = await api.post<Resposta<{ sugestoes: SugestaoIA[]; resumo: string }>>(
      `/projetos/${remoto}/ia/otimizar`,
      { resumo },
      { timeout: 90_000, leOk: true },
    );
    if (data.ok) return { lista: data.sugestoes ?? [], resumo: data.resumo ?? '' };
    alertar('Não foi possível otimizar', data.erro || 'Tente novamente.');
  } catch (erro) {
    const recusa = fraseDe(erro, '');
    alertar(recusa ? 'Não foi possível otimizar' : 'Sem conexão', recusa || 'Tente novamente.');
  }
}
