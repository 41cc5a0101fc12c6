/*
 * Takes in reports against posts, comments, stories and profiles, hides what draws enough of them,
 * and lets authors see what was hidden and ask for a review. registrarDenuncia is the shared
 * entry: the profile route here and the feed's own route both hand it a target. Reports go to the
 * denuncias table and hidden items to ocultos, both kept under PLATAFORMA and not under a company.
 */
import type { Armazem } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { notificar } from '@service/features/notificacoes/rotas';
import { apagarLinhas, linhas, membro, membroVisivel } from './membros';

const DENUNCIAS_QUE_OCULTAM = 3;

type Alvo = { tipo: 'post' | 'comentario' | 'story' | 'perfil'; alvo_id: number; autor_id: number; resumo: unknown };

/** Each person's report counts once. Three of them hide anything but a profile, and its author is told. */
export function registrarDenuncia(armazem: Armazem, de: number, alvo: Alvo, motivo: unknown) {
  const { tipo, alvo_id, autor_id } = alvo;
  const autor = membro(armazem, autor_id);
  // A target whose author is no longer an active member is refused in the same way as one's own
  // content.
  if (!autor || autor_id === de) throw new ErroDoServico(422, 'Você não pode denunciar o que é seu.');
  if (linhas(armazem, 'denuncias', { tipo, alvo_id, de }).length > 0) return;
  const item = { ...alvo, autor: autor.usuario.nome, resumo: String(alvo.resumo ?? '').slice(0, 160) };
  armazem.gravar(PLATAFORMA, 'denuncias', { ...item, de, motivo: String(motivo ?? '') });
  // The count comes after the write above and includes it: with two earlier reports, the third
  // makes 3 < 3 false and goes on to hide the item.
  if (tipo === 'perfil' || linhas(armazem, 'denuncias', { tipo, alvo_id }).length < DENUNCIAS_QUE_OCULTAM) return;
  armazem.gravar(PLATAFORMA, 'ocultos', { ...item, revisao_pedida_em: null });
  notificar(armazem, autor.empresa, autor_id, {
    tipo: 'rede_moderacao',
    titulo: 'Conteúdo ocultado',
    corpo: 'Algo que você publicou foi ocultado por denúncias. Peça uma revisão no seu perfil.',
    dados: { url: `/rede/perfil/${autor_id}` },
  });
}

/** What its author deleted leaves the operators' queue. */
export function esquecerDenuncias(armazem: Armazem, tipo: Alvo['tipo'], alvo_id: number) {
  for (const tabela of ['denuncias', 'ocultos']) apagarLinhas(armazem, tabela, { tipo, alvo_id });
}

export const rotasDeDenuncias: Rotas = ({ app, armazem }) => {
  app.post('/api/app/rede/perfil/:id/denunciar', async (c) => {
    const eu = c.get('conta').id;
    const { id } = membroVisivel(armazem, eu, c.req.param('id'));
    registrarDenuncia(
      armazem,
      eu,
      { tipo: 'perfil', alvo_id: id, autor_id: id, resumo: '' },
      (await c.req.json()).motivo,
    );
    return c.json({ ok: true });
  });

  app.get('/api/app/rede/meus-ocultos', (c) => {
    const itens = linhas(armazem, 'ocultos', { autor_id: c.get('conta').id })
      .filter(({ tipo }) => tipo !== 'story')
      .map(({ tipo, alvo_id, resumo, revisao_pedida_em }) => ({ tipo, id: alvo_id, resumo, revisao_pedida_em }));
    return c.json({ ok: true, itens });
  });

  app.post('/api/app/rede/revisao/:tipo/:id', (c) => {
    const { tipo, id } = c.req.param();
    // Matching autor_id as well means that only the author can ask for a review. Number is needed
    // because linhas compares with ===.
    const [oculto] = linhas(armazem, 'ocultos', { tipo, alvo_id: Number(id), autor_id: c.get('conta').id });
    if (!oculto) throw new ErroDoServico(404, 'Este item não está oculto.');
    // Asking a second time keeps the time of the first request.
    armazem.gravar(PLATAFORMA, 'ocultos', {
      ...oculto,
      revisao_pedida_em: oculto.revisao_pedida_em ?? armazem.agora(),
    });
    return c.json({ ok: true });
  });
};
