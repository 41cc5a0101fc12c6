import { alertar } from '@/platform/alertas';
import { copiar, pastaCache } from '@/platform/arquivos';
import { compartilharArquivo, htmlParaPdf, podeCompartilhar } from '@/platform/documentos';

type Opcoes = {
  /** The file's name, as `nomeArquivoPdf` gives it. */
  nome: string;
  /** The share sheet's title. */
  titulo?: string;
  /** In points; A4 upright where a side is missing or 0. */
  papel?: { largura?: number; altura?: number };
  /** Tells where the file is, on a phone without a share sheet. */
  semCompartilhar?: (arquivo: string) => void;
};

const avisarOndeFicou = (arquivo: string) =>
  alertar(
    'Compartilhamento indisponível',
    `PDF gerado com sucesso, mas este aparelho não suporta a tela de compartilhamento. Arquivo salvo em: ${arquivo}`,
  );

/** Prints a document and hands it to the share sheet under its name. Closing the sheet is no failure. */
export async function compartilharPdf(html: string, opcoes: Opcoes): Promise<void> {
  const { nome, titulo, papel, semCompartilhar = avisarOndeFicou } = opcoes;
  try {
    const impresso = await htmlParaPdf(html, papel?.largura || 595, papel?.altura || 842);
    // A folder of its own: another app may still be reading an earlier file of this name.
    const copia = `${pastaCache}pdf-${Date.now()}/${encodeURIComponent(nome)}`;
    await copiar(impresso, copia);
    if (await podeCompartilhar()) return await compartilharArquivo(copia, 'application/pdf', titulo);
    semCompartilhar(copia);
  } catch (erro) {
    if (!/cancel/i.test(erro instanceof Error ? erro.message : String(erro))) throw erro;
  }
}
