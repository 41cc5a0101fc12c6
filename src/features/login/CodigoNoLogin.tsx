/*
 * Takes the six-digit code mailed to an account and tells the parent once the service has accepted
 * it. The typed text passes through CampoCodigo, which keeps digits only, into `codigo` and from
 * there to confirmarEmail. A resolved call leads to onConfirmado, a failed one to a message under
 * the field. `erro` and `aviso` are separate strings, so the handlers clear both before a request;
 * otherwise an old answer could stand beside the new one.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { CampoCodigo } from './campos';
import { Atalho, noite } from './moldura';
import { confirmarEmail, pedirNovoCodigo } from './pedidos';

/**
 * `email` is the address that the service named in its refusal, which may differ from the CPF or
 * phone number typed at login.
 */
type Props = { email: string; onConfirmado: () => void };

/** Confirms the e-mail of an account whose sign-in was refused for lack of it. */
export function CodigoNoLogin({ email, onConfirmado }: Props) {
  const [codigo, setCodigo] = useState('');
  const [erro, setErro] = useState('');
  const [aviso, setAviso] = useState('');

  const { executar: confirmar, ocupada: confirmando } = useAcao(
    async () => {
      // CampoCodigo has already dropped non-digits and cut the text to six, so the length is
      // enough of a test: "123 456" arrives as 123456 and passes, while 12345 stops here without a
      // request.
      if (codigo.length < 6) return setErro('Digite os 6 números do código.');
      setErro('');
      setAviso('');
      await confirmarEmail(email, codigo);
      setAviso('E-mail confirmado! Entrando…');
      onConfirmado();
    },
    {
      aoFalhar(falha) {
        // `||` also replaces an empty message, not just a missing one.
        setErro(lerRecusa(falha).corpo?.message || 'Não foi possível confirmar agora. Tente de novo.');
      },
    },
  );

  // Runs outside useAcao, so it needs its own catch, and the button's loading state does not
  // follow it. The digits already typed stay in the field.
  const reenviar = async () => {
    setErro('');
    setAviso('');
    try {
      await pedirNovoCodigo(email);
      setAviso('Enviamos um código novo. Pode levar um minuto para chegar.');
    } catch {
      setErro('Não foi possível reenviar agora. Tente de novo em instantes.');
    }
  };

  return (
    <View style={estilos.caixa}>
      <Texto tamanho="lg" peso="bold" cor="branco" role="heading">
        Confirme seu e-mail para entrar
      </Texto>
      <Texto cor={noite.segundo} exata>
        Enviamos um código de 6 números para{' '}
        <Trecho peso="semibold" cor="branco">
          {email}
        </Trecho>
        . Digite abaixo.
      </Texto>
      <View style={estilos.linha}>
        <CampoCodigo
          escuro
          aria-label="Código de 6 números enviado ao seu e-mail"
          value={codigo}
          onChangeText={(texto) => {
            setCodigo(texto);
            // Emptying `erro` also takes the error border off the field, through `comErro`.
            setErro('');
          }}
          comErro={erro !== ''}
          onSubmitEditing={confirmar}
          containerStyle={estilos.campo}
        />
        <Button title="Confirmar" onPress={confirmar} loading={confirmando} style={estilos.botao} />
      </View>
      {erro ? (
        <Texto cor={noite.erro} exata role="alert">
          {erro}
        </Texto>
      ) : null}
      {aviso ? (
        <Texto cor={noite.bom} exata role="status">
          {aviso}
        </Texto>
      ) : null}
      <Atalho titulo="Reenviar código" onPress={reenviar} lado="flex-start" />
    </View>
  );
}

/**
 * On a shared row, spare width is split 100 to 1, so of 101 spare points the field gets 100 and
 * the button 1. Once wrapped, each is alone on its row and grows to the full width.
 */
const estilos = StyleSheet.create({
  caixa: {
    gap: spacing.sm,
    padding: spacing.md,
    paddingBottom: 0,
    borderRadius: radius.lg,
    backgroundColor: noite.vidro,
  },
  // On the narrowest phones the button goes below the field.
  linha: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  campo: { flexGrow: 100, flexBasis: 150 },
  botao: { flexGrow: 1 },
});
