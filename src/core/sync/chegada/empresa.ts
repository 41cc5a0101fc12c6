import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { citar, ehRegistro, type Registro } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { resolveMediaUrl } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { lembrarNomeDaEmpresa } from '@/core/session/login';
import { type Ganchos, ganchos } from '@/core/sync/ganchos';
import { umaVez } from '@/core/umaVez';

const texto = (valor: unknown) => (typeof valor === 'string' && valor ? valor : null);
const endereco = (valor: unknown) => {
  const caminho = texto(valor);
  return caminho?.startsWith('data:') ? caminho : resolveMediaUrl(caminho);
};

/** The company as documents show it. Its pictures are copies on this phone; `…_indisponivel` marks a missing copy. */
export type EmpresaPdf = { nome: string } & Partial<Omit<Awaited<ReturnType<typeof montarIdentidade>>, 'nome'>>;

const textosImpressos = (empresa: Registro, nomeNaSessao?: string | null) => ({
  nome: texto(empresa.nome_fantasia) ?? texto(empresa.razao_social) ?? texto(nomeNaSessao) ?? 'Empresa',
  razao_social: texto(empresa.razao_social),
  // Sign-up sends bare digits.
  cnpj: texto(empresa.cnpj)?.replace(/^(\d{2})(\d{3})(\d{3})(\d{4})(\d{2})$/, '$1.$2.$3/$4-$5') ?? null,
  email: texto(empresa.email),
  telefone: texto(empresa.whatsapp) ?? texto(empresa.telefone),
  endereco: texto(empresa.endereco),
  slogan: texto(empresa.slogan),
  instagram: texto(empresa.instagram),
  facebook: texto(empresa.facebook),
  youtube: texto(empresa.youtube),
  assinatura_nome: texto(empresa.assinatura_nome),
  assinatura_cargo: texto(empresa.assinatura_cargo),
});

export async function montarIdentidade(
  empresa: Registro,
  copiar: Ganchos['cacheImagemLocalDetalhe'],
  nomeNaSessao?: string | null,
) {
  const [logo, assinatura] = await Promise.all([
    copiar(endereco(empresa.logo_url), 'empresa_logo'),
    copiar(endereco(empresa.assinatura_imagem_url), 'empresa_assinatura'),
  ]);
  return {
    ...textosImpressos(empresa, nomeNaSessao),
    logo_url: logo.uri,
    logo_indisponivel: logo.indisponivel,
    assinatura_imagem_url: assinatura.uri,
    assinatura_indisponivel: assinatura.indisponivel,
  };
}

const GUARDADA = 'empresa_config_cache';
const IMPRESSA = 'empresa_pdf_cache';

async function _syncEmpresaPdfCache(bd: Banco, empresa: Registro) {
  const identidade = await montarIdentidade(empresa, ganchos.cacheImagemLocalDetalhe);
  await configSet(bd, IMPRESSA, JSON.stringify(identidade));
  return { logo_url: identidade.logo_url, assinatura_imagem_url: identidade.assinatura_imagem_url };
}

/** The session has the name that the company had at the sign-in: for a quick sign-up, its owner's. */
export async function acompanharNome(empresa_nome: string | null) {
  const { user, setUser } = useAppStore.getState();
  if (!user || !empresa_nome || user.empresa_nome === empresa_nome) return;
  setUser({ ...user, empresa_nome });
  await lembrarNomeDaEmpresa(empresa_nome);
}

/** The company's record on this phone; an empty one before the first pull. */
export const empresaGuardada = async (bd: Banco) => lerRegistro(await configGet(bd, GUARDADA));

/** Puts these fields over it, and documents show them: its readers need more of it than any one writer knows. */
export const setEmpresaCache = (bd: Banco, campos: Registro) =>
  bd.transacao(async (tx) => {
    const antes = await empresaGuardada(tx);
    const nova = { ...antes, ...campos };
    await configSet(tx, GUARDADA, JSON.stringify(nova));
    const velhos: Registro = textosImpressos(antes);
    const mudados = Object.entries(textosImpressos(nova)).filter(([campo, valor]) => valor !== velhos[campo]);
    const impressa = lerRegistro(await configGet(tx, IMPRESSA));
    await configSet(tx, IMPRESSA, JSON.stringify({ ...impressa, ...Object.fromEntries(mudados) }));
  });

/** Keeps the company's record on this phone; its images point at the copies here. */
export async function guardarEmpresa(bd: Banco, empresa: unknown): Promise<void> {
  const anterior = await empresaGuardada(bd);
  const nova = ehRegistro(empresa) ? empresa : {};
  if (Object.keys(nova).length === 0) return;
  const copias = await _syncEmpresaPdfCache(bd, nova).catch(() => ({ logo_url: null, assinatura_imagem_url: null }));
  // Without a new copy the former one goes on, unless the company took its image away.
  const imagem = (campo: keyof typeof copias) =>
    campo in nova && !nova[campo] ? null : (copias[campo] ?? anterior[campo] ?? null);
  const registro = {
    ...anterior,
    ...nova,
    logo_url: imagem('logo_url'),
    assinatura_imagem_url: imagem('assinatura_imagem_url'),
  };
  await configSet(bd, GUARDADA, JSON.stringify(registro));
  await acompanharNome(texto(nova.nome));
}

const FOTOS_POR_VEZ = 20;

/**
 * Copies some photos of the service to this phone, for documents made offline; the next pulls copy the rest. Any of them:
 * those that can't be had would otherwise keep their place forever.
 */
export const _cacheFotosLocais = umaVez(async (bd: Banco): Promise<void> => {
  for (const [tabela, nome] of [
    ['banco_fotos', 'banco_foto_'],
    ['orcamento_fotos', 'orcamento_foto_'],
  ] as const) {
    const fotos = await bd.getAllAsync<{ id: number; uri: string }>(
      `SELECT id, uri FROM ${citar(tabela)} WHERE (uri LIKE 'http%' OR uri LIKE '/storage/%') AND coalesce(uri_local, '') = ''
       ORDER BY random() LIMIT ${FOTOS_POR_VEZ}`,
    );
    for (const { id, uri } of fotos) {
      const copia = await ganchos.cacheImagemLocalDetalhe(resolveMediaUrl(uri), nome + id);
      if (copia.uri) await bd.runAsync(`UPDATE ${citar(tabela)} SET uri_local = ? WHERE id = ?`, [copia.uri, id]);
    }
  }
});
