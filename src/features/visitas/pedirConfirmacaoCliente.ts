import { getDb } from '@/core/db/conexao';
import { fraseDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { type ConfirmacaoCliente, confirmarClienteLocal } from './registros';

/** Asks how the client confirmed the visit, and records it. */
export function pedirConfirmacaoCliente(visita: { id: number }, aoConfirmar: () => unknown) {
  const pelo = (texto: string, canal: ConfirmacaoCliente['canal']) => ({
    texto,
    async aoPressionar() {
      try {
        await confirmarClienteLocal(await getDb(), visita, canal);
      } catch (erro) {
        return alertar('Confirmação não registrada', fraseDaFalha(erro));
      }
      await aoConfirmar();
    },
  });
  const outrosCanais = [pelo('Telefone', 'telefone'), pelo('Presencialmente', 'presencial'), pelo('Outro', 'outro')];
  alertar(
    'O cliente confirmou?',
    'Registre somente depois de receber uma resposta positiva. Enviar mensagem não confirma a visita.',
    [
      { texto: 'Cancelar', estilo: 'cancelar' },
      pelo('WhatsApp', 'whatsapp'),
      { texto: 'Outro canal', aoPressionar: () => alertar('Como confirmou?', '', outrosCanais, () => undefined) },
    ],
  );
}
