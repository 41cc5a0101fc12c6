import AsyncStorage from '@react-native-async-storage/async-storage';

// Earlier versions of the app wrote some of these, so they stay listed although nothing writes them now.
const CHAVES = new Set([
  'app_tema',
  'primeiro_login_pending',
  'coach_marks_done_v1',
  'last_sync',
  'nav_estado',
  '@default_pdf_template',
  '@show_faturamento',
  '@taxas_cartao_user_v2',
  '@taxas_cartao_admin_v2',
]);
export const PREFIXO_DAS_COPIAS = '@copia:';
const PREFIXOS = new Set([PREFIXO_DAS_COPIAS, '@taxa_badges_orc_', 'orc_edicao:']);

const A_ENVIAR = new Set<string>();

type Preferencias = {
  chaves?: string[];
  prefixos?: string[];
  /** Keys of what the service still lacks, for as long as they are there. */
  aEnviar?: string[];
};

/** Registers key-value entries that belong to an account. They go whenever the phone's database is cleared. */
export function registrarPreferencias({ chaves = [], prefixos = [], aEnviar = [] }: Preferencias) {
  for (const chave of aEnviar) A_ENVIAR.add(chave);
  for (const chave of [...chaves, ...aEnviar]) CHAVES.add(chave);
  for (const prefixo of prefixos) PREFIXOS.add(prefixo);
}

export const haPreferenciaAEnviar = async () => (await AsyncStorage.getAllKeys()).some((chave) => A_ENVIAR.has(chave));

/** Deletes every registered entry; a failure is ignored. */
export async function apagarPreferencias() {
  const guardadas = await AsyncStorage.getAllKeys().catch(() => []);
  const comPrefixo = guardadas.filter((chave) => [...PREFIXOS].some((prefixo) => chave.startsWith(prefixo)));
  await AsyncStorage.multiRemove([...CHAVES, ...comPrefixo]).catch(() => undefined);
}
