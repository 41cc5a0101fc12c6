import { useNavigation } from '@react-navigation/native';
import { createNativeStackNavigator, type NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useState } from 'react';
import { View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAcao } from '@/ui/tela/useAcao';
import { usePaginas } from '@/ui/tela/usePaginas';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';

type Telas = { Lista: undefined; Nota: undefined };
const { Navigator, Screen } = createNativeStackNavigator<Telas>();
const useTelas = () => useNavigation<NativeStackNavigationProp<Telas>>();

/** Each page repeats the last row of the one before, as when a new record has pushed the others down. */
async function buscarPagina(pagina = 1) {
  await new Promise((pronto) => setTimeout(pronto, 300));
  return { itens: [pagina, pagina + 1], proxima: pagina < 3 ? pagina + 1 : null };
}

function Lista() {
  const telas = useTelas();
  const lista = usePaginas(buscarPagina, { chave: (numero) => numero });
  const excluir = useAcao(async () => {
    if (await confirmar('Excluir tudo?', '', { sim: 'Excluir', destrutivo: true }))
      throw new Error('Nada foi excluído.');
  });
  return (
    <Coluna>
      <Texto>Linhas: {lista.itens.join(', ')}</Texto>
      <Button
        title="Carregar mais"
        onPress={lista.carregarMais}
        loading={lista.carregandoMais}
        disabled={!lista.temMais}
      />
      <Button title="Excluir tudo" variant="secondary" onPress={excluir.executar} loading={excluir.ocupada} />
      <Button title="Escrever nota" variant="secondary" onPress={() => telas.navigate('Nota')} />
    </Coluna>
  );
}

function Nota() {
  const telas = useTelas();
  const [nota, setNota] = useState('');
  const { liberar } = useSairSemSalvar(nota !== '');
  const guardar = () => {
    liberar();
    telas.goBack();
  };
  return (
    <Coluna>
      <Input label="Nota" value={nota} onChangeText={setNota} />
      <Button title="Guardar nota" onPress={guardar} />
      <Button title="Deixar a nota" variant="secondary" onPress={() => telas.goBack()} />
    </Coluna>
  );
}

/** Pages, an action that asks and fails, and a form that is left. */
export const Ganchos = () => (
  <View style={{ height: 220 }}>
    <Navigator screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
      <Screen name="Lista" component={Lista} />
      <Screen name="Nota" component={Nota} />
    </Navigator>
  </View>
);
