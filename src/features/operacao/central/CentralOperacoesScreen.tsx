import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { diaCivilISO } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { motivoDaFalha } from '@/core/session/recusa';
import { DetalheAgendamentoModal } from '@/features/agenda/detalhe/DetalheAgendamentoModal';
import type { Detalhe } from '@/features/agenda/detalhe/informacoes';
import { eventoDaVisita } from '@/features/agenda/eventos';
import { ReagendarVisitaSheet } from '@/features/agenda/remarcar/ReagendarVisitaSheet';
import { carregarTecnicos } from '@/features/agenda/tecnicos';
import { AcessoOperacao } from '@/features/visitas/acesso/AcessoOperacao';
import { carregarDetalheEvento } from '@/features/visitas/detalheDoEvento';
import { podeReagendar } from '@/negocio/operacao/acesso';
import type { ItemFila, VisitaDaOperacao } from '@/negocio/operacao/dia';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { alertar } from '@/platform/alertas';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { spacing } from '@/ui/tema/tema';
import { Aviso } from '@/ui/widgets/Aviso';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { AcervoAtendimentos } from '../acervo/AcervoAtendimentos';
import { AbaDistribuicao } from './AbaDistribuicao';
import { AbaEquipes } from './AbaEquipes';
import { AbaFechamento } from './AbaFechamento';
import { AbaFila } from './AbaFila';
import { type AbaDaCentral, Cabecalho } from './Cabecalho';
import type { Alvo } from './fila';
import { useCentral } from './useCentral';

const voltarPara = 'CentralOperacoes';

export function CentralOperacoesScreen({ navigation, route }: PropsTela<'CentralOperacoes'>) {
  const abrir = useAbrir();
  const acesso = useModuloAccess();
  const operacao = useModoOperacao();
  const [escolhida, setAba] = useState<AbaDaCentral>('fila');
  const { carga, quem } = useCentral(acesso, escolhida === 'fechamento');
  const { refreshControl } = useAtualizar(carga.recarregar, { sincronizar: false });
  const central = carga.dados ?? null;
  const reagenda = podeReagendar(acesso, operacao.rota);

  const aba = escolhida === 'atendimentos' && !quem.podeOs ? 'fila' : escolhida;
  const pedida = route.params?.aba;
  useEffect(() => {
    if (pedida !== 'atendimentos' || !quem.podeOs) return;
    setAba(pedida);
    navigation.setParams({ aba: undefined }); // so that it can be asked for again
  }, [pedida, quem.podeOs, navigation]);
  const [ajuda, setAjuda] = useState<string>();
  const [busca, setBusca] = useState('');

  const [aberta, setAberta] = useState<{ dados: Detalhe & { id: number }; remarcar: boolean }>();
  const fechar = () => setAberta(undefined);
  const abrirVisita = useAcao(
    async (visita: VisitaDaOperacao, alterar = false) => {
      const bd = await getDb();
      const evento = eventoDaVisita(visita, await carregarTecnicos(bd));
      const { id, ...dados } = await carregarDetalheEvento(bd, evento, quem);
      const { tecnico_nome } = evento;
      if (id) setAberta({ dados: { ...dados, id, tecnico_nome }, remarcar: alterar && reagenda });
      else alertar('Atendimento indisponível', 'Esta visita não está disponível neste aparelho.');
    },
    { titulo: 'Não foi possível abrir', mensagem: 'Tente novamente.' },
  );
  const abrirOs = (id: number) => abrir('OSDetail', { id, voltarPara });
  const planejar = ({ os, categoria, retorno_de_visita_id }: ItemFila) =>
    abrir('Agenda', {
      agendarOs: os?.id,
      novaVisita: categoria === 'retorno',
      retornoDe: retorno_de_visita_id ?? undefined,
    });
  function ir(alvo: Alvo) {
    if ('visita' in alvo) void abrirVisita.executar(alvo.visita, alvo.alterar);
    else if ('planejar' in alvo) planejar(alvo.planejar);
    else if (alvo.preparacao) abrir('OSPreparacao', { id: alvo.os, voltarPara });
    else abrirOs(alvo.os);
  }

  const notaDasEquipes = aba === 'equipes' && !operacao.loading && operacao.modo !== 'independente' && (
    <Texto tipo="legenda">Equipes fixas valem no modo "atendimentos diferentes".</Texto>
  );
  function conteudo() {
    const comuns = { central, ir, refreshControl };
    if (aba === 'atendimentos') return <AcervoAtendimentos />;
    if (carga.erro !== undefined)
      return (
        <Pagina refreshControl={refreshControl}>
          <Aviso tom="perigo" texto={motivoDaFalha(carga.erro, 'erro')}>
            <Link texto="Tentar novamente" onPress={carga.recarregar} />
          </Aviso>
          {notaDasEquipes}
        </Pagina>
      );
    if (aba === 'fila') return <AbaFila {...comuns} ajuda={ajuda} aoAjudar={setAjuda} />;
    if (aba === 'fechamento') return <AbaFechamento {...comuns} linhas={central?.fechamento} quem={quem} />;
    if (aba === 'distribuicao')
      return <AbaDistribuicao {...comuns} busca={busca} setBusca={setBusca} reagenda={reagenda} />;
    return (
      <Pagina refreshControl={refreshControl}>
        {central && (
          <AbaEquipes central={central} aoAbrir={(id) => abrir('RotaDia', { data: diaCivilISO(), tecnico_id: id })} />
        )}
        {notaDasEquipes}
      </Pagina>
    );
  }

  const osDaAberta = aberta?.dados.os_local_id;
  const abrirOsDaAberta = (id: number) => () => {
    fechar();
    abrirOs(id);
  };
  return (
    <Tela aba="Menu">
      <Cabecalho
        aba={aba}
        central={central}
        operacao={operacao}
        falhou={carga.erro !== undefined}
        comOs={quem.podeOs}
        aoMudar={setAba}
      />
      <View style={estilos.acesso}>
        <AcessoOperacao acesso={acesso} operacao={operacao} nav={navigation} />
      </View>
      {conteudo()}
      <DetalheAgendamentoModal
        dados={aberta?.remarcar ? null : aberta?.dados}
        podeTrocar={reagenda}
        onAbrirOs={osDaAberta ? abrirOsDaAberta(osDaAberta) : undefined}
        onClose={fechar}
        onRecarregar={carga.recarregar}
      />
      <ReagendarVisitaSheet
        visita={aberta?.remarcar ? aberta.dados : null}
        onClose={fechar}
        onSaved={carga.recarregar}
      />
    </Tela>
  );
}

const estilos = StyleSheet.create({ acesso: { paddingHorizontal: spacing.lg, paddingTop: spacing.sm } });
