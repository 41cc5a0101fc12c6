import type { OpcoesDownload } from '@/platform/arquivos.tipos';
import { memoria } from './memoria';

/** Stands in for the phone's files in Node. */
export const pastaDocumentos = 'file:///documentos/';
export const pastaCache = 'file:///cache/';

const { arquivos } = memoria;

function ler(uri: string): Buffer {
  const dados = arquivos.get(uri);
  if (!dados) throw new Error(`Arquivo não encontrado: ${uri}`);
  return dados;
}

export const existe = async (uri: string) => arquivos.has(uri);
export const tamanho = async (uri: string) => arquivos.get(uri)?.length ?? 0;
export const lerTexto = async (uri: string) => ler(uri).toString();
export const lerBase64 = async (uri: string) => ler(uri).toString('base64');
export const lerBytes = async (uri: string) => new Uint8Array(ler(uri));
export const escreverTexto = async (uri: string, texto: string) => void arquivos.set(uri, Buffer.from(texto));
export const escreverBase64 = async (uri: string, base64: string) =>
  void arquivos.set(uri, Buffer.from(base64, 'base64'));
export const copiar = async (de: string, para: string) => void arquivos.set(para, ler(de));

export async function mover(de: string, para: string) {
  await copiar(de, para);
  arquivos.delete(de);
}

export async function apagar(uri: string) {
  for (const chave of arquivos.keys())
    if (chave === uri || (uri.endsWith('/') && chave.startsWith(uri))) arquivos.delete(chave);
}

export async function listar(pasta: string) {
  const dentro = [...arquivos.keys()].filter((chave) => chave.startsWith(pasta));
  return [...new Set(dentro.map((chave) => pasta + chave.slice(pasta.length).replace(/\/.*/, '/')))];
}

export async function baixar(url: string, para: string, { cabecalhos, aoProgredir, sinal }: OpcoesDownload = {}) {
  const resposta = await fetch(url, { headers: cabecalhos, signal: sinal });
  if (!resposta.ok) throw new Error(`HTTP ${resposta.status}`);
  const dados = Buffer.from(await resposta.arrayBuffer());
  aoProgredir?.(dados.length, dados.length);
  arquivos.set(para, dados);
}

export const enderecoVisivel = (uri: string) => uri;

export async function anexar(formulario: FormData, campo: string, uri: string, nome: string, tipo: string) {
  formulario.append(campo, new File([new Uint8Array(ler(uri))], nome, { type: tipo }));
}
