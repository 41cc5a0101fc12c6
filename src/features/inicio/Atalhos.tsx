import { memo, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { abrirNoInicio } from '@/ui/navegacao/abrir';
import { type RotaDePilha, type RotaSemParametros, useNavegacao } from '@/ui/navegacao/rotas';
import { spacing } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';

const ATALHOS: { rotulo: string; icone: NomeIcone; rota: RotaSemParametros | RotaDePilha; modulo?: string }[] = [
  { rotulo: 'Orçamentos', icone: 'file-document-outline', rota: 'Orcamentos', modulo: 'orcamentos' },
  { rotulo: 'Operações', icone: 'view-dashboard-outline', rota: 'CentralOperacoes', modulo: 'os' },
  { rotulo: 'Agenda', icone: 'calendar-blank-outline', rota: 'Agenda' },
  { rotulo: 'Meu Site', icone: 'storefront-outline', rota: 'MeuSite' },
  { rotulo: 'Projetos', icone: 'cube-outline', rota: 'Projetos' },
  { rotulo: 'Clientes', icone: 'account-multiple-outline', rota: 'Clientes', modulo: 'clientes' },
  { rotulo: 'Compras', icone: 'cart-outline', rota: 'Compras', modulo: 'compras' },
  { rotulo: 'Recibos', icone: 'receipt-text-outline', rota: 'Recibos', modulo: 'recibos' },
];

type Props = { ref: Ref<View>; temAcesso: (modulo: string) => boolean; acessoLido: boolean };

/** Until the rights are read, what depends on them keeps its place empty: nothing moves away under a finger. */
export const Atalhos = memo(({ ref, temAcesso, acessoLido }: Props) => {
  const navegacao = useNavegacao();
  return (
    <View ref={ref} collapsable={false} style={estilos.grade}>
      {ATALHOS.filter(({ modulo }) => !modulo || !acessoLido || temAcesso(modulo)).map(
        ({ rotulo, icone, rota, modulo }) =>
          modulo && !acessoLido ? (
            <Cartao key={rota} style={estilos.atalho}>
              <View style={estilos.vazio} />
            </Cartao>
          ) : (
            <Cartao key={rota} rotulo={rotulo} onPress={() => abrirNoInicio(navegacao, rota)} style={estilos.atalho}>
              <Ico name={icone} size={22} color="marca" />
              <Texto peso="semibold" linhas={1} adjustsFontSizeToFit flex>
                {rotulo}
              </Texto>
            </Cartao>
          ),
      )}
    </View>
  );
});

const estilos = StyleSheet.create({
  vazio: { height: 22 },
  grade: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  atalho: {
    flexBasis: '40%',
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
  },
});
