import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ehArquivoLocal } from '@/core/arquivoLocal';
import { GRANDE_DEMAIS } from '@/platform/documentoGrande';
import { cabeNoPapel } from '@/platform/documentos';
import { Pagina } from '@/platform/pagina';
import type { ControlePagina } from '@/platform/pagina.tipos';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { embutirImagens, imagensAEmbutir, lerParaEmbutir } from './embutirImagens';

type Props = {
  /** Nothing while the document is still being built. */
  html: string | null | undefined;
  /** Whether the document's own scripts run. */
  scripts?: boolean;
  /** Enlarges or shrinks the page; it needs the scripts. */
  zoom?: number;
};

/** The document with its pictures inside. Each is read only once, however often the document is built again. */
function useComImagens(html: Props['html']) {
  const [lidas, setLidas] = useState<Record<string, string>>({});
  const pedidas = useRef(new Set<string>()).current;
  const enderecos = useMemo(() => imagensAEmbutir(html ?? ''), [html]);

  useEffect(() => {
    const novas = enderecos.filter((endereco) => !pedidas.has(endereco));
    for (const endereco of novas) pedidas.add(endereco);
    const ler = async (grupo: string[]) => {
      const prontas: Record<string, string> = {};
      for (const endereco of grupo) prontas[endereco] = await lerParaEmbutir(endereco);
      if (grupo.length > 0) setLidas((antes) => ({ ...antes, ...prontas }));
    };
    void ler(novas.filter(ehArquivoLocal));
    void ler(novas.filter((endereco) => !ehArquivoLocal(endereco)));
  }, [enderecos, pedidas]);

  // The phone's files take a moment and are waited for; the service's may take as long as a bad line does.
  const faltam = enderecos.some((endereco) => ehArquivoLocal(endereco) && !(endereco in lidas));
  const pronto = useMemo(() => (html && !faltam ? embutirImagens(html, lidas) : undefined), [html, faltam, lidas]);
  const [mostrado, setMostrado] = useState(pronto);
  if (pronto && pronto !== mostrado) setMostrado(pronto);
  return mostrado;
}

/**
 * A document as it will be printed; it fills the room that is left. Its pictures may be files of this phone or paths of
 * the service. A cover hides the first load; another `key` brings the cover back.
 */
export function PreviaDoDocumento({ html, scripts = true, zoom }: Props) {
  const tema = useTheme();
  const completo = useComImagens(html);
  const origem = useMemo(() => completo && { html: completo }, [completo]);
  const [carregou, setCarregou] = useState(false);
  const pagina = useRef<ControlePagina>(null);
  const ampliar = useCallback(() => {
    if (zoom) pagina.current?.executar(`document.documentElement.style.zoom=${zoom}`);
  }, [zoom]);
  useEffect(ampliar, [ampliar]);
  function aoCarregar() {
    setCarregou(true);
    ampliar();
  }
  if (completo && !cabeNoPapel(completo))
    return <EmptyState iconName="file-alert-outline" title="Documento grande demais" description={GRANDE_DEMAIS} />;
  return (
    <View style={estilos.papel}>
      {origem ? <Pagina ref={pagina} origem={origem} scripts={scripts} aoCarregar={aoCarregar} /> : null}
      {!carregou && (
        <View aria-live="polite" style={[StyleSheet.absoluteFill, estilos.capa, { backgroundColor: tema.bg }]}>
          <ActivityIndicator size="large" color={tema.brand} />
          <Texto cor="secundario">Gerando documento…</Texto>
        </View>
      )}
    </View>
  );
}

const estilos = StyleSheet.create({
  papel: { flex: 1, backgroundColor: 'white' },
  capa: { alignItems: 'center', justifyContent: 'center', gap: 12 },
});
