/*
 * Draws a poll as a column of options that are buttons before the vote and result bars after it.
 * It holds no state: a press calls `aoVotar`, and the change of look comes when the parent passes
 * a poll with `meu_voto` filled in. The percentages are shown as they arrive, not worked out from
 * `total_votos`.
 */
import { StyleSheet, View } from 'react-native';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Enquete } from './post';

type Props = { enquete: Enquete; aoVotar: (opcao: number) => void };

/** The shares show only to who has voted, and a vote is final. */
export function EnqueteDoPost({ enquete: { opcoes, meu_voto, total_votos }, aoVotar }: Props) {
  const marca = useTom('marca');
  const contorno = useContorno();
  // Null, undefined and 0 all mean no vote yet, so option ids must not be 0.
  const votou = Boolean(meu_voto);
  return (
    <Coluna style={estilos.enquete}>
      {opcoes.map(({ id, texto, percentual }) => {
        // With `meu_voto` 2 and shares of 60 and 40, option 2 gets the brand border, bold text and
        // a bar 40% wide; option 1 gets a paler bar at 60%.
        const minha = id === meu_voto;
        const cor = minha ? 'marca' : 'texto';
        return (
          <Toque
            key={id}
            aria-disabled={votou}
            onPress={votou ? undefined : () => aoVotar(id)}
            style={[estilos.opcao, { borderColor: minha ? marca.cor : contorno }]}
          >
            {votou && (
              <View
                style={[estilos.barra, { width: `${percentual}%`, backgroundColor: minha ? marca.borda : marca.fundo }]}
              />
            )}
            <Texto flex cor={cor} peso={minha ? 'bold' : 'medium'} style={[estilos.texto, { minWidth: 0 }]}>
              {texto}
            </Texto>
            {votou && <Texto cor={cor} peso="bold" style={estilos.texto}>{`${percentual}%`}</Texto>}
          </Toque>
        );
      })}
      <Texto tipo="legenda">{juntar([plural(total_votos, 'voto'), votou && 'você votou'])}</Texto>
    </Coluna>
  );
}

/**
 * `barra` lies outside the row's layout and is drawn before the texts, so it sits beneath them.
 * `overflow: 'hidden'` trims its square ends to the rounded border.
 */
const estilos = StyleSheet.create({
  enquete: { paddingHorizontal: spacing.lg },
  opcao: { flexDirection: 'row', alignItems: 'center', borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  barra: { position: 'absolute', left: 0, top: 0, bottom: 0 },
  texto: { padding: spacing.md },
});
