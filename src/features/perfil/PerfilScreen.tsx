import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { resolveMediaUrl } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { alertar } from '@/platform/alertas';
import { Formulario } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useBrovelaBook } from '@/ui/navegacao/useBrovelaBook';
import { Loading } from '@/ui/tela/Loading';
import { Topo } from '@/ui/tela/Topo';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { AlterarSenha } from './AlterarSenha';
import { carregarPerfil, type Dados, type Perfil, salvarPerfil, trocarFoto } from './perfil';
import { Secao } from './Secao';

/**
 * The form over the profile that the service keeps. Without the network it opens with what the phone knows; what the
 * user did not touch is then read before it is sent back, so that it is never emptied.
 */
function useMeuPerfil() {
  const user = useAppStore((estado) => estado.user);
  const [perfil, setPerfil] = useState<Perfil>();
  /** Whether `perfil` is what the service keeps. */
  const [lido, setLido] = useState(false);
  /** What was typed since then. */
  const [editados, setEditados] = useState<Partial<Dados>>({});

  useFocusEffect(
    useCallback(() => {
      let atual = true;
      const eu = useAppStore.getState().user;
      const { nome = '', email = '' } = eu ?? {};
      carregarPerfil(eu).then(
        (novo) => {
          if (!atual) return;
          setPerfil(novo);
          setEditados({});
          setLido(true);
        },
        () => {
          if (!atual) return;
          setPerfil((antes) => ({ telefone: '', cargo: '', foto_url: null, ...antes, nome, email }));
          setEditados(({ nome: _nome, ...outros }) => outros);
          setLido(false);
        },
      );
      return () => {
        atual = false;
      };
    }, []),
  );

  const salvar = async () => {
    const base = lido ? perfil : await carregarPerfil(user);
    if (!base) return;
    const novo = { ...base, ...editados };
    const nome = await salvarPerfil(novo);
    const { user: atual, setUser } = useAppStore.getState();
    if (atual) setUser({ ...atual, nome });
    setPerfil({ ...novo, nome });
    // What was typed while the answer was on its way is not saved yet.
    setEditados((agora) => (agora === editados ? {} : agora));
    setLido(true);
  };

  return {
    user,
    perfil: perfil && { ...perfil, ...editados },
    mudar: (mudancas: Partial<Dados>) => setEditados((antes) => ({ ...antes, ...mudancas })),
    mudarFoto: (foto_url: string | null) => setPerfil((antes) => antes && { ...antes, foto_url }),
    salvar,
  };
}

export function PerfilScreen({ navigation }: PropsTela<'Perfil'>) {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { liberado } = useBrovelaBook();
  const { user, perfil, mudar, mudarFoto, salvar } = useMeuPerfil();
  const [salvando, setSalvando] = useState(false);
  if (!perfil) return <Loading fullscreen />;

  const salvarDados = async () => {
    if (!perfil.nome.trim()) return alertar('Informe o nome');
    setSalvando(true);
    try {
      await salvar();
      alertar('Dados atualizados!');
    } catch {
      alertar('Erro', 'Não foi possível salvar. Verifique a conexão.');
    } finally {
      setSalvando(false);
    }
  };

  const campo = (nome: keyof Dados) => ({
    value: perfil[nome],
    onChangeText: (texto: string) => mudar({ [nome]: texto }),
  });
  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <Topo titulo="Meu Perfil" subtitulo={user?.empresa_nome ?? ''} />
      <Formulario contentContainerStyle={{ padding: spacing.lg, paddingBottom: bottom + spacing.xxl }}>
        <View style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
          <Foto perfil={perfil} aoTrocar={mudarFoto} />
          <View style={{ flex: 1, gap: 2 }}>
            <Text style={[estilos.nome, { color: tema.text }]}>{perfil.nome || '—'}</Text>
            <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{perfil.email}</Text>
            {perfil.cargo ? <Text style={[estilos.detalhe, { color: tema.textSecond }]}>{perfil.cargo}</Text> : null}
          </View>
        </View>
        {user && liberado && (
          <ItemDeLista
            titulo="Ver meu perfil na Rede Social"
            esquerda={<Ico name="account-group-outline" size={22} color={tema.brand} />}
            direita={<Ico name="chevron-right" size={20} color={tema.textMuted} />}
            onPress={() =>
              navigation.navigate('Feed', { screen: 'PerfilUsuario', params: { userId: user.id }, initial: false })
            }
          />
        )}
        <Secao titulo="Dados pessoais">
          <Input label="Nome *" {...campo('nome')} autoCapitalize="words" autoComplete="name" />
          <Input
            label="E-mail"
            value={perfil.email}
            editable={false}
            style={{ color: tema.textSecond }}
            keyboardType="email-address"
            autoCapitalize="none"
          />
          <Input
            label="Telefone"
            dica="(11) 99999-9999"
            {...campo('telefone')}
            keyboardType="phone-pad"
            autoComplete="tel"
          />
          <Input label="Cargo / Função" dica="Ex: Técnico, Vendedor, Gerente…" {...campo('cargo')} />
          <Button title="Salvar dados" size="lg" fullWidth onPress={salvarDados} loading={salvando} />
        </Secao>
        <AlterarSenha />
      </Formulario>
    </View>
  );
}

function Foto({ perfil, aoTrocar }: { perfil: Perfil; aoTrocar: (endereco: string | null) => void }) {
  const tema = useTheme();
  const [enviando, setEnviando] = useState(false);

  const escolher = async () => {
    const semPermissao = { texto: 'Permita o acesso às fotos para trocar sua foto de perfil.' };
    const imagem = await escolherImagem({ semPermissao, recorte: [1, 1] });
    if (!imagem) return;
    setEnviando(true);
    try {
      aoTrocar(await trocarFoto(imagem.uri));
    } catch {
      alertar('Erro', 'Não foi possível enviar a foto. Tente novamente.');
    } finally {
      setEnviando(false);
    }
  };

  return (
    <Pressable role="button" aria-label="Trocar foto" disabled={enviando} onPress={escolher}>
      {perfil.foto_url ? (
        <Avatar uri={resolveMediaUrl(perfil.foto_url)} name={perfil.nome} size={52} />
      ) : (
        <View style={[estilos.semFoto, { backgroundColor: tema.brand }]}>
          <Text style={estilos.letras}>{perfil.nome.slice(0, 2).toUpperCase() || '?'}</Text>
        </View>
      )}
      <View style={[estilos.selo, { borderColor: tema.bgCard }]}>
        {enviando ? (
          <ActivityIndicator size={12} color={palette.white} />
        ) : (
          <Ico name="camera" size={12} color={palette.white} />
        )}
      </View>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  cartao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    padding: spacing.lg,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  nome: { fontSize: fontSize.xl, fontWeight: fontWeight.bold },
  detalhe: { fontSize: fontSize.base },
  semFoto: { width: 52, height: 52, borderRadius: radius.lg, alignItems: 'center', justifyContent: 'center' },
  letras: { color: palette.white, fontSize: fontSize.xl, fontWeight: fontWeight.bold },
  selo: {
    position: 'absolute',
    right: -6,
    bottom: -6,
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.neutral600,
  },
});
