import { Linha } from './Arranjo';
import { Button } from './Button';
import { Texto } from './Texto';

type Props = { pagina: number; ultima: number; texto?: string; parado?: boolean; aoVirar: (pagina: number) => void };

/** Turns the pages of a list; a single page has none. */
export function Paginador({ pagina, ultima, texto = `${pagina} / ${ultima}`, parado, aoVirar }: Props) {
  if (ultima <= 1) return null;
  const botao = (titulo: string, outra: number) => (
    <Button
      title={titulo}
      variant="secondary"
      size="sm"
      disabled={parado || outra < 1 || outra > ultima}
      onPress={() => aoVirar(outra)}
    />
  );
  return (
    <Linha entre>
      {botao('Anterior', pagina - 1)}
      <Texto peso="semibold">{texto}</Texto>
      {botao('Próxima', pagina + 1)}
    </Linha>
  );
}
