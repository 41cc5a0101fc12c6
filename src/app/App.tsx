import { useEffect, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { abrirBanco } from '../core/db/abrir';
import type { Banco } from '../core/db/banco';
import { importarRegistros } from '../core/db/importar';
import { gravarSegredo, lerSegredo } from '../platform/segredos';

const SERVIDOR = process.env.EXPO_PUBLIC_SERVER_URL ?? '';
type Cliente = { id: number; nome: string; cidade: string | null };

const listar = (bd: Banco) => bd.getAllAsync<Cliente>('SELECT id, nome, cidade FROM clientes ORDER BY nome');

async function chamar(caminho: string, corpo?: unknown) {
  const resposta = await fetch(`${SERVIDOR}/api/app${caminho}`, {
    method: corpo ? 'POST' : 'GET',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${await lerSegredo('auth_token')}` },
    body: corpo ? JSON.stringify(corpo) : undefined,
  });
  const dados = await resposta.json();
  if (!resposta.ok) throw new Error(dados.erro);
  return dados;
}

async function sincronizar(banco: Banco) {
  const fila = await banco.getAllAsync<{ id: number; cliente: number; dados: string }>('SELECT * FROM fila');
  if (fila.length > 0) {
    const itens = fila.map(({ id, cliente, dados }) => ({
      queue_id: id,
      entity: 'clientes',
      entity_id: cliente,
      operation: 'update',
      data: JSON.parse(dados),
      temp_id: `clientes_${id}`,
      op_id: `aparelho:${cliente}:${id}`,
    }));
    const { synced } = await chamar('/push', itens);
    await banco.transacao(async (tx) => {
      for (const id of synced) await tx.runAsync('DELETE FROM fila WHERE id = ?', [id]);
      await tx.runAsync('UPDATE clientes SET _dirty = 0 WHERE id NOT IN (SELECT cliente FROM fila)');
    });
  }
  const { clientes } = await chamar('/sync');
  await importarRegistros(banco, 'clientes', ['id', 'nome', 'cidade'], clientes);
}

export function App() {
  const [banco, setBanco] = useState<Banco>();
  const [clientes, setClientes] = useState<Cliente[]>();
  const [aberto, setAberto] = useState<Cliente>();
  const [aviso, setAviso] = useState('');
  const [login, setLogin] = useState('');
  const [senha, setSenha] = useState('');

  const mostrar = async (bd: Banco) => setClientes(await listar(bd));

  useEffect(() => {
    void (async () => {
      const bd = await abrirBanco('kolvimart.db');
      await bd.execAsync(`CREATE TABLE IF NOT EXISTS clientes (id INTEGER PRIMARY KEY, nome TEXT, cidade TEXT, _dirty INTEGER DEFAULT 0);
        CREATE TABLE IF NOT EXISTS fila (id INTEGER PRIMARY KEY, cliente INTEGER, dados TEXT)`);
      setBanco(bd);
      if (await lerSegredo('auth_token')) setClientes(await listar(bd));
    })();
  }, []);
  if (!banco) return <Text>Iniciando…</Text>;

  const tentar = (tarefa: () => Promise<void>) => async () => {
    setAviso('');
    await tarefa().catch((erro: Error) => setAviso(erro.message));
  };
  const atualizar = tentar(async () => {
    await sincronizar(banco);
    await mostrar(banco);
    setAviso('Tudo em dia');
  });
  const entrar = tentar(async () => {
    await gravarSegredo('auth_token', (await chamar('/login', { login, senha })).token);
    await atualizar();
  });
  const salvar = tentar(async () => {
    if (!aberto) return;
    const { id, nome, cidade } = aberto;
    await banco.transacao(async (tx) => {
      await tx.runAsync('UPDATE clientes SET nome = ?, cidade = ?, _dirty = 1 WHERE id = ?', [nome, cidade, id]);
      await tx.runAsync('INSERT INTO fila (cliente, dados) VALUES (?, ?)', [id, JSON.stringify({ id, nome, cidade })]);
    });
    setAberto(undefined);
    await mostrar(banco);
  });

  const botao = (texto: string, aoPressionar: () => void) => (
    <Pressable role="button" onPress={aoPressionar} style={estilos.botao}>
      <Text style={estilos.texto}>{texto}</Text>
    </Pressable>
  );
  return (
    <View style={estilos.tela}>
      {!clientes && (
        <>
          <TextInput aria-label="E-mail" value={login} onChangeText={setLogin} style={estilos.campo} />
          <TextInput aria-label="Senha" value={senha} onChangeText={setSenha} style={estilos.campo} secureTextEntry />
          {botao('Entrar', entrar)}
        </>
      )}
      {clientes && !aberto && (
        <>
          {botao('Sincronizar', atualizar)}
          <FlatList
            data={clientes}
            renderItem={({ item }) => (
              <Pressable role="button" onPress={() => setAberto(item)} style={estilos.linha}>
                <Text>{item.nome}</Text>
              </Pressable>
            )}
          />
        </>
      )}
      {aberto && (
        <>
          <TextInput
            aria-label="Nome"
            value={aberto.nome}
            onChangeText={(nome) => setAberto({ ...aberto, nome })}
            style={estilos.campo}
          />
          {botao('Salvar', salvar)}
        </>
      )}
      <Text role="status">{aviso}</Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1, padding: 16, gap: 12 },
  campo: { borderWidth: 1, borderColor: '#bbb', borderRadius: 8, padding: 12 },
  botao: { backgroundColor: '#00B7C2', borderRadius: 8, padding: 12, alignItems: 'center' },
  texto: { color: '#fff', fontWeight: '600' },
  linha: { paddingVertical: 12 },
});
