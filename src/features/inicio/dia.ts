import type { Banco } from '@/core/db/banco';
import { comCadastro } from '@/negocio/clientes/cadastro';
import { carregarOperacao, type VisitaDaOperacao } from '@/negocio/operacao/dia';
import { SQL_FONE_DA_OS } from '@/negocio/visitas/ordemDaVisita';
import { desfeita, fechada, hm, naoRealizada } from '@/negocio/visitas/visita';
import { juntar } from '@/ui/textos/formatos';
import type { Alvo, ExtrasCards } from './cards/extras';
import type { DadosPainel } from './numeros';

export type LinhaDeHoje = { id: number; marca: string | null; titulo: string; destino: Alvo };

export type DiaDoInicio = Pick<ExtrasCards, 'proximaVisita' | 'visitasHoje'> & {
  /** What is still to be done today. */
  hoje: LinhaDeHoje[];
  /** Today's visits that are over. */
  feitas: number;
};

const naOrdem = (id: number): Alvo => ({ tela: 'OS', params: { screen: 'OSDetail', params: { id } } });

const nomeDe = ({ cliente_nome, titulo }: VisitaDaOperacao) => cliente_nome || titulo;
const horaDe = ({ dia_inteiro, janela_inicio }: VisitaDaOperacao) => (dia_inteiro ? '' : hm(janela_inicio));
const destinoDe = ({ id, os_local_id }: VisitaDaOperacao): Alvo =>
  os_local_id ? naOrdem(os_local_id) : { tela: 'Agenda', params: { abrirVisita: id, visitaLocal: true } };

async function telefoneDe(bd: Banco, { id, os_local_id }: VisitaDaOperacao) {
  const linha = await bd.getFirstAsync<{ fone: string | null }>(
    `SELECT coalesce(nullif(v.cliente_telefone, ''),
       (SELECT coalesce(nullif(celular, ''), telefone) FROM clientes WHERE id = v.cliente_id),
       (SELECT ${SQL_FONE_DA_OS} FROM ${comCadastro('os')} WHERE os.id = ?)) AS fone
     FROM ${comCadastro('agenda_visitas', 'v')} WHERE v.id = ?`,
    [os_local_id ?? 0, id],
  );
  return linha?.fone ?? null;
}

type Quem = { usuarioId: number | undefined; escopoAgenda: string; podeOs: boolean; escopoOs: string };

/** Today and the next visit, as the agenda has them for this user. */
export async function lerDia(bd: Banco, hoje: string, quem: Quem): Promise<DiaDoInicio> {
  const { usuarioId, escopoAgenda, podeOs, escopoOs } = quem;
  const operacao = await carregarOperacao(bd, hoje, escopoAgenda, usuarioId, podeOs, escopoOs);
  const porVir = operacao.visitasPermitidas.filter((visita) => !fechada(visita) && visita.data >= hoje);
  const deHoje = porVir.filter(({ data }) => data === hoje);
  // Somebody is there already.
  const proxima = porVir.find(({ check_in_em }) => !check_in_em) ?? porVir[0];
  return {
    hoje: deHoje.map((visita) => ({
      id: visita.id,
      marca: horaDe(visita) || '—',
      titulo: nomeDe(visita),
      destino: destinoDe(visita),
    })),
    feitas: operacao.hoje.filter((visita) => fechada(visita) && (!desfeita(visita) || naoRealizada(visita))).length,
    visitasHoje: deHoje.length,
    proximaVisita: proxima
      ? {
          titulo: nomeDe(proxima),
          telefone: await telefoneDe(bd, proxima),
          dataPrevista: juntar([proxima.data, horaDe(proxima)], ' '),
          destino: destinoDe(proxima),
        }
      : null,
  };
}

/** The same of a simulated company, as far as the service tells it. */
export const diaDoPainel = ({ hojeOS }: DadosPainel): DiaDoInicio => ({
  hoje: hojeOS.map(({ id, numero, cliente_nome }) => ({
    id,
    marca: numero,
    titulo: cliente_nome,
    destino: naOrdem(id),
  })),
  feitas: 0,
  visitasHoje: hojeOS.length,
  proximaVisita: null,
});
