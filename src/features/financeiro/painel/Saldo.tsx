import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { radius, spacing } from '@/ui/tema/tema';
import { fmt, plural, reaisInteiros } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { CORES, comSeta, corDoSaldo, type projetarMes } from '../regras';
import type { NumerosDoPainel } from './numeros';

const POSITIVO = ['#00818a', '#005a63'] as const;
const NEGATIVO = ['#dc2626', '#991b1b'] as const;

export const Saldo = ({ saldo, receitas, despesas, variacaoReceitas }: NumerosDoPainel) => (
  <LinearGradient
    colors={saldo >= 0 ? POSITIVO : NEGATIVO}
    start={{ x: 0, y: 0 }}
    end={{ x: 1, y: 1 }}
    style={estilos.saldo}
  >
    <Texto tipo="rotulo" cor="branco">
      SALDO DO PERÍODO
    </Texto>
    <Texto tipo="numero" cor="branco" linhas={1} adjustsFontSizeToFit style={Math.abs(saldo) < 1e6 && estilos.grande}>
      {fmt.brl(saldo)}
    </Texto>
    {variacaoReceitas !== null && (
      <Texto cor="branco" tamanho="sm" peso="semibold">{`${comSeta(variacaoReceitas)} receitas vs. anterior`}</Texto>
    )}
    <Linha quebra style={estilos.faixa}>
      <Parcela rotulo="RECEITAS" icone="trending-up" valor={receitas} />
      <Parcela rotulo="DESPESAS" icone="trending-down" valor={despesas} />
    </Linha>
  </LinearGradient>
);

const Parcela = ({ rotulo, icone, valor }: { rotulo: string; icone: NomeIcone; valor: number }) => (
  <Coluna gap={2} style={{ flexGrow: 1 }}>
    <Linha gap="xs">
      <Ico name={icone} size={16} color="branco" />
      <Texto tipo="rotulo" cor="branco">
        {rotulo}
      </Texto>
    </Linha>
    <Texto cor="branco" peso="bold">
      {fmt.brl(valor)}
    </Texto>
  </Coluna>
);

export function Projecao({ dia, dias, receitas, despesas, saldo }: NonNullable<ReturnType<typeof projetarMes>>) {
  const entra = reaisInteiros(receitas);
  const sai = reaisInteiros(despesas);
  const sobra = reaisInteiros(Math.abs(saldo));
  return (
    <View
      accessible
      aria-label={`Projeção do mês: receitas ${entra}, despesas ${sai}, saldo ${saldo < 0 ? 'negativo ' : ''}${sobra}`}
    >
      <Cartao titulo="🔮 Projeção do mês">
        <Texto tipo="legenda">{`Se o ritmo de ${plural(dia, 'dia')} continuar até o dia ${dias}. É uma estimativa, não um valor garantido.`}</Texto>
        <Dado rotulo="Receitas previstas" valor={entra} cor={CORES.entrada} />
        <Dado rotulo="Despesas previstas" valor={sai} cor={CORES.saida} />
        <Dado
          forte
          rotulo="Saldo previsto no fim do mês"
          valor={`${saldo < 0 ? '−' : ''}${sobra}`}
          cor={corDoSaldo(saldo)}
        />
        <Progresso rotulo="Dias passados do mês" parte={(dia / dias) * 100} cor="marca" />
        <Texto tipo="legenda">{`Dia ${dia} de ${dias}`}</Texto>
      </Cartao>
    </View>
  );
}

const estilos = StyleSheet.create({
  saldo: { gap: spacing.xs, padding: spacing.xl, borderRadius: radius.xl },
  grande: { fontSize: 32, lineHeight: 40 },
  faixa: { marginTop: spacing.sm, padding: spacing.md, borderRadius: radius.md, backgroundColor: 'rgba(0,0,0,.18)' },
});
