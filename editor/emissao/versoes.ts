/** Technical versions: the service freezes the drawing, its revision and its memorials. */
import { fmt, juntar } from '@/ui/textos/formatos';
import { desenho } from '../nucleo/estado';
import { atender, novoPedido, postar } from '../nucleo/ponte';
import { salvar } from '../nucleo/salvar';
import { avisar } from '../ui/avisos';
import { botao, campoTexto, dica, secao } from '../ui/campos';
import { h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { mostrarProntidao, prontidao } from './memoriais';
import { imagemColorida } from './pedido';

interface Versao {
  numero: number;
  descricao?: string;
  autor?: string;
  criado_em?: string;
  comprovante?: unknown;
}
type Resposta = { ok?: boolean; erro?: string; mensagem?: string; versoes?: Versao[] };
type Pedido = { metodo: 'GET' | 'POST'; rota?: string; corpo?: Record<string, unknown>; sincronizar?: boolean };

/**
 * Holds the resolver of each request that still waits for its answer, keyed by the number that
 * goes out with the message and comes back in `tecnicoResposta`.
 */
const esperas = new Map<number, (resposta: Resposta) => void>();

/**
 * Makes a promise out of two one-way messages. It settles when an answer with the same number
 * arrives, and a refusal by the service comes as an ordinary answer, so callers must look at its
 * content.
 */
const pedir = (pedido: Pedido) =>
  new Promise<Resposta>((responder) => {
    const req = novoPedido();
    // The resolver is stored before the message leaves, so that even an immediate answer finds it.
    esperas.set(req, responder);
    postar({ tipo: 'tecnico', req, ...pedido });
  });

atender({
  tecnicoResposta(req, resposta) {
    // A missing answer becomes an empty object, which `listar` and `emitir` both treat as a
    // failure. An unknown number is ignored.
    esperas.get(req)?.(resposta ?? {});
    esperas.delete(req);
  },
});

/**
 * `versoes` is null until a list has arrived, while an empty array means that there are no
 * versions; the sheet shows a different hint for each.
 */
const estado = { versoes: null as Versao[] | null, erro: '', descricao: '', emitindo: false };

function mudar(mudanca: Partial<typeof estado>) {
  Object.assign(estado, mudanca);
  folha.atualizar();
}

const motivo = ({ erro, mensagem }: Resposta) => String(erro || mensagem || 'O servidor não respondeu como esperado.');

async function listar() {
  const resposta = await pedir({ metodo: 'GET' });
  // A failed fetch sets just the error, so a list loaded earlier stays on screen.
  mudar(Array.isArray(resposta.versoes) ? { versoes: resposta.versoes } : { erro: motivo(resposta) });
}

async function emitir() {
  mudar({ emitindo: true, erro: '' });
  // Nothing is posted after a failed save, and the typed description is kept for another attempt.
  if (!(await salvar())) return mudar({ emitindo: false, erro: 'Não foi possível salvar o desenho antes de emitir.' });
  const plantas = desenho().andares.map((andar) => ({ nome: andar.nome, img: imagemColorida(andar) }));
  const corpo = { descricao: estado.descricao, plantas };
  const resposta = await pedir({ metodo: 'POST', rota: 'versoes', sincronizar: true, corpo });
  if (!resposta.ok) return mudar({ emitindo: false, erro: motivo(resposta) });
  // The description is cleared after success only.
  mudar({ emitindo: false, descricao: '' });
  avisar('Versão emitida.');
  await listar();
}

function daVersao({ numero, descricao, autor, criado_em, comprovante }: Versao) {
  const resumo = juntar([descricao, autor, criado_em && fmt.date(criado_em)]);
  return h(
    'div.sb',
    null,
    h('b', null, `Versão ${numero}`, h('small', null, resumo)),
    Boolean(comprovante) && h('button', { onclick: () => postar({ tipo: 'tecnicoAnexo' }) }, 'Comprovante'),
    h(
      'button',
      { 'aria-label': `PDF da versão ${numero}`, onclick: () => postar({ tipo: 'tecnicoPacote', numero }) },
      'PDF',
    ),
  );
}

const folha = criarFolha({
  id: 'sh-versoes',
  titulo: 'Versões técnicas',
  cabecalho: () => estado.erro && h('div.alerta.grave', { role: 'alert' }, estado.erro),
  corpo() {
    const { versoes, erro, descricao, emitindo } = estado;
    const nenhuma = dica('Nenhuma versão emitida. Uma versão congela o desenho e os memoriais como estão.');
    return [
      h(
        'div',
        null,
        versoes ? (versoes.length > 0 ? versoes.map(daVersao) : nenhuma) : !erro && dica('Buscando as versões…'),
      ),
      secao('Nova versão'),
      campoTexto('O que mudou', descricao, (texto) => (estado.descricao = texto), {
        livre: true,
        exemplo: 'Emissão inicial',
      }),
      botao(emitindo ? 'Emitindo…' : 'Emitir versão', emitir, {
        edita: true,
        desligado: emitindo || !prontidao().pronto,
      }),
      mostrarProntidao(),
    ];
  },
});

export function abrirVersoes() {
  // The old error goes first, because the body hides its loading hint while there is one.
  mudar({ erro: '' });
  folha.abrir();
  void listar();
}
