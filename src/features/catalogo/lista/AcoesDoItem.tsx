import { useState } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { confirmar } from '@/ui/folhas/confirmar';
import { EscolhaSheet, type Opcao } from '@/ui/folhas/EscolhaSheet';
import { Folha } from '@/ui/folhas/Folha';
import { Carga } from '@/ui/tela/Carga';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { recusarDuplicacao, senao } from '../aspecto';
import { loadHistorico } from '../estoque/estoque';
import { LinhaDeMovimentacao, MovimentarEstoque } from '../estoque/Movimentacao';
import { arquivarItem, ativarItem, duplicarItemCatalogo } from '../itens';
import { useAutor } from '../useAutor';
import type { ItemDaLista } from './consulta';

type Props = { item: ItemDaLista; aoEditar: () => void; aoMudar: () => unknown; aoFechar: () => void };

function Historico({ item, aoFechar, aoMovimentar }: Pick<Props, 'item' | 'aoFechar'> & { aoMovimentar: () => void }) {
  const historico = useCarga((bd) => loadHistorico(bd, item.id, 20));
  const { height } = useWindowDimensions();
  return (
    <Folha visible onClose={aoFechar}>
      <CabecalhoDaFolha titulo="Histórico de Estoque" subtitulo={item.descricao ?? ''} aoFechar={aoFechar} />
      <ScrollView
        style={{ maxHeight: height / 2 }}
        contentContainerStyle={{ gap: spacing.md, paddingBottom: spacing.lg }}
      >
        <Carga carga={historico}>
          {(linhas) =>
            linhas.length > 0 ? (
              linhas.map((linha) => <LinhaDeMovimentacao key={linha.id} movimentacao={linha} />)
            ) : (
              <Texto cor="secundario">Nenhuma movimentação registrada.</Texto>
            )
          }
        </Carga>
      </ScrollView>
      <Button title="+ Nova movimentação" onPress={aoMovimentar} />
    </Folha>
  );
}

type Escolha = 'editar' | 'movimentar' | 'historico' | 'duplicar' | 'alternar' | 'excluir';

const DE_ESTOQUE: readonly Opcao<Escolha>[] = [
  { key: 'movimentar', label: 'Movimentar estoque', icone: 'swap-vertical' },
  { key: 'historico', label: 'Histórico de estoque', icone: 'history' },
];

/** What can be done with an item without opening it: one sheet at a time. */
export function AcoesDoItem({ item, aoEditar, aoMudar, aoFechar }: Props) {
  const { empresaId, podeVerValores } = useAutor();
  const [folha, setFolha] = useState<Escolha>();

  const handleToggleAtivo = useAcao(async () => {
    await ativarItem(await getDb(), item.id, !item.ativo);
    await aoMudar();
  }, senao('Não foi possível alterar o item.'));
  const excluir = useAcao(async () => {
    const pergunta = `Arquivar "${item.descricao}"? O histórico será preservado.`;
    if (!(await confirmar('Excluir item', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
    await arquivarItem(await getDb(), item.id);
    await aoMudar();
  }, senao('Não foi possível arquivar.'));
  const duplicar = useAcao(async () => {
    if (!podeVerValores) return recusarDuplicacao();
    await duplicarItemCatalogo(await getDb(), item.id, empresaId);
    await aoMudar();
    alertar('Duplicado', `"${item.descricao} (cópia)" criado como inativo. Revise e ative.`);
  }, senao('Não foi possível duplicar.'));

  function escolher(escolha: Escolha) {
    if (escolha === 'movimentar' || escolha === 'historico') return setFolha(escolha);
    aoFechar();
    if (escolha === 'editar') aoEditar();
    else void { alternar: handleToggleAtivo, excluir, duplicar }[escolha].executar();
  }

  if (folha === 'movimentar') return <MovimentarEstoque item={item} aoFechar={aoFechar} aoMovimentar={aoMudar} />;
  if (folha === 'historico')
    return <Historico item={item} aoFechar={aoFechar} aoMovimentar={() => setFolha('movimentar')} />;
  return (
    <EscolhaSheet<Escolha>
      visible
      titulo={item.descricao ?? ''}
      opcoes={[
        { key: 'editar', label: 'Editar', icone: 'pencil-outline' },
        ...(item.tipo === 'produto' ? DE_ESTOQUE : []),
        { key: 'duplicar', label: 'Duplicar', icone: 'content-copy' },
        item.ativo
          ? { key: 'alternar', label: 'Inativar', icone: 'pause-circle-outline' }
          : { key: 'alternar', label: 'Ativar', icone: 'check-circle-outline' },
        { key: 'excluir', label: 'Excluir', icone: 'trash-can-outline', perigo: true },
      ]}
      onSelect={escolher}
      onClose={aoFechar}
    />
  );
}
