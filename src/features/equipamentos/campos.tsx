import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { comLargura } from '@/ui/campos/LadoALado';
import { corTexto, fontSize, fontWeight, palette, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { STATUS, TIPOS } from './regras';

type PropsDaEscolha = { escolhido: string; aoEscolher: (chave: string) => void };

export function TipoDeEquipamento({ escolhido, aoEscolher }: PropsDaEscolha) {
  const tema = useTheme();
  return (
    <View role="group" aria-label="Tipo de Equipamento" style={{ gap: spacing.sm }}>
      <Text style={[estilos.rotulo, { color: tema.textSecond }]}>Tipo de Equipamento</Text>
      <Fileira>
        {Object.entries(TIPOS).map(([tipo, { rotulo = tipo } = {}]) => (
          <Chip
            key={tipo}
            label={rotulo}
            selected={tipo === escolhido}
            onPress={() => aoEscolher(tipo === escolhido ? '' : tipo)}
          />
        ))}
      </Fileira>
    </View>
  );
}

export function StatusDoEquipamento({ escolhido, aoEscolher }: PropsDaEscolha) {
  return (
    <View role="radiogroup" aria-label="Status" style={estilos.segmentos}>
      {Object.entries(STATUS).map(([status, { rotulo = status, cor = palette.brand } = {}]) => (
        <SegBtn
          key={status}
          rotulo={rotulo}
          cor={cor}
          escolhido={status === escolhido}
          onPress={() => aoEscolher(status)}
        />
      ))}
    </View>
  );
}

type PropsDoSegmento = { rotulo: string; cor: string; escolhido: boolean; onPress: () => void };

function SegBtn({ rotulo, cor, escolhido, onPress }: PropsDoSegmento) {
  const tema = useTheme();
  const texto = corTexto(cor, useEscuro());
  return (
    <Pressable
      role="radio"
      aria-checked={escolhido}
      onPress={onPress}
      style={[
        estilos.segmento,
        escolhido ? { backgroundColor: `${texto}1f`, borderColor: texto } : { borderColor: tema.border },
      ]}
    >
      <Text style={[estilos.textoDoSegmento, { color: escolhido ? texto : tema.textSecond }]}>{rotulo}</Text>
    </Pressable>
  );
}

type PropsDoId = { label: string; valor: number | null; mudar: (id: number | null) => void };

/** A record named by its number at the service. */
export const CampoDeId = ({ label, valor, mudar }: PropsDoId) => (
  <Input
    label={label}
    value={valor === null ? '' : String(valor)}
    keyboardType="number-pad"
    containerStyle={comLargura(150)}
    onChangeText={(texto) => mudar(Number.parseInt(texto, 10) || null)}
  />
);

const estilos = StyleSheet.create({
  rotulo: { fontSize: fontSize.xs, fontWeight: fontWeight.extrabold, letterSpacing: 1, textTransform: 'uppercase' },
  segmentos: { flexDirection: 'row', gap: spacing.sm },
  segmento: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  textoDoSegmento: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
});
