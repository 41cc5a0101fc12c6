import { alertar } from '@/platform/alertas';
import { permitirContatos } from '@/platform/contatos';

/** Whether the app may read the phone's contacts; tells the user when it may not. */
export async function pedirPermissao(): Promise<boolean> {
  const permitido = await permitirContatos();
  if (!permitido)
    alertar('Permissão necessária', 'O app precisa de acesso à agenda. Ative nas configurações do dispositivo.');
  return permitido;
}
