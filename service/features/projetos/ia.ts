/** The assistant of the drawings. There is no model here: simple requests are answered by rule. */

import { casaDeExemplo } from '@editor/casaDeExemplo';
import { pontasDe } from '@editor/modelo/paredes';
import {
  caixaDe,
  cantos,
  centroDe,
  dentro,
  direcao,
  distancia,
  doPar,
  lances,
  limpo,
  numaVolta,
  rumo,
  segmento,
  somar,
} from '@editor/modelo/plano';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import type { NomeDeLista, Ponto } from '@/engenharia/desenho';
import type { OperacaoDeDesenho, ResumoDoAndar, SugestaoIA } from '@/engenharia/protocolo';
import { semAcento } from '@/ui/textos/semAcento';

const ESPESSURA = 15;
/**
 * Only the word right before the figures becomes the name: "Loja de 2,5 por 3" gives Loja, 2,5 and
 * 3, while "sala de estar 4x3" gives estar. The g flag is required by matchAll.
 */
const MEDIDA = /(?<!\p{L})(\p{L}+)\s+(?:de\s+)?(\d+(?:[.,]\d+)?)\s*(?:m\s*)?(?:x|×|por)\s*(\d+(?:[.,]\d+)?)/giu;
/**
 * Keys are sought in text already stripped of accents, so they must have none. Their order counts
 * too: `equipar` spaces the wall devices by index.
 */
const ESPECIES = {
  camera: { tipo: 'camera', sub: 'dome' },
  lampada: { tipo: 'lampada', sub: 'teto' },
  tomada: { tipo: 'tomada', sub: 'baixa' },
  chuveiro: { tipo: 'ponto_forca', sub: 'chuveiro' },
  quadro: { tipo: 'quadro', sub: 'distribuicao' },
};

type Lugar = { contorno: Ponto[]; centro: Ponto };
const lugarDe = ({ contorno, centro }: ResumoDoAndar['ambientes'][number]): Lugar => ({
  contorno: contorno.map(doPar),
  centro,
});
/**
 * Walls get a uid because openings in the same batch refer to them; the other things are sent
 * without one.
 */
const criar = (lista: NomeDeLista, dados: object, uid?: string): OperacaoDeDesenho => ({
  op: 'criar',
  lista,
  uid,
  dados: { ...dados },
});
/**
 * An item at `rot` 0 faces down the plan, which is a bearing of 90, hence the subtraction: a
 * bearing of 45 becomes 315.
 */
const olhando = (de: Ponto, para: Ponto) => Math.round(numaVolta(rumo(de, para) - 90));

/** A room's corner, looking in. */
function noCanto({ contorno, centro }: Lugar, n: number) {
  // The index wraps round the contour. With an empty contour n % 0 is NaN, nothing is found and
  // the centre stands in.
  const canto = contorno[n % contorno.length] ?? centro;
  return { ...limpo(somar(canto, direcao(rumo(canto, centro)), 5)), rot: olhando(canto, centro) };
}

function equipar(lugar: Lugar, texto: string) {
  return Object.entries(ESPECIES).flatMap(([palavra, especie], n) => {
    if (!texto.includes(palavra)) return [];
    const { x0, y0, x1 } = caixaDe(lugar.contorno);
    // Index 2, 3 and 4 land at a quarter, half and three quarters of the top edge: in a room from
    // x 0 to 400, the socket is at 100, the shower at 200 and the board at 300, so they don't
    // overlap.
    const naParede = { x: x0 + ((x1 - x0) * (n - 1)) / 4, y: y0 + 1 };
    const onde =
      palavra === 'camera'
        ? noCanto(lugar, 0)
        : palavra === 'lampada'
          ? somar(lugar.centro, { x: 0, y: -50 })
          : naParede;
    return [criar('equipamentos', { ...especie, ...onde })];
  });
}

/** "sala 4x3 com porta e janela": measured inside, each room to the right of all that is drawn. */
function construir(pedido: string, { andar }: ResumoDoAndar) {
  const medidas = [...pedido.matchAll(MEDIDA)];
  const existente = caixaDe(andar.paredes.flatMap(pontasDe));
  // Without walls there is no box to stand beside, so the first room starts at 0, 0.
  let origem = andar.paredes.length > 0 ? { x: existente.x1 + 100, y: existente.y0 } : { x: 0, y: 0 };
  return medidas.flatMap((medida, n) => {
    const [, nome = '', ...metros] = medida;
    // The figures are inside metres, but walls are drawn by their axes, so one thickness is added:
    // 4x3 becomes 415 by 315.
    const [largura = 0, fundo = 0] = metros.map((m) => Number(m.replace(',', '.')) * 100 + ESPESSURA);
    const eixos = { x0: origem.x, y0: origem.y, x1: origem.x + largura, y1: origem.y + fundo };
    origem = { x: eixos.x1 + 100, y: origem.y };
    // Each room owns the text from its own measure up to the next one, so in "sala 4x3 com porta,
    // quarto 3x3 com janela" the door goes to the first room and the window to the second. The cut
    // comes before the accents go, because the indexes belong to the original text.
    const texto = semAcento(pedido.slice(medida.index, medidas[n + 1]?.index));
    // Corners are drawn 15 towards the centre, so that devices clear the half wall of 7.5: in a
    // 415 by 315 room that is about 12 across and 9 down.
    const lugar = {
      contorno: cantos(eixos).map((p) => somar(p, direcao(rumo(p, centroDe(eixos))), 15)),
      centro: centroDe(eixos),
    };
    // Walls come first, since the door and window name two of them by uid, such as "p0-2" and
    // "p0-1".
    return [
      ...lances(cantos(eixos), true).map(([a, b], i) =>
        criar('paredes', { ...segmento(a, b), esp: ESPESSURA }, `p${n}-${i}`),
      ),
      criar('comodos', { nome: nome.charAt(0).toUpperCase() + nome.slice(1), ...lugar.centro }),
      ...(texto.includes('porta') ? [criar('portas', { parede: `p${n}-2`, pos: 0.5, largura: 80 })] : []),
      ...(texto.includes('janela') ? [criar('janelas', { parede: `p${n}-1`, pos: 0.5, largura: 100 })] : []),
      ...equipar(lugar, texto),
    ];
  });
}

function desenhar(pedido: string, resumo: ResumoDoAndar): OperacaoDeDesenho[] {
  const texto = semAcento(pedido);
  const comodo = resumo.ambientes.find(({ nome }) => texto.includes(semAcento(nome)));
  const lugar = comodo && lugarDe(comodo);
  // Stems match only at the start of a word, so "tire" and "remover" count but "retirar" does not.
  if (/\b(remov|apag|tir[ae]|exclu)/.test(texto)) {
    const especies = Object.entries(ESPECIES).flatMap(([palavra, especie]) =>
      texto.includes(palavra) ? [especie] : [],
    );
    // The subtype matters only for `ponto_forca`: "câmera" removes cameras of every subtype,
    // "chuveiro" only shower points. If the request names no known species, nothing is removed and
    // the caller answers that it did not understand.
    return resumo.andar.equipamentos
      .filter((e) => especies.some(({ tipo, sub }) => e.tipo === tipo && (tipo !== 'ponto_forca' || e.sub === sub)))
      .filter((e) => !lugar || dentro(e, lugar.contorno))
      .map(({ uid }) => ({ op: 'remover', lista: 'equipamentos', uid }));
  }
  // Measures win over a named room: an existing room is equipped only when the request holds no
  // measure.
  const comodos = construir(pedido, resumo);
  return comodos.length > 0 || !lugar ? comodos : equipar(lugar, texto);
}

/** For each room that is mostly unseen: a camera that looks away turns, else one more goes into a free corner. */
function sugerir({ andar, ambientes }: ResumoDoAndar): SugestaoIA[] {
  // The strict comparison also drops a room whose two areas are zero, for which the percentage
  // below would divide by zero.
  return ambientes
    .filter(({ area, areaCega, nome }) => areaCega > area * 0.3 && !/banh|lavabo|wc/i.test(nome))
    .map((ambiente) => {
      const lugar = lugarDe(ambiente);
      const motivo = `${ambiente.nome}: ${Math.round((100 * ambiente.areaCega) / ambiente.area)}% da área sem imagem.`;
      const cameras = andar.equipamentos.filter((e) => e.tipo === 'camera' && dentro(e, lugar.contorno));
      // Adding and taking 180 gives the shorter turn between two angles: 350 against 10 counts as
      // 20, not 340, and so is within the 30 allowed.
      const torta = cameras.find((e) => Math.abs(numaVolta((e.rot ?? 0) - olhando(e, lugar.centro) + 180) - 180) > 30);
      if (torta)
        return { acao: 'girar', uid: torta.uid, camera: torta.nome ?? '', rot: olhando(torta, lugar.centro), motivo };
      // A corner is free when no camera stands within 100 of it. With no cameras that is the first
      // corner; when none is free, -1 becomes 0 below.
      const livre = lugar.contorno.findIndex((canto) => cameras.every((e) => distancia(e, canto) > 100));
      return { acao: 'adicionar', ...noCanto(lugar, Math.max(0, livre)), motivo };
    });
}

function lerResumo(resumo: Partial<ResumoDoAndar> | null | undefined) {
  // A missing part reads as undefined, which is no array, so an incomplete body ends in a 422 and
  // not in a TypeError further on.
  if (![resumo?.ambientes, resumo?.andar?.paredes, resumo?.andar?.equipamentos].every(Array.isArray))
    throw new ErroDoServico(422, 'Envie o resumo do desenho.');
  return resumo as ResumoDoAndar;
}

export const rotasDaIa: Rotas = ({ app, armazem }) => {
  // Called for its check alone, ahead of the three routes below, which don't read the stored
  // project themselves.
  app.use('/api/app/projetos/:id/ia/*', async (c, seguir) => {
    lerDoUsuario(armazem, c.get('conta'), 'projetos_2d', c.req.param('id'));
    await seguir();
  });

  /** Nothing here can read a picture: every photo gives the same house. */
  app.post('/api/app/projetos/:id/ia/analisar-planta', async (c) => {
    const { imagem } = await c.req.parseBody();
    if (!(imagem instanceof File) || imagem.size === 0) throw new ErroDoServico(422, 'Envie a foto da planta.');
    const { paredes, portas, janelas, comodos } = casaDeExemplo().andares?.[0] ?? {};
    return c.json({ ok: true, paredes, portas, janelas, comodos });
  });

  app.post('/api/app/projetos/:id/ia/desenhar', async (c) => {
    const { pedido, resumo } = await c.req.json();
    const ops = desenhar(String(pedido ?? ''), lerResumo(resumo));
    // Having nothing to do is an ordinary answer with examples, not an HTTP error.
    if (ops.length > 0) return c.json({ ok: true, ops, resposta: 'Pronto, confira o desenho.' });
    return c.json({
      ok: false,
      erro: 'Não entendi. Tente “sala 4x3 com porta”, “câmera na sala” ou “remover as tomadas”.',
    });
  });

  app.post('/api/app/projetos/:id/ia/otimizar', async (c) => {
    const resumo = lerResumo((await c.req.json()).resumo);
    if (resumo.ambientes.length === 0)
      return c.json({ ok: false, erro: 'Desenhe os cômodos antes de pedir sugestões.' });
    const sugestoes = sugerir(resumo);
    return c.json({
      ok: true,
      sugestoes,
      resumo: `${sugestoes.length} de ${resumo.ambientes.length} ambientes pedem mais cobertura.`,
    });
  });
};
