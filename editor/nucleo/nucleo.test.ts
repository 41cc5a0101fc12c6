/*
 * Runs the state and saving modules together against a simulated host. `abrir` starts a fresh page
 * on a stored drawing and collects what it posts, while the tests answer through the global
 * functions that the page publishes. Timers are faked, so the delayed recovery copy and the save
 * timeout run only when a test says so. Opening a second page within one test stands for a restart
 * after a crash.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { ChamadasDaPagina, MensagemDaPagina } from '@/engenharia/protocolo';
import { casaDeExemplo } from '../casaDeExemplo';

/**
 * Each `abrir` publishes these functions again, so a call reaches the page opened last.
 */
const anfitriao = globalThis as unknown as ChamadasDaPagina;

/** A new page on a stored drawing; its user takes up every recovery copy. */
async function abrir(guardado: unknown, bloqueado = false) {
  // Drawing, history and token live in module variables. Without the reset, a second page would
  // share them with the first.
  vi.resetModules();
  const estado = await import('./estado');
  const salvamento = await import('./salvar');
  vi.useFakeTimers();
  const mensagens: MensagemDaPagina[] = [];
  vi.stubGlobal('ReactNativeWebView', { postMessage: (texto: string) => mensagens.push(JSON.parse(texto)) });
  const perguntar = vi.fn(async () => true);
  // Must precede `instalarSalvamento`, which takes its base checksum from the loaded drawing and
  // asks for a recovery copy only if the drawing can be edited here.
  estado.carregar(guardado, bloqueado);
  salvamento.instalarSalvamento({ perguntar, avisar() {}, aoSalvar() {}, aoRecuperar() {} });
  const ultima = <T extends MensagemDaPagina['tipo']>(tipo: T) =>
    mensagens.findLast((m): m is MensagemDaPagina & { tipo: T } => m.tipo === tipo);
  const renomear = (nome: string) => estado.alterar((andar) => (andar.nome = nome));
  return { ...estado, ...salvamento, mensagens, perguntar, ultima, renomear };
}

afterEach(() => vi.useRealTimers());

describe('opening a drawing', () => {
  it('gives a new one its first floor, which is no unsaved change', async () => {
    const pagina = await abrir({ v: 1 });
    expect(pagina.desenho().andares).toMatchObject([{ nome: 'Térreo', paredes: [] }]);
    expect(pagina.ultima('estado')).toBeUndefined();
  });

  it('saves what it does not understand, and moves older equipment to the first floor', async () => {
    const antigo = { tipo: 'holograma', x: 1, y: 2, brilho: { r: 3 } };
    const pagina = await abrir({ v: 7, piscina: [1], equipamentos: [antigo], andares: [{ pilares: [{ x: 'a' }] }] });
    pagina.renomear('Loja');
    // Not awaited, since no `saveOk` comes. The message is already posted when `salvar` returns.
    void pagina.salvar();
    const salvo = pagina.ultima('save')?.dados;
    expect(salvo).toMatchObject({ v: 7, piscina: [1], andares: [{ pilares: [{ x: 'a' }], equipamentos: [antigo] }] });
    expect(salvo).not.toHaveProperty('equipamentos');
  });

  it.each([
    ['floors by name', { andares: { terreo: {} } }],
    ['a wall by two points', { andares: [{ paredes: [{ uid: 'p', a: [0, 0], b: [1, 1] }] }] }],
    ["a door by its wall's index", { andares: [{ portas: [{ uid: 'p', parede: 0, pos: 0.5, largura: 80 }] }] }],
    ['circuits as a list', { circuitos: [] }],
  ])('never saves one with %s', async (_, guardado) => {
    const pagina = await abrir(guardado);
    pagina.destravarEdicao();
    expect(pagina.renomear('Loja')).toBe(false);
    // Forces the dirty flag, so that `ehEstranho` alone is left to stop the save.
    pagina.setDirty(true);
    anfitriao.salvarAgora();
    expect(pagina.ultima('save')).toBeUndefined();
  });
});

describe('history', () => {
  it('takes back a whole gesture, and nothing of a cancelled one or of a change that failed', async () => {
    const pagina = await abrir(casaDeExemplo());
    const antes = pagina.desenhoEmJson();
    // Both gestures show three heights, each applied to the floor as it was at the start. The
    // cancelled one leaves no step and the concluded one leaves a single step at 310, so one undo
    // must empty the history.
    for (const fim of ['cancelar', 'concluir'] as const) {
      const gesto = pagina.comecarGesto();
      for (const altura of [290, 300, 310]) gesto?.mostrar((andar) => (andar.altura = altura));
      gesto?.[fim]();
    }
    // The inner `renomear` joins the outer step and has already changed the name when the error
    // comes. The name must still be "Térreo" afterwards.
    const falhar = () => {
      pagina.renomear('Metade');
      throw new Error('falhou');
    };
    expect(() => pagina.alterar(falhar)).toThrow('falhou');
    expect(pagina.andarAtual()).toMatchObject({ nome: 'Térreo', altura: 310 });
    pagina.undo();
    expect([JSON.stringify(pagina.desenho()), pagina.podeDesfazer()]).toEqual([antes, false]);
    pagina.redo();
    expect(pagina.andarAtual().altura).toBe(310);
  });
});

it('keeps nothing worked out from a gesture that is then cancelled', async () => {
  const pagina = await abrir(casaDeExemplo());
  const altura = pagina.porVersao(({ andares }) => andares[0]?.altura);
  const gesto = pagina.comecarGesto();
  gesto?.mostrar((andar) => (andar.altura = 310));
  // Fills the cache in mid-gesture. Had it been worked out from the dragged floor, 310 would
  // survive the cancelling, because the version's text stays the same.
  altura();
  gesto?.cancelar();
  expect(altura()).toBe(pagina.andarAtual().altura);
});

describe('saving', () => {
  it('stays unsaved when the drawing changed while the save was under way', async () => {
    const pagina = await abrir({ v: 1 });
    pagina.renomear('Um');
    expect(pagina.ultima('estado')).toEqual({ tipo: 'estado', dirty: true });
    const primeiro = pagina.salvar();
    pagina.renomear('Dois');
    // Confirms the first version when the second already exists, so the promise gives false and a
    // new recovery copy is written.
    anfitriao.saveOk('10:00', pagina.ultima('save')?.ver ?? null);
    expect([await primeiro, pagina.ultima('estado')?.dirty, pagina.ultima('recuperacao')?.op]).toEqual([
      false,
      true,
      'gravar',
    ]);

    anfitriao.salvarAgora();
    anfitriao.saveOk('10:01', pagina.ultima('save')?.ver ?? null);
    // The copy scheduled by the renaming comes due here, finds nothing unsaved and posts nothing,
    // so "limpar" stays the last message.
    vi.runAllTimers();
    expect([pagina.ultima('estado')?.dirty, pagina.ultima('recuperacao')?.op]).toEqual([false, 'limpar']);
  });

  it.each([
    ['only the host has touched it', { ...casaDeExemplo(), refCatalogo: 2 }, false],
    ['somebody saved it since', { ...casaDeExemplo(), folga: 20 }, true],
  ])('offers the recovery copy and knows when %s', async (_, depois, avancou) => {
    const caida = await abrir(casaDeExemplo());
    caida.renomear('Loja');
    // Lets the 400 ms pass after which the copy is written, with the checksum of the drawing as
    // first opened.
    vi.runAllTimers();
    const gravada = caida.ultima('recuperacao');
    // Opened read-only: taking up the copy has to unlock editing first, or the replacement would
    // be refused.
    const pagina = await abrir(depois, true);
    anfitriao.recuperacaoResposta({ op: 'ler', req: 1, registro: gravada?.op === 'gravar' ? gravada.registro : null });
    // The async form also lets the awaited answer of `perguntar` settle before the checks.
    await vi.runAllTimersAsync();
    expect(pagina.perguntar).toHaveBeenCalledWith(expect.objectContaining({ avancou }));
    expect([pagina.andarAtual().nome, pagina.situacao().sujo]).toEqual(['Loja', true]);
  });
});
