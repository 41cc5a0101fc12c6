import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { contem } from '@/ui/textos/semAcento';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { useEditor, useEstado, useGravacao } from '../estado/contexto';
import { FolhaDoEditor } from '../pecas/FolhaDoEditor';
import { adicionarAoBanco, adicionarFoto, type FotoDoBanco, jaEstaNoOrcamento, lerBancoDeFotos } from './fotos';
import { Quadrinho } from './Grade';

export function BancoDeFotos({ aoFechar }: { aoFechar: () => void }) {
  const { gravarMesmoAprovado: gravar } = useEditor();
  const fotos = useEstado((estado) => estado.fotos);
  const { dados: banco = [], estado, recarregar } = useCarga(lerBancoDeFotos);
  const [busca, setBusca] = useState('');
  const adicionarDosBanco = useGravacao(async (foto: FotoDoBanco) => {
    await gravar((tx, orcamento) => adicionarFoto(tx, orcamento, foto));
    aoFechar();
  });
  const guardar = useGravacao(async () => {
    const imagem = await escolherImagem({ qualidade: 0.85, guardar: true });
    if (imagem) await adicionarAoBanco(await getDb(), imagem);
    await recarregar();
  });
  const vazio = busca
    ? { title: 'Nenhuma foto encontrada', description: 'Tente outro termo' }
    : { title: 'Banco vazio', description: 'Toque em "+ Foto" para adicionar imagens ao banco' };
  return (
    <FolhaDoEditor
      tipo="lista"
      titulo="Banco de Fotos"
      subtitulo={`${plural(banco.length, 'foto')} · toque para adicionar ao orçamento`}
      aoFechar={aoFechar}
      botoes={[
        { title: 'Fechar', onPress: aoFechar },
        { title: '+ Foto', loading: guardar.ocupada, onPress: guardar.executar },
      ]}
    >
      <EntradaDeBusca placeholder="Buscar por nome..." value={busca} onChangeText={setBusca} />
      <FlatList
        data={banco.filter(({ nome }) => contem(nome, busca))}
        numColumns={3}
        keyboardShouldPersistTaps="handled"
        style={estilos.lista}
        ListEmptyComponent={
          estado === 'carregando' ? (
            <Texto centro>Carregando...</Texto>
          ) : (
            <EmptyState iconName="archive-outline" {...vazio} />
          )
        }
        renderItem={({ item }) => {
          const usada = jaEstaNoOrcamento(fotos, item);
          return (
            <Quadrinho
              foto={item}
              rotulo={item.nome || 'Foto'}
              disabled={usada}
              onPress={() => adicionarDosBanco.executar(item)}
            >
              {item._dirty ? <Badge size="sm" label="SYNC" /> : null}
              {usada && (
                <View style={estilos.usada}>
                  <Ico name="check-circle" size={32} color="marca" />
                </View>
              )}
            </Quadrinho>
          );
        }}
      />
    </FolhaDoEditor>
  );
}

const estilos = StyleSheet.create({
  lista: { flex: 1, marginTop: spacing.sm },
  usada: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 3,
    borderColor: palette.brand,
    borderRadius: radius.sm,
  },
});
