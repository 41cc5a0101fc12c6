import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { contarDecisoes } from '@/core/sync/espera/falhas';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Navegador } from './notificacoes/useToques';

const DECISOES = 'Sync';

/** How many changes wait for the user's decision; none where he is already deciding. */
function useDecisoes(navegador: Navegador): number {
  // Whoever uses the app as somebody else has no changes of his own here.
  const ativa = useAppStore(({ isAuthenticated, simulandoEmpresa }) => isAuthenticated && !simulandoEmpresa);
  const sincronizando = useAppStore(({ syncEstado }) => syncEstado.enviando || syncEstado.baixando);
  const [rota, setRota] = useState<string>();
  const [quantas, setQuantas] = useState(0);
  const mostra = quantas > 0;
  useEffect(() => navegador.addListener('state', () => setRota(navegador.getCurrentRoute()?.name)), [navegador]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: people decide on several screens, and count again on leaving
  useEffect(() => {
    if (!ativa || sincronizando) return;
    let vale = true;
    const contar = () =>
      getDb()
        .then(contarDecisoes)
        .then((agora) => vale && setQuantas(agora))
        .catch(() => undefined); // counted again at the next screen
    contar();
    // A form that is saved anew settles its refusal without a synchronisation.
    const relogio = mostra ? setInterval(contar, 2000) : undefined;
    return () => {
      vale = false;
      clearInterval(relogio);
    };
  }, [ativa, sincronizando, rota, mostra]);
  return ativa && rota !== DECISOES ? quantas : 0;
}

/** The app's screens, with a line at their foot while the service's refusal of a change waits for the user. */
export function ComDecisoes({ navegador, children }: { navegador: Navegador; children: ReactNode }) {
  const margens = useSafeAreaInsets();
  const { cheio } = useTom('aviso');
  const quantas = useDecisoes(navegador);
  return (
    <>
      {/* The line takes the phone's bottom edge, so the screens need not keep clear of it. */}
      <SafeAreaInsetsContext.Provider value={quantas > 0 ? { ...margens, bottom: 0 } : margens}>
        <View style={estilos.telas}>{children}</View>
      </SafeAreaInsetsContext.Provider>
      {quantas > 0 && (
        <Toque
          aria-live="polite"
          onPress={() => navegador.navigate(DECISOES)}
          style={[estilos.faixa, { paddingBottom: margens.bottom + spacing.md, backgroundColor: cheio }]}
        >
          <Ico name="alert-outline" size={20} color="branco" />
          <Texto cor="branco" peso="bold" style={estilos.texto}>
            {plural(quantas, 'alteração espera', 'alterações esperam')} sua decisão
          </Texto>
          <Ico name="chevron-right" size={20} color="branco" />
        </Toque>
      )}
    </>
  );
}

const estilos = StyleSheet.create({
  telas: { flex: 1 },
  faixa: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingTop: spacing.md,
    paddingHorizontal: spacing.lg,
  },
  texto: { flexShrink: 1 },
});
