/*
 * Asks the service for a password-reset link, then swaps the form for a notice about the e-mail.
 * The identifier is trimmed, checked for emptiness and handed to pedirNovaSenha. `enviado` turns
 * true only after that call resolves, and nothing here turns it back. Local complaints and
 * refusals by the service both go through `recusar`, so they appear in the same alert above the
 * field.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Alerta, Atalho, Cartao, IconeRedondo, Moldura, noite, Paragrafo, Rodape, Titulo, useQueixa } from './moldura';
import { pedirNovaSenha } from './pedidos';

export function EsqueciSenhaScreen({ navigation }: PropsTela<'EsqueciSenha'>) {
  const [identificador, setIdentificador] = useState('');
  // `recusar` is for raising a complaint and `setErro('')` for withdrawing it; `rolagem` has to
  // reach Moldura, which holds the scrolling content.
  const { erro, setErro, recusar, rolagem } = useQueixa();
  const [enviado, setEnviado] = useState(false);

  const { executar: handleSubmit, ocupada: enviando } = useAcao(
    async () => {
      // The state keeps the text as typed and only the value sent is trimmed. A field with three
      // blanks becomes an empty string here and is refused without a request.
      const login = identificador.trim();
      if (!login) return recusar('Informe seu e-mail, CPF, CNPJ ou telefone.');
      setErro('');
      await pedirNovaSenha(login);
      // A rejected request never gets here, so the form stays up with the identifier still in it,
      // ready for another try.
      setEnviado(true);
    },
    {
      aoFalhar(falha) {
        const { corpo } = lerRecusa(falha);
        // The service's `erro` wins over its `message`, and the fixed text is the last resort.
        // With an empty `erro` and a `message` of "X", the person sees "X".
        recusar(corpo?.erro || corpo?.message || 'Não foi possível enviar. Verifique os dados e tente novamente.');
      },
    },
  );

  // The field and the button leave the tree once the link is sent, while the way back to the login
  // sits outside the condition and stays in both states. `collapsable={false}` keeps the native
  // view from being flattened away on Android, so the live region still has a view to announce
  // from.
  return (
    <Moldura chamada="GESTÃO TÉCNICA PROFISSIONAL" rolagem={rolagem}>
      <Cartao>
        {enviado ? (
          <View role="status" aria-live="polite" collapsable={false} style={estilos.enviado}>
            <IconeRedondo name="email-outline" />
            <Titulo texto="E-mail enviado!" />
            <Paragrafo centrado texto="Verifique sua caixa de entrada e clique no link para redefinir sua senha." />
            <Texto tipo="legenda" cor={noite.segundo} exata centro>
              <Trecho peso="bold" cor={noite.realce} exata>
                Não recebeu?
              </Trecho>{' '}
              Verifique a pasta{' '}
              <Trecho peso="bold" cor={noite.realce} exata>
                Spam
              </Trecho>{' '}
              ou{' '}
              <Trecho peso="bold" cor={noite.realce} exata>
                Promoções
              </Trecho>
              . O link expira em{' '}
              <Trecho peso="bold" cor={noite.realce} exata>
                30 minutos
              </Trecho>
              .
            </Texto>
          </View>
        ) : (
          <>
            <Ico name="key-outline" size={28} color={noite.realce} />
            <Titulo texto="Recuperar acesso" />
            <Paragrafo texto="Informe seu e-mail, CPF, CNPJ ou telefone e enviaremos um link para redefinir sua senha." />
            {erro ? <Alerta texto={erro} /> : null}
            <Input
              escuro
              label="E-mail, CPF, CNPJ ou telefone"
              value={identificador}
              onChangeText={(texto) => {
                setIdentificador(texto);
                // The complaint was about the previous text, so the first change withdraws it.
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
});
