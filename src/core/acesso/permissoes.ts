/*
 * Works out what a user may see and do from two local records: the user's row in `usuarios` and
 * the access record in `meu_acesso`. `lerDireitos` reads both side by side, and
 * `respostasDeAcesso` turns the pair into the answers that screens use. For modules the access
 * record outranks the row as soon as there is one, while platform roles come from the row alone.
 * Apart from that one read, these are plain functions of their arguments that keep no state.
 */
import type { Banco } from '@/core/db/banco';
import { lerCompleto, lerLista } from '@/core/json';

type ModuloDePermissao = { key: string; ico: string; label: string; sub: string };

/** What can be granted when a user is edited. */
export const MODULOS_PERMISSAO: readonly ModuloDePermissao[] = [
  { key: 'orcamentos', ico: '🧮', label: 'Orçamentos', sub: 'Criar, editar, enviar e aprovar orçamentos' },
  { key: 'os', ico: '🔧', label: 'Ordens de Serviço', sub: 'Criar e gerenciar OS' },
  { key: 'contratos', ico: '📄', label: 'Contratos', sub: 'Acessar e editar contratos' },
  { key: 'clientes', ico: '👥', label: 'Clientes', sub: 'Ver, criar e editar clientes' },
  { key: 'catalogo', ico: '📦', label: 'Catálogo', sub: 'Gerenciar produtos e serviços' },
  { key: 'recibos', ico: '🧾', label: 'Recibos', sub: 'Emitir e visualizar recibos' },
  { key: 'compras', ico: '🛒', label: 'Compras (Fornecedores)', sub: 'Ver fornecedores e aprovar pedidos de compra' },
  { key: 'rede', ico: '🤝', label: 'Rede (Parceiros, Bolsa, Peças)', sub: 'Acessar módulos de rede' },
  { key: 'relatorios', ico: '📊', label: 'Relatórios', sub: 'Ver relatórios financeiros' },
];

/**
 * The order counts, because the first preset that fits is taken. Titles are compared with their
 * accents, hence both spellings of "técnico".
 */
const PRESETS_CARGO: readonly (readonly [cargo: string, modulos: readonly string[]])[] = [
  ['técnico instalador', ['os']],
  ['tecnico instalador', ['os']],
  ['auxiliar', ['os']],
  ['técnico avaliador', ['orcamentos', 'os', 'clientes', 'catalogo']],
  ['tecnico avaliador', ['orcamentos', 'os', 'clientes', 'catalogo']],
  ['vendedor', ['orcamentos', 'clientes', 'catalogo']],
];

/** Permissions of each role of a platform operator. */
const PERMISSOES_DA_PLATAFORMA: Readonly<Record<string, readonly string[]>> = {
  desenvolvedor: ['painel_dev', 'ver_todas_empresas', 'simular_login', 'config_plataforma'],
};

/** What rights are read from in a row of `usuarios`. */
type UsuarioComDireitos = {
  is_admin?: number | boolean | null;
  permissoes?: string | null;
  papel?: string | null;
  acesso_plataforma?: string | null;
};

/** The access record that the service sends with each synchronisation. */
export type Acesso = {
  permissoes: string[];
  /** "all", "team", "own" or "assigned", by module. */
  escopos: Record<string, string>;
  proprietario: boolean;
  verValores: boolean;
  veDeslocamentoDaEquipe: boolean;
};

/**
 * An empty result carries weight: `temAcessoModulo` reads it in a user's row as leave to use every
 * module.
 */
export const parsePermissoes = (texto: string | null | undefined): string[] =>
  lerLista(texto).filter((item) => typeof item === 'string');

/** Modules that a job title usually needs. */
export function sugerirModulosPorCargo(cargo: string): readonly string[] {
  const titulo = cargo.trim().toLowerCase();
  // Every name contains an empty text, so a blank title would otherwise get the first preset,
  // `['os']`.
  if (!titulo) return [];
  // An exact title is sought in the whole list before a partial one, which may fit either way
  // round: "técnico" lies within "técnico instalador" and gives `['os']`, while "vendedor externo"
  // contains "vendedor" and gets its three modules.
  const achado =
    PRESETS_CARGO.find(([nome]) => nome === titulo) ??
    PRESETS_CARGO.find(([nome]) => nome.includes(titulo) || titulo.includes(nome));
  return achado?.[1] ?? [];
}

/** Until the service has sent an access record, the user's row decides; one without a list may use every module. */
export function temAcessoModulo(usuario: UsuarioComDireitos | null, modulo: string, acesso: Acesso | null): boolean {
  // With an access record the row no longer counts: `is_admin` opens nothing, and an empty list
  // grants nothing except to the owner.
  if (acesso) return acesso.proprietario || acesso.permissoes.includes(modulo);
  if (!usuario) return false;
  const permissoes = parsePermissoes(usuario.permissoes);
  return Boolean(usuario.is_admin) || permissoes.length === 0 || permissoes.includes(modulo);
}

/**
 * Asks the row alone, and an empty list does not open purchases here as it does in
 * `temAcessoModulo`.
 */
export const podeVerCompras = ({ is_admin, papel, permissoes }: UsuarioComDireitos) =>
  Boolean(is_admin) ||
  papel === 'administrador' ||
  papel === 'gerente' ||
  parsePermissoes(permissoes).includes('compras');

/**
 * With `||` an empty column falls back to `papel` just as null does.
 */
export const acessoPlataforma = (usuario: UsuarioComDireitos | null): string | null =>
  usuario?.acesso_plataforma || (usuario?.papel === 'desenvolvedor' ? 'desenvolvedor' : null);

export const podePlataforma = (usuario: UsuarioComDireitos | null, permissao: string) =>
  PERMISSOES_DA_PLATAFORMA[acessoPlataforma(usuario) ?? '']?.includes(permissao) ?? false;

export const ehDesenvolvedor = (usuario: UsuarioComDireitos | null) => acessoPlataforma(usuario) === 'desenvolvedor';

/** What the phone knows about a user's rights; null stands for what it does not know yet. */
export type Direitos = { usuario: UsuarioComDireitos | null; acesso: Acesso | null };

export async function lerDireitos(bd: Banco, usuarioId: number): Promise<Direitos> {
  // Each read catches its own failure, so one that fails counts as a missing row and the other
  // still gives its answer.
  const [usuario, registro] = await Promise.all([
    bd
      .getFirstAsync<UsuarioComDireitos>(
        'SELECT is_admin, permissoes, papel, acesso_plataforma FROM usuarios WHERE id = ?',
        [usuarioId],
      )
      .catch(() => null),
    bd
      .getFirstAsync<{
        permissoes: string | null;
        escopos: string | null;
        proprietario: number | null;
        /**
         * Null becomes false and hides money values, whereas a missing record leaves
         * `podeVerValores` true.
         */
        ver_valores: number | null;
        ver_deslocamento_equipe: number | null;
      }>('SELECT permissoes, escopos, proprietario, ver_valores, ver_deslocamento_equipe FROM meu_acesso WHERE id = 1')
      .catch(() => null),
  ]);
  // A missing record stays null instead of becoming one without rights, since null hands the
  // decision back to the user's row.
  const acesso = registro && {
    permissoes: parsePermissoes(registro.permissoes),
    escopos: lerCompleto<Record<string, string>>(registro.escopos) ?? {},
    proprietario: Boolean(registro.proprietario),
    verValores: Boolean(registro.ver_valores),
    veDeslocamentoDaEquipe: Boolean(registro.ver_deslocamento_equipe),
  };
  return { usuario, acesso };
}

/** The answers that screens ask for. */
export const respostasDeAcesso = ({ usuario, acesso }: Direitos) => ({
  /** False after a first sign-in, until the first synchronisation has brought the rights. */
  conhecido: Boolean(usuario ?? acesso),
  isAdmin: Boolean(usuario?.is_admin),
  isDesenvolvedor: ehDesenvolvedor(usuario),
  podePlataforma: (permissao: string) => podePlataforma(usuario, permissao),
  papel: usuario?.papel ?? null,
  temAcesso: (modulo: string) => temAcessoModulo(usuario, modulo, acesso),
  ehProprietario: acesso?.proprietario ?? false,
  podeVerValores: acesso?.verValores ?? true,
  veDeslocamentoDaEquipe: acesso?.veDeslocamentoDaEquipe ?? false,
  // With scopes `{ os: 'own' }`, "os" gives "own" and "clientes" gives "all"; for an owner both
  // give "all", whatever is stored.
  escopoDe: (modulo: string) => (acesso?.proprietario ? 'all' : (acesso?.escopos[modulo] ?? 'all')),
});
