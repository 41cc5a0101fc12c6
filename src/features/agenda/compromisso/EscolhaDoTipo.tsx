import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { TIPOS_COMPROMISSO, type TipoDeCompromisso, tipoDe } from '../tipos';

export const IconeTipoAgenda = ({ tipo, size = 40 }: { tipo: string; size?: number }) => (
  <LinearGradient
    colors={['#27C9D8', '#0A6D82']}
    start={{ x: 0, y: 0 }}
    end={{ x: 1, y: 1 }}
    style={[estilos.icone, { width: size, height: size, borderRadius: size / 4 }]}
  >
    <View style={[estilos.canto, { width: size / 4, height: size / 4, borderRadius: size / 12 }]} />
    <Ico name={tipoDe(tipo).icone} size={size * 0.58} color="branco" />
  </LinearGradient>
);

/** The six kinds, in two rows of three. */
export function EscolhaDoTipo({ valor, aoEscolher }: { valor: string; aoEscolher: (tipo: TipoDeCompromisso) => void }) {
  const { cor, fundo } = useTom();
  return (
    <View role="radiogroup" style={estilos.grade}>
      {TIPOS_COMPROMISSO.map((tipo) => {
        const escolhido = tipo.chave === valor;
        return (
          <Toque
            key={tipo.chave}
            role="radio"
            aria-checked={escolhido}
            onPress={() => aoEscolher(tipo)}
            style={[estilos.tipo, escolhido && { borderColor: cor, backgroundColor: fundo }]}
          >
            <IconeTipoAgenda tipo={tipo.chave} size={38} />
            <Texto tamanho="xs" centro linhas={2} peso={escolhido ? 'bold' : 'medium'}>
              {tipo.rotulo}
            </Texto>
          </Toque>
        );
      })}
    </View>
  );
}

const estilos = StyleSheet.create({
  icone: { alignItems: 'center', justifyContent: 'center' },
  canto: { position: 'absolute', right: 2, bottom: 2, backgroundColor: '#07566A' },
  grade: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.xs },
  tipo: {
    width: '33.33%',
    alignItems: 'center',
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: radius.md,
  },
});
