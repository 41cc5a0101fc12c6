import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, shadow, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Progresso } from '../Progresso';
import { dataBr, type LinhaDaCentral, origemDe, podeAvisar, quando, situacaoDe } from './regras';

type Props = {
  linha: LinhaDaCentral;
  avisadoEm: string | undefined;
  aoAvisar: () => void;
  /** Whether its history is open. */
  comHistorico: boolean;
  alternarHistorico: () => void;
};

export function CartaoDaLinha({ linha, avisadoEm, aoAvisar, comHistorico, alternarHistorico }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  const situacao = situacaoDe(linha.situacao);
  const origem = origemDe(linha.origem);
  const cor = situacao.cores[escuro ? 1 : 0];
  const secundario = [estilos.detalhe, { color: tema.textSecond }];
  return (
    <View
      style={[
        estilos.cartao,
        shadow.sm,
        { backgroundColor: tema.bgCard, borderColor: tema.border, borderLeftColor: cor },
      ]}
    >
      <View style={{ gap: 2 }}>
        <Text numberOfLines={2} style={[estilos.titulo, { color: tema.text }]}>
          {linha.titulo}
        </Text>
        <Text numberOfLines={1} style={[estilos.cliente, { color: tema.textSecond }]}>
          {linha.cliente_nome || 'Cliente não informado'}
        </Text>
      </View>
      <View style={estilos.selos}>
        <Selo icone={origem.icone} texto={origem.rotulo} cor={tema.textSecond} fundo={tema.bgMuted} />
        <Selo icone={situacao.icone} texto={situacao.rotulo} cor={cor} fundo={`${cor}1f`} />
        {avisadoEm && (
          <Selo
            icone="check-all"
            texto={`Avisado em ${dataBr(avisadoEm).slice(0, 5)}`}
            cor={escuro ? '#4ADE80' : '#15803D'}
            fundo="#22C55E1f"
          />
        )}
      </View>
      {linha.detalhe ? (
        <Text numberOfLines={3} style={secundario}>
          {linha.detalhe}
        </Text>
      ) : null}
      <View style={estilos.periodo}>
        <Text style={secundario}>
          {dataBr(linha.inicio)} até {dataBr(linha.fim)}
        </Text>
        <Text style={[estilos.quando, { color: cor }]}>{quando(linha)}</Text>
      </View>
      {linha.progresso !== null && (
        <Progresso rotulo="Tempo da garantia já consumido" parte={linha.progresso} cor={cor} fundo={tema.bgMuted} />
      )}
      {linha.eventos.length > 0 && (
        <Historico eventos={linha.eventos} aberto={comHistorico} alternar={alternarHistorico} />
      )}
      {podeAvisar(linha) && (
        <Button
          title={avisadoEm ? 'Avisar de novo' : 'Avisar cliente'}
          rotulo={`Avisar ${linha.cliente_nome || 'cliente'} pelo WhatsApp`}
          variant="outline"
          size="sm"
          onPress={aoAvisar}
        />
      )}
    </View>
  );
}

type PropsDoSelo = { icone: NomeIcone; texto: string; cor: string; fundo: string };

const Selo = ({ icone, texto, cor, fundo }: PropsDoSelo) => (
  <View style={[estilos.selo, { backgroundColor: fundo }]}>
    <Ico name={icone} size={13} color={cor} />
    <Text style={[estilos.textoDoSelo, { color: cor }]}>{texto}</Text>
  </View>
);

const MARCAS: Readonly<Record<string, string | undefined>> = { info: '#3B82F6', bad: '#DC2626', fim: '#F59E0B' };

type PropsDoHistorico = Pick<LinhaDaCentral, 'eventos'> & { aberto: boolean; alternar: () => void };

function Historico({ eventos, aberto, alternar }: PropsDoHistorico) {
  const tema = useTheme();
  return (
    <View>
      <Pressable role="button" aria-expanded={aberto} hitSlop={8} onPress={alternar} style={estilos.alternar}>
        <Text style={[estilos.textoDoSelo, { color: tema.textSecond }]}>Histórico da garantia</Text>
        <Ico name={aberto ? 'chevron-up' : 'chevron-down'} size={18} color={tema.textSecond} />
      </Pressable>
      {aberto &&
        eventos.map(({ data, tipo, texto }, i) => (
          <View key={`${data} ${tipo} ${texto}`} style={estilos.evento}>
            <View style={estilos.linhaDoTempo}>
              <View
                style={[
                  estilos.marca,
                  tipo === 'hoje'
                    ? { borderWidth: 2, borderColor: palette.brand }
                    : { backgroundColor: MARCAS[tipo] ?? '#0D9488' },
                ]}
              />
              {i < eventos.length - 1 && <View style={[estilos.fio, { backgroundColor: tema.border }]} />}
            </View>
            <Text style={[estilos.detalhe, estilos.textoDoEvento, { color: tema.text }]}>
              <Text style={{ color: tema.textSecond }}>{dataBr(data)}</Text>
              {`  ${texto}`}
            </Text>
          </View>
        ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: {
    gap: spacing.md,
    padding: spacing.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderLeftWidth: 4,
    borderRadius: radius.lg,
  },
  titulo: { fontSize: fontSize.md, fontWeight: fontWeight.bold, lineHeight: 20 },
  cliente: { fontSize: fontSize.base },
  selos: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  selo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: radius.full,
  },
  textoDoSelo: { fontSize: fontSize.sm, fontWeight: fontWeight.bold },
  detalhe: { fontSize: fontSize.sm, lineHeight: 18 },
  periodo: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.md },
  quando: { fontSize: fontSize.sm, lineHeight: 18, fontWeight: fontWeight.bold },
  alternar: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 32 },
  evento: { flexDirection: 'row', gap: spacing.sm },
  linhaDoTempo: { alignItems: 'center', width: 12, paddingTop: 3 },
  marca: { width: 12, height: 12, borderRadius: 6 },
  fio: { width: 2, flexGrow: 1, minHeight: 12 },
  textoDoEvento: { flex: 1, paddingBottom: spacing.sm },
});
