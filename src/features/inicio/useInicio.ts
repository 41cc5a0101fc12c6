import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef } from 'react';
import { getDb } from '@/core/db/conexao';
import { configGet } from '@/core/db/config';
import { useAppStore } from '@/core/session/estado';
import { aoSincronizar } from '@/core/sync/eventos';
import { fullSync } from '@/core/sync/sincronizar';
import { jaBaixou } from '@/ui/tela/jaBaixou';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useHoje } from '@/ui/tela/useHoje';
import { useLeitura } from '@/ui/tela/useLeitura';
import { carregarExtrasCards, EXTRAS_DESCONHECIDOS, type ExtrasCards } from './cards/extras';
import { type DadosPainel, lerLogo, loadDash } from './numeros';
import { buscarLogo, buscarPainel } from './simulada';

export type Numeros = { painel: DadosPainel; extras: ExtrasCards; baixou: boolean };

async function doAparelho(): Promise<Numeros> {
  const bd = await getDb();
  // Asked first, and answered together: no download can end in between.
  const [baixou, painel, extras] = await Promise.all([jaBaixou(bd), loadDash(bd), carregarExtrasCards(bd)]);
  return { painel, extras, baixou };
}

const doServico = async (): Promise<Numeros> => ({
  painel: await buscarPainel().catch(async (erro) => {
    // A phone that holds nothing of this company would show invented zeros.
    if (!(await configGet(await getDb(), 'last_sync'))) throw erro;
    return loadDash();
  }),
  extras: EXTRAS_DESCONHECIDOS,
  baixou: true,
});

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

  const { baixou = true } = numeros.dados ?? {};
  useEffect(() => (baixou ? undefined : aoSincronizar(recarregar)), [baixou, recarregar]);
  return {
    numeros: numeros.dados,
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
