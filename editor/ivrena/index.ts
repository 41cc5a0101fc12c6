/** IVRENA in the editor: a plan from a photo, a drawing from a request, better places for the cameras. */
import type { Andar, Desenho } from '@/engenharia/desenho';
import type { ResumoDoAndar } from '@/engenharia/protocolo';
import { plural } from '@/ui/textos/formatos';
import { pontosCegosDoAndar } from '../modelo/cobertura';
import { comodosDoAndar } from '../modelo/paredes';
import { alterar, andarAtual, desenho, estaBloqueado, irParaAndar } from '../nucleo/estado';
import { atender, postar } from '../nucleo/ponte';
import { registrarAcao } from '../paineis/mais';
import { fitView } from '../planta/tela';
import { avisar, informar } from '../ui/avisos';
import { botao, dica } from '../ui/campos';
import { campoDe, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES } from '../ui/icones';
import { aplicarOperacoes, aplicarSugestao, trocarPlanta } from './operacoes';

/**
 * Both areas leave in m²: 400 × 300 cm is 120,000 cm², hence 12. The blind areas are matched to
 * the rooms by position alone, so porComodo and comodosDoAndar must list the rooms in the same
 * order; a room without an entry counts as 0.
 */
function resumoDe(andar: Andar): ResumoDoAndar {
  const { porComodo } = pontosCegosDoAndar(andar);
  const ambientes = comodosDoAndar(andar).map(({ nome, ambiente: { poly, area }, rotulo: { x, y } }, i) => ({
    nome,
    contorno: poly,
    centro: { x, y },
    area: area / 10_000,
    areaCega: (porComodo[i] ?? 0) / 10_000,
  }));
  return { unidade: 'cm', andar, ambientes };
}

/** An answer takes its time, and belongs to the floor that each kind of question was asked on. */
const andares = { planta: '', desenho: '', cameras: '' };

/**
 * Call this at the moment of asking: it notes the floor and returns its summary together, so that
 * both speak of the same floor. A second question of the same kind replaces the note of the first.
 */
function perguntar(assunto: keyof typeof andares) {
  andares[assunto] = andarAtual().uid;
  return resumoDe(andarAtual());
}

/** One step of the history; nothing when the project is read-only or the floor is gone. */
function responder<T>(assunto: keyof typeof andares, aplicar: (andar: Andar, ST: Desenho) => T): T | undefined {
  const uid = andares[assunto] || andarAtual().uid;
  if (estaBloqueado() || !desenho().andares.some((andar) => andar.uid === uid)) return undefined;
  // alterar is told no floor, so the floor of the question has to be the current one before the
  // change begins.
  if (uid !== andarAtual().uid) irParaAndar(uid);
  let resultado: T | undefined;
  // The result leaves through the outer variable; if alterar does not run the callback, the caller
  // gets undefined and treats it as nothing applied.
  alterar((andar, ST) => (resultado = aplicar(andar, ST)));
  return resultado;
}

const conversa = { pedido: '', erro: '', esperando: false };

/**
 * Every change of the conversation goes through here, because the sheet shows it only after
 * atualizar.
 */
function mudar(mudanca: Partial<typeof conversa>) {
  Object.assign(conversa, mudanca);
  folha.atualizar();
}

function enviar() {
  // Waiting begins before the message goes out, so that an answer can only end it, never be
  // overwritten by it. The request stays in the field until it succeeds, ready for another try.
  mudar({ esperando: true, erro: '' });
  postar({ tipo: 'ivrenaDesenho', pedido: conversa.pedido.trim(), resumo: perguntar('desenho') });
}

const folha = criarFolha({
  id: 'sh-ivrena',
  titulo: 'Desenhar com a IVRENA',
  // Each keystroke redraws the sheet, which is what enables the button once the text is more than
  // blanks.
  corpo() {
    const { pedido, erro, esperando } = conversa;
    const campo = {
      rows: 3,
      'aria-label': 'O que desenhar',
      placeholder: 'Ex.: sala 4x3 com porta e janela',
      disabled: esperando,
    };
    return [
      h('textarea', { ...campo, oninput: (e) => mudar({ pedido: campoDe(e).value }) }, pedido),
      botao(esperando ? 'A IVRENA está desenhando…' : 'Desenhar', enviar, {
        edita: true,
        desligado: esperando || !pedido.trim(),
      }),
      erro
        ? h('p.alerta.grave', { role: 'alert' }, erro)
        : dica('Precisa de internet. Se não gostar, um toque em desfazer volta tudo.'),
    ];
  },
});

function ivrenaErro(erro: string) {
  mudar({ esperando: false, erro });
  // With the sheet closed its error line would go unseen, so the message then comes by itself.
  if (!folha.aberta()) void informar('IVRENA', erro);
}

export function instalarIvrena() {
  atender({
    ivrenaErro,
    aplicarOpsIvrena(ops, resposta) {
      const todas = Array.isArray(ops) ? ops : [];
      const feitas = responder('desenho', (andar) => aplicarOperacoes(andar, todas)) ?? 0;
      // The reply's own text explains the failure only when it brought no operations; otherwise it
      // may announce changes that were not made.
      if (feitas === 0)
        return ivrenaErro((todas.length === 0 && resposta) || 'A resposta não pôde ser aplicada a este desenho.');
      mudar({ esperando: false, pedido: '' });
      folha.fechar();
      fitView();
      // With 5 operations received and 3 applied, 2 are reported as left out.
      const fora = todas.length - feitas;
      avisar(
        `${resposta || 'Pronto.'}${fora > 0 ? ` Ficou de fora: ${plural(fora, 'alteração', 'alterações')}.` : ''}`,
      );
    },
    applyPlantaIA(...listas) {
      // False and undefined end alike here: trocarPlanta refuses before it empties any list, and
      // responder gives undefined before any change.
      if (!responder('planta', (andar) => trocarPlanta(andar, listas)))
        return avisar('Nenhuma parede foi importada. O desenho ficou como estava.');
      fitView();
      avisar('Planta importada. Confira as medidas.');
    },
    aplicarSugestaoIA(sugestao) {
      if (!responder('cameras', (andar, ST) => aplicarSugestao(ST, andar, sugestao)))
        void informar('IVRENA', 'Uma sugestão não pôde ser aplicada a este desenho.');
    },
  });
  const comum = { secao: 'IVRENA', edita: true } as const;
  registrarAcao(
    {
      ...comum,
      texto: 'Desenhar por pedido',
      nota: 'Escreva o que quer na planta',
      icone: ICONES.lapis,
      fazer: folha.abrir,
    },
    {
      ...comum,
      texto: 'Importar planta por foto',
      icone: ICONES.foto,
      fazer() {
        // Called only to note the floor; the photo needs no summary.
        perguntar('planta');
        postar({ tipo: 'iaPlanta' });
      },
    },
    {
      ...comum,
      texto: 'Otimizar as câmeras',
      nota: 'Sugestões contra os pontos cegos',
      icone: ICONES.camera,
      fazer: () => postar({ tipo: 'otimizar', resumo: perguntar('cameras') }),
    },
  );
}
