import { useEffect, useState } from 'react';
import { View } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Fab } from '@/ui/tela/Fab';
import { Pagina } from '@/ui/tela/Pagina';
import { SeVazio } from '@/ui/tela/SeVazio';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Cartao } from '@/ui/widgets/Cartao';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { LER_ABA } from './financeiro';
import type { FiltroDeLancamentos } from './lancamentos/lancamentos';
import { Movimentos } from './lancamentos/Movimentos';
import { NovoLancamentoModal } from './lancamentos/NovoLancamentoModal';
import { carregarAReceber } from './painel/aReceber';
import { Painel } from './painel/Painel';
import { type Periodo, periodoIni } from './periodos';
import { Relatorios } from './relatorios/Relatorios';

const ABAS = [
  { key: 'painel', label: 'Painel' },
  { key: 'lancamentos', label: 'Lançamentos' },
  { key: 'relatorios', label: 'Relatórios' },
] as const;
const PERIODOS = [
  { key: 'mes', label: 'Mês' },
  { key: '3m', label: '3M' },
  { key: '6m', label: '6M' },
  { key: 'ano', label: 'Ano' },
] as const;
const FILTROS = [
  { key: 'todos', label: 'Todos' },
  { key: 'receita', label: 'Receitas' },
  { key: 'despesa', label: 'Despesas' },
] as const;

type DaAba = Awaited<ReturnType<(typeof LER_ABA)[keyof typeof LER_ABA]>>;

/** Banners and the home screen lead here too, whoever is signed in: the phone holds what its user may see. */
export function RelatoriosScreen({ navigation, route }: PropsTela<'Relatorios'>) {
  const [aba, setAba] = useState<(typeof ABAS)[number]['key']>('painel');
  const [periodo, setPeriodo] = useState<Periodo>('mes');
  const [filtro, setFiltro] = useState<FiltroDeLancamentos>('todos');
  const [lancando, setLancando] = useState(false);
  const carga = useCarga<DaAba>((bd) => LER_ABA[aba](bd, { periodo, filtro }), {
    assunto: [aba, periodo, filtro],
    soDoBanco: true,
  });
  const devedores = useConsulta(carregarAReceber, { filtros: [periodo, filtro] });
  const { refreshControl } = useAtualizar(carga.recarregar);
  const lancar = () => setLancando(true);

  const pedido = route.params?.openLancamento;
  useEffect(() => {
    if (!pedido) return;
    setAba('lancamentos');
    setLancando(true);
    navigation.setParams({ openLancamento: undefined });
  }, [pedido, navigation]);

  return (
    <Tela
      titulo="Financeiro"
      subtitulo="Controle financeiro completo"
      menu
      aba="Menu"
      acoes={<BellButton />}
      flutuante={aba === 'lancamentos' && <Fab rotulo="Novo lançamento" onPress={lancar} />}
    >
      <Abas opcoes={ABAS} valor={aba} aoMudar={setAba} />
      <View style={{ paddingHorizontal: spacing.lg, paddingTop: spacing.md }}>
        {aba === 'lancamentos' ? (
          <Coluna>
            <Segmentos opcoes={FILTROS} valor={filtro} aoMudar={setFiltro} />
            {/* An entry of an earlier day, saved a moment ago, is not in the list. */}
            <Texto tipo="legenda">Desde {fmt.date(periodoIni(periodo))}</Texto>
          </Coluna>
        ) : (
          <Segmentos opcoes={PERIODOS} valor={periodo} aoMudar={setPeriodo} />
        )}
      </View>
      <Carga carga={carga}>
        {(dados) => (
          <Pagina key={aba} refreshControl={refreshControl}>
            {carga.erro ? (
              <Aviso tom="aviso" texto="Não foi possível atualizar. Estes valores são da leitura anterior." />
            ) : null}
            {'painel' in dados && (
              <SeVazio baixou={carga.baixou}>
                <Painel
                  numeros={dados.painel}
                  comProjecao={periodo === 'mes'}
                  devedores={devedores.dados}
                  ultimos={dados.ultimos}
                  aoVerTodos={() => setAba('lancamentos')}
                />
              </SeVazio>
            )}
            {'movimentos' in dados &&
              (dados.movimentos.length > 0 ? (
                <Cartao style={{ marginBottom: spacing['5xl'] }}>
                  <Movimentos movimentos={dados.movimentos} />
                </Cartao>
              ) : (
                <EmptyState
                  iconName="cash"
                  title="Sem lançamentos"
                  description="Registre despesas e receitas para controlar seu fluxo de caixa"
                  actionLabel="+ Novo lançamento"
                  onAction={lancar}
                />
              ))}
            {'relatorios' in dados && (
              <SeVazio baixou={carga.baixou}>
                <Relatorios numeros={dados.relatorios} />
              </SeVazio>
            )}
          </Pagina>
        )}
      </Carga>
      <NovoLancamentoModal visible={lancando} onClose={() => setLancando(false)} onSaved={carga.recarregar} />
    </Tela>
  );
}
