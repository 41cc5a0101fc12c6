import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { useDebounce } from '@/ui/campos/useDebounce';
import { useCarga } from '@/ui/tela/useCarga';
import { fontSize, fontWeight, radius, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { type ClienteEscolhido, procurarClientes } from './escolhido';
import { LinhaDaEscolha } from './ListaDeClientes';

const ESPERA_MS = 280;

type PropsDaBusca = {
  texto: string;
  aoDigitar: (texto: string) => void;
  placeholder: string;
  erro: string | undefined;
  comResultados: boolean;
  aoEscolher: (cliente: ClienteEscolhido) => void;
  aoCadastrar: (nome: string) => void;
  aoAbrirLista: () => void;
};

/** The search box of the picker, with what it finds beneath it. */
export function BuscaDeCliente({
  texto,
  aoDigitar,
  placeholder,
  erro,
  comResultados,
  aoEscolher,
  aoCadastrar,
  aoAbrirLista,
}: PropsDaBusca) {
  const tema = useTheme();
  const marca = useMarca();
  const procurado = useDebounce(texto, ESPERA_MS);
  const nome = texto.trim();
  const podeBuscar = nome.length >= 2;
  const achados = useCarga(
    async (bd) => ({ procurado, clientes: procurado.trim().length < 2 ? [] : await procurarClientes(bd, procurado) }),
    { filtros: [procurado] },
  );
  const clientes = achados.estado === 'pronto' ? achados.dados.clientes : [];
  const buscando = podeBuscar && achados.estado === 'pronto' && achados.dados.procurado !== texto;
  return (
    <View>
      <Input
        accessibilityLabel="Buscar cliente"
        value={texto}
        onChangeText={aoDigitar}
        placeholder={placeholder}
        error={erro}
        autoCapitalize="words"
        autoCorrect={false}
        returnKeyType="search"
        rowStyle={podeBuscar && !erro && { borderColor: tema.brand }}
        leftIcon={<Ico name="account-outline" size={20} color={tema.textSecond} />}
        rightIcon={
          <View style={estilos.botoes}>
            {buscando ? (
              <ActivityIndicator size="small" color={tema.brand} />
            ) : texto ? (
              <BotaoDoCampo icone="close" rotulo="Limpar cliente" cor={tema.textSecond} onPress={() => aoDigitar('')} />
            ) : null}
            <BotaoDoCampo icone="plus" rotulo="Novo cliente" cor={marca} onPress={() => aoCadastrar('')} />
            <BotaoDoCampo icone="format-list-bulleted" rotulo="Lista de clientes" cor={marca} onPress={aoAbrirLista} />
          </View>
        }
      />
      {texto === '' && (
        <Text style={[estilos.dica, { color: tema.textSecond }]}>Digite 2 ou mais letras para buscar</Text>
      )}
      {comResultados && (clientes.length > 0 || podeBuscar) && (
        <View style={[estilos.resultados, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
          {clientes.map((cliente) => (
            <LinhaDaEscolha key={cliente.id} cliente={cliente} onPress={() => aoEscolher(cliente)} />
          ))}
          {podeBuscar && (
            <Pressable
              role="button"
              onPress={() => aoCadastrar(nome)}
              style={({ pressed }) => [estilos.cadastrar, pressed && { backgroundColor: tema.bgMuted }]}
            >
              <Text style={{ color: marca, fontSize: fontSize.md }}>
                {'+ Cadastrar '}
                <Text style={{ fontWeight: fontWeight.bold }}>{nome}</Text>
                <Text style={{ color: tema.textSecond, fontSize: fontSize.sm }}>{' *novo*'}</Text>
              </Text>
            </Pressable>
          )}
        </View>
      )}
    </View>
  );
}

type PropsDoBotao = { icone: NomeIcone; rotulo: string; cor: string; onPress: () => void };

export const BotaoDoCampo = ({ icone, rotulo, cor, onPress }: PropsDoBotao) => (
  <Pressable role="button" aria-label={rotulo} hitSlop={{ top: 6, bottom: 6 }} onPress={onPress} style={estilos.botao}>
    <Ico name={icone} size={22} color={cor} />
  </Pressable>
);

const estilos = StyleSheet.create({
  botoes: { flexDirection: 'row', alignItems: 'center', marginRight: -8 },
  botao: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center' },
  dica: { fontSize: fontSize.sm, marginTop: spacing.xs, marginLeft: spacing.md },
  resultados: { marginTop: spacing.xs, borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  cadastrar: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.lg },
});
