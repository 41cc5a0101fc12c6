/** The 3D library is no part of the page: the host puts it there when the page asks. */
import type { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import type { TransformControls } from 'three/addons/controls/TransformControls.js';
import type * as Usado from './three';

type Biblioteca = typeof Usado & { OrbitControls: typeof OrbitControls; TransformControls: typeof TransformControls };

/** There once `acharBiblioteca` has said so. */
export let T: Biblioteca;

export function acharBiblioteca(): boolean {
  T = Reflect.get(globalThis, 'THREE');
  return Boolean(T?.TransformControls);
}
