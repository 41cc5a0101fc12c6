import { StyleSheet } from 'react-native';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

export type AcaoDaRota = { titulo: string; onPress?: () => void; principal?: boolean; disabled?: boolean };

/** The large buttons of a screen's `rodape`; a `false` among them is left out. Four stand two by two, to be hit while driving. */
export function RotaToolbar({ acoes }: { acoes: readonly (AcaoDaRota | false)[] }) {
  const tema = useTheme();
  const presentes = acoes.filter((acao) => acao !== false);
  return (
    <Linha role="toolbar" quebra>
      {presentes.map(({ titulo, onPress, principal, disabled }) => (
        <Toque
          key={titulo}
          rotulo={titulo}
          aria-busy={titulo.endsWith('…')}
          disabled={disabled}
          onPress={onPress}
          style={[
            estilos.botao,
            { flexGrow: principal ? 1.5 : 1, backgroundColor: principal ? tema.brand : tema.bgMuted },
            presentes.length > 3 && { flexBasis: '40%' },
          ]}
        >
          <Texto peso="bold" cor={principal ? 'branco' : 'texto'} exata linhas={1}>
            {titulo}
          </Texto>
        </Toque>
      ))}
    </Linha>
  );
}

const estilos = StyleSheet.create({
  botao: {
    minHeight: 48,
    maxWidth: '100%',
    paddingHorizontal: spacing.sm,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
