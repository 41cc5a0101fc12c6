/*
 * Holds the two forms of the message board: one to send an idea or a problem, one for operators to
 * answer it. NovaMensagem keeps its text in its own state, while Resposta is controlled by its
 * parent, which lets an unfinished answer outlive the form on screen. Both lock their fields while
 * the request runs and tell the parent after it has succeeded.
 */
import { useState } from 'react';
import { getErrorMessage } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { useAcao } from '@/ui/tela/useAcao';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { enviarIdeia, type Item, responderIdeia, SITUACOES, TIPOS } from './quadro';

const SE_FALHAR = { titulo: 'Não foi possível enviar', mensagem: getErrorMessage };

export function NovaMensagem({ aoEnviar }: { aoEnviar: () => unknown }) {
  const [tipo, setTipo] = useState('ideia');
  const [titulo, setTitulo] = useState('');
  const [descricao, setDescricao] = useState('');
  const { executar, ocupada } = useAcao(async () => {
    // Trimmed before the check, so spaces don't count towards the minimum: ' Erro ' has four
    // characters left and is turned down.
    const ideia = { tipo, titulo: titulo.trim(), descricao: descricao.trim() };
    // Leaves before anything is sent, and the typed text stays for correction.
    if (ideia.titulo.length < 5 || ideia.descricao.length < 10)
      return alertar('Revise sua mensagem', 'Use pelo menos 5 caracteres no título e 10 na descrição.');
    const protocolo = await enviarIdeia(ideia);
    // Cleared only after the service has answered with a protocol number; if sending throws, the
    // user keeps the text and can try again. The chosen tipo stays as it was.
    setTitulo('');
    setDescricao('');
    alertar('Mensagem recebida', `Protocolo #${protocolo}. Acompanhe o status e a resposta nesta tela.`);
    await aoEnviar();
  }, SE_FALHAR);
  return (
    <Cartao titulo="Enviar mensagem" icone="message-text-outline">
      <Texto tipo="legenda">Não inclua senhas, documentos ou dados de clientes.</Texto>
      <Opcoes opcoes={TIPOS} valor={tipo} aoMudar={setTipo} disabled={ocupada} />
      <Input label="Título" maxLength={160} value={titulo} onChangeText={setTitulo} editable={!ocupada} />
      <Input
        label="Conte os detalhes"
        helper="Se for um problema, informe a tela, o que fez e o que aconteceu."
        multiline
        maxLength={5000}
        value={descricao}
        onChangeText={setDescricao}
        editable={!ocupada}
      />
      <Button title={ocupada ? 'Enviando…' : 'Enviar mensagem'} disabled={ocupada} onPress={executar} />
    </Cartao>
  );
}

export type RespostaDigitada = { status: string; resposta: string };

/**
 * The starting point of an answer: an item without a status opens as 'recebida', and one without
 * an answer opens with an empty field.
 */
export const abrirResposta = ({ status, resposta }: Item): RespostaDigitada => ({
  status: status || 'recebida',
  resposta: resposta ?? '',
});

type PropsDaResposta = {
  id: number;
  digitada: RespostaDigitada;
  /**
   * Receives the complete draft, status and text together, whichever of the two was changed.
   */
  aoMudar: (digitada: RespostaDigitada) => void;
  aoSalvar: () => unknown;
  aoCancelar: () => void;
};

export function Resposta({ id, digitada, aoMudar, aoSalvar, aoCancelar }: PropsDaResposta) {
  // aoSalvar is reached only when the answer was accepted. After a failure the parent still holds
  // the draft and the form stays open.
  const { executar, ocupada } = useAcao(async () => {
    await responderIdeia(id, digitada);
    await aoSalvar();
  }, SE_FALHAR);
  return (
    <>
      <Opcoes
        rotulo="Status"
        opcoes={SITUACOES}
        valor={digitada.status}
        aoMudar={(status) => aoMudar({ ...digitada, status })}
        disabled={ocupada}
      />
      <Input
        label="Resposta para o usuário"
        multiline
        maxLength={5000}
        value={digitada.resposta}
        onChangeText={(resposta) => aoMudar({ ...digitada, resposta })}
        editable={!ocupada}
      />
      <Linha quebra>
        <Button title={ocupada ? 'Salvando…' : 'Salvar resposta'} disabled={ocupada} onPress={executar} />
        <Button title="Cancelar" variant="secondary" disabled={ocupada} onPress={aoCancelar} />
      </Linha>
    </>
  );
}
