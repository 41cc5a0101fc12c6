import { registerRootComponent } from 'expo';
import { channel, isEmbeddedLaunch, isEnabled, runtimeVersion, updateId } from 'expo-updates';
import { App } from './src/app/App';
import { GaleriaDoApp } from './src/app/GaleriaDoApp';
import { galeriaPedida } from './src/ui/galeria/Galeria';

const atualizacao = {
  enabled: isEnabled,
  embedded: isEmbeddedLaunch,
  id: updateId ?? undefined,
  channel: channel ?? undefined,
  runtime: runtimeVersion ?? undefined,
};
console.info('[BrovelaUpdates]', JSON.stringify(atualizacao));

registerRootComponent(galeriaPedida ? GaleriaDoApp : App);
