import { StyleSheet, View } from 'react-native';
import type { Resultado } from '@/features/ordens/servico';
import { CORES, dataPorExtenso, ehDeslocamento, quantia } from '@/negocio/ordens/regras';
import { useContorno, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { duracaoOS } from '@/ui/textos/duracoes';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dado } from '@/ui/widgets/Dado';
import { Dobra } from '@/ui/widgets/Dobra';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import type { Ficha } from '../ficha';
import { type Acontecimento, linhaDoTempo, resumoDoTrabalho } from './linhaDoTempo';

const CUSTOS = [
  ['material', 'Material', CORES.laranja],
  ['mao_obra', 'Mão de obra', CORES.azul],
  ['deslocamento', 'Deslocamento', CORES.ciano],
  ['comissao', 'Comissão', CORES.ardosia],
] as const;

function ResultadoDaOs(resultado: Resultado) {
  const { margem, margem_pct, receita, custo, recebido, detalhe } = resultado;
  const trilho = useContorno();
  const todo = Math.max(receita, custo, 1);
  const numeros = juntar(
    [
      `${quantia(detalhe?.horas)} h trabalhadas, ${quantia(detalhe?.km)} km rodados`,
      `${plural(detalhe?.itens ?? 0, 'item', 'itens')} de material`,
      recebido > 0 && `recebido ${fmt.brl(recebido)}`,
    ],
    ', ',
  );
  return (
    <Dobra titulo="Resultado desta OS" icone="chart-line" abertaNoInicio>
      <Linha quebra style={{ alignItems: 'baseline' }}>
        <Texto tipo="numero" cor={margem < 0 ? 'perigo' : 'sucesso'}>
          {fmt.brl(margem)}
        </Texto>
        <Texto cor="secundario">
          {typeof margem_pct === 'number' ? `de margem (${quantia(margem_pct)}%)` : 'de margem'}
        </Texto>
      </Linha>
      <View style={[estilos.barra, { backgroundColor: trilho }]}>
        {CUSTOS.map(([chave, , cor]) => (
          <View
            key={chave}
            style={{ width: `${(100 * Math.max(0, resultado[chave])) / todo}%`, backgroundColor: cor }}
          />
        ))}
      </View>
      <Coluna gap="xs">
        <Dado rotulo="Receita" valor={fmt.brl(receita)} />
        {CUSTOS.map(([chave, rotulo, cor]) => (
          <Linha key={chave}>
            <Ico name="circle" size={10} color={cor} />
            <Coluna flex>
              <Dado rotulo={rotulo} valor={fmt.brl(resultado[chave])} />
            </Coluna>
          </Linha>
        ))}
      </Coluna>
      <Texto tipo="legenda">{numeros}.</Texto>
      {resultado.parcial ? (
        <Aviso
          tom="aviso"
          texto={`Margem parcial: ${juntar(resultado.lacunas ?? [], '; ')}. O que falta não entrou como zero: o resultado real é menor que este.`}
        />
      ) : null}
    </Dobra>
  );
}

/** `abre` and `fecha` tell the first and the last of a day. */
function Marco({ dia, hora, texto, cor, abre, fecha }: Acontecimento & { abre: boolean; fecha: boolean }) {
  const contorno = useContorno();
  const ponto = useTom(cor).cor;
  return (
    <>
      {abre && (
        <Texto role="heading" peso="bold" style={{ marginBottom: spacing.sm }}>
          {dataPorExtenso(dia)}
        </Texto>
      )}
      <Linha
        gap="md"
        accessible
        role="group"
        aria-label={juntar([hora, texto], ', ')}
        style={{ alignItems: 'stretch' }}
      >
        <Coluna centro gap={2}>
          <View style={[estilos.ponto, { backgroundColor: ponto }]} />
          {!fecha && <View style={{ flex: 1, width: 2, backgroundColor: contorno }} />}
        </Coluna>
        <Texto flex style={{ paddingBottom: spacing.md }}>
          {hora ? <Trecho peso="bold">{`${hora}  `}</Trecho> : null}
          {texto}
        </Texto>
      </Linha>
    </>
  );
}

const horario = (momento: string | null) => fmt.hora(momento).replace('—', '--:--');

export function AbaHistorico({ ficha, resultado }: { ficha: Ficha; resultado?: Resultado }) {
  const resumo = resumoDoTrabalho(ficha);
  const marcos = linhaDoTempo(ficha);
  return (
    <>
      {resultado && <ResultadoDaOs {...resultado} />}
      <Cartao>
        {resumo ? <Texto tipo="destaque">{resumo}</Texto> : null}
        {marcos.length === 0 && <Texto cor="secundario">Nada registrado ainda.</Texto>}
        <Coluna gap={0}>
          {marcos.map((marco, i) => (
            <Marco
              key={`${marco.ms} ${marco.texto}`}
              {...marco}
              abre={marcos[i - 1]?.dia !== marco.dia}
              fecha={marcos[i + 1]?.dia !== marco.dia}
            />
          ))}
        </Coluna>
      </Cartao>
      {ficha.trechos.length > 0 && (
        <Dobra titulo="Trechos registrados" icone="timer-outline">
          {ficha.trechos
            .filter(({ fim }) => fim)
            .map((trecho) => (
              <Linha key={trecho.id} gap="md">
                <Ico name={ehDeslocamento(trecho) ? 'car' : 'wrench'} size={20} color="secundario" />
                <Coluna flex gap={0}>
                  <Texto peso="bold">{`${horario(trecho.inicio)} → ${horario(trecho.fim)}`}</Texto>
                  <Texto tipo="legenda">{juntar([fmt.date(trecho.inicio), trecho.tecnico_nome], ', ')}</Texto>
                </Coluna>
                {trecho.horas_calc !== null && <Texto>{duracaoOS(trecho.horas_calc)}</Texto>}
              </Linha>
            ))}
        </Dobra>
      )}
    </>
  );
}

const estilos = StyleSheet.create({
  barra: { flexDirection: 'row', height: 10, borderRadius: radius.full, overflow: 'hidden' },
  ponto: { width: 10, height: 10, marginTop: 5, borderRadius: radius.full },
});
