import type { Armazem, Registro } from '@service/base/armazem';
import { fechaAtendimento } from '@service/base/estados';
import { arredondar } from '@/core/numeros';

/** What an order's commissions are part of: nothing before it is concluded. */
const baseDe = (os: Registro) =>
  fechaAtendimento(String(os.status)) ? Number(os.valor_final) || Number(os.valor) || 0 : 0;
const parteDe = (base: number, percentual: unknown) => arredondar((base * Number(percentual)) / 100);

/** Until they are paid, commissions follow their order's price, and go with its conclusion. */
export function acertarComissoes(armazem: Armazem, empresa: number, os: Registro): void {
  const valor_base = baseDe(os);
  for (const comissao of armazem.listar(empresa, 'comissoes')) {
    const { id_os, status, percentual } = comissao;
    if (id_os !== os.id || status !== 'pendente' || comissao.valor_base === valor_base) continue;
    const mudanca =
      valor_base > 0 ? { valor_base, valor_comissao: parteDe(valor_base, percentual) } : { status: 'cancelada' };
    armazem.gravar(empresa, 'comissoes', { ...comissao, ...mudanca });
  }
}

/** A concluded order earns its quote's seller and its technician their percentages, each once. */
export function gerarComissoes(armazem: Armazem, empresa: number, os: Registro): Registro[] {
  const base = baseDe(os);
  if (!base) return [];
  const orcamento = armazem.ler(empresa, 'orcamentos', Number(os.orcamento_id ?? os.id_orcamento));
  const tecnico = armazem.ler(empresa, 'tecnicos', Number(os.tecnico_id));
  const geradas = armazem
    .listar(empresa, 'comissoes')
    .filter(({ id_os, status }) => id_os === os.id && status !== 'cancelada');
  return Object.entries({ venda: orcamento?.usuario_criador_id, instalacao: tecnico?.usuario_id }).flatMap(
    ([tipo, id]) => {
      const usuario = armazem.ler(empresa, 'usuarios', Number(id));
      const percentual = Number(usuario?.[`comissao_${tipo}_pct`]);
      if (!usuario || !percentual || geradas.some((gerada) => gerada.tipo === tipo)) return [];
      return armazem.gravar(empresa, 'comissoes', {
        id_os: os.id,
        id_orcamento: orcamento?.id ?? null,
        tipo,
        id_usuario: usuario.id,
        usuario_nome: usuario.nome,
        valor_base: base,
        percentual,
        valor_comissao: parteDe(base, percentual),
        status: 'pendente',
        gerada_em: os.data_conclusao ?? armazem.agora(),
      });
    },
  );
}
