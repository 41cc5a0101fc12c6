import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { primeirasLetras } from '@/ui/textos/nomes';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import type { Garantia } from '../garantias';
import { diaCurto } from '../regras';
import { ehServico, prazoDe, SeloDaGarantia } from './estado';

function contarItens(itens: Garantia['itens']): string {
  const servicos = itens.filter(ehServico).length;
  const materiais = itens.length - servicos;
  return juntar([servicos > 0 && `${servicos} serv.`, materiais > 0 && `${materiais} mat.`]) || 'Sem itens';
}

export function CartaoDaGarantia({ garantia, onPress }: { garantia: Garantia; onPress: () => void }) {
  const { dias, vencida, cor } = prazoDe(garantia.data_fim);
  const nome = garantia.cliente_nome?.trim();
  return (
    <Cartao faixa={cor} onPress={onPress} style={estilos.cartao}>
      <Avatar tom={cor} letras={primeirasLetras(nome)} />
      <View style={estilos.textos}>
        <Texto tipo="destaque" linhas={1}>
          {nome || '—'}
        </Texto>
        <Texto tipo="legenda">{contarItens(garantia.itens)}</Texto>
      </View>
      <View style={estilos.direita}>
        <SeloDaGarantia garantia={garantia} />
        {garantia.data_fim ? (
          <Texto tipo="legenda">
            <Trecho peso="bold" cor={cor}>
              {vencida ? '⚠' : `${dias}d`}
            </Trecho>
            {`  ${diaCurto(garantia.data_fim)}`}
          </Texto>
        ) : null}
      </View>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  cartao: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    rowGap: spacing.xs,
    paddingVertical: spacing.md,
  },
  // With a large system font, what stands on the right moves below the texts.
  textos: { flexGrow: 1, flexShrink: 1, flexBasis: '35%', gap: 2 },
  direita: { marginLeft: 'auto', alignItems: 'flex-end', gap: spacing.xs },
});
