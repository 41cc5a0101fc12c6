import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useBrovelaBook } from '@/ui/navegacao/useBrovelaBook';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useDeixarSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { primeirasLetras } from '@/ui/textos/nomes';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { AlterarSenha } from './AlterarSenha';
import { carregarPerfil, type Dados, type Perfil, salvarPerfil, trocarFoto } from './perfil';

/**
 * The form over the profile that the service keeps. Without the network it opens with what the phone knows; what the
 * user did not touch is then read before it is sent back, so that it is never emptied.
 */
function useMeuPerfil() {
  const user = useAppStore((estado) => estado.user);
  const [perfil, setPerfil] = useState<Perfil>();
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
        },
        () => {
          if (!atual) return;
          setPerfil((antes) => ({ telefone: '', cargo: '', foto_url: null, ...antes, nome, email }));
        },
      );
      return () => {
        atual = false;
      };
    }, []),
  );

  const salvar = async () => {
    if (!perfil) return;
    const novo = await salvarPerfil({ ...perfil, ...editados }, perfil, user);
    const { user: atual, setUser } = useAppStore.getState();
    if (atual) setUser({ ...atual, nome: novo.nome });
    setPerfil(novo);
    // What was typed while the answer was on its way is not saved yet.
    setEditados((agora) => (agora === editados ? {} : agora));
  };

  return {
    user,
    perfil: perfil && { ...perfil, ...editados },
    alterado: Object.entries(editados).some(([campo, valor]) => perfil?.[campo as keyof Dados] !== valor),
    descartar: () => setEditados({}),
    mudar: (mudancas: Partial<Dados>) => setEditados((antes) => ({ ...antes, ...mudancas })),
    mudarFoto: (foto_url: string | null) => setPerfil((antes) => antes && { ...antes, foto_url }),
    salvar,
  };
}

export function PerfilScreen({ navigation }: PropsTela<'Perfil'>) {
  const tema = useTheme();
  const { liberado } = useBrovelaBook();
  const { user, perfil, alterado, descartar, mudar, mudarFoto, salvar } = useMeuPerfil();
  useDeixarSemSalvar(alterado, descartar, { texto: 'Você mudou seu perfil e ainda não salvou.' });

  const { executar: salvarDados, ocupada: salvando } = useAcao(
    async () => {
      if (!perfil?.nome.trim()) return alertar('Informe o nome');
      await salvar();
      alertar('Dados atualizados!');
    },
    { mensagem: 'Não foi possível salvar. Verifique a conexão.' },
  );

  if (!perfil) return <Loading fullscreen />;

  const campo = (nome: keyof Dados) => ({
    value: perfil[nome],
    onChangeText: (texto: string) => mudar({ [nome]: texto }),
  });
  return (
    <Tela titulo="Meu Perfil" subtitulo={user?.empresa_nome ?? ''} barra="marca" menu rotuloDoBotao="Abrir menu">
      <Pagina>
        <Cartao style={estilos.cartao}>
          <Foto perfil={perfil} aoTrocar={mudarFoto} />
          <View style={{ flex: 1, gap: 2 }}>
            <Texto tipo="titulo">{perfil.nome || '—'}</Texto>
            <Texto cor="secundario">{perfil.email}</Texto>
            {perfil.cargo ? <Texto cor="secundario">{perfil.cargo}</Texto> : null}
          </View>
        </Cartao>
        {user && liberado && (
          <Cartao rente>
            <ItemDeLista
              titulo="Ver meu perfil na Rede Social"
              esquerda={<Ico name="account-group-outline" size={22} color={tema.brand} />}
              direita={<Ico name="chevron-right" size={20} color="apagado" />}
              onPress={() =>
                navigation.navigate('Feed', { screen: 'PerfilUsuario', params: { userId: user.id }, initial: false })
              }
            />
          </Cartao>
        )}
        <Cartao titulo="Dados pessoais" icone="account-outline">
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
        </Cartao>
        <AlterarSenha />
      </Pagina>
    </Tela>
  );
}

function Foto({ perfil, aoTrocar }: { perfil: Perfil; aoTrocar: (endereco: string | null) => void }) {
  const tema = useTheme();

  const { executar: escolher, ocupada: enviando } = useAcao(
    async () => {
      const semPermissao = { texto: 'Permita o acesso às fotos para trocar sua foto de perfil.' };
      const imagem = await escolherImagem({ semPermissao, recorte: [1, 1] });
      if (!imagem) return;
      aoTrocar(await trocarFoto(imagem.uri));
    },
    { mensagem: 'Não foi possível enviar a foto. Tente novamente.' },
  );

  return (
    <Toque rotulo="Trocar foto" disabled={enviando} onPress={escolher}>
      <Avatar
        uri={perfil.foto_url && resolveMediaUrl(perfil.foto_url)}
        name={perfil.nome}
        letras={primeirasLetras(perfil.nome, 2)}
        size={52}
      />
      <View style={[estilos.selo, { borderColor: tema.bgCard }]}>
        {enviando ? (
          <ActivityIndicator size={12} color={palette.white} />
        ) : (
          <Ico name="camera" size={12} color={palette.white} />
        )}
      </View>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  cartao: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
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
