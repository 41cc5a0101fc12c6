import fs from 'node:fs';
import path from 'node:path';
import { inspect } from 'node:util';
import { type ServerType, serve } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { cors } from 'hono/cors';
import { type Armazem, abrirArmazem } from './base/armazem';
import { rotasDeArquivos } from './base/arquivos';
import { contaDoToken } from './base/contas';
import { criarFalhas } from './base/falhasSimuladas';
import {
  type Ambiente,
  conferirCorpos,
  corpoDaRecusa,
  declararRecusas,
  ErroDoServico,
  ILEGIVEL,
  type Rotas,
} from './base/http';
import { CAMINHO_DA_MOLDURA, comDesvioParaMoldura, type Entradas, paginaDaMoldura } from './base/moldura';
import { rotasDeMonitoramento } from './base/monitoramento';
import { rotasDePaginas } from './base/paginas';
import { semControles } from './base/terminal';
import { funcionalidades } from './funcionalidades';
import { REGRAS } from './sync/regras';
import { rotasDeSincronizacao } from './sync/rotas';

const ROTAS: Rotas[] = [
  rotasDePaginas,
  rotasDeSincronizacao(funcionalidades.flatMap(({ secoes }) => secoes ?? [])),
  ...funcionalidades.flatMap(({ rotas }) => rotas ?? []),
  rotasDeArquivos,
  rotasDeMonitoramento,
];
const SEM_SESSAO = funcionalidades.flatMap(({ semSessao }) => semSessao ?? []);
for (const { regras } of funcionalidades) Object.assign(REGRAS, regras);

const TIPOS: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.json': 'application/json',
  '.css': 'text/css',
  '.ttf': 'font/ttf',
};

type Opcoes = {
  /** The database file; without it everything lives in memory. */
  arquivo?: string;
  /** Fills an empty service. */
  semear?: (armazem: Armazem) => void;
  /** Folder of the browser build, served at the root. */
  web?: string;
  /** In a wide window the app stands in a phone's frame, beside these sign-ins. */
  moldura?: Entradas;
  porta?: number;
  maquina?: string;
};

const vazio = (armazem: Armazem) => !armazem.db.prepare('SELECT 1 FROM contas LIMIT 1').get();

function servirPagina(raiz: string, c: Context) {
  const pedido = path.join(raiz, path.normalize(decodeURIComponent(c.req.path)));
  const existe = pedido.startsWith(raiz + path.sep) && fs.existsSync(pedido) && fs.statSync(pedido).isFile();
  const arquivo = existe ? pedido : path.join(raiz, 'index.html');
  const imutavel = existe && /[-.][0-9a-f]{20,}\./.test(arquivo);
  return c.body(fs.readFileSync(arquivo), 200, {
    'content-type': TIPOS[path.extname(arquivo)] ?? 'application/octet-stream',
    'cache-control': imutavel ? 'max-age=31536000, immutable' : 'no-cache',
  });
}

/** The service without a network: `app.fetch` answers requests. */
export function criarAplicacao(opcoes: Pick<Opcoes, 'arquivo' | 'semear' | 'web' | 'moldura'> = {}) {
  const armazem = abrirArmazem(opcoes.arquivo);
  if (opcoes.semear && vazio(armazem)) armazem.transacao(() => opcoes.semear?.(armazem));
  const falhas = criarFalhas();
  const site = { endereco: '' };
  const app = new Hono<Ambiente>();

  app.onError((erro, c) => {
    if (erro instanceof ErroDoServico) return c.json({ ...corpoDaRecusa(c, erro.message), ...erro.corpo }, erro.status);
    if (erro instanceof SyntaxError || erro instanceof URIError) return c.json(corpoDaRecusa(c, ILEGIVEL), 400);
    console.error(semControles(`${c.req.method} ${c.req.path} ${inspect(erro)}`));
    return c.json(corpoDaRecusa(c, 'Erro interno do serviço.'), 500);
  });
  app.notFound((c) => c.json(corpoDaRecusa(c, 'Endereço desconhecido.'), 404));

  declararRecusas(app, { erro: ['/api/app/sync'] });
  for (const { recusas } of funcionalidades) declararRecusas(app, recusas ?? {});
  app.use('/api/*', cors());
  conferirCorpos(app, '*', 50);
  app.use('/:raiz{api|storage}/*', async (c, seguir) => {
    const falha = falhas.tomar(c.req.path, c.req.method);
    if (falha?.tipo === 'demorar') await new Promise((pronto) => setTimeout(pronto, falha.ms ?? 1000));
    if (falha?.tipo === 'recusar')
      return c.json(falha.corpo ?? corpoDaRecusa(c, 'Recusado.'), (falha.status ?? 422) as 422);
    if (falha?.tipo !== 'cair') await seguir();
    // The connection breaks without an answer, as on a bad line.
    if (falha?.tipo === 'perder' || falha?.tipo === 'cair')
      (c.env as { outgoing?: { destroy(): void } }).outgoing?.destroy();
    return falha?.tipo === 'cair' ? c.body(null) : undefined;
  });
  app.use('/api/app/*', async (c, seguir) => {
    const token = /^Bearer (.+)$/.exec(c.req.header('authorization') ?? '')?.[1];
    const conta = token && contaDoToken(armazem, token);
    if (conta) {
      c.set('conta', conta);
      c.set('token', token);
    } else if (!SEM_SESSAO.some((inicio) => c.req.path.startsWith(inicio)))
      throw new ErroDoServico(401, 'Sua sessão terminou. Entre novamente.');
    await seguir();
  });

  for (const rotas of ROTAS) rotas({ app, armazem, site });
  const { web, moldura } = opcoes;
  if (web && moldura) {
    app.get(CAMINHO_DA_MOLDURA, (c) => c.html(paginaDaMoldura(moldura)));
    app.get('/', (c) => c.html(comDesvioParaMoldura(fs.readFileSync(path.join(web, 'index.html'), 'utf8'))));
  }
  if (web) app.get('*', (c) => (c.req.path.startsWith('/api/') ? c.notFound() : servirPagina(path.resolve(web), c)));
  return { app, armazem, falhas, site };
}

/** Starts the service. It answers on the loopback address unless told otherwise. */
export async function criarServico(opcoes: Opcoes = {}) {
  const { app, armazem, falhas, site } = criarAplicacao(opcoes);
  const maquina = opcoes.maquina ?? '127.0.0.1';
  const servidor = await new Promise<ServerType>((aberto, falhou) => {
    // After Node's five seconds, a busy client would now and then send into a connection that is just closing.
    const serverOptions = { keepAliveTimeout: 60_000 };
    const endereco = { port: opcoes.porta ?? 0, hostname: maquina };
    const novo = serve({ fetch: app.fetch, ...endereco, serverOptions }, () => aberto(novo));
    novo.on('error', falhou);
  });
  const { port } = servidor.address() as { port: number };
  site.endereco = `http://${maquina}:${port}`;
  return {
    endereco: site.endereco,
    armazem,
    falhas,
    async fechar() {
      await new Promise((fechado) => {
        servidor.close(fechado);
        if ('closeAllConnections' in servidor) servidor.closeAllConnections();
      });
      armazem.db.close();
    },
  };
}

export type Servico = Awaited<ReturnType<typeof criarServico>>;
