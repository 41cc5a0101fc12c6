import { createContext, type ReactNode, useContext, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

/** Scrolls the editor's page to a place. */
export const Rolagem = createContext<(y: number) => void>(() => undefined);

export function Ponto({ cor }: { cor: Cor }) {
  return <View style={[estilos.ponto, { backgroundColor: useTom(cor).cor }]} />;
}

type Props = {
  titulo: string;
  icone: NomeIcone;
  defaultOpen?: boolean;
  acento?: Cor;
  /** Tells, also while it is closed, that it holds something. */
  dotColor?: Cor | false;
  children: ReactNode;
};

/** A part of the editor that folds up, and comes into view when it is opened. */
export function Secao({ titulo, icone, defaultOpen = true, acento = 'marca', dotColor, children }: Props) {
  const [aberta, setAberta] = useState(defaultOpen);
  const rolar = useContext(Rolagem);
  const lugar = useRef<View>(null);
  const alternar = () => {
    setAberta(!aberta);
    if (!aberta) setTimeout(() => lugar.current?.measure((_x, y) => rolar(y)), 220);
  };
  return (
    <View ref={lugar} collapsable={false}>
      <Cartao rente faixa={aberta ? acento : undefined}>
        <Toque aria-expanded={aberta} onPress={alternar} style={estilos.topo}>
          <Avatar icone={icone} tom={acento} size={32} />
          <Texto tipo="destaque" flex>
            {titulo}
          </Texto>
          {dotColor ? <Ponto cor={dotColor} /> : null}
          <Ico name={aberta ? 'chevron-up' : 'chevron-down'} size={22} color="secundario" />
        </Toque>
        {aberta && (
          <Coluna gap="md" style={estilos.corpo}>
            {children}
          </Coluna>
        )}
      </Cartao>
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: spacing.md },
  corpo: { padding: spacing.md, paddingTop: 0 },
  ponto: { width: 9, height: 9, borderRadius: 5 },
});
