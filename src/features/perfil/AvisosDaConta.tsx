import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { CampoCodigo } from '@/features/login/campos';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, spacing, useEscuro } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type AvisoDaConta, perguntar, reenviarCodigo, verificarCodigo } from './conta';

type Paleta = { fundo: string; borda: string; texto: string; forte: string; erro: string; bom: string };
const LARANJA: Record<'claro' | 'escuro', Paleta> = {
  claro: { fundo: '#fff7ed', borda: '#fdba74', texto: '#7c2d12', forte: '#c2410c', erro: '#b91c1c', bom: '#15803d' },
  escuro: { fundo: '#2b1a0d', borda: '#7c3f12', texto: '#fed7aa', forte: '#ea580c', erro: '#fca5a5', bom: '#86efac' },
};
const AZUL: Record<'claro' | 'escuro', Paleta> = {
  claro: { ...LARANJA.claro, fundo: '#eff6ff', borda: '#93c5fd', texto: '#1e3a8a', forte: '#1d4ed8' },
  escuro: { ...LARANJA.escuro, fundo: '#0f1d33', borda: '#1e40af', texto: '#bfdbfe', forte: '#2563eb' },
};

const useCores = (paleta: typeof AZUL) => paleta[useEscuro() ? 'escuro' : 'claro'];

type PropsCabeca = { icone: NomeIcone; cores: Paleta; aviso: AvisoDaConta; papel: 'alert' | 'summary' };

const Cabeca = ({ icone, cores, aviso: { titulo = '', texto = '' }, papel }: PropsCabeca) => (
  <View accessible accessibilityRole={papel} aria-label={`${titulo}. ${texto}`} style={estilos.cabeca}>
    <Ico name={icone} size={24} color={cores.forte} />
    <View style={{ flex: 1, gap: 2 }}>
      <Texto tipo="destaque" cor={cores.texto}>
        {titulo}
      </Texto>
      <Texto cor={cores.texto}>{texto}</Texto>
    </View>
  </View>
);

type Confirmacao = AvisoDaConta & { confirmado?: boolean; mostrar_faixa?: boolean; botao_reenviar?: string };

/** Lets the user confirm the account's e-mail on the spot. The service decides whether it shows, and its words. */
export function FaixaConfirmarEmail({ onConfirmado }: { onConfirmado?: () => void }) {
  const cores = useCores(LARANJA);
  const [aviso, setAviso] = useState<Confirmacao>();
  const [aberta, setAberta] = useState(false);
  const [codigo, setCodigo] = useState('');
  const [erro, setErro] = useState('');
  const [sucesso, setSucesso] = useState('');
  const { executar: pedir, ocupada } = useAcao((tarefa: () => Promise<void>, semMotivo: string) => {
    setErro('');
    return tarefa().catch((falha: unknown) => setErro(lerRecusa(falha).corpo?.message || semMotivo));
  });

  useEffect(() => {
    perguntar<Confirmacao>('/conta/confirmacao-email').then(setAviso);
  }, []);
  if (!aviso || aviso.confirmado || !aviso.mostrar_faixa) return null;

  const confirmar = () => {
    if (ocupada) return;
    if (codigo.length < 6) return setErro('Digite os 6 números do código.');
    return pedir(async () => {
      if (!(await verificarCodigo(codigo))) return;
      setAviso(undefined);
      setSucesso('');
      onConfirmado?.();
    }, 'Não foi possível confirmar agora. Tente de novo.');
  };
  const reenviar = () => {
    setSucesso('');
    return pedir(async () => {
      setSucesso((await reenviarCodigo()) || 'Enviamos um código novo para o seu e-mail.');
      setAberta(true);
    }, 'Não foi possível reenviar agora. Tente de novo em instantes.');
  };

  return (
    <View style={[estilos.caixa, { backgroundColor: cores.fundo, borderColor: cores.borda }]}>
      <Cabeca icone="email-alert-outline" cores={cores} aviso={aviso} papel="alert" />
      {aberta && (
        <View style={estilos.linha}>
          <CampoCodigo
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
          <Button
            title="Confirmar"
            onPress={confirmar}
            loading={ocupada}
            style={{ flexGrow: 1, backgroundColor: cores.forte }}
          />
        </View>
      )}
      {erro ? (
        <Texto cor={cores.erro} role="alert">
          {erro}
        </Texto>
      ) : null}
      {sucesso ? (
        <Texto cor={cores.bom} role="status">
          {sucesso}
        </Texto>
      ) : null}
      <View style={estilos.linha}>
        {!aberta && (
          <Button
            title={aviso.botao || 'Confirmar agora'}
            onPress={() => setAberta(true)}
            style={{ backgroundColor: cores.forte }}
          />
        )}
        <Toque role="link" disabled={ocupada} onPress={reenviar} style={estilos.link}>
          <Texto peso="semibold" cor={cores.texto} style={estilos.textoDoLink}>
            {aviso.botao_reenviar || 'Reenviar código'}
          </Texto>
        </Toque>
      </View>
    </View>
  );
}

/** Leads to the profile completion for as long as the service asks for it, which each focus of the screen finds out. */
export function AvisoCompletarPerfil({ onAbrir }: { onAbrir: () => void }) {
  const cores = useCores(AZUL);
  const [aviso, setAviso] = useState<AvisoDaConta & { mostrar_aviso?: boolean }>();
  useFocusEffect(
    useCallback(() => {
      let atual = true;
      perguntar('/conta/perfil-estado').then((novo) => {
        if (atual) setAviso(novo);
      });
      return () => {
        atual = false;
      };
    }, []),
  );
  if (!aviso?.mostrar_aviso) return null;
  return (
    <View style={[estilos.caixa, { backgroundColor: cores.fundo, borderColor: cores.borda }]}>
      <Cabeca icone="card-account-details-outline" cores={cores} aviso={aviso} papel="summary" />
      <Button
        title={aviso.botao || 'Completar agora'}
        onPress={onAbrir}
        style={[estilos.botao, { backgroundColor: cores.forte }]}
      />
    </View>
  );
}

const estilos = StyleSheet.create({
  caixa: { gap: spacing.md, padding: spacing.lg, borderWidth: 1, borderRadius: radius.lg },
  cabeca: { flexDirection: 'row', gap: spacing.md },
  linha: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md, rowGap: spacing.sm },
  campo: { flexGrow: 100, flexBasis: 150 },
  botao: { alignSelf: 'flex-start' },
  link: { minHeight: 44, justifyContent: 'center', marginVertical: -spacing.sm },
  textoDoLink: { textDecorationLine: 'underline' },
});
