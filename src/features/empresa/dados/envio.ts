import type { Banco } from '@/core/db/banco';
import type { Registro } from '@/core/db/linhas';
import { foiRecusado } from '@/core/session/api';
import { setEmpresaCache } from '@/core/sync/chegada/empresa';
import { enviarArquivo, pararSeSemSessao } from '@/core/sync/envio/envios';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import type { Trabalho } from '@/core/sync/trabalho';
import { apagar, escreverBase64, pastaCache } from '@/platform/arquivos';
import { CAMPOS_EDITAVEIS, type CampoDeImagem, type Empresa, enderecoNovo, normalizeEmpresa } from './registro';

type Corpo = { logo_url?: string; assinatura_imagem_url?: string };

/** The service takes the company's record whole. Gives what it got. */
export async function enviarSobreAtual({ api }: Pick<Trabalho, 'api'>, mudancas: Registro): Promise<Partial<Empresa>> {
  const { data } = await api.get<Registro>('/empresa');
  const atual = normalizeEmpresa(data);
  const inteira = Object.fromEntries(CAMPOS_EDITAVEIS.flatMap((c) => (c in atual ? [[c, atual[c]]] : [])));
  await api.put('/empresa', { ...inteira, ...mudancas });
  return { ...inteira, ...mudancas };
}

/** The defaults of new quotes are told by themselves. Where the company does not take them, they are this user's alone. */
export const enviarEmpresa: EnvioDeAlteracao = (trabalho, { entidade_id }, dados) =>
  entidade_id === 1
    ? enviarSobreAtual(trabalho, dados)
    : trabalho.api.put('/empresa', dados).catch((erro) => {
        pararSeSemSessao(erro);
        if (!foiRecusado(erro)) throw erro;
      });

/** The company's record on this phone shows the new image at once. */
const trocarImagem = (bd: Banco, campo: CampoDeImagem, endereco: string | null | undefined) =>
  setEmpresaCache(bd, { [campo]: enderecoNovo(endereco) });

export const enviarLogo: EnvioDeAlteracao = async (trabalho, _entrada, { uri }) => {
  const arquivo = { campo: 'logo', uri: String(uri), nome: 'logo.jpg', tipo: 'image/jpeg' };
  const { logo_url } = await enviarArquivo<Corpo>(trabalho, '/empresa/logo', arquivo);
  await trocarImagem(trabalho.bd, 'logo_url', logo_url);
};

export const enviarAssinatura: EnvioDeAlteracao = async (trabalho, { id }, { remover, base64 }) => {
  const caminho = '/empresa/assinatura';
  let resposta: Corpo;
  if (remover === true) resposta = (await trabalho.api.post<Corpo>(caminho, { remover: true })).data;
  else {
    const uri = `${pastaCache}assinatura_sync_${id}.png`;
    await escreverBase64(uri, String(base64));
    const arquivo = { campo: 'assinatura', uri, nome: 'assinatura.png', tipo: 'image/png' };
    resposta = await enviarArquivo<Corpo>(trabalho, caminho, arquivo);
    await apagar(uri).catch(() => undefined);
  }
  await trocarImagem(trabalho.bd, 'assinatura_imagem_url', resposta.assinatura_imagem_url);
};
