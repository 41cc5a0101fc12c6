import { useState } from 'react';
import { FlatList, Keyboard, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fontSize, palette, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import type { ResultadoBusca } from './busca';
import { TIPOS_BUSCA, type TipoDeResultado } from './tipos';
import { useBusca } from './useBusca';

const DICA = 'Procure por cliente, número de orçamento, OS, recibo, item do catálogo…';

/** Searches all modules at once. */
export function BuscaScreen() {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const [digitado, setDigitado] = useState('');
  const { texto, curto, resultados, buscando, completa, semConexao } = useBusca(digitado);
  const vazio = curto ? DICA : completa ? `Nada encontrado para “${texto}”.` : '';
  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <Campo digitado={digitado} aoDigitar={setDigitado} buscando={buscando} />
      <View aria-live="polite">
        {semConexao && (
          <Text style={[estilos.aviso, { color: tema.textSecond, backgroundColor: tema.bgMuted }]}>
            Sem conexão: mostrando só o que já está no aparelho.
          </Text>
        )}
      </View>
      <FlatList
        data={resultados}
        keyExtractor={({ tipo, titulo }, i) => `${tipo}|${titulo}|${i}`}
        renderItem={({ item }) => <Resultado resultado={item} />}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingBottom: bottom + spacing.lg }}
        ListEmptyComponent={
          <Text accessibilityLiveRegion="polite" style={[estilos.vazio, { color: tema.textSecond }]}>
            {vazio}
          </Text>
        }
      />
    </View>
  );
}

type PropsDoCampo = { digitado: string; aoDigitar: (texto: string) => void; buscando: boolean };

function Campo({ digitado, aoDigitar, buscando }: PropsDoCampo) {
  const tema = useTheme();
  const { top } = useSafeAreaInsets();
  const { goBack } = useNavegacao();
  return (
    <View
      style={[estilos.topo, { paddingTop: top + spacing.sm, backgroundColor: tema.bgCard, borderColor: tema.border }]}
    >
      <Pressable role="button" aria-label="Voltar" onPress={goBack} style={estilos.botao}>
        <Ico name="arrow-left" size={24} />
      </Pressable>
      <EntradaDeBusca
        autoFocus
        value={digitado}
        onChangeText={aoDigitar}
        buscando={buscando}
        placeholder="Buscar em tudo"
        accessibilityLabel="Buscar em todos os módulos"
        containerStyle={estilos.campo}
      />
    </View>
  );
}

function Resultado({ resultado: { tipo, titulo, sub } }: { resultado: ResultadoBusca }) {
  const tema = useTheme();
  const { navigate } = useNavegacao();
  const abrirTela = useAbrir();
  const { rotulo, icone, tela, lista }: TipoDeResultado = TIPOS_BUSCA[tipo];
  const abrir = () => {
    Keyboard.dismiss();
    if (lista) abrirTela(lista);
    else navigate(tela);
  };
  return (
    <ItemDeLista
      compacta
      // The numbers of most orders begin with the same word.
      titulo={titulo.replace(/^OS OS[\s-]*/i, 'OS ')}
      subtitulo={sub ? `${rotulo} · ${sub}` : rotulo}
      esquerda={
        <View style={estilos.icone}>
          <Ico name={icone} size={18} color={palette.white} />
        </View>
      }
      direita={<Ico name="chevron-right" size={20} color={tema.textMuted} />}
      onPress={abrir}
    />
  );
}

const estilos = StyleSheet.create({
  topo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingRight: spacing.lg,
    paddingBottom: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  botao: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  campo: { flex: 1 },
  aviso: { paddingHorizontal: spacing.lg, paddingVertical: 10, fontSize: fontSize.sm },
  vazio: { padding: spacing['3xl'], fontSize: fontSize.base, lineHeight: 20, textAlign: 'center' },
  icone: {
    width: 30,
    height: 30,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.brand,
  },
});
