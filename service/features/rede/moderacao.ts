import type { Armazem, Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { exigirOperador } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { apagarLinhas, linhas } from './membros';

type Alvo = { tipo: string; alvo_id: number };
type Denuncia = Alvo & { motivo: unknown; autor: unknown; autor_id: unknown; resumo?: unknown };

export const estaOculto = (armazem: Armazem, tipo: string, alvo_id: number) =>
  linhas(armazem, 'ocultos', { tipo, alvo_id }).length > 0;

function ocultar(armazem: Armazem, { tipo, alvo_id, autor, autor_id, resumo }: Record<string, unknown>) {
  if (tipo !== 'perfil' && !estaOculto(armazem, String(tipo), Number(alvo_id)))
    armazem.gravar(PLATAFORMA, 'ocultos', { tipo, alvo_id, autor, autor_id, resumo, revisao_pedida_em: null });
}

/** Keeps a report; the third one hides the content until an operator decides. With `de`, each person counts once. */
export function denunciar(armazem: Armazem, denuncia: Denuncia & { de?: number }) {
  const { tipo, alvo_id, de } = denuncia;
  if (de) apagarLinhas(armazem, 'denuncias', { tipo, alvo_id, de });
  armazem.gravar(PLATAFORMA, 'denuncias', denuncia);
  if (linhas(armazem, 'denuncias', { tipo, alvo_id }).length >= 3) ocultar(armazem, denuncia);
}

function comoItem(armazem: Armazem, { tipo, alvo_id, autor, autor_id, resumo = null }: Registro) {
  const denuncias = linhas(armazem, 'denuncias', { tipo, alvo_id });
  const [oculto] = linhas(armazem, 'ocultos', { tipo, alvo_id });
  return {
    ...{ tipo, id: alvo_id, autor, autor_id, resumo },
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
    if (decisao === 'ocultar') ocultar(armazem, registro);
    else apagarLinhas(armazem, 'denuncias', alvo);
    if (decisao === 'restaurar') apagarLinhas(armazem, 'ocultos', alvo);
    return c.json({ ok: true });
  });
};
