import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Input } from '@/ui/campos/Input';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { spacing, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { statusCfg } from '../aspecto';
import { seEditavel, useEditor, useEstado, useGravacao, useValor } from '../estado/contexto';
import { BotaoDaReserva } from '../reserva/BotaoDaReserva';
import { parseNumero } from '../textos';

function Numero() {
  const editor = useEditor();
  const { prefix, year } = parseNumero(useEstado(({ orcamento }) => orcamento.numero ?? ''));
  const [digitado, setDigitado] = useState<string | null>(null);
  const salvar = useGravacao(
    () => {
      setDigitado(null);
      return editor.saveNumero(digitado ?? '');
    },
    { fixa: 'Não foi possível salvar o número.' },
  );
  if (digitado !== null)
    return (
      <Input
        accessibilityLabel="Número do orçamento"
        autoFocus
        selectTextOnFocus
        returnKeyType="done"
        value={digitado}
        onChangeText={setDigitado}
        onBlur={() => salvar.executar()}
        onSubmitEditing={() => salvar.executar()}
        rightIcon={<Texto cor="secundario">-{year}</Texto>}
        style={estilos.numero}
      />
    );
  return (
    <Toque onPress={() => seEditavel(editor, () => setDigitado(prefix))} style={estilos.acima}>
      <Texto role="heading" tipo="destaque" linhas={2}>
        Orçamento n. <Trecho cor="marca">{prefix || '—'}</Trecho>-{year}
      </Texto>
    </Toque>
  );
}

function Emissao() {
  const [dia, mudar] = useValor('dataEmissao');
  return (
    <MiniCalendario
      value={dia}
      onChange={mudar}
      renderTrigger={(abrir) => (
        <Toque onPress={abrir} style={estilos.abaixo}>
          <Texto tipo="legenda">
            Emissão:{' '}
            <Trecho cor="marca" peso="bold">
              {dia ? fmt.date(dia) : 'Selecionar'}
            </Trecho>
          </Texto>
        </Toque>
      )}
    />
  );
}

/** The editor's own top bar: its title can be typed over. */
export function Cabecalho() {
  const navegacao = useNavegacao();
  const { label, color } = statusCfg(useEstado(({ orcamento }) => orcamento.status ?? 'rascunho'));
  const fundo = { backgroundColor: useTheme().bgCard, borderColor: color };
  return (
    <View style={[estilos.barra, fundo, { paddingTop: useSafeAreaInsets().top + spacing.sm }]}>
      <BotaoDeIcone icone="arrow-left" rotulo="Voltar" cor="texto" onPress={() => navegacao.goBack()} />
      <Coluna flex gap={0}>
        <Numero />
        <Linha quebra topo style={estilos.dados}>
          <Emissao />
          <Badge size="sm" label={label} tom={color} />
        </Linha>
      </Coluna>
      <BotaoDaReserva />
    </View>
  );
}

const estilos = StyleSheet.create({
  barra: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: spacing.xs,
    paddingBottom: spacing.sm,
    borderBottomWidth: 2,
  },
  numero: { minHeight: 34, paddingVertical: 0 },
  // One above the other, each with room for a thumb: the bar's own margins are part of it.
  acima: {
    minHeight: ALVO,
    marginTop: -spacing.sm,
    paddingTop: spacing.sm,
    paddingBottom: 2,
    justifyContent: 'flex-end',
  },
  abaixo: { minHeight: ALVO, marginBottom: -spacing.sm },
  dados: { rowGap: 2 },
});
