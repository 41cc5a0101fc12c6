import { createContext, type ReactNode } from 'react';
import { useAppStore } from '@/core/session/estado';
import { fullSync } from '@/core/sync/sincronizar';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { useAcao } from './useAcao';

/** Whether the content around was read after this phone's first download had ended; `Carga` sets it. */
export const Baixou = createContext(true);

/** What to say in place of "there is nothing", and what to offer; null once a first download has ended. */
export function useEspera(baixou: boolean) {
  const { baixando, semConexao, erroDownload } = useAppStore(({ syncEstado }) => syncEstado);
  const tentar = useAcao(() => fullSync().catch(() => undefined)); // the state tells what went wrong
  if (baixou) return null;
  if (baixando || tentar.ocupada || !(semConexao || erroDownload))
    return { titulo: 'Seus dados estão a caminho', texto: 'O primeiro download leva um pouco mais.' };
  const texto = erroDownload ?? 'Sem conexão com o servidor.';
  return { titulo: 'Seus dados ainda não chegaram', texto, tentar: tentar.executar };
}

/**
 * What a screen says when it has nothing to show, or sums that only all the data make true; until a first download has
 * ended, where the data are instead.
 */
export function SeVazio({ baixou, children }: { baixou: boolean; children: ReactNode }) {
  const espera = useEspera(baixou);
  if (!espera) return children;
  return (
    <Coluna flex gap={2} aria-live="polite" collapsable={false}>
      <Texto tipo="destaque">{espera.titulo}</Texto>
      <Texto cor="secundario">{espera.texto}</Texto>
      {espera.tentar && <Link icone="refresh" texto="Tentar de novo" onPress={espera.tentar} />}
    </Coluna>
  );
}
