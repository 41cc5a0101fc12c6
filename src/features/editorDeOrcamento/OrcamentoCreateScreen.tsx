import { useEffect } from 'react';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { alertar } from '@/platform/alertas';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Loading } from '@/ui/tela/Loading';
import { useAcao } from '@/ui/tela/useAcao';
import { apagarCopia } from './copias';
import { liberarSaidaDoEditor } from './editoresAbertos';
import { criarRascunho, descartarRascunho, rascunhoPendente } from './rascunhos';

const perguntarPeloPendente = (nome: string | null) =>
  new Promise<'continuar' | 'novo' | 'cancelar'>((responder) =>
    alertar(
      'Orçamento em edição',
      `Você começou um orçamento${nome ? ` para ${nome}` : ''} e ainda não salvou. Quer continuar nele ou começar um novo?`,
      [
        { texto: 'Cancelar', estilo: 'cancelar', aoPressionar: () => responder('cancelar') },
        { texto: 'Começar novo', estilo: 'destrutivo', aoPressionar: () => responder('novo') },
        { texto: 'Continuar nele', aoPressionar: () => responder('continuar') },
      ],
      () => responder('cancelar'),
    ),
  );

/** Makes a draft, or finds the one that was left unsaved, and gives its own place to the editor. */
export function OrcamentoCreateScreen({ navigation, route }: PropsTela<'OrcamentoCreate'>) {
  const editar = (id: number) =>
    navigation.reset({
      index: 1,
      routes: [{ name: 'OrcamentosList' }, { name: 'OrcamentoEdit', params: { id, isNew: true } }],
    });
  const emEdicao = (id: number) =>
    navigation
      .getState()
      .routes.some(({ name, params }) => name === 'OrcamentoEdit' && params && 'id' in params && params.id === id);

  const { executar: criar } = useAcao(
    async () => {
      const bd = await getDb();
      const { user } = useAppStore.getState();
      const usuarioId = user?.id ?? 0;
      const empresaId = user?.empresa_id ?? 0;
      const pendente = await rascunhoPendente(bd, usuarioId, empresaId).catch(() => null);
      if (pendente) {
        const { orcId, nome } = pendente;
        const resposta = await perguntarPeloPendente(nome);
        if (resposta === 'continuar' && !emEdicao(orcId)) return editar(orcId);
        if (resposta !== 'novo') return navigation.goBack();
        liberarSaidaDoEditor(orcId);
        await descartarRascunho(bd, orcId);
        await apagarCopia(usuarioId, orcId);
      }
      editar(await criarRascunho(bd, empresaId, route.params));
    },
    {
      aoFalhar(erro) {
        alertar('Erro', (erro instanceof Error && erro.message) || 'Não foi possível criar o orçamento.');
        navigation.goBack();
      },
    },
  );
  useEffect(() => void criar(), [criar]);

  return <Loading fullscreen />;
}
