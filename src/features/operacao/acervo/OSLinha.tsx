/*
 * Draws one service order as a tappable row: title, customer, a line with situation, number, marks
 * and, where permitted, the value, and at the end the technician's initials. Raw columns pass
 * through the rules in `regras` first, so the visible texts and the spoken label come from the
 * same values. A tap hands the order to `onPress`; a long press and the accessibility action both
 * hand it to `onMenu`, so the menu does not depend on the gesture alone.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { nomeDaOs } from '@/registros/numeros';
import { osEncerrada } from '@/registros/status/ordens';
import { useTom } from '@/ui/tema/cores';
import { spacing, useTheme } from '@/ui/tema/tema';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import {
  CORES,
  iniciaisDe,
  isAtrasada,
  marcasDe,
  nomeProprio,
  type OsDoAcervo,
  situacaoDe,
  tituloServico,
} from './regras';

type Props = {
  item: OsDoAcervo;
  onPress: (item: OsDoAcervo) => void;
  onMenu: (item: OsDoAcervo) => void;
  podeVerValores: boolean;
  /**
   * Undefined when no colour is known for the technician; the avatar then falls back to cyan.
   */
  corTec: string | undefined;
  /** The first of a block has no line above it. */
  primeiro: boolean;
};

/**
 * `memo` compares props shallowly, so a row is skipped while its order and callbacks keep their
 * identity. The callbacks receive the order as an argument, which lets a list share one function
 * among its rows; a new closure per row would undo the saving.
 */
export const OSLinha = memo(function OSLinha({ item, onPress, onMenu, podeVerValores, corTec, primeiro }: Props) {
  const tema = useTheme();
  // A hook, so it must run even when there is a technician and the tone goes unused.
  const semTecnico = useTom(osEncerrada(item.status) ? 'apagado' : CORES.ambar).texto;
  const titulo = tituloServico(item.titulo);
  const cliente = nomeProprio(item.cliente_nome);
  const tecnico = nomeProprio(item.tecnico_nome);
  const situacao = situacaoDe(item);
  const numero = nomeDaOs(item.numero);
  const marcas = marcasDe(item);
  const quem = tecnico ? `técnico ${tecnico}` : 'sem técnico';
  return (
    <Toque
      rotulo={juntar([titulo, cliente, situacao.rotulo, numero, isAtrasada(item) && 'atrasada', quem], ', ')}
      accessibilityHint="Toque para abrir. Toque longo para mais ações."
      accessibilityActions={[{ name: 'menu', label: 'Mais ações' }]}
      onAccessibilityAction={({ nativeEvent }) => nativeEvent.actionName === 'menu' && onMenu(item)}
      delayLongPress={350}
      onLongPress={() => onMenu(item)}
      onPress={() => onPress(item)}
      style={[estilos.linha, { backgroundColor: tema.bgCard, borderColor: tema.border }, !primeiro && estilos.seguinte]}
    >
      <Coluna flex gap={0}>
        <Texto tipo="destaque" linhas={1}>
          {titulo}
        </Texto>
        {cliente ? (
          <Texto cor="secundario" linhas={1}>
            {cliente}
          </Texto>
        ) : null}
        <Texto tipo="legenda" linhas={1}>
          <Trecho cor={situacao.cor} peso="bold">
            {situacao.rotulo}
          </Trecho>
          , {numero}
          {marcas ? (
            <Trecho cor={CORES.ambar} peso="bold">
              , {marcas}
            </Trecho>
          ) : null}
          {podeVerValores && item.valor && item.valor > 0 ? `, ${fmt.brl(item.valor)}` : null}
        </Texto>
      </Coluna>
      {tecnico ? (
        <Avatar size={34} letras={iniciaisDe(tecnico)} bg={corTec ?? CORES.ciano} />
      ) : (
        <View style={[estilos.vago, { borderColor: semTecnico }]}>
          <Texto cor={semTecnico} exata peso="bold">
            ?
          </Texto>
        </View>
      )}
    </Toque>
  );
});

/**
 * `vago` repeats the avatar's size of 34, with half of it as radius, so rows with and without a
 * technician line up.
 */
const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  seguinte: { borderTopWidth: StyleSheet.hairlineWidth },
  vago: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
    borderWidth: 1.5,
    borderStyle: 'dashed',
  },
});
