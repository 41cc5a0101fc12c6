/*
 * Draws a calculator's result on a card that is dark in both themes, and offers to share it as
 * text. The headline value comes first, then the optional verdict, progress bar, secondary figures
 * and note, each left out when its data is absent. The share button builds its message from the
 * same object that fills the card, so screen and message agree on the figures. The pieces hold no
 * state: colours come from the category context and the rest from props.
 */
import { StyleSheet, View } from 'react-native';
import { compartilharTexto } from '@/platform/documentos';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type Resultado, textoDoResultado } from '../resultado';
import { useAcento } from './acento';
import { Veredito } from './Veredito';

/**
 * `barra` is split off because it is only drawn: `textoDoResultado` takes a result without it, and
 * the remaining fields go on to `Valor` and to the message.
 */
export function ResultCard({ barra, ...resultado }: Resultado) {
  // The empty default lets the length test below work without a null check. Each secondary label
  // is also a React key, so labels must differ within one result.
  const { titulo, status, statusTexto, secundarios = [], nota } = resultado;
  return (
    <View role="region" aria-label={titulo} style={estilos.cartao}>
      <Texto tipo="rotulo" tamanho="sm" cor={palette.neutral300} exata>
        {titulo.toUpperCase()}
      </Texto>
      <Valor {...resultado} />
      {status && <Veredito status={status} texto={statusTexto} />}
      {barra && <Barra {...barra} />}
      {secundarios.length > 0 && (
        <View style={estilos.itens}>
          {secundarios.map(({ label, valor }) => (
            <View key={label} style={estilos.item}>
              <Texto tamanho="xs" peso="semibold" cor={palette.neutral300} exata>
                {label}
              </Texto>
              <Texto peso="bold" cor={palette.neutral200} exata>
                {valor}
              </Texto>
            </View>
          ))}
        </View>
      )}
      {nota ? (
        <Texto tamanho="xs" cor={palette.neutral400} exata style={estilos.nota}>
          {nota}
        </Texto>
      ) : null}
      <Toque
        rotulo={`Enviar o resultado de ${titulo}`}
        // The phone's own sheet tells what went wrong; closing it is no failure.
        onPress={() => compartilharTexto(textoDoResultado(resultado)).catch(() => undefined)}
        style={estilos.enviar}
      >
        <Ico name="share-variant-outline" size={18} color={palette.brandLight} />
        <Texto tipo="destaque" cor={palette.brandLight} exata>
          Enviar resultado
        </Texto>
      </Toque>
    </View>
  );
}

function Valor({ valor, unidade }: Pick<Resultado, 'valor' | 'unidade'>) {
  // Takes the plain `cor`, not `texto`: the card stays dark in the light theme, where `texto`
  // would be the darker shade meant for white. A value of up to 9 characters keeps the size 40,
  // and one of 10 or more drops to 26.
  const { cor } = useAcento();
  return (
    <View style={estilos.linha}>
      <Texto peso="black" cor={cor} exata style={[estilos.valor, valor.length > 9 && { fontSize: 26 }]}>
        {valor}
      </Texto>
      {unidade ? (
        <Texto tipo="titulo" cor={palette.brandLight} exata>
          {unidade}
        </Texto>
      ) : null}
    </View>
  );
}

function Barra({ atual, maximo, label }: NonNullable<Resultado['barra']>) {
  // `fundo` is the darkened shade in both themes, since white text lies on top of the filled part.
  const { fundo } = useAcento();
  // 30 of 40 gives 75, and 50 of 40 gives 125, capped at 100 so that the fill and the default
  // label stop at full. The floor of 1 under `maximo` avoids a division by zero.
  const parte = Math.min((atual / Math.max(maximo, 1)) * 100, 100);
  return (
    <View style={estilos.barra}>
      <View style={[estilos.cheio, { width: `${parte}%`, backgroundColor: fundo }]} />
      <Texto tipo="legenda" peso="bold" cor="branco" style={estilos.barraTexto}>
        {label ?? `${parte.toFixed(0)}%`}
      </Texto>
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { backgroundColor: palette.neutral900, borderRadius: radius.xl, padding: spacing.xl, gap: spacing.md },
  linha: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.sm },
  valor: { fontSize: 40 },
  barra: {
    height: 26,
    borderRadius: radius.full,
    overflow: 'hidden',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,.07)',
  },
  cheio: { position: 'absolute', left: 0, top: 0, bottom: 0, borderRadius: radius.full },
  barraTexto: { paddingHorizontal: spacing.md },
  itens: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  item: {
    minWidth: 100,
    flexBasis: '45%',
    flexGrow: 1,
    gap: 2,
    padding: 10,
    borderRadius: radius.md,
    backgroundColor: 'rgba(255,255,255,.06)',
  },
  nota: { fontStyle: 'italic' },
  enviar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    borderRadius: radius.full,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,.18)',
  },
});
