import * as Clipboard from 'expo-clipboard';
import { alertar } from '@/platform/alertas';

/** Says that the link was copied only when it was; else it shows the link. */
export async function copiarLink(link: string, titulo: string, texto: string) {
  if (await Clipboard.setStringAsync(link).catch(() => false)) alertar(titulo, texto);
  else alertar('Não foi possível copiar', link);
}
