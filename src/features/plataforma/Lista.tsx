import type { ComponentProps, ReactElement } from 'react';
import { FlatList, View } from 'react-native';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import type { Leitura } from '@/ui/tela/useLeitura';
import { spacing } from '@/ui/tema/tema';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';

type Props<Dados, Item> = {
  /** Of `useConsulta`, or of `usePaginas`: then the list's end asks for more. */
  consulta: Leitura<Dados> & { carregarMais?: () => void; carregandoMais?: boolean };
  itens: Item[] | undefined;
  chave: (item: Item, posicao: number) => string | number;
  vazio: ComponentProps<typeof EmptyState>;
  cabecalho?: ReactElement | null;
  semPuxar?: boolean;
  children: (item: Item, posicao: number) => ReactElement;
};

/** Cards from the service. A failed first load says so; a later one leaves the rows. */
export function Lista<Dados, Item>({
  consulta,
  itens,
  chave,
  vazio,
  cabecalho,
  semPuxar,
  children,
}: Props<Dados, Item>) {
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  return (
    <Carga carga={consulta}>
      {() => (
        <FlatList
          data={itens}
          keyExtractor={(item, posicao) => String(chave(item, posicao))}
          renderItem={({ item, index }) => children(item, index)}
          contentContainerStyle={estiloDeLista}
          keyboardShouldPersistTaps="handled"
          refreshControl={semPuxar ? undefined : refreshControl}
          onEndReached={() => consulta.carregarMais?.()}
          onEndReachedThreshold={0.3}
          ListHeaderComponent={cabecalho}
          ListEmptyComponent={<EmptyState {...vazio} />}
          ListFooterComponent={
            consulta.carregandoMais ? (
              <Texto tipo="legenda" centro>
                Carregando mais...
              </Texto>
            ) : null
          }
        />
      )}
    </Carga>
  );
}

type PropsDosFiltros<K> = { opcoes: readonly (readonly [K, string])[]; valor: K; aoMudar: (valor: K) => void };

/** The chips above a list, of which one is chosen. */
export const Filtros = <K extends string>({ opcoes, valor, aoMudar }: PropsDosFiltros<K>) => (
  <View style={{ paddingHorizontal: spacing.lg, paddingTop: spacing.md }}>
    <Fileira>
      {opcoes.map(([chave, label]) => (
        <Chip key={chave} label={label} selected={chave === valor} onPress={() => aoMudar(chave)} />
      ))}
    </Fileira>
  </View>
);
