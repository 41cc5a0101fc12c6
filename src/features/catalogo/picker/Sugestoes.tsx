import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useContorno } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque, type ToqueProps } from '@/ui/widgets/Toque';

/** What a field offers, beneath it. With `aoFechar` its last row closes it. */
export function Sugestoes({ children, aoFechar }: { children: ReactNode; aoFechar?: () => void }) {
  const cores = { backgroundColor: useTheme().bgCard, borderColor: useContorno() };
  return (
    <View style={[estilos.caixa, cores]}>
      {children}
      {aoFechar && (
        <Sugestao onPress={aoFechar}>
          <Texto cor="secundario" peso="semibold" centro flex>
            Fechar
          </Texto>
        </Sugestao>
      )}
    </View>
  );
}

/** One of its rows; without `onPress`, a remark. */
export function Sugestao(toque: ToqueProps) {
  const estilo = [estilos.linha, { borderColor: useContorno() }];
  return toque.onPress ? <Toque {...toque} style={estilo} /> : <View style={estilo}>{toque.children}</View>;
}

const estilos = StyleSheet.create({
  caixa: { borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: ALVO,
    marginTop: -StyleSheet.hairlineWidth,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
