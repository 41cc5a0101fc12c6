import type { Banco } from '@/core/db/banco';
import { resolveServerId } from '@/core/db/fila';
import { useAppStore } from '@/core/session/estado';
import { empresaGuardada } from '@/core/sync/chegada/empresa';
import { alertar } from '@/platform/alertas';
import { compartilharPdf } from '@/ui/documentos/compartilharPdf';
import { resolverImagemParaPdf } from '@/ui/documentos/imagemParaPdf';
import { fmt } from '@/ui/textos/formatos';
import { buildGarantiaPDF, type EmpresaDoCertificado, nomeDoArquivo } from './certificado';
import type { Garantia } from './garantias';

/** The company as this phone knows it, with its pictures inside. */
async function lerEmpresa(bd: Banco): Promise<EmpresaDoCertificado> {
  const registro = await empresaGuardada(bd);
  const texto = (campo: string) => {
    const valor = registro[campo];
    return valor === undefined || valor === null ? null : String(valor);
  };
  const imagem = async (campo: string) => (await resolverImagemParaPdf(texto(campo))).uri;
  return {
    nome: texto('nome_fantasia') ?? useAppStore.getState().user?.empresa_nome ?? 'Empresa',
    cnpj: fmt.cpfCnpj(texto('cnpj') ?? ''),
    email: texto('email'),
    telefone: texto('telefone') ?? texto('whatsapp'),
    endereco: texto('endereco'),
    rodape: texto('rodape_pdf'),
    logo_url: await imagem('logo_url'),
    assinatura_nome: texto('assinatura_nome'),
    assinatura_cargo: texto('assinatura_cargo'),
    assinatura_imagem_url: await imagem('assinatura_imagem_url'),
  };
}

/** The number by which the whole company knows a quote or an order, whatever its row here is called. */
async function numeroGeral(bd: Banco, tabela: 'orcamentos' | 'os', id: number | null) {
  const linha =
    id && (await bd.getFirstAsync<{ server_id: number | null }>(`SELECT server_id FROM ${tabela} WHERE id = ?`, [id]));
  return linha ? resolveServerId(linha) : id;
}

/** Prints the warranty's certificate and hands it to the share sheet. */
export async function emitirCertificado(bd: Banco, garantia: Garantia): Promise<void> {
  const documento = {
    ...garantia,
    id_orcamento: await numeroGeral(bd, 'orcamentos', garantia.id_orcamento),
    id_os: await numeroGeral(bd, 'os', garantia.id_os),
  };
  const html = buildGarantiaPDF(documento, await lerEmpresa(bd));
  await compartilharPdf(html, {
    nome: nomeDoArquivo(garantia.cliente_nome),
    semCompartilhar: (arquivo) => alertar('PDF gerado!', `Salvo em:\n${arquivo}`),
  });
}
