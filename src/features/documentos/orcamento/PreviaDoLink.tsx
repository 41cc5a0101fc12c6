import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Pagina } from '@/platform/pagina';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { palette } from '@/ui/tema/tema';

/** Counts up once for each burst of changes: soon after the layout has been saved, later if more has changed since. */
export function useRecargaDoLink(saving: boolean, entradas: string) {
  const [recarga, setRecarga] = useState(0);
  const espera = useRef<{ entradas: string }>(undefined);
  useEffect(() => {
    if (saving) espera.current = { entradas };
    if (saving || !espera.current) return;
    const recarregar = () => {
      espera.current = undefined;
      setRecarga((n) => n + 1);
    };
    const relogio = setTimeout(recarregar, espera.current.entradas === entradas ? 150 : 1200);
    return () => clearTimeout(relogio);
  }, [saving, entradas]);
  return recarga;
}

type Props = { link: string | null; aprovacaoOnline: boolean; recarga: number };

/** The page that the client gets. Another `key` brings the cover back. */
export function PreviaDoLink({ link, aprovacaoOnline, recarga }: Props) {
  const [carregou, setCarregou] = useState(false);
  const origem = useMemo(
    () => link && { uri: `${link}${link.includes('?') ? '&' : '?'}preview=1&_r=${recarga}` },
    [link, recarga],
  );
  if (!aprovacaoOnline)
    return <EmptyState iconName="link-variant" title="Aprovação online desativada" description="Ative em Ajustes" />;
  if (!origem) return <EmptyState iconName="link-variant" title="Carregando link de aprovação…" />;
  return (
    <View style={estilos.pagina}>
      <Pagina origem={origem} semCache aoCarregar={() => setCarregou(true)} />
      {!carregou && (
        <View style={[StyleSheet.absoluteFill, estilos.capa]}>
          <Loading label="Carregando link…" />
        </View>
      )}
    </View>
  );
}

const estilos = StyleSheet.create({
  pagina: { flex: 1, backgroundColor: palette.white },
  capa: { justifyContent: 'center', backgroundColor: palette.neutral900 },
});
