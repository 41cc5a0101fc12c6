import { StyleSheet, View } from 'react-native';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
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
  const situacao = situacaoDe(linha.situacao);
  const origem = origemDe(linha.origem);
  const { cor } = situacao;
  return (
    <Cartao faixa={cor}>
      <View style={{ gap: 2 }}>
        <Texto tipo="destaque" linhas={2}>
          {linha.titulo}
        </Texto>
        <Texto cor="secundario" linhas={1}>
          {linha.cliente_nome || 'Cliente não informado'}
        </Texto>
      </View>
      <Linha quebra gap={6}>
        <Badge icone={origem.icone} label={origem.rotulo} tom="neutro" />
        <Badge icone={situacao.icone} label={situacao.rotulo} tom={cor} />
        {avisadoEm && <Badge icone="check-all" label={`Avisado em ${dataBr(avisadoEm).slice(0, 5)}`} tom="sucesso" />}
      </Linha>
      {linha.detalhe ? (
        <Texto tipo="legenda" linhas={3}>
          {linha.detalhe}
        </Texto>
      ) : null}
      <View style={estilos.periodo}>
        <Texto tipo="legenda">
          {dataBr(linha.inicio)} até {dataBr(linha.fim)}
        </Texto>
        <Texto tipo="legenda" peso="bold" cor={cor}>
          {quando(linha)}
        </Texto>
      </View>
      {linha.progresso !== null && (
        <Progresso rotulo="Tempo da garantia já consumido" parte={linha.progresso} cor={cor} />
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
    </Cartao>
  );
}

const MARCA_COMUM = '#0D9488';
const MARCAS: Readonly<Record<string, string | undefined>> = { info: '#3B82F6', bad: '#DC2626', fim: '#F59E0B' };

type PropsDoHistorico = Pick<LinhaDaCentral, 'eventos'> & { aberto: boolean; alternar: () => void };

function Historico({ eventos, aberto, alternar }: PropsDoHistorico) {
  const tema = useTheme();
  return (
    <View>
      <Toque aria-expanded={aberto} onPress={alternar} style={estilos.alternar}>
        <Texto tipo="legenda" peso="bold">
          Histórico da garantia
        </Texto>
        <Ico name={aberto ? 'chevron-up' : 'chevron-down'} size={18} color="secundario" />
      </Toque>
      {aberto &&
        eventos.map(({ data, tipo, texto }, i) => (
          <View key={`${data} ${tipo} ${texto}`} style={estilos.evento}>
            <View style={estilos.linhaDoTempo}>
              <View
                style={[
                  estilos.marca,
                  tipo === 'hoje'
                    ? { borderWidth: 2, borderColor: palette.brand }
                    : { backgroundColor: MARCAS[tipo] ?? MARCA_COMUM },
                ]}
              />
              {i < eventos.length - 1 && <View style={[estilos.fio, { backgroundColor: tema.border }]} />}
            </View>
            <Texto tamanho="sm" flex style={estilos.textoDoEvento}>
              <Trecho cor="secundario">{dataBr(data)}</Trecho>
              {`  ${texto}`}
            </Texto>
          </View>
        ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  periodo: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.md },
  alternar: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 32 },
  evento: { flexDirection: 'row', gap: spacing.sm },
  linhaDoTempo: { alignItems: 'center', width: 12, paddingTop: 3 },
  marca: { width: 12, height: 12, borderRadius: 6 },
  fio: { width: 2, flexGrow: 1, minHeight: 12 },
  textoDoEvento: { paddingBottom: spacing.sm },
});
