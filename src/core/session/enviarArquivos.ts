import type { AxiosInstance, AxiosRequestConfig } from 'axios';
import { anexar } from '@/platform/arquivos';
import { api } from './api';

/** A file of this phone in a form. Unless it says otherwise, it goes as the JPEG named after its field. */
export type Anexo = { campo: string; uri: string; nome?: string; tipo?: string };

/** A form's other fields; null and undefined are left out. */
export type Textos = Readonly<Record<string, string | number | null | undefined>>;

/** Posts a form through a client of the service's. */
export async function postarFormulario<Resposta>(
  cliente: Pick<AxiosInstance, 'post'>,
  caminho: string,
  anexos: Anexo | Anexo[],
  textos: Textos = {},
  opcoes: AxiosRequestConfig = {},
) {
  const formulario = new FormData();
  for (const { campo, uri, nome = `${campo}.jpg`, tipo = 'image/jpeg' } of [anexos].flat())
    await anexar(formulario, campo, uri, nome, tipo);
  for (const [chave, valor] of Object.entries(textos)) if (valor != null) formulario.append(chave, String(valor));
  return cliente.post<Resposta>(caminho, formulario, {
    ...opcoes,
    headers: { 'Content-Type': 'multipart/form-data' },
  });
}

type Opcoes = {
  textos?: Textos;
  timeout?: number;
  /** Gets the share that has left, from 0 to 1. */
  aoProgredir?: (fracao: number) => void;
  /** Aborts the upload. */
  sinal?: AbortSignal;
  /** See `api`. */
  leOk?: boolean;
};

/** Posts files to the service as a form, and gives its answer. */
export async function enviarArquivos<Resposta>(
  caminho: string,
  anexos: Anexo | Anexo[],
  { textos, timeout = 120_000, aoProgredir, sinal, leOk }: Opcoes = {},
): Promise<Resposta> {
  const { data } = await postarFormulario<Resposta>(api, caminho, anexos, textos, {
    timeout,
    signal: sinal,
    leOk,
    onUploadProgress: aoProgredir && (({ progress = 0 }) => aoProgredir(progress)),
  });
  return data;
}
