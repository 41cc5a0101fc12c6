import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { CAMPOS_COMPARADOS } from '@/sync-rules/camposComparados';
import type { CopiaDeEdicao } from '@/sync-rules/conflitos';
import { fontSize, fontWeight, radius, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import { rotuloEntidade } from './rotulos';
import { valorLegivel } from './valores';

/** What edits held before the user settled them, so that no text is lost. */
export function CopiasEdicaoOs({ copias }: { copias: readonly CopiaDeEdicao[] }) {
  const tema = useTheme();
  const marca = useMarca();
  const [aberta, setAberta] = useState<number>();
  if (copias.length === 0) return null;
  return (
    <View style={estilos.bloco}>
      <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
        Cópias anteriores das comparações
      </Text>
      <Text style={[estilos.texto, { color: tema.textSecond }]}>
        Consulte e copie o texto preservado antes das suas escolhas.
      </Text>
      {copias.map(({ id, entidade, payload }, indice) => (
        <View key={id} style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
          <Pressable
            role="button"
            aria-expanded={aberta === id}
            onPress={() => setAberta(aberta === id ? undefined : id)}
            style={estilos.abrir}
          >
            <Text style={[estilos.link, { color: marca }]}>{`Consultar cópia ${indice + 1}`}</Text>
            <Text style={[estilos.texto, { color: tema.textSecond }]}>{rotuloEntidade(entidade)}</Text>
          </Pressable>
          {aberta === id &&
            Object.entries(CAMPOS_COMPARADOS[entidade] ?? {})
              .filter(([campo]) => campo in payload && !campo.endsWith('_id'))
              .map(([campo, nome]) => (
                <Text key={campo} selectable style={[estilos.valor, { color: tema.text }]}>
                  <Text style={estilos.nome}>{`${nome}: `}</Text>
                  {valorLegivel(campo, payload[campo])}
                </Text>
              ))}
        </View>
      ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.sm, marginTop: spacing.xxl },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  texto: { fontSize: fontSize.sm, lineHeight: 18 },
  cartao: {
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.xs,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
  },
  abrir: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 44 },
  link: { flex: 1, fontSize: fontSize.base, fontWeight: fontWeight.bold },
  valor: { fontSize: fontSize.base, lineHeight: 20, marginBottom: spacing.sm },
  nome: { fontWeight: fontWeight.bold },
});
