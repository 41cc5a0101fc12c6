/*
 * Answers place searches from a fixed list that is built once at load. One route returns the
 * suggestions that match the typed words, the other the coordinates for the place_id of a
 * suggestion. Both read the same list, so an id handed out by the first can be found by the
 * second.
 */
import { ErroDoServico, type Rotas } from '@service/base/http';
import { semAcento } from '@/ui/textos/semAcento';

/** What the place search knows, around the demo company. */
const LUGARES = (
  [
    ['Praça da Savassi', 'Savassi, Belo Horizonte', -19.9379, -43.9353],
    ['Praça da Liberdade', 'Funcionários, Belo Horizonte', -19.932, -43.938],
    ['Praça Sete de Setembro', 'Centro, Belo Horizonte', -19.9191, -43.9386],
    ['Mercado Central', 'Centro, Belo Horizonte', -19.9228, -43.9431],
    ['Terminal Rodoviário', 'Centro, Belo Horizonte', -19.9137, -43.9421],
    ['Lagoa da Pampulha', 'Pampulha, Belo Horizonte', -19.8517, -43.9792],
    ['Avenida do Contorno, 6000', 'Savassi, Belo Horizonte', -19.9402, -43.934],
    ['Avenida Cristiano Machado, 4000', 'União, Belo Horizonte', -19.8748, -43.9252],
    ['Restaurante Fogão de Minas', 'Santa Efigênia, Belo Horizonte', -19.9219, -43.9204],
    ['Distribuidora Elétrica Barreiro', 'Barreiro, Belo Horizonte', -19.9757, -44.0178],
    ['Cidade Industrial', 'Contagem', -19.9497, -44.0214],
    ['Vila da Serra', 'Nova Lima', -19.9813, -43.9456],
  ] as const
).map(([principal, secundario, lat, lng], i) => ({
  sugestao: { place_id: `lugar-${i + 1}`, texto: `${principal}, ${secundario}`, principal, secundario },
  lat,
  lng,
}));

export const rotasDeLugares: Rotas = ({ app }) => {
  app.get('/api/app/geo/sugestoes', (c) => {
    // Accents are removed from the query and from the texts alike, and each word may match
    // anywhere, even inside another word. An empty query or a trailing comma yields an empty word,
    // which every text includes, so an empty query returns the whole list.
    const palavras = semAcento(c.req.query('q') ?? '').split(/[\s,]+/);
    const sugestoes = LUGARES.map(({ sugestao }) => sugestao).filter(({ texto }) =>
      palavras.every((palavra) => semAcento(texto).includes(palavra)),
    );
    return c.json({ ok: true, sugestoes });
  });
  app.get('/api/app/geo/lugar', (c) => {
    // The ids are positions in the list, starting at lugar-1, so inserting a place in the middle
    // changes the ids of those after it. A missing place_id matches nothing and ends in the 404.
    const lugar = LUGARES.find(({ sugestao }) => sugestao.place_id === c.req.query('place_id'));
    if (!lugar) throw new ErroDoServico(404, 'Lugar não encontrado.');
    return c.json({ ok: true, detalhes: { lat: lugar.lat, lng: lugar.lng, rotulo: lugar.sugestao.texto } });
  });
};
