import { desdeODia } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { arredondar } from '@/core/numeros';
import { type Periodo, periodoIni } from '@/features/financeiro/periodos';

export type Comissao = {
  id: number;
  id_os: number | null;
  /** As its screens name it: another order may bear the number that is this one's id. */
  numero_os: string | number | null;
  os_no_aparelho: 0 | 1;
  tipo: string | null;
  usuario_nome: string | null;
  valor_base: number | null;
  percentual: number | null;
  valor_comissao: number | null;
  status: string;
  gerada_em: string;
};

/** One user's commissions of the period, or with null everybody's. */
export async function lerExtrato(bd: Banco, periodo: Periodo, usuario: number | null) {
  const comissoes = await bd.getAllAsync<Comissao>(
    `SELECT c.*, coalesce(os.numero, os.server_id, c.id_os) AS numero_os, os.id IS NOT NULL AS os_no_aparelho
     FROM comissoes c LEFT JOIN os ON os.id = c.id_os AND NOT coalesce(os._deleted, 0)
     WHERE c.status <> 'cancelada' AND ${desdeODia('c.gerada_em', periodoIni(periodo))} AND ($usuario IS NULL OR c.id_usuario = $usuario)
     ORDER BY c.gerada_em DESC`,
    { $usuario: usuario },
  );
  const somar = (status?: string) =>
    arredondar(
      comissoes.reduce(
        (soma, linha) => soma + (!status || linha.status === status ? (linha.valor_comissao ?? 0) : 0),
        0,
      ),
    );
  return { comissoes, total: somar(), pendente: somar('pendente'), paga: somar('paga') };
}
