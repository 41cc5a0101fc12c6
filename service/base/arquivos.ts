import { randomUUID } from 'node:crypto';
import path from 'node:path';
import type { Context } from 'hono';
import type { Armazem } from './armazem';
import { contaDoToken } from './contas';
import { ErroDoServico, type Rotas } from './http';

/** Folders whose files only the company's own users may fetch. */
const PROTEGIDAS = ['os_fotos', 'projetos', 'projeto_snapshots', 'fotos_orcamento', 'assinaturas', 'biblioteca'];

/** Keeps an uploaded file and gives its path under /storage/. */
export async function guardarArquivo(armazem: Armazem, empresa: number, pasta: string, arquivo: unknown) {
  if (!(arquivo instanceof File)) throw new ErroDoServico(422, 'Envie o arquivo.');
  const caminho = `${pasta}/${empresa}/${randomUUID()}${path.extname(arquivo.name)}`;
  armazem.db
    .prepare('INSERT INTO arquivos VALUES (?, ?, ?)')
    .run(caminho, arquivo.type, Buffer.from(await arquivo.arrayBuffer()));
  return caminho;
}

/** Answers with a file. Whether the caller may have it is decided before. */
export function servirArquivo(armazem: Armazem, c: Context, caminho: string) {
  const arquivo = armazem.db
    .prepare<[string], { tipo: string; dados: Buffer }>('SELECT tipo, dados FROM arquivos WHERE caminho = ?')
    .get(caminho);
  if (!arquivo) throw new ErroDoServico(404, 'Arquivo não encontrado.');
  // Phones ask for the size first (HEAD), so it is told without the body too.
  const cabecalhos = { 'content-type': arquivo.tipo, 'content-length': String(arquivo.dados.length) };
  // An uploaded page would otherwise run at the app's own origin, where the session's token is kept.
  return c.body(new Uint8Array(arquivo.dados), 200, { ...cabecalhos, 'content-security-policy': 'sandbox' });
}

export const rotasDeArquivos: Rotas = ({ app, armazem }) => {
  app.get('/storage/*', (c) => {
    const caminho = decodeURIComponent(c.req.path.slice('/storage/'.length));
    const [pasta = '', empresa] = caminho.split('/');
    if (PROTEGIDAS.includes(pasta)) {
      const conta = contaDoToken(armazem, (c.req.header('authorization') ?? '').replace(/^Bearer /, ''));
      if (String(conta?.empresa) !== empresa) throw new ErroDoServico(403, 'Este arquivo é de outra empresa.');
    }
    return servirArquivo(armazem, c, caminho);
  });
};
