import { carregarEditor } from '@editor/pagina';
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { ouvirVoltar } from '@/platform/historico';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { type Aberto, abrirProjeto } from './anfitriao/abertura';
import type { Anfitriao } from './anfitriao/anfitriao';
import { Editor } from './anfitriao/Editor';

export const Projeto2dViewerScreen = (props: PropsTela<'Projeto2dViewer'>) => (
  <ProjetoAberto key={props.route.params.id} {...props} />
);

function ProjetoAberto({ navigation, route }: PropsTela<'Projeto2dViewer'>) {
  const { id, nome, novo, abrirVisao3D, fromOrcamentoDetail, orcamentoId } = route.params;
  const anfitriao = useRef<Anfitriao>(null);
  const [sujo, setSujo] = useState(false);

  // The page is built once, and again only for a colleague's newer drawing, or when the phone has ended it. A new page
  // offers what the last one had not saved.
  const mostrada = useRef<{ aberto: Aberto; vez: number }>(undefined);
  const vezes = useRef(0);
  const carga = useCarga(async (bd) => {
    await carregarEditor();
    const antes = mostrada.current;
    if (!antes || (await anfitriao.current?.desatualizado())) {
      const aberto = await abrirProjeto(bd, id);
      // While that was read, the user may have begun to draw.
      if (
        typeof aberto !== 'string' &&
        mostrada.current === antes &&
        (!antes || (await anfitriao.current?.desatualizado()))
      )
        mostrada.current = { aberto, vez: vezes.current++ };
      if (!mostrada.current) return { danificado: aberto === 'danificado' };
    }
    const projeto = (await anfitriao.current?.projeto()) ?? mostrada.current?.aberto.projeto;
    return { projeto, pagina: mostrada.current && { bd, ...mostrada.current } };
  });

  function aoMorrer() {
    mostrada.current = undefined;
    setSujo(false);
    void carga.recarregar();
  }

  const podeSair = async () => (await anfitriao.current?.podeSair()) ?? true;
  const { liberar } = useSairSemSalvar(sujo, podeSair);

  const doOrcamento = fromOrcamentoDetail ? orcamentoId : undefined;
  const { executar: voltarAoOrcamento } = useAcao(async () => {
    if (doOrcamento === undefined || !(await podeSair())) return;
    liberar();
    navigation.navigate('Orcamentos', { screen: 'OrcamentoDetail', params: { id: doOrcamento }, pop: true });
    // Else the menu's entry would lead to this drawing, and from it to that quote again.
    navigation.reset({ routes: [{ name: 'ProjetosList' }] });
  });
  useFocusEffect(
    useCallback(
      () => (doOrcamento === undefined ? undefined : ouvirVoltar(voltarAoOrcamento)),
      [doOrcamento, voltarAoOrcamento],
    ),
  );

  const projeto = carga.dados?.projeto;
  return (
    <Tela
      titulo={projeto?.nome || nome || 'Projeto 2D'}
      subtitulo={projeto?.cliente_nome || 'Editor — funciona offline'}
      voltar={doOrcamento === undefined || voltarAoOrcamento}
    >
      <Carga carga={carga}>
        {({ pagina, danificado }) =>
          pagina ? (
            <Editor
              key={pagina.vez}
              ref={anfitriao}
              bd={pagina.bd}
              aberto={pagina.aberto}
              bloqueado={!novo}
              em3D={Boolean(abrirVisao3D) && pagina.vez === 0}
              aoMudarSujo={setSujo}
              aoMorrer={aoMorrer}
            />
          ) : danificado ? (
            <EmptyState
              iconName="alert-outline"
              title="Desenho com problema"
              description="A cópia deste desenho neste aparelho está danificada e não foi aberta, para não ser gravada por cima. Sincronize para baixar a última versão do servidor."
            />
          ) : (
            <EmptyState
              iconName="cloud-off-outline"
              title="Projeto indisponível"
              description="Este projeto ainda não foi baixado neste aparelho. Conecte-se à internet e sincronize."
            />
          )
        }
      </Carga>
    </Tela>
  );
}
