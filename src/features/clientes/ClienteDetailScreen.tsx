import { useCallback } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { useModuloAccess } from '@/core/session/useModuloAccess';
import { EquipamentosDoCliente } from '@/features/equipamentos/EquipamentosDoCliente';
import { alertar } from '@/platform/alertas';
import { escolher } from '@/ui/folhas/escolher';
import { abrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { AppBar, BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { fontSize, fontWeight, radius, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { arquivarCliente, buscarCliente } from './clientes';
import { Cabecalho, Contagens } from './detalhe/Cabecalho';
import { DadosCadastrais } from './detalhe/DadosCadastrais';
import { Documentos } from './detalhe/Documentos';
import { Pipeline } from './detalhe/Pipeline';
import { historicoClienteLocal } from './historico';
import { nomeExibido } from './regras';

function useCliente(id: number) {
  const usuario = useAppStore(({ user }) => user?.id ?? 0);
  const acesso = useModuloAccess();
  const { loading, temAcesso, escopoDe, podeVerValores } = acesso;
  const carga = useCarga(
    async (bd) => ({
      cliente: await buscarCliente(bd, id),
      historico: await historicoClienteLocal(bd, id, usuario, acesso),
    }),
    {
      assunto: [id],
      filtros: [loading, usuario, podeVerValores, escopoDe('os'), escopoDe('orcamentos')].concat(
        ['os', 'orcamentos', 'recibos'].map(temAcesso),
      ),
    },
  );
  return { carga, vePipeline: !loading && temAcesso('pipeline') && temAcesso('orcamentos') };
}

export function ClienteDetailScreen({ navigation, route }: PropsTela<'ClienteDetail'>) {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { id } = route.params;
  const { carga, vePipeline } = useCliente(id);
  const cliente = carga.estado === 'pronto' ? carga.dados.cliente : null;
  const nome = cliente ? nomeExibido(cliente) || 'Cliente sem nome' : '';

  const voltar = useCallback(() => navigation.reset({ index: 0, routes: [{ name: 'ClientesList' }] }), [navigation]);
  useBotaoVoltar(voltar);

  const editar = () => navigation.navigate('ClienteEdit', { id });
  const criar = (tela: 'OSCreate' | 'OrcamentoCreate') => () =>
    abrir(navigation, tela, { cliente_id: id, cliente_nome: nome });
  const novaOs = criar('OSCreate');

  const arquivar = async () => {
    try {
      await arquivarCliente(await getDb(), id);
      // With nothing beneath it, this page would stay in its stack and open in the list's place.
      if (navigation.getState().index > 0) navigation.goBack();
      else voltar();
    } catch (erro) {
      alertar('Não foi possível arquivar', getErrorMessage(erro));
    }
  };
  const excluir = () =>
    alertar(
      'Excluir cliente',
      `Excluir "${nome}"? O cadastro será arquivado; documentos e atendimentos vinculados serão preservados.`,
      [
        { texto: 'Cancelar', estilo: 'cancelar' },
        { texto: 'Excluir', estilo: 'destrutivo', aoPressionar: arquivar },
      ],
    );
  const abrirMenu = () =>
    escolher(nome, '', [
      { texto: 'Editar', aoPressionar: editar },
      { texto: 'Nova OS para este cliente', aoPressionar: novaOs },
      { texto: 'Excluir', estilo: 'destrutivo', aoPressionar: excluir },
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <AppBar
        title={nome}
        onBackPress={voltar}
        rightAction={cliente && <BotaoDaBarra icone="dots-vertical" rotulo="Mais opções" onPress={abrirMenu} />}
      />
      <Carga carga={carga}>
        {({ cliente, historico }) =>
          cliente ? (
            <ScrollView contentContainerStyle={[estilos.pagina, { paddingBottom: bottom + spacing.xxl }]}>
              <Cabecalho cliente={cliente} nome={nome} />
              <Contagens {...historico} />
              <DadosCadastrais cliente={cliente} />
              {cliente.observacoes ? (
                <Cartao titulo="Observações" icone="note-text-outline">
                  <Text style={{ color: tema.text, fontSize: fontSize.base, lineHeight: 20 }}>
                    {cliente.observacoes}
                  </Text>
                </Cartao>
              ) : null}
              <View style={estilos.acoes}>
                <Acao icone="pencil-outline" rotulo={'Editar\ncliente'} onPress={editar} />
                <Acao icone="wrench-outline" rotulo={'Nova\nOS'} onPress={novaOs} />
                <Acao icone="clipboard-text-outline" rotulo={'Novo\nOrçamento'} onPress={criar('OrcamentoCreate')} />
              </View>
              <Documentos {...historico} />
              {historico.cntOrc.n > 0 && (
                <Pipeline historico={historico} clienteNoServico={vePipeline ? cliente.server_id : null} />
              )}
              <EquipamentosDoCliente cliente={{ id, nome }} equipamentos={historico.equips} />
            </ScrollView>
          ) : (
            <EmptyState iconName="account-off-outline" title="Cliente não encontrado" />
          )
        }
      </Carga>
    </View>
  );
}

function Acao({ icone, rotulo, onPress }: { icone: NomeIcone; rotulo: string; onPress: () => void }) {
  const tema = useTheme();
  const marca = useMarca();
  return (
    <Pressable
      role="button"
      aria-label={rotulo.replace('\n', ' ')}
      onPress={onPress}
      style={({ pressed }) => [
        estilos.acao,
        { backgroundColor: tema.bgCard, borderColor: tema.border },
        pressed && { opacity: 0.6 },
      ]}
    >
      <Ico name={icone} size={22} color={marca} />
      <Text style={[estilos.rotulo, { color: tema.text }]}>{rotulo}</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  pagina: { gap: spacing.lg, padding: spacing.lg },
  acoes: { flexDirection: 'row', gap: spacing.sm },
  acao: {
    flex: 1,
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.lg,
  },
  rotulo: { fontSize: fontSize.sm, fontWeight: fontWeight.bold, textAlign: 'center' },
});
