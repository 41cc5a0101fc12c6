import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { rotuloEntidade } from './rotulos';
import { type LinhasTravadas as Grupo, MAXIMO_DE_IDS } from './travadas';

function linha({ tabela, ids, total }: Grupo): string {
  const quantas = total === -1 ? `mais de ${MAXIMO_DE_IDS} linhas` : `${total} linha${total === 1 ? '' : 's'}`;
  return `${rotuloEntidade(tabela)}: ${quantas} · nº ${ids.join(', ')}${total === -1 ? '…' : ''}`;
}

/** Rows that no queued change carries: nobody but the user can say which version is right. */
export function LinhasTravadas({ grupos }: { grupos: readonly Grupo[] }) {
  const tema = useTheme();
  if (grupos.length === 0) return null;
  const total = grupos.reduce((soma, grupo) => soma + grupo.ids.length, 0);
  return (
    <View style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: palette.yellow }]}>
      <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>{`Paradas sem fila (${total})`}</Text>
      <Text style={[estilos.texto, { color: tema.textSecond }]}>
        Estão marcadas como alteradas neste aparelho, mas não estão na fila de envio: não sobem e também deixam de
        receber o que mudar no servidor.
      </Text>
      {grupos.map((grupo) => (
        <Text key={grupo.tabela} selectable style={[estilos.linha, { color: tema.text }]}>
          {linha(grupo)}
        </Text>
      ))}
      <Text style={[estilos.texto, { color: tema.textSecond }]}>
        Reenviar o valor daqui ou aceitar o do servidor é decisão de quem olha — aceitar o do servidor descarta a
        alteração local, então o app não faz isso sozinho.
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { marginTop: spacing.lg, padding: spacing.lg, borderRadius: radius.lg, borderWidth: 1, gap: spacing.sm },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  texto: { fontSize: fontSize.sm, lineHeight: 18 },
  linha: { fontSize: fontSize.base, lineHeight: 20 },
});
