/*
 * Shows a sheet with every client that is not marked as deleted, to choose one. The clients are
 * loaded together, and the filter then runs over them in memory on each key, with no query of its
 * own. The row also serves the results of the search box, and `sinalDe` the card of the chosen
 * client, so a change to either shows there too. The sheet does not close itself after a choice;
 * the picker's handler does that.
 */
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing, useTheme } from '@/ui/tema/tema';
import { juntar, pontuar } from '@/ui/textos/formatos';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type ClienteEscolhido, passaNoFiltro, todosOsClientes } from './escolhido';

type Props = { aoEscolher: (cliente: ClienteEscolhido) => void; aoFechar: () => void };

/**
 * Read only when the load is not 'pronto', so it needs a text for each other state.
 */
const SUBTITULOS = { carregando: 'Carregando...', falhou: '' };

/** Every client, to pick one. */
export function ListaDeClientes({ aoEscolher, aoFechar }: Props) {
  const carga = useCarga(todosOsClientes);
  const [filtro, setFiltro] = useState('');
  // The subtitle counts all loaded clients: with 120 loaded and 3 passing the filter it still says
  // 120. `keyboardShouldPersistTaps` lets a tap pick a row while the keyboard is open, where the
  // default would spend the first tap on closing it.
  return (
    <Folha visible alta onClose={aoFechar}>
      <CabecalhoDaFolha
        titulo="Lista de clientes"
        subtitulo={carga.estado === 'pronto' ? `${carga.dados.length} clientes` : SUBTITULOS[carga.estado]}
        aoFechar={aoFechar}
      />
      <View style={estilos.margem}>
        <CampoDeBusca value={filtro} onChangeText={setFiltro} placeholder="Buscar por nome, telefone, documento..." />
      </View>
      <Carga carga={carga}>
        {(clientes) => (
          <FlatList
            data={clientes.filter((cliente) => passaNoFiltro(cliente, filtro))}
            keyExtractor={({ id }) => String(id)}
            keyboardShouldPersistTaps="handled"
            style={[estilos.margem, { flex: 1 }]}
            renderItem={({ item }) => <LinhaDaEscolha cliente={item} onPress={() => aoEscolher(item)} />}
            ListEmptyComponent={
              <EmptyState
                iconName="account-search-outline"
                title={filtro ? 'Nenhum cliente encontrado.' : 'Nenhum cliente cadastrado.'}
              />
            }
          />
        )}
      </Carga>
    </Folha>
  );
}

/**
 * Whatever is not 'pj', a null type included, counts as a person; the badge of the row follows the
 * same rule.
 */
export const sinalDe = ({ tipo }: ClienteEscolhido) => (tipo === 'pj' ? '🏢' : '👤');

type PropsDaLinha = { cliente: ClienteEscolhido; onPress: () => void };

export function LinhaDaEscolha({ cliente, onPress }: PropsDaLinha) {
  const tema = useTheme();
  const { nome, tipo, telefone, cidade, estado } = cliente;
  // The state shows only behind a city: "Itu" and "SP" are joined with a slash, while "SP" without
  // a city is left out.
  const detalhe = juntar([pontuar(telefone, 'phone'), cidade && juntar([cidade, estado], '/')]);
  return (
    <Toque
      rotulo={juntar([nome, detalhe], ', ')}
      onPress={onPress}
      style={[estilos.linha, { borderBottomColor: tema.border }]}
    >
      <Avatar tom="marca" size={36} letras={sinalDe(cliente)} />
      <View style={{ flex: 1, gap: 2 }}>
        <View style={estilos.topo}>
          <Texto tipo="destaque" linhas={1} style={estilos.nome}>
            {nome}
          </Texto>
          <Badge size="sm" label={tipo === 'pj' ? 'PJ' : 'PF'} tom="neutro" />
        </View>
        {detalhe ? (
          <Texto tipo="legenda" linhas={1}>
            {detalhe}
          </Texto>
        ) : null}
      </View>
      <Ico name="chevron-right" size={20} color="apagado" />
    </Toque>
  );
}

/**
 * The rows pad by the same `spacing.lg` that `margem` takes away, so their content stays inset
 * while their borders run to the edges.
 */
const estilos = StyleSheet.create({
  // The list reaches the edges of its sheet.
  margem: { marginHorizontal: -spacing.lg },
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 60,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  nome: { flexShrink: 1 },
});
