import { memo, type Ref, useRef } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { css, useReducedMotion } from 'react-native-reanimated';
import { feriadoDoDia } from '@/negocio/agenda/expediente';
import { useEstavel } from '@/ui/tela/useEstavel';
import { comOpacidade, useContorno, useTom } from '@/ui/tema/cores';
import { palette, radius, spacing, useEscuro } from '@/ui/tema/tema';
import { formatDatePT, juntar } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { DIAS_CURTOS, diaDaSemana, diaDoMes, type SemanaDoMes, somarMeses, tituloDoMes } from '../calendario';
import { capMostra } from '../capacidade';
import type { Agenda } from '../tela/useAgenda';
import { VERMELHO } from '../visoes';
import { corDaBarra } from './Legenda';

type Props = {
  agenda: Agenda;
  colunas: readonly number[];
  semanas: readonly SemanaDoMes[];
  /** The day under a dragged card. */
  alvo: string | null;
  ref: Ref<View>;
  gradeRef: Ref<View>;
};

const TOQUE_DUPLO_MS = 400;

const corDaSemana = (numero: number) => (numero === 0 ? VERMELHO : numero === 6 ? 'apagado' : undefined);

export function CartaoDoMes({ agenda, colunas, semanas, alvo, ref, gradeRef }: Props) {
  const { dia, hoje, setDia, config } = agenda;
  const comNumero = Boolean(config.mostrar_numero_semana);
  const ultimoToque = useRef<{ dia: string; em: number }>(null);
  const tocar = useEstavel((tocado: string) => {
    const duplo = ultimoToque.current?.dia === tocado && Date.now() - ultimoToque.current.em <= TOQUE_DUPLO_MS;
    ultimoToque.current = duplo ? null : { dia: tocado, em: Date.now() };
    setDia(tocado);
    if (duplo) agenda.setVisao('operacao');
  });
  return (
    <Cartao ref={ref} style={estilos.cartao}>
      <Linha entre>
        <BotaoDeIcone icone="chevron-left" rotulo="Mês anterior" onPress={() => setDia(somarMeses(dia, -1))} />
        <Toque onPress={() => setDia(hoje)}>
          <Texto tipo="destaque" peso="bold" anuncia>
            {tituloDoMes(dia)}
          </Texto>
        </Toque>
        <BotaoDeIcone icone="chevron-right" rotulo="Próximo mês" onPress={() => setDia(somarMeses(dia, 1))} />
      </Linha>
      <Linha gap={0} aria-hidden>
        {comNumero && (
          <Texto tipo="legenda" tamanho="xs" centro flex>
            Sem
          </Texto>
        )}
        {colunas.map((numero) => (
          <Texto key={numero} tamanho="xs" peso="bold" centro flex cor={corDaSemana(numero) ?? 'secundario'}>
            {DIAS_CURTOS[numero]?.charAt(0)}
          </Texto>
        ))}
      </Linha>
      <View ref={gradeRef} collapsable={false}>
        {semanas.map(({ semana, dias }) => (
          <Linha key={dias.find(Boolean)} gap={0}>
            {comNumero && (
              <View style={estilos.celula}>
                <Texto tamanho="xs" cor="apagado">
                  {semana}
                </Texto>
              </View>
            )}
            {dias.map((doMes, i) =>
              doMes ? (
                <Dia
                  key={doMes}
                  dia={doMes}
                  config={config}
                  cap={agenda.capacidade[doMes]}
                  marcas={agenda.marcas[doMes]}
                  ehHoje={doMes === hoje}
                  escolhido={doMes === dia}
                  alvo={doMes === alvo}
                  aoTocar={tocar}
                />
              ) : (
                <View key={colunas[i]} style={estilos.celula} />
              ),
            )}
          </Linha>
        ))}
      </View>
    </Cartao>
  );
}

type PropsDoDia = Pick<Agenda, 'config' | 'dia'> & {
  cap: Agenda['capacidade'][string];
  marcas: Agenda['marcas'][string];
  ehHoje: boolean;
  escolhido: boolean;
  alvo: boolean;
  aoTocar: (dia: string) => void;
};

/** A tap on another day draws these two again, not the whole month. */
const Dia = memo(({ dia, config, cap, marcas, ehHoje, escolhido, alvo, aoTocar }: PropsDoDia) => {
  const marca = useTom('marca');
  const trilho = useContorno();
  const escuro = useEscuro();
  const pulsa = !useReducedMotion();
  const feriado = feriadoDoDia(config, dia);
  const fecha = Boolean(feriado) && !config.trabalha_feriado;
  const semana = diaDaSemana(dia);
  const corComum = escolhido ? 'marca' : (corDaSemana(semana) ?? 'texto');
  const cor = ehHoje ? 'branco' : fecha || semana === 0 ? VERMELHO : corComum;
  return (
    <Pressable
      role="button"
      aria-label={juntar([formatDatePT(dia), cap?.rotulo], ', ')}
      aria-selected={escolhido}
      onPress={() => aoTocar(dia)}
      style={estilos.celula}
    >
      {fecha && !ehHoje && <View style={[estilos.fundo, { backgroundColor: comOpacidade(VERMELHO, 0.1) }]} />}
      {ehHoje && pulsa && <Animated.View style={animados.pulso} />}
      {ehHoje && <View style={[estilos.disco, { backgroundColor: marca.cheio }]} />}
      {escolhido && !ehHoje && <View style={[estilos.fundo, { borderWidth: 1.5, borderColor: marca.cor }]} />}
      {alvo && <View style={[estilos.alvo, { borderColor: marca.cor, backgroundColor: marca.borda }]} />}
      <Texto
        cor={cor}
        peso={ehHoje || escolhido ? 'bold' : 'medium'}
        maxFontSizeMultiplier={1.2}
        style={estilos.numero}
      >
        {diaDoMes(dia)}
      </Texto>
      <Linha gap={2} style={estilos.marcas}>
        {feriado ? (
          <View style={[estilos.feriado, { backgroundColor: fecha ? VERMELHO : palette.neutral500 }]} />
        ) : null}
        {marcas?.slice(0, 3).map((daFonte) => (
          <View
            key={daFonte}
            style={[estilos.marca, { backgroundColor: ehHoje ? comOpacidade('#ffffff', 0.8) : daFonte }]}
          />
        ))}
      </Linha>
      {cap && capMostra(cap) && !ehHoje && (
        // A full day's bar is also the thickest.
        <View style={[estilos.trilho, { backgroundColor: trilho }, cap.nivel === 'lotado' && estilos.lotado]}>
          <View
            style={{
              flex: 1,
              width: `${cap.capacidade ? cap.pct : 100}%`,
              backgroundColor: corDaBarra(cap.nivel, escuro),
            }}
          />
        </View>
      )}
    </Pressable>
  );
});

const estilos = StyleSheet.create({
  cartao: { gap: 0, padding: spacing.xs, paddingBottom: spacing.sm },
  celula: { flex: 1, aspectRatio: 1, alignItems: 'center', justifyContent: 'center' },
  fundo: { ...StyleSheet.absoluteFill, margin: 1, borderRadius: radius.md },
  disco: { position: 'absolute', width: 36, height: 36, borderRadius: 18 },
  alvo: { ...StyleSheet.absoluteFill, margin: -4, borderWidth: 2, borderRadius: radius.md },
  numero: { marginTop: -2 },
  marcas: { height: 4 },
  marca: { width: 6, height: 3, borderRadius: 2 },
  feriado: { width: 4, height: 4, borderRadius: 2 },
  trilho: { position: 'absolute', left: 8, right: 8, bottom: 4, height: 3, borderRadius: 3, overflow: 'hidden' },
  lotado: { height: 5, bottom: 3 },
});

const animados = css.create({
  pulso: {
    position: 'absolute',
    width: 30,
    height: 30,
    borderRadius: 15,
    borderWidth: 1.5,
    borderColor: palette.brand,
    animationName: {
      from: { opacity: 0.65, transform: [{ scale: 1 }] },
      to: { opacity: 0, transform: [{ scale: 1.7 }] },
    },
    animationDuration: '2200ms',
    animationTimingFunction: 'ease-out',
    animationIterationCount: 'infinite',
  },
});
