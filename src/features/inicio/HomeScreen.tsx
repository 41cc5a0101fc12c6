import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { getDb } from '../../core/db/conexao';
import { enqueueClienteUpdate } from '../../core/db/fila';
import { importarRegistros } from '../../core/db/importar';
import { atualizar, type Registro } from '../../core/db/linhas';
import { api, getErrorMessage } from '../../core/session/api';
import { AppBar } from '../../ui/AppBar';
import { BottomTabBar, TAB_HEIGHT } from '../../ui/BottomTabBar';
import { Button } from '../../ui/Button';
import { Carga } from '../../ui/Carga';
import { Input } from '../../ui/Input';
import { useNavegacao } from '../../ui/rotas';
import { fontSize, spacing, useTheme } from '../../ui/tema';
import { useCarga } from '../../ui/useCarga';
import { AvisoCompletarPerfil, FaixaConfirmarEmail } from '../perfil/AvisosDaConta';

type Cliente = { id: number; nome: string };

const listar = async () =>
  (await getDb()).getAllAsync<Cliente>('SELECT id, nome FROM clientes ORDER BY nome COLLATE NOCASE');

async function salvar({ id, nome }: Cliente) {
  await (await getDb()).transacao(async (tx) => {
    await atualizar(tx, 'clientes', id, { nome, _dirty: 1 });
    await enqueueClienteUpdate(tx, id, { nome });
  });
}

/** Clients only, until the synchronisation of everything takes over. */
async function sincronizar() {
  const bd = await getDb();
  const fila = await bd.getAllAsync<{ id: number; entidade_id: number; payload: string }>(
    "SELECT id, entidade_id, payload FROM sync_queue WHERE entidade = 'clientes'",
  );
  if (fila.length > 0) {
    const itens = fila.map(({ id, entidade_id, payload }) => ({
      queue_id: id,
      entity: 'clientes',
      entity_id: entidade_id,
      operation: 'update',
      data: { ...JSON.parse(payload), id: entidade_id },
      temp_id: `clientes_${id}`,
      op_id: `aparelho:clientes:${entidade_id}:${id}`,
    }));
    const { data } = await api.post<{ synced: number[] }>('/push', itens);
    await bd.transacao(async (tx) => {
      for (const id of data.synced) await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
      await tx.runAsync('UPDATE clientes SET _dirty = 0 WHERE id NOT IN (SELECT entidade_id FROM sync_queue)');
    });
  }
  const { data } = await api.get<{ clientes: Registro[] }>('/sync');
  await importarRegistros(
    bd,
    'clientes',
    ['id', 'server_id', 'nome'],
    data.clientes.map((c) => ({ ...c, server_id: c.id })),
  );
}

/** A plain list of clients until the real home page is built. */
export function HomeScreen() {
  const tema = useTheme();
  const lista = useCarga(listar, []);
  const [aberto, setAberto] = useState<Cliente>();
  const [aviso, setAviso] = useState('');
  const { navigate } = useNavegacao();
  const [focos, setFocos] = useState(0);
  useFocusEffect(useCallback(() => setFocos((antes) => antes + 1), []));

  const tentar = (tarefa: () => Promise<void>) => async () => {
    setAviso('');
    try {
      await tarefa();
    } catch (erro) {
      setAviso(getErrorMessage(erro));
    }
    await lista.recarregar();
  };
  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <AppBar title="Início" />
      <View style={estilos.topo}>
        <FaixaConfirmarEmail onConfirmado={lista.recarregar} />
        <AvisoCompletarPerfil onAbrir={() => navigate('CompletarPerfil')} recarregar={focos} />
        {aberto ? (
          <>
            <Input label="Nome" value={aberto.nome} onChangeText={(nome) => setAberto({ ...aberto, nome })} />
            <Button
              title="Salvar"
              onPress={tentar(async () => {
                await salvar(aberto);
                setAberto(undefined);
              })}
            />
          </>
        ) : (
          <Button
            title="Sincronizar"
            onPress={tentar(async () => {
              await sincronizar();
              setAviso('Tudo em dia');
            })}
          />
        )}
        <Text role="status" style={{ color: tema.textSecond }}>
          {aviso}
        </Text>
      </View>
      <Carga carga={lista}>
        {(clientes) => (
          <FlatList
            data={clientes}
            contentContainerStyle={{ paddingBottom: TAB_HEIGHT + spacing.xxl }}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <Pressable role="button" onPress={() => setAberto(item)} style={estilos.linha}>
                <Text style={{ color: tema.text, fontSize: fontSize.md }}>{item.nome}</Text>
              </Pressable>
            )}
          />
        )}
      </Carga>
      <BottomTabBar activeTab="Home" />
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { padding: spacing.lg, gap: spacing.md },
  linha: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.lg },
});
