import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { posicaoAtual, type Vigia, vigiarPosicao } from '../localizacao';
import { Mapa } from '../mapa';
import type { ControleMapa } from '../mapa.tipos';
import type { Lugar, MarcaDoGuia, Ouvintes, PosicaoDoGuia, PropsDoGuia } from './tipos';

const CHEGADA_M = 70;
const MARGEM = { vertical: 50, horizontal: 50 };

const noMapa = ({ lat, lng }: Lugar) => ({ latitude: lat, longitude: lng });

/** Like the kit's route, it outlives the view. */
let destino: Lugar | null = null;

/** Guidance without the kit: no turns, but the vehicle on its way, the time and distance left, and the arrival. */
export function GuiaSimples({ cores, centro, estimar, aoCriar, aoCriarMapa, aoFicarPronto }: PropsDoGuia) {
  const mapa = useRef<ControleMapa>(null);
  const [marcas, setMarcas] = useState<Readonly<Record<string, MarcaDoGuia>>>({});
  const [caminho, setCaminho] = useState<Lugar[]>([]);

  useEffect(() => {
    let ouvintes: Ouvintes = {};
    let aqui: PosicaoDoGuia | undefined;
    let vigia: Promise<Vigia | undefined> | undefined;
    let guiando = false;

    const visaoGeral = () => aqui && destino && mapa.current?.enquadrar([aqui, destino].map(noMapa), MARGEM);
    function medir() {
      if (!guiando || !aqui || !destino) return;
      const restante = estimar(aqui, destino);
      setCaminho([aqui, destino]);
      if (restante.metros > CHEGADA_M) return ouvintes.restante?.(restante);
      guiando = false;
      ouvintes.chegada?.();
    }
    function mover(posicao: PosicaoDoGuia) {
      aqui = posicao;
      ouvintes.posicao?.(posicao);
      medir();
    }

    aoCriar({
      aceitarTermos: async () => true,
      iniciar: async () => 'ok',
      async liberar() {
        destino = null;
      },
      ligarPosicao() {
        // A watch may tell only the next change of position.
        void posicaoAtual().then((posicao) => posicao.ok && !aqui && mover(posicao));
        vigia ??= vigiarPosicao('aoVivo', ({ coords }) =>
          mover({ lat: coords.latitude, lng: coords.longitude, rumo: coords.heading }),
        ).catch(() => undefined); // whoever waits for a position is told that none came
      },
      desligarPosicao() {
        void vigia?.then((ligada) => ligada?.remove());
        vigia = undefined;
      },
      async definirDestino(novo) {
        destino = novo;
        return 'OK';
      },
      trechos: async () => (destino ? [destino] : []),
      async restante() {
        if (!aqui || !destino) throw new Error('Ainda não há percurso.');
        return estimar(aqui, destino);
      },
      async guiar() {
        guiando = true;
        setTimeout(medir);
      },
      async pararGuia() {
        guiando = false;
        setCaminho([]);
      },
      visaoGeral,
      async marcar(marca) {
        setMarcas((antes) => ({ ...antes, [marca.id]: marca }));
        return true;
      },
      ouvir(novos) {
        ouvintes = novos;
      },
    });
    aoCriarMapa();
  }, [estimar, aoCriar, aoCriarMapa]);

  // Also when a banner has taken some of the map's room.
  const [altura, setAltura] = useState(0);
  useEffect(() => {
    if (altura > 0 && caminho.length > 0) mapa.current?.enquadrar(caminho.map(noMapa), MARGEM);
  }, [caminho, altura]);

  return (
    <View style={{ flex: 1 }} onLayout={({ nativeEvent }) => setAltura(nativeEvent.layout.height)}>
      <Mapa
        ref={mapa}
        centro={noMapa(centro)}
        marcadores={Object.values(marcas).map((marca) => ({
          ...marca,
          ...noMapa(marca),
          titulo: marca.titulo ?? 'Meu veículo',
        }))}
        linhas={
          caminho.length > 0 ? [{ id: 'caminho', pontos: caminho.map(noMapa), cor: cores.dia, tracejada: true }] : []
        }
        aoFicarPronto={aoFicarPronto}
      />
    </View>
  );
}
