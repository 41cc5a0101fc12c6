import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Folha } from './Folha';

export type Opcao<K extends string | number = string | number> = {
  key: K;
  label: string;
  descricao?: string;
  icone?: NomeIcone;
  cor?: string;
  perigo?: boolean;
};

type Props<K extends string | number> = {
  visible: boolean;
  titulo: string;
  subtitulo?: string;
  opcoes: readonly Opcao<K>[];
  selecionada?: K;
  onSelect: (key: K) => void;
  onClose: () => void;
};

/** Asks for one choice. The caller hides the sheet when it has its answer. */
export function EscolhaSheet<K extends string | number>({
  visible,
  titulo,
  subtitulo,
  opcoes,
  selecionada,
  onSelect,
  onClose,
}: Props<K>) {
  return (
    <Folha visible={visible} onClose={onClose} titulo={titulo}>
      {subtitulo ? (
        <Texto cor="apagado" linhas={2}>
          {subtitulo}
        </Texto>
      ) : null}
      <ListaDeOpcoes opcoes={opcoes} selecionada={selecionada} onSelect={onSelect} />
      <Button title="Cancelar" variant="secondary" fullWidth onPress={onClose} />
    </Folha>
  );
}

export function ListaDeOpcoes<K extends string | number>({
  opcoes,
  selecionada,
  onSelect,
}: Pick<Props<K>, 'opcoes' | 'selecionada' | 'onSelect'>) {
  return (
    <ScrollView style={estilos.lista} contentContainerStyle={estilos.conteudo}>
      {opcoes.map((opcao) => (
        <LinhaDeOpcao
          key={opcao.key}
          opcao={opcao}
          escolhida={opcao.key === selecionada}
          onPress={() => onSelect(opcao.key)}
        />
      ))}
    </ScrollView>
  );
}

/** One of the choices, with what it means. */
export function LinhaDeOpcao({ opcao, escolhida, onPress }: { opcao: Opcao; escolhida: boolean; onPress: () => void }) {
  const tema = useTheme();
  const { label, descricao, icone } = opcao;
  const cor = useTom(opcao.perigo ? 'perigo' : (opcao.cor ?? (escolhida ? 'marca' : 'texto'))).texto;
  const contorno = useContorno();
  return (
    <Pressable
      role="button"
      aria-label={descricao ? `${label}. ${descricao}` : label}
      aria-selected={escolhida}
      onPress={onPress}
      style={({ pressed }) => [
        estilos.opcao,
        { borderColor: escolhida ? tema.brand : contorno, opacity: pressed ? 0.7 : 1 },
      ]}
    >
      {escolhida && <View style={[StyleSheet.absoluteFill, { backgroundColor: tema.brand, opacity: 0.08 }]} />}
      {icone && (
        <View style={estilos.icone}>
          <View style={[StyleSheet.absoluteFill, { backgroundColor: cor, opacity: 0.12 }]} />
          <Ico name={icone} size={20} color={cor} />
        </View>
      )}
      <View style={estilos.textos}>
        <Texto tipo="destaque" cor={cor}>
          {label}
        </Texto>
        {descricao ? (
          <Texto tipo="legenda" cor="apagado">
            {descricao}
          </Texto>
        ) : null}
      </View>
      {escolhida && <Ico name="check" size={20} color="marca" />}
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  lista: { maxHeight: 380, flexShrink: 1, marginVertical: spacing.md },
  conteudo: { gap: spacing.sm },
  opcao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: 'hidden',
  },
  icone: {
    width: 36,
    height: 36,
    borderRadius: radius.sm,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  textos: { flex: 1, gap: 2 },
});
