/*
 * Turns the plan into map markers and a line, and frames them once the map is ready. The camera
 * moves again only when the way, the stops or the origin change, not when the live vehicle does.
 */
import { useEffect, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { temCoordenada } from '@/core/distancias';
import { Mapa } from '@/platform/mapa';
import type { ControleMapa, Marcador, Ponto } from '@/platform/mapa.tipos';
import { palette, radius } from '@/ui/tema/tema';
import { BRASIL, noMapa, PinoServico, VeiculoEscada } from '../marcadores';
import type { Plano } from './usePlano';
import { useVeiculo } from './usePosicao';

/** The stops by their numbers, the planned way between them, and where the technician is. */
export function MapaDoDia({ plano: { paradas, rota, medida }, comVeiculo }: { plano: Plano; comVeiculo: boolean }) {
  const { width, height } = useWindowDimensions();
  const veiculo = useVeiculo(comVeiculo);
  const origem = rota?.origem;
  // Each measured point is a latitude and longitude pair, in that order; without a measurement the
  // way is empty and no line is drawn.
  const caminho = medida?.pontos.map(([latitude, longitude]) => ({ latitude, longitude })) ?? [];
  const lugares = paradas.filter((parada) => temCoordenada(parada)).map(noMapa);

  const mapa = useRef<ControleMapa>(null);
  const [pronto, setPronto] = useState(false);
  // The arrays are rebuilt on each render, so their text serves as the effect's dependency and
  // stays equal while the values do. The way is preferred over the stops, and the origin is added
  // to either.
  const aMostrar = JSON.stringify([...(caminho.length > 0 ? caminho : lugares), ...(origem ? [noMapa(origem)] : [])]);
  useEffect(() => {
    const pontos: Ponto[] = pronto ? JSON.parse(aMostrar) : [];
    // Two or more points are framed with a margin, a single one is centred, and none leaves the
    // camera alone.
    if (pontos.length > 1) mapa.current?.enquadrar(pontos, { vertical: 45, horizontal: 35 });
    else if (pontos[0]) mapa.current?.irPara(pontos[0], 0.025);
  }, [pronto, aMostrar]);

  // Numbers are given before stops without coordinates are dropped, so they agree with the
  // timetable: if the second of three has none, the pins read 1 and 3.
  const marcadores = paradas.flatMap((parada, i): Marcador[] => {
    const titulo = `${i + 1}. ${parada.cliente || parada.numero || ''}`;
    const pino = {
      id: `parada-${i}`,
      titulo,
      descricao: parada.titulo ?? undefined,
      desenho: PinoServico({ numero: i + 1 }),
    };
    return temCoordenada(parada) ? [{ ...pino, ...noMapa(parada) }] : [];
  });
  // A recent position is drawn as a vehicle and other origins as a start pin, except
  // 'gps_aparelho', which gets no marker here.
  if (origem?.fonte === 'posicao_recente')
    marcadores.push({
      id: 'tecnico',
      ...noMapa(origem),
      titulo: origem.rotulo || 'Partida',
      desenho: VeiculoEscada(),
      rumo: 0,
    });
  else if (origem && origem.fonte !== 'gps_aparelho')
    marcadores.push({
      id: 'inicio',
      ...noMapa(origem),
      titulo: 'Início',
      descricao: origem.rotulo,
      cor: palette.neutral500,
    });
  if (veiculo) marcadores.push({ id: 'veiculo', ...veiculo, titulo: 'Meu veículo', desenho: VeiculoEscada() });

  // Narrow windows get a fixed 200. From a width of 600 on, it is 30% of the height up to 320: a
  // height of 800 gives 240, and 1200 would give 360 but is held at 320.
  const altura = width < 600 ? 200 : Math.min(320, Math.round(height * 0.3));
  return (
    <View style={{ height: altura, borderRadius: radius.lg, overflow: 'hidden' }}>
      <Mapa
        ref={mapa}
        centro={lugares[0] ?? (origem ? noMapa(origem) : BRASIL)}
        vao={0.12}
        marcadores={marcadores}
        linhas={caminho.length > 1 ? [{ id: 'percurso', pontos: caminho, cor: palette.brand }] : []}
        aoFicarPronto={() => setPronto(true)}
      />
    </View>
  );
}
