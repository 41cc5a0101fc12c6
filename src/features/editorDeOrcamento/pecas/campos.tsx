import { Input, type InputProps } from '@/ui/campos/Input';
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

/** Texts as the choices of `Opcoes`, each its own label. */
export const comoOpcoes = (textos: readonly string[], sufixo = '') =>
  textos.map((texto) => [texto, texto + sufixo] as const);
