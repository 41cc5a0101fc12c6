import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { dia } from '@service/base/dias';
import { criarAlcance } from '@service/base/direitos';
import { osEncerrada } from '@service/base/estados';

/** The client has the quote and has not answered. */
export const ORCAMENTO_ESPERANDO = ['enviado', 'aguardando_aprovacao', 'aguardando'];
const ORCAMENTO_ENCERRADO = ['aprovado', 'aceito', 'reprovado', 'rejeitado', 'recusado', 'cancelado', 'excluido'];

export const diaDe = (valor: unknown) => String(valor ?? '').slice(0, 10);
export const emUm = (registro: Registro, estados: readonly string[]) => estados.includes(String(registro.status));

/** What stands how in a company today, as far as this user may see it. */
export function lerSituacao(armazem: Armazem, conta: Conta) {
  const { ve } = criarAlcance(armazem, conta);
  const listar = (tabela: string) => armazem.listar(conta.empresa, tabela).filter((registro) => ve(tabela, registro));
  const hoje = dia(0);
  const antesDeHoje = (valor: unknown) => Boolean(valor) && diaDe(valor) < hoje;
  const osAbertas = () => listar('os').filter(({ status }) => !osEncerrada(String(status)));
  return {
    hoje,
    listar,
    osAbertas,
    osAtrasadas: () => osAbertas().filter((os) => antesDeHoje(os.data_prevista)),
    orcamentosVencidos: () =>
      listar('orcamentos').filter(
        (orcamento) => !emUm(orcamento, ORCAMENTO_ENCERRADO) && antesDeHoje(orcamento.validade),
      ),
    garantiasVencendo: () =>
      listar('garantias').filter(({ data_fim }) => diaDe(data_fim) >= hoje && diaDe(data_fim) <= dia(30)),
    pedidosNovosDoSite: () => armazem.listar(conta.empresa, 'site_pedidos').filter(({ novo }) => novo),
  };
}

export type Situacao = ReturnType<typeof lerSituacao>;
