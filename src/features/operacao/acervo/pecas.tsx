/*
 * Holds the pieces drawn around the order rows: the strip of filter tabs, the heading of a day,
 * the line that folds closed orders and the card of the next visit. They keep no state of their
 * own; the selected tab, the open fold and the day come in as props, and presses go back through
 * callbacks. Counts come from `carregarAcervo`, day groups from `agruparPorDia`.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { rolagemLateral } from '@/platform/rolagemLateral';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { useSoraFont } from '@/ui/tema/useSoraFont';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';
import type { Contagens } from './acervo';
import { CORES, diaPrevisto, type GrupoDoDia, nomeProprio, type OsDoAcervo, tituloServico } from './regras';

/** The heavy face of the list's title and day numbers. */
export function usePesada() {
  // The family already carries the weight, so `fontWeight` is set back to normal and no second
  // bolding is asked for. While the face is unavailable the result is undefined and the text keeps
  // its own style.
  const { fSora800 } = useSoraFont();
  return fSora800 ? ({ fontFamily: fSora800, fontWeight: 'normal' } as const) : undefined;
}

/**
 * `key` is the filter to apply and `conta` the count to show; they differ for the technician's
 * tabs, where `meu_hoje` shows the count `hoje`.
 */
type PropsDasAbas = {
  abas: readonly { key: string; label: string; conta: keyof Contagens }[];
  contagens: Contagens;
  valor: string;
  aoMudar: (key: string) => void;
};

/** The filters with their counts; those that would list nothing are dimmed. */
export function AbasComContagem({ abas, contagens, valor, aoMudar }: PropsDasAbas) {
  const marca = useTom('marca').cor;
  return (
    <ScrollView
      ref={rolagemLateral}
      horizontal
      role="tablist"
      showsHorizontalScrollIndicator={false}
      style={estilos.abas}
    >
      {abas.map(({ key, label, conta }) => {
        // The active tab is never dimmed, even at 0, and neither is the one with the empty key,
        // which stands for no filter. The red of late orders gives way to the active colour once
        // that tab is selected.
        const ativa = key === valor;
        const n = contagens[conta];
        return (
          <Toque
            key={key}
            role="tab"
            aria-selected={ativa}
            rotulo={`${label}: ${n}`}
            onPress={() => aoMudar(key)}
            style={[estilos.aba, ativa ? { borderColor: marca } : !!key && n === 0 && estilos.apagada]}
          >
            <Texto cor={ativa ? CORES.ciano : 'secundario'} peso={ativa ? 'bold' : undefined}>
              {label} <Trecho cor={key === 'atrasada' && n > 0 && !ativa ? CORES.vermelho : undefined}>{n}</Trecho>
            </Texto>
          </Toque>
        );
      })}
    </ScrollView>
  );
}

/**
 * `accessible` makes the heading one element for screen readers, so its label repeats what the
 * separate texts show. `num` exists only for groups of a real day; the late and the undated have
 * none, and `juntar` leaves that part out.
 */
export function CabecalhoDoDia({ dia: { num, titulo, sub, tom, itens } }: { dia: GrupoDoDia }) {
  const pesada = usePesada();
  return (
    <Linha
      accessible
      role="heading"
      aria-label={juntar([titulo, num && `dia ${num}`, `${itens.length} OS`], ', ')}
      style={estilos.secao}
    >
      {num && (
        <Texto tipo="numero" cor="marca" style={pesada}>
          {num}
        </Texto>
      )}
      <Coluna flex gap={0}>
        <Texto peso="bold" cor={tom === 'alerta' ? CORES.vermelho : 'texto'}>
          {titulo}
        </Texto>
        <Texto tipo="legenda">{sub}</Texto>
      </Coluna>
      <Texto tipo="legenda">{itens.length} OS</Texto>
    </Linha>
  );
}

/**
 * `aberta` belongs to the caller, which must flip it in `onPress`; the arrow and `aria-expanded`
 * only follow it.
 */
export const Encerradas = ({ quantas, aberta, onPress }: { quantas: number; aberta: boolean; onPress: () => void }) => (
  <Toque aria-expanded={aberta} onPress={onPress}>
    <Linha entre style={estilos.secao}>
      <Texto peso="bold">Encerradas</Texto>
      <Texto tipo="legenda">
        {quantas} {aberta ? '▾' : '▸'}
      </Texto>
    </Linha>
  </Toque>
);

/**
 * Expects an order with a planned date, as `proximaVisita` returns: an empty day would compare as
 * earlier than today and show as late.
 */
export function ProximaVisita({ os, hoje, onPress }: { os: OsDoAcervo; hoje: string; onPress: () => void }) {
  // Compares whole days, so a visit at 14:00 today is still the next one and not late, even in the
  // evening.
  const atrasada = diaPrevisto(os) < hoje;
  const cor = atrasada ? CORES.vermelho : 'marca';
  const lugar = juntar([os.cidade, os.estado], ', ');
  return (
    <Cartao faixa={cor} style={{ gap: 2 }} onPress={onPress}>
      <Texto tipo="legenda" peso="bold" cor={cor}>
        {atrasada ? 'Atendimento atrasado' : 'Próximo atendimento'}, {fmt.date(diaPrevisto(os))}
      </Texto>
      <Texto tipo="titulo">{tituloServico(os.titulo)}</Texto>
      {os.cliente_nome ? <Texto>{nomeProprio(os.cliente_nome)}</Texto> : null}
      {lugar ? <Texto tipo="legenda">{lugar}</Texto> : null}
      <Texto peso="bold" cor={cor}>
        Abrir OS
      </Texto>
    </Cartao>
  );
}

/**
 * The negative margin lets the strip run past the side padding of its container. Every tab has the
 * 2-point bottom border, transparent until active, so selecting one does not shift the text.
 */
const estilos = StyleSheet.create({
  abas: { flexGrow: 0, marginHorizontal: -spacing.lg, paddingLeft: spacing.sm },
  aba: {
    justifyContent: 'center',
    minHeight: ALVO - 6,
    paddingHorizontal: spacing.sm,
    borderBottomWidth: 2,
    borderColor: 'transparent',
  },
  apagada: { opacity: 0.45 },
  secao: { paddingHorizontal: spacing.lg, paddingTop: spacing.lg, paddingBottom: spacing.sm },
});
