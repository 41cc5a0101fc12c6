import { createDrawerNavigator } from '@react-navigation/drawer';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { openDatabaseAsync } from 'expo-sqlite';
import { useEffect, useState } from 'react';
import { Text } from 'react-native';

// The floor of a start: the app's own stack with an open database, and nothing on it.

const Pilha = createNativeStackNavigator();
const Gaveta = createDrawerNavigator();

const Inicio = () => <Text role="tab">Início</Text>;
const Menu = () => (
  <Gaveta.Navigator>
    <Gaveta.Screen name="Inicio" component={Inicio} />
  </Gaveta.Navigator>
);

function AppVazio() {
  const [aberto, setAberto] = useState(false);
  useEffect(() => {
    void openDatabaseAsync('vazio.db').then(() => setAberto(true));
  }, []);
  if (!aberto) return null;
  return (
    <NavigationContainer>
      <Pilha.Navigator>
        <Pilha.Screen name="Menu" component={Menu} />
      </Pilha.Navigator>
    </NavigationContainer>
  );
}

registerRootComponent(AppVazio);
