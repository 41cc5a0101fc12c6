import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useRef } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { configGet } from '@/core/db/config';
import { useAppStore } from '@/core/session/estado';
import { aoSincronizar } from '@/core/sync/eventos';
import { fullSync } from '@/core/sync/sincronizar';
import { escoposDoDia } from '@/negocio/operacao/acesso';
import { jaBaixou } from '@/ui/tela/jaBaixou';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useHoje } from '@/ui/tela/useHoje';
import { useLeitura } from '@/ui/tela/useLeitura';
import { carregarExtrasCards, EXTRAS_DESCONHECIDOS, type ExtrasCards } from './cards/extras';
import { diaDoPainel, lerDia } from './dia';
import { type DadosPainel, lerLogo, loadDash } from './numeros';
import { buscarLogo, buscarPainel } from './simulada';

export type Numeros = { painel: DadosPainel; extras: ExtrasCards };

type Lidos = { painel: DadosPainel; extras: Omit<ExtrasCards, keyof typeof LENDO>; baixou: boolean };

/** The day is read after the figures, which do not wait for it. */
const LENDO = { proximaVisita: undefined, visitasHoje: 0 };

async function doAparelho(): Promise<Lidos> {
  const bd = await getDb();
  // Asked first, and answered together: no download can end in between.
  const [baixou, painel, extras] = await Promise.all([jaBaixou(bd), loadDash(bd), carregarExtrasCards(bd)]);
  return { painel, extras, baixou };
}

const doServico = async (): Promise<Lidos> => ({
  painel: await buscarPainel().catch(async (erro) => {
    // A phone that holds nothing of this company would show invented zeros.
    if (!(await configGet(await getDb(), 'last_sync'))) throw erro;
    return loadDash();
  }),
  extras: EXTRAS_DESCONHECIDOS,
  baixou: true,
});

/** Today's visits. While `esperar`, nothing is read. */
function useDia(esperar: boolean) {
  const acesso = useModuloAccess();
  const usuarioId = useAppStore(({ user }) => user?.id);
  const hoje = useHoje();
  const quem = { usuarioId, ...escoposDoDia(acesso) };
  const parado = esperar || acesso.loading;
  return useCarga(async (bd) => (parado ? null : lerDia(bd, hoje, quem)), {
    assunto: [usuarioId],
    filtros: [hoje, parado, quem.escopoAgenda, quem.podeOs, quem.escopoOs],
    soNovidades: true,
  });
}

/**
 * The home page's figures and logo, read at every focus. Its first focus synchronises, and so does the end of a
 * simulated login; a simulated company is read from the service and never synchronised.
 */
export function useInicio() {
  const simulada = useAppStore((estado) => estado.simulandoEmpresa);
  const hoje = useHoje();
  const forcar = useAppStore((estado) => estado.needsForceSync);
  const assunto = [simulada];
  const { leitura: numeros } = useLeitura(simulada ? doServico : doAparelho, { assunto, soNovidades: true });
  const { leitura: logo } = useLeitura(simulada ? buscarLogo : () => getDb().then(lerLogo), {
    assunto,
    soNovidades: true,
  });
  // The figures show first; a simulated company's day comes with them.
  const dia = useDia(Boolean(simulada) || numeros.estado === 'carregando');
  const recarregar = useEstavel(() => Promise.all([numeros.recarregar(), logo.recarregar()]));
  const { atualizar, atualizando, refreshControl } = useAtualizar(recarregar, { sincronizar: !simulada && fullSync });

  const sincronizou = useRef(false);
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: another day has other figures
    useCallback(() => {
      if (forcar) {
        useAppStore.getState().setNeedsForceSync(false);
        sincronizou.current = false;
      }
      void recarregar();
      if (simulada || sincronizou.current) return;
      sincronizou.current = true;
      void atualizar();
    }, [simulada, forcar, recarregar, atualizar, hoje]),
  );

  const simulava = useRef(simulada);
  useEffect(() => {
    if (simulava.current && !simulada) {
      sincronizou.current = false;
      void atualizar();
    }
    simulava.current = simulada;
  }, [simulada, atualizar]);

  const { painel, extras, baixou = true } = numeros.dados ?? {};
  useEffect(() => (baixou ? undefined : aoSincronizar(recarregar)), [baixou, recarregar]);
  const doDia = simulada && painel ? diaDoPainel(painel) : dia.dados;
  const { proximaVisita, visitasHoje } = doDia ?? LENDO;
  return {
    numeros: useMemo<Numeros | undefined>(
      () => painel && extras && { painel, extras: { ...extras, proximaVisita, visitasHoje } },
      [painel, extras, proximaVisita, visitasHoje],
    ),
    dia: doDia,
    diaFalhou: dia.estado === 'falhou',
    diaBaixou: Boolean(simulada) || dia.baixou,
    /** False until this phone's first download has ended. */
    baixou,
    falhou: numeros.estado === 'falhou',
    logo: logo.dados,
    simulada: Boolean(simulada),
    recarregar,
    atualizar,
    atualizando,
    refreshControl,
  };
}
