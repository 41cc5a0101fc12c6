import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { emExecucao, fechada } from '@/negocio/visitas/visita';
import { abrirLink } from '@/platform/abrirLink';
import { BarraDeStatus } from '@/ui/tela/BarraDeStatus';
import { comOpacidade } from '@/ui/tema/cores';
import { fontSize, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { useSoraFont } from '@/ui/tema/useSoraFont';
import { diaEMes, juntar, plural } from '@/ui/textos/formatos';
import { linkTelefone } from '@/ui/textos/links';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto, type TextoProps } from '@/ui/widgets/Texto';
import { ALVO, Link, Toque } from '@/ui/widgets/Toque';
import { CORES, ETAPAS } from './apresentacao';
import type { JornadaCarregada, VisitaDaJornada } from './jornada';
import { motivoRetorno } from './regras';
import type { Jornada } from './useJornada';

export type PropsDaVisita = { jornada: Jornada; dia: JornadaCarregada; visita: VisitaDaJornada };

/** In the headings' typeface, whose weight is in the font itself. */
export function TextoSora({ forte, style, ...texto }: TextoProps & { forte?: boolean }) {
  const { fSora700, fSora800 } = useSoraFont();
  const fontFamily = forte ? fSora800 : fSora700;
  return <Texto peso="bold" {...texto} style={[fontFamily && { fontFamily, fontWeight: 'normal' }, style]} />;
}

/** On the header's gradient. */
export const Branco = (texto: TextoProps) => <Texto cor={palette.white} exata {...texto} />;

type PropsDoTopo = {
  botao: string;
  rotulo?: string;
  onPress: () => void;
  acima?: string;
  titulo: string;
  children: ReactNode;
};

export function Topo({ botao, rotulo, onPress, acima, titulo, children }: PropsDoTopo) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={{ paddingTop: top, backgroundColor: palette.brandDark }}>
      <BarraDeStatus style="light" />
      <LinearGradient
        colors={[palette.brand, palette.brandDark]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={estilos.topo}
      >
        <Linha entre>
          <Toque rotulo={rotulo} onPress={onPress} style={estilos.voltar}>
            <Branco tipo="destaque" peso="bold">
              {botao}
            </Branco>
          </Toque>
          {acima ? <Branco peso="semibold">{acima}</Branco> : null}
        </Linha>
        <TextoSora forte role="heading" tamanho="3xl" linhas={3} cor={palette.white} exata>
          {titulo}
        </TextoSora>
        {children}
      </LinearGradient>
    </View>
  );
}

/** A white bar on the header, filled to so many per cent. */
export const Barra = ({ parte }: { parte: number }) => (
  <View style={estilos.trilho}>
    <View style={{ width: `${parte}%`, height: '100%', backgroundColor: palette.white }} />
  </View>
);

export const Pendencias = ({ dia, visita }: PropsDaVisita) =>
  (dia.pend.get(visita.os_local_id) ?? [])
    .slice(0, 2)
    .map(({ id, motivo, descricao, responsavel_nome, retorno_data }) => (
      <Texto key={id} cor={CORES.atencao} peso="semibold">
        {juntar([
          `${motivoRetorno(motivo)}: ${descricao}`,
          responsavel_nome,
          retorno_data && `para ${diaEMes(retorno_data)}`,
        ])}
      </Texto>
    ));

/** What to settle or check before leaving. */
export function BlocoDeProntidao({ jornada: { prontidaoAberta: aberta, alternarProntidao }, visita }: PropsDaVisita) {
  const tema = useTheme();
  const { estado, bloqueios, avisos } = visita.prontidao;
  if (estado === 'pronta' || fechada(visita) || emExecucao(visita)) return null;
  const itens = [...bloqueios, ...avisos];
  const sozinho = itens.length === 1;
  return (
    <Toque
      aria-expanded={aberta}
      aria-disabled={sozinho}
      onPress={sozinho ? undefined : alternarProntidao}
      style={[estilos.prontidao, { borderColor: estado === 'bloqueada' ? '#fecaca' : tema.border }]}
    >
      {itens.slice(0, aberta ? undefined : 1).map((item) => (
        <Texto
          key={`${item.codigo} ${item.texto}`}
          linhas={aberta || sozinho ? undefined : 1}
          cor={bloqueios.includes(item) ? CORES.grave : 'secundario'}
          peso={bloqueios.includes(item) ? 'bold' : undefined}
        >
          {item.texto}
        </Texto>
      ))}
      {!sozinho && (
        <Texto tipo="legenda" peso="bold" cor={CORES.link}>
          {aberta ? 'Ver menos' : `+${plural(itens.length - 1, 'verificação', 'verificações')}`}
        </Texto>
      )}
    </Toque>
  );
}

export function Botao({ jornada, visita }: PropsDaVisita) {
  const tema = useTheme();
  const etapa = jornada.etapa(visita);
  const feita = etapa === 'feita';
  return (
    <Button
      title={ETAPAS[etapa]}
      size="lg"
      disabled={feita}
      onPress={() => jornada.acaoPrincipal(visita)}
      style={[{ paddingHorizontal: spacing.sm }, feita && { backgroundColor: tema.border }]}
      textStyle={[{ fontSize: fontSize.xl }, feita && { color: tema.textSecond }]}
    />
  );
}

export function Contatos({ jornada, visita }: PropsDaVisita) {
  const fone = jornada.fone(visita);
  return (
    <Linha quebra entre>
      {fone ? <Link texto="Ligar para cliente" cor={CORES.link} onPress={() => abrirLink(linkTelefone(fone))} /> : null}
      {jornada.opcoes(visita).length > 0 && (
        <Link texto="Mais ações ···" cor={CORES.link} onPress={() => jornada.mostrarAcoes(visita)} />
      )}
    </Linha>
  );
}

const estilos = StyleSheet.create({
  topo: { gap: spacing.xs, paddingHorizontal: spacing.lg, paddingBottom: spacing.lg },
  voltar: { minHeight: ALVO, justifyContent: 'center' },
  trilho: {
    flex: 1,
    height: 6,
    borderRadius: radius.full,
    overflow: 'hidden',
    backgroundColor: comOpacidade(palette.white, 0.3),
  },
  prontidao: {
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.md,
    borderLeftWidth: 3,
    backgroundColor: comOpacidade(CORES.grave, 0.05),
  },
});
