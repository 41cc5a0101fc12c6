import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { idade } from '@/features/rede/idade';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Carga } from '@/ui/tela/Carga';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { buscarVisualizacoes } from './pedidos';

type Props = { storyId: number; aoFechar: () => void; aoAbrirPerfil: (userId: number) => void };

/** The content of the sheet in which an author sees who saw a story. */
export function QuemViu({ storyId, aoFechar, aoAbrirPerfil }: Props) {
  const vistas = useConsulta(() => buscarVisualizacoes(storyId));
  const { height } = useWindowDimensions();
  return (
    <View style={{ minHeight: vistas.estado === 'falhou' ? 340 : 180, maxHeight: height * 0.62 }}>
      <CabecalhoDaFolha titulo={`Quem viu (${vistas.dados?.length ?? 0})`} aoFechar={aoFechar} />
      <Carga carga={vistas}>
        {(pessoas) => (
          <FlatList
            data={pessoas}
            keyExtractor={({ user_id }) => String(user_id)}
            renderItem={({ item }) => (
              <Toque onPress={() => aoAbrirPerfil(item.user_id)} style={estilos.linha}>
                <Avatar name={item.user_nome} uri={resolveMediaUrl(item.foto_url)} size={40} />
                <Coluna flex gap={0}>
                  <Texto tipo="destaque" linhas={1}>
                    {item.user_nome}
                  </Texto>
                  {item.user_cargo ? <Texto tipo="legenda">{item.user_cargo}</Texto> : null}
                </Coluna>
                <Texto tipo="legenda">{idade(item.visto_em, 'story')}</Texto>
                <Ico name="chevron-right" size={20} color="apagado" />
              </Toque>
            )}
            ListEmptyComponent={
              <Texto cor="secundario" centro style={{ padding: spacing['3xl'] }}>
                Ninguém viu ainda.
              </Texto>
            }
          />
        )}
      </Carga>
    </View>
  );
}

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.sm },
});
