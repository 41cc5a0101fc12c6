/*
 * Draws the day as a vertical rail with a node for each stop, the drives between them, the start
 * and the end. The stops, the measured drives and the choice between current and suggested order
 * come from `plano`, while taps that open or navigate go to `acoes`. Each row draws its own piece
 * of the rail, so the pieces join into one line only because the rows touch and the nodes share
 * nearly the same centre. Without a measurement the drives and the end row are left out, and the
 * last stop closes the rail.
 */
import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { comOpacidade, useContorno } from '@/ui/tema/cores';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { fmtMin } from '@/ui/textos/duracoes';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { fmtKm, fmtLitros } from '../formatos';
import { chaveParada, type ParadaRota, paradaAberta, paradaFeita } from '../paradas';
import type { AcoesDaRota } from './useAcoesDaRota';
import type { Plano } from './usePlano';

/**
 * Marks finished stops, in the border and fill of the node.
 */
const VERDE = '#16a34a';

/**
 * `topo` counts as true when left out, so a plain `<Trilho />` is a line through the full height
 * of its row, as used beside a drive.
 */
type PropsDoTrilho = { cor?: string; topo?: boolean; fim?: boolean; children?: ReactNode };

/** The rail beside a line, with its node. Without `topo` it begins at the node; with `fim` it ends there. */
const Trilho = ({ cor = palette.brand, topo = true, fim, children }: PropsDoTrilho) => (
  <View style={estilos.trilho}>
    <View style={[estilos.fio, { backgroundColor: cor, top: topo ? 0 : 22 }, fim ? { height: 22 } : { bottom: 0 }]} />
    {children}
  </View>
);

/**
 * Leaving out `aoAjustar` hides the link to consumption and price, which is how the parent
 * withholds it from users who may not change costs.
 */
type Props = { plano: Plano; acoes: AcoesDaRota; aoAlterarPartida: () => void; aoAjustar?: () => void };

/** The day as a timetable: the start, a line for each stop with the drive to it, and the end. */
export function LinhaDoTempo({ plano, acoes, aoAlterarPartida, aoAjustar }: Props) {
  const tema = useTheme();
  const contorno = useContorno();
  const { rota, paradas, medida, cronograma, vendoSugestao } = plano;
  // An empty or missing label becomes 'Partida', and the suffix " (gestor)" is cut from the text
  // shown and read aloud.
  const partida = (rota?.origem?.rotulo || 'Partida').replace(' (gestor)', '');
  const termino = cronograma?.totais.termino;
  return (
    <View>
      {rota?.origem && (
        <View style={estilos.linha}>
          <Trilho cor={contorno} topo={false}>
            <View style={[estilos.anel, { borderColor: tema.textMuted, backgroundColor: tema.bg }]} />
          </Trilho>
          <Toque rotulo={`Saída: ${partida}. Alterar partida`} onPress={aoAlterarPartida} style={estilos.corpo}>
            <Linha>
              <Coluna flex gap={0}>
                <Texto tipo="legenda">Saída</Texto>
                <Texto peso="semibold" linhas={1}>
                  {partida}
                </Texto>
              </Coluna>
              <Texto cor="marca" peso="bold">
                Alterar
              </Texto>
            </Linha>
          </Toque>
        </View>
      )}
      {paradas.map((parada, i) => {
        // Drives match stops by index: entry `i` is the drive that leads to stop `i`, so it is
        // drawn above that stop. Its metres and seconds are converted for display, so 12500 m and
        // 900 s are passed on as 12.5 km and 15 min. A missing entry just leaves the row out.
        const trecho = medida?.trechos[i];
        return (
          <Fragment key={chaveParada(parada)}>
            {trecho && (
              <View style={estilos.linha}>
                <Trilho />
                <Texto tipo="legenda" style={{ paddingVertical: spacing.xs }}>
                  {`${fmtKm(trecho.m / 1000)} em ${fmtMin(trecho.s / 60)}`}
                </Texto>
              </View>
            )}
            <Parada
              parada={parada}
              plano={plano}
              acoes={acoes}
              numero={i + 1}
              fim={!medida && i === paradas.length - 1}
            />
          </Fragment>
        );
      })}
      {medida && (
        <View style={estilos.linha}>
          <Trilho fim>
            <View style={[estilos.anel, { borderColor: tema.brand, backgroundColor: tema.bg }]}>
              <View style={estilos.miolo} />
            </View>
          </Trilho>
          <View style={estilos.corpo}>
            <Texto tipo="destaque">
              {vendoSugestao ? 'Na sugestão, o dia termina' : juntar(['Fim do dia', termino], ' por volta de ')}
            </Texto>
            <Texto tipo="legenda">
              {`${fmtKm(medida.km)} rodados, ${fmtMin(medida.minutos)} dirigindo e cerca de ${fmtLitros(medida.litros)} de combustível${medida.custo ? ` (${fmt.brl(medida.custo)})` : ''}.`}
            </Texto>
            {aoAjustar && <Link texto="Ajustar consumo e preço" onPress={aoAjustar} />}
          </View>
        </View>
      )}
    </View>
  );
}

/**
 * Builds the caption on time for a stop. A finished stop says 'Concluído' in place of the planned
 * duration, and a recorded duration is appended in either case, so a finished stop without one
 * reads just 'Concluído'.
 */
function duracaoDe(parada: ParadaRota) {
  const prevista = `${parada.duracao_estimada ? 'Cerca de ' : ''}${fmtMin(parada.duracao_min)} de serviço`;
  // The type check, unlike a truth test, lets a recorded duration of 0 minutes be shown and skips
  // null and undefined.
  const levou = typeof parada.realizado_min === 'number' ? `, levou ${fmtMin(parada.realizado_min)}` : '';
  return (paradaFeita(parada) ? 'Concluído' : prevista) + levou;
}

/**
 * `numero` is the position in the order on display, counted from 1, and not the stop's own
 * `parada.numero`. `fim` is set for the last stop only when there is no measurement, since
 * otherwise the end row follows and the rail must go on.
 */
type PropsDaParada = Pick<Props, 'plano' | 'acoes'> & { parada: ParadaRota; numero: number; fim: boolean };

/**
 * One stop as a row: the node, the text that opens it and the button that navigates to it. The
 * lock that keeps its position appears only when `plano.plano` is set and the stop is still open.
 */
function Parada({ parada, numero, fim, plano, acoes }: PropsDaParada) {
  const tema = useTheme();
  const { hora, cliente, endereco } = parada;
  // Falls back to the stop's number when there is no client; the visible text then tries
  // `parada.titulo`, and the spoken labels a generic word.
  const nome = cliente || parada.numero;
  const feita = paradaFeita(parada);
  // Compares by identity, so `acoes.proxima` must be the very object found in the plan's list; an
  // equal copy would not be highlighted. No stop is highlighted while the suggestion is on view.
  const proxima = parada === acoes.proxima && !plano.vendoSugestao;
  // Finished takes precedence over next, so a stop that is both gets the green node with the check
  // mark.
  const cor = feita ? VERDE : proxima ? palette.brandDark : palette.brand;
  const fixa = plano.fixas.includes(chaveParada(parada));
  // In the suggested view the caption begins with the booked time, for example "Agendado para
  // 09:00. ", followed by the duration text.
  const duracao = (plano.vendoSugestao && hora ? `Agendado para ${hora}. ` : '') + duracaoDe(parada);
  return (
    <View style={[estilos.linha, proxima && estilos.proxima]}>
      <Trilho fim={fim}>
        <View
          style={[
            estilos.no,
            { borderColor: cor, backgroundColor: feita || proxima ? cor : tema.bg },
            proxima && estilos.noMaior,
          ]}
        >
          {feita ? (
            <Ico name="check" color="branco" />
          ) : (
            <Texto tamanho="sm" peso="bold" cor={proxima ? 'branco' : 'marca'} exata={proxima}>
              {numero}
            </Texto>
          )}
        </View>
      </Trilho>
      <View style={{ flex: 1 }}>
        <Toque
          rotulo={(proxima ? 'Próxima parada. ' : '') + juntar([hora, nome || 'Atendimento', parada.numero], ', ')}
          accessibilityValue={{ text: juntar([endereco, duracao], '. ') }}
          accessibilityHint="Abre o atendimento"
          onPress={() => acoes.abrirParada(parada)}
          style={{ paddingVertical: spacing.md, gap: 2 }}
        >
          <Texto tipo="destaque" cor={feita ? 'secundario' : 'texto'} linhas={1}>
            {hora ? (
              <Trecho peso="extrabold" cor={proxima ? palette.brandDark : undefined}>{`${hora}  `}</Trecho>
            ) : null}
            {nome || parada.titulo}
          </Texto>
          {endereco ? <Texto linhas={2}>{endereco}</Texto> : null}
          <Texto tipo="legenda">{duracao}</Texto>
        </Toque>
        {plano.plano && paradaAberta(parada) && (
          <Toque
            role="checkbox"
            aria-checked={fixa}
            rotulo={`Manter posição de ${nome || 'atendimento'}`}
            onPress={() => plano.alternarTrava(chaveParada(parada))}
            style={[estilos.trava, { borderColor: fixa ? tema.brand : tema.textMuted }]}
          >
            <Ico name={fixa ? 'lock' : 'lock-open-variant-outline'} size={14} color={fixa ? 'marca' : 'secundario'} />
            <Texto tipo="legenda" cor={fixa ? 'marca' : 'secundario'}>
              Manter posição
            </Texto>
          </Toque>
        )}
      </View>
      <BotaoDeIcone
        icone="navigation-variant"
        cor={proxima ? palette.brandDark : 'marca'}
        rotulo={`Navegar até ${nome || 'atendimento'}`}
        onPress={() => acoes.navegarAte(parada)}
        style={{ width: 48, height: 48 }}
      />
    </View>
  );
}

/**
 * Shared by the ring and the numbered node to centre what they hold; spread into the sheet below.
 */
const CENTRO = { alignItems: 'center', justifyContent: 'center' } as const;

/**
 * The measures of the rail depend on each other. The rail is 36 wide and its line starts at 17
 * with a width of 2, so the line is centred at 18. A normal node has its centre at 12 + 24 / 2 =
 * 24 and the larger one at 9 + 30 / 2 = 24, so highlighting a stop does not shift it. The line
 * starts or stops at 22, behind the node, which is drawn over it; change one of these numbers and
 * the others must follow.
 */
const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', gap: spacing.sm },
  proxima: { backgroundColor: comOpacidade(palette.brand, 0.08), borderRadius: radius.md },
  corpo: { flex: 1, paddingVertical: spacing.md },
  trilho: { width: 36, alignItems: 'center' },
  fio: { position: 'absolute', left: 17, width: 2 },
  anel: { ...CENTRO, width: 14, height: 14, marginTop: 16, borderRadius: 7, borderWidth: 2 },
  miolo: { width: 6, height: 6, borderRadius: 3, backgroundColor: palette.brand },
  no: { ...CENTRO, width: 24, height: 24, marginTop: 12, borderRadius: 15, borderWidth: 2 },
  noMaior: { width: 30, height: 30, marginTop: 9 },
  trava: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    marginBottom: spacing.md,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: radius.full,
  },
});
