import { FlatList, StyleSheet, View } from 'react-native';
import { Carga } from '../../../ui/Carga';
import { EmptyState } from '../../../ui/EmptyState';
import { Folha } from '../../../ui/Folha';
import { fmt, juntar } from '../../../ui/formatos';
import { Linha } from '../../../ui/Linha';
import { spacing } from '../../../ui/tema';
import { useCarga } from '../../../ui/useCarga';
import { listarOrcamentosSemGarantia, type OrcamentoAprovado } from '../registro';

type Props = {
  visible: boolean;
  onClose: () => void;
  aoEscolher: (orcamento: OrcamentoAprovado) => void;
};

/** The approved quotes whose warranty nobody has registered yet. */
export const OrcamentosSemGarantia = ({ visible, onClose, aoEscolher }: Props) => (
  <Folha visible={visible} onClose={onClose} titulo="Registrar garantia">
    <Lista aoEscolher={aoEscolher} />
  </Folha>
);

function Lista({ aoEscolher }: Pick<Props, 'aoEscolher'>) {
  const carga = useCarga(listarOrcamentosSemGarantia, []);
  return (
    <View style={estilos.lista}>
      <Carga carga={carga}>
        {(orcamentos) => (
          <FlatList
            data={orcamentos}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <Linha
                titulo={item.cliente_nome || '—'}
                subtitulo={juntar([`Orçamento #${item.numero}`, item.referencia, fmt.brl(item.total ?? 0)])}
                onPress={() => aoEscolher(item)}
              />
            )}
            ListEmptyComponent={
              <EmptyState
                iconName="shield-check-outline"
                title="Tudo em dia"
                description="Nenhum orçamento aprovado espera por uma garantia."
              />
            }
          />
        )}
      </Carga>
    </View>
  );
}

const estilos = StyleSheet.create({ lista: { flexShrink: 1, minHeight: 240, marginHorizontal: -spacing.lg } });
