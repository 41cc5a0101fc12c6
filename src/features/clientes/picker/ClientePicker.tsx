/*
 * Lets a form pick a client in one of three ways: from the search results, from the full list, or
 * by registering a new one. All three end in `handleSelect`, which closes the sheets, stores the
 * choice and tells the host. While a client is chosen, a card stands in for the search box, and
 * clearing the card goes back through `mudarTexto` with an empty text. The text and the choice
 * live in `useEscolha`, which reconciles them with the host's `value`.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { juntar, pontuar } from '@/ui/textos/formatos';
import { Avatar } from '@/ui/widgets/Avatar';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { BotaoDoCampo, BuscaDeCliente } from './BuscaDeCliente';
import type { ClienteEscolhido } from './escolhido';
import { ListaDeClientes, sinalDe } from './ListaDeClientes';
import { NovoClienteForm } from './NovoClienteForm';

type Props = {
  value?: ClienteEscolhido | null;
  /** Told every change: a choice, a new client, a name that was only typed (`id` 0), or nothing. */
  onChange?: (cliente: ClienteEscolhido | null) => void;
  /** Told only of registered clients. */
  onSelect?: (cliente: ClienteEscolhido) => void;
  label?: string;
  placeholder?: string;
  /**
   * Shown by the search box only; the card of a chosen client does not take it.
   */
  error?: string;
  /**
   * Without it the card has no edit button.
   */
  onEditCliente?: (id: number) => void;
};

/** The client field of other records: finds a client, or registers a new one on the spot. */
export function ClientePicker({
  value,
  onChange,
  onSelect,
  label = 'Cliente',
  placeholder = 'Nome, CPF ou telefone',
  error,
  onEditCliente,
}: Props) {
  const { texto, escolhido, digitar, escolher } = useEscolha(value);
  const [naLista, setNaLista] = useState(false);
  // An object rather than the bare name, so that the plus button's empty name still opens the
  // form.
  const [novo, setNovo] = useState<{ nome: string } | null>(null);

  const mudarTexto = (digitado: string) => {
    digitar(digitado);
    const nome = digitado.trim();
    // The host gets the trimmed name, or null when only blanks are left: " Ana " is told as "Ana",
    // while the box keeps its spaces.
    onChange?.(nome ? { id: 0, nome, tipo: 'pf', documento: '', telefone: '', email: '' } : null);
  };
  const handleSelect = (cliente: ClienteEscolhido) => {
    setNaLista(false);
    setNovo(null);
    escolher(cliente);
    onChange?.(cliente);
    onSelect?.(cliente);
  };
  const cadastrar = (nome: string) => {
    Keyboard.dismiss();
    setNovo({ nome });
  };

  return (
    <View style={{ gap: spacing.sm }}>
      {label ? <Texto peso="semibold">{label}</Texto> : null}
      {escolhido ? (
        <CartaoDoEscolhido
          cliente={escolhido}
          aoEditar={onEditCliente && escolhido.id ? () => onEditCliente(escolhido.id) : undefined}
          aoLimpar={() => mudarTexto('')}
        />
      ) : (
        <BuscaDeCliente
          texto={texto}
          aoDigitar={mudarTexto}
          placeholder={placeholder}
          erro={error}
          comResultados={!novo}
          aoEscolher={handleSelect}
          aoCadastrar={cadastrar}
          aoAbrirLista={() => setNaLista(true)}
        />
      )}
      {naLista && <ListaDeClientes aoEscolher={handleSelect} aoFechar={() => setNaLista(false)} />}
      {novo && <NovoClienteForm nomeInicial={novo.nome} aoSalvar={handleSelect} aoFechar={() => setNovo(null)} />}
    </View>
  );
}

const lerValor = (value: Props['value']) => ({ texto: value?.nome ?? '', escolhido: value?.id ? value : null });

/** The field's state. It follows the host's value when that names another client, and not its echo of the typing. */
function useEscolha(value: Props['value']) {
  // Only the id is compared, and `estado.id` is the last one the host gave, not that of the
  // choice. A host that never answers therefore leaves the field to its own state.
  const id = value?.id;
  const [estado, setEstado] = useState(() => ({ id, ...lerValor(value) }));
  let atual = estado;
  if (id !== estado.id) {
    // Pasting "Ana " into an empty field makes the host answer with `id` 0 and "Ana". That matches
    // the trimmed text, so the pasted space stays; reading the value again would remove it.
    const eco = id === 0 && estado.texto.trim() === value?.nome;
    atual = eco ? { ...estado, id } : { id, ...lerValor(value) };
    // React allows a component to set its own state while rendering. Both branches store the new
    // id, so the next pass skips this block and the rendering settles.
    setEstado(atual);
  }
  return {
    ...atual,
    digitar: (texto: string) => setEstado((antes) => ({ ...antes, texto, escolhido: null })),
    escolher: (escolhido: ClienteEscolhido) =>
      setEstado((antes) => ({ ...antes, texto: escolhido.nome ?? '', escolhido })),
  };
}

type PropsDoEscolhido = { cliente: ClienteEscolhido; aoEditar: (() => void) | undefined; aoLimpar: () => void };

function CartaoDoEscolhido({ cliente, aoEditar, aoLimpar }: PropsDoEscolhido) {
  const tema = useTheme();
  const detalhe = juntar([pontuar(cliente.telefone, 'phone'), cliente.cidade]);
  return (
    <View style={[estilos.escolhido, { backgroundColor: tema.bgCard, borderColor: tema.brand }]}>
      <Avatar tom="marca" size={36} letras={sinalDe(cliente)} />
      <View style={{ flex: 1 }}>
        <TextoCortado tipo="destaque" linhas={1}>
          {cliente.nome}
        </TextoCortado>
        {detalhe ? (
          <Texto tipo="legenda" linhas={1}>
            {detalhe}
          </Texto>
        ) : null}
      </View>
      {aoEditar && <BotaoDoCampo icone="pencil-outline" rotulo="Editar cliente" cor="secundario" onPress={aoEditar} />}
      <BotaoDoCampo icone="close" rotulo="Limpar cliente" cor="secundario" onPress={aoLimpar} />
    </View>
  );
}

const estilos = StyleSheet.create({
  escolhido: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 56,
    paddingVertical: spacing.xs,
    paddingLeft: spacing.md,
    paddingRight: spacing.xs,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
