/*
 * Shows the sort orders of ORDENS as a radio list in a sheet and reports the one pressed.
 */
import { StyleSheet } from 'react-native';
import { Caixa } from '@/ui/folhas/Caixa';
import { fontWeight, spacing } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { ORDENS, type Ordem } from './consulta';

/**
 * Choosing an order calls aoEscolher alone; a parent that wants the sheet gone must then set
 * visible to false itself. aoFechar answers the sheet's own request to close.
 */
type Props = { visible: boolean; escolhida: Ordem; aoEscolher: (ordem: Ordem) => void; aoFechar: () => void };

export function Ordenacao({ visible, escolhida, aoEscolher, aoFechar }: Props) {
  return (
    <Caixa visible={visible} onClose={aoFechar} style={estilos.caixa}>
      <Texto tamanho="lg" peso="bold" role="heading" style={estilos.titulo}>
        Ordenar por
      </Texto>
      {ORDENS.map(({ chave, rotulo }) => {
        // The chosen order is told three ways: aria-checked, bold type and a tick. Unchosen labels
        // start with spaces in place of the tick, to keep the texts roughly in line.
        const marcada = chave === escolhida;
        return (
          <Toque
            key={chave}
            role="radio"
            aria-checked={marcada}
            rotulo={rotulo}
            onPress={() => aoEscolher(chave)}
            style={estilos.opcao}
          >
            <Texto tamanho="md" style={marcada && { fontWeight: fontWeight.bold }}>
              {`${marcada ? '✓  ' : '     '}${rotulo}`}
            </Texto>
          </Toque>
        );
      })}
    </Caixa>
  );
}

const estilos = StyleSheet.create({
  caixa: { gap: 0, paddingHorizontal: 0, paddingVertical: spacing.lg },
  titulo: { paddingHorizontal: spacing.xl, marginBottom: spacing.sm },
  opcao: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.xl },
});
