/*
 * Collects the small cards that surround the timetable: breaks and end of day, stops left out of
 * the route, and planned against actual driving. They are pure views of the props they receive,
 * and the parent decides when each appears. `Medida` is the shared box for a figure with its note,
 * also used by the comparison of orders.
 */
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { fmtMin } from '@/ui/textos/duracoes';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dobra } from '@/ui/widgets/Dobra';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { fmtKm } from '../formatos';
import { chaveParada, type ParadaRota } from '../paradas';
import type { CronogramaRota, MedidaCronograma } from '../planejar/plano';
import type { Realizado } from './realizado';

/** One of two distances side by side. */
export const Medida = ({ titulo, valor, nota }: Record<'titulo' | 'valor' | 'nota', string>) => (
  <Coluna flex gap={2} style={{ padding: spacing.sm, borderRadius: radius.md, backgroundColor: useTheme().bgMuted }}>
    <Texto tipo="legenda" peso="bold" cor="texto">
      {titulo}
    </Texto>
    <Texto tipo="titulo">{valor}</Texto>
    <Texto tipo="legenda" cor="texto">
      {nota}
    </Texto>
  </Coluna>
);

/**
 * Shows the lunch break and the return from the schedule, then the estimated end. A schedule
 * without items still shows the end, because `itens` defaults to an empty list.
 */
export function Pausas({ cronograma: { itens = [], totais } }: { cronograma: CronogramaRota }) {
  // With `flatMap`, a string becomes one line and an empty array drops the item, so items that are
  // neither lunch nor return disappear without a second filter.
  const linhas = itens.flatMap(({ tipo, inicio, fim, rotulo, chegada, km }) => {
    if (tipo === 'almoco') return juntar([`Almoço ${inicio}–${fim}`, rotulo]);
    return tipo === 'retorno' ? juntar([`Destino final ${chegada ?? ''}`, rotulo, fmtKm(km)]) : [];
  });
  return (
    <Cartao titulo="Pausas e término do dia" icone="clock-outline">
      {linhas.map((linha) => (
        <Texto key={linha}>{linha}</Texto>
      ))}
      <Texto peso="bold">{`Término estimado: ${totais.termino}`}</Texto>
    </Cartao>
  );
}

/**
 * Lists the stops that could not be placed on the map. The parent mounts it only when there is at
 * least one, and tapping a stop hands it back through `aoAbrir` so its address can be corrected.
 */
export const ForaDaRota = ({
  paradas,
  aoAbrir,
}: {
  /**
   * Read-only, since the card only displays the list and the route keeps ownership of it.
   */
  paradas: readonly ParadaRota[];
  aoAbrir: (parada: ParadaRota) => void;
}) => (
  <Cartao faixa="aviso">
    <Coluna gap={2}>
      <Texto tipo="destaque" role="heading">
        {plural(paradas.length, 'atendimento ficou fora da rota', 'atendimentos ficaram fora da rota')}
      </Texto>
      <Texto tipo="legenda">Sem endereço localizado no mapa, não entram na conta de km nem de tempo.</Texto>
    </Coluna>
    {paradas.map((parada) => (
      <Toque key={chaveParada(parada)} onPress={() => aoAbrir(parada)}>
        <Texto peso="semibold">{juntar([parada.hora, parada.cliente || parada.numero || parada.titulo])}</Texto>
        <Texto cor="secundario">{parada.endereco || 'Endereço não informado'}</Texto>
        <Texto cor="marca" peso="bold">
          Revisar endereço
        </Texto>
      </Toque>
    ))}
  </Cartao>
);

/**
 * Sets the planned drive beside the recorded one inside a fold. Drives that were ended
 * automatically are not listed one by one; a notice gives their number when it is above zero.
 */
export function PlanejadoERealizado({
  medida,
  realizado,
}: {
  /**
   * May be undefined when nothing has been measured; the planned side then shows a dash and an
   * empty note, while the actual side is still filled in.
   */
  medida: MedidaCronograma | undefined;
  realizado: Realizado;
}) {
  // `minutos` goes with `km` in the actual box, and `trechos` and `expirados` are counts that pick
  // the singular or plural text.
  const { km, minutos, trechos, expirados } = realizado;
  return (
    <Dobra titulo="Planejado e realizado" icone="speedometer">
      <Linha style={{ alignItems: 'stretch' }}>
        <Medida
          titulo="PLANEJADO"
          valor={medida ? fmtKm(medida.km) : '—'}
          nota={medida ? fmtMin(medida.minutos) : ''}
        />
        <Medida titulo="REALIZADO" valor={fmtKm(km)} nota={`${fmtMin(minutos)} · ${plural(trechos, 'trecho')}`} />
      </Linha>
      {expirados > 0 && (
        <Aviso
          tom="aviso"
          texto={plural(
            expirados,
            'deslocamento encerrado automaticamente. Esse tempo não entra na comparação.',
            'deslocamentos encerrados automaticamente. Esses tempos não entram na comparação.',
          )}
        />
      )}
    </Dobra>
  );
}
