import { registerRootComponent } from 'expo';
import { App } from './src/app/App';
import { Galeria, galeriaPedida } from './src/ui/galeria/Galeria';

registerRootComponent(galeriaPedida ? Galeria : App);
