import { StyleSheet, View } from 'react-native';
import { comOpacidade, useContorno, useCor } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { type Bloco, DIA_DA_REGUA as DIA, hh, LARANJA } from './equipes';

type Props = { blocos: readonly Bloco[]; cor: string; pedido?: Bloco; agora?: number; conflito?: boolean };

const posicao = (minuto: number) => Math.min(100, Math.max(0, ((minuto - DIA.ini) / (DIA.fim - DIA.ini)) * 100));
const trecho = ({ ini, fim }: Bloco) =>
  ({ left: `${posicao(ini)}%`, width: `${Math.max(1.5, posicao(fim) - posicao(ini))}%` }) as const;

/** A day as one track: what is taken, the time that is asked for, and now. */
export function ReguaDia({ blocos, cor, pedido, agora = 0, conflito }: Props) {
  const texto = useCor('texto');
  const ocupado = blocos.map(({ ini, fim }) => `${hh(ini)} às ${hh(fim)}`).join(', ');
  const doPedido = conflito ? { borderColor: LARANJA } : { borderColor: cor, backgroundColor: comOpacidade(cor, 0.13) };
  return (
    <Coluna gap={4} accessible role="img" aria-label={ocupado ? `Ocupado: ${ocupado}` : 'Dia livre'}>
      <View style={[estilos.trilho, { backgroundColor: useContorno() }]}>
        {blocos
          .filter(({ ini, fim }) => fim > DIA.ini && ini < DIA.fim)
          .map((bloco) => (
            <View key={bloco.ini} style={[estilos.bloco, trecho(bloco), { backgroundColor: cor }]} />
          ))}
        {pedido && <View style={[estilos.pedido, trecho(pedido), doPedido]} />}
        {agora > DIA.ini && agora < DIA.fim && (
          <View style={[estilos.agora, { left: `${posicao(agora)}%`, backgroundColor: texto }]} />
        )}
      </View>
      <Linha entre>
        {['7h', '13h', '19h'].map((hora) => (
          <Texto key={hora} tamanho="xs" cor="apagado">
            {hora}
          </Texto>
        ))}
      </Linha>
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  trilho: { height: 8, marginTop: 4, borderRadius: 4 },
  bloco: { position: 'absolute', top: 0, bottom: 0, borderRadius: 4 },
  pedido: { position: 'absolute', top: -4, bottom: -4, borderWidth: 2, borderRadius: 5 },
  agora: { position: 'absolute', top: -3, bottom: -3, width: 2 },
});
