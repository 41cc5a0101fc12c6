type Topico = { titulo?: string | null; descricao?: string | null };

type Conteudo = {
  abertura?: { corpo?: string | null };
  diferenciais?: readonly Topico[];
  metodologia?: readonly Topico[];
  garantia_termos?: { texto?: string | null };
  validade_dias?: number | null;
};

const bastam = (topicos: readonly Topico[] = []) =>
  topicos.filter(({ titulo, descricao }) => titulo?.trim() && descricao?.trim()).length >= 3;

/** Whether the commercial proposal has all that its pages need. */
export function propostaConfigCompleto(conteudo: Conteudo): boolean {
  const dias = conteudo.validade_dias ?? 0;
  const temTextos = Boolean(conteudo.abertura?.corpo?.trim() && conteudo.garantia_termos?.texto?.trim());
  return temTextos && bastam(conteudo.diferenciais) && bastam(conteudo.metodologia) && dias >= 1 && dias <= 365;
}
