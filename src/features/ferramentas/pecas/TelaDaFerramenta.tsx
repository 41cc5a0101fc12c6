/*
 * Provides the category to everything inside the screen, so that `useAcento` in any piece below
 * resolves to the same colour that `Tela` receives as its accent.
 */
import type { ReactNode } from 'react';
import { Tela } from '@/ui/tela/Tela';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { CAT_COLORS, type Categoria } from '../categorias';
import { CategoriaAtual } from './acento';

export type Cabecalho = { titulo: string; subtitulo?: string; icone: NomeIcone };

/** A screen of the calculators, in the colour of its category. */
export const TelaDaFerramenta = ({ categoria, ...tela }: Cabecalho & { categoria: Categoria; children: ReactNode }) => (
  <CategoriaAtual value={categoria}>
    <Tela {...tela} voltar acento={CAT_COLORS[categoria]} />
  </CategoriaAtual>
);
