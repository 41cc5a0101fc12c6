import { isAxiosError } from 'axios';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { persistAuth } from '@/core/session/login';
import { lerRecusa } from '@/core/session/recusa';
import { completa, type Entrada, usuarioDaResposta } from '@/core/session/usuario';
import { abrirLink } from '@/platform/abrirLink';
import { useRolagem } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { linkWhatsApp } from '@/ui/textos/links';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoGoogle } from './BotaoGoogle';
import { type ErrosDoCadastro, errosDoServidor, regrasDaSenha, SEM_CONEXAO, validarCadastro } from './cadastro';
import { CampoSenha } from './campos';
import { EtapaDoCodigo } from './EtapaDoCodigo';
import { entrar, NAO_PREPAROU } from './entrar';
import { identificarComGoogle } from './google';
import { LegalLinks } from './LegalLinks';
import { Alerta, Atalho, Cartao, Moldura, noite, Paragrafo, Separador, Titulo } from './moldura';
import { cadastrarRapido, contarEvento } from './pedidos';
import { NAO_ENTROU } from './retornoDoGoogle';

type Evento = 'abriu_cadastro' | 'erro_validacao' | 'enviou_cadastro' | 'google_iniciado' | 'ajuda_clicada';

/** The HTTP client's own messages are not for users. */
function erroDoGoogle(falha: unknown): string {
  const { status, corpo } = lerRecusa(falha);
  if (isAxiosError(falha)) return corpo?.erro || (status ? NAO_ENTROU : SEM_CONEXAO);
  return (falha instanceof Error && falha.message) || NAO_ENTROU;
}

/** Tells the service how far people get; one key stands for one visit. */
function useFunil() {
  const [sessao] = useState(() => Math.random().toString(36).slice(2, 12));
  const contar = (evento: Evento) => contarEvento(evento, sessao);
  return { sessao, contar };
}

export function CadastroRapidoScreen({ navigation }: PropsTela<'CadastroRapido'>) {
  const [nome, setNome] = useState('');
  const [email, setEmail] = useState('');
  const [senha, setSenha] = useState('');
  const [mostrar, setMostrar] = useState(false);
  const [erros, setErros] = useState<ErrosDoCadastro>({});
  const [ocupado, setOcupado] = useState<'senha' | 'google'>();
  /** What the service said when it sent a code; from then on the code stands in the form's place. */
  const [codigoEnviado, setCodigoEnviado] = useState<string>();
  const campoEmail = useRef<TextInput>(null);
  const campoSenha = useRef<TextInput>(null);
  const { sessao, contar } = useFunil();
  const { rolagem, irAoTopo } = useRolagem();

  // biome-ignore lint/correctness/useExhaustiveDependencies: counted once, when the screen opens.
  useEffect(() => contar('abriu_cadastro'), []);

  /** The password's complaint stands beside the button; the others may be out of sight. */
  const queixar = (queixas: ErrosDoCadastro) => {
    setErros(queixas);
    if (queixas.geral || queixas.nome || queixas.email) irAoTopo();
  };

  const entrarCom = async (entrada: Entrada) => {
    const user = usuarioDaResposta(entrada);
    await persistAuth(entrada.token, user);
    if (await entrar(user, true, 1)) queixar({ geral: NAO_PREPAROU });
  };

  const criar = async () => {
    if (ocupado) return;
    const queixas = validarCadastro({ nome, email, senha });
    queixar(queixas);
    if (Object.keys(queixas).length > 0) {
      contar('erro_validacao');
      if (!queixas.nome) (queixas.email ? campoEmail : campoSenha).current?.focus();
      return;
    }
    contar('enviou_cadastro');
    setOcupado('senha');
    try {
      const corpo = { nome: nome.trim(), email: email.trim(), senha, sessao };
      const data = await cadastrarRapido(corpo);
      if (completa(data)) await entrarCom(data);
      else setCodigoEnviado(data.message ?? 'Enviamos um código para o seu e-mail. Digite-o para entrar.');
    } catch (falha) {
      const { status, corpo } = lerRecusa(falha);
      queixar(errosDoServidor(status, corpo));
    } finally {
      setOcupado(undefined);
    }
  };

  const google = async () => {
    contar('google_iniciado');
    setOcupado('google');
    setErros({});
    try {
      const entrada = await identificarComGoogle();
      if (entrada) await entrarCom(entrada);
    } catch (falha) {
      queixar({ geral: erroDoGoogle(falha) });
    } finally {
      setOcupado(undefined);
    }
  };

  const pedirAjuda = () => {
    contar('ajuda_clicada');
    const texto = 'Olá, preciso de ajuda para criar minha conta no Brovela App';
    abrirLink(linkWhatsApp(APP_CONFIG.supportWhatsApp, texto));
  };

  const campo = (qual: 'nome' | 'email' | 'senha', guardar: (texto: string) => void) => ({
    error: erros[qual],
    onChangeText: (texto: string) => {
      guardar(texto);
      setErros({ ...erros, [qual]: undefined });
    },
  });

  return (
    <Moldura chamada="Gestão técnica profissional" rolagem={rolagem}>
      {codigoEnviado === undefined ? (
        <Cartao>
          <Titulo texto="Crie sua conta" />
          <Paragrafo texto="Leva menos de 1 minuto. O resto você completa depois, com calma." />
          {erros.geral ? <Alerta texto={erros.geral} /> : null}
          <Input
            escuro
            label="Seu nome"
            value={nome}
            {...campo('nome', setNome)}
            autoCapitalize="words"
            autoComplete="name"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => campoEmail.current?.focus()}
          />
          <Input
            ref={campoEmail}
            escuro
            label="E-mail"
            value={email}
            {...campo('email', setEmail)}
            keyboardType="email-address"
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="email"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => campoSenha.current?.focus()}
          />
          <CampoSenha
            ref={campoSenha}
            label="Crie uma senha"
            value={senha}
            {...campo('senha', setSenha)}
            mostrar={mostrar}
            aoAlternar={() => setMostrar(!mostrar)}
            autoComplete="new-password"
            returnKeyType="done"
            onSubmitEditing={criar}
          />
          <View role="list" aria-label="Regras da senha" style={estilos.regras}>
            {regrasDaSenha(senha).map(({ id, label, ok }) => (
              <View key={id} role="listitem" style={estilos.regra}>
                <Ico name={ok ? 'check-circle' : 'circle-outline'} size={16} color={ok ? noite.bom : noite.segundo} />
                <Texto tipo="legenda" cor={ok ? noite.texto : noite.segundo} exata>
                  {label}
                </Texto>
              </View>
            ))}
          </View>
          <Button
            title="Criar minha conta"
            size="lg"
            fullWidth
            onPress={criar}
            loading={ocupado === 'senha'}
            disabled={ocupado === 'google'}
          />
          <Separador texto="ou" />
          <BotaoGoogle onPress={google} disabled={ocupado !== undefined} entrando={ocupado === 'google'} />
        </Cartao>
      ) : (
        <EtapaDoCodigo email={email.trim()} aviso={codigoEnviado} aoConfirmar={() => navigation.popTo('Login')} />
      )}
      <View style={estilos.atalhos}>
        <Atalho titulo="Já tenho conta · Entrar" onPress={() => navigation.popTo('Login')} />
        <Atalho titulo="Precisa de ajuda? Fale no WhatsApp" onPress={pedirAjuda} />
      </View>
      <LegalLinks />
    </Moldura>
  );
}

const estilos = StyleSheet.create({
  regras: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.xs },
  regra: { flexDirection: 'row', alignItems: 'center', gap: 6, width: '50%' },
  atalhos: { marginTop: spacing.md },
});
