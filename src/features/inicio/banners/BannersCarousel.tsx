import { useFocusEffect } from '@react-navigation/native';
import { Image } from 'expo-image';
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useEstavel } from '@/ui/tela/useEstavel';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { abrirDestino } from './abrirDestino';
import { type Banner, bannersEmCache, carregarBanners } from './banners';
import { COR_BOTAO, destinoAbre } from './destinos';
import { usePodeGirar } from './usePodeGirar';

const TROCA_MS = 6000;
const SOSSEGO_MS = 12_000;

/** The platform's banners: the last known ones at once, and the current ones at every focus. */
export const BannersCarousel = memo(() => {
  const [banners, setBanners] = useState<Banner[]>();
  useEffect(() => void bannersEmCache().then((guardados) => setBanners((atuais) => atuais ?? guardados)), []);
  useFocusEffect(useCallback(() => void carregarBanners().then((novos) => novos && setBanners(novos)), []));
  return banners?.length ? <Faixa banners={banners} /> : null;
});

/** Without signal a picture may be missing: then its title stands there, until the list is read again. */
function Figura({ banner }: { banner: Banner }) {
  const [faltou, setFaltou] = useState<Banner>();
  if (faltou === banner)
    return (
      <Texto tipo="titulo" centro>
        {banner.titulo}
      </Texto>
    );
  const { imagem_url } = banner;
  return (
    <Image
      source={{ uri: imagem_url }}
      contentFit="cover"
      style={StyleSheet.absoluteFill}
      onError={() => setFaltou(banner)}
    />
  );
}

function Faixa({ banners }: { banners: Banner[] }) {
  const tema = useTheme();
  const navegacao = useNavegacao();
  const width = useWindowDimensions().width - 32;
  const rolagem = useRef<ScrollView>(null);
  const [posicao, setPosicao] = useState(0);
  const [pausado, setPausado] = useState(false);
  /** Counts the touches since the last quiet period. */
  const [toques, setToques] = useState(0);
  const tocar = () => setToques((antes) => antes + 1);

  const irPara = useEstavel((outra: number) => {
    setPosicao(outra);
    rolagem.current?.scrollTo({ x: outra * width, animated: true });
  });
  const avancar = useEstavel(() => irPara((posicao + 1) % banners.length));

  useEffect(() => {
    if (posicao >= banners.length) irPara(0);
  }, [posicao, banners.length, irPara]);
  useEffect(() => {
    if (toques === 0) return;
    const espera = setTimeout(() => setToques(0), SOSSEGO_MS);
    return () => clearTimeout(espera);
  }, [toques]);

  const moldura = [estilos.banner, { width, height: Math.round(width / 3), backgroundColor: tema.bgCard }];
  return (
    <View style={{ width, alignSelf: 'center' }}>
      {banners.length > 1 && !pausado && toques === 0 && <Giro avancar={avancar} />}
      <ScrollView
        ref={rolagem}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={50}
        onScrollBeginDrag={tocar}
        // A browser tells no end of a drag: the strip rests where a banner fills it.
        onScroll={({ nativeEvent }) => {
          const lugar = nativeEvent.contentOffset.x / width;
          if (Math.abs(lugar - Math.round(lugar)) < 0.02) setPosicao(Math.round(lugar));
        }}
      >
        {banners.map((banner) => {
          const { id, titulo, destino_tipo, destino_valor } = banner;
          const abrir = () => {
            tocar();
            abrirDestino(navegacao, destino_tipo, destino_valor);
          };
          return destinoAbre(destino_tipo, destino_valor) ? (
            <Toque key={id} rotulo={titulo} onPress={abrir} style={moldura}>
              <Figura banner={banner} />
            </Toque>
          ) : (
            <View key={id} role="img" accessible aria-label={titulo} style={moldura}>
              <Figura banner={banner} />
            </View>
          );
        })}
      </ScrollView>
      {banners.length > 1 && (
        <Linha gap={0} style={estilos.controles}>
          {banners.map(({ id }, i) => (
            <Toque
              key={id}
              rotulo={`Banner ${i + 1} de ${banners.length}`}
              aria-selected={i === posicao}
              hitSlop={0}
              onPress={() => {
                tocar();
                irPara(i);
              }}
              style={estilos.alvo}
            >
              <View style={[estilos.ponto, i === posicao ? estilos.atual : { backgroundColor: tema.textSecond }]} />
            </Toque>
          ))}
          <BotaoDeIcone
            icone={pausado ? 'play' : 'pause'}
            rotulo={pausado ? 'Retomar troca automática' : 'Pausar troca automática'}
            tamanho={18}
            onPress={() => setPausado(!pausado)}
          />
        </Linha>
      )}
    </View>
  );
}

/** Turns the strip while it may. Apart, so that a change of focus does not draw the banners again. */
function Giro({ avancar }: { avancar: () => void }) {
  const pode = usePodeGirar();
  useEffect(() => {
    if (!pode) return;
    const relogio = setInterval(avancar, TROCA_MS);
    return () => clearInterval(relogio);
  }, [pode, avancar]);
  return null;
}

const estilos = StyleSheet.create({
  banner: { borderRadius: radius.lg, overflow: 'hidden', justifyContent: 'center', padding: spacing.lg },
  controles: { justifyContent: 'center', marginBottom: -12 },
  alvo: { width: 26, height: 44, alignItems: 'center', justifyContent: 'center' },
  ponto: { width: 8, height: 8, borderRadius: 4 },
  atual: { width: 18, backgroundColor: COR_BOTAO },
});
