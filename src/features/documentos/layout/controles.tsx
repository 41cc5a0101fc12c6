import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { radius, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { type Interruptor, type Layout, ligado } from './layout';

// The controls that the company's layout editor and a quote's settings sheet share.

export type Edicao = { layout: Layout; mudar: (mudanca: Layout) => void };

export const CORES_DE_MARCA = [
  null,
  '#00B7C2',
  '#0891b2',
  '#0b6b7a',
  '#0f172a',
  '#334155',
  '#16a34a',
  '#dc2626',
  '#ea580c',
];
export const DICA_DO_RODAPE = 'Repete em todas as páginas do PDF — ativado desde o 1º orçamento';

/** The options of a choice, from their labels by value. */
export const opcoes = (rotulos: Record<string, string>) =>
  Object.entries(rotulos).map(([key, label]) => ({ key, label }));

export const Interruptores = ({
  layout,
  mudar,
  linhas,
}: Edicao & { linhas: Partial<Record<Interruptor, readonly [string, string]>> }) =>
  Object.entries(linhas).map(([chave, [titulo, dica]]) => (
    <LinhaDeInterruptor
      key={chave}
      titulo={titulo}
      dica={dica}
      valor={ligado(layout, chave as Interruptor)}
      aoMudar={(valor) => mudar({ [chave]: valor })}
    />
  ));

export function ControlesDoRodape({ layout, mudar }: Edicao) {
  const completo = layout.pdf_rodape_modo === 'completo';
  return (
    <>
      <Segmentos
        opcoes={opcoes({ completo: 'Dados da empresa', basico: 'Básico', nenhum: 'Sem rodapé' })}
        valor={layout.pdf_rodape_modo ?? 'basico'}
        aoMudar={(pdf_rodape_modo) => mudar({ pdf_rodape_modo })}
      />
      {completo && (
        <Interruptores
          layout={layout}
          mudar={mudar}
          linhas={{
            pdf_rodape_logo: ['Repetir logo no rodapé', 'Mostra a logo da empresa junto com os dados de contato'],
          }}
        />
      )}
      {completo && ligado(layout, 'pdf_rodape_logo') && (
        <Segmentos
          rotulo="Lado da logo"
          opcoes={opcoes({ esquerda: 'Esquerda', direita: 'Direita ▶' })}
          valor={layout.pdf_rodape_logo_lado ?? 'esquerda'}
          aoMudar={(pdf_rodape_logo_lado) => mudar({ pdf_rodape_logo_lado })}
        />
      )}
    </>
  );
}

type PropsDasAmostras<C> = { rotulo: string; cores: readonly C[]; valor: C | undefined; aoMudar: (cor: C) => void };

/** Colours to choose from; null stands for none. */
export function Amostras<C extends string | null>({ rotulo, cores, valor, aoMudar }: PropsDasAmostras<C>) {
  const tema = useTheme();
  return (
    <Linha quebra gap="xs" role="radiogroup" aria-label={rotulo}>
      {cores.map((cor) => {
        const atual = cor === (valor ?? null);
        return (
          <Toque
            key={cor}
            role="radio"
            aria-checked={atual}
            rotulo={`${rotulo} ${cor ?? 'nenhuma'}`}
            onPress={() => aoMudar(cor)}
            style={[estilos.anel, { borderColor: atual ? tema.text : 'transparent' }]}
          >
            <View style={[estilos.amostra, { backgroundColor: cor ?? tema.bgMuted, borderColor: tema.textMuted }]}>
              {cor ? atual && <Ico name="check" size={18} color="branco" /> : <Texto cor="secundario">∅</Texto>}
            </View>
          </Toque>
        );
      })}
    </Linha>
  );
}

type PropsDoHex = {
  rotulo: string;
  cor: string | null | undefined;
  aoMudar: (cor: string) => void;
  maiusculas?: boolean;
};

/** Holds what is being typed, and writes it once it is a whole colour. */
export function CampoHex({ rotulo, cor, aoMudar, maiusculas }: PropsDoHex) {
  const [rascunho, setRascunho] = useState<{ texto: string; sobre: typeof cor }>();
  const ajustar = (texto: string) => (maiusculas ? texto.toUpperCase() : texto).replace(/[^0-9a-f]/gi, '').slice(0, 6);
  const incompleto = rascunho && rascunho.sobre === cor ? rascunho.texto : undefined;
  function digitar(digitado: string) {
    const texto = ajustar(digitado);
    setRascunho(texto.length < 6 ? { texto, sobre: cor } : undefined);
    if (texto.length === 6) aoMudar(`#${texto}`);
  }
  return (
    <Input
      aria-label={`${rotulo} em hexadecimal`}
      placeholder="RRGGBB"
      autoCapitalize="characters"
      autoCorrect={false}
      value={incompleto ?? ajustar(cor ?? '')}
      onChangeText={digitar}
      onBlur={() => setRascunho(undefined)}
      leftIcon={
        <Texto peso="bold" cor={incompleto === undefined ? 'texto' : 'apagado'}>
          #
        </Texto>
      }
      rightIcon={cor ? <View style={[estilos.ponto, { backgroundColor: cor }]} /> : undefined}
    />
  );
}

const estilos = StyleSheet.create({
  anel: { padding: 2, borderWidth: 2, borderRadius: radius.full },
  amostra: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    borderWidth: StyleSheet.hairlineWidth,
  },
  ponto: { width: 22, height: 22, borderRadius: radius.full },
});
