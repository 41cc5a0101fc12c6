/*
 * Puts the whole day together: it loads a day, derives the plan from it and the actions from both,
 * then lays out map, comparison, timetable and panels. `dia` holds the request and its answer,
 * `plano` the order on display, and `acoes` what the user can do with the stops. The sheets are
 * opened through one local state, and their results flow back through `dia` or `plano`, which
 * renders the page again. Loading, refused access, failure and an empty day are told apart here,
 * and the body and the footer follow the same distinction.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, type ScrollView, View } from 'react-native';
import { diaCivilISO } from '@/core/datas';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { palette } from '@/ui/tema/tema';
import { fmtMin } from '@/ui/textos/duracoes';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { fmtKm } from '../formatos';
import { retomavel } from '../navegacao/memoria';
import { PlanejarRotaSheet } from '../planejar/PlanejarRotaSheet';
import { type AcaoDaRota, RotaToolbar } from '../RotaToolbar';
import { Comparacao } from './Comparacao';
import { propriaDeHoje } from './carregar';
import { AjustesDaRota, EscolhaDoTecnico } from './Folhas';
import { LinhaDoTempo } from './LinhaDoTempo';
import { MapaDoDia } from './MapaDoDia';
import { ForaDaRota, Pausas, PlanejadoERealizado } from './Paineis';
import { useAcoesDaRota } from './useAcoesDaRota';
import { usePlano } from './usePlano';
import { useRotaDoDia } from './useRotaDoDia';

/**
 * Maps the two offline states of a route to the badge shown above the map; its keys must cover
 * each value that `rota.offline` can take.
 */
const DO_APARELHO = {
  pendente: { icone: 'cloud-upload-outline', label: 'Alterações pendentes · dados salvos' },
  sem_conexao: { icone: 'cloud-off-outline', label: 'Offline · dados salvos' },
} as const;

/** One day's stops of a technician, or of everybody: on the map, as a timetable, and planned. */
export function RotaDiaScreen({ navigation, route }: PropsTela<'RotaDia'>) {
  // One value for all the sheets, so no two can be open together; undefined means none is open.
  const [folha, setFolha] = useState<'tecnico' | 'partida' | 'ajustes' | 'planejar'>();
  const fecharFolha = () => setFolha(undefined);
  // The order of the next three hooks matters, as the plan is built from the day and the actions
  // need both. The callback lets an action open the choice of technician.
  const dia = useRotaDoDia(route.params);
  const plano = usePlano(dia);
  const acoes = useAcoesDaRota(dia, plano, () => setFolha('tecnico'));
  const { refreshControl } = useAtualizar(dia.recarregar, { sincronizar: false });
  const pagina = useRef<ScrollView>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a sheet is about one day and technician
  useEffect(() => setFolha(undefined), [dia.assunto]);
  // Navigation can take over the whole screen. This return and the next stay below the hooks, so
  // that each render calls the same ones.
  if (acoes.navegacao.tela) return acoes.navegacao.tela;

  const { acesso, operacao, pedido, carregando } = dia;
  const { data, tecnicoId, veEquipe } = pedido;
  // Waits until access has loaded, so the message does not flash up early. It needs a user who
  // neither sees the team nor has a technician id, and the explicit reason from `operacao`.
  if (!acesso.loading && !veEquipe && !pedido.proprioId && operacao.executor?.motivo === 'sem_tecnico_vinculado')
    return (
      <Tela titulo="Rota do dia" voltar>
        <EmptyState
          icon="account-question-outline"
          title="Seu usuário ainda não está vinculado a um técnico."
          description="Peça ao responsável pela empresa para vincular seu usuário a um técnico em Gestão de Equipe. Depois disso, sua rota aparece aqui."
        />
      </Tela>
    );

  const { rota, paradas, medida, cronograma } = plano;
  // Counts the stops without coordinates too: 5 on the route and 2 off it make 7, and a day with
  // only unplaced stops does not count as empty.
  const quantas = paradas.length + (rota?.sem_coordenada.length ?? 0);
  // An undefined route means loading or failure, so only a loaded route with no stops is called
  // empty.
  const vazio = rota !== undefined && !carregando && quantas === 0;
  // Null is the mark of refused access. With no answer at all the expression is undefined, which
  // must stay different because it leads to the retry message.
  const semAcesso = dia.resposta?.carga === null;
  const escolheTecnico = veEquipe && !operacao.sozinho;
  // Planning is offered for today and later days. The comparison works on text because the year,
  // month and day run from the largest unit to the smallest.
  const planeja = data >= diaCivilISO() && !acoes.consultaDaEquipe;
  // The explicit setting decides when present, even if false. Otherwise the user must be allowed
  // to see values and also either see the team or manage orders.
  const ajustaCustos =
    operacao.rota?.ajustar_empresa ??
    (acesso.temAcesso('valores_ver') && (veEquipe || acesso.temAcesso('os_gerenciar')));
  // Undefined when no technician is chosen or the id is not in the list; the texts below then use
  // a general label.
  const tecnico = dia.tecnicos.find(({ id }) => id === tecnicoId)?.nome;
  // Takes the earliest marked day after this one. `filter` returns a new array, so the sort does
  // not reorder `dia.dias`. With no later day the empty state offers no action.
  const [proximoDia] = dia.dias.filter((outro) => outro > data).sort();

  // A measurement takes precedence, even during a reload, and the number of stops is shown only
  // without one. A cost of zero or none is left out.
  function subtitulo() {
    if (medida)
      return juntar([
        fmtKm(medida.km),
        `${fmtMin(medida.minutos)} dirigindo`,
        medida.custo ? fmt.brl(medida.custo) : null,
      ]);
    return carregando ? 'Carregando atendimentos…' : plural(quantas, 'atendimento');
  }

  // The order of the checks sets the footer: loading first, then refused access, then a missing
  // route. Refusal comes before the missing route so that it offers the way back and not a retry.
  // Entries may be false, when an action is not allowed.
  function botoes(): (AcaoDaRota | false)[] {
    if (carregando) return [{ titulo: 'Carregando…', disabled: true }];
    if (semAcesso) return [{ titulo: 'Voltar', principal: true, onPress: navigation.goBack }];
    if (!rota) return [{ titulo: 'Tentar novamente', principal: true, onPress: dia.recarregar }];
    // A single stop that can be resumed turns the label into 'Continuar rota'; the button calls
    // the same action either way. The day is added to each stop for this check.
    const retoma = paradas.some((parada) => retomavel({ ...parada, data }));
    return [
      ajustaCustos && { titulo: 'Ajustes da rota', onPress: () => setFolha('ajustes') },
      vazio
        ? acoes.temAgenda && { titulo: 'Abrir agenda', principal: true, onPress: acoes.abrirAgenda }
        : {
            titulo: retoma ? 'Continuar rota' : 'Iniciar rota',
            principal: true,
            disabled: !acoes.proxima,
            onPress: acoes.iniciarNavegacao,
          },
    ];
  }

  // The date bar stays in place in all the states below, so the user can leave an empty, refused
  // or failed day by choosing another one.
  const barraDeData = (
    <Linha quebra>
      <View style={{ flexGrow: 1 }}>
        <MiniCalendario
          compact
          value={data}
          minDate="1900-01-01"
          markedDates={dia.dias}
          onChange={(novo) => dia.setData(novo)}
        />
      </View>
      {escolheTecnico && (
        <Button
          title={`${tecnico ?? 'Todos · escolher técnico'} ▾`}
          rotulo="Escolher técnico da rota"
          variant="secondary"
          size="sm"
          style={{ flexGrow: 1, alignSelf: 'stretch' }}
          onPress={() => setFolha('tecnico')}
        />
      )}
    </Linha>
  );
  // Computed once, as it decides both whether there is a footer and what it holds: if all entries
  // are false, no toolbar is drawn.
  const barra = botoes();

  return (
    <Tela
      titulo="Rota do dia"
      subtitulo={subtitulo()}
      voltar
      naBarra={barraDeData}
      rodape={barra.some(Boolean) && <RotaToolbar acoes={barra} />}
    >
      <Pagina ref={pagina} refreshControl={refreshControl}>
        {rota?.offline && (
          <Linha aria-live="polite" collapsable={false}>
            <Badge tom="aviso" {...DO_APARELHO[rota.offline]} />
          </Linha>
        )}
        {paradas.length > 0 && <MapaDoDia plano={plano} comVeiculo={propriaDeHoje(pedido)} />}
        {paradas.length > 0 && !rota?.offline && planeja && (
          <Button
            title={paradas.length >= 3 ? 'Planejar e comparar rotas' : 'Calcular percurso'}
            variant="outline"
            disabled={carregando}
            onPress={() => setFolha('planejar')}
          />
        )}
        <Comparacao
          dia={dia}
          plano={plano}
          acoes={acoes}
          aoAlternar={() => {
            // Switches the order and then scrolls to the top, where the map is, since the button
            // sits further down the page and the change could go unseen.
            plano.alternarSugestao();
            pagina.current?.scrollTo({ y: 0 });
          }}
        />
        {vazio && (
          <EmptyState
            icon="calendar-blank-outline"
            title="Nenhum atendimento neste dia"
            description={`${tecnico ?? (operacao.sozinho ? 'Sua agenda' : 'Todos os técnicos')} · ${fmt.date(data)}`}
            actionLabel={proximoDia && `Próximo dia com atendimentos · ${fmt.date(proximoDia).slice(0, 5)}`}
            onAction={proximoDia ? () => dia.setData(proximoDia) : undefined}
          />
        )}
        {semAcesso && !carregando && (
          <EmptyState
            icon="lock-outline"
            title="Você não tem acesso a esta rota."
            description="A Rota do dia usa os módulos Agenda ou Ordens de serviço. Peça ao responsável pela empresa para liberar o acesso."
          />
        )}
        {!rota && !carregando && !semAcesso && (
          <EmptyState
            icon="cloud-alert-outline"
            title="Não foi possível carregar este dia. Confira a conexão e tente novamente."
          />
        )}
        {!rota && carregando && <ActivityIndicator size="large" color={palette.brand} style={{ flex: 1 }} />}
        {paradas.length > 0 && (
          <LinhaDoTempo
            plano={plano}
            acoes={acoes}
            aoAlterarPartida={() => setFolha('partida')}
            aoAjustar={ajustaCustos ? () => setFolha('ajustes') : undefined}
          />
        )}
        {cronograma && <Pausas cronograma={cronograma} />}
        {rota && rota.sem_coordenada.length > 0 && (
          <ForaDaRota paradas={rota.sem_coordenada} aoAbrir={acoes.abrirParada} />
        )}
        {rota?.realizado.tem_dados && (
          <PlanejadoERealizado key={dia.assunto} medida={medida} realizado={rota.realizado} />
        )}
      </Pagina>
      {folha === 'tecnico' && escolheTecnico && <EscolhaDoTecnico dia={dia} onClose={fecharFolha} />}
      {(folha === 'partida' || folha === 'ajustes') && (
        <AjustesDaRota dia={dia} rota={rota} comCustos={folha === 'ajustes'} onClose={fecharFolha} />
      )}
      {folha === 'planejar' && planeja && (
        <PlanejarRotaSheet
          dia={{
            data,
            tecnico_id: tecnicoId,
            fixas: plano.fixas,
            otimizar: paradas.length >= 3,
            automatica: dia.resposta?.carga?.origemAutomatica ?? pedido.gps,
          }}
          origemBase={pedido.origemBase}
          origemEscolhida={pedido.origemEscolhida}
          onPlanejado={plano.receberPlanejamento}
          onClose={fecharFolha}
        />
      )}
      {acoes.navegacao.elementos}
    </Tela>
  );
}
