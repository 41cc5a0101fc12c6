import { getDb } from '@/core/db/conexao';
import { configGet, configSet } from '@/core/db/config';
import type { Registro } from '@/core/db/linhas';
import { lerCompleto } from '@/core/json';
import { api } from '@/core/session/api';
import { type EmpresaPdf, montarIdentidade } from '@/core/sync/chegada/empresa';
import { cacheImagemLocalDetalhe } from './copiaDeImagem';
import { avisoDoDocumento, resolverImagemParaPdf } from './imagemParaPdf';

export type { EmpresaPdf };

/** The identity that the last pull or refresh left on this phone. One that cannot be read counts as none. */
export async function lerEmpresaPdf(): Promise<EmpresaPdf | undefined> {
  try {
    return lerCompleto<EmpresaPdf>(await configGet(await getDb(), 'empresa_pdf_cache'), 'nome') ?? undefined;
  } catch {
    return undefined;
  }
}

/** Asks the service for the identity and copies its pictures. It is kept, and given, only while it `aindaServe`. */
export async function renovarEmpresaPdf(nomeNaSessao: string | null | undefined, aindaServe: () => boolean) {
  const { data } = await api.get<Registro>('/empresa');
  const empresa = await montarIdentidade(data, cacheImagemLocalDetalhe, nomeNaSessao);
  const bd = await getDb();
  if (!aindaServe()) return undefined;
  // Unwritten, it still serves until the app closes.
  await configSet(bd, 'empresa_pdf_cache', JSON.stringify(empresa)).catch(() => undefined);
  return aindaServe() ? empresa : undefined;
}

/** The identity with its pictures inside, and the warning when the document should show one that is missing. */
export async function empresaParaImpressao(empresa: EmpresaPdf, { mostrarLogo = true, mostrarAssinatura = true } = {}) {
  const [logo, assinatura] = await Promise.all([
    resolverImagemParaPdf(empresa.logo_url),
    resolverImagemParaPdf(empresa.assinatura_imagem_url),
  ]);
  const aviso = avisoDoDocumento({
    logo,
    assinatura,
    logoIndisponivel: empresa.logo_indisponivel,
    assinaturaIndisponivel: empresa.assinatura_indisponivel,
    mostrarLogo,
    mostrarAssinatura,
  });
  return { empresa: { ...empresa, logo_url: logo.uri, assinatura_imagem_url: assinatura.uri }, aviso };
}
