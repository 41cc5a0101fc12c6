/*
 * Lays out up to four pictures in one or two rows, the whole grid being a single button. Widths
 * and heights follow from position and count alone, never from the loaded image. A veil over a
 * picture carries either the number of those left out or, for a video, a play icon.
 */
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { VEU_DE_FOTO } from '../constantes';
import type { Midia } from './post';

const MAXIMO = 4;

/**
 * The percentages stay below 100 to leave room for the gap, and `flexGrow` fills the rest. Three
 * pictures give 64% and 34% in the first row, and the third grows across the second; with four,
 * the last two share that row equally.
 */
function larguraDe(posicao: number, total: number): DimensionValue {
  if (total <= 2) return total === 1 ? '100%' : '49%';
  return posicao === 0 ? '64%' : '34%';
}

/** A post's first pictures. Their places are fixed, so nothing moves while they load. */
export function GradeDeMidias({ midias, onPress }: { midias: Midia[]; onPress: () => void }) {
  const { bgMuted } = useTheme();
  const total = midias.length;
  return (
    <Toque rotulo="Abrir a publicação" onPress={onPress} style={estilos.grade}>
      {midias.slice(0, MAXIMO).map(({ id, url, thumb, tipo }, i) => {
        // Only the fourth place can carry a count: seven pictures give 7 - 4 = 3, shown as "+3",
        // while exactly four give 0 and no veil. The count takes the place of the play icon if
        // that picture is a video.
        const resto = i === MAXIMO - 1 ? total - MAXIMO : 0;
        // A single picture is 240 high; otherwise each row is 200.
        const medidas = { width: larguraDe(i, total), height: total === 1 ? 240 : 200 };
        return (
          <View key={id} style={[medidas, { flexGrow: 1, backgroundColor: bgMuted }]}>
            <ImagemAutenticada
              source={{ uri: resolveMediaUrl(thumb || url) ?? undefined }}
              contentFit="cover"
              style={StyleSheet.absoluteFill}
            />
            {(resto > 0 || tipo === 'video') && (
              <View style={estilos.veu}>
                {resto > 0 ? (
                  <Texto tipo="numero" cor="branco">{`+${resto}`}</Texto>
                ) : (
                  <Ico name="play-circle" size={48} color="branco" />
                )}
              </View>
            )}
          </View>
        );
      })}
    </Toque>
  );
}

const estilos = StyleSheet.create({
  grade: { flexDirection: 'row', flexWrap: 'wrap', gap: 2 },
  veu: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', backgroundColor: VEU_DE_FOTO },
});
