/*
 * Looks for one text in the tables that CONSULTAS_BUSCA names, within the user's company, and
 * answers with a flat list of titles in the order of those queries.
 */
import { criarAlcance } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { CONSULTAS_BUSCA, RESULTADOS_POR_TIPO, TIPOS_BUSCA } from '@/features/busca/tipos';

/** The search across all that the user may see, also what their phone does not have. */
export const rotasDaBusca: Rotas = ({ app, armazem }) => {
  app.get('/api/app/busca', (c) => {
    const conta = c.get('conta');
    const alcance = criarAlcance(armazem, conta);
    const texto = (c.req.query('q') ?? '').trim().toLowerCase();
    // The limit for each type is applied after the access check, so records the user may not see
    // take up no places.
    const resultados = CONSULTAS_BUSCA.flatMap(({ tipo, tabela, colunas, mostrar }) =>
      armazem
        .listar(conta.empresa, tabela)
        .filter(
          (registro) =>
            colunas.some((coluna) =>
              String(registro[coluna] ?? '')
                .toLowerCase()
                .includes(texto),
            ) && alcance.ve(tabela, registro),
        )
        .slice(0, RESULTADOS_POR_TIPO)
        .map((registro) => {
          const [titulo, sub] = mostrar(registro as Parameters<typeof mostrar>[0]);
          return { tipo: TIPOS_BUSCA[tipo].rotulo, titulo, sub };
        }),
    );
    // Every text includes the empty one, so a blank search would match everything; it gets an
    // empty list instead.
    return c.json({ ok: true, resultados: texto ? resultados : [] });
  });
};
