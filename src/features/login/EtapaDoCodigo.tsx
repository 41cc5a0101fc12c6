/*
 * Confirms a new account's e-mail with the mailed code and then hands control back through
 * aoConfirmar. One string, `mensagem`, carries the opening notice, the complaints and the answers
 * to a resend, so each new text replaces the one before it. The same code field and requests serve
 * the confirmation box of the login.
 */
import { useState } from 'react';
import { lerRecusa } from '@/core/session/recusa';
import { useAcao } from '@/ui/tela/useAcao';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { CampoCodigo } from './campos';
import { Atalho, Cartao, Paragrafo, Titulo } from './moldura';
import { confirmarEmail, pedirNovoCodigo } from './pedidos';

type Props = { email: string; aviso: string; aoConfirmar: () => void };

/** The second step of a sign-up whose e-mail the service wants confirmed first. */
export function EtapaDoCodigo({ email, aviso, aoConfirmar }: Props) {
  const [codigo, setCodigo] = useState('');
  // `aviso` is read on the first render only, so a later change of the prop does not show. If it
  // is empty, the render falls back to the standard sentence about the code.
  const [mensagem, setMensagem] = useState(aviso);

  const { executar: confirmarCodigo, ocupada: ocupado } = useAcao(
    async () => {
      // An incomplete code such as 123 ends here, before any request; the field lets through no
      // more than six digits.
      if (codigo.length < 6) return setMensagem('Digite os 6 números do código.');
      await confirmarEmail(email, codigo);
      // Comes after the await, so the parent goes on only when the service has accepted the code.
      aoConfirmar();
    },
    {
      aoFalhar(falha) {
        setMensagem(lerRecusa(falha).corpo?.message || 'Código incorreto ou expirado.');
      },
    },
  );

  const reenviarCodigo = async () => {
    try {
      const data = await pedirNovoCodigo(email);
      // The service's own wording comes first, and the fixed sentence covers a missing or empty
      // one.
      setMensagem(data.message || 'Enviamos um código novo.');
    } catch {
      setMensagem('Não foi possível reenviar agora. Tente de novo em instantes.');
    }
  };

  return (
    <Cartao>
      <Titulo texto="Confirme seu e-mail" />
      <Texto cor="branco" role="status">
        {mensagem || 'Enviamos um código de 6 números para o seu e-mail.'}
      </Texto>
      <CampoCodigo
        escuro
        autoFocus
        aria-label="Código de 6 números"
        value={codigo}
        onChangeText={setCodigo}
        onSubmitEditing={confirmarCodigo}
      />
      <Button title="Confirmar e entrar" size="lg" fullWidth onPress={confirmarCodigo} loading={ocupado} />
      <Atalho titulo="Não chegou? Reenviar código" onPress={reenviarCodigo} />
      <Paragrafo texto="Olhe também a pasta Spam ou Promoções." />
    </Cartao>
  );
}
