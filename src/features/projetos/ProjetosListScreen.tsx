import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { FlatList } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { idNoServico } from '@/core/db/ids';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { CartaoDoProjeto } from './lista/CartaoDoProjeto';
import { Lixeira } from './lista/Lixeira';
import { NovoProjeto } from './lista/NovoProjeto';
import { excluirProjeto, listarProjetos, type Projeto } from './projetos';
import { useEnviando } from './useEnviando';

export function ProjetosListScreen({ navigation, route }: PropsTela<'ProjetosList'>) {
  const carga = useCarga(listarProjetos, { filtros: [useEnviando()] });
  const { refreshControl } = useAtualizar(carga.recarregar);
  const [criando, setCriando] = useState(false);
  const [naLixeira, setNaLixeira] = useState(false);

  const abrirLixeira = () => setNaLixeira(true);

  const openModal = route.params?.openModal;
  useFocusEffect(
    useCallback(() => {
      if (!openModal) return;
      setCriando(true);
      navigation.setParams({ openModal: false });
    }, [openModal, navigation]),
  );

  const abrir = ({ id, nome }: Projeto, como?: { abrirVisao3D: true }) =>
    navigation.navigate('Projeto2dViewer', { id, nome: nome ?? undefined, ...como });

  const excluir = useAcao(async (projeto: Projeto) => {
    const destino = idNoServico(projeto)
      ? 'vai para a lixeira e pode ser restaurado por 30 dias.'
      : 'ainda não foi sincronizado e será apagado de vez deste aparelho.';
    if (!(await confirmar('Excluir projeto?', `"${projeto.nome}" ${destino}`, { sim: 'Excluir', destrutivo: true })))
      return;
    await excluirProjeto(await getDb(), projeto.id);
    await carga.recarregar();
  });

  return (
    <Tela
      titulo="Projetos 2D"
      subtitulo="Crie e edite plantas — funciona offline"
      menu
      aba="Menu"
      acoes={
        <>
          <BotaoDaBarra icone="trash-can-outline" rotulo="Lixeira de projetos" onPress={abrirLixeira} />
          <BotaoDaBarra rotulo="+ Novo" onPress={() => setCriando(true)} />
        </>
      }
    >
      <Carga carga={carga}>
        {(projetos) => (
          <FlatList
            data={projetos}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <CartaoDoProjeto
                projeto={item}
                aoAbrir={() => abrir(item)}
                aoVerEm3D={() => abrir(item, { abrirVisao3D: true })}
                aoExcluir={() => excluir.executar(item)}
              />
            )}
            refreshControl={refreshControl}
            contentContainerStyle={estiloDeLista}
            ListEmptyComponent={
              <EmptyState
                iconName="ruler-square"
                title="Nenhum projeto ainda"
                description={
                  'Toque em "+ Novo" para desenhar a planta do cliente,\nposicionar câmeras e gerar a lista de materiais.'
                }
              />
            }
          />
        )}
      </Carga>
      <NovoProjeto
        aberto={criando}
        aoFechar={() => setCriando(false)}
        aoCriar={(id, nome) => navigation.navigate('Projeto2dViewer', { id, nome, novo: true })}
      />
      {naLixeira && <Lixeira aoFechar={() => setNaLixeira(false)} aoRestaurar={carga.recarregar} />}
    </Tela>
  );
}
