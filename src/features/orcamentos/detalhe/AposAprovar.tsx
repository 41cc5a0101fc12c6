import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { fullSync } from '@/core/sync/sincronizar';
import { PosAprovacaoDrawer } from '@/features/garantias/aprovacao/PosAprovacaoDrawer';
import { ehAprovado } from '@/registros/status/orcamentos';
import type { DetalheOrcamento } from './detalhe';

type Props = { detalhe: DetalheOrcamento; total: number; recarregar: () => Promise<void> };

/** What follows an approval: its order is fetched, and one that happens before the user's eyes offers the warranty. */
export function AposAprovar({ detalhe: { orcamento, os, naFila }, total, recarregar }: Props) {
  const aprovado = ehAprovado(orcamento.status);
  const { temAcesso } = useModuloAccess();
  const emFoco = useIsFocused();

  // The service opens the order when the approval reaches it. That exchange gets one chance here.
  const buscou = useRef(false);
  useEffect(() => {
    if (!aprovado || os || buscou.current) return;
    buscou.current = true;
    fullSync().catch(() => undefined);
  }, [aprovado, os]);

  const [porOferecer, setPorOferecer] = useState(!aprovado);
  if (!aprovado && !porOferecer) setPorOferecer(true);
  const cabe = aprovado && !naFila?.recusa && !orcamento.garantia_configurada && temAcesso('garantias');
  return (
    <PosAprovacaoDrawer
      visible={porOferecer && cabe && emFoco}
      orc={cabe ? { ...orcamento, total } : undefined}
      onClose={() => setPorOferecer(false)}
      onConfirmed={() => void recarregar()}
    />
  );
}
