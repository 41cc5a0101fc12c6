import { ActivityIndicator, StyleSheet } from 'react-native';
import { Caixa } from '@/ui/folhas/Caixa';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';

export type Andamento = { atual: number; total: number };

/** Over everything while contacts become clients. */
export function AndamentoDaImportacao({ atual, total }: Andamento) {
  const tema = useTheme();
  return (
    <Caixa style={estilos.caixa}>
      <ActivityIndicator size="large" color={tema.brand} />
      <Texto tamanho="lg" peso="bold">
        Importando contatos...
      </Texto>
      <Texto cor="secundario">{`${atual} de ${total}`}</Texto>
      <Progresso rotulo="Contatos importados" parte={(100 * atual) / total} altura={8} />
    </Caixa>
  );
}

const estilos = StyleSheet.create({
  caixa: { alignItems: 'center', padding: spacing.xxl },
});
