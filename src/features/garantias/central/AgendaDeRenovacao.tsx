import { StyleSheet, View } from 'react-native';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import type { Central } from './regras';

/** How many warranties end in each of the next months. */
export function AgendaDeRenovacao({ agenda }: Pick<Central, 'agenda'>) {
  const tema = useTheme();
  const maior = Math.max(1, ...agenda.map(({ n }) => n));
  if (!agenda.some(({ n }) => n > 0)) return null;
  return (
    <View
      accessible
      role="img"
      aria-label={`Agenda de renovação: ${agenda.map(({ rotulo, n }) => `${rotulo} ${n}`).join(', ')}`}
    >
      <Cartao titulo="Agenda de renovação" icone="calendar-refresh-outline">
        <Texto tipo="legenda">Garantias ativas que vencem nos próximos 6 meses</Texto>
        <View aria-hidden style={estilos.colunas}>
          {agenda.map(({ mes, rotulo, n }) => {
            const altura = n > 0 ? Math.max(8, Math.round((n / maior) * 100)) : 6;
            return (
              <View key={mes} style={estilos.coluna}>
                <View style={estilos.area}>
                  <View
                    style={[
                      estilos.barra,
                      { height: `${altura}%`, backgroundColor: n > 0 ? palette.brandDark : tema.border },
                    ]}
                  />
                </View>
                <Texto peso="bold">{n}</Texto>
                <Texto tamanho="xs" peso="semibold" cor="secundario">
                  {rotulo.toUpperCase()}
                </Texto>
              </View>
            );
          })}
        </View>
      </Cartao>
    </View>
  );
}

const estilos = StyleSheet.create({
  colunas: { flexDirection: 'row', gap: spacing.sm },
  coluna: { flex: 1, alignItems: 'center' },
  area: { height: 54, alignSelf: 'stretch', justifyContent: 'flex-end', marginBottom: spacing.xs },
  barra: { borderTopLeftRadius: radius.sm, borderTopRightRadius: radius.sm },
});
