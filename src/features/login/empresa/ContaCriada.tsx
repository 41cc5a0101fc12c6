/*
 * Tells the owner that the account was created and sends the confirmation e-mail again on request.
 * `falhou` chooses between a warning that the e-mail did not go out and the instructions for
 * opening its link. `mensagem` holds the outcome of the latest resend and appears below either of
 * them.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Atalho, Cartao, IconeRedondo, noite, Titulo } from '../moldura';
import { reenviarConfirmacao } from '../pedidos';

/**
 * `aviso` is shown only in the warning, where a standard sentence stands in for an empty one.
 */
type Props = { email: string; naoEnviado: boolean; aviso: string; irAoLogin: () => void };

/** The account exists; its owner still has to open the link in the confirmation e-mail. */
export function ContaCriada({ email, naoEnviado, aviso, irAoLogin }: Props) {
  // The prop gives only the starting value. Afterwards the state changes in one direction, from
  // true to false, when a resend succeeds.
  const [falhou, setFalhou] = useState(naoEnviado);
  const [mensagem, setMensagem] = useState('');

  const { executar: handleResendEmail, ocupada: reenviando } = useAcao(
    async () => {
      // Removes the previous outcome, so that it is not read as the answer to the request now
      // starting.
      setMensagem('');
      const data = await reenviarConfirmacao(email);
      setMensagem(data.message || 'E-mail reenviado! Verifique sua caixa de entrada.');
      // Replaces the warning with the instructions. It comes after the await, so a failed resend
      // leaves the warning where it was.
      setFalhou(false);
    },
    {
      aoFalhar(falha) {
        // The service's explanation comes first; the fixed text covers a failure without a body
        // and one with an empty message.
        setMensagem(lerRecusa(falha).corpo?.message || 'Não foi possível reenviar. Tente novamente.');
      },
    },
  );

  // While a resend runs the button is disabled as well as retitled, so another tap sends no second
  // e-mail. The shortcut to the login stays usable all along.
  return (
    <Cartao>
      <View style={estilos.centro}>
        <IconeRedondo name="email-outline" />
        <Titulo texto="Conta criada!" />
        {falhou ? (
          <Texto cor="branco" centro role="alert" style={[estilos.caixa, estilos.laranja]}>
            {aviso || 'O e-mail de confirmação ainda não foi enviado. Toque no botão abaixo para enviar de novo.'}
          </Texto>
        ) : (
          <>
            <Texto cor={noite.segundo} exata centro>
              Enviamos um e-mail de confirmação para{'\n'}
              <Trecho peso="bold" cor={noite.realce} exata>
                {email}
              </Trecho>
              {'\n\n'}Clique no link recebido para ativar sua conta.
            </Texto>
            <Texto cor="branco" centro style={[estilos.caixa, estilos.cinza]}>
              <Trecho peso="bold" cor={noite.realce} exata>
                Não recebeu?
              </Trecho>{' '}
              Verifique a pasta Spam ou Promoções.
            </Texto>
          </>
        )}
        {mensagem ? (
          <Texto
            cor="branco"
            centro
            role="status"
            style={[estilos.caixa, mensagem.startsWith('⚠') ? estilos.laranja : estilos.verde]}
          >
            {mensagem}
          </Texto>
        ) : null}
      </View>
      <Button
        title={reenviando ? 'Enviando…' : 'Reenviar e-mail de confirmação'}
        variant="outline"
        fullWidth
        disabled={reenviando}
        onPress={handleResendEmail}
      />
      <Atalho titulo="Ir para o login →" onPress={irAoLogin} />
    </Cartao>
  );
}

/**
 * `caixa` is the base shape, and one of the three colours is laid over it. Its `alignSelf`
 * overrides the centring of `centro`, so the boxes take the full width instead of shrinking to
 * their text.
 */
const estilos = StyleSheet.create({
  centro: { alignItems: 'center', gap: spacing.md },
  caixa: { alignSelf: 'stretch', padding: spacing.md, borderRadius: radius.md, overflow: 'hidden' },
  laranja: { backgroundColor: 'rgba(249,115,22,.22)' },
  verde: { backgroundColor: 'rgba(34,197,94,.18)' },
  cinza: { backgroundColor: noite.vidro },
});
