import { Pressable, StyleSheet, Text, View } from 'react-native';
import { comLargura } from '@/ui/campos/LadoALado';
import { fontSize, fontWeight, radius, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import type { TipoPessoa } from '@/ui/textos/mascaras';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { TIPOS } from '../regras';

const CARTOES: readonly { tipo: TipoPessoa; documento: string; icone: NomeIcone }[] = [
  { tipo: 'pf', documento: 'CPF', icone: 'account-outline' },
  { tipo: 'pj', documento: 'CNPJ', icone: 'domain' },
];

type Props = { escolhido: TipoPessoa; aoEscolher: (tipo: TipoPessoa) => void };

/** A person or a company. */
export function CartoesDeTipo({ escolhido, aoEscolher }: Props) {
  const tema = useTheme();
  const marca = useMarca();
  return (
    <View role="radiogroup" aria-label="Tipo de pessoa" style={estilos.linha}>
      {CARTOES.map(({ tipo, documento, icone }) => {
        const ativo = tipo === escolhido;
        const cor = ativo ? marca : tema.textSecond;
        return (
          <Pressable
            key={tipo}
            role="radio"
            aria-checked={ativo}
            aria-label={TIPOS[tipo]}
            onPress={() => aoEscolher(tipo)}
            style={[
              estilos.cartao,
              comLargura(135),
              { borderColor: ativo ? marca : tema.border, backgroundColor: ativo ? `${marca}14` : tema.bgCard },
            ]}
          >
            <Ico name={icone} size={24} color={cor} />
            <View style={{ flex: 1 }}>
              <Text style={[estilos.titulo, { color: tema.text }]}>{TIPOS[tipo]}</Text>
              <Text style={{ color: tema.textSecond, fontSize: fontSize.sm }}>{documento}</Text>
            </View>
            {ativo && <Ico name="check-circle" size={18} color={marca} style={estilos.marca} />}
          </Pressable>
        );
      })}
    </View>
  );
}

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  cartao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 64,
    padding: spacing.md,
    borderWidth: 1.5,
    borderRadius: radius.lg,
  },
  titulo: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
  marca: { position: 'absolute', top: 6, right: 6 },
});
