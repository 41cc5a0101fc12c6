import { useMemo } from 'react';
import { SectionList, StyleSheet } from 'react-native';
import { LISTA_LONGA } from '@/ui/tela/Pagina';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { estiloDaAba, type PropsDaAba } from './aba';
import type { QuemFecha } from './fechamento';
import { CORES } from './fila';
import { type ItemDoFechamento, type LinhaAcompanhada, OperacaoPainel } from './operacaoPainel';

type Props = PropsDaAba & { linhas: LinhaAcompanhada[] | undefined; quem: QuemFecha };

export function AbaFechamento({ linhas, ir, refreshControl, quem }: Props) {
  const grupos = useMemo(
    () =>
      OperacaoPainel.fechamento(linhas ?? [], quem.podeVerValores).map(({ chave, itens, ...grupo }) => ({
        ...grupo,
        key: chave,
        data: itens,
      })),
    [linhas, quem.podeVerValores],
  );
  return (
    <SectionList
      {...LISTA_LONGA}
      sections={grupos}
      refreshControl={refreshControl}
      contentContainerStyle={estiloDaAba}
      stickySectionHeadersEnabled={false}
      initialNumToRender={12}
      keyExtractor={({ id }) => String(id)}
      ListHeaderComponent={
        <Coluna gap={2} style={estilos.grupo}>
          <Texto role="heading" tipo="destaque">
            Fechamento das OS
          </Texto>
          <Texto tipo="legenda">
            Dados disponíveis neste aparelho. Alterações pendentes precisam sincronizar; confira o detalhe antes de
            fechar ou cobrar.
          </Texto>
          {quem.escopoOs === 'own' && (
            <Texto tipo="legenda" cor={CORES.laranja}>
              O acesso por autoria é atualizado com conexão; sem rede, usamos a última autorização recebida.
            </Texto>
          )}
        </Coluna>
      }
      renderSectionHeader={({ section: { titulo, ajuda, data } }) => (
        <Coluna gap={2} style={estilos.grupo}>
          <Texto role="heading" peso="bold">
            {titulo} · {data.length}
          </Texto>
          <Texto tipo="legenda">{ajuda}</Texto>
          {data.length === 0 && (
            <Cartao style={[estilos.item, estilos.vazio]}>
              <Texto cor="apagado">Nenhuma OS neste grupo.</Texto>
            </Cartao>
          )}
        </Coluna>
      )}
      renderItem={({ item }) => (
        <Item item={item} onPress={() => ir({ os: item.id, preparacao: item.acao_preparacao })} />
      )}
    />
  );
}

const Item = ({ item, onPress }: { item: ItemDoFechamento; onPress: () => void }) => (
  <Cartao style={estilos.item} onPress={onPress}>
    <Texto peso="bold">{item.titulo || item.numero}</Texto>
    <Texto tipo="legenda">
      {juntar([item.cliente_nome, item.numero, !!item._dirty && 'Alteração local pendente'])}
    </Texto>
    <Linha entre quebra>
      {item.saldo !== undefined && <Texto peso="semibold">Saldo R$ {item.saldo.toFixed(2).replace('.', ',')}</Texto>}
      <Texto cor="acento" peso="bold">
        {item.acao_preparacao ? 'Conferir atendimento' : 'Conferir OS'} ›
      </Texto>
    </Linha>
  </Cartao>
);

const estilos = StyleSheet.create({
  grupo: { paddingTop: spacing.md },
  item: { gap: 2, padding: spacing.md },
  vazio: { marginTop: 6 },
});
