import { NavigationContainer } from '@react-navigation/native';
import { Activity } from 'react';
import { Platform } from 'react-native';
import { DrawerNavigator } from './DrawerNavigator';

/**
 * A browser takes long to open its database, and code is slow the first time it runs. So the home page is drawn once
 * during that wait, unseen and to be thrown away. No effect of a hidden tree runs: it reads and asks nothing.
 */
export const Ensaio = () =>
  Platform.OS === 'web' && (
    <Activity mode="hidden">
      <NavigationContainer>
        <DrawerNavigator />
      </NavigationContainer>
    </Activity>
  );
