/*
 * Draws a sample search result from a title, a path and a description.
 */
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';

/**
 * The title and path are shown as given, so the caller supplies any fallback for blanks; a
 * description of spaces alone is replaced by a hint.
 */
type Props = { titulo: string; caminho: string; descricao: string };

/** A page of the company's site as a search engine would list it. */
export const PreviaNaBusca = ({ titulo, caminho, descricao }: Props) => (
  <Coluna gap={2} style={{ padding: spacing.md, borderRadius: radius.md, backgroundColor: useTheme().bgMuted }}>
    <Texto tipo="rotulo">Prévia na busca</Texto>
    <Texto tamanho="lg" cor="info" linhas={2}>
      {titulo}
    </Texto>
    <Texto tipo="legenda" cor="sucesso" linhas={1}>
      {caminho}
    </Texto>
    <Texto cor="secundario" linhas={2}>
      {descricao.trim() || 'Escreva uma descrição para aparecer aqui.'}
    </Texto>
  </Coluna>
);
