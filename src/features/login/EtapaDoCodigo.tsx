import { useState } from 'react';
import { Text } from 'react-native';
import { publico } from '@/core/session/publico';
import { lerRecusa } from '@/core/session/recusa';
import { fontSize } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { CampoCodigo } from './campos';
import { Atalho, Cartao, noite, Texto, Titulo } from './moldura';

type Props = { email: string; aviso: string; aoConfirmar: () => void };

/** The second step of a sign-up whose e-mail the service wants confirmed first. */
export function EtapaDoCodigo({ email, aviso, aoConfirmar }: Props) {
  const [codigo, setCodigo] = useState('');
  const [mensagem, setMensagem] = useState(aviso);
  const [ocupado, setOcupado] = useState(false);

  const confirmarCodigo = async () => {
    if (ocupado) return;
    if (codigo.length < 6) return setMensagem('Digite os 6 números do código.');
    setOcupado(true);
    try {
      await publico.post('/api/confirmar-email-publico', { email, codigo }, { timeout: 20_000 });
      aoConfirmar();
    } catch (falha) {
      setMensagem(lerRecusa(falha).corpo?.message || 'Código incorreto ou expirado.');
    } finally {
      setOcupado(false);
    }
  };

  const reenviarCodigo = async () => {
    try {
      const { data } = await publico.post('/api/reenviar-codigo-publico', { email }, { timeout: 20_000 });
      setMensagem(data.message || 'Enviamos um código novo.');
    } catch {
      setMensagem('Não foi possível reenviar agora. Tente de novo em instantes.');
    }
  };

  return (
    <Cartao>
      <Titulo texto="Confirme seu e-mail" />
      <Text
        role="status"
        accessibilityLiveRegion="polite"
        style={{ color: noite.texto, fontSize: fontSize.base, lineHeight: 20 }}
      >
        {mensagem || 'Enviamos um código de 6 números para o seu e-mail.'}
      </Text>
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
      <Texto texto="Olhe também a pasta Spam ou Promoções." />
    </Cartao>
  );
}
