import { StyleSheet, View } from 'react-native';
import { comLargura } from '@/ui/campos/LadoALado';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import type { TipoPessoa } from '@/ui/textos/mascaras';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { TIPOS } from '../regras';

const CARTOES: readonly { tipo: TipoPessoa; documento: string; icone: NomeIcone }[] = [
  { tipo: 'pf', documento: 'CPF', icone: 'account-outline' },
  { tipo: 'pj', documento: 'CNPJ', icone: 'domain' },
];

type Props = { escolhido: TipoPessoa; aoEscolher: (tipo: TipoPessoa) => void };

/** A person or a company. */
export function CartoesDeTipo({ escolhido, aoEscolher }: Props) {
  const tema = useTheme();
  const { texto: marca, fundo } = useTom('marca');
  return (
    <View role="radiogroup" aria-label="Tipo de pessoa" style={estilos.linha}>
      {CARTOES.map(({ tipo, documento, icone }) => {
        const ativo = tipo === escolhido;
        const cor = ativo ? marca : tema.textSecond;
        return (
          <Toque
            key={tipo}
            role="radio"
            aria-checked={ativo}
            rotulo={TIPOS[tipo]}
            onPress={() => aoEscolher(tipo)}
            style={[
              estilos.cartao,
              comLargura(135),
              { borderColor: ativo ? marca : tema.border, backgroundColor: ativo ? fundo : tema.bgCard },
            ]}
          >
            <Ico name={icone} size={24} color={cor} />
            <View style={{ flex: 1 }}>
              <Texto peso="bold">{TIPOS[tipo]}</Texto>
              <Texto tipo="legenda">{documento}</Texto>
            </View>
            {ativo && <Ico name="check-circle" size={18} color="marca" style={estilos.marca} />}
          </Toque>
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
  marca: { position: 'absolute', top: 6, right: 6 },
});
