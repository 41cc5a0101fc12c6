import { fmt } from '@/ui/textos/formatos';
import type { Mensagem } from './chat';

export const timeHM = (momento: string) => fmt.hora(momento);

export function formatBytes(bytes: number | null | undefined) {
  if (!bytes) return '';
  if (bytes < 1024) return `${bytes} B`;
  return bytes < 1024 ** 2 ? `${Math.round(bytes / 1024)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}

export const autorDe = ({ minha }: { minha: boolean }, nomeOutro: string) => (minha ? 'Você' : nomeOutro);

/** A file's name as people read it: Android sends "Or%C3%A7amento.pdf". */
export function nomeDoAnexo(nome: string | null | undefined) {
  try {
    return decodeURIComponent(nome ?? '');
  } catch {
    return nome ?? ''; // a "%" of its own
  }
}

/** One line that stands for a message. */
export function previaDe({ tipo, corpo, anexo_nome }: Pick<Mensagem, 'tipo' | 'corpo' | 'anexo_nome'>) {
  if (tipo === 'imagem') return 'Foto';
  if (tipo === 'video') return 'Vídeo';
  return tipo === 'texto' ? (corpo ?? '') : nomeDoAnexo(anexo_nome);
}
