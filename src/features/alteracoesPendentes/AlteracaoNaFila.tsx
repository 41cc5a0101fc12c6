import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import type { Alteracao } from './alteracoes';
import { feitaEm } from './detalhe';
import { rotuloEntidade } from './rotulos';

const MUDANCAS_A_VISTA = 3;

const EM_PALAVRAS: Readonly<Record<string, string>> = {
  create: 'Registro novo, feito neste aparelho.',
  delete: 'Exclusão feita neste aparelho.',
};

type Props = {
  alteracao: Alteracao;
  /** Why the change is not on its way. */
  motivo?: string;
  /** What can be done about it. */
  children: ReactNode;
};

/** One change of the queue: which record, what changed, what the service said, and what can be done. */
export function AlteracaoNaFila({ alteracao, motivo, children }: Props) {
  const tema = useTheme();
  const { entidade, operacao, criado_em, nome, mudancas } = alteracao;
  const demais = mudancas.length - MUDANCAS_A_VISTA;
  return (
    <View style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      {nome ? (
        <Text numberOfLines={2} style={[estilos.nome, { color: tema.text }]}>
          {nome}
        </Text>
      ) : null}
      <Text style={[estilos.miudo, { color: tema.textSecond }]}>{`${rotuloEntidade(entidade)} · ${operacao}`}</Text>
      {criado_em ? <Text style={[estilos.miudo, { color: tema.textSecond }]}>{feitaEm(criado_em)}</Text> : null}
      <View style={estilos.mudancas}>
        {(EM_PALAVRAS[operacao] ? [EM_PALAVRAS[operacao]] : mudancas.slice(0, MUDANCAS_A_VISTA)).map((mudanca) => (
          <Text key={mudanca} numberOfLines={3} style={[estilos.texto, { color: tema.text }]}>
            {mudanca}
          </Text>
        ))}
        {demais > 0 && (
          <Text style={[estilos.texto, { color: tema.textSecond }]}>
            {demais === 1 ? 'e mais 1 campo' : `e mais ${demais} campos`}
          </Text>
        )}
      </View>
      {motivo !== undefined && <Motivo texto={motivo} />}
      {children}
    </View>
  );
}

/** A reason may begin with a mark for the app, which people can pass over. */
function Motivo({ texto }: { texto: string }) {
  const tema = useTheme();
  const [marca = ''] = /^\[[A-Z_]+\]\s*/.exec(texto) ?? [];
  return (
    <View style={[estilos.motivo, { backgroundColor: `${palette.red}14`, borderLeftColor: palette.red }]}>
      <Text selectable style={[estilos.texto, { color: tema.text }]}>
        {marca ? <Text style={[estilos.marca, { color: tema.textSecond }]}>{marca}</Text> : null}
        {texto.slice(marca.length)}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { padding: spacing.lg, borderRadius: radius.lg, borderWidth: StyleSheet.hairlineWidth, gap: 2 },
  nome: { fontSize: fontSize.lg, fontWeight: fontWeight.bold, lineHeight: 21 },
  miudo: { fontSize: fontSize.sm, lineHeight: 17 },
  mudancas: { gap: 2, marginTop: spacing.sm },
  texto: { fontSize: fontSize.base, lineHeight: 20 },
  motivo: { marginTop: spacing.sm, padding: spacing.md, borderLeftWidth: 3, borderRadius: radius.sm },
  marca: { fontSize: fontSize.xs },
});
