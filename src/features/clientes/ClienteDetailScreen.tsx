import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { EquipamentosDoCliente } from '@/features/equipamentos/EquipamentosDoCliente';
import { comLargura } from '@/ui/campos/LadoALado';
import { confirmar } from '@/ui/folhas/confirmar';
import { escolher } from '@/ui/folhas/escolher';
import { abrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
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
  const { id } = route.params;
  const { carga, vePipeline } = useCliente(id);
  const cliente = carga.dados?.cliente;
  const nome = cliente ? nomeExibido(cliente) || 'Cliente sem nome' : '';

  const voltar = useCallback(() => navigation.reset({ index: 0, routes: [{ name: 'ClientesList' }] }), [navigation]);
  useBotaoVoltar(voltar);

  const editar = () => navigation.navigate('ClienteEdit', { id });
  const criar = (tela: 'OSCreate' | 'OrcamentoCreate') => () =>
    abrir(navigation, tela, { cliente_id: id, cliente_nome: nome });
  const novaOs = criar('OSCreate');

  const excluir = useAcao(
    async () => {
      const texto = `Excluir "${nome}"? O cadastro será arquivado; documentos e atendimentos vinculados serão preservados.`;
      if (!(await confirmar('Excluir cliente', texto, { sim: 'Excluir', destrutivo: true }))) return;
      await arquivarCliente(await getDb(), id);
      // With nothing beneath it, this page would stay in its stack and open in the list's place.
      if (navigation.getState().index > 0) navigation.goBack();
      else voltar();
    },
    { titulo: 'Não foi possível arquivar' },
  );
  const abrirMenu = () =>
    escolher(nome, '', [
      { texto: 'Editar', aoPressionar: editar },
      { texto: 'Nova OS para este cliente', aoPressionar: novaOs },
      { texto: 'Excluir', estilo: 'destrutivo', aoPressionar: excluir.executar },
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  return (
    <Tela
      titulo={nome}
      voltar={voltar}
      acoes={cliente && <BotaoDaBarra icone="dots-vertical" rotulo="Mais opções" onPress={abrirMenu} />}
    >
      <Carga carga={carga}>
        {({ cliente, historico }) =>
          cliente ? (
            <Pagina>
              <Cabecalho cliente={cliente} nome={nome} />
              <Contagens {...historico} />
              <DadosCadastrais cliente={cliente} />
              {cliente.observacoes ? (
                <Cartao titulo="Observações" icone="note-text-outline">
                  <Texto>{cliente.observacoes}</Texto>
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
            </Pagina>
          ) : (
            <EmptyState iconName="account-off-outline" title="Cliente não encontrado" />
          )
        }
      </Carga>
    </Tela>
  );
}

const Acao = ({ icone, rotulo, onPress }: { icone: NomeIcone; rotulo: string; onPress: () => void }) => (
  <Cartao rotulo={rotulo.replace('\n', ' ')} onPress={onPress} style={[estilos.acao, comLargura(85)]}>
    <Ico name={icone} size={22} color="marca" />
    <Texto tamanho="sm" peso="bold" centro>
      {rotulo}
    </Texto>
  </Cartao>
);

const estilos = StyleSheet.create({
  acoes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  acao: { alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.xs, paddingVertical: spacing.md },
});
