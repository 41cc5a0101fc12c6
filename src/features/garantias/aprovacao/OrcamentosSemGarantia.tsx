import { FlatList, StyleSheet, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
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
  const { loading, podeVerValores, escopoDe } = useModuloAccess();
  const usuarioId = useAppStore((estado) => estado.user?.id ?? 0);
  const autor = escopoDe('orcamentos') === 'all' ? null : usuarioId;
  const carga = useCarga((bd) => listarOrcamentosSemGarantia(bd, autor), { assunto: [autor] });
  const valor = ({ total }: OrcamentoAprovado) => (!loading && podeVerValores ? fmt.brl(total ?? 0) : null);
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
                subtitulo={juntar([`Orçamento #${item.numero}`, item.referencia, valor(item)])}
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
