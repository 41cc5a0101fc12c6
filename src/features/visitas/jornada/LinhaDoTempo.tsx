import { DrawerActions } from '@react-navigation/native';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView, StyleSheet, View } from 'react-native';
import { fraseDaFalha } from '@/core/session/recusa';
import { dataPorExtenso } from '@/negocio/ordens/regras';
import { textoChegada } from '@/negocio/visitas/promessa';
import { fechada, hm } from '@/negocio/visitas/visita';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { SeVazio } from '@/ui/tela/SeVazio';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useHoje } from '@/ui/tela/useHoje';
import { comOpacidade, useContorno } from '@/ui/tema/cores';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { duracaoDaVisita } from '@/ui/textos/duracoes';
import { diaEMes, flexao, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Link, Toque } from '@/ui/widgets/Toque';
import { CORES, horaDe, nomesDe } from './apresentacao';
import {
  Barra,
  BlocoDeProntidao,
  Botao,
  Branco,
  Contatos,
  Pendencias,
  type PropsDaVisita,
  TextoSora,
  Topo,
} from './pecas';
import { nomeDaVisita } from './regras';
import type { Jornada } from './useJornada';

type Props = { jornada: Jornada; acesso: ReactNode; abrir: (visitaId: number) => void };

function Cabecalho({ carga: { dados: dia, erro, baixou } }: Pick<Jornada, 'carga'>) {
  const navegacao = useNavegacao();
  const hoje = useHoje();
  const feitas = dia?.lista.filter(fechada).length ?? 0;
  const todas = dia?.lista.length ?? 0;
  function situacao() {
    if (erro !== undefined) return 'Não foi possível ler sua jornada neste aparelho.';
    if (!dia) return 'Carregando…';
    if (todas === 0) return baixou ? 'Nenhuma visita sua hoje.' : 'Aguardando seus dados.';
    return juntar([dia.equipeNome, `${feitas} de ${todas} ${flexao(todas, 'visita feita', 'visitas feitas')}.`], '. ');
  }
  return (
    <Topo
      botao="‹ Menu"
      rotulo="Abrir menu"
      onPress={() => navegacao.dispatch(DrawerActions.openDrawer())}
      acima={dataPorExtenso(hoje)}
      titulo="Minha jornada"
    >
      <Branco anuncia tipo="destaque">
        {situacao()}
      </Branco>
      {todas > 0 && (
        <Linha
          accessible
          role="progressbar"
          aria-label={`${feitas} de ${todas} visitas feitas`}
          style={{ marginTop: spacing.sm }}
        >
          <Barra parte={Math.round((feitas / todas) * 100)} />
        </Linha>
      )}
    </Topo>
  );
}

/** Finished visits push the one in focus down, and its button out of sight: the page follows it. */
function useSeguirFoco(visitaId: number | undefined) {
  const rolagem = useRef<ScrollView>(null);
  const lista = useRef(0);
  const [foco, setFoco] = useState(0);
  useEffect(() => {
    if (visitaId && foco > 0) rolagem.current?.scrollTo({ y: lista.current + foco - spacing.sm });
  }, [visitaId, foco]);
  return {
    rolagem,
    medirLista: ({ nativeEvent }: LayoutChangeEvent) => {
      lista.current = nativeEvent.layout.y;
    },
    medirFoco: ({ nativeEvent }: LayoutChangeEvent) => setFoco(nativeEvent.layout.y),
  };
}

export function LinhaDoTempo({ jornada, acesso, abrir }: Props) {
  const { carga, operacao } = jornada;
  const { dados: dia, erro, recarregar } = carga;
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const semTecnico = !operacao.loading && !operacao.executor?.tecnico_id && !operacao.tecnicoLocal;
  const semAvisos = erro === undefined && !dia?.inconsistencias.length && !dia?.anteriores.length;
  const { rolagem, medirLista, medirFoco } = useSeguirFoco(semAvisos ? dia?.foco?.id : undefined);
  return (
    <Tela aba="Menu">
      <Cabecalho carga={carga} />
      <Pagina ref={rolagem} refreshControl={refreshControl}>
        {acesso}
        {erro !== undefined && (
          <Cartao faixa={CORES.grave} style={estilos.caixa}>
            <Texto cor={CORES.grave}>{fraseDaFalha(erro) || 'erro'}</Texto>
            <Link texto="Tentar novamente" cor={CORES.link} onPress={recarregar} />
          </Cartao>
        )}
        {semTecnico && (
          <Texto centro cor="secundario">
            Seu usuário ainda não tem técnico vinculado. Peça para a gestão vincular em Gestão de equipe.
          </Texto>
        )}
        {dia?.inconsistencias.map((texto) => (
          <Cartao key={texto} faixa={CORES.atencao}>
            <Texto cor={CORES.atencao}>{texto}</Texto>
          </Cartao>
        ))}
        {dia?.anteriores.map((visita) => (
          <Cartao key={visita.id} faixa={CORES.grave} style={estilos.caixa}>
            <Texto tipo="destaque" peso="bold">{`Atendimento aberto · ${diaEMes(visita.data)}`}</Texto>
            <Texto cor="secundario">{`${nomeDaVisita(visita)} · chegada ${horaDe(visita.check_in_em)}`}</Texto>
            <Link texto="Registrar resultado ›" cor={CORES.link} onPress={() => jornada.encerrar(visita)} />
          </Cartao>
        ))}
        <View onLayout={medirLista}>
          {dia?.lista.map((visita) => (
            <View key={visita.id} onLayout={(medida) => visita.id === dia.foco?.id && medirFoco(medida)}>
              <Parada jornada={jornada} dia={dia} visita={visita} abrir={() => abrir(visita.id)} />
            </View>
          ))}
        </View>
        {dia?.lista.length === 0 && erro === undefined && (
          <SeVazio baixou={carga.baixou}>
            <Texto centro cor="secundario">
              Novos atendimentos aparecem aqui após o agendamento. Compromissos e visitas de contrato ficam na agenda.
            </Texto>
          </SeVazio>
        )}
      </Pagina>
    </Tela>
  );
}

type PropsDaParada = PropsDaVisita & { abrir: () => void };

function Parada(props: PropsDaParada) {
  const { dia, visita } = props;
  const tema = useTheme();
  const contorno = useContorno();
  const feita = fechada(visita);
  const emFoco = visita.id === dia.foco?.id;
  const pino = feita
    ? estilos.pinoFeito
    : emFoco
      ? estilos.pinoEmFoco
      : { backgroundColor: tema.bgCard, borderColor: tema.textMuted };
  return (
    <Linha gap={6} style={estilos.parada}>
      <TextoSora cor={feita ? 'apagado' : 'texto'} style={estilos.hora}>
        {(!visita.dia_inteiro && hm(visita.janela_inicio)) || '—'}
      </TextoSora>
      <View style={estilos.eixo}>
        <View style={[estilos.pino, pino]} />
        {visita !== dia.lista.at(-1) && <View style={[estilos.fio, { backgroundColor: contorno }]} />}
      </View>
      <View style={estilos.conteudo}>{emFoco ? <EmFoco {...props} /> : <Compacta {...props} />}</View>
    </Linha>
  );
}

const MOTIVOS = { execucao: 'Em atendimento', deslocamento: 'A caminho', proxima: 'Próxima' };

const Fato = ({ rotulo, valor, largo }: { rotulo: string; valor: string | null | undefined; largo?: boolean }) =>
  valor ? (
    <Coluna gap={0} style={{ flexGrow: 1, flexBasis: largo ? '100%' : '40%' }}>
      <Texto tipo="legenda">{rotulo}</Texto>
      <Texto tipo="destaque" linhas={2}>
        {valor}
      </Texto>
    </Coluna>
  ) : null;

function EmFoco({ abrir, ...props }: PropsDaParada) {
  const { dia, visita } = props;
  const { titulo, subtitulo } = nomesDe(visita, dia);
  const duracao = duracaoDaVisita(visita.duracao_prevista_min);
  const motivo = MOTIVOS[dia.motivo ?? 'proxima'];
  const chegada = textoChegada(visita);
  return (
    <Cartao style={{ padding: spacing.md }}>
      <Toque
        rotulo={`Abrir visita ${titulo}`}
        accessibilityValue={{ text: juntar([motivo, subtitulo, chegada], ', ') }}
        onPress={abrir}
        style={{ gap: 2 }}
      >
        <Texto tipo="rotulo" cor={CORES.link}>
          {motivo}
        </Texto>
        <TextoSora tamanho="xl" linhas={2}>
          {titulo}
        </TextoSora>
        {subtitulo ? (
          <Texto tamanho="lg" cor="secundario" linhas={1}>
            {subtitulo}
          </Texto>
        ) : null}
      </Toque>
      <Linha quebra topo>
        <Fato rotulo="Chegada" valor={chegada} />
        <Fato rotulo="Visita" valor={duracao && `cerca de ${duracao}`} />
        <Fato rotulo="Previsão" valor={visita.previsao_salva && `rota prevê ${hm(visita.previsao_salva)}`} />
        <Fato rotulo="Endereço" valor={visita.local} largo />
      </Linha>
      <Pendencias {...props} />
      <BlocoDeProntidao {...props} />
      <Botao {...props} />
      <Contatos {...props} />
    </Cartao>
  );
}

function Compacta({ dia, visita, abrir }: PropsDaParada) {
  const { titulo, subtitulo } = nomesDe(visita, dia);
  const feita = fechada(visita);
  const estado = feita
    ? juntar(['encerrada', horaDe(visita.check_out_em)], ' às ')
    : `chegada ${textoChegada(visita).toLowerCase()}`;
  const bloqueio = feita ? undefined : visita.prontidao.bloqueios[0];
  return (
    <Toque onPress={abrir} style={estilos.compacta}>
      <Texto tipo="destaque" cor={feita ? 'secundario' : 'texto'} linhas={1}>
        {titulo}
      </Texto>
      <Texto tipo="legenda">{juntar([subtitulo, estado], ' — ')}</Texto>
      {bloqueio && (
        <Texto tipo="legenda" cor={CORES.grave} peso="semibold">
          {bloqueio.texto}
        </Texto>
      )}
    </Toque>
  );
}

const DO_TOPO = 12;

const estilos = StyleSheet.create({
  caixa: { gap: 2, paddingVertical: spacing.md },
  parada: { minHeight: 60, alignItems: 'stretch' },
  hora: { minWidth: 44, marginTop: DO_TOPO, textAlign: 'right', fontVariant: ['tabular-nums'] },
  eixo: { alignItems: 'center', paddingTop: DO_TOPO + 3 },
  pino: { width: 14, height: 14, borderWidth: 2, borderRadius: radius.full },
  pinoFeito: { backgroundColor: CORES.feito, borderColor: CORES.feito },
  pinoEmFoco: {
    backgroundColor: palette.brand,
    borderColor: palette.white,
    boxShadow: `0 0 0 3px ${comOpacidade(palette.brand, 0.4)}`,
  },
  fio: { flex: 1, width: 2, marginBottom: -(DO_TOPO + 3) },
  conteudo: { flex: 1, paddingBottom: spacing.sm },
  compacta: { minHeight: ALVO, paddingTop: DO_TOPO - 1, paddingLeft: spacing.xs },
});
