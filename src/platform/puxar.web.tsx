import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, type RefreshControlProps, StyleSheet, View } from 'react-native';

const DISTANCIA = 80;

/** A browser's list knows no pulling down: this one wraps it, and follows a finger or the mouse from its top. */
export function Puxar({ refreshing, onRefresh, tintColor, style, children }: RefreshControlProps) {
  const moldura = useRef<View>(null);
  const aoSoltar = useRef(onRefresh);
  aoSoltar.current = onRefresh;
  const [bastante, setBastante] = useState(false);

  useEffect(() => {
    const caixa = moldura.current as unknown as HTMLElement;
    const fim = new AbortController();
    const opcoes = { capture: true, passive: true, signal: fim.signal };
    let inicio: { clientX: number; clientY: number } | undefined;
    let puxou = false;
    const ponto = (evento: MouseEvent | TouchEvent) => ('touches' in evento ? evento.touches[0] : evento);

    const comecar = (evento: MouseEvent | TouchEvent) => {
      puxou = false;
      inicio = caixa.firstElementChild?.scrollTop === 0 ? ponto(evento) : undefined;
    };
    const mover = (evento: MouseEvent | TouchEvent) => {
      const agora = ponto(evento);
      if (!inicio || !agora) return;
      const descida = agora.clientY - inicio.clientY;
      puxou = descida > DISTANCIA && descida > 2 * Math.abs(agora.clientX - inicio.clientX);
      setBastante(puxou);
    };
    const soltar = () => {
      if (inicio && puxou) {
        getSelection()?.removeAllRanges();
        aoSoltar.current?.();
      }
      inicio = undefined;
      setBastante(false);
    };
    for (const nome of ['mousedown', 'touchstart'] as const) caixa.addEventListener(nome, comecar, opcoes);
    for (const nome of ['mousemove', 'touchmove'] as const) caixa.addEventListener(nome, mover, opcoes);
    for (const nome of ['mouseup', 'touchend'] as const) document.addEventListener(nome, soltar, opcoes);
    // A pull that ends on the row where it began is no tap.
    caixa.addEventListener('click', (evento) => puxou && evento.detail > 0 && evento.stopPropagation(), opcoes);
    return () => fim.abort();
  }, []);

  return (
    <View ref={moldura} style={style}>
      {children}
      {(refreshing || bastante) && (
        <View style={estilos.roda}>
          <ActivityIndicator aria-label="Atualizando" color={tintColor} />
        </View>
      )}
    </View>
  );
}

const estilos = StyleSheet.create({
  roda: {
    position: 'absolute',
    top: 12,
    alignSelf: 'center',
    padding: 8,
    borderRadius: 20,
    backgroundColor: 'white',
    boxShadow: '0 1px 4px rgba(0,0,0,0.3)',
    pointerEvents: 'none',
  },
});
