import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Banco } from '@/core/db/banco';
import { aoLimparDados, clearAllData, getDb } from '@/core/db/conexao';
import { bancoEhDe, type Dono, gravarDonoBanco, lerDonoBanco } from '@/core/db/dono';
import type { UsuarioSessao } from '@/core/session/estado';
import { apagarPreferencias, registrarPreferencias } from '@/core/session/preferencias';
import { rodarLimpezasDeSessao } from '@/core/session/sessao';
import { trocarIdDoAparelho } from '@/core/sync/envio/push';
import { getPendingCount, haAlgoNaoEnviado } from '@/core/sync/sincronizar';
import { alertar } from '@/platform/alertas';

/** Names the account that entered last. It goes with the data, so that while it is there nothing here is another's. */
const CHAVE_DE_QUEM_ENTROU = 'quem_entrou';

aoLimparDados(apagarPreferencias);
registrarPreferencias({ chaves: [CHAVE_DE_QUEM_ENTROU] });

const nomeDaConta = ({ id, empresa_id }: UsuarioSessao) => `${empresa_id}:${id}`;

/** Without the database. Where it cannot be told, nobody entered. */
export const entrouPorUltimo = (user: UsuarioSessao) =>
  AsyncStorage.getItem(CHAVE_DE_QUEM_ENTROU).then(
    (conta) => conta === nomeDaConta(user),
    () => false,
  );

/** "login": somebody signs in. "abertura": the app starts with a remembered session. */
type ModoDeEntrada = 'login' | 'abertura';
type Decisao = 'manter' | 'adotar' | 'confirmar_descarte' | 'limpar';

/** How many changes the service lacks, or "algumas" when there are some (or may be) that nobody can count. */
export type NaoEnviadas = number | 'algumas';

export type Situacao = {
  vazio: boolean;
  reconheceQuemEntra: boolean;
  pendentes: NaoEnviadas;
};

/** Ask this before anything wipes the phone: only 0 means that nothing is lost. */
export async function contarNaoEnviadas(): Promise<NaoEnviadas> {
  try {
    return (await getPendingCount()) || ((await haAlgoNaoEnviado()) ? 'algumas' : 0);
  } catch {
    return 'algumas';
  }
}

const temLinha = async (bd: Banco, tabela: string, filtro = '', valores: number[] = []) =>
  (await bd.getFirstAsync(`SELECT 1 FROM ${tabela} ${filtro} LIMIT 1`, valores).catch(() => null)) !== null;

async function lerSituacao(bd: Banco, user: UsuarioSessao): Promise<Situacao> {
  let vazio = true;
  for (const tabela of ['usuarios', 'orcamentos', 'os', 'clientes', 'sync_queue'])
    vazio = vazio && !(await temLinha(bd, tabela));
  const reconheceQuemEntra = await temLinha(bd, 'usuarios', 'WHERE id = ? AND empresa_id = ?', [
    user.id,
    user.empresa_id,
  ]);
  return { vazio, reconheceQuemEntra, pendentes: await contarNaoEnviadas() };
}

/** What becomes of the data on the phone when this user enters. */
export function decidirEntrada(
  dono: Dono | null,
  entra: Pick<Dono, 'usuarioId' | 'empresaId'>,
  { vazio, reconheceQuemEntra, pendentes }: Situacao,
  modoEntrada: ModoDeEntrada = 'login',
): Decisao {
  if (dono && bancoEhDe(dono, entra.usuarioId, entra.empresaId)) return 'manter';
  if (!dono && (modoEntrada === 'abertura' || vazio || reconheceQuemEntra)) return 'adotar';
  return pendentes === 0 ? 'limpar' : 'confirmar_descarte';
}

function confirmarDescarte(dono: string, entra: string, pendentes: NaoEnviadas) {
  const quantas = pendentes === 'algumas' ? '' : `${pendentes} `;
  const [alteracao, enviada] = pendentes === 1 ? ['alteração', 'foi enviada'] : ['alterações', 'foram enviadas'];
  return new Promise<boolean>((responder) =>
    alertar(
      'Alterações de outra conta',
      `Este aparelho tem ${quantas}${alteracao} de ${dono} que ainda não ${enviada}. ` +
        `Para enviá-las, entre com a conta de ${dono}. Se continuar como ${entra}, elas serão descartadas.`,
      [
        { texto: 'Usar a outra conta', estilo: 'cancelar', aoPressionar: () => responder(false) },
        { texto: 'Descartar e continuar', estilo: 'destrutivo', aoPressionar: () => responder(true) },
      ],
      () => responder(false),
    ),
  );
}

/** Leaves nothing of the account that used this phone. */
export async function esquecerConta() {
  rodarLimpezasDeSessao();
  await clearAllData();
}

const comoDono = ({ id, empresa_id, nome }: UsuarioSessao): Dono => ({ usuarioId: id, empresaId: empresa_id, nome });

export const registrarDono = async (user: UsuarioSessao) => gravarDonoBanco(await getDb(), comoDono(user));

/** At a start: whether the data are the remembered user's, as those without an owner become. */
export async function conferirDono(bd: Banco, user: UsuarioSessao): Promise<boolean> {
  const dono = await lerDonoBanco(bd);
  if (!dono) await gravarDonoBanco(bd, comoDono(user));
  const dele = bancoEhDe(dono, user.id, user.empresa_id);
  if (!dele) await AsyncStorage.removeItem(CHAVE_DE_QUEM_ENTROU).catch(() => undefined);
  return dele;
}

async function prepararBanco(user: UsuarioSessao, modoEntrada: ModoDeEntrada) {
  const bd = await getDb();
  const dono = await lerDonoBanco(bd);
  // The owner does not wait for the count at each start: it reads the whole database.
  if (dono && bancoEhDe(dono, user.id, user.empresa_id)) {
    if (modoEntrada === 'login') await trocarIdDoAparelho(bd);
    return true;
  }
  const situacao = await lerSituacao(bd, user);
  const decisao = decidirEntrada(dono, { usuarioId: user.id, empresaId: user.empresa_id }, situacao, modoEntrada);
  if (
    decisao === 'confirmar_descarte' &&
    !(await confirmarDescarte(dono?.nome || 'outra conta', user.nome, situacao.pendentes))
  )
    return false;
  if (decisao !== 'adotar') await esquecerConta();
  await registrarDono(user);
  return true;
}

/**
 * Makes the database this user's, asking before another account's unsent changes are thrown away. False means that the
 * user chose to keep them: nothing has changed, and they must not enter.
 */
export async function prepararBancoParaEntrada(user: UsuarioSessao, modoEntrada: ModoDeEntrada = 'login') {
  const pode = await prepararBanco(user, modoEntrada);
  if (pode) await AsyncStorage.setItem(CHAVE_DE_QUEM_ENTROU, nomeDaConta(user)).catch(() => undefined);
  return pode;
}
