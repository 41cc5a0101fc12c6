/*
 * Lets the user list household loads, by quick buttons or by hand, and shows their monthly energy,
 * current and cost. The screen holds the saved list and replaces it on every edit, while a row
 * only reports what changed. Power stays as typed text through all of this and is read as a number
 * during the calculation, so half-typed input isn't rewritten under the user's fingers. The figure
 * on a row and the total use the same formula.
 */
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { comVirgula } from '@/core/numeros';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Fileira } from '@/ui/widgets/Fileira';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { Acrescentar } from '../pecas/Acrescentar';
import { useAcento } from '../pecas/acento';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Field } from '../pecas/Field';
import { PickerModal } from '../pecas/PickerModal';
import { Stepper } from '../pecas/Stepper';
import { useValoresSalvos } from '../useValoresSalvos';
import { acrescentar, type Carga, consumoMensal, consumoMes, PADRAO } from './demanda';

/**
 * Power is text because it goes straight into a field that the user can then edit. The names
 * double as React keys, so two buttons can't share one; the number inside "12.000 BTU" is part of
 * the name and enters no calculation.
 */
const RAPIDOS: [nome: string, potencia: string][] = [
  ['Chuveiro', '6000'],
  ['Ar cond. 12.000 BTU', '1200'],
  ['Geladeira', '150'],
  ['Micro-ondas', '1200'],
  ['Computador', '300'],
  ['TV 50"', '100'],
  ['Máq. lavar', '1500'],
  ["Bomba d'água", '750'],
];
/**
 * Hours per day as numbers, with 0.5 for half an hour. A new load starts at 4, so that value has
 * to stay among the options.
 */
const USOS = [0.5, 1, 2, 4, 6, 8, 12, 24].map((value) => ({
  label: `${comVirgula(value)} h/dia`,
  value,
}));

export function DemandaCargaScreen() {
  const { valores, campo } = useValoresSalvos('eletrica-demanda', PADRAO);
  // Edits and removals find their load by object identity, which works because `acrescentar`
  // builds a new object for each load; pressing Chuveiro twice gives two separate rows. Rows are
  // keyed by id, so removing the second of three changes the number shown on the third but keeps
  // its row mounted, and a focused text input stays with its own load. The last load can't be
  // removed, and `acrescentar` relies on that to work out the next id.
  const { value: cargas, onChange: trocar } = campo('cargas');
  return (
    <Calculadora
      categoria="eletrica"
      icone="chart-bar"
      titulo="Demanda de Carga"
      subtitulo="Soma de equipamentos e consumo mensal"
      resultado={consumoMensal(valores)}
    >
      <Cartao titulo="EQUIPAMENTOS RÁPIDOS">
        <Rapidos onEscolher={(nome, potencia) => trocar(acrescentar(cargas, nome, potencia))} />
      </Cartao>
      <Cartao titulo={`EQUIPAMENTOS (${cargas.length})`}>
        {cargas.map((carga, i) => (
          <Equipamento
            key={carga.id}
            posicao={i + 1}
            carga={carga}
            onChange={(parte) => trocar(cargas.map((c) => (c === carga ? { ...carga, ...parte } : c)))}
            onRemover={cargas.length > 1 ? () => trocar(cargas.filter((c) => c !== carga)) : undefined}
          />
        ))}
        <Acrescentar titulo="+ Adicionar equipamento" onPress={() => trocar(acrescentar(cargas))} />
      </Cartao>
      <Cartao titulo="TARIFA">
        <Field label="Tarifa de energia (R$/kWh)" {...campo('tarifa')} />
      </Cartao>
    </Calculadora>
  );
}

/**
 * Only reports the choice; the parent appends the load.
 */
function Rapidos({ onEscolher }: { onEscolher: (nome: string, potencia: string) => void }) {
  // Two colours with separate uses: `cor` tints the box and `texto` is for the words. The digits
  // appended to `cor` are hex alpha, 14 being about 8% and 40 about 25%, so `cor` has to be a
  // six-digit hex colour.
  const { cor, texto } = useAcento();
  return (
    <Fileira>
      {RAPIDOS.map(([nome, potencia]) => (
        <Pressable
          key={nome}
          role="button"
          aria-label={`Adicionar ${nome}`}
          onPress={() => onEscolher(nome, potencia)}
          style={({ pressed }) => [
            estilos.rapido,
            { backgroundColor: `${cor}14`, borderColor: `${cor}40`, opacity: pressed ? 0.6 : 1 },
          ]}
        >
          <Texto peso="bold" cor={texto}>
            + {nome}
          </Texto>
          <Texto tipo="legenda">{potencia} W</Texto>
        </Pressable>
      ))}
    </Fileira>
  );
}

/**
 * The row gets its load and callbacks from the screen and holds no copy of them, so what it shows
 * can't drift from the saved list.
 */
type PropsEquipamento = {
  posicao: number;
  carga: Carga;
  /**
   * Takes the changed fields alone; the parent lays them over the load, and the id survives
   * because no input here sends one.
   */
  onChange: (parte: Partial<Carga>) => void;
  /** Missing while it is the only one. */
  onRemover?: () => void;
};

/**
 * Shows one load with its inputs and its own monthly energy, worked out again on each render: 6000
 * W, one unit, 4 hours a day gives 6 × 4 × 30 = 720.0 kWh. The close button is left out when there
 * is no `onRemover`.
 */
function Equipamento({ posicao, carga, onChange, onRemover }: PropsEquipamento) {
  const tema = useTheme();
  const { texto } = useAcento();
  return (
    <View role="group" aria-label={`Equipamento ${posicao}`} style={estilos.equipamento}>
      <View style={estilos.linha}>
        <Texto tamanho="md" peso="black" cor={texto}>
          #{posicao}
        </Texto>
        <TextInput
          aria-label="Nome do equipamento"
          placeholder="Nome do equipamento..."
          placeholderTextColor={tema.textMuted}
          value={carga.nome}
          onChangeText={(nome) => onChange({ nome })}
          style={[estilos.nome, { color: tema.text }]}
        />
        {onRemover && (
          <Toque rotulo="Remover equipamento" onPress={onRemover}>
            <Ico name="close" size={20} color={palette.red} />
          </Toque>
        )}
      </View>
      <View style={[estilos.linha, estilos.quebra]}>
        <Field
          label="Potência (W)"
          value={carga.potencia}
          onChange={(potencia) => onChange({ potencia })}
          containerStyle={estilos.potencia}
        />
        <Stepper label="QTD" min={1} max={50} value={carga.qtd} onChange={(qtd) => onChange({ qtd })} />
      </View>
      <PickerModal label="Uso diário" options={USOS} value={carga.horas} onChange={(horas) => onChange({ horas })} />
      <Texto tamanho="lg" peso="extrabold" cor={texto} style={estilos.consumo}>
        {consumoMes(carga).toFixed(1)} kWh/mês
      </Texto>
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` lets the name shrink below its natural width, so a long one doesn't
 * push the remove button off the row. `quebra` lets the quantity stepper wrap under the power
 * field when 120 plus the stepper doesn't fit.
 */
const estilos = StyleSheet.create({
  rapido: {
    minWidth: 110,
    gap: 2,
    paddingHorizontal: spacing.md,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  equipamento: { gap: spacing.md },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  nome: {
    outlineStyle: 'solid',
    outlineWidth: 0,
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    padding: 0,
    fontSize: fontSize.lg,
    fontWeight: fontWeight.semibold,
  },
  quebra: { flexWrap: 'wrap' },
  potencia: { flexGrow: 1, flexBasis: 120 },
  consumo: { textAlign: 'right' },
});
