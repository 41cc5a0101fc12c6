import type { ReactNode } from 'react';
import { Input, type InputProps } from '@/ui/campos/Input';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';

type Campo = 'seo_titulo' | 'seo_slug' | 'seo_descricao';

type Props = {
  dados: Readonly<Record<Campo, string>>;
  campo: (nome: Campo, label: string) => InputProps;
  /** How the length of the description is told, after its figure. */
  deQuantos: string;
  /** Title and address, also where no field gives them. */
  titulo: string;
  caminho: string;
  /** Stands before the preview. */
  children?: ReactNode;
};

/** What search engines show of a page of the company's site, and how they would list it. */
export const PaginaNaBusca = ({ dados, campo, deQuantos, titulo, caminho, children }: Props) => (
  <>
    <Input
      {...campo('seo_titulo', 'Título da página')}
      maxLength={70}
      helper={`${dados.seo_titulo.length} de 70 caracteres`}
    />
    <Input
      {...campo('seo_slug', 'Endereço da página')}
      maxLength={160}
      autoCapitalize="none"
      helper="Deixe em branco para gerar a partir do nome."
    />
    <Input
      {...campo('seo_descricao', 'Descrição da página')}
      multiline
      maxLength={200}
      helper={`${dados.seo_descricao.length} ${deQuantos} · o ideal fica entre 120 e 160`}
    />
    {children}
    <Coluna gap={2} style={{ padding: spacing.md, borderRadius: radius.md, backgroundColor: useTheme().bgMuted }}>
      <Texto tipo="rotulo">Prévia na busca</Texto>
      <Texto tamanho="lg" cor="info" linhas={2}>
        {titulo}
      </Texto>
      <Texto tipo="legenda" cor="sucesso" linhas={1}>
        {caminho}
      </Texto>
      <Texto cor="secundario" linhas={2}>
        {dados.seo_descricao.trim() || 'Escreva uma descrição para aparecer aqui.'}
      </Texto>
    </Coluna>
  </>
);
