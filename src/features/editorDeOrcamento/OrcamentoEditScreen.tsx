import { useCallback, useEffect } from 'react';
import type Animated from 'react-native-reanimated';
import { useAnimatedRef } from 'react-native-reanimated';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { ehAprovado } from '@/registros/status/orcamentos';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useLeitura } from '@/ui/tela/useLeitura';
import { spacing } from '@/ui/tema/tema';
import { Aviso } from '@/ui/widgets/Aviso';
import { SecaoDeClausulas } from './clausulas/SecaoDeClausulas';
import { desmarcarEditorAberto, marcarEditorAberto } from './editoresAbertos';
import { EditorAberto, useEstado } from './estado/contexto';
import { abrirEditor, type Editor } from './estado/editor';
import { useVida } from './estado/useVida';
import { SecaoDeFotos } from './fotos/SecaoDeFotos';
import { SecaoDeItens } from './itens/SecaoDeItens';
import { Rolagem } from './pecas/Secao';
import { BarraDoTotal } from './secoes/BarraDoTotal';
import { Cabecalho } from './secoes/Cabecalho';
import { CondicoesComerciais } from './secoes/CondicoesComerciais';
import { DescontoETaxas } from './secoes/DescontoETaxas';
import { InformacoesBasicas } from './secoes/InformacoesBasicas';
import { Manutencao } from './secoes/Manutencao';
import { Resumo } from './secoes/Resumo';

export function OrcamentoEditScreen({ navigation, route }: PropsTela<'OrcamentoEdit'>) {
  const { id } = route.params;
  const isNew = route.params.isNew === true;
  // Read once: from then on the form is the user's.
  const { leitura } = useLeitura(
    async () => abrirEditor(await getDb(), { id, isNew, usuarioId: useAppStore.getState().user?.id ?? 0 }),
    { assunto: [id] },
  );
  const { dados: editor, recarregar } = leitura;
  useEffect(() => {
    marcarEditorAberto(id);
    void recarregar();
    return () => desmarcarEditorAberto(id);
  }, [id, recarregar]);
  useEffect(() => {
    if (editor === null) navigation.goBack();
  }, [editor, navigation]);

  if (!editor)
    return (
      <Tela titulo="Orçamento" voltar>
        <Carga carga={leitura}>{() => null}</Carga>
      </Tela>
    );
  return (
    <EditorAberto value={editor}>
      <Edicao editor={editor} />
    </EditorAberto>
  );
}

function Edicao({ editor }: { editor: Editor }) {
  useVida(editor);
  const aprovado = useEstado(({ orcamento }) => ehAprovado(orcamento.status));
  const manutencao = useEstado(({ form }) => form.tipoServico === 'manutencao');
  const pagina = useAnimatedRef<Animated.ScrollView>();
  const rolar = useCallback((y: number) => pagina.current?.scrollTo({ y: Math.max(0, y - spacing.md) }), [pagina]);
  return (
    <Tela rodape={<BarraDoTotal />}>
      <Cabecalho />
      <Rolagem value={rolar}>
        <Pagina ref={pagina}>
          {aprovado && (
            <Aviso
              tom="perigo"
              icone="lock-outline"
              texto="Orçamento aprovado — edição bloqueada. Duplique-o se precisar alterar algo."
            />
          )}
          <InformacoesBasicas />
          {manutencao && <Manutencao />}
          <SecaoDeItens tipo="servico" pagina={pagina} />
          <SecaoDeItens tipo="produto" pagina={pagina} />
          <DescontoETaxas />
          <CondicoesComerciais />
          <SecaoDeFotos />
          <SecaoDeClausulas />
          <Resumo />
        </Pagina>
      </Rolagem>
    </Tela>
  );
}
