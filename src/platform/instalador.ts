import { requireOptionalNativeModule } from 'expo';
import { nativeBuildVersion } from 'expo-application';
import { File } from 'expo-file-system';

type Lancador = {
  startActivity(acao: string, opcoes: { data: string; flags: number; type: string }): Promise<unknown>;
};

const lancador = requireOptionalNativeModule<Lancador>('ExpoIntentLauncher');
const PERMITIR_LEITURA = 1;

/** The running app's Android version code, or 0. */
export const buildInstalado = () => Number(nativeBuildVersion) || 0;

/** Whether this phone lets the app open Android's package installer. */
export const temInstalador = () => lancador !== null;

/** Hands a downloaded package to Android, which checks its signature and asks the user. */
export async function instalar(uri: string): Promise<void> {
  await lancador?.startActivity('android.intent.action.VIEW', {
    data: new File(uri).contentUri,
    flags: PERMITIR_LEITURA,
    type: 'application/vnd.android.package-archive',
  });
}
