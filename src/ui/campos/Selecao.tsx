import { useState } from 'react';
import { Keyboard, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { EscolhaSheet, type Opcao } from '@/ui/folhas/EscolhaSheet';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { Queixa } from './Queixa';

type Comuns = {
  label: string;
  /** Shown while nothing is chosen. */
  placeholder?: string;
  icone?: NomeIcone;
  error?: string;
  disabled?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
};

type PropsDoCampo = Comuns & { texto: string | null | undefined; onPress: () => void };

/** Looks like a field, and opens whatever chooses its value. */
export function CampoDeToque({ label, texto, placeholder, icone, error, containerStyle, ...toque }: PropsDoCampo) {
  const tema = useTheme();
  const escrito = texto || placeholder;
  return (
    <Coluna gap="xs" style={containerStyle}>
      <Toque
        {...toque}
        rotulo={juntar([label, escrito], ': ')}
        style={[estilos.campo, { backgroundColor: tema.bgInput, borderColor: error ? palette.red : tema.border }]}
      >
        {icone && <Ico name={icone} size={20} color="secundario" />}
        <View style={{ flex: 1 }}>
          <Texto tamanho={escrito ? 'sm' : 'md'} cor={error ? 'perigo' : 'secundario'} linhas={1}>
            {label}
          </Texto>
          {escrito ? (
            <Texto tamanho="md" cor={texto ? 'texto' : 'apagado'} linhas={2}>
              {escrito}
            </Texto>
          ) : null}
        </View>
        <Ico name="chevron-down" size={22} color="secundario" />
      </Toque>
      <Queixa texto={error} />
    </Coluna>
  );
}

type Props<K extends string | number> = Comuns & {
  opcoes: readonly Opcao<K>[];
  valor: K | null | undefined;
  aoMudar: (key: K) => void;
};

/** A field whose value is one of a list, chosen in a sheet. */
export function Selecao<K extends string | number>({ opcoes, valor, aoMudar, ...campo }: Props<K>) {
  const [aberta, setAberta] = useState(false);
  return (
    <>
      <CampoDeToque
        {...campo}
        texto={opcoes.find(({ key }) => key === valor)?.label}
        onPress={() => {
          Keyboard.dismiss();
          setAberta(true);
        }}
      />
      <EscolhaSheet
        visible={aberta}
        titulo={campo.label}
        opcoes={opcoes}
        selecionada={valor ?? undefined}
        onClose={() => setAberta(false)}
        onSelect={(key) => {
          setAberta(false);
          aoMudar(key);
        }}
      />
    </>
  );
}

const estilos = StyleSheet.create({
  campo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 58,
    paddingHorizontal: spacing.md,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
