import { DrawerActions } from '@react-navigation/native';
import { type Ref, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { BellButton } from '@/ui/tela/BellButton';
import { SeloNotificacoes } from '@/ui/tela/SeloNotificacoes';
import { useConsulta } from '@/ui/tela/useConsulta';
import { radius, spacing } from '@/ui/tema/tema';
import { useSoraFont } from '@/ui/tema/useSoraFont';
import { useVidro } from '@/ui/tema/vidro';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Link, Toque, type ToqueProps } from '@/ui/widgets/Toque';
import { lerPedidosDeDesconto } from '../descontos/descontos';
import { ENTRE } from './CartaoDoOrcamento';
import type { Contadores } from './consulta';
import { type Filtros, haFiltro, quantosNaFolha, resumoDosFiltros, SEGMENTOS } from './filtros';

/** Below this width the title has no room beside all the buttons. */
const ESTREITA = 400;

type Props = {
  filtros: Filtros;
  contadores: Contadores;
  resultados: number;
  /** Not all quotes are read yet: the figures would be wrong. */
  contando: boolean;
  /** While the list is scrolled downwards, the segments make room. */
  recolhido: boolean;
  mudar: (mudanca: Partial<Filtros>) => void;
  aoFiltrar: () => void;
  aoCriar: () => void;
  aoLimpar: () => void;
  /** What the guided tour points at. */
  alvo: (passo: number) => Ref<View>;
};

export function Cabecalho({
  filtros,
  contadores,
  resultados,
  contando,
  recolhido,
  mudar,
  aoFiltrar,
  aoCriar,
  aoLimpar,
  alvo,
}: Props) {
  const navegacao = useNavegacao();
  const sora = useSoraFont();
  const estreita = useWindowDimensions().width < ESTREITA;
  const [buscando, setBuscando] = useState(false);
  const valorAprovado = contando ? 0 : contadores.valorAprovado;
  const naFolha = quantosNaFolha(filtros);
  const alternarBusca = () => {
    if (buscando) mudar({ busca: '' });
    setBuscando(!buscando);
  };
  return (
    <>
      <Linha gap={0} style={estilos.ateABorda}>
        <BotaoDeIcone
          ref={alvo(0)}
          icone="menu"
          cor="texto"
          tamanho={24}
          rotulo="Abrir menu"
          onPress={() => navegacao.dispatch(DrawerActions.openDrawer())}
        />
        <Texto
          role="heading"
          tipo="titulo"
          linhas={1}
          flex
          style={sora.fSora700 ? { fontFamily: sora.fSora700, fontWeight: 'normal' } : null}
        >
          Orçamentos
        </Texto>
        {!estreita && <Acompanhamento />}
        <ComSelo
          icone={buscando ? 'close' : 'magnify'}
          rotulo={buscando ? 'Fechar busca' : 'Buscar orçamento'}
          onPress={alternarBusca}
        />
        <BotaoDeIcone
          ref={alvo(1)}
          icone="plus-circle"
          cor="marca"
          tamanho={32}
          rotulo="Novo orçamento"
          onPress={aoCriar}
        />
        <BellButton />
      </Linha>
      <Linha gap={0} style={estilos.resumo}>
        <Texto cor="secundario" flex>
          {contando ? ' ' : plural(contadores.total, 'registro')}
          {valorAprovado > 0 && ENTRE}
          {valorAprovado > 0 && <Trecho cor="sucesso" peso="bold">{`${fmt.brl(valorAprovado)} aprovado`}</Trecho>}
        </Texto>
        {estreita && <Acompanhamento />}
      </Linha>
      {buscando && (
        <EntradaDeBusca
          autoFocus
          placeholder="Número, cliente, referência..."
          value={filtros.busca}
          onChangeText={(busca) => mudar({ busca })}
        />
      )}
      <Animated.View aria-hidden={recolhido} style={[animados.dobra, recolhido && animados.recolhida]}>
        <Linha gap={4} style={estilos.segmentos}>
          <Segmentado
            ref={alvo(2)}
            status={filtros.status}
            contadores={contando ? undefined : contadores}
            mudar={mudar}
          />
          <ComSelo
            icone="tune-variant"
            n={naFolha}
            rotulo={naFolha > 0 ? `Filtros, ${naFolha} ativos` : 'Filtros'}
            onPress={aoFiltrar}
          />
        </Linha>
      </Animated.View>
      <Linha style={estilos.resultados}>
        <Texto tipo="legenda" linhas={1} flex anuncia>
          {juntar([!contando && plural(resultados, 'resultado'), resumoDosFiltros(filtros)])}
        </Texto>
        {haFiltro(filtros) && <Link texto="Limpar" onPress={aoLimpar} />}
      </Linha>
    </>
  );
}

/** The ways to the quotes that wait for somebody: for an administrator's decision, for the client's answer. */
function Acompanhamento() {
  const navegacao = useNavegacao();
  const { isAdmin } = useModuloAccess();
  const descontos = useConsulta(lerPedidosDeDesconto, { ativa: isAdmin });
  const pendentes = (isAdmin && descontos.dados?.total) || 0;
  return (
    <>
      {pendentes > 0 && (
        <ComSelo
          icone="sale-outline"
          n={pendentes}
          rotulo={`Aprovar descontos pendentes: ${pendentes}`}
          onPress={() => navegacao.navigate('AprovacoesDesconto')}
        />
      )}
      <ComSelo
        icone="account-clock-outline"
        rotulo="Orçamentos aguardando resposta"
        onPress={() => navegacao.navigate('AguardandoResposta')}
      />
    </>
  );
}

const ComSelo = ({ icone, n = 0, ...toque }: ToqueProps & { icone: NomeIcone; n?: number }) => (
  <Toque {...toque} style={estilos.botao}>
    <View>
      <Ico name={icone} size={24} color={n > 0 ? 'marca' : 'texto'} />
      <SeloNotificacoes n={n} maximo={9} />
    </View>
  </Toque>
);

type PropsDoSegmentado = Pick<Props, 'mudar'> & {
  contadores: Contadores | undefined;
  ref: Ref<View>;
  status: Filtros['status'];
};

function Segmentado({ ref, status, contadores, mudar }: PropsDoSegmentado) {
  const v = useVidro();
  return (
    <View ref={ref} role="radiogroup" style={[estilos.trilho, { backgroundColor: v.chip }]}>
      {SEGMENTOS.map(({ key, label, contador }) => (
        <Toque
          key={key}
          role="radio"
          aria-checked={key === status}
          onPress={() => mudar({ status: key })}
          style={[estilos.segmento, key === status && { backgroundColor: v.segOn }]}
        >
          <Texto tamanho="sm" peso="bold" linhas={1} adjustsFontSizeToFit cor={key === status ? 'marca' : 'texto'}>
            {label} <Trecho peso="regular">{contadores?.[contador]}</Trecho>
          </Texto>
        </Toque>
      ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  ateABorda: { marginHorizontal: -10 },
  resumo: { marginRight: -10, marginBottom: spacing.xs },
  segmentos: { marginTop: 6, marginRight: -10 },
  resultados: { minHeight: 32 },
  botao: { width: ALVO, height: ALVO, alignItems: 'center', justifyContent: 'center' },
  trilho: { flex: 1, flexDirection: 'row', padding: 3, borderRadius: radius.md },
  segmento: {
    flexGrow: 1,
    flexShrink: 1,
    height: 38,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md - 3,
  },
});

const animados = css.create({
  dobra: {
    height: 52,
    opacity: 1,
    overflow: 'hidden',
    marginRight: -10,
    paddingRight: 10,
    transitionProperty: ['height', 'opacity'],
    transitionDuration: '180ms',
  },
  recolhida: { height: 0, opacity: 0 },
});
