import { useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { fontSize, fontWeight, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Retrato } from '../Retrato';
import { type ClienteEscolhido, passaNoFiltro, todosOsClientes } from './escolhido';

type Props = { aoEscolher: (cliente: ClienteEscolhido) => void; aoFechar: () => void };

const SUBTITULOS = { carregando: 'Carregando...', falhou: '' };

/** Every client, to pick one. */
export function ListaDeClientes({ aoEscolher, aoFechar }: Props) {
  const carga = useCarga(todosOsClientes);
  const [filtro, setFiltro] = useState('');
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

export const sinalDe = ({ tipo }: ClienteEscolhido) => (tipo === 'pj' ? '🏢' : '👤');

type PropsDaLinha = { cliente: ClienteEscolhido; onPress: () => void };

export function LinhaDaEscolha({ cliente, onPress }: PropsDaLinha) {
  const tema = useTheme();
  const { nome, tipo, telefone, cidade, estado } = cliente;
  const detalhe = juntar([telefone, cidade && juntar([cidade, estado], '/')]);
  return (
    <Pressable
      role="button"
      aria-label={juntar([nome, detalhe], ', ')}
      onPress={onPress}
      style={({ pressed }) => [
        estilos.linha,
        { borderBottomColor: tema.border },
        pressed && { backgroundColor: tema.bgMuted },
      ]}
    >
      <Retrato tamanho={36} texto={sinalDe(cliente)} />
      <View style={{ flex: 1, gap: 2 }}>
        <View style={estilos.topo}>
          <Text numberOfLines={1} style={[estilos.nome, { color: tema.text }]}>
            {nome}
          </Text>
          <Badge size="sm" label={tipo === 'pj' ? 'PJ' : 'PF'} bg={tema.bgMuted} color={tema.textSecond} />
        </View>
        {detalhe ? (
          <Text numberOfLines={1} style={{ color: tema.textSecond, fontSize: fontSize.sm }}>
            {detalhe}
          </Text>
        ) : null}
      </View>
      <Ico name="chevron-right" size={20} color={tema.textMuted} />
    </Pressable>
  );
}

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
  nome: { flexShrink: 1, fontSize: fontSize.md, fontWeight: fontWeight.semibold },
});
