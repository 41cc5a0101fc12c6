import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Keyboard, type ScrollView } from 'react-native';
import { pararForeground } from '@/features/deslocamentos/deslocamento';
import { nomeDaOs } from '@/registros/numeros';
import { osEncerrada } from '@/registros/status/ordens';
import { useDialogo } from '@/ui/folhas/useDialogo';
import { type Parametros, type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useEstavel } from '@/ui/tela/useEstavel';
import { Abas } from '@/ui/widgets/Abas';
import { StatusBadge } from '@/ui/widgets/StatusBadge';
import { EquipeOsSheet } from '../equipe/EquipeOsSheet';
import { FolhasDeFechamento } from '../fechamento/FolhasDeFechamento';
import { sairDasOrdens } from '../sair';
import { buscarEntrega, buscarResultado } from '../servico';
import { ComOrdem, useOrdem, usePapeis } from '../useOrdem';
import { AbaConclusao, FecharOuRelatar } from './conclusao/AbaConclusao';
import { AbaExecucao } from './execucao/AbaExecucao';
import { type Ficha, lerFicha } from './ficha';
import { AbaGeral } from './geral/AbaGeral';
import { ProximoPasso } from './geral/Execucao';
import { AbaHistorico } from './historico/AbaHistorico';
import { MenuDaOs } from './MenuDaOs';
import { useBriefing, useDoServico } from './useDoServico';
import { type FolhaDaOs, useExecucao } from './useExecucao';
import { useVisitas } from './useVisitas';

type Aba = NonNullable<Parametros['OSDetail']['aba']>;

const ABAS = [
  { key: 'geral', label: 'Visão geral' },
  { key: 'execucao', label: 'Execução' },
  { key: 'conclusao', label: 'Conclusão' },
  { key: 'historico', label: 'Histórico' },
] as const;

const ATE_ROLAR_MS = 350;

/** Leads once to the part that the route names. */
function useSecao(osId: number, secao: string | undefined) {
  const navigation = useNavegacao();
  const rolagem = useRef<ScrollView>(null);
  const alturas = useRef<Partial<Record<'checklist' | 'material', number>>>({}).current;
  useEffect(() => {
    if (!secao) return;
    navigation.setParams({ secao: undefined });
    if (secao === 'fotos') return navigation.navigate('OSPhotos', { id: osId });
    setTimeout(() => {
      const y = alturas[secao === 'material' ? secao : 'checklist'];
      if (y !== undefined) rolagem.current?.scrollTo({ y });
    }, ATE_ROLAR_MS);
  }, [secao, osId, navigation, alturas]);
  return { rolagem, alturas };
}

type Props = {
  ficha: Ficha;
  recarregar: () => Promise<void>;
  aba: Aba;
  setAba: (aba: Aba) => void;
  secao?: string;
  voltar: () => void;
};

function Detalhe({ ficha, recarregar, aba, setAba, secao, voltar }: Props) {
  const { os } = ficha;
  const navigation = useNavegacao();
  const { administra, gerencia } = usePapeis();
  const [folha, mostrar] = useState<FolhaDaOs>();
  const { dialogo, perguntar, fechar } = useDialogo();
  const execucao = useExecucao(ficha, { recarregar, perguntar, mostrar });
  const visitas = useVisitas(ficha, recarregar);
  const { rolagem, alturas } = useSecao(os.id, secao);
  /** The sheet that another screen leads back to. */
  const aoVoltar = useRef<FolhaDaOs>(undefined);
  useFocusEffect(
    useCallback(() => {
      mostrar(aoVoltar.current);
      aoVoltar.current = undefined;
      return () => {
        fechar();
        mostrar(undefined);
      };
    }, [fechar]),
  );
  const colherAssinatura = () => {
    mostrar(undefined);
    aoVoltar.current = 'fechamento';
    navigation.navigate('OSSignature', { id: os.id, noFechamento: true });
  };

  const briefing = useBriefing(os);
  const entrega = useDoServico(os, buscarEntrega, aba === 'conclusao');
  const resultado = useDoServico(os, buscarResultado, administra && aba === 'historico');

  if (visitas.tela) return visitas.tela;
  const emCurso = !osEncerrada(os.status) || ficha.trechos.some(({ fim }) => !fim);
  return (
    <Tela
      titulo={nomeDaOs(os.numero)}
      voltar={voltar}
      acoes={
        <>
          <StatusBadge type="os" status={os.status ?? 'aberta'} />
          <BotaoDaBarra icone="dots-vertical" rotulo="Mais ações da OS" onPress={() => mostrar('menu')} />
        </>
      }
      rodape={
        aba === 'conclusao' ? (
          <FecharOuRelatar ficha={ficha} execucao={execucao} />
        ) : (
          aba === 'geral' && emCurso && <ProximoPasso ficha={ficha} execucao={execucao} />
        )
      }
    >
      <Abas justas opcoes={ABAS} valor={aba} aoMudar={setAba} />
      <Pagina key={aba} ref={rolagem}>
        {aba === 'geral' && (
          <AbaGeral
            ficha={ficha}
            visitas={visitas}
            mostrar={mostrar}
            briefing={briefing}
            rastreando={execucao.rastreando}
          />
        )}
        {aba === 'execucao' && <AbaExecucao ficha={ficha} recarregar={recarregar} alturas={alturas} />}
        {aba === 'conclusao' && (
          <AbaConclusao ficha={ficha} entrega={entrega} irParaExecucao={() => setAba('execucao')} />
        )}
        {aba === 'historico' && <AbaHistorico ficha={ficha} resultado={administra ? resultado.dados : undefined} />}
      </Pagina>
      <MenuDaOs os={os} folha={folha} mostrar={mostrar} execucao={execucao} />
      <FolhasDeFechamento
        ficha={ficha}
        folha={folha}
        mostrar={mostrar}
        recarregar={recarregar}
        colherAssinatura={colherAssinatura}
        aoConcluir={execucao.aoConcluir}
      />
      {gerencia && folha === 'equipe' && (
        <EquipeOsSheet
          os={os}
          equipe={ficha.equipe}
          perguntar={perguntar}
          recarregar={recarregar}
          onClose={() => mostrar(undefined)}
        />
      )}
      {visitas.folhas}
      {dialogo}
    </Tela>
  );
}

export function OSDetailScreen({ navigation, route }: PropsTela<'OSDetail'>) {
  const { id, secao, voltarPara } = route.params;
  const carga = useOrdem(id, lerFicha);
  const [aba, setAba] = useState<Aba>(route.params.aba ?? 'geral');
  const voltar = useEstavel(() => sairDasOrdens(navigation, voltarPara));
  useBotaoVoltar(useEstavel(() => (Keyboard.isVisible() ? Keyboard.dismiss() : voltar())));
  // The background task goes on with the travel.
  useEffect(() => () => void pararForeground(), []);

  // With another id, nothing of the old order stays: no sheet, no typed text, no answer of the service.
  if (carga.dados)
    return (
      <Detalhe
        key={id}
        ficha={carga.dados}
        recarregar={carga.recarregar}
        aba={aba}
        setAba={setAba}
        secao={secao}
        voltar={voltar}
      />
    );
  return (
    <Tela titulo="Ordem de serviço" voltar={voltar}>
      <ComOrdem carga={carga}>{() => null}</ComOrdem>
    </Tela>
  );
}
