import { StyleSheet, View } from 'react-native';
import { horaMin } from '@/core/horas';
import { useTom } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../aspecto';
import { Moldura } from '../pecas/Moldura';
import type { Vizinho } from './regras';

/** The strip runs from 07:00 to 20:00. */
const COMECO = 420;
const MINUTOS = 780;

function lugarNaFaixa(inicio: string, duracao: number) {
  const left = Math.max(0, ((horaMin(inicio) - COMECO) / MINUTOS) * 100);
  const width = Math.max(3, Math.min(100 - left, ((duracao * 60) / MINUTOS) * 100));
  return { left: `${left}%`, width: `${width}%` } as const;
}

/** What other quotes have booked on the chosen day. */
export function PainelDoDia({ vizinhos }: { vizinhos: readonly Vizinho[] }) {
  const tom = useTom(CORES.produto);
  if (vizinhos.length === 0) return <Aviso tom="sucesso" titulo="Dia disponível" texto="Nenhum conflito nesta data" />;
  return (
    <Moldura style={{ borderColor: tom.borda }}>
      <Linha>
        <Texto tipo="destaque">Conflitos neste dia</Texto>
        <Badge size="sm" tom={CORES.produto} label={String(vizinhos.length)} />
      </Linha>
      <Linha gap={0}>
        {[7, 9, 11, 13, 15, 17, 19].map((hora) => (
          <Texto key={hora} tipo="legenda" flex>
            {hora}h
          </Texto>
        ))}
      </Linha>
      <View style={[estilos.faixa, { backgroundColor: tom.fundo }]}>
        {vizinhos.map(({ id, inicio, duracao }) =>
          inicio ? (
            <View key={id} style={[estilos.barra, { backgroundColor: tom.cheio }, lugarNaFaixa(inicio, duracao)]}>
              <Texto tamanho="xs" cor="branco" linhas={1}>
                {inicio}
              </Texto>
            </View>
          ) : null,
        )}
      </View>
      {vizinhos.map(({ id, inicio, duracao, descricao, numero }) => (
        <Texto key={id} tipo="legenda">
          {inicio || '--:--'} ({duracao}h) — {descricao || `Orç. #${numero}`}
        </Texto>
      ))}
    </Moldura>
  );
}

const estilos = StyleSheet.create({
  faixa: { height: 24, borderRadius: radius.sm, overflow: 'hidden' },
  barra: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center', paddingLeft: 2, borderRadius: 4 },
});
