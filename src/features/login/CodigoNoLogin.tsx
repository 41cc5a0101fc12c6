import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { publico } from '@/core/session/publico';
import { lerRecusa } from '@/core/session/recusa';
import { fontSize, fontWeight, radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { CampoCodigo } from './campos';
import { Atalho, noite } from './moldura';

type Props = { email: string; onConfirmado: () => void };

/** Confirms the e-mail of an account whose sign-in was refused for lack of it. */
export function CodigoNoLogin({ email, onConfirmado }: Props) {
  const [codigo, setCodigo] = useState('');
  const [erro, setErro] = useState('');
  const [aviso, setAviso] = useState('');
  const [confirmando, setConfirmando] = useState(false);

  const confirmar = async () => {
    if (confirmando) return;
    if (codigo.length < 6) return setErro('Digite os 6 números do código.');
    setConfirmando(true);
    setErro('');
    setAviso('');
    try {
      await publico.post('/api/confirmar-email-publico', { email, codigo }, { timeout: 20_000 });
      setAviso('E-mail confirmado! Entrando…');
      onConfirmado();
    } catch (falha) {
      setErro(lerRecusa(falha).corpo?.message || 'Não foi possível confirmar agora. Tente de novo.');
    } finally {
      setConfirmando(false);
    }
  };

  const reenviar = async () => {
    setErro('');
    setAviso('');
    try {
      await publico.post('/api/reenviar-codigo-publico', { email }, { timeout: 20_000 });
      setAviso('Enviamos um código novo. Pode levar um minuto para chegar.');
    } catch {
      setErro('Não foi possível reenviar agora. Tente de novo em instantes.');
    }
  };

  return (
    <View style={estilos.caixa}>
      <Text role="heading" style={estilos.titulo}>
        Confirme seu e-mail para entrar
      </Text>
      <Text style={estilos.texto}>
        Enviamos um código de 6 números para <Text style={estilos.email}>{email}</Text>. Digite abaixo.
      </Text>
      <View style={estilos.linha}>
        <CampoCodigo
          escuro
          aria-label="Código de 6 números enviado ao seu e-mail"
          value={codigo}
          onChangeText={(texto) => {
            setCodigo(texto);
            setErro('');
          }}
          comErro={erro !== ''}
          onSubmitEditing={confirmar}
          containerStyle={estilos.campo}
        />
        <Button title="Confirmar" onPress={confirmar} loading={confirmando} style={estilos.botao} />
      </View>
      {erro ? (
        <Text role="alert" accessibilityLiveRegion="polite" style={[estilos.texto, { color: noite.erro }]}>
          {erro}
        </Text>
      ) : null}
      {aviso ? (
        <Text role="status" accessibilityLiveRegion="polite" style={[estilos.texto, { color: noite.bom }]}>
          {aviso}
        </Text>
      ) : null}
      <Atalho titulo="Reenviar código" onPress={reenviar} lado="flex-start" />
    </View>
  );
}

const estilos = StyleSheet.create({
  caixa: {
    gap: spacing.sm,
    padding: spacing.md,
    paddingBottom: 0,
    borderRadius: radius.lg,
    backgroundColor: noite.vidro,
  },
  titulo: { color: noite.texto, fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  texto: { color: noite.segundo, fontSize: fontSize.base, lineHeight: 20 },
  email: { color: noite.texto, fontWeight: fontWeight.semibold },
  // On the narrowest phones the button goes below the field.
  linha: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  campo: { flexGrow: 100, flexBasis: 150 },
  botao: { flexGrow: 1 },
});
