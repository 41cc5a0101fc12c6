/*
 * Lets an operator read the queue of reported or hidden targets and decide on one of them. The
 * queue has no table of its own: each reading derives it from denuncias and ocultos, where tipo
 * and alvo_id together name a target. A decision changes those same tables, so the next reading
 * shows its effect. Both routes call exigirOperador before they touch a table.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { exigirOperador } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { apagarLinhas, linhas } from './membros';

function ocultar(armazem: Armazem, { tipo, alvo_id, autor, autor_id, resumo }: Registro) {
  if (tipo !== 'perfil' && linhas(armazem, 'ocultos', { tipo, alvo_id }).length === 0)
    armazem.gravar(PLATAFORMA, 'ocultos', { tipo, alvo_id, autor, autor_id, resumo, revisao_pedida_em: null });
}

function comoItem(armazem: Armazem, { tipo, alvo_id, autor, autor_id, resumo = null }: Registro) {
  const denuncias = linhas(armazem, 'denuncias', { tipo, alvo_id });
  const [oculto] = linhas(armazem, 'ocultos', { tipo, alvo_id });
  return {
    tipo,
    id: alvo_id,
    autor,
    autor_id,
    resumo,
    denuncias: denuncias.length,
    motivos: [...new Set(denuncias.map(({ motivo }) => motivo).filter(Boolean))],
    oculto: Boolean(oculto),
    revisao_pedida_em: oculto?.revisao_pedida_em ?? null,
  };
}

/** The operators' queue of what was reported, and their decisions. */
export const rotasDeModeracao: Rotas = ({ app, armazem }) => {
  app.get('/api/app/dev/moderacao', (c) => {
    exigirOperador(c.get('conta'));
    const alvos = [...linhas(armazem, 'denuncias'), ...linhas(armazem, 'ocultos')];
    // A Map keeps the place of a key's first row but the value of its last. Rows A, B, A give A,
    // B, and the reverse below turns that into B, A. As ocultos rows come last, a hidden target is
    // described by its ocultos row.
    const itens = [...new Map(alvos.map((alvo) => [`${alvo.tipo}/${alvo.alvo_id}`, alvo])).values()]
      .map((alvo) => comoItem(armazem, alvo))
      .filter(
        ({ tipo, oculto }) =>
          c.req.query('estado') === (tipo === 'perfil' ? 'perfis' : oculto ? 'ocultos' : 'observacao'),
      );
    return c.json({ itens: itens.reverse() });
  });

  app.post('/api/app/dev/moderacao/:tipo/:id/:decisao', (c) => {
    exigirOperador(c.get('conta'));
    const { tipo, id, decisao } = c.req.param();
    const alvo = { tipo, alvo_id: Number(id) };
    const [registro] = [...linhas(armazem, 'denuncias', alvo), ...linhas(armazem, 'ocultos', alvo)];
    if (!registro || !['ocultar', 'restaurar', 'dispensar'].includes(decisao))
      throw new ErroDoServico(404, 'Este item não está mais na fila.');
    // Hiding keeps the reports, so the item's count and reasons stay in the queue. Dismissing
    // removes them but leaves an ocultos row that is already there.
    if (decisao === 'ocultar') ocultar(armazem, registro);
    else apagarLinhas(armazem, 'denuncias', alvo);
    if (decisao === 'restaurar') apagarLinhas(armazem, 'ocultos', alvo);
    return c.json({ ok: true });
  });
};
