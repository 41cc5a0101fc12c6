import { useState } from 'react';
import { FlatList, Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { comOsUmaVez } from '@/registros/numeros';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Tela } from '@/ui/tela/Tela';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Avatar } from '@/ui/widgets/Avatar';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Texto } from '@/ui/widgets/Texto';
import type { ResultadoBusca } from './busca';
import { TIPOS_BUSCA, type TipoDeResultado } from './tipos';
import { useBusca } from './useBusca';

const DICA = 'Procure por cliente, número de orçamento, OS, recibo, item do catálogo…';

/** Searches all modules at once. */
export function BuscaScreen() {
  const tema = useTheme();
  const [digitado, setDigitado] = useState('');
  const { texto, curto, resultados, buscando, completa, semConexao } = useBusca(digitado);
  const vazio = curto ? DICA : completa ? `Nada encontrado para “${texto}”.` : '';
  return (
    <Tela>
      <Campo digitado={digitado} aoDigitar={setDigitado} buscando={buscando} />
      <View aria-live="polite" collapsable={false}>
        {semConexao && (
          <Texto tipo="legenda" style={[estilos.aviso, { backgroundColor: tema.bgMuted }]}>
            Sem conexão: mostrando só o que já está no aparelho.
          </Texto>
        )}
      </View>
      <FlatList
        data={resultados}
        keyExtractor={({ tipo, titulo }, i) => `${tipo}|${titulo}|${i}`}
        renderItem={({ item }) => <Resultado resultado={item} />}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingBottom: spacing.lg }}
        ListEmptyComponent={
          <Texto cor="secundario" centro anuncia style={estilos.vazio}>
            {vazio}
          </Texto>
        }
      />
    </Tela>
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
      <BotaoDaBarra icone="arrow-left" rotulo="Voltar" onPress={goBack} />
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
      titulo={comOsUmaVez(titulo)}
      subtitulo={sub ? `${rotulo} · ${sub}` : rotulo}
      esquerda={<Avatar quadrado icone={icone} size={34} />}
      direita={<Ico name="chevron-right" size={20} color="apagado" />}
      onPress={abrir}
    />
  );
}

const estilos = StyleSheet.create({
  topo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingLeft: 6,
    paddingRight: spacing.lg,
    paddingBottom: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  campo: { flex: 1 },
  aviso: { paddingHorizontal: spacing.lg, paddingVertical: 10 },
  vazio: { padding: spacing['3xl'] },
});
