import { randomInt } from 'node:crypto';
import fc from 'fast-check';
import { beforeEach, test, vi } from 'vitest';
import { dia, fones } from './dias';
import { type Gesto, MOTIVOS, type Passo, type Sincronizacao, viver } from './mundo';
import type { Sorte } from './rede';
import { reduzir } from './reduzir';
import type { Assunto, Tela } from './telas';

// Each lost answer is worth a warning.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
});

const gesto = (tela: Tela, a = 0, b = 0): Gesto => ({ tela, a, b });
const usar = (fone: number, tela: Tela, a = 0, b = 0): Passo => ({ fone, faz: 'usar', gesto: gesto(tela, a, b) });
const sincronizar = (fone: number, sortes: Sorte[] = [], durante?: Tela): Passo => ({
  fone,
  faz: 'fullSync',
  sortes,
  durante: durante && gesto(durante),
});
const receber = (fone: number): Passo => ({ fone, faz: 'pull', sortes: [] });
const com = (fone: number, mais: Partial<Sincronizacao>): Passo => ({ fone, faz: 'fullSync', sortes: [], ...mais });
/** The phone synchronises while the screen is open. */
const aberta = (fone: number, tela: Tela, a = 0, b = 0): Passo => ({
  fone,
  faz: 'usar',
  gesto: gesto(tela, a, b),
  aberta: { faz: 'fullSync', sortes: [] },
});
/** A save that asks the service first gets its answer. */
const comSinal = (fone: number, tela: Tela, a = 0, b = 0): Passo => ({
  fone,
  faz: 'usar',
  gesto: gesto(tela, a, b),
  sorte: 'bem',
});
const recusa = (qual: number) => ({ qual, motivo: MOTIVOS[0] });
/** The next push tries such a change again. */
const passageira = (qual: number) => ({ qual, motivo: MOTIVOS[1] });
/** Holds back the change at this place of the queue; gives it up when it was set aside already. */
const rever = (fone: number, qual: number): Passo => ({ fone, faz: 'rever', qual, insiste: false });
const descartar = (fone: number, qual: number) => [rever(fone, qual), rever(fone, qual)];
const reenviar = (fone: number, qual: number): Passo => ({ fone, faz: 'rever', qual, insiste: true });

test.each<[string, Passo[]]>([
  [
    'a purchase request whose answer got lost meets a service that is down',
    [usar(0, 'novaSolicitacao'), sincronizar(0, ['resposta perdida']), sincronizar(0, ['fora do ar'])],
  ],
  [
    'two people cancel the same purchase request',
    [
      ...[usar(0, 'novaSolicitacao'), sincronizar(0), sincronizar(1), usar(0, 'avancarPedido', 0, 1), sincronizar(0)],
      ...[usar(1, 'avancarPedido', 0, 1), receber(1)],
    ],
  ],
  [
    'a pull comes between an edit and its late confirmation',
    [sincronizar(0), sincronizar(0, [], 'editarCliente'), sincronizar(0, ['resposta perdida', 'sem sinal'])],
  ],
  [
    'a colleague deletes the item whose stock changes here',
    [sincronizar(0), sincronizar(1), usar(0, 'excluirItem'), usar(1, 'movimentarEstoque')],
  ],
  [
    'a colleague deletes the quote that gets a line here',
    [sincronizar(0), sincronizar(1), usar(0, 'excluirOrcamento'), usar(1, 'novoItemDoOrcamento')],
  ],
  [
    'a line is edited again after the quote that it was written for is gone',
    [
      ...[sincronizar(0), usar(0, 'novoItemDoOrcamento'), usar(1, 'excluirOrcamento'), sincronizar(1)],
      sincronizar(0, [], 'novoItemDoOrcamento'),
    ],
  ],
  [
    'a colleague takes away the detail of an item that changes here',
    [
      ...[usar(1, 'especificarItem'), sincronizar(1), sincronizar(0), usar(1, 'especificarItem', 0, 9), sincronizar(1)],
      ...[usar(0, 'especificarItem', 0, 9), receber(0)],
    ],
  ],
  [
    'a line changes after its quote was deleted here in the copy that a lost answer had brought',
    [
      ...[usar(1, 'novoOrcamento'), sincronizar(1, ['sem sinal', 'resposta perdida'])],
      ...[usar(1, 'excluirOrcamento', 2), sincronizar(1, [], 'novoItemDoOrcamento')],
      usar(1, 'editarItemDoOrcamento', 1),
    ],
  ],
  [
    'a refused deletion is sent again after a colleague deleted the same record',
    [
      ...[
        usar(1, 'excluirItem'),
        com(1, { recusa: recusa(0) }),
        sincronizar(0),
        usar(0, 'excluirItem'),
        sincronizar(0),
      ],
      ...[receber(1), reenviar(1, 0)],
    ],
  ],
  [
    'an account is edited in its copy, which becomes one with the row whose edit of the same field is held back',
    [
      ...[{ ...usar(0, 'novaConta'), sorte: 'resposta perdida' } as Passo, usar(0, 'editarConta'), rever(0, 1)],
      ...[receber(0), aberta(0, 'editarConta')],
    ],
  ],
  [
    'a detail that was given up is edited',
    [usar(1, 'especificarItem'), ...descartar(1, 0), usar(1, 'especificarItem')],
  ],
  [
    'a line is written for a version that was given up',
    [usar(1, 'novaVersao'), ...descartar(1, 0), usar(1, 'novoItemDoOrcamento', 0, 1), receber(1)],
  ],
  [
    'the lines that travelled inside a new quote are given up',
    [usar(0, 'novoOrcamento'), usar(0, 'novoItemDoOrcamento'), ...descartar(0, 1)],
  ],
  [
    'a line is edited and removed while the list that carries it is held back',
    [
      ...[usar(0, 'novoOrcamento'), usar(0, 'novoItemDoOrcamento'), rever(0, 1), sincronizar(0)],
      ...[usar(0, 'editarItemDoOrcamento', 1), usar(0, 'removerItemDoOrcamento', 1), rever(0, 0)],
    ],
  ],
  [
    'a held list names a removed line, and another quote gets a new one',
    [
      ...[usar(0, 'novoOrcamento'), rever(0, 0), usar(0, 'novoItemDoOrcamento'), usar(0, 'removerItemDoOrcamento')],
      ...[usar(0, 'novoOrcamento'), usar(0, 'novoItemDoOrcamento'), sincronizar(0), reenviar(0, 0)],
    ],
  ],
  [
    'a lost answer had refused one list of lines and confirmed the next',
    [
      ...[usar(0, 'novoOrcamento'), usar(0, 'removerItemDoOrcamento'), usar(0, 'novoItemDoOrcamento')],
      com(0, { sortes: ['resposta perdida'], recusa: recusa(1) }),
    ],
  ],
  [
    'the list that such an answer had confirmed is held back for a while',
    [
      ...[usar(0, 'novoOrcamento'), usar(0, 'removerItemDoOrcamento'), usar(0, 'novoItemDoOrcamento')],
      com(0, { faz: 'push', sortes: ['resposta perdida', 'sem sinal'], recusa: recusa(1) }),
      ...[rever(0, 3), sincronizar(0), reenviar(0, -1)],
    ],
  ],
  [
    'a line is edited after a pull that knew it before this phone had its answer',
    [
      ...[
        usar(1, 'removerItemDoOrcamento'),
        sincronizar(1, ['resposta perdida', 'resposta perdida'], 'novoItemDoOrcamento'),
      ],
      com(1, { durante: gesto('editarItemDoOrcamento'), recusa: { qual: 0, motivo: MOTIVOS[1] } }),
    ],
  ],
  [
    'a new quote and the copy that a lost answer had brought both get lines',
    [
      ...[usar(0, 'novoOrcamento'), sincronizar(0, ['sem sinal', 'resposta perdida'])],
      ...[usar(0, 'novoItemDoOrcamento', 2), usar(0, 'removerItemDoOrcamento', 0)],
    ],
  ],
  [
    'a new order and its copy get different texts',
    [
      ...[
        usar(0, 'novaOs'),
        sincronizar(0, ['sem sinal', 'resposta perdida']),
        usar(0, 'editarOs', 2),
        usar(0, 'editarOs', 1),
      ],
    ],
  ],
  [
    'an edit made in a copy goes again after the copy became one with its order',
    [
      ...[usar(0, 'novaOs'), sincronizar(0, ['sem sinal', 'resposta perdida']), usar(0, 'editarOs', 1)],
      ...[sincronizar(0, ['resposta perdida', 'resposta perdida']), rever(0, 1), sincronizar(0), reenviar(0, 0)],
    ],
  ],
  [
    'an order is booked again after a visit that the service has not heard of',
    [usar(0, 'agendarOs'), usar(0, 'encerrarVisita'), usar(0, 'agendarOs', 0, 1), usar(0, 'encerrarVisita', 0, 1)],
  ],
  [
    'two people close the same visit with different results',
    [usar(0, 'agendarOs'), sincronizar(0), sincronizar(1), usar(0, 'encerrarVisita'), usar(1, 'encerrarVisita', 0, 1)],
  ],
  [
    'a visit that a colleague has closed is moved here',
    [
      ...[usar(1, 'agendarOs'), sincronizar(1), sincronizar(0), usar(1, 'encerrarVisita'), sincronizar(1)],
      ...[com(0, { durante: gesto('remarcarVisita', 0, 1) }), usar(0, 'remarcarVisita', 0, 0)],
    ],
  ],
  [
    'a visit that a colleague has closed is moved and begun here',
    [
      ...[usar(1, 'agendarOs'), sincronizar(1), sincronizar(0), usar(1, 'encerrarVisita'), sincronizar(1)],
      ...[usar(0, 'remarcarVisita', 0, 1), receber(0), usar(0, 'remarcarVisita'), usar(0, 'chegarNaVisita')],
    ],
  ],
  [
    'an item loses its last detail',
    [usar(1, 'especificarItem'), sincronizar(1), sincronizar(0), usar(1, 'especificarItem', 0, 15)],
  ],
  [
    'somebody draws in the copy of a project that a lost answer had brought',
    [usar(1, 'novoProjeto'), sincronizar(1, ['resposta perdida']), usar(1, 'desenhar', 2), usar(1, 'desenhar', 0)],
  ],
  [
    "the company is saved while the quotes' means of payment wait",
    [usar(1, 'mudarMeiosDePagamento'), usar(1, 'editarEmpresa')],
  ],
  [
    "a change of a quote's settings is given up after a colleague's had come",
    [
      ...[sincronizar(0), usar(0, 'ajustarDocumento'), sincronizar(0)],
      ...[usar(1, 'ajustarDocumento', 1), receber(1), ...descartar(1, 0)],
    ],
  ],
  [
    "a colleague's settings come for a quote that has unsent changes",
    [sincronizar(0), usar(0, 'ajustarDocumento'), sincronizar(0), usar(1, 'anotarOrigem'), receber(1)],
  ],
  [
    "an order's photo gets another caption after the answer to its upload got lost",
    [
      ...[sincronizar(1), usar(1, 'fotografarOs', 0, 12), com(1, { faz: 'push', sortes: ['resposta perdida'] })],
      usar(1, 'mudarFotoDaOs', 0, 1),
    ],
  ],
  [
    "a quote's photo gets its caption after the answer to its upload got lost",
    [
      usar(1, 'novaFotoDoOrcamento'),
      com(1, { faz: 'push', sortes: ['resposta perdida'], durante: gesto('mudarFotoDoOrcamento', 0, 2) }),
    ],
  ],
  [
    "a colleague's clauses come while the editor is open",
    [sincronizar(0), usar(0, 'escreverClausulas', 0, 1), sincronizar(0), aberta(1, 'editarOrcamento')],
  ],
  [
    'a colleague deletes the project in which equipment is recorded here',
    [sincronizar(0), usar(0, 'excluirProjeto'), sincronizar(0), usar(1, 'preencherFicha')],
  ],
  [
    'a colleague deletes the project after the answer to a record of its equipment got lost',
    [
      ...[usar(1, 'preencherFicha'), sincronizar(1, ['resposta perdida'])],
      ...[sincronizar(0), usar(0, 'excluirProjeto'), sincronizar(0)],
    ],
  ],
  [
    'the project is deleted here after that, and the record gets no answer again',
    [
      ...[usar(1, 'preencherFicha'), com(1, { faz: 'push', sortes: ['resposta perdida'] }), usar(1, 'excluirProjeto')],
      ...[com(1, { faz: 'push', sortes: ['sem sinal'] }), com(1, { faz: 'push' })],
    ],
  ],
  [
    'a project is deleted here while the service answers that a colleague has drawn in it, too',
    [
      ...[receber(0), usar(1, 'desenhar'), usar(0, 'desenhar'), sincronizar(0)],
      ...[com(1, { faz: 'push', durante: gesto('excluirProjeto') }), receber(1)],
    ],
  ],
  [
    'equipment is recorded in the same instant as another that the service has named since',
    [
      ...[usar(1, 'preencherFicha', 0, 1), sincronizar(1)],
      ...[usar(1, 'preencherFicha'), usar(1, 'preencherFicha', 0, 1), usar(1, 'preencherFicha')],
    ],
  ],
  [
    'an area of work is chosen twice, and the second is held back after a lost answer',
    [
      ...[usar(1, 'escolherArea'), usar(1, 'escolherArea')],
      ...[
        com(1, { faz: 'push', sortes: ['resposta perdida', 'sem sinal'] }),
        rever(1, 1),
        sincronizar(1),
        reenviar(1, 0),
      ],
    ],
  ],
  [
    'a colleague deletes such an area, and its second choice is given up',
    [
      ...[usar(1, 'escolherArea'), sincronizar(1), sincronizar(0), usar(0, 'excluirCategoria'), sincronizar(0)],
      ...[usar(1, 'escolherArea'), ...descartar(1, 0)],
    ],
  ],
  [
    'an area that was given up is edited, and chosen again',
    [usar(0, 'escolherArea'), ...descartar(0, 0), usar(0, 'editarCategoria', 0, 1), usar(0, 'escolherArea')],
  ],
  [
    'an account is deleted whose choice as the default one was still waiting',
    [
      ...[usar(0, 'novaConta'), usar(0, 'novaConta'), sincronizar(0)],
      ...[usar(0, 'escolherContaPadrao', 1), usar(0, 'excluirConta')],
    ],
  ],
  [
    'the choice of a default account is held back while a colleague edits the one before and makes another',
    [
      ...[usar(0, 'novaConta'), usar(0, 'novaConta', 1), sincronizar(0), sincronizar(1)],
      ...[usar(1, 'escolherContaPadrao', 1), rever(1, 0), usar(0, 'editarConta')],
      ...[usar(0, 'novaConta'), sincronizar(0), sincronizar(1), reenviar(1, 0)],
    ],
  ],
  [
    'equipment is picked for another one’s place, and a colleague deletes the project',
    [
      ...[sincronizar(0), usar(0, 'novoProjeto', 0, 1), sincronizar(0), sincronizar(1)],
      ...[usar(0, 'preencherFicha', 1, 1), usar(0, 'preencherFicha', 0, 1), com(0, { faz: 'push' })],
      ...[aberta(1, 'preencherFicha', 0, 1), usar(0, 'excluirProjeto'), usar(0, 'excluirProjeto')],
    ],
  ],
  [
    'a colleague deletes both project and client of the equipment that is recorded here',
    [sincronizar(0), usar(0, 'excluirProjeto'), usar(0, 'excluirCliente'), sincronizar(0), usar(1, 'preencherFicha')],
  ],
  [
    'they do so, and this phone has never heard of that client',
    [
      ...[usar(1, 'excluirCliente'), sincronizar(1), sincronizar(0)],
      ...[usar(0, 'preencherFicha'), usar(1, 'excluirProjeto'), sincronizar(1)],
    ],
  ],
  [
    'they do so after the answer to that record got lost',
    [
      ...[usar(1, 'preencherFicha'), sincronizar(1, ['resposta perdida'])],
      ...[sincronizar(0), usar(0, 'excluirProjeto'), usar(0, 'excluirCliente'), sincronizar(0)],
    ],
  ],
  [
    'the editor stays open on the copy of a quote while that becomes one with it',
    [
      ...[usar(1, 'novoOrcamento'), usar(1, 'novoItemDoOrcamento'), sincronizar(1, ['sem sinal', 'resposta perdida'])],
      aberta(1, 'editarItemDoOrcamento', 2),
    ],
  ],
  [
    'a pull brings the new default account before the answer to its creation is stored',
    [com(0, { enviando: 50, noMeio: { apos: 17, acontece: gesto('novaConta') } })],
  ],
  [
    'the accounts are looked at after the answer to the creation of the default one got lost',
    [{ ...usar(0, 'novaConta'), sorte: 'resposta perdida' } as Passo, receber(0), comSinal(0, 'verContas')],
  ],
  [
    'a colleague edits the account that is no longer the default here',
    [
      ...[usar(0, 'novaConta'), sincronizar(0), usar(0, 'novaConta', 1), sincronizar(0), sincronizar(1)],
      ...[usar(1, 'editarConta'), sincronizar(1), usar(0, 'escolherContaPadrao', 1), sincronizar(0, ['sem sinal'])],
    ],
  ],
  [
    "a colleague corrects the client's equipment whose record in a project waits here",
    [receber(0), usar(0, 'preencherFicha'), comSinal(1, 'corrigirEquipamento', 0, 1)],
  ],
  [
    'such a correction comes while the record is open in the project',
    [receber(0), comSinal(0, 'corrigirEquipamento', 0, 1), aberta(1, 'preencherFicha')],
  ],
  [
    'the equipment is corrected here and then by a colleague, while its record in a project waits',
    [usar(1, 'preencherFicha'), comSinal(1, 'corrigirEquipamento'), receber(0), comSinal(0, 'corrigirEquipamento')],
  ],
  [
    'two people correct one equipment, and the second cannot learn at first what the service has',
    [receber(0), comSinal(0, 'corrigirEquipamento'), usar(1, 'corrigirEquipamento', 0, 1)],
  ],
  [
    'a device chosen here for one project is recorded in another by a colleague, at a place that has a record here, too',
    [
      ...[usar(1, 'novoProjeto', 0, 1), rever(1, 0), usar(1, 'preencherFicha')],
      ...[receber(0), usar(0, 'preencherFicha'), sincronizar(0), usar(1, 'preencherFicha', 1)],
    ],
  ],
  [
    'a device that was chosen here while the service was down is recorded by a colleague at another place of the same project',
    [
      ...[usar(1, 'preencherFicha', 0, 1), com(1, { faz: 'push', sortes: ['bem', 'fora do ar'] })],
      ...[usar(1, 'preencherFicha'), receber(0), usar(0, 'preencherFicha')],
    ],
  ],
  [
    'a colleague puts another device in the place of a new one whose answer got lost',
    [
      ...[receber(0), usar(1, 'preencherFicha', 0, 1), usar(1, 'preencherFicha')],
      ...[com(1, { faz: 'push', sortes: ['bem', 'bem', 'resposta perdida'] }), usar(0, 'preencherFicha')],
    ],
  ],
  [
    'a colleague chooses another default account while an edit of the former one waits here',
    [
      ...[comSinal(0, 'novaConta'), comSinal(0, 'novaConta'), receber(1), usar(0, 'editarConta')],
      ...[comSinal(1, 'escolherContaPadrao', 1), receber(0), comSinal(0, 'verContas')],
    ],
  ],
  [
    'the former default account is edited before this phone hears that a colleague has made another',
    [
      ...[{ ...usar(0, 'novaConta'), sorte: 'resposta perdida' } as Passo, usar(1, 'novaConta'), sincronizar(1)],
      {
        ...usar(0, 'editarConta'),
        aberta: { faz: 'fullSync', sortes: ['fora do ar', 'bem', 'sem sinal'] },
      } as Passo,
    ],
  ],
  ['an account that was given up is edited', [usar(1, 'novaConta'), ...descartar(1, 0), usar(1, 'editarConta')]],
  [
    'a session ends in the last statements of a first pull',
    [
      ...[usar(1, 'agendarOs', 10, 5), sincronizar(1)],
      com(0, { faz: 'pull', enviando: 13, noMeio: { apos: 161, acontece: 'saída' } }),
    ],
  ],
  [
    "a total that is corrected here crosses a colleague's line, which goes again after a refusal",
    [
      ...[usar(1, 'removerItemDoOrcamento'), com(1, { recusa: recusa(1) }), receber(0)],
      ...[usar(0, 'novoItemDoOrcamento'), com(0, { faz: 'push', sortes: ['bem', 'sem sinal'] })],
      ...[sincronizar(1), com(1, { faz: 'push' }), sincronizar(0), reenviar(1, 0), sincronizar(1)],
    ],
  ],
  [
    'the only line is replaced, and its successor held back, as are older sums that left without an answer',
    [
      ...[receber(0), usar(1, 'moverLinha'), com(1, { faz: 'push', sortes: ['resposta perdida', 'sem sinal'] })],
      ...[rever(1, 1), sincronizar(1), usar(1, 'removerItemDoOrcamento'), rever(1, 2)],
      ...[comSinal(0, 'moverLinha'), sincronizar(1), sincronizar(0), reenviar(1, 1)],
    ],
  ],
  [
    "a colleague's line comes to a quote that is signed here, and the approval is taken back",
    [
      ...[receber(0), usar(0, 'novoItemDoOrcamento'), sincronizar(0), usar(1, 'novoItemDoOrcamento')],
      ...[usar(1, 'assinarOrcamento'), sincronizar(1), comSinal(1, 'desfazerAprovacao')],
    ],
  ],
  [
    'a colleague changes the price while a refused line waits, which goes again',
    [
      ...[usar(1, 'novoItemDoOrcamento'), com(1, { recusa: recusa(0) }), sincronizar(0), usar(0, 'moverLinha')],
      ...[sincronizar(0), reenviar(1, 0)],
    ],
  ],
  [
    'a colleague counts a line whose refused removal goes again, and which stays hidden here behind a held note',
    [
      ...[receber(0), usar(0, 'moverLinha'), usar(1, 'editarOrcamento'), rever(1, 0)],
      ...[usar(1, 'removerItemDoOrcamento'), com(1, { recusa: recusa(1) }), sincronizar(0), sincronizar(0)],
      ...[reenviar(1, 0), reenviar(1, 1)],
    ],
  ],
  [
    'a copied quote is given up, of which the service has all but a refused line, and whose answer got lost',
    [
      ...[
        usar(1, 'duplicarOrcamento'),
        com(1, { faz: 'push', sortes: ['resposta perdida', 'sem sinal'], recusa: recusa(1) }),
      ],
      ...descartar(1, 0),
    ],
  ],
  [
    'the phone goes off while it sends a changed layout',
    [{ fone: 1, faz: 'usar', gesto: gesto('mudarLayout', 1), queda: 4 }],
  ],
  [
    'the answer to a new line got lost, its creation is held back, and with it its removal',
    [
      ...[usar(1, 'removerItemDoOrcamento'), sincronizar(1, ['resposta perdida', 'sem sinal'])],
      ...[usar(1, 'removerItemDoOrcamento'), rever(1, 1), sincronizar(1)],
    ],
  ],
  [
    'the phone goes off right after a favourite was removed that had never left it',
    [
      ...[usar(0, 'novoOrcamento'), usar(0, 'mudarFavoritas')],
      com(0, { faz: 'pull', durante: gesto('mudarFavoritas', 0, 1), noMeio: { apos: 33, acontece: 'queda' } }),
    ],
  ],
  [
    "a quote's photo is removed here while a colleague writes its first caption",
    [
      ...[usar(1, 'novaFotoDoOrcamento'), sincronizar(1), receber(0)],
      ...[usar(1, 'mudarFotoDoOrcamento'), usar(0, 'mudarFotoDoOrcamento', 0, 1)],
    ],
  ],
  [
    'the photo is removed during its upload, and a colleague writes the caption before the service hears of that',
    [
      ...[
        usar(1, 'novaFotoDoOrcamento'),
        com(1, { faz: 'push', sortes: ['bem', 'sem sinal', 'sem sinal'], durante: gesto('mudarFotoDoOrcamento') }),
      ],
      ...[receber(0), usar(0, 'mudarFotoDoOrcamento', 0, 1)],
    ],
  ],
  [
    "the same happens to an order's photo, as the phone went off before its own caption was stored",
    [
      ...[{ fone: 1, faz: 'usar', gesto: gesto('fotografarOs'), queda: 8 } as Passo, sincronizar(1), sincronizar(0)],
      ...[usar(1, 'mudarFotoDaOs'), usar(0, 'mudarFotoDaOs', 0, 1)],
    ],
  ],
  [
    'a colleague edits a new account whose creation got no answer, and a pull brings it before that goes again',
    [
      ...[{ ...usar(1, 'novaConta', 1), sorte: 'resposta perdida' } as Passo, receber(0), comSinal(0, 'editarConta')],
      receber(1),
    ],
  ],
  [
    'a project is drawn on that was made anew after its deletion, while a lost answer’s copy of it stands beside it',
    [
      ...[usar(0, 'novoProjeto'), sincronizar(0), sincronizar(1), usar(0, 'excluirProjeto'), sincronizar(0)],
      ...[usar(1, 'desenhar'), com(1, { faz: 'push' }), com(1, { faz: 'push', sortes: ['resposta perdida'] })],
      ...[receber(1), usar(1, 'desenhar')],
    ],
  ],
  [
    'a quote is duplicated whose photo got a caption from a colleague meanwhile',
    [
      ...[usar(1, 'novaFotoDoOrcamento'), sincronizar(1), receber(0), usar(0, 'mudarFotoDoOrcamento', 0, 1)],
      ...[sincronizar(0), usar(1, 'duplicarOrcamento')],
    ],
  ],
  [
    "a colleague's new text for clients comes while the agenda's other settings wait, and another is changed then",
    [
      ...[usar(0, 'configurarAgenda', 0, 1), sincronizar(0), usar(1, 'configurarAgenda')],
      ...[receber(1), usar(1, 'configurarAgenda', 1, 1)],
    ],
  ],
  [
    'a text for clients changes here after the answer to another got lost, over which a colleague has written since',
    [
      ...[usar(1, 'configurarAgenda', 0, 1), usar(0, 'configurarAgenda', 0, 1)],
      ...[com(0, { faz: 'push', sortes: ['bem', 'resposta perdida', 'sem sinal'] }), sincronizar(1)],
      usar(0, 'configurarAgenda', 1, 1),
    ],
  ],
  [
    'an absence is taken back here that a colleague has entered for the same day, too',
    [
      ...[receber(0), usar(0, 'marcarFalta'), usar(1, 'marcarFalta', 0, 4), sincronizar(0), receber(1)],
      usar(1, 'removerFalta'),
    ],
  ],
  [
    'such an absence was held back until then',
    [
      ...[receber(0), usar(0, 'marcarFalta'), usar(1, 'marcarFalta', 0, 4), rever(1, 0), sincronizar(0), receber(1)],
      usar(1, 'removerFalta'),
    ],
  ],
  [
    'a quote is deleted whose photo from the bank was linked without an answer that names it, and gets a caption here',
    [
      ...[usar(1, 'fotografarParaOBanco'), sincronizar(1), receber(0), usar(1, 'novaFotoDoOrcamento', 0, 1)],
      ...[com(1, { faz: 'push', sortes: ['bem', 'sem sinal'] }), usar(0, 'excluirOrcamento'), sincronizar(0)],
      usar(1, 'mudarFotoDoOrcamento', 0, 1),
    ],
  ],
  [
    'equipment is corrected once more while its record in a project is being sent',
    [
      ...[sincronizar(0), usar(0, 'preencherFicha', 39, 8), comSinal(0, 'corrigirEquipamento', 2)],
      com(0, { faz: 'push', durante: gesto('corrigirEquipamento', 1), enviando: 38 }),
    ],
  ],
  [
    'the session ends while equipment is corrected that a colleague has corrected, too',
    [
      ...[receber(0), comSinal(0, 'corrigirEquipamento', 0, 1)],
      {
        ...{ fone: 1, faz: 'pull', sortes: [], durante: gesto('corrigirEquipamento'), enviando: 51 },
        noMeio: { apos: 7, acontece: 'saída' },
      } as Passo,
    ],
  ],
  [
    'two texts for clients have left here without an answer',
    [
      usar(1, 'configurarAgenda', 1, 1),
      usar(1, 'configurarAgenda', 1, 1),
      com(1, { sortes: ['bem', 'recusada', 'sem sinal'] }),
    ],
  ],
  [
    'of two texts for clients the first is refused for a moment, and a colleague writes over it before it goes again',
    [
      ...[usar(1, 'configurarAgenda', 0, 1), usar(1, 'configurarAgenda', 1, 1), com(1, { recusa: passageira(0) })],
      usar(0, 'configurarAgenda', 0, 1),
    ],
  ],
  [
    'a text for clients is refused for a moment that was typed over here',
    [usar(1, 'configurarAgenda', 0, 1), usar(1, 'configurarAgenda', 0, 1), com(1, { recusa: passageira(0) })],
  ],
  [
    'a held text for clients goes after another whose answer got lost, and over which a colleague has written',
    [
      ...[usar(1, 'configurarAgenda', 0, 1), usar(1, 'configurarAgenda', 1, 1), rever(1, 0)],
      com(1, { sortes: ['bem', 'resposta perdida', 'sem sinal', 'sem sinal', 'sem sinal'] }),
      ...[usar(0, 'configurarAgenda', 1, 1), sincronizar(0), reenviar(1, 0)],
    ],
  ],
  [
    'two people each add a clause to a quote that has some',
    [
      ...[usar(1, 'escreverClausulas', 0, 2), sincronizar(1), receber(0)],
      ...[usar(0, 'escreverClausulas', 0, 7), usar(1, 'escreverClausulas', 0, 7)],
    ],
  ],
  [
    'the deletion of a draft with a booking is given up',
    [
      usar(0, 'novoOrcamento'),
      usar(0, 'reservar', 0, 1),
      sincronizar(0),
      usar(0, 'excluirRascunho'),
      ...descartar(0, 0),
    ],
  ],
  [
    "a client's first mobile number is corrected and then given up, while a colleague writes a note about him",
    [
      ...[usar(1, 'editarCliente', 0, 1), usar(1, 'editarCliente', 0, 1), ...descartar(1, 0)],
      ...[receber(0), usar(0, 'editarCliente', 0, 3)],
    ],
  ],
])('phones and service agree when %s', (_, passos) => viver(passos));

// Phones and the service live through random days. CONVERGENCIA=500 makes it 500 days instead of a few, and
// SEMENTE chooses others than the usual ones, as the soak does. ASSUNTOS=ordens,visitas keeps them to these features.

const { CONVERGENCIA: vezes = 10, SEMENTE, ASSUNTOS } = process.env;
/** So long a failing day is made shorter; then the shortest one found so far is told. */
const PROCURA_MS = 90_000;

async function viverDiasAoAcaso(seed: number) {
  const assuntos = ASSUNTOS?.split(',') as Assunto[] | undefined;
  const dias = fc.asyncProperty(dia(assuntos), fones, viver);
  const { counterexample, errorInstance } = await fc.check(dias, { numRuns: Number(vezes), seed, endOnFailure: true });
  if (!counterexample) return;
  const [passos, quantos] = counterexample;
  const menor = await reduzir({ passos, erro: errorInstance }, (outros) => viver(outros, quantos), PROCURA_MS);
  const linhas = menor.passos.map((passo) => JSON.stringify(passo)).join('\n');
  throw new Error(`${quantos} phones disagree or fail after these steps:\n${linhas}`, { cause: menor.erro });
}

// A day that hangs ends by itself, and a busy machine only takes longer.
test.each(SEMENTE ? [Number(SEMENTE)] : [1, 2])(
  'whatever people do and whatever fails, all end up with the same records and nothing is lost (seed %i)',
  { timeout: 0 },
  viverDiasAoAcaso,
);

// Whoever changes something else must not be stopped by a fault that was there before: new days only tell what they
// find. Who names a seed wants just that one.
if (!SEMENTE)
  test('new random days', { timeout: 0 }, async () => {
    const seed = randomInt(2, 2 ** 31);
    await viverDiasAoAcaso(seed).catch(({ message, cause }) =>
      console.error(
        `A new counterexample: CONVERGENCIA=${vezes} SEMENTE=${seed} npx vitest run convergencia\n${message}\n${cause}`,
      ),
    );
  });
