import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { publico } from '@/core/session/publico';
import { lerRecusa } from '@/core/session/recusa';
import { fontSize, fontWeight, radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Atalho, Cartao, IconeRedondo, noite, Titulo } from '../moldura';

type Props = { email: string; naoEnviado: boolean; aviso: string; irAoLogin: () => void };

/** The account exists; its owner still has to open the link in the confirmation e-mail. */
export function ContaCriada({ email, naoEnviado, aviso, irAoLogin }: Props) {
  const [falhou, setFalhou] = useState(naoEnviado);
  const [reenviando, setReenviando] = useState(false);
  const [mensagem, setMensagem] = useState('');

  const handleResendEmail = async () => {
    setReenviando(true);
    setMensagem('');
    try {
      const { data } = await publico.post('/api/resend-verification', { email });
      setMensagem(data.message || 'E-mail reenviado! Verifique sua caixa de entrada.');
      setFalhou(false);
    } catch (falha) {
      setMensagem(lerRecusa(falha).corpo?.message || 'Não foi possível reenviar. Tente novamente.');
    } finally {
      setReenviando(false);
    }
  };

  return (
    <Cartao>
      <View style={estilos.centro}>
        <IconeRedondo name="email-outline" />
        <Titulo texto="Conta criada!" />
        {falhou ? (
          <Text role="alert" accessibilityLiveRegion="polite" style={[estilos.caixa, estilos.laranja]}>
            {aviso || 'O e-mail de confirmação ainda não foi enviado. Toque no botão abaixo para enviar de novo.'}
          </Text>
        ) : (
          <>
            <Text style={estilos.texto}>
              Enviamos um e-mail de confirmação para{'\n'}
              <Text style={estilos.forte}>{email}</Text>
              {'\n\n'}Clique no link recebido para ativar sua conta.
            </Text>
            <Text style={[estilos.caixa, estilos.cinza]}>
              <Text style={estilos.forte}>Não recebeu?</Text> Verifique a pasta Spam ou Promoções.
            </Text>
          </>
        )}
        {mensagem ? (
          <Text
            role="status"
            accessibilityLiveRegion="polite"
            style={[estilos.caixa, mensagem.startsWith('⚠') ? estilos.laranja : estilos.verde]}
          >
            {mensagem}
          </Text>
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

const estilos = StyleSheet.create({
  centro: { alignItems: 'center', gap: spacing.md },
  texto: { color: noite.segundo, fontSize: fontSize.base, lineHeight: 21, textAlign: 'center' },
  forte: { color: noite.realce, fontWeight: fontWeight.bold },
  caixa: {
    alignSelf: 'stretch',
    padding: spacing.md,
    borderRadius: radius.md,
    color: noite.texto,
    fontSize: fontSize.base,
    lineHeight: 20,
    textAlign: 'center',
    overflow: 'hidden',
  },
  laranja: { backgroundColor: 'rgba(249,115,22,.22)' },
  verde: { backgroundColor: 'rgba(34,197,94,.18)' },
  cinza: { backgroundColor: noite.vidro },
});
