/** The 3D library is no part of the page: the host puts it there when the page asks. */
import type * as THREE from 'three';
import type { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import type { TransformControls } from 'three/addons/controls/TransformControls.js';

type Biblioteca = typeof THREE & { OrbitControls: typeof OrbitControls; TransformControls: typeof TransformControls };

/** There once `acharBiblioteca` has said so. */
export let T: Biblioteca;

export function acharBiblioteca(): boolean {
  T = Reflect.get(globalThis, 'THREE');
  return Boolean(T?.TransformControls);
}
