import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { getDb } from '../../core/db/conexao';
import { enqueueClienteUpdate } from '../../core/db/fila';
import { atualizar } from '../../core/db/linhas';
import { getErrorMessage } from '../../core/session/api';
import { fullSync } from '../../core/sync/sincronizar';
import { AppBar } from '../../ui/AppBar';
import { BellButton } from '../../ui/BellButton';
import { BottomTabBar, TAB_HEIGHT } from '../../ui/BottomTabBar';
import { Button } from '../../ui/Button';
import { Carga } from '../../ui/Carga';
import { Input } from '../../ui/Input';
import { useNavegacao } from '../../ui/rotas';
import { fontSize, spacing, useTheme } from '../../ui/tema';
import { useCarga } from '../../ui/useCarga';
import { useCoachMark } from '../../ui/useCoachMark';
import { AvisoCompletarPerfil, FaixaConfirmarEmail } from '../perfil/AvisosDaConta';

type Cliente = { id: number; nome: string };

const listar = async () =>
  (await getDb()).getAllAsync<Cliente>('SELECT id, nome FROM clientes ORDER BY nome COLLATE NOCASE');

async function salvar({ id, nome }: Cliente) {
  await (await getDb()).transacao(async (tx) => {
    const antes = await tx.getFirstAsync<{ nome: string }>('SELECT nome FROM clientes WHERE id = ?', [id]);
    await atualizar(tx, 'clientes', id, { nome, _dirty: 1 });
    await enqueueClienteUpdate(tx, id, { nome }, { ...antes });
  });
}

const TOUR = [
  {
    title: 'Menu lateral',
    description: 'Acesse todas as funcionalidades: OS, Agenda, Catálogo, Clientes, Financeiro e muito mais.',
  },
  {
    title: 'Criar rapidamente',
    description:
      'Toque no ＋ para criar orçamento, recibo, cliente, compromisso, post na rede ou lançamento financeiro.',
  },
];

/** A plain list of clients until the real home page is built. */
export function HomeScreen() {
  const tema = useTheme();
  const lista = useCarga(listar, []);
  const [aberto, setAberto] = useState<Cliente>();
  const [aviso, setAviso] = useState('');
  const { navigate } = useNavegacao();
  const [focos, setFocos] = useState(0);
  const { stepRef, startTour } = useCoachMark('home', TOUR);
  useFocusEffect(
    useCallback(() => {
      setFocos((antes) => antes + 1);
      void startTour();
    }, [startTour]),
  );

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
      <AppBar title="Início" rightAction={<BellButton />} />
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
              await fullSync();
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
      <BottomTabBar activeTab="Home" menuRef={stepRef(0)} fabRef={stepRef(1)} />
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { padding: spacing.lg, gap: spacing.md },
  linha: { minHeight: 48, justifyContent: 'center', paddingHorizontal: spacing.lg },
});
