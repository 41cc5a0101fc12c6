/*
 * Shows either who follows a member or whom that member follows. `modo` from the route params
 * picks the request, the title and the empty text, while rows and loading are the same for both.
 * Pulling down repeats the request, and a press on a row opens that person's profile.
 */
import { FlatList, StyleSheet } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { seloDe } from '../selos';
import { buscarSeguidores } from './listas';

/**
 * Rows use `push` and not `navigate`, so each profile opened from a list gets its own place in the
 * stack and going back retraces the way, even from profile to list to profile. The badge is left
 * out for `novato` as well as for people with no `selo`.
 */
export function SeguidoresListaScreen({ navigation, route }: PropsTela<'SeguidoresLista'>) {
  // `nome` comes with the route, so the title can be complete before the list has loaded.
  const { userId, nome, modo } = route.params;
  // Everything but `seguidores` gets the wording for `seguindo`, so a further mode would need its
  // own texts here.
  const seguidores = modo === 'seguidores';
  // `assunto` lists the two values the request depends on; a new parameter of the request belongs
  // in it too.
  const lista = useConsulta(() => buscarSeguidores(userId, modo), { assunto: [userId, modo] });
  const { refreshControl } = useAtualizar(lista.recarregar, { sincronizar: false });
  return (
    <Tela titulo={seguidores ? `Seguidores de ${nome}` : `${nome} segue`} voltar>
      <Carga carga={lista}>
        {(pessoas) => (
          <FlatList
            data={pessoas}
            keyExtractor={({ user_id }) => String(user_id)}
            renderItem={({ item }) => (
              <Toque onPress={() => navigation.push('PerfilUsuario', { userId: item.user_id })} style={estilos.linha}>
                <Avatar name={item.nome} uri={resolveMediaUrl(item.foto_url)} size={48} />
                <Coluna flex gap={2}>
                  <Texto tamanho="md" peso="bold" linhas={1}>
                    {item.nome}
                  </Texto>
                  <Linha>
                    {item.cargo ? (
                      <Texto tipo="legenda" linhas={1} style={{ flexShrink: 1 }}>
                        {item.cargo}
                      </Texto>
                    ) : null}
                    {item.selo && item.selo !== 'novato' ? (
                      <Badge size="sm" label={seloDe(item.selo).label} tom={seloDe(item.selo).color} />
                    ) : null}
                  </Linha>
                </Coluna>
              </Toque>
            )}
            ListEmptyComponent={
              <EmptyState
                icon="account-group-outline"
                title={seguidores ? 'Nenhum seguidor ainda' : 'Não segue ninguém ainda'}
              />
            }
            refreshControl={refreshControl}
            contentContainerStyle={estilos.lista}
          />
        )}
      </Carga>
    </Tela>
  );
}

/**
 * `flexGrow: 1` lets the content fill the list's height when there are few rows or none, which
 * gives the empty state the whole area to stand in.
 */
const estilos = StyleSheet.create({
  lista: { flexGrow: 1, paddingVertical: spacing.sm },
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
});
