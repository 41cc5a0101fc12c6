import { StyleSheet, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { Interruptor } from '@/ui/campos/Interruptor';
import { Loading } from '@/ui/tela/Loading';
import { spacing, useTheme } from '@/ui/tema/tema';
import { soDigitos } from '@/ui/textos/mascaras';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import type { Proposta } from '../registro';

type Props = {
  itens: Proposta[] | 'lendo' | 'falhou';
  mudar: (itens: Proposta[]) => void;
  tentarDeNovo: () => void;
  observacoes: string;
  mudarObservacoes: (texto: string) => void;
};

/** What the warranty covers and for how long. */
export function ItensDaGarantia({ itens, mudar, tentarDeNovo, observacoes, mudarObservacoes }: Props) {
  if (itens === 'lendo') return <Loading />;
  if (itens === 'falhou')
    return (
      <>
        <Texto cor="secundario">Não foi possível ler os itens do orçamento.</Texto>
        <Button title="Tentar de novo" variant="outline" onPress={tentarDeNovo} />
      </>
    );
  return (
    <>
      {itens.length === 0 && <Texto cor="secundario">Nenhum item no orçamento.</Texto>}
      {itens.map((item) => (
        <Item
          key={item.orcamento_item_id}
          item={item}
          mudar={(mudanca) => mudar(itens.map((outro) => (outro === item ? { ...item, ...mudanca } : outro)))}
        />
      ))}
      <Input label="Observações da garantia" value={observacoes} onChangeText={mudarObservacoes} multiline />
    </>
  );
}

function Item({ item, mudar }: { item: Proposta; mudar: (mudanca: Partial<Proposta>) => void }) {
  const tema = useTheme();
  const { descricao, tipo, meses, tem_garantia } = item;
  const situacao = tem_garantia ? 'Com garantia' : 'Sem garantia';
  return (
    <View style={[estilos.item, { borderColor: tema.border }]}>
      <View style={estilos.linha}>
        <TextoCortado tipo="destaque" flex linhas={2}>
          {descricao}
        </TextoCortado>
        <Badge size="sm" label={tipo === 'produto' ? 'PRODUTO' : 'SERVIÇO'} tom="marca" />
      </View>
      <View style={estilos.linha}>
        <Interruptor
          naFrente
          rotulo={`${situacao}: ${descricao}`}
          valor={tem_garantia}
          aoMudar={(coberto) => mudar({ tem_garantia: coberto })}
          style={estilos.interruptor}
        >
          <Texto cor="secundario" flex>
            {situacao}
          </Texto>
        </Interruptor>
        {tem_garantia && (
          <>
            <Input
              accessibilityLabel={`Meses de garantia: ${descricao}`}
              value={meses}
              onChangeText={(texto) => mudar({ meses: soDigitos(texto) })}
              keyboardType="number-pad"
              maxLength={3}
              selectTextOnFocus
              containerStyle={estilos.meses}
              style={{ textAlign: 'center' }}
            />
            <Texto cor="secundario">meses</Texto>
          </>
        )}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  item: { gap: spacing.sm, paddingBottom: spacing.md, borderBottomWidth: StyleSheet.hairlineWidth },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 24 },
  interruptor: { flex: 1 },
  meses: { width: 72 },
});
