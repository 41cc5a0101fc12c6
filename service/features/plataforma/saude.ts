import fs from 'node:fs';
import os from 'node:os';
import type { Armazem } from '@service/base/armazem';
import type { Rotas } from '@service/base/http';
import { numerosDasEmpresas, todosOsUsuarios } from './cadastros';

const emMb = (bytes: number) => Math.round(bytes / 2 ** 20);
const legivel = (bytes: number) =>
  bytes >= 2 ** 30 ? `${(bytes / 2 ** 30).toFixed(1)} GB` : `${(bytes / 2 ** 20).toFixed(1)} MB`;
const emUso = (livre: number, total: number) => Math.round(100 * (1 - livre / total));

export function medirBanco({ db }: Armazem) {
  const inicio = performance.now();
  const bytes = Number(db.pragma('page_count', { simple: true })) * Number(db.pragma('page_size', { simple: true }));
  return { ok: true, size_human: legivel(bytes), response_ms: Math.ceil(performance.now() - inicio) };
}

/** The machine on which this service runs. It has no scheduler and no job queue, and its cache is its own memory. */
export const rotasDaSaude: Rotas = ({ app, armazem }) => {
  app.get('/api/app/dev/saude', (c) => {
    const inicio = performance.now();
    const { bavail, blocks, bsize } = fs.statfsSync('.');
    const [load_1, load_5, load_15] = os.loadavg();
    return c.json({
      checado_em: armazem.agora(),
      db: medirBanco(armazem),
      agendador: null,
      redis: { ok: true, erro: null },
      disco: {
        uso_pct: emUso(bavail, blocks),
        free_human: legivel(bavail * bsize),
        total_human: legivel(blocks * bsize),
      },
      cpu: { disponivel: process.platform !== 'win32', load_1, load_5, load_15 },
      ram: {
        php_mb: emMb(process.memoryUsage.rss()),
        php_peak_mb: emMb(process.resourceUsage().maxRSS * 1024),
        sistema: {
          uso_pct: emUso(os.freemem(), os.totalmem()),
          livre_mb: emMb(os.freemem()),
          total_mb: emMb(os.totalmem()),
        },
      },
      fila: { failed: null },
      app: {
        env: 'local',
        debug: false,
        empresas: numerosDasEmpresas(armazem).length,
        usuarios: todosOsUsuarios(armazem).length,
      },
      response_ms: Math.ceil(performance.now() - inicio),
    });
  });
};
