/** The browser's build is always the newest. A test says otherwise in localStorage["build-instalado"]. */
export const buildInstalado = () => Number(localStorage.getItem('build-instalado')) || 0;
export const temInstalador = () => false;
export async function instalar(_uri: string) {}
