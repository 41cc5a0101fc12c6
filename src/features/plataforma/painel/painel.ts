import { agoraISO, diaCivilISO } from '@/core/datas';
import { api } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { escreverTexto, pastaCache } from '@/platform/arquivos';
import { compartilharArquivo, podeCompartilhar } from '@/platform/documentos';
import { ler } from '../consultas';

export type DashboardDevResposta = {
  versao_plataforma: string;
  timestamp: string;
  saude: { db: boolean; response_ms: number };
  empresas: { total: number; ativas: number; pendentes: number; novas_7dias: number };
  usuarios: { total: number; ativos: number; online_agora: number };
  hoje: Record<'orcamentos' | 'os' | 'contratos' | 'recibos' | 'logins' | 'posts' | 'acoes_audit', number>;
  ultima_acao: { usuario_nome: string; descricao: string; created_at: string } | null;
  ia_tickets_pendentes: number;
};

export const buscarPainel = async () => ({
  ...(await ler<DashboardDevResposta>('/dev/dashboard')),
  lidoEm: agoraISO(),
});

/** Asked for as text, a refusal comes as text too. */
function abrirRecusa(texto: string): unknown {
  try {
    return JSON.parse(texto);
  } catch {
    return texto && !texto.trimStart().startsWith('<') ? { message: texto } : undefined;
  }
}

/** By this mark a spreadsheet knows UTF-8. Reading an answer as text drops it. */
const MARCA_UTF8 = '\ufeff';

export async function exportarEmpresas() {
  const { data } = await api.get<string>('/dev/empresas/exportar-csv', {
    responseType: 'text',
    transformResponse: (texto: string, _cabecalhos, status = 200) => (status < 400 ? texto : abrirRecusa(texto)),
  });
  const arquivo = `${pastaCache}empresas-${diaCivilISO()}.csv`;
  await escreverTexto(arquivo, data.startsWith(MARCA_UTF8) ? data : MARCA_UTF8 + data);
  if (await podeCompartilhar()) await compartilharArquivo(arquivo, 'text/csv', 'Exportar lista de empresas');
  else alertar('Exportado', `Arquivo salvo em: ${arquivo}`);
}
