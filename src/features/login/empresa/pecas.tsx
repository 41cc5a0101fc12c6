import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { InputProps } from '@/ui/campos/Input';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { noite, Paragrafo } from '../moldura';
import type { CadastroDaEmpresa, Passo } from './regras';

/** What each step of the sign-up takes. */
export type PropsDoPasso = {
  form: CadastroDaEmpresa;
  mudar: (mudancas: Partial<CadastroDaEmpresa>) => void;
  /** What ties a field to its place in the form. */
  campo: (nome: keyof CadastroDaEmpresa) => Pick<InputProps, 'escuro' | 'value' | 'onChangeText'>;
  goStep: (passo: Passo) => void;
  /** For the last fields of a step: brings the button above the keyboard. */
  irAoFim: () => void;
};

export const TituloDoPasso = ({ titulo, texto }: { titulo: string; texto: string }) => (
  <View style={{ gap: 2 }}>
    <Texto tipo="titulo" cor="branco" role="heading">
      {titulo}
    </Texto>
    <Paragrafo texto={texto} />
  </View>
);

type PropsDupla = {
  /** How many times wider the first field is. */
  partes?: number;
  /** Fields that would get narrower than this stand one below the other. */
  minimo?: number;
  children: [ReactNode, ReactNode];
};

/** Two fields side by side. */
export const Dupla = ({ partes = 1, minimo = 0, children: [um, outro] }: PropsDupla) => (
  <View style={[estilos.dupla, minimo > 0 && { flexWrap: 'wrap' }]}>
    <View style={{ flexGrow: partes, flexShrink: 1, flexBasis: minimo }}>{um}</View>
    <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: minimo }}>{outro}</View>
  </View>
);

export const Seguir = ({ voltar, seguir }: { voltar: () => void; seguir: () => void }) => (
  <View style={estilos.dupla}>
    <BotaoVoltar onPress={voltar} />
    <Button title="Continuar →" size="lg" onPress={seguir} style={{ flex: 1 }} />
  </View>
);

export const BotaoVoltar = ({ onPress }: { onPress: () => void }) => (
  <Button title="Voltar" size="lg" variant="outline" onPress={onPress} />
);

const NOMES = ['Empresa', 'Identidade', 'Acesso'];

export const BarraDePassos = ({ passo }: { passo: Passo }) => (
  <View accessible role="img" aria-label={`Passo ${passo} de 3: ${NOMES[passo - 1]}`} style={estilos.barra}>
    {NOMES.map((nome, i) => {
      const numero = i + 1;
      const feito = numero < passo;
      const atual = numero === passo;
      return (
        <View key={nome} style={estilos.passo}>
          {i > 0 && <View style={[estilos.linha, numero <= passo && estilos.linhaFeita]} />}
          <View style={[estilos.bola, atual && estilos.bolaAtual, feito && estilos.bolaFeita]}>
            <Texto peso="bold" cor={noite.segundo} exata style={(feito || atual) && { color: noite.texto }}>
              {feito ? '✓' : numero}
            </Texto>
          </View>
          <Texto tipo="legenda" cor={noite.segundo} exata style={atual && { color: noite.texto }}>
            {nome}
          </Texto>
        </View>
      );
    })}
  </View>
);

type PropsTipo = { icone: NomeIcone; titulo: string; texto: string; escolhido: boolean; onPress: () => void };

export const CartaoDeTipo = ({ icone, titulo, texto, escolhido, onPress }: PropsTipo) => (
  <Toque
    role="radio"
    aria-checked={escolhido}
    rotulo={`${titulo}, ${texto}`}
    onPress={onPress}
    style={[estilos.tipo, escolhido && estilos.tipoEscolhido]}
  >
    <Ico name={icone} size={26} color={escolhido ? noite.realce : noite.segundo} />
    <Texto tipo="destaque" cor="branco">
      {titulo}
    </Texto>
    <Texto tipo="legenda" cor={noite.segundo} exata>
      {texto}
    </Texto>
    <Texto tipo="legenda" peso="bold" cor={noite.realce} exata style={!escolhido && { opacity: 0 }}>
      Selecionado ✓
    </Texto>
  </Toque>
);

const estilos = StyleSheet.create({
  dupla: { flexDirection: 'row', columnGap: spacing.sm, rowGap: spacing.md },
  barra: { flexDirection: 'row', marginVertical: spacing.lg },
  passo: { flex: 1, alignItems: 'center', gap: spacing.xs },
  linha: {
    position: 'absolute',
    top: 15,
    right: '50%',
    width: '100%',
    height: 2,
    backgroundColor: noite.borda,
  },
  linhaFeita: { backgroundColor: 'rgba(0,183,194,.55)' },
  bola: {
    width: 32,
    height: 32,
    borderRadius: radius.full,
    borderWidth: 2,
    borderColor: '#2b3646',
    backgroundColor: '#0d1624',
    alignItems: 'center',
    justifyContent: 'center',
  },
  bolaAtual: { borderColor: palette.brand },
  bolaFeita: { borderColor: palette.brand, backgroundColor: palette.brand },
  tipo: {
    flex: 1,
    gap: spacing.xs,
    padding: spacing.md,
    borderRadius: radius.lg,
    borderWidth: 1.5,
    borderColor: noite.borda,
  },
  tipoEscolhido: { borderColor: palette.brand, backgroundColor: 'rgba(0,183,194,.10)' },
});
