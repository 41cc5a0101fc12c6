import { useState } from 'react';
import { ActivityIndicator, StyleSheet, TextInput, View } from 'react-native';
import { comOpacidade } from '@/ui/tema/cores';
import { fontSize, fontWeight, palette, radius, spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque, type ToqueProps } from '@/ui/widgets/Toque';
import type { Ponto } from './edicao';
import { LIXEIRA_TAMANHO } from './lixeira';

const CORES = [
  ['Branco', palette.white],
  ['Preto', palette.black],
  ['Turquesa', palette.brand],
  ['Laranja', palette.orange],
  ['Vermelho', palette.red],
  ['Verde', palette.green],
  ['Âmbar', palette.yellow],
] as const;

type PropsDaFerramenta = ToqueProps & { rotulo: string; icone?: NomeIcone; ligada?: boolean };

/** A round button that can be seen on any photo. */
export const Ferramenta = ({ icone, ligada, children, ...toque }: PropsDaFerramenta) => (
  <Toque {...toque} aria-pressed={ligada} style={[estilos.ferramenta, ligada && { backgroundColor: palette.brand }]}>
    {icone && <Ico name={icone} size={22} color="branco" />}
    {children}
  </Toque>
);

export const Paleta = ({ cor, aoEscolher }: { cor: string; aoEscolher: (cor: string) => void }) => (
  <Linha role="radiogroup" aria-label="Cor" style={estilos.paleta}>
    {CORES.map(([nome, valor]) => (
      <Toque
        key={valor}
        role="radio"
        rotulo={nome}
        aria-checked={valor === cor}
        onPress={() => aoEscolher(valor)}
        style={[estilos.anel, valor === cor && { borderColor: palette.white }]}
      >
        <View style={[estilos.tinta, { backgroundColor: valor }]} />
      </Toque>
    ))}
  </Linha>
);

type PropsDoPainel = { inicial: string; cor: string; aoCancelar: () => void; aoConcluir: (texto: string) => void };

export function PainelDeTexto({ inicial, cor, aoCancelar, aoConcluir }: PropsDoPainel) {
  const [texto, setTexto] = useState(inicial);
  return (
    <View style={estilos.painel}>
      <TextInput
        value={texto}
        onChangeText={setTexto}
        placeholder="Digite um texto..."
        placeholderTextColor={palette.neutral400}
        aria-label="Texto da foto"
        autoFocus
        multiline
        maxLength={120}
        style={[estilos.campo, { color: cor }, cor === palette.black && { backgroundColor: palette.neutral300 }]}
      />
      <Linha style={{ justifyContent: 'flex-end' }}>
        <Button title="Cancelar" variant="ghost" textStyle={{ color: palette.white }} onPress={aoCancelar} />
        <Button title="Concluir" onPress={() => aoConcluir(texto.trim())} />
      </Linha>
    </View>
  );
}

export const Lixeira = ({ centro, acesa }: { centro: Ponto; acesa: boolean }) => (
  <View
    role="img"
    aria-label="Lixeira"
    style={[
      estilos.lixeira,
      { left: centro.x - LIXEIRA_TAMANHO / 2, top: centro.y - LIXEIRA_TAMANHO / 2 },
      acesa && { backgroundColor: palette.red },
    ]}
  >
    <Ico name="trash-can-outline" size={28} color="branco" />
  </View>
);

type PropsDoBotao = { publica: boolean; ocupado: boolean; porcento: number; onPress: () => void };

export function BotaoPrincipal({ publica, ocupado, porcento, onPress }: PropsDoBotao) {
  const rotulo = publica ? 'Compartilhar' : 'Concluir edição';
  const andamento = publica ? `${porcento}%` : '';
  return (
    <Toque rotulo={rotulo} aria-busy={ocupado} disabled={ocupado} onPress={onPress} style={estilos.principal}>
      {ocupado ? (
        <ActivityIndicator color={palette.white} />
      ) : (
        <Ico name={publica ? 'send' : 'check'} size={20} color="branco" />
      )}
      <Texto cor="branco" tamanho="lg" peso="bold">
        {ocupado ? andamento : rotulo}
      </Texto>
    </Toque>
  );
}

const SOMBRA = comOpacidade(palette.black, 0.55);
const redondo = { borderRadius: radius.full, alignItems: 'center', justifyContent: 'center' } as const;

const estilos = StyleSheet.create({
  ferramenta: { ...redondo, width: ALVO, height: ALVO, backgroundColor: SOMBRA },
  paleta: { ...redondo, alignSelf: 'center', gap: spacing.xs, padding: 6, backgroundColor: SOMBRA },
  anel: { ...redondo, width: 36, height: 36, borderWidth: 3, borderColor: 'transparent' },
  tinta: { ...redondo, width: 26, height: 26, borderWidth: 1, borderColor: comOpacidade(palette.white, 0.5) },
  painel: { gap: spacing.md, padding: spacing.lg, backgroundColor: comOpacidade(palette.black, 0.8) },
  campo: {
    height: 100,
    borderRadius: radius.md,
    fontSize: fontSize['3xl'],
    fontWeight: fontWeight.extrabold,
    textAlign: 'center',
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
  lixeira: {
    ...redondo,
    position: 'absolute',
    width: LIXEIRA_TAMANHO,
    height: LIXEIRA_TAMANHO,
    borderWidth: 1,
    borderColor: comOpacidade(palette.white, 0.5),
    backgroundColor: SOMBRA,
    pointerEvents: 'none',
  },
  principal: {
    ...redondo,
    flexDirection: 'row',
    gap: spacing.sm,
    height: 52,
    margin: spacing.lg,
    marginTop: spacing.sm,
    backgroundColor: palette.brand,
  },
});
