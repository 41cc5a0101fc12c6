import { useMemo } from 'react';
import { SectionList, StyleSheet } from 'react-native';
import { EmptyState } from '@/ui/tela/EmptyState';
import { LISTA_LONGA } from '@/ui/tela/Pagina';
import { useContorno } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { estiloDaAba, type PropsDaAba } from './aba';
import { CORES, detalheCurto, type GrupoDaFila, gruposDaFila, type ItemDaFila } from './fila';

type Props = PropsDaAba & {
  /** The title of the group whose help line is open. */
  ajuda: string | undefined;
  aoAjudar: (titulo: string | undefined) => void;
};

export function AbaFila({ central, ir, refreshControl, ajuda, aoAjudar }: Props) {
  const grupos = useMemo(() => (central ? gruposDaFila(central) : []), [central]);
  return (
    <SectionList
      {...LISTA_LONGA}
      sections={grupos}
      refreshControl={refreshControl}
      contentContainerStyle={estiloDaAba}
      stickySectionHeadersEnabled={false}
      initialNumToRender={12}
      renderSectionHeader={({ section: { titulo, data, ...grupo } }) => (
        <Toque
          rotulo={`${titulo}, ${data.length}. Sobre este grupo`}
          aria-expanded={ajuda === titulo}
          onPress={() => aoAjudar(ajuda === titulo ? undefined : titulo)}
          style={estilos.grupo}
        >
          <Linha>
            <Texto tipo="destaque">{titulo}</Texto>
            <Badge size="sm" tom={grupo.cor ?? 'neutro'} label={String(data.length)} />
            <Ico name="information-outline" size={16} color="secundario" />
          </Linha>
          {ajuda === titulo && <Texto tipo="legenda">{grupo.ajuda}</Texto>}
        </Toque>
      )}
      renderItem={({ item, section }) => <Item item={item} grupo={section} onPress={() => ir(item.alvo)} />}
      ListEmptyComponent={
        central && (
          <EmptyState
            iconName="check-circle-outline"
            title="Nada na fila. Toda OS aberta já tem visita marcada, e ninguém está atrasado."
          />
        )
      }
    />
  );
}

function Item({ item, grupo, onPress }: { item: ItemDaFila; grupo: GrupoDaFila; onPress: () => void }) {
  const { nome, cliente, detalhe, alerta, acao } = item;
  const neutra = useContorno();
  const cor = grupo.cor ?? (alerta ? CORES.laranja : neutra);
  return (
    <Cartao
      faixa={cor}
      style={estilos.item}
      rotulo={`${acao}: ${nome}. ${cliente ?? ''}. ${detalhe}`}
      onPress={onPress}
    >
      <Linha>
        <Coluna flex gap={0}>
          <Texto peso="bold" linhas={1}>
            {nome}
          </Texto>
          {cliente && cliente !== nome ? (
            <Texto tipo="legenda" linhas={1}>
              {cliente}
            </Texto>
          ) : null}
        </Coluna>
        <Texto cor="acento" peso="bold">
          {acao} ›
        </Texto>
      </Linha>
      <Texto tipo="legenda" cor={alerta ? cor : 'secundario'} linhas={grupo.longo ? 2 : 1}>
        {detalheCurto(detalhe)}
      </Texto>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  grupo: { gap: 2, paddingTop: spacing.md },
  item: { gap: 2, paddingVertical: spacing.md, paddingRight: spacing.md },
});
