import { dia } from '@service/base/dias';
import type { Rotas } from '@service/base/http';
import { type Lote, lerLotes } from '@service/sync/lotes';
import { haDias, nomeDaEmpresa, paginar, somar, todosOsUsuarios } from './cadastros';

/** Midnight in São Paulo. */
export const inicioDeHoje = () => `${dia(0)}T03:00:00.000Z`;
export const porCento = (parte: number, todo: number) => (todo ? Math.round((1000 * parte) / todo) / 10 : 0);

export const comContagem = (lote: Lote) => ({ ...lote, ok_count: lote.aceitas.length, erro_count: lote.erros.length });

export function contarLotes(lotes: Lote[]) {
  const ok = somar(lotes, ({ aceitas }) => aceitas.length);
  const erros = somar(lotes, (lote) => lote.erros.length);
  return { batches: lotes.length, ok, erros, total: ok + erros };
}

export const rotasDoMonitor: Rotas = ({ app, armazem }) => {
  app.get('/api/app/dev/sync/stats', (c) => {
    const lotes = lerLotes(armazem);
    const desde = (inicio: string) => lotes.filter(({ created_at }) => created_at >= inicio);
    const hoje = desde(inicioDeHoje());
    const horas = [...new Set(desde(haDias(1)).map(({ created_at }) => created_at.slice(0, 13)))].sort();
    const empresas = [...new Set(hoje.map(({ empresa_id }) => empresa_id))].map((empresa_id) => {
      const { batches, total, erros } = contarLotes(hoje.filter((lote) => lote.empresa_id === empresa_id));
      return {
        empresa_id,
        empresa_nome: nomeDaEmpresa(armazem, empresa_id),
        batches,
        total_items: total,
        total_erros: erros,
      };
    });
    return c.json({
      hoje: contarLotes(hoje),
      semana: contarLotes(desde(haDias(7))),
      por_hora: horas.map((hora) => {
        const { total, erros } = contarLotes(lotes.filter(({ created_at }) => created_at.startsWith(hora)));
        return { hora: `${hora}:00:00Z`, items: total, erros };
      }),
      top_erros: empresas
        .filter(({ total_erros }) => total_erros)
        .sort((a, b) => b.total_erros - a.total_erros)
        .slice(0, 5),
      top_ativas: empresas.sort((a, b) => b.batches - a.batches).slice(0, 5),
    });
  });

  app.get('/api/app/dev/sync/logs', (c) => {
    const usuarios = todosOsUsuarios(armazem);
    const logs = lerLotes(armazem)
      .filter(({ erros }) => !c.req.query('apenas_erros') || erros.length > 0)
      .map((lote) => {
        const { nome, empresa_nome, app_version, last_login_ip } =
          usuarios.find(({ id_usuario }) => id_usuario === lote.usuario_id) ?? {};
        return { ...comContagem(lote), usuario_nome: nome, empresa_nome, app_version, ip: last_login_ip };
      });
    return paginar(c, logs);
  });
};
