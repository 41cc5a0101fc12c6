import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import { Emissor } from './modulo';
import type { Solto } from './motor';
import type { Pedir } from './rede';

const DOCUMENTOS = 'file:///data/files/';
const CACHE = 'file:///data/cache/';
const FOTO = fs.readFileSync('assets/marca/notificacao.png');

const pastaDe = (uri: string) => uri.replace(/[^/]+\/?$/, '');

export const discoVazio = () => ({ arquivos: new Map<string, Buffer>(), pastas: new Set([DOCUMENTOS, CACHE]) });

/** The phone's files, in memory. As on Android, reading what is missing and writing into a missing folder fail. */
export function criarDisco(pedir: Pedir, { arquivos, pastas } = discoVazio()) {
  function ler(uri: string) {
    const conteudo = arquivos.get(uri);
    if (!conteudo) throw new Error(`No such file: ${uri}`);
    return conteudo;
  }
  function gravar(uri: string, conteudo: Buffer) {
    if (!pastas.has(pastaDe(uri))) throw new Error(`No such folder: ${pastaDe(uri)}`);
    arquivos.set(uri, conteudo);
  }
  /** A file that another module leaves in a cache folder of its own. */
  function gerar(pasta: string, extensao: string, conteudo: Buffer) {
    const uri = `${CACHE}${pasta}/${randomUUID()}.${extensao}`;
    pastas.add(pastaDe(uri));
    gravar(uri, conteudo);
    return uri;
  }

  class FileSystemFile extends Emissor {
    constructor(public uri: string) {
      super();
    }
    validatePath() {}
    get exists() {
      return arquivos.has(this.uri);
    }
    get size() {
      return arquivos.get(this.uri)?.length ?? null;
    }
    get contentUri() {
      return this.uri.replace('file:///data', 'content://app');
    }
    text = async () => ler(this.uri).toString();
    bytes = async () => new Uint8Array(ler(this.uri));
    base64 = async () => ler(this.uri).toString('base64');
    write(texto: string, opcoes?: { encoding: BufferEncoding }) {
      gravar(this.uri, Buffer.from(texto, opcoes?.encoding));
    }
    async copy(para: FileSystemFile, opcoes?: { overwrite: boolean }) {
      if (para.exists && !opcoes?.overwrite) throw new Error(`Destination already exists: ${para.uri}`);
      gravar(para.uri, ler(this.uri));
    }
    async move(para: FileSystemFile, opcoes?: { overwrite: boolean }) {
      await this.copy(para, opcoes);
      this.delete();
    }
    delete() {
      ler(this.uri);
      arquivos.delete(this.uri);
    }
  }

  class FileSystemDirectory extends Emissor {
    uri: string;
    constructor(uri: string) {
      super();
      this.uri = uri.replace(/\/?$/, '/');
    }
    validatePath() {}
    get exists() {
      return pastas.has(this.uri);
    }
    create() {
      for (let pasta = this.uri; pasta.length > CACHE.length; pasta = pastaDe(pasta)) pastas.add(pasta);
    }
    listAsRecords() {
      const filhos = [...pastas, ...arquivos.keys()].filter((uri) => pastaDe(uri) === this.uri);
      return filhos.map((uri) => ({ uri, isDirectory: pastas.has(uri) }));
    }
    delete() {
      for (const lugar of [pastas, arquivos])
        for (const uri of lugar.keys()) if (uri.startsWith(this.uri)) lugar.delete(uri);
    }
  }

  class FileSystemDownloadTask extends Emissor {
    private cancelado = false;
    async start(url: string, { uri }: FileSystemFile, { headers }: Solto) {
      const { status, corpo } = await pedir(url, { headers });
      if (status >= 400) throw new Error(`Unable to download a file: HTTP ${status}`);
      if (this.cancelado) await new Promise(() => {}); // between two blocks nobody is told
      gravar(uri, corpo);
      return uri;
    }
    cancel() {
      this.cancelado = true;
    }
  }

  return {
    ler,
    gerar,
    /** Every picture that the camera, the gallery or an edit gives is the same small one. */
    novaFoto: (pasta: string) => ({
      uri: gerar(pasta, 'png', FOTO),
      width: 96,
      height: 96,
      base64: FOTO.toString('base64'),
    }),
    todos: () => [...arquivos.keys()],
    nativo: {
      FileSystemFile,
      FileSystemDirectory,
      FileSystemDownloadTask,
      documentDirectory: DOCUMENTOS,
      cacheDirectory: CACHE,
    },
  };
}

export type Disco = ReturnType<typeof criarDisco>;
