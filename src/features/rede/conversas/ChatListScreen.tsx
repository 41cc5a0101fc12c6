import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { IvrenaIcon } from '@/ui/widgets/IvrenaIcon';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { idade } from '../idade';
import { buscarEntradas, type Entrada, filtrarEntradas } from './caixaDeEntrada';
import { useNovidades } from './useNovidades';

export function ChatListScreen() {
  const caixa = useConsulta(buscarEntradas);
  useNovidades(caixa.recarregar);
  const { refreshControl } = useAtualizar(caixa.recarregar, { sincronizar: false });
  const [filtro, setFiltro] = useState('');
  return (
    <Tela titulo="Mensagens" menu aba="Menu">
      {caixa.dados?.length ? (
        <CampoDeBusca value={filtro} onChangeText={setFiltro} placeholder="Buscar por nome ou empresa..." />
      ) : null}
      <Carga carga={caixa}>
        {(entradas) => (
          <FlatList
            data={filtrarEntradas(entradas, filtro)}
            renderItem={({ item }) => <LinhaDaConversa entrada={item} />}
            ListEmptyComponent={<SemConversas filtro={filtro.trim()} />}
            refreshControl={refreshControl}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={estilos.lista}
          />
        )}
      </Carga>
    </Tela>
  );
}

const SemConversas = ({ filtro }: { filtro: string }) =>
  filtro ? (
    <EmptyState icon="magnify" title="Nenhum resultado" description={`Nenhuma conversa encontrada para "${filtro}".`} />
  ) : (
    <EmptyState
      icon="comment-text-outline"
      title="Nenhuma conversa ainda"
      description="Você pode conversar com seus amigos na Rede Social, ou tirar dúvidas com a Ivrena. Abra o perfil de alguém e toque em Mensagem."
    />
  );

function LinhaDaConversa({ entrada }: { entrada: Entrada }) {
  const abrir = useAbrir();
  const { nome, empresa, naoLidas } = entrada;
  const foto = resolveMediaUrl(entrada.fotoUrl) ?? null;
  const novas = naoLidas > 0;
  const conversar = () =>
    entrada.tipo === 'ivrena'
      ? abrir('IaAssistente')
      : abrir('ChatConversa', { conversaId: entrada.conversa.conversa_id, outroNome: nome, outroFoto: foto });
  return (
    <Toque onPress={conversar} style={estilos.linha}>
      {entrada.tipo === 'ivrena' ? (
        <View style={estilos.disco}>
          <IvrenaIcon size={34} />
        </View>
      ) : (
        <Avatar name={nome} uri={foto} size={50} />
      )}
      <Coluna flex gap={2}>
        <Linha>
          <Texto tipo="destaque" linhas={1} flex>
            {nome}
            {empresa ? <Trecho cor="secundario" peso="regular">{` · ${empresa}`}</Trecho> : null}
          </Texto>
          <Texto tipo="legenda" cor={novas ? 'marca' : 'secundario'}>
            {idade(entrada.ultimaEm, 'post')}
          </Texto>
        </Linha>
        <Linha>
          <Texto linhas={1} flex cor={novas ? 'texto' : 'secundario'} peso={novas ? 'bold' : 'regular'}>
            {entrada.preview ?? ''}
          </Texto>
          {novas && (
            <View style={estilos.contagem}>
              <Texto cor="branco" tamanho="xs" peso="bold">
                {naoLidas > 9 ? '9+' : naoLidas}
              </Texto>
            </View>
          )}
        </Linha>
      </Coluna>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  lista: { flexGrow: 1, paddingTop: spacing.xs, paddingBottom: spacing.lg },
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
  disco: {
    width: 50,
    height: 50,
    borderRadius: radius.full,
    backgroundColor: '#0a1420',
    alignItems: 'center',
    justifyContent: 'center',
  },
  contagem: {
    minWidth: 22,
    height: 22,
    borderRadius: radius.full,
    backgroundColor: palette.brand,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
