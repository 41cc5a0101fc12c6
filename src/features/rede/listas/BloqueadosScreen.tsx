/*
 * Lists the people the user has blocked and unblocks one after a confirmation. `useConsulta` holds
 * the loaded list, `Carga` hands it to the `FlatList`, and pulling down loads it again. A
 * successful unblock takes the person out of the loaded list through `lista.mudar`, with no new
 * request for the whole.
 */
import { FlatList } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { confirmar } from '@/ui/folhas/confirmar';
import { Carga } from '@/ui/tela/Carga';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { EM_SILENCIO } from '../constantes';
import type { Pessoa } from '../pessoas/pessoas';
import { buscarBloqueados, desbloquear } from './listas';
import { Vazio } from './Vazio';

export function BloqueadosScreen() {
  const lista = useConsulta(buscarBloqueados);
  const { refreshControl } = useAtualizar(lista.recarregar, { sincronizar: false });
  // `porLinha` keys the action by `user_id`, and the button asks `ocupadaEm` with the same id, so
  // the spinner shows on the row that was pressed and not on the others.
  const soltar = useAcao(
    async ({ user_id, nome }: Pessoa) => {
      const pergunta = `Desbloquear ${nome}? Vocês voltam a se ver no BrovelaBook, mas precisam se seguir de novo.`;
      // A refusal ends the action here, before anything is sent.
      if (!(await confirmar('Desbloquear', pergunta, { sim: 'Desbloquear' }))) return;
      // Has to succeed before the row goes: if it throws, the line below is skipped and the person
      // stays listed, in line with what the service still holds.
      await desbloquear(user_id);
      // Filters the list it is handed, not one remembered from the press, so a reload in the
      // meantime is not undone. From ids 1, 2 and 3, unblocking 2 leaves 1 and 3; an id no longer
      // there changes nothing.
      lista.mudar((pessoas) => pessoas.filter((pessoa) => pessoa.user_id !== user_id));
    },
    { ...EM_SILENCIO, porLinha: ({ user_id }) => user_id },
  );
  return (
    <Tela titulo="Usuários bloqueados" voltar>
      <Carga carga={lista}>
        {(pessoas) => (
          <FlatList
            data={pessoas}
            keyExtractor={({ user_id }) => String(user_id)}
            ListHeaderComponent={
              <Texto cor="secundario">
                Quem você bloqueia não vê o seu perfil, os seus posts nem as suas mensagens.
              </Texto>
            }
            renderItem={({ item }) => (
              <Linha gap="md">
                <Avatar name={item.nome} uri={resolveMediaUrl(item.foto_url)} size={44} />
                <Coluna flex gap={0}>
                  <Texto tamanho="md" peso="bold" linhas={1}>
                    {item.nome}
                  </Texto>
                  <Texto tipo="legenda" linhas={1}>
                    {juntar([item.cargo, item.empresa_nome])}
                  </Texto>
                </Coluna>
                <Button
                  title="Desbloquear"
                  variant="outline"
                  size="sm"
                  loading={soltar.ocupadaEm(item.user_id)}
                  onPress={() => soltar.executar(item)}
                />
              </Linha>
            )}
            ListEmptyComponent={<Vazio icone="account-cancel-outline" texto="Você não bloqueou ninguém." />}
            refreshControl={refreshControl}
            contentContainerStyle={estiloDeLista}
          />
        )}
      </Carga>
    </Tela>
  );
}
