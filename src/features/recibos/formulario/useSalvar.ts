import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { motivoDaFalha } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { validarPagamentosRecibo } from '../pagamentos';
import { type DadosDoRecibo, linhasPreenchidas, nomeDoCliente } from './dados';

function queixaDe(dados: DadosDoRecibo, exigeOrcamento: boolean): [titulo: string, texto?: string] | undefined {
  if (exigeOrcamento && !dados.orcamento)
    return ['Orçamento obrigatório', 'Selecione um orçamento ou pedido vinculado.'];
  if (!nomeDoCliente(dados)) return ['Informe o cliente'];
  try {
    validarPagamentosRecibo(linhasPreenchidas(dados));
  } catch (erro) {
    return ['Confira os pagamentos', (erro as Error).message];
  }
}

const seguir = (titulo: string, fato: string) => confirmar(titulo, `${fato} Deseja continuar?`, { sim: 'Continuar' });

/** Checks the form and asks about odd dates before it saves. It is locked from the first tap, questions included. */
export const useSalvar = (
  dados: DadosDoRecibo,
  gravar: (bd: Banco) => Promise<void>,
  { exigeOrcamento = false } = {},
) =>
  useAcao(
    async () => {
      const queixa = queixaDe(dados, exigeOrcamento);
      if (queixa) return alertar(...queixa);
      const { emissao, recebimento } = dados;
      if (emissao > diaCivilISO() && !(await seguir('Data futura', 'A data de emissão está no futuro.'))) return;
      if (recebimento < emissao && !(await seguir('Data inconsistente', 'A data de pagamento é anterior à emissão.')))
        return;
      await gravar(await getDb());
    },
    { mensagem: (erro) => motivoDaFalha(erro, 'Não foi possível salvar.') },
  );
