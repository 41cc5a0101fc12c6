import { createContext, type ReactNode, useContext, useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { useTom } from '@/ui/tema/cores';
import { Dobra } from '@/ui/widgets/Dobra';
import type { NomeIcone } from '@/ui/widgets/Ico';

type Chave = 'link' | 'itens' | 'cond' | 'conta' | 'fotos';

/** The section that closes has moved the others by then. */
const ESPERA_MS = 220;

/** Of a page's sections one is open at a time, and the page scrolls to it. */
export function useSanfona() {
  const [aberta, setAberta] = useState<Chave | null>('itens');
  const rolagem = useRef<ScrollView | null>(null);
  /** An empty view at the top of what scrolls. */
  const inicio = useRef<View>(null);
  const alternar = (chave: Chave, secao: View | null) => {
    setAberta(chave === aberta ? null : chave);
    if (chave === aberta) return;
    const rolar = (topo: number) =>
      secao?.measureInWindow((_x, y) => rolagem.current?.scrollTo({ y: Math.max(0, y - topo - 12) }));
    setTimeout(() => inicio.current?.measureInWindow((_x, topo) => rolar(topo)), ESPERA_MS);
  };
  return { aberta, alternar, rolagem, inicio };
}

export const Sanfona = createContext<ReturnType<typeof useSanfona> | null>(null);

type Props = { chave: Chave; titulo: string; icone: NomeIcone; preenchida?: boolean; children: ReactNode };

/** One of them; a dot tells that it is `preenchida`. */
export function Secao({ chave, preenchida, ...dobra }: Props) {
  const sanfona = useContext(Sanfona);
  const secao = useRef<View>(null);
  const ponto = { width: 8, height: 8, borderRadius: 4, backgroundColor: useTom('sucesso').cor };
  return (
    <View ref={secao} collapsable={false}>
      <Dobra
        {...dobra}
        direita={preenchida && <View style={ponto} />}
        aberta={sanfona?.aberta === chave}
        aoAlternar={() => sanfona?.alternar(chave, secao.current)}
      />
    </View>
  );
}
