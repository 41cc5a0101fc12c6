import type { Armazem } from '@service/base/armazem';
import { lerSituacao } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { nomeDaEmpresa, somar } from '@service/features/plataforma/cadastros';
import { arredondar } from '@/core/numeros';
import { semAcento } from '@/ui/textos/semAcento';

export type Afiliado = {
  id: number;
  id_empresa: number;
  codigo_cupom: string;
  slug_link: string;
  status: string;
  cliques: number;
};
export type Indicacao = {
  id: number;
  id_afiliado: number;
  /** Unless the company has left the platform. */
  id_indicada?: number;
  empresa_nome: string;
  fase: string;
  suspeita_fraude: boolean;
  data_signup: string;
};
export type Comissao = {
  id: number;
  id_indicacao: number;
  valor_comissao: number;
  status: string;
  mes_referencia: string;
  disponivel_em: string;
};

export const afiliados = (armazem: Armazem) => armazem.listar(PLATAFORMA, 'afiliados') as Afiliado[];
export const indicacoes = (armazem: Armazem) =>
  (armazem.listar(PLATAFORMA, 'afiliado_indicacoes') as Indicacao[]).map((indicacao) => {
    const { created_at } = indicacao.id_indicada ? lerSituacao(armazem, indicacao.id_indicada) : {};
    return { ...indicacao, data_signup: created_at ?? indicacao.data_signup };
  });
export const comissoes = (armazem: Armazem) => armazem.listar(PLATAFORMA, 'afiliado_comissoes') as Comissao[];
export const afiliadoDa = (armazem: Armazem, empresa: number) =>
  afiliados(armazem).find(({ id_empresa }) => id_empresa === empresa);

export const totalDe = (lista: Comissao[]) => arredondar(somar(lista, ({ valor_comissao }) => valor_comissao));

const TIERS = [
  [1, 'Bronze', 0, 30, 10, 10],
  [2, 'Prata', 5, 35, 15, 10],
  [3, 'Ouro', 15, 40, 20, 15],
] as const;

export const tiers = (armazem: Armazem) =>
  TIERS.map(
    ([nivel, nome, min_indicacoes_convertidas, pct_primeiros_3_meses, pct_meses_4_a_12, pct_desconto_cliente]) => ({
      nivel,
      nome,
      min_indicacoes_convertidas,
      pct_primeiros_3_meses,
      pct_meses_4_a_12,
      pct_desconto_cliente,
      ...armazem.lembrar<object>(PLATAFORMA, `tier:${nivel}`),
    }),
  );

export function promover(armazem: Armazem, id_empresa: number, cliques = 0) {
  const palavra = /[a-z]+/.exec(semAcento(nomeDaEmpresa(armazem, id_empresa)))?.[0] ?? 'parceiro';
  const slug_link = `${palavra}${id_empresa}`;
  return armazem.gravar(PLATAFORMA, 'afiliados', {
    id_empresa,
    slug_link,
    codigo_cupom: slug_link.toUpperCase(),
    status: 'ativo',
    cliques,
  });
}

/** An affiliate with what its referrals have brought. */
export function balancoDe(armazem: Armazem, afiliado: Afiliado) {
  const suas = indicacoes(armazem).filter(({ id_afiliado }) => id_afiliado === afiliado.id);
  const ganhas = comissoes(armazem).filter(
    ({ id_indicacao, status }) => status !== 'cancelada' && suas.some(({ id }) => id === id_indicacao),
  );
  const convertidas = suas.filter(({ fase }) => fase === 'comissionando' || fase === 'encerrada').length;
  const tier = tiers(armazem).findLast(({ min_indicacoes_convertidas }) => convertidas >= min_indicacoes_convertidas);
  const resumo = {
    ...afiliado,
    nome: nomeDaEmpresa(armazem, afiliado.id_empresa),
    tier_atual: tier?.nivel,
    total_indicacoes_convertidas: convertidas,
    saldo_pendente: totalDe(ganhas.filter(({ status }) => status === 'pendente')),
    total_pago: totalDe(ganhas.filter(({ status }) => status === 'paga')),
  };
  return { resumo, tier, suas, ganhas };
}

/** Whether it may be paid now: its hold is over and its referral is not under suspicion. */
export const liberada = (armazem: Armazem, { status, disponivel_em, id_indicacao }: Comissao) =>
  status === 'pendente' &&
  disponivel_em <= armazem.agora().slice(0, 10) &&
  !armazem.ler(PLATAFORMA, 'afiliado_indicacoes', id_indicacao)?.suspeita_fraude;
