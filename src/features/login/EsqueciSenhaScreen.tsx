import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { publico } from '@/core/session/publico';
import { lerRecusa } from '@/core/session/recusa';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Alerta, Atalho, Cartao, IconeRedondo, Moldura, noite, Rodape, Texto, Titulo, useQueixa } from './moldura';

export function EsqueciSenhaScreen({ navigation }: PropsTela<'EsqueciSenha'>) {
  const [identificador, setIdentificador] = useState('');
  const [enviando, setEnviando] = useState(false);
  const { erro, setErro, recusar, rolagem } = useQueixa();
  const [enviado, setEnviado] = useState(false);

  const handleSubmit = async () => {
    if (enviando) return;
    const login = identificador.trim();
    if (!login) return recusar('Informe seu e-mail, CPF, CNPJ ou telefone.');
    setEnviando(true);
    setErro('');
    try {
      await publico.post('/api/app/password/send', { login });
      setEnviado(true);
    } catch (falha) {
      const { corpo } = lerRecusa(falha);
      recusar(corpo?.erro || corpo?.message || 'Não foi possível enviar. Verifique os dados e tente novamente.');
    } finally {
      setEnviando(false);
    }
  };

  return (
    <Moldura chamada="GESTÃO TÉCNICA PROFISSIONAL" rolagem={rolagem}>
      <Cartao>
        {enviado ? (
          <View role="status" aria-live="polite" style={estilos.enviado}>
            <IconeRedondo name="email-outline" />
            <Titulo texto="E-mail enviado!" />
            <Texto centrado texto="Verifique sua caixa de entrada e clique no link para redefinir sua senha." />
            <Text style={estilos.dica}>
              <Text style={estilos.forte}>Não recebeu?</Text> Verifique a pasta <Text style={estilos.forte}>Spam</Text>{' '}
              ou <Text style={estilos.forte}>Promoções</Text>. O link expira em{' '}
              <Text style={estilos.forte}>30 minutos</Text>.
            </Text>
          </View>
        ) : (
          <>
            <Ico name="key-outline" size={28} color={noite.realce} />
            <Titulo texto="Recuperar acesso" />
            <Texto texto="Informe seu e-mail, CPF, CNPJ ou telefone e enviaremos um link para redefinir sua senha." />
            {erro ? <Alerta texto={erro} /> : null}
            <Input
              escuro
              label="E-mail, CPF, CNPJ ou telefone"
              value={identificador}
              onChangeText={(texto) => {
                setIdentificador(texto);
                setErro('');
              }}
              keyboardType="email-address"
              autoCapitalize="none"
              autoCorrect={false}
              autoComplete="username"
              returnKeyType="done"
              onSubmitEditing={handleSubmit}
            />
            <Button title="Enviar link de recuperação" size="lg" fullWidth onPress={handleSubmit} loading={enviando} />
          </>
        )}
        <Atalho titulo="Voltar para o login" onPress={() => navigation.goBack()} />
      </Cartao>
      <Rodape />
    </Moldura>
  );
}

const estilos = StyleSheet.create({
  enviado: { alignItems: 'center', gap: spacing.md },
  dica: { color: noite.segundo, fontSize: fontSize.sm, lineHeight: 19, textAlign: 'center' },
  forte: { color: noite.realce, fontWeight: fontWeight.bold },
});
