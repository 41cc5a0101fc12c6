import type { Coordenada } from '@/core/distancias';
import type { ParadaRota, Promessa } from '../paradas';

// The service's plan for a day: what is asked, what it answers, and what the answer means.

export type PontoRota = Coordenada & { rotulo?: string };

/** `fonte` "posicao_recente" is the technician's last shared position, "gps_aparelho" this phone's. */
export type OrigemRota = PontoRota & { fonte?: string; registrado_em?: string };

export type PedidoPlanejamento = {
  rigor?: string;
  data: string;
  tecnico_id?: number;
  /** Keys of the stops that keep their place. */
  fixas: readonly string[];
  otimizar: boolean;
  origem_aparelho: false;
  origem: { tipo: 'base' | 'endereco' } & Partial<OrigemRota>;
  almoco: { incluir: boolean; local: 'atual' | 'endereco'; inicio?: string; duracao_min?: number } & Partial<PontoRota>;
  termino: { tipo: 'ultimo' | 'origem' | 'endereco' } & Partial<PontoRota>;
};

export type ItemDoCronograma = {
  tipo: 'parada' | 'almoco' | 'retorno';
  km?: number;
  deslocamento_min?: number;
} & Partial<Record<'chave' | 'inicio' | 'fim' | 'rotulo' | 'chegada', string>>;

export type AtrasoPrevisto = {
  chave: string;
  promessa?: Promessa;
  chegada_prevista: string;
  atraso_min: number;
  /** "tolerado", "confirmar", or another word. */
  situacao: string;
};

export type CronogramaRota = {
  totais: { km: number; deslocamento_min: number; litros?: number; custo_combustivel?: number; termino: string };
  itens?: ItemDoCronograma[];
  pontos?: [lat: number, lng: number][];
  ordem?: string[];
  viavel?: boolean;
  atrasos?: AtrasoPrevisto[];
  impedimentos?: { motivo: string }[];
  requer_confirmacao?: string[];
};

export type RespostaPlanoRota = {
  ok: boolean;
  erro?: string;
  data: string;
  paradas: ParadaRota[];
  sem_coordenada?: ParadaRota[];
  origem?: OrigemRota | null;
  origem_aviso?: string | null;
  atual: CronogramaRota;
  sugerida?: CronogramaRota | null;
  comparacao?: { mesma_ordem?: boolean } | null;
  almoco?: { inicio?: string; duracao_min?: number; ponto?: PontoRota | null } | null;
  termino_ponto?: PontoRota | null;
  versao_paradas?: string;
  rigor?: { efetivo?: string };
};

/** By the phone's own consumption and price where it has them. The n-th leg arrives at the n-th stop. */
export function medidaCronograma(
  { totais, itens = [], pontos = [] }: CronogramaRota,
  kmPorLitro?: number,
  preco: number | null = null,
) {
  const litros = kmPorLitro && kmPorLitro > 0 ? totais.km / kmPorLitro : totais.litros;
  return {
    km: totais.km,
    minutos: totais.deslocamento_min,
    litros: litros ?? 0,
    custo: preco === null || litros === undefined ? totais.custo_combustivel : litros * preco,
    trechos: itens
      .filter(({ tipo }) => tipo === 'parada')
      .map(({ km, deslocamento_min }) => ({ m: (km ?? 0) * 1000, s: (deslocamento_min ?? 0) * 60 })),
    pontos,
  };
}

export type MedidaCronograma = ReturnType<typeof medidaCronograma>;

export const paradaDoPlano = ({ paradas }: RespostaPlanoRota, chave: string | undefined) =>
  chave ? paradas.find((parada) => parada.chave === chave) : undefined;

/** Where the guidance leads on a planned day: the current order, with the lunch place and the final destination. */
export function destinosDoCronograma(plano: RespostaPlanoRota): ParadaRota[] {
  const semOs = { os_id: null, numero: null, cliente: null };
  const { almoco, termino_ponto: fim } = plano;
  return (plano.atual.itens ?? []).flatMap(({ tipo, chave, inicio }): ParadaRota[] => {
    const parada = tipo === 'parada' && paradaDoPlano(plano, chave);
    if (parada) return [{ ...parada, data: plano.data }];
    if (tipo === 'almoco' && almoco?.ponto) {
      const pausa = {
        chave: 'pausa:almoco',
        titulo: 'Almoço',
        hora: inicio ?? null,
        duracao_min: almoco.duracao_min ?? 0,
      };
      return [{ ...almoco.ponto, ...semOs, ...pausa, endereco: almoco.ponto.rotulo || 'Local do almoço' }];
    }
    const final = { chave: 'fim:rota', titulo: 'Destino final', hora: null, duracao_min: 0 };
    return tipo === 'retorno' && fim ? [{ ...fim, ...semOs, ...final, endereco: fim.rotulo || 'Destino final' }] : [];
  });
}

export const paradasNaOrdem = (plano: RespostaPlanoRota, { ordem = [] }: CronogramaRota) =>
  ordem.flatMap((chave) => paradaDoPlano(plano, chave) ?? []);

export const podeAplicarPlano = ({ sugerida, comparacao }: RespostaPlanoRota) =>
  Boolean(sugerida?.viavel && sugerida.ordem?.length && !comparacao?.mesma_ordem);

export const atrasosPendentes = (cronograma: CronogramaRota | null | undefined, aceitos: readonly string[]) =>
  (cronograma?.requer_confirmacao ?? []).filter((chave) => !aceitos.includes(chave));

export function rotuloPromessa(promessa: Promessa | null | undefined) {
  if (promessa?.tipo === 'qualquer') return 'A qualquer hora';
  return `Chegada ${promessa?.tipo === 'janela' ? `${promessa.inicio}–${promessa.fim}` : promessa?.inicio || 'a combinar'}`;
}
