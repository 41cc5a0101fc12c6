/*
 * Signs a person in with a password or with Google, and opens the e-mail confirmation when the
 * service asks for it. Both ways run through `tentar`, which holds `entrando` for the length of
 * the attempt and shows the reason if it fails. A refusal that calls for a code fills
 * `emailDoCodigo`, which mounts CodigoNoLogin. Its success empties that state and repeats the
 * password sign-in with what the fields hold by then.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { login, persistAuth } from '@/core/session/login';
import { lerRecusa } from '@/core/session/recusa';
import { usuarioDaResposta } from '@/core/session/usuario';
import { Input } from '@/ui/campos/Input';
import { Interruptor } from '@/ui/campos/Interruptor';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useBrovelaBook } from '@/ui/navegacao/useBrovelaBook';
import { spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoGoogle } from './BotaoGoogle';
import { CodigoNoLogin } from './CodigoNoLogin';
import { CampoSenha } from './campos';
import { entrar, getLoginError } from './entrar';
import { identificarComGoogle } from './google';
import { LegalLinks } from './LegalLinks';
import { Alerta, Atalho, Cartao, Moldura, noite, Rodape, Separador, Titulo, useQueixa } from './moldura';
import { useTremor } from './useTremor';

export function LoginScreen({ navigation }: PropsTela<'Login'>) {
  const [identificador, setIdentificador] = useState('');
  const [senha, setSenha] = useState('');
  const [mostrar, setMostrar] = useState(false);
  const [lembrar, setLembrar] = useState(true);
  // Undefined means that no attempt is running. Either value puts the password button in its
  // loading state, but only 'google' does so for the Google button.
  const [entrando, setEntrando] = useState<'senha' | 'google'>();
  const { erro, setErro, recusar, rolagem } = useQueixa();
  // Doubles as the switch of the confirmation box: an empty string hides it, an address shows it.
  const [emailDoCodigo, setEmailDoCodigo] = useState('');
  const campoSenha = useRef<TextInput>(null);
  const { x, triggerShake } = useTremor();
  // The style reads the shared value itself, so the shake moves the alert without rendering the
  // screen again.
  const deslocado = useAnimatedStyle(() => ({ transform: [{ translateX: x.value }] }));
  const { liberado } = useBrovelaBook();

  /** One sign-in at a time; `tarefa` gives the reason when the person is not let in. */
  const tentar = async (como: 'senha' | 'google', tarefa: () => Promise<string | undefined>) => {
    // Both buttons share this guard, so a Google sign-in cannot start while a password one is
    // running, or the reverse.
    if (entrando) return;
    setEntrando(como);
    setErro('');
    try {
      // A task can end badly in two ways. A returned reason is shown as it is, without a shake and
      // without touching the confirmation box; a thrown failure goes to the catch, which works out
      // the text.
      const motivo = await tarefa();
      if (motivo) recusar(motivo);
    } catch (falha) {
      const { status, corpo } = lerRecusa(falha);
      // The chain yields the address itself, not true. A 403 with `precisa_codigo` true and an
      // e-mail gives that e-mail; a 401 gives false, which the next line turns into an empty
      // string.
      const faltaCodigo = status === 403 && corpo?.precisa_codigo === true && corpo.email;
      // Set on each thrown failure, so a box left open by an earlier refusal closes when the next
      // one is about something else, such as a wrong password.
      setEmailDoCodigo(faltaCodigo || '');
      recusar(faltaCodigo ? 'Seu e-mail ainda não foi verificado.' : getLoginError(falha));
      triggerShake();
    } finally {
      // Runs after success, a returned reason and a thrown failure alike; without it the guard
      // above would block further attempts.
      setEntrando(undefined);
    }
  };

  const handleLogin = () => {
    // `tentar` has the same guard, but the check for empty fields comes before it. Stopping here
    // keeps that complaint from appearing over an attempt in progress.
    if (entrando) return;
    // Blanks alone count as empty in both fields. Past this check only the identifier is sent
    // trimmed; the password goes as typed, since a blank at its edge may belong to it.
    if (!identificador.trim() || !senha.trim()) {
      recusar('Preencha o campo de identificação e a senha.');
      return triggerShake();
    }
    return tentar('senha', async () => {
      const { user, primeiroLogin } = await login(identificador.trim(), senha, lembrar);
      // Whatever reason `entrar` resolves to becomes the complaint that `tentar` shows; undefined
      // means that there is none.
      return entrar(user, primeiroLogin);
    });
  };

  /** What the fields hold may change while the code is being confirmed. */
  const entrarComOsCampos = useRef(handleLogin);
  // Without a dependency list this runs after each render, so the ref holds the handler that sees
  // the current fields and the current `entrando`.
  useEffect(() => {
    entrarComOsCampos.current = handleLogin;
  });

  const handleGoogleLogin = () =>
    tentar('google', async () => {
      const entrada = await identificarComGoogle('Não foi possível concluir a entrada com Google. Tente novamente.');
      // No result and no exception ends the attempt quietly: undefined gives `tentar` nothing to
      // show.
      if (!entrada) return undefined;
      const user = usuarioDaResposta(entrada);
      // Awaited before `entrar`, so if the session cannot be stored the failure reaches the catch
      // in `tentar` and the person is not taken further.
      await persistAuth(entrada.token, user, lembrar);
      // The strict comparison turns a missing flag into false.
      return entrar(user, entrada.primeiro_login === true);
    });

  // Builds a change handler around a setter: `digitar(setSenha)` stores the new text and withdraws
  // the complaint. It leaves `emailDoCodigo` alone, so the confirmation box stays open while the
  // fields are edited.
  const digitar = (guardar: (texto: string) => void) => (texto: string) => {
    guardar(texto);
    setErro('');
  };

  return (
    <Moldura chamada="Gestão técnica profissional" rolagem={rolagem}>
      <Cartao>
        <Titulo texto="Bem-vindo de volta" />
        {erro ? (
          <Animated.View style={deslocado}>
            <Alerta texto={erro} />
          </Animated.View>
        ) : null}
        {emailDoCodigo ? (
          <CodigoNoLogin
            key={emailDoCodigo}
            email={emailDoCodigo}
            onConfirmado={() => {
              // Emptying the address takes the confirmation box off the screen before the new
              // attempt. The call goes through the ref to use the latest fields, and `void` marks
              // a promise that is not awaited, as `tentar` deals with its failures.
              setEmailDoCodigo('');
              void entrarComOsCampos.current();
            }}
          />
        ) : null}
        <Input
          escuro
          label="E-mail, CPF, CNPJ ou telefone"
          value={identificador}
          onChangeText={digitar(setIdentificador)}
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="username"
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => campoSenha.current?.focus()}
        />
        <View>
          <CampoSenha
            ref={campoSenha}
            label="Senha"
            value={senha}
            onChangeText={digitar(setSenha)}
            mostrar={mostrar}
            aoAlternar={() => setMostrar(!mostrar)}
            autoComplete="current-password"
            returnKeyType="done"
            onSubmitEditing={handleLogin}
          />
          <Atalho titulo="Esqueci minha senha" lado="flex-end" onPress={() => navigation.navigate('EsqueciSenha')} />
        </View>
        <Interruptor
          naFrente
          valor={lembrar}
          aoMudar={setLembrar}
          fundo="rgba(255,255,255,.25)"
          style={estilos.lembrar}
        >
          <Texto peso="medium" cor="branco" flex>
            Manter conectado
          </Texto>
          <Texto tipo="legenda" cor={noite.segundo} exata>
            {lembrar ? '30 dias' : 'Só esta sessão'}
          </Texto>
        </Interruptor>
        <Button
          title="Entrar na plataforma"
          size="lg"
          fullWidth
          onPress={handleLogin}
          loading={entrando !== undefined}
        />
        <Separador texto="ou entre com" />
        <BotaoGoogle onPress={handleGoogleLogin} disabled={entrando !== undefined} entrando={entrando === 'google'} />
      </Cartao>
      <View style={estilos.atalhos}>
        <Button
          title="Criar minha conta grátis"
          variant="outline"
          fullWidth
          onPress={() => navigation.navigate('CadastroRapido')}
        />
        {liberado && (
          <Atalho
            titulo="Ver o BrovelaBook (sem login)"
            rotulo="Ver o BrovelaBook sem entrar"
            onPress={() => navigation.navigate('ComunidadePublica')}
          />
        )}
        <Atalho titulo="Ajuda e suporte" onPress={() => navigation.navigate('AjudaSuporte')} />
      </View>
      <LegalLinks />
      <Rodape texto={` · v${APP_CONFIG.appVersion}`} />
    </Moldura>
  );
}

/**
 * The negative margin pulls the switch up towards the forgotten-password shortcut above it.
 */
const estilos = StyleSheet.create({
  lembrar: { gap: spacing.sm, marginTop: -spacing.sm },
  atalhos: { marginTop: spacing.md },
});
