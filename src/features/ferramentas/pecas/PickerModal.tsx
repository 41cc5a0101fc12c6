/*
 * Shows a labelled field with the current choice and, when tapped, a sheet that lists the options.
 * The open state lives here, while the chosen value belongs to the parent: a tap on a row sends
 * its value through `onChange` and closes the sheet, and the field changes once the parent passes
 * the new `value` back. Each row is drawn in the accent of the surrounding category and can report
 * its position, which lets the list scroll to the current choice.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { useAcento } from './acento';
import { Rotulo } from './Cartao';

/**
 * `value` doubles as the React key of its row, so it must be distinct within one list; `desc` adds
 * a muted second line.
 */
type Opcao<T> = { label: string; value: T; desc?: string };

type Props<T> = { label: string; value: T; options: Opcao<T>[]; onChange: (value: T) => void };

/** One of many, from a sheet. */
export function PickerModal<T extends string | number>({ label, value, options, onChange }: Props<T>) {
  const tema = useTheme();
  const { height } = useWindowDimensions();
  const [aberto, setAberto] = useState(false);
  // Points at the list while it is mounted. A chosen row laid out at y = 600 scrolls it to 480,
  // which keeps 120 units of earlier rows in sight above.
  const lista = useRef<ScrollView>(null);
  // The match is by `===`, so a value of '450' would not find the option 450. With no match the
  // field shows its muted placeholder, no row is marked and the list does not scroll.
  const escolhida = options.find((opcao) => opcao.value === value);
  const fechar = () => setAberto(false);
  return (
    <View style={estilos.bloco}>
      <Rotulo texto={label} />
      <Toque
        rotulo={`${label}: ${escolhida?.label ?? 'Selecionar'}`}
        onPress={() => setAberto(true)}
        style={[estilos.campo, { backgroundColor: tema.bgInput, borderColor: tema.border }]}
      >
        <Texto tamanho="lg" peso="medium" cor={escolhida ? 'texto' : 'apagado'} linhas={2} style={estilos.texto}>
          {escolhida?.label ?? 'Selecionar...'}
        </Texto>
        <Ico name="chevron-down" size={22} color="secundario" />
      </Toque>
      <Folha visible={aberto} onClose={fechar} titulo={label} veuFecha={false}>
        <ScrollView ref={lista} style={{ flexShrink: 1, maxHeight: height * 0.78 - 130 }}>
          {options.map((opcao) => (
            <Linha
              key={opcao.value}
              opcao={opcao}
              escolhida={opcao === escolhida}
              // A long list opens where its choice stands.
              onLayout={
                opcao === escolhida ? (y) => lista.current?.scrollTo({ y: y - 120, animated: false }) : undefined
              }
              onPress={() => {
                // Runs for the current choice too, so the parent may receive an unchanged value.
                onChange(opcao.value);
                fechar();
              }}
            />
          ))}
        </ScrollView>
        <Button title="Cancelar" variant="secondary" fullWidth onPress={fechar} style={estilos.cancelar} />
      </Folha>
    </View>
  );
}

type PropsLinha = {
  opcao: Opcao<string | number>;
  escolhida: boolean;
  onPress: () => void;
  onLayout?: (y: number) => void;
};

function Linha({ opcao, escolhida, onPress, onLayout }: PropsLinha) {
  const tema = useTheme();
  // `cor` gets `0d` appended as a hex alpha, about 5% (13/255), so it has to be a six-digit hex
  // colour; `texto` is the shade readable on the current theme.
  const { cor, texto } = useAcento();
  return (
    <Toque
      aria-selected={escolhida}
      onPress={onPress}
      onLayout={onLayout && (({ nativeEvent }) => onLayout(nativeEvent.layout.y))}
      style={[estilos.opcao, { borderBottomColor: tema.border, backgroundColor: escolhida ? `${cor}0d` : undefined }]}
    >
      <View style={estilos.textos}>
        <Texto
          tamanho="lg"
          peso="medium"
          style={[estilos.texto, escolhida ? { color: texto, fontWeight: fontWeight.bold } : { color: tema.text }]}
        >
          {opcao.label}
        </Texto>
        {opcao.desc ? (
          <Texto tipo="legenda" cor="apagado">
            {opcao.desc}
          </Texto>
        ) : null}
      </View>
      {escolhida && <Ico name="check" size={20} color={texto} />}
    </Toque>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.sm },
  campo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  texto: { flexShrink: 1, flexGrow: 1 },
  opcao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  textos: { flex: 1, gap: 2 },
  cancelar: { marginTop: spacing.md },
});
