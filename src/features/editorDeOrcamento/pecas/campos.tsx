import { Input, type InputProps } from '@/ui/campos/Input';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { useValor } from '../estado/contexto';
import type { CampoDeTexto } from '../formulario';

export const FieldLabel = ({ label }: { label: string }) => (
  <Texto tipo="rotulo">
    <Trecho cor="marca">• </Trecho>
    {label}
  </Texto>
);

/** A text of the quote's form. A keystroke draws nothing but this field again. */
export function Campo({ campo, limpar, ...resto }: InputProps & { campo: CampoDeTexto; limpar?(t: string): string }) {
  const [valor, mudar] = useValor(campo);
  return <Input {...resto} value={valor} onChangeText={(texto) => mudar(limpar ? limpar(texto) : texto)} />;
}

/** Makes a field show a decimal comma and hand over a point. */
export const comoDecimal = (valor: string, mudar: (valor: string) => void) =>
  ({
    keyboardType: 'decimal-pad',
    selectTextOnFocus: true,
    value: valor.replace('.', ','),
    onChangeText(texto: string) {
      const [parte = '', ...resto] = texto.replace(/[^\d.,]/g, '').split(/[.,]/);
      mudar(resto.length > 0 ? `${parte}.${resto.join('')}` : parte);
    },
  }) as const;

type PropsDasOpcoes = {
  rotulo?: string;
  opcoes: readonly string[];
  sufixo?: string;
  valor: string;
  aoMudar: (valor: string) => void;
};

/** Chips for texts that are their own labels. */
export const Opcoes = ({ rotulo, opcoes, sufixo = '', valor, aoMudar }: PropsDasOpcoes) => (
  <GrupoDeChips rotulo={rotulo}>
    {opcoes.map((opcao) => (
      <Chip key={opcao} label={opcao + sufixo} selected={opcao === valor} onPress={() => aoMudar(opcao)} />
    ))}
  </GrupoDeChips>
);
