import { useEffect, useRef } from 'react';
import { ehArquivoLocal } from '@/core/arquivoLocal';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { resolveServerId } from '@/core/db/fila';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import { push } from '@/core/sync/envio/push';
import { alertar } from '@/platform/alertas';
import { type ConfigDoOrcamento, camposAlterados, motivoConfigBarrada } from '../ajustes/config';
import { type Documento, gravarConfig, gravarEscolha } from '../documento';
import type { Layout } from '../layout/layout';
import { usePdfLayoutConfig } from '../layout/usePdfLayoutConfig';
import type { CargaDoDocumento } from '../TelaDoDocumento';

/** All that can be chosen about a quote's document. A choice shows at once, and goes back if it cannot be stored. */
export function useEscolhas(documento: Documento, { mudar, recarregar }: CargaDoDocumento) {
  const { orcamento, projeto, config } = documento;
  const { id, projeto_2d_id } = orcamento;
  const serverId = resolveServerId(orcamento);
  const layout = usePdfLayoutConfig(serverId);
  const feito = useRef({ aviso: false, envioDoProjeto: false, desenho: false }).current;

  // Without signal, the quote and its project stay unnamed for now.
  const enviarFila = () => push().then(recarregar, () => undefined);

  useEffect(() => {
    if (projeto_2d_id || !orcamento.projeto_2d_local_pendente || feito.envioDoProjeto) return;
    feito.envioDoProjeto = true;
    void enviarFila();
  });

  function avisarLayoutSemBase(aceita: boolean) {
    if (aceita || feito.aviso) return aceita;
    feito.aviso = true;
    alertar(
      'Aparência ainda não carregada',
      'Este aparelho ainda não recebeu a aparência deste orçamento, então o que você está vendo é o padrão. Ajustar agora sobrescreveria a configuração que o orçamento já tem. Conecte-se uma vez e abra o PDF de novo.',
    );
    return false;
  }
  const setSalvarComoModelo = (comoModelo: boolean) => avisarLayoutSemBase(layout.setSalvarComoModelo(comoModelo));

  async function escolher(naTela: Partial<Documento>, gravar: (bd: Banco) => Promise<void>) {
    mudar((antes) => antes && { ...antes, ...naTela });
    try {
      await gravar(await getDb());
    } catch {
      mudar(() => documento);
      alertar('Erro', 'Não foi possível salvar.');
    }
    await recarregar();
  }

  async function enviarSnapshotProjeto() {
    if (feito.desenho || !projeto || !projeto_2d_id || !ehArquivoLocal(projeto.snapshotDataUri)) return;
    feito.desenho = true;
    const anexo = { campo: 'snapshot', uri: projeto.snapshotDataUri, nome: `projeto_${projeto_2d_id}.jpg` };
    await enviarArquivos(`/projetos/${projeto_2d_id}/snapshot`, anexo, { timeout: 30_000 }).catch(() => {
      feito.desenho = false; // switching it on again tries again
    });
  }

  return {
    serverId,
    layout,
    enviarFila,
    updatePdfLayout: (mudanca: Layout, comoModelo?: boolean) => avisarLayoutSemBase(layout.update(mudanca, comoModelo)),
    toggleBlock: (bloco: string, comoModelo?: boolean) => avisarLayoutSemBase(layout.toggleBlock(bloco, comoModelo)),
    selectTemplate: (template: string) =>
      escolher({ template }, (bd) => gravarEscolha(bd, id, { pdf_template: template })),

    async toggleIncluirProjeto2d() {
      const escolha = { incluir_projeto_pdf: orcamento.incluir_projeto_pdf ? 0 : 1 };
      await escolher({ orcamento: { ...orcamento, ...escolha } }, (bd) => gravarEscolha(bd, id, escolha));
      if (escolha.incluir_projeto_pdf) await enviarSnapshotProjeto();
    },

    async salvarConfig(mudanca: Partial<ConfigDoOrcamento>) {
      const nova = { ...config, ...mudanca };
      const motivo = motivoConfigBarrada(orcamento.status, camposAlterados(config, nova));
      if (motivo) return alertar('Orçamento aprovado', motivo);
      if (layout.salvarComoModelo) setSalvarComoModelo(false);
      await escolher({ config: nova }, (bd) => gravarConfig(bd, id, mudanca));
    },

    async handleToggleSalvarComoModelo(comoModelo: boolean) {
      if (comoModelo) await escolher({}, (bd) => gravarConfig(bd, id, {}, true)).then(enviarFila);
      setSalvarComoModelo(comoModelo);
    },
  };
}

export type Escolhas = ReturnType<typeof useEscolhas>;
