import { Input, type InputProps } from './Input';
import { comLargura, LadoALado } from './LadoALado';

type Detalhes = Omit<InputProps, 'containerStyle'> & {
  formatar?: (texto: string) => string;
  /** The least width of one that shares its row. */
  largura?: number;
  /** It stands in the row of the field before it. */
  aoLado?: true;
};

type Props<Campo extends string> = {
  /** The fields in their order, with their names. */
  nomes: Readonly<Record<Campo, string>>;
  /** That of `useFormulario`. */
  campo: (nome: NoInfer<Campo>, label: string, formatar?: (texto: string) => string) => InputProps;
  /** What this form has special; any other field has its name and a row of its own. */
  detalhes: Readonly<Partial<Record<Campo, Detalhes>>>;
};

/** Every text of a declared group, so that no form forgets one. */
export function CamposDeTexto<Campo extends string>({ nomes, campo, detalhes }: Props<Campo>) {
  const linhas: Campo[][] = [];
  for (const nome of Object.keys(nomes) as Campo[])
    if (detalhes[nome]?.aoLado) linhas.at(-1)?.push(nome);
    else linhas.push([nome]);
  const entrada = (nome: Campo) => {
    const { label = nomes[nome], formatar, largura, aoLado: _, ...resto } = detalhes[nome] ?? {};
    const estilo = largura ? comLargura(largura) : undefined;
    return <Input key={nome} {...campo(nome, label, formatar)} {...resto} containerStyle={estilo} />;
  };
  return linhas.map((linha) =>
    linha.length > 1 ? <LadoALado key={linha[0]}>{linha.map(entrada)}</LadoALado> : linha.map(entrada),
  );
}
