import {
  AudioGuidance,
  CameraPerspective,
  type MapViewController,
  NavigationProvider,
  NavigationView,
  type NavigationViewController,
  TaskRemovedBehavior,
  TravelMode,
  useNavigation,
} from '@googlemaps/react-native-navigation-sdk';
import { useCallback, useEffect, useMemo, useRef } from 'react';
import type { PropsDoGuia } from './tipos';

export function GuiaDoKit(props: PropsDoGuia) {
  const { titulo, empresa } = props.termos;
  const termos = useMemo(() => ({ title: titulo, companyName: empresa, showOnlyDisclaimer: false }), [titulo, empresa]);
  return (
    <NavigationProvider termsAndConditionsDialogOptions={termos} taskRemovedBehavior={TaskRemovedBehavior.QUIT_SERVICE}>
      <Vista {...props} />
    </NavigationProvider>
  );
}

function Vista({ cores, minhaPosicao, aoCriar, aoCriarMapa, aoFicarPronto }: PropsDoGuia) {
  const kit = useRef(useNavigation()).current;
  const vista = useRef<NavigationViewController>(null);
  const mapa = useRef<MapViewController>(null);

  useEffect(() => {
    const sessao = kit.navigationController;
    aoCriar({
      aceitarTermos: () => sessao.showTermsAndConditionsDialog(),
      iniciar: () => sessao.init(),
      liberar: () => sessao.cleanup(),
      ligarPosicao: () => sessao.startUpdatingLocation(),
      desligarPosicao: () => sessao.stopUpdatingLocation(),
      definirDestino: ({ titulo, lat, lng }, showDestinationMarkers) =>
        sessao.setDestinations([{ title: titulo, position: { lat, lng } }], {
          routingOptions: { travelMode: TravelMode.DRIVING },
          displayOptions: { showDestinationMarkers },
        }),
      trechos: () => sessao.getRouteSegments(),
      async restante() {
        const { seconds, meters } = await sessao.getCurrentTimeAndDistance();
        return { segundos: seconds, metros: meters };
      },
      async guiar() {
        sessao.setAudioGuidanceType(AudioGuidance.VOICE_ALERTS_AND_GUIDANCE);
        await vista.current?.setNavigationUIEnabled(true);
        await sessao.startGuidance();
        await vista.current?.setFollowingPerspective(CameraPerspective.TILTED);
      },
      pararGuia: () => sessao.stopGuidance(),
      visaoGeral: () => vista.current?.showRouteOverview(),
      async marcar({ id, lat, lng, titulo, imagem, desenho, rumo }) {
        if (!mapa.current) return false;
        await mapa.current.addMarker({
          id,
          position: { lat, lng },
          title: titulo,
          imgPath: imagem,
          flat: rumo !== undefined,
          rotation: rumo ?? 0,
          anchor: { u: 0.5, v: desenho.ponta ? 1 : 0.5 },
        });
        return true;
      },
      ouvir({ posicao, chegada, restante }) {
        kit.setOnLocationChanged(posicao && (({ lat, lng, bearing }) => posicao({ lat, lng, rumo: bearing })));
        kit.setOnArrival(chegada);
        kit.setOnRemainingTimeOrDistanceChanged(
          restante && (({ seconds, meters }) => restante({ segundos: seconds, metros: meters })),
        );
      },
    });
    return kit.removeAllListeners;
  }, [kit, aoCriar]);

  const guardarVista = useCallback((controle: NavigationViewController) => {
    vista.current = controle;
  }, []);
  const guardarMapa = useCallback(
    (controle: MapViewController) => {
      mapa.current = controle;
      aoCriarMapa();
    },
    [aoCriarMapa],
  );

  return (
    <NavigationView
      style={{ flex: 1 }}
      androidStylingOptions={{
        primaryDayModeThemeColor: cores.dia,
        secondaryDayModeThemeColor: cores.diaSecundaria,
        primaryNightModeThemeColor: cores.noite,
        secondaryNightModeThemeColor: cores.noiteSecundaria,
        headerLargeManeuverIconColor: cores.texto,
        headerSmallManeuverIconColor: cores.texto,
        headerInstructionsTextColor: cores.texto,
        headerNextStepTextColor: cores.texto,
        headerDistanceValueTextColor: cores.texto,
        headerDistanceUnitsTextColor: cores.texto,
      }}
      myLocationEnabled={minhaPosicao}
      speedometerEnabled
      speedLimitIconEnabled
      onNavigationViewControllerCreated={guardarVista}
      onMapViewControllerCreated={guardarMapa}
      onMapReady={aoFicarPronto}
    />
  );
}
