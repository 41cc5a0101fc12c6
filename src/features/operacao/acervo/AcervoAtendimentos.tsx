/*
 * Draws the list of service orders with its search, filters, sorting and row menu. Filters, order
 * and the switch for closed orders are state of the main component; they feed `carregarAcervo`,
 * whose result `entradasDaLista` turns into the mixed rows of one FlatList. Title, tabs, search
 * field and next visit scroll along as the list's header. A single state value says which sheet is
 * open, so there is one at most, and the order whose menu was opened is kept beside it. Deleting
 * is the one action here that changes stored data, and it ends with a reload.
 */
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { SERVER_URL } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { excluirOs } from '@/features/ordens/linhas';
import { soltandoRastreio } from '@/features/ordens/rastreio';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { rotuloDe } from '@/negocio/ordens/regras';
import { abrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { numeroOS } from '@/registros/numeros';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useDebounce } from '@/ui/campos/useDebounce';
import { Caixa } from '@/ui/folhas/Caixa';
import { confirmar } from '@/ui/folhas/confirmar';
import { EscolhaSheet, ListaDeOpcoes } from '@/ui/folhas/EscolhaSheet';
import { useAbrir } from '@/ui/navegacao/abrir';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useHoje } from '@/ui/tela/useHoje';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { type Contagens, carregarAcervo } from './acervo';
import { ComViagens, DeslocamentosAtivos } from './DeslocamentosAtivos';
import { OSLinha } from './OSLinha';
import { AbasComContagem, CabecalhoDoDia, Encerradas, ProximaVisita, usePesada } from './pecas';
import {
  ABAS_DA_GESTAO,
  ABAS_DO_TECNICO,
  CORES,
  entradasDaLista,
  type Filtros,
  filtrosAtivosTexto,
  ORDENS,
  type Ordenacao,
  type OsDoAcervo,
  PERIODOS,
} from './regras';

const SEM_FILTROS: Filtros = { filtro: '', busca: '', periodo: '' };

const ACOES = [
  { key: 'abrir', label: 'Abrir', icone: 'open-in-new' },
  { key: 'editar', label: 'Editar dados da OS', icone: 'pencil' },
  { key: 'pdf', label: 'Documento da OS', icone: 'file-pdf-box' },
  { key: 'excluir', label: 'Excluir OS', icone: 'trash-can-outline', perigo: true },
] as const;
/**
 * `acaoDoMenu` looks up the screen here for each action except `excluir`. An action added to ACOES
 * needs its screen here or a branch of its own there.
 */
const TELAS = { abrir: 'OSDetail', editar: 'OSEdit', pdf: 'OSPDF' } as const;

/** Every service order on this phone. Who may not see values gets a technician's tabs and his next visit. */
export function AcervoAtendimentos() {
  const abrir = useAbrir();
  const { podeVerValores, veDeslocamentoDaEquipe, temAcesso, loading } = useModuloAccess();
  const operacao = useModoOperacao();
  // Three answers: false for who may not see the team's trips or works alone, undefined while the
  // mode of operation is loading, true otherwise. `ComViagens` shows the list at once on false,
  // but on undefined holds it back for a moment, so a header that grows late does not shift the
  // rows.
  const veViagens = veDeslocamentoDaEquipe && (operacao.loading ? undefined : !operacao.sozinho);
  const hoje = useHoje();
  const usuarioId = useAppStore((estado) => estado.user?.id);
  const [filtros, setFiltros] = useState(SEM_FILTROS);
  const [ordem, setOrdem] = useState<Ordenacao>('padrao');
  const [comEncerradas, setComEncerradas] = useState(false);
  const [folha, setFolha] = useState<'periodo' | 'ordem' | 'acoes'>();
  const [doMenu, setDoMenu] = useState<OsDoAcervo>();

  // Typing settles for 300 ms before the database is asked.
  const assentada = useDebounce(filtros.busca, filtros.busca ? 300 : 0);
  // An emptied field counts at once: if "ana" is cleared, `assentada` may still hold "ana" in this
  // render, but the `&&` already yields the empty text. The field itself shows `filtros.busca`, so
  // typing never lags behind.
  const aplicados = { ...filtros, busca: filtros.busca && assentada };
  const carga = useCarga(
    (bd) => {
      // While the access rights are loading nobody is treated as a technician yet. The loader's
      // answer depends on them, which is why `podeVerValores` and `loading` stand among the
      // filters below; a new value used in here belongs there too.
      const doTecnico = !podeVerValores && !loading;
      return carregarAcervo(bd, { filtros: aplicados, ordem, hoje, doTecnico, comEncerradas });
    },
    {
      assunto: [usuarioId],
      filtros: [hoje, ...Object.values(aplicados), ordem, podeVerValores, loading, comEncerradas],
    },
  );
  const { dados } = carga;
  // Memoised so that renders which change no data, such as opening a sheet, hand FlatList the same
  // array.
  const entradas = useMemo(() => dados && entradasDaLista(dados, comEncerradas), [dados, comEncerradas]);
  const { refreshControl } = useAtualizar(carga.recarregar);

  // Judged by what is typed, not by the settled text; spaces alone are no search.
  const filtrando = Boolean(filtros.busca.trim() || filtros.filtro || filtros.periodo);
  // Merges into the latest state, so changing the tab keeps the search and the period.
  const mudar = (mudanca: Partial<Filtros>) => setFiltros((antes) => ({ ...antes, ...mudanca }));
  const limpar = () => setFiltros(SEM_FILTROS);
  const fechar = () => setFolha(undefined);
  const escolherOrdem = () => setFolha('ordem');

  const abrirTelaOs = (tela: (typeof TELAS)[keyof typeof TELAS], { id }: OsDoAcervo) => {
    const params = { id, voltarPara: 'CentralOperacoes' };
    abrir(tela, params);
  };
  // Both handlers go to every row, where a new function on each render would count as a changed
  // prop.
  const abrirOs = useEstavel((os: OsDoAcervo) => abrirTelaOs('OSDetail', os));
  const abrirMenu = useEstavel((os: OsDoAcervo) => {
    setDoMenu(os);
    setFolha('acoes');
  });
  const confirmDelete = useAcao(async (os: OsDoAcervo) => {
    const pergunta = `Excluir a ${numeroOS(os.numero)}?`;
    // Declining ends the action here, with nothing deleted and no reload.
    if (!(await confirmar('Excluir OS', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
    const bd = await getDb();
    await soltandoRastreio(bd, () => excluirOs(bd, os.id));
    // A deletion changes neither the user nor a filter, so the list has to be read again
    // explicitly.
    await carga.recarregar();
  });
  function acaoDoMenu(acao: (typeof ACOES)[number]['key']) {
    // Closes the sheet first, so that it does not stay open behind the confirmation or the next
    // screen.
    fechar();
    if (!doMenu) return;
    if (acao === 'excluir') void confirmDelete.executar(doMenu);
    else abrirTelaOs(TELAS[acao], doMenu);
  }

  const corDoPeriodo = filtros.periodo ? 'marca' : 'secundario';
  // Called as a function, its result reaches FlatList as an element. Passed as a component it
  // would be a new type on each render, and the search field would be mounted anew and lose focus
  // while typing. `hoje` is the day that came with the loaded data and hides the hook's, so the
  // next visit is shown against the same day as the rows.
  const topo = ({ contagens, linhas, proxima, hoje }: NonNullable<typeof dados>) => (
    <Coluna style={estilos.topo}>
      <Titulo contagens={contagens} ordenada={ordem !== 'padrao'} aoOrdenar={escolherOrdem} />
      <AbasComContagem
        abas={podeVerValores ? ABAS_DA_GESTAO : ABAS_DO_TECNICO}
        contagens={contagens}
        valor={filtros.filtro}
        aoMudar={(filtro) => mudar({ filtro })}
      />
      <Linha>
        <EntradaDeBusca
          placeholder="Buscar OS, cliente, número…"
          accessibilityLabel="Buscar ordem de serviço"
          containerStyle={estilos.busca}
          value={filtros.busca}
          onChangeText={(busca) => mudar({ busca })}
        />
        <Toque rotulo="Escolher período" style={estilos.periodo} onPress={() => setFolha('periodo')}>
          <Texto tipo="legenda" peso="semibold" cor={corDoPeriodo} style={estilos.nomeDoPeriodo}>
            {filtros.periodo ? rotuloDe(PERIODOS, filtros.periodo) : 'Período'}
          </Texto>
          <Ico name="chevron-down" size={18} color={corDoPeriodo} />
        </Toque>
      </Linha>
      {filtrando && (
        <Linha entre>
          <Texto tipo="legenda" anuncia>
            {plural(linhas.length, 'OS encontrada', 'OS encontradas')}
          </Texto>
          {linhas.length > 0 && <Link texto="Limpar filtros" onPress={limpar} />}
        </Linha>
      )}
      <DeslocamentosAtivos />
      {!loading && !temAcesso('agenda') && (
        <Button title="Minha jornada" icone="routes" onPress={() => abrir('MinhaJornada')} />
      )}
      {proxima && <ProximaVisita os={proxima} hoje={hoje} onPress={() => abrirOs(proxima)} />}
    </Coluna>
  );
  // The header offers to clear the filters only while there are results; with none, the button
  // here takes over. Without filters there is nothing to clear, so the text says where orders come
  // from instead.
  const vazio = filtrando ? (
    <EmptyState
      iconName="wrench-outline"
      title="Nenhuma OS encontrada"
      description={filtrosAtivosTexto(filtros)}
      actionLabel="Limpar filtros"
      onAction={limpar}
    />
  ) : (
    <EmptyState
      iconName="wrench-outline"
      title="Nenhuma OS disponível"
      description="As OS desta operação são geradas a partir dos orçamentos aprovados."
    />
  );

  return (
    <>
      <ComViagens ativa={veViagens}>
        <Carga carga={carga}>
          {(acervo) => (
            <FlatList
              data={entradas}
              refreshControl={refreshControl}
              keyboardShouldPersistTaps="handled"
              initialNumToRender={16}
              contentContainerStyle={estilos.lista}
              ListHeaderComponent={topo(acervo)}
              ListEmptyComponent={vazio}
              renderItem={({ item }) => {
                // Rows are told apart by the property they carry: `dia` is a day's heading,
                // `encerradas` the switch for closed orders with their number, and the rest are
                // orders. A new kind of row needs its own test before the last return, which reads
                // `item.os`.
                if ('dia' in item) return <CabecalhoDoDia dia={item.dia} />;
                if ('encerradas' in item)
                  return (
                    <Encerradas
                      quantas={item.encerradas}
                      aberta={comEncerradas}
                      onPress={() => setComEncerradas(!comEncerradas)}
                    />
                  );
                return (
                  <OSLinha
                    item={item.os}
                    primeiro={item.primeiro}
                    corTec={acervo.corDe(item.os)}
                    podeVerValores={podeVerValores}
                    onPress={abrirOs}
                    onMenu={abrirMenu}
                  />
                );
              }}
            />
          )}
        </Carga>
      </ComViagens>
      <Caixa visible={folha === 'periodo'} onClose={fechar}>
        <Texto role="heading" tipo="titulo">
          Período
        </Texto>
        <ListaDeOpcoes<string>
          opcoes={PERIODOS}
          selecionada={filtros.periodo}
          onSelect={(periodo) => {
            fechar();
            mudar({ periodo });
          }}
        />
      </Caixa>
      <EscolhaSheet
        visible={folha === 'ordem'}
        titulo="Ordenar por"
        opcoes={ORDENS}
        selecionada={ordem}
        onClose={fechar}
        onSelect={(escolhida) => {
          fechar();
          setOrdem(escolhida);
        }}
      />
      <EscolhaSheet
        visible={folha === 'acoes'}
        titulo={numeroOS(doMenu?.numero)}
        subtitulo={doMenu?.titulo ?? undefined}
        opcoes={ACOES}
        onClose={fechar}
        onSelect={acaoDoMenu}
      />
    </>
  );
}

/**
 * The line under the title depends on `atencao`: with 0 and a total of 12 it reads "12 OS, nada
 * atrasado"; above 0 it turns amber and gives the number that needs attention. Sorting can be
 * reached by its own icon, coloured while the order is not the default, and from the menu of
 * further options.
 */
function Titulo({
  contagens,
  ordenada,
  aoOrdenar,
}: {
  contagens: Contagens;
  ordenada: boolean;
  aoOrdenar: () => void;
}) {
  const { atencao, total } = contagens;
  const maisOpcoes = () =>
    alertar('Acervo de atendimentos', undefined, [
      { texto: 'Exportar CSV', aoPressionar: () => abrirLink(`${SERVER_URL}/os/exportar-csv`) },
      { texto: 'Ordenar', aoPressionar: aoOrdenar },
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);
  return (
    <Linha gap={0} style={estilos.titulo}>
      <Coluna flex gap={0}>
        <Texto role="heading" tipo="titulo" tamanho="lg" style={usePesada()}>
          Atendimentos
        </Texto>
        <Texto tipo="legenda" cor={atencao ? CORES.ambar : 'secundario'}>
          {atencao ? `${plural(atencao, 'exige', 'exigem')} atenção` : `${total} OS, nada atrasado`}
        </Texto>
      </Coluna>
      <BotaoDeIcone
        icone="sort-variant"
        rotulo="Ordenar a lista"
        cor={ordenada ? 'marca' : undefined}
        onPress={aoOrdenar}
      />
      <BotaoDeIcone icone="dots-vertical" rotulo="Mais opções" onPress={maisOpcoes} />
    </Linha>
  );
}

/**
 * `flexGrow` lets the content fill the screen when the list is short or empty. The title's
 * negative margins take back part of the header's side padding and of the gap beneath. The period
 * button stops at 96 wide and its label shrinks, which keeps the chevron visible beside a long
 * name.
 */
const estilos = StyleSheet.create({
  lista: { flexGrow: 1, paddingBottom: spacing.xl },
  topo: { paddingHorizontal: spacing.lg, paddingTop: spacing.md, paddingBottom: spacing.xs },
  titulo: { marginRight: -spacing.md, marginBottom: -spacing.sm },
  busca: { flex: 1 },
  periodo: { flexDirection: 'row', alignItems: 'center', maxWidth: 96 },
  nomeDoPeriodo: { flexShrink: 1 },
});
