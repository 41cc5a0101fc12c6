import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, useWindowDimensions } from 'react-native';
import { SERVER_URL } from '@/core/session/api';
import { abrirLink } from '@/platform/abrirLink';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { IaFab } from '@/ui/tela/IaFab';
import { LISTA_LONGA } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { useCoachMark } from '@/ui/tours/useCoachMark';
import { AdicionarCliente } from './contatos/AdicionarCliente';
import {
  type ClienteDaLista,
  type Criterios,
  listarClientes,
  MAXIMO,
  PRIMEIROS,
  type Resumo,
  resumirClientes,
  SEM_FILTROS,
  temFiltro,
} from './lista/consulta';
import { Filtros } from './lista/Filtros';
import { LinhaDoCliente } from './lista/LinhaDoCliente';
import { MenuDoCliente } from './lista/MenuDoCliente';
import { Ordenacao } from './lista/Ordenacao';

const TOUR = [
  {
    title: 'Menu principal',
    description: 'Navegue entre todos os módulos da plataforma: orçamentos, OS, catálogo e agenda.',
  },
  { title: 'Novo cliente', description: 'Cadastre clientes manualmente ou importe direto da agenda do celular.' },
  {
    title: 'Filtros de cliente',
    description: 'Filtre por ativos, novos leads, inativos e ordene como preferir.',
    padding: 8,
  },
];

const contagemDe = ({ contagem: { all, ativo, novo_lead } }: Resumo) =>
  `${all} total  ·  ${ativo} ativos  ·  ${novo_lead} leads`;

export function ClientesListScreen({ navigation }: PropsTela<'ClientesList'>) {
  const [criterios, setCriterios] = useState<Criterios>({ ...SEM_FILTROS, ordem: 'nome' });
  const { busca, status, tipo, rapido, ordem } = criterios;
  const [limite, setLimite] = useState(PRIMEIROS);
  const carga = useCarga(
    async (bd) => ({ busca, resumo: await resumirClientes(bd), ...(await listarClientes(bd, criterios, limite)) }),
    { filtros: [busca, status, tipo, rapido?.campo, rapido?.valor, ordem, limite], soDoBanco: true },
  );
  const { recarregar } = carga;
  const { refreshControl } = useAtualizar(recarregar);

  const [buscando, setBuscando] = useState(false);
  const [ordenando, setOrdenando] = useState(false);
  const [adicionando, setAdicionando] = useState(false);
  const [comMenu, setComMenu] = useState<ClienteDaLista | null>(null);

  const { stepRef, startTour } = useCoachMark('clientes', TOUR);
  useFocusEffect(
    useCallback(() => {
      void startTour();
    }, [startTour]),
  );

  const filtrar = useCallback((mudancas: Partial<Criterios>) => {
    setCriterios((antes) => ({ ...antes, ...mudancas }));
    setLimite(PRIMEIROS);
  }, []);
  const abrir = useCallback(({ id }: ClienteDaLista) => navigation.navigate('ClienteDetail', { id }), [navigation]);

  const { height } = useWindowDimensions();
  const rolagem = useRef<FlatList>(null);
  const alturaDosFiltros = useRef(0);
  const achado = carga.dados?.busca ?? '';
  // What was searched stands at the top: the keyboard leaves little room.
  useEffect(() => {
    const offset = achado ? alturaDosFiltros.current : 0;
    rolagem.current?.scrollToOffset({ offset, animated: false });
  }, [achado]);

  const alternarBusca = () => {
    setBuscando(!buscando);
    if (buscando) filtrar({ busca: '' });
  };

  return (
    <Tela
      titulo="Clientes"
      subtitulo={carga.dados ? contagemDe(carga.dados.resumo) : ' '}
      menu
      aba="Menu"
      alvos={{ menu: stepRef(0) }}
      flutuante={<IaFab />}
      acoes={
        <>
          <BotaoDaBarra
            icone={buscando ? 'magnify-close' : 'magnify'}
            rotulo="Buscar cliente"
            onPress={alternarBusca}
          />
          <BotaoDaBarra
            icone="download"
            rotulo="Exportar clientes"
            onPress={() => abrirLink(`${SERVER_URL}/clientes/exportar-csv`)}
          />
          <BotaoDaBarra ref={stepRef(1)} icone="plus" rotulo="Adicionar cliente" onPress={() => setAdicionando(true)} />
          <BellButton />
        </>
      }
    >
      {buscando && (
        <CampoDeBusca
          autoFocus
          value={busca}
          onChangeText={(texto) => filtrar({ busca: texto })}
          placeholder="Nome, documento, telefone, e-mail..."
        />
      )}
      <Carga carga={carga}>
        {({ resumo, clientes, total }) => (
          <FlatList
            ref={rolagem}
            data={clientes}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <LinhaDoCliente cliente={item} aoAbrir={abrir} aoPedirMenu={setComMenu} />}
            {...LISTA_LONGA}
            refreshControl={refreshControl}
            onEndReached={() => setLimite(MAXIMO)}
            onEndReachedThreshold={1}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{
              flexGrow: 1,
              minHeight: achado ? height + spacing.xxl : 0, // so that the filters scroll away above a single result too
              paddingBottom: spacing['5xl'],
            }}
            ListHeaderComponent={
              <Filtros
                resumo={resumo}
                criterios={criterios}
                filtrar={filtrar}
                aoOrdenar={() => setOrdenando(true)}
                resultados={total}
                aoMedir={(altura) => {
                  alturaDosFiltros.current = altura;
                }}
                pilulasRef={stepRef(2)}
              />
            }
            ListEmptyComponent={
              temFiltro(criterios) ? (
                <EmptyState
                  iconName="account-group-outline"
                  title="Nenhum cliente encontrado"
                  actionLabel="Limpar filtros"
                  onAction={() => filtrar(SEM_FILTROS)}
                />
              ) : (
                <EmptyState
                  iconName="account-group-outline"
                  title="Nenhum cliente cadastrado"
                  actionLabel="+ Novo cliente"
                  onAction={() => setAdicionando(true)}
                />
              )
            }
          />
        )}
      </Carga>
      <AdicionarCliente aberto={adicionando} aoFechar={() => setAdicionando(false)} aoImportar={recarregar} />
      <Ordenacao
        visible={ordenando}
        escolhida={ordem}
        aoFechar={() => setOrdenando(false)}
        aoEscolher={(nova) => {
          setOrdenando(false);
          filtrar({ ordem: nova });
        }}
      />
      {comMenu && (
        <MenuDoCliente
          cliente={comMenu}
          aoEditar={() => abrir(comMenu)}
          aoArquivar={recarregar}
          aoFechar={() => setComMenu(null)}
        />
      )}
    </Tela>
  );
}
