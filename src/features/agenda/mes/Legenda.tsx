import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { palette, useEscuro, useTheme } from '@/ui/tema/tema';
import { Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Miolo } from '../campos/Miolo';
import { CAP_CORES, type Nivel } from '../capacidade';
import { VERMELHO } from '../visoes';

const NO_ESCURO: Partial<Record<Nivel, Nivel>> = { lotado: 'fechado', fechado: 'lotado' };

/** In the dark the two greys change places: a full day stays the one that stands out. */
export const corDaBarra = (nivel: Nivel, escuro: boolean) => CAP_CORES[(escuro && NO_ESCURO[nivel]) || nivel].barra;

const NIVEIS: [Nivel | null, string, string][] = [
  ['livre', 'Tem espaço', 'ainda cabe serviço no dia'],
  ['quase', 'Apertado', 'mais de 80% do dia ocupado'],
  ['lotado', 'Lotado', 'não cabe mais nada'],
  ['fechado', 'Fechado', 'folga, feriado ou fora do expediente'],
  [null, 'Dia em vermelho', 'domingo ou feriado'],
];

const Item = ({ amostra, children }: { amostra: ViewStyle; children: ReactNode }) => (
  <Linha gap="md">
    <View style={[estilos.amostra, amostra]} />
    {children}
  </Linha>
);

export function Legenda({ onClose }: { onClose: () => void }) {
  const escuro = useEscuro();
  const { bgMuted } = useTheme();
  return (
    <Folha visible onClose={onClose}>
      <CabecalhoDaFolha titulo="Como ler a agenda" aoFechar={onClose} />
      <Miolo>
        {NIVEIS.map(([nivel, nome, texto]) => (
          <Item key={nome} amostra={{ height: 6, backgroundColor: nivel ? corDaBarra(nivel, escuro) : VERMELHO }}>
            <Texto flex>
              <Trecho peso="bold">{nome}</Trecho>
              {` — ${texto}`}
            </Texto>
          </Item>
        ))}
        <Divisa />
        <Item amostra={{ borderLeftWidth: 4, borderColor: '#8b5cf6', backgroundColor: bgMuted }}>
          <Texto flex>
            Borda colorida no compromisso: <Trecho peso="bold">técnico responsável</Trecho>
          </Texto>
        </Item>
        <Item amostra={{ borderWidth: 1.5, borderStyle: 'dashed', borderColor: palette.brand }}>
          <Texto flex>
            Tracejado: <Trecho peso="bold">pré-reserva</Trecho> de orçamento
          </Texto>
        </Item>
      </Miolo>
    </Folha>
  );
}

const estilos = StyleSheet.create({ amostra: { width: 28, height: 18, borderRadius: 4 } });
