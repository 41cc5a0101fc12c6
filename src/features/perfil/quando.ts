import { paraData, segundosDesde } from '@/core/datas';
import { fmt } from '@/ui/textos/formatos';

/** How long ago something happened; from one day on, when it did. */
export function quando(valor: string | null | undefined, agora = Date.now()): string {
  if (!paraData(valor)) return '—';
  const minutos = Math.floor(segundosDesde(valor, agora) / 60);
  if (minutos < 1) return 'agora';
  if (minutos < 60) return `há ${minutos} min`;
  if (minutos < 1440) return `há ${Math.floor(minutos / 60)} h`;
  return fmt.datetime(valor).replace(',', '');
}
