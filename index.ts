import { registerRootComponent } from 'expo';
import { channel, isEmbeddedLaunch, isEnabled, runtimeVersion, updateId } from 'expo-updates';
import { App } from './src/app/App';
import { GaleriaDoApp } from './src/app/GaleriaDoApp';
import { getDb } from './src/core/db/conexao';
import { galeriaPedida } from './src/ui/galeria/Galeria';

// The longest wait of a start begins first; the start-up screen tells of a failure.
if (!galeriaPedida) getDb().catch(() => undefined);

const atualizacao = {
  enabled: isEnabled,
  embedded: isEmbeddedLaunch,
  id: updateId ?? undefined,
  channel: channel ?? undefined,
  runtime: runtimeVersion ?? undefined,
};
console.info('[BrovelaUpdates]', JSON.stringify(atualizacao));

registerRootComponent(galeriaPedida ? GaleriaDoApp : App);
