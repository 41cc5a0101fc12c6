import { useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { pull } from '@/core/sync/chegada/pull';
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
import { spacing } from '@/ui/tema/tema';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { aspectoDoKit, ENTRE } from '../aspecto';
import { useAutor } from '../useAutor';
import { excluirKit, type KitDaLista, listarKits } from './kits';

const ABAS = [
  { key: 'all', label: 'Todos' },
  { key: 'servico', label: 'Serviços' },
  { key: 'produto', label: 'Materiais' },
] as const;
type Aba = (typeof ABAS)[number]['key'];

const POLITICAS = { fechado: 'preço fechado', markup: 'com markup', componente: null };

function detalhe({ itens, total, politica, descricao }: KitDaLista, podeVerValores: boolean) {
  const preco = podeVerValores && total > 0 ? [fmt.brl(total), POLITICAS[politica]] : [];
  return juntar([plural(itens, 'item', 'itens'), ...preco, descricao], ENTRE);
}

export function KitsListScreen({ navigation }: PropsTela<'KitsList'>) {
  const { podeVerValores } = useAutor();
  const [aba, setAba] = useState<Aba>('all');
  const carga = useCarga(listarKits);
  const { refreshControl } = useAtualizar(carga.recarregar, { sincronizar: pull });
  const daAba = (qual: Aba) => carga.dados?.filter(({ tipo }) => qual === 'all' || tipo === qual) ?? [];
  const abrir = (id: number | null) => navigation.navigate('KitEdit', { id });

  const excluir = useAcao(async ({ id, nome, itens }: KitDaLista) => {
    const pergunta = juntar(
      [
        `"${nome}" será removido para todos os aparelhos da empresa.`,
        itens > 0 && `Os ${itens} itens dele também saem — os produtos no catálogo não são afetados.`,
      ],
      '\n\n',
    );
    if (!(await confirmar('Excluir kit', pergunta, { sim: 'Excluir', destrutivo: true }))) return;
    await excluirKit(await getDb(), id);
    await carga.recarregar();
  });

  return (
    <Tela
      titulo="Kits"
      subtitulo={carga.dados ? plural(carga.dados.length, 'kit salvo', 'kits salvos') : ' '}
      voltar
      acento={aba === 'all' ? 'marca' : aspectoDoKit(aba).cor}
      acoes={<BotaoDaBarra rotulo="Novo" cor="marca" onPress={() => abrir(null)} />}
    >
      <Abas opcoes={ABAS.map((uma) => ({ ...uma, contagem: daAba(uma.key).length }))} valor={aba} aoMudar={setAba} />
      <Carga carga={carga}>
        {() => (
          <FlatList
            data={daAba(aba)}
            keyExtractor={({ id }) => String(id)}
            contentContainerStyle={estiloDeLista}
            refreshControl={refreshControl}
            renderItem={({ item: kit }) => {
              const { icone, cor } = aspectoDoKit(kit.tipo);
              return (
                <Cartao rente faixa={cor} style={estilos.cartao}>
                  <Toque onPress={() => abrir(kit.id)} style={estilos.kit}>
                    <Avatar icone={icone} tom={cor} quadrado />
                    <Coluna flex gap={0}>
                      <Texto tipo="destaque" linhas={1}>
                        {kit.nome}
                      </Texto>
                      <Texto tipo="legenda" linhas={1}>
                        {detalhe(kit, podeVerValores)}
                      </Texto>
                    </Coluna>
                  </Toque>
                  <BotaoDeIcone
                    icone="trash-can-outline"
                    rotulo={`Excluir ${kit.nome}`}
                    cor="perigo"
                    onPress={() => excluir.executar(kit)}
                  />
                </Cartao>
              );
            }}
            ListEmptyComponent={
              <EmptyState
                iconName="package-variant-closed"
                title={aba === 'all' ? 'Nenhum kit salvo' : 'Nenhum kit deste tipo'}
                description="Monte um conjunto de itens que você repete em vários orçamentos e salve como kit."
                actionLabel="+ Criar kit"
                onAction={() => abrir(null)}
              />
            }
          />
        )}
      </Carga>
    </Tela>
  );
}

const estilos = StyleSheet.create({
  cartao: { flexDirection: 'row', alignItems: 'center', paddingRight: spacing.xs },
  kit: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.md,
    paddingLeft: spacing.lg,
  },
});
