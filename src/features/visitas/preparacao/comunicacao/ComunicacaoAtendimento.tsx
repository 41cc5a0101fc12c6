/*
 * Lets the user look up who would receive an e-mail about the order, send that message and publish
 * a closing summary. Both texts run through the same hook, which stores an attempt on the device
 * before posting it and locks the field while one is stored. Each action first passes comSessao,
 * which refuses simulation, an order without a server id or a session that changed, and then hands
 * the work an authenticated client. After a confirmed send the history is read again through
 * reler, and a failure of that reading alters only the closing sentence.
 */
import { useCallback, useEffect, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerRegistro } from '@/core/json';
import { clienteComToken } from '@/core/session/conta';
import { getToken } from '@/core/session/login';
import { type Rascunho, useRascunho } from '@/negocio/ordens/rascunho';
import { novaChave } from '@/platform/chave';
import { fechaAtendimento } from '@/registros/status/ordens';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Botao, Campo, Entrada, Frase, Ocupado, Recado } from '../pecas';
import type { Destinatario, InteracaoAtendimento, RespostaDaPreparacao } from '../tipos';
import { recusarSimulacao, useExecutor } from '../useExecutor';
import { exigir } from '../validacao';
import {
  enviarPedido,
  guardarPedidoComunicacao,
  lerPedidoComunicacao,
  type PedidoComunicacao,
  type TextoAoCliente,
  type TipoDePedido,
} from './tentativas';

/**
 * osId names the stored attempts on the device, while osServidor goes into the request path and is
 * null for an order the server does not know yet. The drafts belong to the caller.
 */
type Props = {
  osId: number;
  osServidor: number | null;
  estadoOs: string | null;
  interacoes: readonly InteracaoAtendimento[];
  rascunhos: Record<'mensagem' | 'resumo', Rascunho<TextoAoCliente>>;
  reler: () => Promise<RespostaDaPreparacao>;
};

/**
 * Only these three codes are translated. Any other goes to the screen as received:
 * 'aceita_transporte' reads "Aceito pelo serviço de envio", but an unlisted 'falhou' would stay
 * "falhou".
 */
const SITUACOES: Readonly<Record<string, string>> = {
  envio_iniciado: 'Envio iniciado; resultado pendente',
  aceita_transporte: 'Aceito pelo serviço de envio',
  resultado_incerto: 'Resultado do envio incerto',
};
const situacaoDe = (status: string) => SITUACOES[status] ?? status;

/**
 * Appended when the send succeeded but the history could not be read again, so the user is not
 * told that the send failed.
 */
const SEM_HISTORICO = 'O histórico será atualizado quando houver conexão.';

/**
 * tipo selects both the storage key and the endpoint, so an order can hold one attempt of each
 * kind at a time.
 */
type Onde = { osId: number; tipo: TipoDePedido; rascunho: Rascunho<TextoAoCliente> };

/** A text for the client, which outlives the screen, and its stored attempt while there is one. */
function useTentativa({ osId, tipo, rascunho }: Onde, queixar: (texto: string) => void) {
  // While this is set the field is locked and the next send repeats it; null means that the next
  // send creates a new attempt.
  const [salva, setSalva] = useState<PedidoComunicacao | null>(null);
  const { valor, mudar } = useRascunho<TextoAoCliente>(
    rascunho,
    () => ({ texto: '' }),
    ({ texto }) => texto.trim() !== '',
  );
  const { texto } = valor;
  // Must stay stable between renders because the effect below depends on it; a new function each
  // time would read the storage again after every render.
  const setTexto = useCallback((novo: string) => mudar({ texto: novo }), [mudar]);
  // A stored attempt replaces the draft in the field, since its message is what would be sent. A
  // stored record with a missing part also rejects, which leaves salva null and shows the
  // complaint.
  useEffect(() => {
    getDb()
      .then((bd) => lerPedidoComunicacao(bd, osId, tipo))
      .then(
        (pedido) => {
          // Set even when nothing was found, so that a change of order or kind does not keep the
          // former attempt.
          setSalva(pedido);
          if (pedido) setTexto(pedido.mensagem);
        },
        () => queixar('Não foi possível ler a tentativa salva.'),
      );
  }, [osId, tipo, queixar, setTexto]);

  /** Gives the status that the service tells; null where nothing left because the account changed. */
  async function enviar(destinatario_hash: string, { cliente, osServidor, vale }: Sessao) {
    const bd = await getDb();
    // A stored attempt is reused whole, with its key and recipient, so the hash passed in and the
    // text in the field then count for nothing.
    const novo = salva ?? { client_uuid: novaChave(), destinatario_hash, mensagem: texto.trim() };
    // Writing comes before any request: if it is refused, for an empty message or one above 2000
    // characters, nothing is posted.
    const pedido = await guardarPedidoComunicacao(bd, osId, novo, tipo);
    setSalva(pedido);
    setTexto(pedido.mensagem);
    // Checked after the writing, so the attempt remains stored and can be repeated later.
    if (!vale()) return null;
    // A failure throws past the clearing below, so the text stays in the field. If the attempt was
    // forgotten because nothing left, aoEsquecer makes that text editable again.
    const status = await enviarPedido(bd, pedido, {
      cliente,
      osId,
      osServidor,
      tipo,
      aoEsquecer: () => setSalva(null),
    });
    setTexto('');
    return status;
  }
  return { salva, texto, enviar, campo: { valor: texto, aoMudar: setTexto, editable: !salva, maxLength: 2000 } };
}

/**
 * osServidor is no longer nullable here, because comSessao has already required it.
 */
type Sessao = { cliente: ReturnType<typeof clienteComToken>; osServidor: number; vale: () => boolean };

export function ComunicacaoAtendimento({ osId, osServidor, estadoOs, interacoes, rascunhos, reler }: Props) {
  const { executar, ocupado, nota, queixar } = useExecutor('Não foi possível concluir.');
  // Lives only in this component, so the recipient has to be looked up again on each opening.
  const [para, setPara] = useState<Destinatario>();
  const mensagem = useTentativa({ osId, tipo: 'comunicacao', rascunho: rascunhos.mensagem }, queixar);
  const resumo = useTentativa({ osId, tipo: 'entrega', rascunho: rascunhos.resumo }, queixar);

  // Builds a press handler. Each refusal throws inside executar before trabalho starts.
  const comSessao = (trabalho: (sessao: Sessao) => Promise<unknown>) => () =>
    executar(async (vale) => {
      recusarSimulacao('Simulação: apenas consulta.');
      exigir(osServidor, 'Sincronize a OS antes de continuar.');
      const token = await getToken();
      // Reading the token takes time, so the session is checked once more before a client is built
      // with it.
      exigir(token && vale(), 'A sessão mudou. Abra o atendimento novamente.');
      return trabalho({ cliente: clienteComToken(token), osServidor, vale });
    });
  const releu = () =>
    reler().then(
      () => true,
      () => false,
    );

  const consultar = comSessao(async () => setPara((await reler()).comunicacao));
  const enviar = comSessao(async (sessao) => {
    // A stored attempt can be repeated without a new lookup, because it carries its own recipient.
    exigir(mensagem.salva || para?.disponivel, 'Confira o destinatário e a configuração de envio.');
    const status = await mensagem.enviar(para?.destinatario_hash ?? '', sessao);
    if (status === null) return undefined;
    return `${situacaoDe(status)}. ${(await releu()) ? 'Isso não confirma leitura.' : SEM_HISTORICO}`;
  });
  // 'entrega_publica' stands in the recipient's place only to satisfy the check made on storing;
  // for this kind the hash is not part of the posted body.
  const publicar = comSessao(async (sessao) => {
    exigir(resumo.texto.trim(), 'Escreva o resumo destinado ao cliente.');
    if ((await resumo.enviar('entrega_publica', sessao)) === null) return undefined;
    return (await releu()) ? 'Resumo publicado na Área do cliente.' : `Resumo publicado. ${SEM_HISTORICO}`;
  });

  // id and status come after the spread, so equal names inside the JSON cannot replace those of
  // the row.
  const historico = (qual: string) =>
    interacoes
      .filter(({ tipo }) => tipo === qual)
      .map(({ id, status, dados_json }) => ({
        ...lerRegistro<{ destinatario: string; mensagem: string; pedido: { mensagem?: string } }>(dados_json),
        id,
        status,
      }));
  // The messages are reversed on the new array that historico builds, so interacoes keeps its
  // order. The message field needs an available recipient or a stored attempt; the summary field
  // depends on the order's state alone.
  return (
    <Ocupado value={ocupado}>
      <Cartao titulo="Comunicação e entrega" icone="email-outline">
        <Texto tipo="legenda">
          Envio com conferência do destinatário e histórico. Não há reenvio automático nem confirmação de leitura.
        </Texto>
        <Recado nota={nota} />
        {historico('comunicacao')
          .reverse()
          .map(({ id, status, destinatario, pedido }) => (
            <Entrada key={id}>
              <Texto tipo="destaque">{situacaoDe(status)}</Texto>
              <Frase tipo="legenda" valor={destinatario} />
              <Frase valor={pedido?.mensagem} />
            </Entrada>
          ))}
        <Botao title="Consultar destinatário (requer conexão)" onPress={consultar} />
        <Frase antes="Destinatário: " valor={para && (para.destinatario || 'E-mail não cadastrado')} />
        <Frase antes="Assunto: " valor={para?.assunto} />
        {para && !para.disponivel && (
          <Texto cor="aviso">Configure o envio de e-mail e o endereço do cliente para habilitar o envio.</Texto>
        )}
        {para?.disponivel || mensagem.salva ? (
          <>
            <Campo rotulo="Mensagem ao cliente" {...mensagem.campo} />
            <Texto tipo="legenda">
              {mensagem.salva
                ? 'Tentativa preservada no aparelho. Consulte o resultado com o mesmo identificador; a mensagem permanece intacta.'
                : 'Se uma tentativa anterior estiver com resultado incerto, confira antes de iniciar outro envio.'}
            </Texto>
            <Botao
              title={
                mensagem.salva ? 'Consultar / repetir a mesma tentativa' : `Confirmar envio para ${para?.destinatario}`
              }
              variant="primary"
              onPress={enviar}
            />
          </>
        ) : null}
        {historico('entrega_publica').map((publicado) => (
          <Entrada key={publicado.id}>
            <Texto tipo="destaque">Resumo publicado na Área do cliente</Texto>
            <Frase valor={publicado.mensagem} />
          </Entrada>
        ))}
        {fechaAtendimento(estadoOs) && (
          <>
            <Campo rotulo="Resumo destinado ao cliente" {...resumo.campo} />
            <Texto tipo="legenda">
              Será visível aos portadores do convite válido deste cliente. Não inclua notas internas nem credenciais.
            </Texto>
            <Botao
              title={resumo.salva ? 'Consultar / repetir a mesma publicação' : 'Publicar resumo na Área do cliente'}
              variant="primary"
              onPress={publicar}
            />
          </>
        )}
      </Cartao>
    </Ocupado>
  );
}
