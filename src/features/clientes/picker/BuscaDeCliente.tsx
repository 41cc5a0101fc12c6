/*
 * Draws the search box for a client and, beneath it, up to eight matches and a row that registers
 * the typed name. The caller owns the text: each key goes out through `aoDigitar` and returns as
 * `texto`, and a debounced copy of it drives the database load. Each answer carries the text it
 * was loaded for, which tells a fresh result from an old one. Choosing, registering and opening
 * the full list are left to the caller's callbacks.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { useDebounce } from '@/ui/campos/useDebounce';
import { useCarga } from '@/ui/tela/useCarga';
import { fontSize, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type ClienteEscolhido, procurarClientes } from './escolhido';
import { LinhaDaEscolha } from './ListaDeClientes';

/**
 * Milliseconds that the search lags behind the typing; the box itself does not wait.
 */
const ESPERA_MS = 280;

type PropsDaBusca = {
  texto: string;
  aoDigitar: (texto: string) => void;
  placeholder: string;
  erro: string | undefined;
  /**
   * False hides both the matches and the register row; the picker does so while its new-client
   * form is open.
   */
  comResultados: boolean;
  aoEscolher: (cliente: ClienteEscolhido) => void;
  /**
   * Gets the trimmed text from the register row, but an empty name from the plus button.
   */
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
  const procurado = useDebounce(texto, ESPERA_MS);
  const nome = texto.trim();
  const podeBuscar = nome.length >= 2;
  // Below two letters it answers with an empty list and leaves the database alone. The length is
  // checked here again because the debounced text can differ from the current one.
  const achados = useCarga(
    async (bd) => ({ procurado, clientes: procurado.trim().length < 2 ? [] : await procurarClientes(bd, procurado) }),
    { filtros: [procurado] },
  );
  const clientes = achados.estado === 'pronto' ? achados.dados.clientes : [];
  // With "Ana" in the box and the answer to "An" loaded, this is true and the spinner takes the
  // place of the clear button. A failed load is not 'pronto', so it does not leave the spinner
  // turning.
  const buscando = podeBuscar && achados.estado === 'pronto' && achados.dados.procurado !== texto;
  // The register row needs only two letters, so it shows even when nobody is found.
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
        leftIcon={<Ico name="account-outline" size={20} color="secundario" />}
        rightIcon={
          <View style={estilos.botoes}>
            {buscando ? (
              <ActivityIndicator size="small" color={tema.brand} />
            ) : texto ? (
              <BotaoDoCampo icone="close" rotulo="Limpar cliente" cor="secundario" onPress={() => aoDigitar('')} />
            ) : null}
            <BotaoDoCampo icone="plus" rotulo="Novo cliente" cor="marca" onPress={() => aoCadastrar('')} />
            <BotaoDoCampo icone="format-list-bulleted" rotulo="Lista de clientes" cor="marca" onPress={aoAbrirLista} />
          </View>
        }
      />
      {texto === '' && (
        <Texto tipo="legenda" style={estilos.dica}>
          Digite 2 ou mais letras para buscar
        </Texto>
      )}
      {comResultados && (clientes.length > 0 || podeBuscar) && (
        <View style={[estilos.resultados, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
          {clientes.map((cliente) => (
            <LinhaDaEscolha key={cliente.id} cliente={cliente} onPress={() => aoEscolher(cliente)} />
          ))}
          {podeBuscar && (
            <Toque onPress={() => aoCadastrar(nome)} style={estilos.cadastrar}>
              <Texto tamanho="md" cor="marca">
                {'+ Cadastrar '}
                <Trecho peso="bold">{nome}</Trecho>
                <Trecho cor="secundario" style={{ fontSize: fontSize.sm }}>
                  {' *novo*'}
                </Trecho>
              </Texto>
            </Toque>
          )}
        </View>
      )}
    </View>
  );
}

type PropsDoBotao = { icone: NomeIcone; rotulo: string; cor: string; onPress: () => void };

export const BotaoDoCampo = ({ icone, rotulo, cor, onPress }: PropsDoBotao) => (
  <Toque rotulo={rotulo} onPress={onPress} style={estilos.botao}>
    <Ico name={icone} size={22} color={cor} />
  </Toque>
);

/**
 * The 22 icon in a 36 button leaves 7 around it, which `marginRight` offsets at the right edge.
 */
const estilos = StyleSheet.create({
  botoes: { flexDirection: 'row', alignItems: 'center', marginRight: -8 },
  botao: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center' },
  dica: { marginTop: spacing.xs, marginLeft: spacing.md },
  resultados: { marginTop: spacing.xs, borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  cadastrar: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.lg },
});
