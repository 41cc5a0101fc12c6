import type { ReactNode } from 'react';
import Animated, { css } from 'react-native-reanimated';
import { fraseDaFalha } from '@/core/session/recusa';
import { EmptyState } from './EmptyState';
import { Loading } from './Loading';
import { Baixou } from './SeVazio';
import type { Carga as Estado } from './useCarga';

type Props<T> = {
  carga: Estado<T>;
  /** What a failure says, where the screen has a sentence of its own. */
  falha?: string;
  tituloDaFalha?: string;
  children: (dados: T) => ReactNode;
};

/** What a loader reads, in its three states: loading, content, and "could not load, try again". */
export function Carga<T>({ carga, falha, tituloDaFalha = 'Não foi possível carregar', children }: Props<T>) {
  if (carga.estado === 'pronto') return <Baixou value={carga.baixou ?? true}>{children(carga.dados)}</Baixou>;
  if (carga.estado === 'falhou')
    return (
      <EmptyState
        iconName="cloud-alert-outline"
        title={tituloDaFalha}
        description={falha ?? fraseDaFalha(carga.erro)}
        actionLabel="Tentar de novo"
        onAction={carga.recarregar}
      />
    );
  return (
    <Animated.View style={estilos.espera}>
      <Loading />
    </Animated.View>
  );
}

const estilos = css.create({
  // Most answers come from the phone's own database within a few frames: a spinner would only flicker.
  espera: {
    flex: 1,
    justifyContent: 'center',
    animationName: { from: { opacity: 0 }, to: { opacity: 1 } },
    animationDuration: '150ms',
    animationDelay: '200ms',
    animationFillMode: 'backwards',
  },
});
