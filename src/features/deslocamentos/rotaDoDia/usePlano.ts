import { useEffect, useState } from 'react';
import { diaCivilISO } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { fullSync } from '@/core/sync/sincronizar';
import type { Perguntar } from '@/ui/folhas/controleDialogo';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { assinaturaParadas } from '../paradas';
import {
  atrasosPendentes,
  medidaCronograma,
  type PedidoPlanejamento,
  paradasNaOrdem,
  podeAplicarPlano,
  type RespostaPlanoRota,
} from '../planejar/plano';
import { aplicarPlano, porQueNaoAplicou } from '../planejar/servico';
import { type RotaExibida, rotaDoAparelho } from './carregar';
import type { RotaDoDia } from './useRotaDoDia';

type Previa = {
  resposta: RespostaPlanoRota;
  pedido: PedidoPlanejamento;
  /** What the screen showed when it came. */
  assunto: string;
  contexto: string;
  /** Keys of the stops whose delay the user has accepted. */
  aceitos: readonly string[];
  vendoSugestao: boolean;
};

const alternar = (chaves: readonly string[], chave: string) =>
  chaves.includes(chave) ? chaves.filter((outra) => outra !== chave) : [...chaves, chave];

/** Whether a plan still fits the day as it was loaded since. */
function aindaServe(previa: Previa, nova: RotaDoDia['resposta']) {
  const rota = nova?.carga?.rota;
  if (!rota || rota.offline === 'pendente' || nova.contexto !== previa.contexto) return false;
  return (
    assinaturaParadas(rota.paradas, rota.origem) === assinaturaParadas(previa.resposta.paradas, previa.resposta.origem)
  );
}

/** The loaded route, with the stops and the start that the service planned with. */
const planoDaResposta = (plano: RespostaPlanoRota, rota: RotaExibida): RotaExibida => ({
  ...rota,
  paradas: plano.paradas,
  sem_coordenada: plano.sem_coordenada ?? [],
  origem: plano.origem ?? null,
  origem_aviso: plano.origem_aviso ?? null,
});

/** The service's plan over the loaded route: comparing it, and applying its order. A preview changes nothing on the phone. */
export function usePlano(dia: RotaDoDia) {
  const [guardada, setPrevia] = useState<Previa | null>(null);
  const [fixas, setFixas] = useState<readonly string[]>([]);
  const mudar = (novo: Partial<Previa>) => setPrevia((antes) => antes && { ...antes, ...novo });
  useEffect(() => setPrevia((antes) => (antes && aindaServe(antes, dia.resposta) ? antes : null)), [dia.resposta]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: stops are kept in place for one day and technician
  useEffect(() => setFixas([]), [dia.assunto]);

  const carga = dia.resposta?.carga;
  const previa = carga && guardada?.assunto === dia.assunto ? guardada : null;
  const plano = previa?.resposta;
  const rota = carga?.rota && (plano ? planoDaResposta(plano, carga.rota) : carga.rota);
  const sugestao = (previa?.vendoSugestao && plano?.sugerida) || undefined;
  const cronograma = sugestao ?? plano?.atual;
  const preco = dia.acesso.podeVerValores ? (carga?.config.preco_combustivel ?? null) : null;
  const medida = cronograma && medidaCronograma(cronograma, carga?.config.km_por_litro, preco);

  return {
    previa,
    plano,
    rota,
    cronograma,
    fixas,
    vendoSugestao: sugestao !== undefined,
    ids_remotos: Boolean(plano) || !rota?.offline,
    paradas: plano && sugestao ? paradasNaOrdem(plano, sugestao) : (rota?.paradas ?? []),
    medida: medida && { ...medida, custo: preco === null ? undefined : medida.custo },
    receberPlanejamento(resposta: RespostaPlanoRota, pedido: PedidoPlanejamento) {
      const { data, tecnicoId } = dia.pedido;
      if (resposta.data < diaCivilISO() || pedido.data !== data || pedido.tecnico_id !== tecnicoId) return;
      setPrevia({ resposta, pedido, assunto: dia.assunto, contexto: dia.contexto, aceitos: [], vendoSugestao: false });
    },
    esquecer: () => setPrevia(null),
    alternarSugestao: () => mudar({ vendoSugestao: !sugestao }),
    alternarAtraso: (chave: string) => mudar({ aceitos: alternar(previa?.aceitos ?? [], chave) }),
    /** The suggestion was made without it, and goes. */
    alternarTrava(chave: string) {
      setFixas(alternar(fixas, chave));
      if (plano) mudar({ resposta: { ...plano, sugerida: null, comparacao: null }, vendoSugestao: false });
    },
  };
}

export type Plano = ReturnType<typeof usePlano>;

export function useAplicar(dia: RotaDoDia, { previa, esquecer }: Plano, perguntar: Perguntar) {
  const agora = useEstavel(() => dia);
  const aplicar = useAcao(
    async ({ resposta, pedido, contexto, aceitos }: Previa) => {
      if (contexto !== agora().contexto) throw new Error('O dia ou a origem mudou. Calcule uma nova prévia.');
      if ((await rotaDoAparelho(await getDb(), agora().pedido)).sujo)
        throw new Error('Confirme as alterações locais pela sincronização antes de aplicar.');
      await aplicarPlano(pedido, resposta, aceitos);
      esquecer();
      // The order reaches the phone's database only with the pull.
      await fullSync().then(dia.recarregar, () =>
        perguntar({
          titulo: 'Sequência aplicada',
          mensagem:
            'A alteração foi confirmada pelo servidor. Os dados do aparelho serão atualizados quando a conexão retornar.',
        }),
      );
    },
    { aoFalhar: (erro) => perguntar({ titulo: 'Não aplicado', mensagem: porQueNaoAplicou(erro) }) },
  );

  async function confirmarAplicar() {
    if (!previa || dia.pedido.data < diaCivilISO() || !podeAplicarPlano(previa.resposta)) return;
    if (atrasosPendentes(previa.resposta.sugerida, previa.aceitos).length > 0)
      return void perguntar({
        titulo: 'Confirme os atrasos',
        mensagem: 'Aceite cada atraso pelo nome antes de aplicar.',
      });
    const resposta = await perguntar({
      titulo: 'Aplicar nova sequência?',
      mensagem:
        'Salva a sequência e a previsão da rota. O combinado com o cliente, a duração, a data e os responsáveis serão preservados.',
      acoes: [{ rotulo: 'Cancelar' }, { rotulo: 'Aplicar', valor: 'aplicar', estilo: 'principal' }],
    });
    if (resposta) await aplicar.executar(previa);
  }
  return { confirmarAplicar, aplicando: aplicar.ocupada };
}
