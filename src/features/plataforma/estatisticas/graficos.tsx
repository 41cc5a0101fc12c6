/*
 * Draws the small charts of the statistics screen with plain views instead of a chart library.
 * Horizontal bars are scaled to the first row given, so their caller must put the largest first;
 * the upright ones are scaled to the highest total found.
 */
import { View } from 'react-native';
import { doisDigitos } from '@/core/numeros';
import { type Cor, useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { COR } from '../cores';
import { type Estatisticas, mesLabel } from './estatisticas';

/**
 * The label is also the React key in `Barras`, so it must be unique within one list.
 */
type Barra = { rotulo: string; total: number; cor?: Cor };

/** Even a zero shows a sliver. */
const BarraHorizontal = ({ rotulo, total, cor = 'marca', escala }: Barra & { escala: number }) => (
  <Coluna gap="xs">
    <Linha>
      <Texto flex linhas={1}>
        {rotulo}
      </Texto>
      <Texto peso="bold" cor={cor}>
        {total}
      </Texto>
    </Linha>
    <Progresso rotulo={rotulo} cor={cor} parte={Math.max(2, escala ? (100 * total) / escala : 0)} />
  </Coluna>
);

/** Scaled to the first. */
export const Barras = ({ de }: { de: Barra[] }) =>
  de.map((barra) => <BarraHorizontal key={barra.rotulo} {...barra} escala={de[0]?.total ?? 0} />);

function Pilar({ parte, altura, minimo, cor = 'marca' }: { parte: number; altura: number; minimo: number; cor?: Cor }) {
  // Height and top margin add up to `altura`, which keeps all pillars on one baseline. With
  // `altura` 52 and `minimo` 4, a share of 0.5 is 26 high under a margin of 26, a share of 0.01 is
  // raised from 0.52 to 4, and zero draws nothing.
  const height = parte > 0 ? Math.max(minimo, parte * altura) : 0;
  return (
    <View
      style={{ width: '80%', height, marginTop: altura - height, borderRadius: 2, backgroundColor: useTom(cor).cor }}
    />
  );
}

/**
 * The floor of 1 prevents a division by zero when every total is 0, and covers an empty list, for
 * which `Math.max` alone would give -Infinity.
 */
const maior = (linhas: { total: number }[]) => Math.max(1, ...linhas.map(({ total }) => total));

export const MiniBarChart = ({ meses }: { meses: Estatisticas['orcamentos']['por_mes'] }) => (
  <Linha gap={0}>
    {meses.map(({ mes, total }) => (
      <Coluna key={mes} flex centro gap="xs">
        <Pilar parte={total / maior(meses)} altura={52} minimo={4} />
        <Texto tipo="legenda" tamanho="xs" linhas={1}>
          {mesLabel(mes)}
        </Texto>
      </Coluna>
    ))}
  </Linha>
);

export function GraficoHoras({ horas }: { horas: Estatisticas['atividade']['por_hora'] }) {
  // With no rows, or only zeros, `maior` returns 1 and no row equals it, so the message below
  // appears. On a tie the earliest row in the list is the peak.
  const pico = horas.find(({ total }) => total === maior(horas));
  if (!pico)
    return <Texto tipo="legenda">Nenhuma atividade registrada ainda. Dados virão da tabela de auditoria.</Texto>;
  // `pico.total` is at least 1 here, so it can divide. Against a peak of 12, an hour with 3 is
  // 0.25 of 42, or 10.5 high.
  return (
    <>
      <Linha gap={0}>
        {horas.map(({ hora, total }) => (
          <Coluna key={hora} flex centro>
            <Pilar parte={total / pico.total} altura={42} minimo={3} cor={hora === pico.hora ? COR.laranja : 'marca'} />
          </Coluna>
        ))}
      </Linha>
      <Linha entre>
        {['00h', '06h', '12h', '18h', '23h'].map((hora) => (
          <Texto key={hora} tipo="legenda" tamanho="xs">
            {hora}
          </Texto>
        ))}
      </Linha>
      <Texto tipo="legenda">
        Pico: <Trecho peso="bold" cor={COR.laranja}>{`${doisDigitos(pico.hora)}h`}</Trecho> com {pico.total} ações
      </Texto>
    </>
  );
}
