import { FlatList, StyleSheet, View } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { fmt, juntar } from '@/ui/textos/formatos';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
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
  const carga = useCarga(listarOrcamentosSemGarantia);
  return (
    <View style={estilos.lista}>
      <Carga carga={carga}>
        {(orcamentos) => (
          <FlatList
            data={orcamentos}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <ItemDeLista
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
